namespace ZyrMobile.Net;

/// <summary>A place of the window: a picture of what belongs there, and the item's slot in its middle. Desktop pixels.</summary>
public readonly record struct InspectSlotDef(
    int Slot, int IconId, int IconX, int IconY, int IconWidth, int IconHeight, int SlotId, int SlotX, int SlotY, string Icon)
{
    const int Side = 40, WeaponSide = 56, SlotSide = 32, FirstSlotId = 100;

    internal InspectSlotDef(int slot, int iconId, int x, int y, string icon) : this(slot, iconId, x, y, SideOf(slot), SideOf(slot), FirstSlotId + slot,
        x + (SideOf(slot) - SlotSide) / 2, y + (SideOf(slot) - SlotSide) / 2, $@"interface\equipment\equip_slot_{icon}.ddj")
    {
    }

    // Weapon and shield have larger pictures.
    static int SideOf(int slot) => slot is 6 or 7 ? WeaponSide : Side;
}

// What the window shows where. Desktop pixels from its top left corner.
public static partial class InspectProtocol
{
    public const int WindowWidth = 178, WindowHeight = 355;
    public const string FramePrefix = @"interface\equipment\equip_window_", Tile = @"interface\ifcommon\bg_tile\com_bg_tile_d.ddj";
    public const int TileX = 12, TileY = 12, TileWidth = 154, TileHeight = 331;

    /// <summary>The buttons that lead to the other page; one shows at a time.</summary>
    public const string AvatarButton = @"interface\equipment\equip_slot_avata_button.ddj",
        EquipButton = @"interface\equipment\equip_slot_equipment_button.ddj";
    public const int PageButtonX = 1, PageButtonY = 305, PageButtonSize = 40;

    /// <summary>The button beside the target window that opens and closes this one.</summary>
    public const string OpenButton = @"interface\quick_slot\qsl_hopen_button.ddj", CloseButton = @"interface\quick_slot\qsl_hclose_button.ddj";
    public const int ButtonX = 236, ButtonWidth = 16, ButtonHeight = 35;

    /// <summary>The person stands behind all places.</summary>
    public const int ModelBoxX = 0, ModelBoxY = 0, ModelBoxWidth = WindowWidth, ModelBoxHeight = WindowHeight;

    // Of the person's camera, in units of the world and degrees.
    public const float ModelDistance = 21.5f, ModelLookAtY = 9, ModelYaw = 0, ModelFieldOfView = 60, ModelNearPlane = 1, ModelFarPlane = 40;
    public const float TwoPi = MathF.Tau;

    /// <summary>Both pages use the same room.</summary>
    public static readonly IReadOnlyList<InspectSlotDef> Layout =
    [
        new(0, 1000, 1, 82, "helm"),
        new(1, 1001, 1, 125, "mail"),
        new(2, 1002, 137, 82, "shoulderguard"),
        new(3, 1003, 137, 125, "gauntlet"),
        new(4, 1004, 1, 168, "pants"),
        new(5, 1005, 137, 168, "boots"),
        new(6, 1066, 0, 0, "weapon"),
        new(7, 1077, 122, 0, "shield"),
        new(9, 1009, 1, 211, "earring"),
        new(10, 1010, 137, 211, "necklace"),
        new(11, 1011, 1, 254, "l_ring"),
        new(12, 1012, 137, 254, "r_ring"),
        new(13, 1113, 1, 82, "helm"),
        new(14, 1114, 1, 125, "cloth"),
        new(15, 1115, 137, 125, "pandernt"),
        new(16, 1116, 137, 82, "plag"),
        new(17, 1117, 1, 168, "extraneous01"),
    ];

    public static bool OnAvatarPage(int slot) => slot >= AvatarBase;

    /// <summary>Where the camera stands, seen from the person's feet.</summary>
    public static void ModelEye(out float x, out float y, out float z) => (x, y, z) = (0, ModelLookAtY, -ModelDistance);

    /// <summary>Turns the person with the pointer, once for the whole width.</summary>
    public static float DragYaw(float yawAtPress, float dx, float width) => width < 1 ? yawAtPress : WrapTurns(dx / width * MathF.PI * 2 + yawAtPress);

    /// <summary>Takes whole turns off once there are two.</summary>
    public static float WrapTurns(float angle) => (int)(angle / TwoPi) is > 1 and var turns ? angle - turns * TwoPi : angle;

    /// <summary>Whether a rectangle lies on the screen as a whole.</summary>
    public static bool ModelDrawn(int x, int y, int width, int height, int screenWidth, int screenHeight) =>
        x >= 0 && y >= 0 && x + width <= screenWidth && y + height <= screenHeight;
}
