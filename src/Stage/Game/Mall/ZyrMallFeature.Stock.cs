namespace ZyrMobile.Stage.Game;

// What is left of rare goods.
public sealed partial class ZyrMallFeature
{
    internal string SoldOut => Text("UIIT_STT_MIRELMALL_ITEM_SOLDOUT", "Sold out");

    /// <summary>How many are left of a package, or how long it is still sold; null when neither has an end.</summary>
    internal string? CellStockText(MallPackage package, out bool soldOut)
    {
        soldOut = false;
        if (tables == null)
            return null;
        var shown = (package.SaleTag & MallRules.TagLimited16) == 0 ? null
            : tables.Stock.CellText(tables.Data.GroupId, package.Id, SoldOut, out soldOut);
        if ((package.SaleTag & MallRules.TagPeriod) == 0)
            return shown;
        shown = tables.Periods.CellText(package.Id, Now, Text("UIIT_STT_MIRELMALL_ITEM_DATE", "[%d]day [%d]hour [%d]min"), SoldOut, out var isOver);
        soldOut |= isOver;
        return shown;
    }

    /// <summary>Whether the server would sell it now.</summary>
    internal bool CanBuy(MallGood good)
    {
        CellStockText(good.Package, out var soldOut);
        return !soldOut && OnSale(good);
    }
}
