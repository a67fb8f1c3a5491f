/*
 * Shows the logged messages in a side panel and lets the player switch between categories.
 * SystemMessages adds each line to the log they share and then calls OnLine; an open panel appends
 * it if the tab shows its category, a closed one ignores it. Open and SelectTab fill the bubbles
 * from the log again, so nothing is lost meanwhile. Whether the panel is open is held only in the
 * overlay's active state, which Refill and RefreshNewest depend on.
 */
using ZyrMobile.Stage.UI;
using static ZyrMobile.Stage.Game.SidePanelKit;

namespace ZyrMobile.Stage.Game;

/// <summary>All system messages at the right side of the screen, in tabs by category, with a box to choose what is kept. Sizes are canvas units.</summary>
public sealed partial class SystemPanel
{
    readonly HudKit kit;
    /// <summary>
    /// Filled by the owner; the panel only reads it.
    /// </summary>
    readonly SystemLineLog log;
    readonly SystemMessages owner;
    readonly UiRect overlay, panel;
    readonly ScrolledLines<SystemBubble> bubbles;
    readonly Button newest;
    readonly (Picture Back, PcText Label)[] tabs = new (Picture, PcText)[SystemPanelRules.TabCount];

    public SystemPanel(UiRect parent, HudKit kit, SystemLineLog log, SystemMessages owner)
    {
        (this.kit, this.log, this.owner) = (kit, log, owner);
        overlay = ZyrUi.Fill(ZyrUi.Rect(parent, "System panel"));
        // Made before the panel, so it lies behind it and gets just the taps that miss the panel.
        Tappable(ZyrUi.Fill(ZyrUi.Rect(overlay, "Outside")), Close + (Action)UiInput.Uncovered);
        panel = ZyrUi.Rect(overlay, "Panel");
        (panel.AnchorMin, panel.AnchorMax, panel.Pivot) = (new(1, 0), new(1, 1), new(1, 0.5f));
        (panel.AnchoredPosition, panel.SizeDelta) = (default, new(FirstWidth, 0));
        panel.Owner.Add<Picture>(static ground => ground.Color = ChatPanel.PanelColor);

        BuildTabs();
        BarButton(panel, kit, Pad, 130, SystemMessageRules.BoardTitleKey, "Message filtering", ToggleFiltering);
        newest = BarButton(panel, kit, Pad + 136, 84, null, "Newest ↓", ScrollToNewest);
        // Leaves the right side to the tab column and the top to the bar's buttons, and takes its
        // limit from the log's capacity.
        bubbles = new(panel, new(Pad, Pad, TabWidth + Pad, BarHeight + 14), log.Capacity,
            content => new(content, FontSize(ChatPanel.LineSize), FontSize(12)), static bubble => bubble.Root);
        bubbles.Scroll.Moved += RefreshNewest;
        CloseHandle(panel, kit, side: 0, "››", Close);
        (boxDismiss, box) = BuildFilterBox();
        // Needs the tabs, the bubbles and the filter box, so it comes after all of them are made.
        SelectTab(SystemPanelRules.Tab.All);
        overlay.Owner.Add<SidePanelKeys>(keys => (keys.Close, keys.CloseInner) = (Close, CloseFiltering));
        overlay.Owner.ActiveSelf = false;
    }

    public bool IsOpen => overlay.Owner.ActiveSelf;
    public SystemPanelRules.Tab CurrentTab { get; private set; }

    public void Open()
    {
        if (IsOpen)
            return;
        // Has to be active before Refill, as RefreshNewest hides the button while IsOpen is false.
        overlay.Owner.ActiveSelf = true;
        PcWindowFront.Raise(overlay.Owner);
        owner.PanelShown(open: true);
        Refill();
    }

    public void Close()
    {
        if (!IsOpen)
            return;
        // The box is closed too, so that it isn't still open the next time the panel is.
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
        // A closed panel needs no refill here, since Open does it with the current tab.
        if (IsOpen)
            Refill();
    }

    /// <summary>Adds a line that was just logged; what the player reads stays where it is.</summary>
    public void OnLine(in SystemLine line)
    {
        // The line is already in the log, so a later Open or a change of tab will find it.
        if (!IsOpen || !SystemPanelRules.ShowsIn(CurrentTab, line.Category))
            return;
        // A lambda can't capture an "in" parameter, hence the copy.
        var added = line;
        bubbles.Add(1, (bubble, _) => Show(bubble, added));
        RefreshNewest();
    }

    public void Relayout(float screenWidth)
    {
        // A width of 1 or less is ignored and the panel keeps the size it had.
        if (screenWidth > 1)
            panel.SizeDelta = panel.SizeDelta with { X = WidthOn(screenWidth) };
    }

    public void ScrollToNewest()
    {
        bubbles.ScrollToNewest();
        RefreshNewest();
    }

    /// <summary>Gives a rectangle the look of a category's tag.</summary>
    internal static (SpritePicture Back, PcText Label) MakeTag(UiRect rect, int size, int smallest)
    {
        // The back has no colour yet; callers set it to that of the category.
        var back = Rounded(rect, default, 2.4f);
        var label = PcLayoutBuilder.Caption(rect, "", size, Alignment.MiddleCenter, ChatPanel.TagTextColor, new(2, 0, 2, 0));
        (label.Bold, label.SmallestSize) = (true, Math.Max(1, smallest));
        return (back, label);
    }

    void Refill()
    {
        var lines = log.Of(CurrentTab);
        bubbles.Refill(lines.Count, (bubble, i) => Show(bubble, lines[i]));
        RefreshNewest();
    }

    /// <summary>
    /// Only the tab with all lines mixes categories; elsewhere null leaves the tag out.
    /// </summary>
    void Show(SystemBubble bubble, in SystemLine line) =>
        bubble.Set(line, CurrentTab == SystemPanelRules.Tab.All ? SystemMessageRules.NameOf(line.Category, kit.Resolve) : null);

    /// <summary>
    /// Must run after each change of the lines, the scroll position or the open state, as the
    /// button is offered only while newer lines lie out of view.
    /// </summary>
    void RefreshNewest() => newest.Owner.ActiveSelf = IsOpen && !bubbles.IsAtBottom;

    int FontSize(float pixels) => SidePanelKit.FontSize(kit, pixels);
}
