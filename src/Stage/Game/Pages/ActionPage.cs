/*
 * Builds and runs the popup's page of action icons. Build lays a tiled ground and a window from
 * the layout file into the popup's frame, then makes a slot for each action whose SlotId is a
 * control of that window. A tap on a slot shows its tooltip and hands the action to Perform, while
 * a drag carries it towards a bar. RefreshIcons goes over the same slots again when pictures or
 * texts have changed.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The popup's page of actions, such as sitting down, which can be dragged to a bar.</summary>
public sealed partial class ActionPage(PagesContext context, WindowContext windows, ActionIconState icons) : IMainPopupPage
{
    const string LayoutFile = "ifaction.txt";
    const int Left = 13, Top = 38; // desktop pixels

    readonly List<Slot> slots = [];
    PcWindow? window;
    UiRect? ground;

    public char PageId => MainPopupPages.Action;
    public string TitleKey => "UIIT_STT_ACTION";
    public string TitleFallback => "Action";
    public bool IsShown => window is { Root.Owner: { Gone: false, IsActive: true } };

    /// <summary>The key at a place of the options' list.</summary>
    public Func<int, uint>? KeyAt { get; set; }

    public void Build(UiRect frame, float scale)
    {
        ground = PcLayoutBuilder.Place(frame, "Action bg tile", 40, 153, 308, 126, scale);
        PcLayoutBuilder.Tile(ground, @"interface\ifcommon\bg_tile\com_bg_tile_a.ddj", scale);
        window = PcLayoutBuilder.Build(frame, windows.Layouts, LayoutFile, "Create", windows.Text, scale);
        window.MoveTo(Left, Top);
        // An action whose SlotId has no control in the layout gets no slot, so it can't be tapped
        // here.
        foreach (var action in context.Actions.Rows)
            if (window.ById.GetValueOrDefault(action.SlotId) is { } place)
                slots.Add(MakeSlot(place, action, scale));
        RefreshIcons();
    }

    public void Show()
    {
        Turn(true);
        // A server may not want fights with capes to begin here.
        foreach (var slot in slots)
            slot.Place.Owner.ActiveSelf = !BrenxLookOptions.ActionSlotHidden(slot.Action.Id);
    }

    public void Hide() => Turn(false);

    /// <summary>Some buttons look otherwise now.</summary>
    public void RefreshIcons()
    {
        foreach (var slot in slots)
        {
            PageKit.Show(slot.Icon, icons.Icon(slot.Action));
            ControlTip.Refresh(slot.Place, Explain(slot.Action));
        }
    }

    public void Destroy()
    {
        // Ground and window lie side by side in the frame, so each is destroyed by itself. The
        // slots go too, or a later RefreshIcons would still work on them.
        ground?.Owner.Destroy();
        window?.Root.Owner.Destroy();
        slots.Clear();
    }

    Slot MakeSlot(UiRect place, ActionInfo action, float scale)
    {
        var button = ZyrUi.Fill(ZyrUi.Rect(place, $"Action {action.Id}"));
        var icon = PageKit.Picture(button, "Icon");
        var tap = PageKit.Tap(button, () =>
        {
            ControlTip.Hide();
            ControlTip.Toggle(place, Explain(action), scale, TooltipWidth.ItemWrapPx);
            Perform(action.Id);
        });
        // While the page is hidden there is nothing to carry, hence the null.
        PageKit.DragToBar(tap, icon, () => IsShown ? (HotkeyProtocol.KindAction, HotkeyProtocol.ActionData(action.BarGroup, action.Id)) : null);
        ControlTip.On(place, () => Explain(action), scale, blockClick: true, TooltipWidth.ItemWrapPx);
        return new(place, action, icon);
    }

    string Explain(ActionInfo action)
    {
        // A missing or empty tooltip becomes the number, such as "#12" for id 12. The fortress
        // return gets its waiting time as a second line when the clock has one to tell.
        var text = icons.Tooltip(action, windows.Text, KeyAt) is { Length: > 0 } known ? known : $"#{action.Id}";
        return action.Id == ActionProtocol.FortressReturn && FortressClock?.ReuseLine(windows.Text) is { } wait ? $"{text}\n{wait}" : text;
    }

    void Turn(bool on)
    {
        window?.Root.Owner.ActiveSelf = on;
        ground?.Owner.ActiveSelf = on;
    }

    sealed record Slot(UiRect Place, ActionInfo Action, Picture Icon);
}
