using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>What shows notices has in common: texts to word them with, and where their lines go.</summary>
public abstract class NoticeFeature : WorldFeature
{
    readonly List<NoticeLine> lines = new(4);

    protected NoticeFeature() => Texts = new()
    {
        Text = key => World.Data?.Names?.Get(key),
        ObjectNameKey = id => World.Data?.GetObject(id)?.NameStrId,
        FortressNameKey = static id => ZyrFortressFeature.Current?.Data.Fortress(id)?.NameKey,
    };

    /// <summary>Adds what a notice has to say; false when it can't be read.</summary>
    protected delegate bool Reader(Packet packet, NoticeTexts texts, List<NoticeLine> lines);

    protected NoticeTexts Texts { get; }

    /// <summary>Shows what a reader makes of a notice.</summary>
    protected bool Tell(Packet packet, Reader read)
    {
        (Texts.MyName, Texts.MyTeam) = (World.Me?.Name, World.Me?.PkFlag ?? NoticeTexts.NoTeam);
        try
        {
            var isWhole = read(packet, Texts, lines);
            foreach (var line in lines)
                if (line.IsBar)
                    World.Notify(line.Bar, line.Text);
                else
                    World.SystemLine(line.Text, line.SystemType);
            return isWhole;
        }
        finally
        {
            lines.Clear();
        }
    }
}
