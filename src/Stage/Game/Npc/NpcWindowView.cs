using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The frame in which NPCs speak: text, and lines to choose from.</summary>
/// <param name="closed">It went, whoever closed it.</param>
/// <param name="closing">Closes it for the player; it just goes without this.</param>
sealed class NpcWindowView(TradeUi ui, WindowContext context, string name, Action closed, Action? closing = null) : GameWindow(context)
{
    const int Width = 386, Height = 451, MostLines = 400, LineHeight = 18;

    readonly List<(string Text, Vector4 Color, Action? Run, bool Bold)> page = [];
    TalkLines said = null!, below = null!;
    Vector2 size;

    public UiRect? Root => Window?.Root;

    /// <summary>Whether the second half of a double click would choose an answer at this moment. Whoever uses keys clicks nothing.</summary>
    public bool HasAnswerUnderMouse => said.HasAnswerUnderMouse;

    /// <summary>Whether the page is longer than the frame.</summary>
    public bool IsTooLong => said.List.MaxTop > 0;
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
        var list = talk.Find<PcTextList>("GDR_NT_TALKBOX")
            ?? PcTextList.Create(PcLayoutBuilder.Place(talk.Root, "GDR_NT_TALKBOX", 23, 23, 302, 343, Context.Scale), 0, Alignment.UpperLeft, Context.Scale, LineHeight)!;
        var box = (UiRect)list.Transform;
        size = box.SizeDelta;
        var foot = ZyrUi.Rect(box.ParentRect!, "Answers below");
        (foot.AnchorMin, foot.AnchorMax, foot.Pivot, foot.SizeDelta) = (box.AnchorMin, box.AnchorMax, box.Pivot, size);
        (said, below) = (new(list), new(PcTextList.Create(foot, 0, Alignment.UpperLeft, Context.Scale, LineHeight)!));
        if (talk.Find("GDR_NPCTALK_SCROLL") != null)
            talk.Scroll("GDR_NPCTALK_SCROLL")?.Bind(list);
    }

    public override void CloseByPlayer() => (closing ?? Close)();

    protected override void Closed() => closed();

    /// <summary>Begins another page. The second half of a double click on the page before answers nothing here.</summary>
    public void Clear()
    {
        Guard();
        page.Clear();
        said.Clear();
        Split(0);
    }

    /// <param name="color">0xAARRGGBB.</param>
    /// <param name="run">Runs when the line is tapped.</param>
    /// <param name="number">The number key that chooses it, too.</param>
    public void Add(string text, uint color, Action? run = null, bool bold = false, int number = 0)
    {
        page.Add((text, HudKit.Argb(color), run, bold));
        said.Add(page[^1]);
    }

    /// <summary>Shows the page from its beginning. The answers to a long one stay in sight below it.</summary>
    public void ScrollToTop()
    {
        var first = page.FindIndex(static line => line.Run != null);
        if (IsTooLong && first > 0)
        {
            below.Clear();
            foreach (var answer in page.Skip(first))
                below.Add(answer);
            // A long list of answers scrolls with the rest.
            if (below.List.RowCount * 2 < said.List.RowCount - said.List.MaxTop)
            {
                said.Clear();
                foreach (var line in page.Take(first))
                    said.Add(line);
                Split(below.List.RowCount);
                // Whoever clicks twice on a slow line means the page before.
                while (page.Count(static line => line.Run != null) > 1 && below.HasAnswerUnderMouse)
                {
                    below.Add(("  ", default, null, false));
                    Split(below.List.RowCount);
                }
            }
        }
        said.List.ScrollTo(0);
    }

    /// <param name="rows">Of answers below the rest.</param>
    void Split(int rows)
    {
        var height = rows * LineHeight * Context.Scale;
        var (box, foot) = ((UiRect)said.List.Transform, (UiRect)below.List.Transform);
        box.SizeDelta = size with { Y = size.Y - height };
        (foot.AnchoredPosition, foot.SizeDelta) = (box.AnchoredPosition - new Vector2(0, size.Y - height), size with { Y = height });
        foot.Owner.ActiveSelf = rows > 0;
        below.List.ScrollTo(0);
    }

    /// <summary>Lines of which some do something when they are tapped.</summary>
    sealed class TalkLines
    {
        readonly List<Action?> actions = [];

        public TalkLines(PcTextList list)
        {
            List = list;
            (list.MaxLines, list.LineHeight, list.Alignment) = (MostLines, LineHeight, Alignment.UpperLeft);
            list.PointedColor = line => actions.ElementAtOrDefault(line) != null ? HudKit.Argb(NpcTalk.PointedColor) : null;
            list.LineTapped += line => actions.ElementAtOrDefault(line)?.Invoke();
            list.Trimmed += count => actions.RemoveRange(0, Math.Min(count, actions.Count));
        }

        public PcTextList List { get; }
        public bool HasAnswerUnderMouse => Input.IsClicking && actions.ElementAtOrDefault(List.LineUnderMouse) != null;

        public void Add((string Text, Vector4 Color, Action? Run, bool Bold) line)
        {
            List.AddLine(line.Text, line.Color, line.Bold);
            // One text may be several lines.
            while (actions.Count < List.LineCount)
                actions.Add(line.Run);
        }

        public void Clear()
        {
            actions.Clear();
            List.Clear();
        }
    }
}
