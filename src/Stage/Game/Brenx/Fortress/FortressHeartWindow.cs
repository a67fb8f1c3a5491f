using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Who does most harm to a fortress's heart. It stands at the screen's upper edge and lets clicks through.</summary>
public sealed class FortressHeartWindow : IDisposable
{
    public const string File = "ifheartbattlelog.txt", ListFile = "ifheartbattleloglist.txt", SlotFile = "ifheartbattleloglistslot.txt", Section = "Type1";

    // Desktop pixels, from the screen's middle and upper edge.
    public const int RightShift = 220, PlaceY = 8;

    // Numbers of the layouts' controls.
    const int IdList = 12, IdFirstRow = 5, IdName = 7, IdDamage = 8;

    readonly WindowContext context;
    readonly PcWindow? window;
    readonly (PcText? Name, PcText? Damage)[] rows = new (PcText?, PcText?)[FortressCounterPackets.TopRows];
    readonly float width;

    /// <summary>The screen's width that its place was reckoned from.</summary>
    float placedIn;

    public FortressHeartWindow(WindowContext context)
    {
        this.context = context;
        window = BrenxUi.BuildInto(context.Root, context.Layouts, File, Section, context.Text, context.Scale);
        if (window == null)
            return;
        window.Root.Owner.Name = "Fortress heart counter";
        width = BrenxUi.RectOf(context.Layouts, File, Section, IdList)?.Width ?? window.Root.Size.X / context.Scale;
        var list = BrenxUi.Refill(window.ById.GetValueOrDefault(IdList), context.Layouts, ListFile, Section, context.Text, context.Scale);
        for (var i = 0; i < rows.Length; i++)
            if (BrenxUi.Refill(list?.ById.GetValueOrDefault(IdFirstRow + i), context.Layouts, SlotFile, Section, context.Text, context.Scale) is { } slot)
                rows[i] = (Label(slot, IdName, Alignment.UpperLeft), Label(slot, IdDamage, Alignment.UpperCenter));
        BattleLog.LetTouchesThrough(window.Root);
        // In front of the sky, the layout's own colours can hardly be read.
        List<PcText> texts = [];
        window.Root.Owner.CollectBelow(texts, inactiveToo: true);
        foreach (var text in texts)
        {
            text.Color = Vector4.One;
            HudKit.Shade(text);
        }
        ScreenSpace.Of(context.Root).Claim(ScreenPlace.FortressHeart, window.Root);

        PcText? Label(PcWindow from, int id, Alignment alignment) => BrenxUi.Label(from.ById.GetValueOrDefault(id), alignment, Vector4.One, context.Scale);
    }

    public void Set(IReadOnlyList<(string Name, uint Damage)> harm)
    {
        if (placedIn != (placedIn = BrenxUi.HudWidth(context.Root, context.Scale)) && window != null)
            BrenxUi.PlaceFromRight(window.Root, placedIn - (MathF.Floor((placedIn - width) / 2) + RightShift), PlaceY, context.Scale);
        for (var i = 0; i < rows.Length; i++)
        {
            var (name, damage) = i < harm.Count ? harm[i] : (context.Text("BRENX_UI_FORTRESSBATTLELOG_NONE") ?? "", 0);
            BrenxUi.Set(rows[i].Name, name);
            BrenxUi.Set(rows[i].Damage, name == "" ? "0" : FortressCounterPackets.FormatDamage(damage));
        }
    }

    public void Dispose() => BrenxUi.Destroy(window);
}
