using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The frame in which NPCs speak: text, and lines to choose from.</summary>
/// <param name="closed">It went, whoever closed it.</param>
/// <param name="closing">Closes it for the player; it just goes without this.</param>
sealed class NpcWindowView(TradeUi ui, WindowContext context, string name, Action closed, Action? closing = null) : GameWindow(context)
{
    const int Width = 386, Height = 451, MostLines = 400, LineHeight = 18;

    // What a tap on each line of the list does.
    readonly List<Action?> actions = [];
    readonly Dictionary<int, Action?> answers = [];
    PcTextList list = null!;

    public UiRect? Root => Window?.Root;

    /// <summary>Whether a click at this moment would choose an answer.</summary>
    public bool HasAnswerUnderMouse => actions.ElementAtOrDefault(list.LineUnderMouse) != null;
    public string Title { set => TradeUi.SetTitle(Window?.Root, value); }

    protected override bool ClosesInOrder => true;
    protected override bool KeepsPlace => false;
    protected override float EmptyBelow => list.EmptyBelow;

    protected override PcWindow Build() => ui.Frame(name, "GDR_NPCWINDOW", Width, Height, "");

    protected override void Built(PcWindow window)
    {
        var ground = ui.Inner(window.Root, "if_npcwindow.txt");
        PcLayoutBuilder.OverFrame(window, ground.Root);
        var area = ground.Find("GDR_NW_NPCTALK") ?? PcLayoutBuilder.Place(ground.Root, "GDR_NW_NPCTALK", 11, 48, 364, 391, Context.Scale);
        // In some layouts it holds the talk already.
        var talk = ground.Find("GDR_NT_TALKBOX") != null ? ground : ui.Inner(area, "if_npctalk.txt");
        talk.Find("GDR_NPCTALK_QUESTBG")?.Owner.ActiveSelf = false;
        talk.Find("GDR_NPCTALK_QUESTBG_TITLE")?.Owner.ActiveSelf = false;
        list = talk.Find<PcTextList>("GDR_NT_TALKBOX")
            ?? PcTextList.Create(PcLayoutBuilder.Place(talk.Root, "GDR_NT_TALKBOX", 23, 23, 302, 343, Context.Scale), 0, Alignment.UpperLeft, Context.Scale, LineHeight)!;
        (list.MaxLines, list.LineHeight, list.Alignment) = (MostLines, LineHeight, Alignment.UpperLeft);
        list.PointedColor = line => actions.ElementAtOrDefault(line) != null ? HudKit.Argb(NpcTalk.PointedColor) : null;
        list.LineTapped += line => actions.ElementAtOrDefault(line)?.Invoke();
        list.Trimmed += count => actions.RemoveRange(0, Math.Min(count, actions.Count));
        if (talk.Find("GDR_NPCTALK_SCROLL") != null)
            talk.Scroll("GDR_NPCTALK_SCROLL")?.Bind(list);
    }

    /// <summary>Who works in a window while he comes to somebody goes on seeing it: both stand side by side.</summary>
    protected override void Opened()
    {
        var root = Window!.Root;
        if (!PcWindowPlace.StillPlaced(root))
            return;
        PcWindowPlace.Centre(root);
        foreach (var other in OpenWindows.All)
            if (other is { Asks: false, ShownRect: { } used } && used != root && used.Parent == root.Parent && used.Size.X < root.ParentRect!.Size.X && PcWindowPlace.Overlap(root, used))
            {
                PcWindowPlace.Pair(root, used, Context.Scale);
                PcWindowPlace.Front(root);
                // His next click was meant for where it stood.
                other.Guard();
                return;
            }
    }

    public override void CloseByPlayer() => (closing ?? Close)();
    protected override void Closed() => closed();

    protected override bool TakeNumber(int number)
    {
        if (number == 0 || !answers.TryGetValue(number, out var run))
            return false;
        run?.Invoke();
        return true;
    }

    /// <summary>The only answer needs no number; where there are several, Enter is for the chat.</summary>
    protected override bool TakeEnter() => !answers.ContainsKey(2) && TakeNumber(1);

    /// <summary>Begins another page. The second half of a double click on the page before answers nothing here.</summary>
    public void Clear()
    {
        Guard();
        actions.Clear();
        answers.Clear();
        list.Clear();
    }

    /// <param name="color">0xAARRGGBB.</param>
    /// <param name="run">Runs when the line is tapped.</param>
    /// <param name="number">The number key that chooses it, too.</param>
    public void Add(string text, uint color, Action? run = null, bool bold = false, int number = 0)
    {
        answers[number] = run;
        list.AddLine(text, HudKit.Argb(color), bold);
        // One text may be several lines.
        while (actions.Count < list.LineCount)
            actions.Add(run);
    }

    public void ScrollToTop() => list.ScrollTo(0);
}
