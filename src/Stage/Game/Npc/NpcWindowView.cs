using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The frame in which NPCs speak: text, and lines to choose from.</summary>
/// <param name="closed">It went, whoever closed it.</param>
/// <param name="closing">Closes it for the player; it just goes without this.</param>
sealed class NpcWindowView(TradeUi ui, WindowContext context, string name, Action closed, Action? closing = null) : GameWindow(context)
{
    const int Width = 386, Height = 451, MostLines = 400, LineHeight = 18;

    // What a tap on each line of the list does, and whether it leads somewhere.
    readonly List<(Action? Run, bool IsDestination)> lines = [];
    PcTextList list = null!;

    /// <summary>The line of this page that was chosen last, and when.</summary>
    (int Line, double At) said = (-1, 0);

    public UiRect? Root => Window?.Root;
    public string Title { set => TradeUi.SetTitle(Window?.Root, value); }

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
        list.PointedColor = line => lines.ElementAtOrDefault(line).IsDestination ? HudKit.Argb(DimensionGate.DestinationHover) : null;
        list.LineTapped += line =>
        {
            // The line may stay; the second half of a double click doesn't ask twice.
            if (line == said.Line && Input.Now - said.At < UiInput.TapPause)
                return;
            said = (line, Input.Now);
            lines.ElementAtOrDefault(line).Run?.Invoke();
        };
        list.Trimmed += count => lines.RemoveRange(0, Math.Min(count, lines.Count));
        if (talk.Find("GDR_NPCTALK_SCROLL") != null)
            talk.Scroll("GDR_NPCTALK_SCROLL")?.Bind(list);
    }

    public override void CloseByPlayer() => (closing ?? Close)();

    protected override void Closed() => closed();

    /// <summary>Begins another page. The second half of a double click on the page before answers nothing here.</summary>
    public void Clear()
    {
        Guard();
        said = (-1, 0);
        lines.Clear();
        list.Clear();
    }

    /// <param name="color">0xAARRGGBB.</param>
    /// <param name="run">Runs when the line is tapped.</param>
    public void Add(string text, uint color, Action? run = null, bool bold = false, bool isDestination = false)
    {
        list.AddLine(text, HudKit.Argb(color), bold);
        // One text may be several lines.
        while (lines.Count < list.LineCount)
            lines.Add((run, isDestination));
    }

    public void ScrollToTop() => list.ScrollTo(0);
}
