using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What can't be sold, and about what the player is asked first. What can't be bought back stands in StoreRules.BuyBack.
public static partial class StoreRules
{
    public const ushort ErrorCannotDealHere = 0x183B, ErrorMagicCubeInUse = 0x188E;

    public enum Sale
    {
        Allowed, Refused,

        /// <summary>The player is asked first: he won't get it back.</summary>
        ForGood,
    }

    public static Sale SellCheck(ZyrItem? item, out ushort refusal)
    {
        refusal = item?.Ref is null ? ErrorCannotDealHere
            : InventoryProtocol.IsMagicCube(item) && item.Amount is not (0 or uint.MaxValue) ? ErrorMagicCubeInUse
            : (ushort)0;
        return refusal != 0 ? Sale.Refused : item!.RentType != 0 || NoBuyBack(item.Ref) ? Sale.ForGood : Sale.Allowed;
    }
}
