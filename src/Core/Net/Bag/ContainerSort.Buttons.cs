using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Buttons that tidy storages and the bags of pets: which the server allows, where they stand and what they say. In which order things lie then, <see cref="BagSort"/> knows.</summary>
public static partial class ContainerSort
{
    public const int ButtonWidth = 64, ButtonHeight = 19;

    /// <summary>Said when nothing more fits into the player's bag.</summary>
    public static readonly (string Key, string English) MoveFull =
        ("BRENX_PET_INVENTORY_MOVE_FULL_ENDED", "Pet inventory moving items to inventory ended because inventory is full.");

    public enum Kind : byte { Storage, GuildStorage, Pet }

    /// <summary>Joining stacks, putting in order, and moving everything into the player's bag.</summary>
    public enum Job { None = -1, Sort, Order, Move }

    /// <summary>A button in desktop pixels of its window. The end's text has room for the number of moves.</summary>
    public sealed record Button(
        Job Job, string Setting, int X, int Y, (string Key, string English) Tooltip, (string Key, string English) Started, (string Key, string English) Ended);

    static readonly Button[] storage = Storages(BrenxSwitches.StorageSort, BrenxSwitches.StorageOrder),
        guildStorage = Storages(BrenxSwitches.GuildStorageSort, BrenxSwitches.GuildStorageOrder),
        pet =
        [
            new(Job.Sort, BrenxSwitches.PetSort, 229, 207, ("BRENX_PET_INVENTORY_AUTOSORT_BUTTON_TOOLTIP", "Sort Inventory"),
                ("BRENX_PET_INVENTORY_SORT_STARTED", "Pet inventory automatic sorting started."),
                ("BRENX_PET_INVENTORY_SORT_ENDED", "Pet inventory automatic sorting ended. Sorted [%d] items.")),
            new(Job.Order, BrenxSwitches.PetOrder, 135, 207, ("BRENX_PET_INVENTORY_AUTOORDER_BUTTON_TOOLTIP", "Order Inventory"),
                ("BRENX_PET_INVENTORY_ORDER_STARTED", "Pet inventory automatic ordering started."),
                ("BRENX_PET_INVENTORY_ORDER_ENDED", "Pet inventory automatic ordering ended. Moved [%d] items.")),
            new(Job.Move, BrenxSwitches.PetMove, 41, 207, ("BRENX_PET_INVENTORY_AUTOMOVE_BUTTON_TOOLTIP", "Move all to Inventory"),
                ("BRENX_PET_INVENTORY_MOVE_STARTED", "Pet inventory moving items to inventory started."),
                ("BRENX_PET_INVENTORY_MOVE_ENDED", "Pet inventory moving items to inventory ended. Moved [%d] items.")),
        ];

    /// <summary>Those that the server allows.</summary>
    public static IEnumerable<Button> Allowed(Kind kind, ClientSettings? settings) =>
        (kind switch { Kind.Storage => storage, Kind.GuildStorage => guildStorage, _ => pet }).Where(button => BrenxSwitches.ExtensionButton(settings, button.Setting));

    /// <summary>Whether an answer tells that a move within the container was done.</summary>
    public static bool IsAnswerFor(Kind kind, ItemAction answer) => answer.Success && kind switch
    {
        Kind.Storage => answer.Op == StorageProtocol.OpMove,
        Kind.GuildStorage => answer.Op == StorageProtocol.OpGuildMove,
        _ => answer.Op is InventoryProtocol.OpMoveInCos or InventoryProtocol.OpPetGives,
    };

    static Button[] Storages(string sort, string order) =>
    [
        new(Job.Sort, sort, 171, 253, ("BRENX_STORAGE_AUTOSORT_BUTTON_TOOLTIP", "Sort Storage"),
            ("BRENX_STORAGE_SORT_STARTED", "Storage automatic sorting started."), ("BRENX_STORAGE_SORT_ENDED", "Storage automatic sorting ended. Sorted [%d] items.")),
        new(Job.Order, order, 19, 253, ("BRENX_STORAGE_AUTOORDER_BUTTON_TOOLTIP", "Order Storage"),
            ("BRENX_STORAGE_ORDER_STARTED", "Storage automatic ordering started."), ("BRENX_STORAGE_ORDER_ENDED", "Storage automatic ordering ended. Moved [%d] items.")),
    ];
}
