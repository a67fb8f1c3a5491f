using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Asks before the bag or the storage grows for good. Places are desktop pixels.</summary>
public static class ExpansionBox
{
    public const int Box = 43, Width = 400, Height = 144, FromCentreX = -154, FromCentreY = -72, TextY = 52, TextHeight = 12;
    public const int ButtonWidth = 76, ButtonHeight = 24, ButtonY = 99, ButtonGap = 10;
    public const string TitleKey = "UIIT_STT_CONFIRM_BOX";
    public const string InventoryCode = "ITEM_MALL_INVENTORY_ADDITION", StorageCode = "ITEM_MALL_WAREHOUSE_ADDITION";
    public const string InventoryKey = "UIIT_STT_STORAGE_EXPANSION_INVENTORY_ADDITION_ITEM_USE",
        InventoryFallback = "Inventory will be expended to 32 rooms permanently. Do you want to use it now?";
    public const string StorageKey = "UIIT_STT_STORAGE_EXPANSION_WAREHOUSE_ADDITION_ITEM_USE",
        StorageFallback = "Personal Storage will be expended to 30 rooms permanently. Do you want to use it now?";

    const int Yes = 1;

    public static BoxButton[] Buttons
    {
        get
        {
            var x = FirstButtonX(Width, 2, ButtonWidth);
            return
            [
                new(200, x, ButtonY, ButtonWidth, ButtonHeight, YesNoText.YesKey, YesNoText.Yes, null, Yes),
                new(201, x + ButtonWidth + ButtonGap, ButtonY, ButtonWidth, ButtonHeight, YesNoText.NoKey, YesNoText.No, null, 0),
            ];
        }
    }

    /// <summary>The question for an item; null for others.</summary>
    public static string? TextKey(string? codeName) => codeName switch { InventoryCode => InventoryKey, StorageCode => StorageKey, _ => null };

    /// <summary>Where a row of buttons begins that stands in the middle.</summary>
    public static int FirstButtonX(int boxWidth, int count, int buttonWidth) =>
        count < 1 ? 0 : (boxWidth - (buttonWidth + ButtonGap) * count + ButtonGap) / 2;

    public static bool Sends(int answer) => answer == Yes;
}
