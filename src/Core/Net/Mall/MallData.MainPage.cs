namespace ZyrMobile.Net;

// What the mall praises: on its main page, and in the hot store.
public sealed partial class MallData
{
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
}
