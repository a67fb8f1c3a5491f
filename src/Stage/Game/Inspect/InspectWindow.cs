using System.Globalization;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>What another player wears, on two pages, around himself.</summary>
/// <param name="hidden">Runs when it was closed, whichever way.</param>
public sealed class InspectWindow(WindowContext context, TradeUi ui, Action hidden) : GameWindow(context)
{
    const int CloseX = 152, CloseY = 10, CloseSide = 16, PointsX = 50, PointsY = 250, PointsWidth = 74, PointsHeight = 14;

    readonly PcSlot?[] slots = new PcSlot?[InspectProtocol.TotalSlots];
    readonly UiRect?[] icons = new UiRect?[InspectProtocol.TotalSlots];
    TradeTooltip tooltip = null!;
    InspectModelBox person = null!;
    PcText points = null!;
    Button toAvatar = null!, toEquipment = null!;
    InspectAnswer? shown;

    public UiRect? Root => Window?.Root;
    public bool AvatarPage { get; private set; }

    /// <param name="build">Makes a copy of the person; null when he is out of sight.</param>
    public void Show(InspectAnswer answer, Func<ZyrModel?>? build)
    {
        shown = answer;
        Open();
        if (!IsOpen)
            return;
        person.Show(build);
    }

    public void ShowAvatarPage(bool avatar)
    {
        AvatarPage = avatar;
        Changed();
    }

    protected override PcWindow Build()
    {
        var scale = Context.Scale;
        var root = PcLayoutBuilder.Place(Context.Root, "CIFTargetPlayerEquip", 0, 0, InspectProtocol.WindowWidth, InspectProtocol.WindowHeight, scale);
        root.Owner.Add<Picture>(static clear => clear.Color = default);
        PcLayoutBuilder.Frame8(Part("GDR_EQ_FRAME", 0, 0, InspectProtocol.WindowWidth, InspectProtocol.WindowHeight), InspectProtocol.FramePrefix, scale);
        PcLayoutBuilder.Tile(Part("GDR_EQ_NORMALTILE_BG", InspectProtocol.TileX, InspectProtocol.TileY, InspectProtocol.TileWidth, InspectProtocol.TileHeight),
            InspectProtocol.Tile, scale);
        person = Part("GDR_RENDER", InspectProtocol.ModelBoxX, InspectProtocol.ModelBoxY, InspectProtocol.ModelBoxWidth, InspectProtocol.ModelBoxHeight)
            .Owner.Add<InspectModelBox>();
        foreach (var place in InspectProtocol.Layout)
        {
            icons[place.Slot] = PcLayoutBuilder.AddPicture(root, $"Icon {place.IconId}", place.Icon, place.IconX, place.IconY, place.IconWidth, place.IconHeight, scale)?.Rect;
            slots[place.Slot] = new(Part($"Slot {place.SlotId}", place.SlotX, place.SlotY, 32, 32), (byte)place.SlotId, null, scale, _ => ShowTip(place.Slot));
        }
        Line("GDR_ITEM_POINT", 0).Text = "Item Points";
        points = Line("GDR_ITEM_POINT2", PointsHeight);
        toAvatar = PageButton("GDR_EQ_BTN_CHANGE_AVATAR_SLOT", InspectProtocol.AvatarButton, avatar: true);
        toEquipment = PageButton("GDR_EQ_BTN_CHANGE_EQUIP_SLOT", InspectProtocol.EquipButton, avatar: false);

        var close = (UiRect)PcLayoutBuilder.PictureButton(root, "Close", PcLayoutBuilder.ClosePicture, CloseX, CloseY, CloseSide, CloseSide, scale).Transform;
        PcLayoutBuilder.CloseTouch(close, scale);
        tooltip = new(root, scale) { Unpick = () => tooltip.Hide() };
        foreach (var slot in slots)
            if (slot != null)
                ui.ExplainAtRest(slot, tooltip, scale);
        // It stands where the target's window is, so there is nothing to drag it by.
        var still = Part("Drag", 0, 0, 0, 0);
        still.Owner.Add<PcDragArea>();
        return new() { Root = root, Scale = scale, Controls = { ["Close"] = close, ["Drag"] = still } };

        UiRect Part(string name, float x, float y, float width, float height) => PcLayoutBuilder.Place(root, name, x, y, width, height, scale);

        PcText Line(string name, int down)
        {
            var text = PcLayoutBuilder.AddText(root, "", PointsX, PointsY + down, PointsWidth, PointsHeight, Alignment.MiddleCenter, Vector4.One, scale);
            (text.Rect.ParentRect!.Owner.Name, text.Bold) = (name, true);
            ZyrUi.Shade(text, distance: scale);
            return text;
        }

        Button PageButton(string name, string picture, bool avatar)
        {
            var button = PcLayoutBuilder.PictureButton(root, name, picture, InspectProtocol.PageButtonX, InspectProtocol.PageButtonY,
                InspectProtocol.PageButtonSize, InspectProtocol.PageButtonSize, scale);
            button.Clicked += () => ShowAvatarPage(avatar);
            return button;
        }
    }

    protected override void Redraw(PcWindow window)
    {
        tooltip.Hide();
        for (var place = 0; place < slots.Length; place++)
        {
            var isOnPage = InspectProtocol.OnAvatarPage(place) == AvatarPage;
            icons[place]?.Owner.ActiveSelf = isOnPage;
            slots[place]?.Rect.Owner.ActiveSelf = isOnPage;
            slots[place]?.Set(shown?.Slots.LastOrDefault(worn => worn.Slot == place).Item, showCount: false);
        }
        points.Text = (shown?.ItemPoints ?? 0).ToString(CultureInfo.InvariantCulture);
        (toAvatar.Owner.ActiveSelf, toEquipment.Owner.ActiveSelf) = (!AvatarPage, AvatarPage);
    }

    protected override void Closed()
    {
        person.Clear();
        hidden();
    }

    void ShowTip(int place)
    {
        if (slots[place] is { Item: { } item } slot)
            tooltip.Show(slot.Rect, ui.TooltipText(item));
        else
            tooltip.Hide();
    }
}
