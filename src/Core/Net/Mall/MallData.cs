using System.Globalization;
using ZyrMobile.Data;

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
        seconds = ServerClock.LocalMkTime(date);
        return seconds >= 0;
    }

    /// <summary>The goods that are praised now, by their tag.</summary>
    public Dictionary<ushort, List<MallGood>> HotLists(long now)
    {
        var lists = MallRules.HotBits.ToDictionary(static bit => bit, static _ => new List<MallGood>());
        foreach (var good in Menu.SelectMany(static entry => entry.Shop?.Tabs ?? []).SelectMany(static tab => tab.Goods))
        {
            if (!OnSale(good, now))
                continue;
            var tag = good.Package.SaleTag;
            // What is sold for a while stands among the limited goods.
            if ((tag & MallRules.TagPeriod) != 0)
                tag |= MallRules.TagLimited16;
            foreach (var bit in MallRules.HotBits)
                if ((tag & bit) != 0)
                    lists[bit].Add(good);
        }
        return lists;
    }

    /// <summary>The parts of the main page; no package shows twice on it.</summary>
    public List<(MallHotSection Section, List<MallGood> Goods)> MainPage(long now)
    {
        var lists = HotLists(now);
        var shown = new HashSet<uint>();
        List<(MallHotSection, List<MallGood>)> page = [];
        foreach (var section in HotSections)
        {
            var bit = (section.Flag & MallRules.TagPeriod) != 0 ? MallRules.TagLimited16 : section.Flag;
            if (lists.TryGetValue(bit, out var all) && all.FindAll(good => shown.Add(good.Package.Id)) is { Count: > 0 } goods)
                page.Add((section, goods));
        }
        return page;
    }

    /// <summary>The lists of the hot store with their titles.</summary>
    public List<(string TextKey, List<MallGood> Goods)> HotShop(long now)
    {
        var lists = HotLists(now);
        List<(string, List<MallGood>)> shop = [];
        foreach (var (place, bit) in MallRules.HotBits.Index())
            if (lists[bit] is { Count: > 0 } goods)
                shop.Add((MallRules.HotKeys[place], goods));
        return shop;
    }

    /// <summary>The goods with the text in their names, in its letter case; null without a text.</summary>
    public List<MallGood>? Search(string? text, Func<string, string?>? name, long now) => string.IsNullOrEmpty(text) ? null :
        [.. Tabs.OrderBy(static tab => tab.Id).SelectMany(static tab => tab.Goods).Where(good =>
            OnSale(good, now) && MallRules.TextOf(name, good.Package.NameKey).Contains(text, StringComparison.Ordinal))];
}
