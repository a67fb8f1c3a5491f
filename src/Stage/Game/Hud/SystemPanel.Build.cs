using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Stage.UI;
using Filter = ZyrMobile.Data.SystemMessageRules.Filter;

namespace ZyrMobile.Stage.Game;

// The panel's parts, and the box in which the player chooses what is kept.
public sealed partial class SystemPanel
{
    const int BoxWidth = 200, BoxTitleHeight = 32, BoxRowHeight = 29, CheckSize = 18, TagWidth = 74, TagHeight = 17;

    static readonly StateColors rowColors = new(new(1, 1, 1, 0), new(1, 1, 1, 0.06f), new(1, 1, 1, 0.12f), new(1, 1, 1, 0), new(1, 1, 1, 0));

    readonly UiRect box, boxDismiss;
    readonly (SceneObject Off, SceneObject Tick)[] checks = new (SceneObject, SceneObject)[SystemMessageRules.FilterCount];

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
            label.SmallestSize = Math.Max(1, label.Size - 4);
            tabs[i] = (back, label);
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

    Button BarButton(float x, float width, string? key, string word, Action tapped)
    {
        var rect = At(panel, "Bar button", x, Pad, width, BarHeight);
        var back = Rounded(rect, ChatPanel.BubbleColor, 1.5f);
        back.TakesTouches = true;
        var label = PcLayoutBuilder.Caption(rect, word, FontSize(13), Alignment.MiddleCenter, Vector4.One, new(4));
        label.SmallestSize = FontSize(9);
        if (key != null)
            kit.Keyed(label, key, word);
        var button = rect.Owner.Add<Button>(made => made.Target = back);
        button.Clicked += tapped;
        return button;
    }

    (UiRect, UiRect, ScrollView) BuildList()
    {
        var view = ZyrUi.Rect(panel, "Messages");
        view.Fill(new(Pad, Pad, TabWidth + Pad, BarHeight + 14));
        view.Owner.Add<Picture>(static clear => clear.Color = default);
        view.Owner.Add<ClipMask>();
        var list = ZyrUi.Rect(view, "Content");
        (list.AnchorMin, list.AnchorMax, list.Pivot) = (Vector2.Zero, new(1, 0), new(0.5f, 0));
        (list.AnchoredPosition, list.SizeDelta) = (default, default);
        list.Owner.Add<VerticalGroup>(static group => (group.Padding, group.Spacing, group.StretchWidth) = (new(0, 4, 0, 4), Spacing, true));
        list.Owner.Add<FitContent>().Height = true;
        return (view, list, view.Owner.Add<ScrollView>(made => made.Content = list));
    }

    void BuildClose()
    {
        var close = ZyrUi.Rect(panel, "Close");
        (close.AnchorMin, close.AnchorMax) = (new(0, 0.5f), new(0, 0.5f));
        (close.AnchoredPosition, close.SizeDelta) = (default, new(34, 68));
        var back = Rounded(close, ChatPanel.GoldColor, 1);
        back.TakesTouches = true;
        PcLayoutBuilder.Caption(close, "››", FontSize(18), Alignment.MiddleCenter, Vector4.One);
        close.Owner.Add<Button>(made => made.Target = back).Clicked += Close;
    }

    (UiRect, UiRect) BuildFilterBox()
    {
        var dismiss = ZyrUi.Fill(ZyrUi.Rect(panel, "Filtering dismiss"));
        Tappable(dismiss, () => ShowFiltering(false));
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
        var row = At(inside, "Row " + filter, 0, BoxTitleHeight + BoxRowHeight * ((int)filter - 1), BoxWidth - 4, BoxRowHeight);
        var back = row.Owner.Add<Picture>();
        row.Owner.Add<Button>(made => (made.Target, made.StateColors) = (back, rowColors)).Clicked += () => owner.SetFilter(filter, !owner.Filters.Has(filter));

        var check = At(row, "Box", 10, (BoxRowHeight - CheckSize) / 2f, CheckSize, CheckSize);
        Rounded(check, ChatPanel.GoldColor, 3);
        var off = ZyrUi.Rect(check, "Off");
        off.Fill(new(2));
        Rounded(off, ChatPanel.ListColor, 4);
        var tick = ZyrUi.Fill(ZyrUi.Rect(check, "Tick"));
        Stroke(tick, 5.8f, 7.6f, 5.2f, -45);
        Stroke(tick, 10.6f, 9.2f, 9.4f, 45);

        var (tag, label) = MakeTag(At(row, "Tag", 38, (BoxRowHeight - TagHeight) / 2f, TagWidth, TagHeight), FontSize(12), FontSize(7));
        tag.Color = HudKit.Argb(SystemPanelRules.TagColor(filter));
        kit.Keyed(label, SystemMessageRules.TextKey(filter)!, SystemMessageRules.DefaultText(filter));
        return (off.Owner, tick.Owner);
    }

    static void Stroke(UiRect tick, float x, float y, float length, float degrees)
    {
        var stroke = ZyrUi.Rect(tick, "Stroke");
        (stroke.AnchorMin, stroke.AnchorMax) = (Vector2.Zero, Vector2.Zero);
        (stroke.AnchoredPosition, stroke.SizeDelta) = (new(x, y), new(length, 2.4f));
        stroke.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, degrees * MathF.PI / 180);
        stroke.Owner.Add<Picture>(static line => line.TakesTouches = false);
    }

    static UiRect At(UiRect parent, string name, float x, float y, float width, float height) => PcLayoutBuilder.Place(parent, name, x, y, width, height, 1);

    static Picture Tappable(UiRect rect, Action tapped)
    {
        rect.Owner.Add<ControlTap>().Tapped = tapped;
        return rect.Owner.Add<Picture>(static clear => clear.Color = default);
    }

    /// <param name="shrink">How much smaller the round corners are than they are drawn.</param>
    internal static SpritePicture Rounded(UiRect rect, Vector4 color, float shrink) => rect.Owner.Add<SpritePicture>(picture =>
    {
        (picture.Sprite, picture.Sliced, picture.PixelsPerUnit) = (ChatPanel.Rounded, true, shrink);
        (picture.Color, picture.TakesTouches) = (color, false);
    });
}
