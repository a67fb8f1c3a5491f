using ZyrMobile.Data;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.Game.Trade;

/// <summary>Asks how many to buy, sell or store, and shows the price.</summary>
public sealed class StoreConfirmBox
{
    public StoreConfirmBox(UiRect parent, InterfaceRegistry layouts, Func<string, string?> text, float scale)
    {
    }

    public enum Kind { Buy, Sell, BuyBack, StoragePut, StorageTake }

    public bool IsOpen { get; private set; }

    /// <summary>The count that shows.</summary>
    public int Count { get; private set; }

    /// <summary>For everything but buying.</summary>
    /// <param name="price">The price of a count.</param>
    public void Open(Kind kind, ZyrItem? item, string? name, int initial, int max, Func<int, ulong>? price, Action<int> ok) => Count = initial;

    /// <param name="goldUnit">What one costs in gold, with taxes.</param>
    public void OpenBuy(
        ZyrItem? item, string? name, int max, PackagePayment? payment, ulong goldUnit, Func<string, string?> priceText, Func<uint>? myPoints,
        Action<int> ok) => Count = 1;

    public void Close() => IsOpen = false;
}
