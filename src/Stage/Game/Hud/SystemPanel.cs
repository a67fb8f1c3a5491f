using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>All system messages at the right side of the screen, in tabs by category, with a box to choose what is kept. Sizes are canvas units.</summary>
public sealed partial class SystemPanel
{
    const int TabWidth = 74, TabHeight = 44, TabStep = 46, Pad = 8, BarHeight = 34;
    const float WidthShare = 0.45f, LeastWidth = 334, FirstWidth = 560, Spacing = 6;

    // Font sizes are desktop pixels, drawn smaller as everything here.
    const float FontShare = 0.8f;

    readonly HudKit kit;
    readonly SystemLineLog log;
    readonly SystemMessages owner;
    readonly UiRect overlay, panel, viewport, content;
    readonly ScrollView scroll;
    readonly Button newest;
    readonly (Picture Back, PcText Label)[] tabs = new (Picture, PcText)[SystemPanelRules.TabCount];
    readonly List<SystemBubble> bubbles = [];
    int shown;

    public SystemPanel(UiRect parent, HudKit kit, SystemLineLog log, SystemMessages owner)
    {
        (this.kit, this.log, this.owner) = (kit, log, owner);
        overlay = ZyrUi.Fill(ZyrUi.Rect(parent, "System panel"));
        Tappable(ZyrUi.Fill(ZyrUi.Rect(overlay, "Outside")), Close);
        panel = ZyrUi.Rect(overlay, "Panel");
        (panel.AnchorMin, panel.AnchorMax, panel.Pivot) = (new(1, 0), new(1, 1), new(1, 0.5f));
        (panel.AnchoredPosition, panel.SizeDelta) = (default, new(FirstWidth, 0));
        panel.Owner.Add<Picture>(static ground => ground.Color = ChatPanel.PanelColor);

        BuildTabs();
        BarButton(Pad, 130, SystemMessageRules.BoardTitleKey, "Message filtering", ToggleFiltering);
        newest = BarButton(Pad + 136, 84, null, "Newest ↓", ScrollToNewest);
        (viewport, content, scroll) = BuildList();
        scroll.Moved += RefreshNewest;
        BuildClose();
        (boxDismiss, box) = BuildFilterBox();
        SelectTab(SystemPanelRules.Tab.All);
        overlay.Owner.Add<SystemPanelKeys>().Panel = this;
        overlay.Owner.ActiveSelf = false;
    }

    public bool IsOpen => overlay.Owner.ActiveSelf;
    public SystemPanelRules.Tab CurrentTab { get; private set; }

    public void Open()
    {
        if (IsOpen)
            return;
        overlay.Owner.Index = int.MaxValue;
        overlay.Owner.ActiveSelf = true;
        owner.PanelShown(open: true);
        Refill();
    }

    public void Close()
    {
        if (!IsOpen)
            return;
        ShowFiltering(false);
        overlay.Owner.ActiveSelf = false;
        owner.PanelShown(open: false);
    }

    public void SelectTab(SystemPanelRules.Tab tab)
    {
        CurrentTab = SystemPanelRules.ClampTab(tab);
        for (var i = 0; i < tabs.Length; i++)
        {
            tabs[i].Back.Color = i == (int)CurrentTab ? ChatPanel.GoldColor : default;
            tabs[i].Label.Bold = i == (int)CurrentTab;
        }
        ShowFiltering(false);
        if (IsOpen)
            Refill();
    }

    /// <summary>Adds a line that was just logged; what the player reads stays where it is.</summary>
    public void OnLine(in SystemLine line)
    {
        if (!IsOpen || !SystemPanelRules.ShowsIn(CurrentTab, line.Category))
            return;
        var wasAtBottom = IsAtBottom;
        SystemBubble bubble;
        if (shown < log.Capacity)
            bubble = BubbleAt(shown++);
        else
        {
            bubble = bubbles[0];
            bubbles.RemoveAt(0);
            bubbles.Insert(shown - 1, bubble);
            bubble.Root.Owner.Index = shown - 1;
        }
        Show(bubble, line);
        if (wasAtBottom)
            ScrollToNewest();
        else
            content.AnchoredPosition -= new Vector2(0, bubble.Root.Size.Y + Spacing);
        RefreshNewest();
    }

    public void Relayout(float screenWidth)
    {
        if (screenWidth > 1)
            panel.SizeDelta = panel.SizeDelta with { X = Math.Min(screenWidth, Math.Max(LeastWidth, MathF.Round(screenWidth * WidthShare))) };
    }

    public void ScrollToNewest()
    {
        scroll.Stop();
        scroll.VerticalPosition = 0;
        RefreshNewest();
    }

    /// <summary>Gives a rectangle the look of a category's tag.</summary>
    internal static (SpritePicture Back, PcText Label) MakeTag(UiRect rect, int size, int smallest)
    {
        var back = Rounded(rect, default, 2.4f);
        var label = PcLayoutBuilder.Caption(rect, "", size, Alignment.MiddleCenter, ChatPanel.TagTextColor, new(2, 0, 2, 0));
        (label.Bold, label.SmallestSize) = (true, Math.Max(1, smallest));
        return (back, label);
    }

    bool IsAtBottom => SystemPanelRules.AtBottom(content.Size.Y, viewport.Size.Y, scroll.VerticalPosition);

    void Refill()
    {
        var lines = log.Of(CurrentTab);
        for (shown = 0; shown < lines.Count; shown++)
            Show(BubbleAt(shown), lines[shown]);
        for (var i = shown; i < bubbles.Count; i++)
            bubbles[i].Root.Owner.ActiveSelf = false;
        ScrollToNewest();
    }

    SystemBubble BubbleAt(int index)
    {
        if (index == bubbles.Count)
            bubbles.Add(new(content, FontSize(15), FontSize(12)));
        return bubbles[index];
    }

    void Show(SystemBubble bubble, in SystemLine line)
    {
        bubble.Set(line, CurrentTab == SystemPanelRules.Tab.All ? SystemMessageRules.NameOf(line.Category, kit.Resolve) : null);
        bubble.Root.Owner.ActiveSelf = true;
    }

    void RefreshNewest() => newest.Owner.ActiveSelf = IsOpen && !IsAtBottom;

    int FontSize(float pixels) => Math.Max(1, (int)MathF.Round(kit.Scale * pixels * FontShare));
}

/// <summary>Lets Escape close the panel of system messages.</summary>
sealed class SystemPanelKeys : OpenWindow
{
    public SystemPanel? Panel { get; set; }

    protected internal override bool Asks => false;

    protected internal override bool TakeEscape()
    {
        Panel?.Close();
        return true;
    }
}
