/*
 * Builds the tab column and the filter box, and keeps the box's marks in step with the owner's
 * filters. A tap on a filter row goes to SystemMessages.SetFilter, which stores the new set and
 * calls RefreshChecks, so the marks follow the stored filters and are not switched by the tap
 * itself. The constructor calls BuildTabs and BuildFilterBox before it selects a tab, because that
 * also hides the box. Filter numbers tie the parts together: tab i has the name and colour of
 * filter i, and check i belongs to filter i + 1.
 */
using ZyrMobile.Stage.UI;
using static ZyrMobile.Stage.Game.SidePanelKit;
using Filter = ZyrMobile.Data.SystemMessageRules.Filter;

namespace ZyrMobile.Stage.Game;

// The panel's parts, and the box in which the player chooses what is kept.
public sealed partial class SystemPanel
{
    const int BoxWidth = 200, BoxTitleHeight = 32, BoxRowHeight = 29, CheckSize = 18, TagWidth = 74, TagHeight = 17;

    /// <summary>
    /// boxDismiss fills the panel behind the box, so that a tap beside the box closes it.
    /// </summary>
    readonly UiRect box, boxDismiss;
    /// <summary>
    /// Just one of the two objects is active after a refresh: Off covers the gold square, Tick
    /// draws the strokes on it.
    /// </summary>
    readonly (SceneObject Off, SceneObject Tick)[] checks = new (SceneObject, SceneObject)[SystemMessageRules.FilterCount];

    /// <summary>
    /// Dismiss area and box go on and off together. When shown, both move to the end of the panel's
    /// children, the box last, so that it lies over the dismiss area and stays tappable.
    /// </summary>
    public void ShowFiltering(bool show)
    {
        (boxDismiss.Owner.ActiveSelf, box.Owner.ActiveSelf) = (show, show);
        if (!show)
            return;
        RefreshChecks();
        (boxDismiss.Owner.Index, box.Owner.Index) = (int.MaxValue, int.MaxValue);
    }

    public void RefreshChecks()
    {
        for (var i = 0; i < checks.Length; i++)
        {
            var on = owner.Filters.Has((Filter)(i + 1));
            (checks[i].Off.ActiveSelf, checks[i].Tick.ActiveSelf) = (!on, on);
        }
    }

    /// <summary>
    /// Reads the state before hiding the box, as the result tells the key handler whether there was
    /// a box to close.
    /// </summary>
    bool CloseFiltering()
    {
        var wasOpen = box.Owner.ActiveSelf;
        ShowFiltering(false);
        return wasOpen;
    }

    void ToggleFiltering() => ShowFiltering(!box.Owner.ActiveSelf);

    void BuildTabs()
    {
        var column = ZyrUi.Rect(panel, "Tabs");
        (column.AnchorMin, column.AnchorMax, column.Pivot) = (new(1, 0), new(1, 1), new(1, 0.5f));
        (column.AnchoredPosition, column.SizeDelta) = (default, new(TabWidth, 0));
        column.Owner.Add<Picture>(static ground => ground.Color = ChatPanel.TabColumnColor);
        for (var i = 0; i < tabs.Length; i++)
        {
            var tab = (SystemPanelRules.Tab)i;
            var rect = At(column, "Tab " + tab, 0, Pad + TabStep * i, TabWidth, TabHeight);
            var back = Tappable(rect, () => SelectTab(tab));
            var label = PcLayoutBuilder.Caption(rect, "", FontSize(13), Alignment.MiddleCenter, Vector4.One, new(2, 0, 2, 0));
            // Long translations may shrink by up to four sizes, for example from 13 to 9, but not
            // below 1.
            label.SmallestSize = Math.Max(1, label.Size - 4);
            tabs[i] = (back, label);
            // This tab stands for no single category, so it takes its own text key and gets no
            // coloured line.
            if (tab == SystemPanelRules.Tab.All)
            {
                kit.Keyed(label, "UIIT_CTL_CHAT_ALL", "All");
                continue;
            }
            kit.Keyed(label, SystemMessageRules.TextKey((Filter)i)!, SystemMessageRules.DefaultText((Filter)i));
            var line = ZyrUi.Rect(rect, "Line");
            line.Hang(new(0.5f, 0), new(0, 8), new(38, 2.5f));
            line.Owner.Add<Picture>(strip => (strip.Color, strip.TakesTouches) = (HudKit.Argb(SystemPanelRules.TagColor((Filter)i)), false));
        }
    }

    (UiRect, UiRect) BuildFilterBox()
    {
        var dismiss = ZyrUi.Fill(ZyrUi.Rect(panel, "Filtering dismiss"));
        // Runs the two actions in order: the box is hidden first, then Uncovered is called. The
        // cast gives the lambda a type, without which it can't be added to another action.
        Tappable(dismiss, (Action)(() => ShowFiltering(false)) + UiInput.Uncovered);
        // The height follows the number of filters: five checks would give 32 + 5 * 29 + 8 = 185.
        var made = At(panel, "Message filtering", Pad, BarHeight + 10, BoxWidth, BoxTitleHeight + BoxRowHeight * checks.Length + 8);
        Rounded(made, ChatPanel.GoldColor, 2).TakesTouches = true;
        var inside = ZyrUi.Rect(made, "Inside");
        inside.Fill(new(2));
        Rounded(inside, ChatPanel.ListColor, 2);
        var title = PcLayoutBuilder.Caption(At(inside, "Title", 12, 0, BoxWidth - 22, BoxTitleHeight), "", FontSize(13), Alignment.MiddleLeft,
            HudKit.Argb(SystemMessageRules.ColorSystem));
        title.Bold = true;
        kit.Keyed(title, SystemMessageRules.BoardTitleKey, "Message filtering");
        for (var i = 0; i < checks.Length; i++)
            checks[i] = BuildCheck(inside, (Filter)(i + 1));
        return (dismiss, made);
    }

    (SceneObject, SceneObject) BuildCheck(UiRect inside, Filter filter)
    {
        // Filters count from 1, so filter 1 starts right below the title at 32 and filter 3 at 90.
        // The width is 4 less than the box's for the gold border of 2 on each side.
        var row = At(inside, "Row " + filter, 0, BoxTitleHeight + BoxRowHeight * ((int)filter - 1), BoxWidth - 4, BoxRowHeight);
        var back = row.Owner.Add<Picture>();
        row.Owner.Add<Button>(made => (made.Target, made.StateColors) = (back, RowColors)).Clicked += () => owner.SetFilter(filter, !owner.Filters.Has(filter));

        var check = At(row, "Box", 10, (BoxRowHeight - CheckSize) / 2f, CheckSize, CheckSize);
        Rounded(check, ChatPanel.GoldColor, 3);
        var off = ZyrUi.Rect(check, "Off");
        off.Fill(new(2));
        Rounded(off, ChatPanel.ListColor, 4);
        var tick = ZyrUi.Fill(ZyrUi.Rect(check, "Tick"));
        // The short stroke falls to the right and the long one rises from its lower end, which
        // makes the tick.
        Stroke(tick, 5.8f, 7.6f, 5.2f, -45);
        Stroke(tick, 10.6f, 9.2f, 9.4f, 45);

        var (tag, label) = MakeTag(At(row, "Tag", 38, (BoxRowHeight - TagHeight) / 2f, TagWidth, TagHeight), FontSize(12), FontSize(7));
        tag.Color = HudKit.Argb(SystemPanelRules.TagColor(filter));
        kit.Keyed(label, SystemMessageRules.TextKey(filter)!, SystemMessageRules.DefaultText(filter));
        return (off.Owner, tick.Owner);
    }

    /// <summary>
    /// The position counts from the lower left corner of the check, and positive degrees turn
    /// counterclockwise.
    /// </summary>
    static void Stroke(UiRect tick, float x, float y, float length, float degrees)
    {
        var stroke = ZyrUi.Rect(tick, "Stroke");
        (stroke.AnchorMin, stroke.AnchorMax) = (Vector2.Zero, Vector2.Zero);
        (stroke.AnchoredPosition, stroke.SizeDelta) = (new(x, y), new(length, 2.4f));
        stroke.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, degrees * MathF.PI / 180);
        stroke.Owner.Add<Picture>(static line => line.TakesTouches = false);
    }
}
