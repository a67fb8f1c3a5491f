using System.Globalization;

namespace ZyrMobile.Stage.Game;

// What things cost in a shop, and how their tooltips say it.
public sealed partial class ZyrStoreWindow
{
    /// <summary>What one costs, with the taxes on gold.</summary>
    public static ulong Taxed(ShopGood? good) => good == null ? 0 : good.PaysGold ? Tax(good.Gold) : good.Price;

    static ulong Tax(ulong gold) => NpcTalk.TaxedPrice(gold, TaxRate, buying: true);

    static ulong BuyBackPrice(ZyrItem item) => StoreRules.BuyBackPrice(item, Trade?.Prices, ZyrTradeFeature.Options);

    sealed partial class View
    {
        IEnumerable<TooltipLine> PriceOf(ShopGood good) => PackagePrice.TooltipLines(good.Payment, owner.ui.PriceLookup, Tax);

        /// <summary>For which he gives back what was sold.</summary>
        IEnumerable<TooltipLine> PriceOf(ZyrItem sold) => Trade is { PricesLoaded: true }
            ? [owner.ui.GoldPriceLine(string.Create(CultureInfo.InvariantCulture, $"{owner.ui.Text("UIIT_STT_PRICE", "Price")} {BuyBackPrice(sold)}"))]
            : [];
    }
}
