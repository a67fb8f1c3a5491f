using System.Globalization;

namespace ZyrMobile.Net;

/// <summary>What the item mall sells and where, from the game's tables. Once loaded it never changes.</summary>
public sealed partial class MallData
{
    public const string GroupCode = "GROUP_MALL";

    /// <summary>As many as a slot's byte can name.</summary>
    public const int MaxGoodsPerTab = 256;

    MallData()
    {
    }

    /// <summary>By which purchases and stock requests name the mall.</summary>
    public ushort GroupId { get; private set; }
    public List<MallShop> Shops { get; } = [];
    public List<MallMenuEntry> Menu { get; } = [];
    public List<MallHotSection> HotSections { get; } = [];
    public Dictionary<uint, MallPackage> PackagesById { get; } = [];
    public Dictionary<string, MallPackage> Packages { get; } = new(StringComparer.OrdinalIgnoreCase);

    public IEnumerable<MallTab> Tabs => Shops.SelectMany(static shop => shop.Tabs);

    public MallShop? ShopByCode(string? code) => Shops.Find(shop => shop.Code.Equals(code, StringComparison.OrdinalIgnoreCase));

    /// <summary>Null for a package that nobody knows.</summary>
    public uint? PackageId(string code) => Packages.TryGetValue(code, out var package) ? package.Id : null;

    /// <summary>The good that the server means.</summary>
    public MallGood? Find(byte shop, byte tab, byte slot) =>
        shop < Shops.Count && tab < Shops[shop].Tabs.Count ? Shops[shop].Tabs[tab].Goods.Find(good => good.Slot == slot) : null;

    public static bool HasGoods(MallShop shop) => shop.Tabs.Exists(static tab => tab.Goods.Count > 0);

    /// <param name="now">The server's time in Unix seconds.</param>
    public static bool OnSale(MallGood? good, long now) =>
        good != null && ((good.Package.SaleTag & MallRules.TagPeriod) == 0 || good.Begin < 0 || good.Begin < now && now < good.End);

    /// <summary>Unix seconds of a date such as "2026-03-01 00:00:00".</summary>
    public static bool TryDate(string? text, out long seconds)
    {
        seconds = -1;
        if (!DateTime.TryParseExact(text, "yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture, DateTimeStyles.None, out var date))
            return false;
        seconds = ServerClock.Shared.UnixOf(date);
        return seconds >= 0;
    }

    /// <summary>The goods with the text in their names, in its letter case; null without a text.</summary>
    public List<MallGood>? Search(string? text, Func<string, string?>? name, long now) => string.IsNullOrEmpty(text) ? null :
        [.. Tabs.OrderBy(static tab => tab.Id).SelectMany(static tab => tab.Goods).Where(good =>
            OnSale(good, now) && MallRules.TextOf(name, good.Package.NameKey).Contains(text, StringComparison.Ordinal))];
}
