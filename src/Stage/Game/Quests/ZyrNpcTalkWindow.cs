using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>What an NPC says about quests, a page at a time.</summary>
public sealed class ZyrNpcTalkWindow
{
    const uint White = 0xFFFFFFFF;

    readonly WindowContext context;
    readonly NpcWindowView view;
    readonly List<QuestTextLine> lines = new(32);
    bool closesQuietly;

    public ZyrNpcTalkWindow(WindowContext context)
    {
        this.context = context;
        view = new(new(context.Root, context.Data, context.Layouts, context.Text, context.Scale), context, "NPC talk", () =>
        {
            if (!closesQuietly)
                Handlers.Run(ClosedByPlayer, "when a talk was closed");
        });
    }

    public Action<TalkOption>? Chosen { get; set; }
    public Action? ClosedByPlayer { get; set; }

    /// <summary>The shown name of a code name.</summary>
    public Func<string, string?>? ObjectName { get; set; }

    /// <summary>Also while the whole interface is hidden.</summary>
    public bool IsOpen => view.Stands;
    public UiRect? Root => view.Root;

    /// <summary>Whose page shows; 0 while it is closed.</summary>
    public uint NpcUid { get; private set; }

    /// <param name="text">Gives the texts of the quests.</param>
    public void Show(uint npcUid, string? npcName, QuestTalk page, QuestData quests, Func<string, string?> text, int myLevel)
    {
        // Each page comes to the front.
        view.Open();
        if (!view.IsOpen)
            return;
        NpcUid = npcUid;
        view.Title = npcName ?? "";
        lines.Clear();
        QuestMarkup.Lines(PageText(page, text), White, lines, QuestMarkup.MaxLines);
        view.Clear();
        foreach (var line in lines)
            view.Add(line.Text, line.Color, bold: line.Bold);
        var options = QuestProtocol.Options(page);
        if (options.Count > 0)
            view.Add("  ", White);
        foreach (var option in options)
        {
            var said = option.Key is { } key ? NpcTalk.Lookup(text, key) ?? context.Say(key, key) : option.Literal;
            view.Add(NpcTalk.Numbered(option.Number, QuestMarkup.Plain(said).Replace('\n', ' ')), QuestProtocol.OptionColor(option, quests, myLevel),
                () => Handlers.Run(Chosen, option, "when an answer was chosen"));
        }
        // Whoever clicks his way through the talk hasn't read its question yet.
        if (options.Count > 1)
            UiInput.DropTaps(view.Root!.Owner);
        view.ScrollToTop();
    }

    public void Close()
    {
        closesQuietly = true;
        view.Close();
        (closesQuietly, NpcUid) = (false, 0);
    }

    public void Destroy()
    {
        closesQuietly = true;
        view.Dispose();
    }

    string PageText(QuestTalk page, Func<string, string?> text)
    {
        var said = NpcTalk.Lookup(text, page.TextKey) ?? context.Say(page.TextKey, "");
        if (page.Kind != QuestTalk.ListNamed || said.IndexOf("%s", StringComparison.Ordinal) is not (>= 0 and var at))
            return said;
        return string.Concat(said.AsSpan(0, at), Handlers.Ask(ObjectName, page.ObjectCode, null, "to name somebody") ?? page.ObjectCode, said.AsSpan(at + 2));
    }
}
