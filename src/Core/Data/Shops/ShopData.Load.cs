using ZyrMobile.IO;

namespace ZyrMobile.Data;

public sealed partial class ShopData
{
    /// <summary>What some tables write where there is no name.</summary>
    const string Nobody = "xxx";
    const int MaxTabs = 256;

    public static ShopData Load(GameFileSystem fs, RefObjectTable? items) =>
        Load(fs, items, TextTable.LoadFile(fs, "textquest_speech&name.txt", TextFiles.Quest));

    /// <param name="texts">Holds the greetings among its quest texts.</param>
    public static ShopData Load(GameFileSystem fs, RefObjectTable? items, TextTable? texts)
    {
        var data = new ShopData(texts);
        data.AddShops(fs, Goods(fs, items));
        data.AddGreetings(fs);
        return data;
    }

    /// <summary>Each NPC runs groups of shops, a shop has groups of tabs, and those have tabs.</summary>
    void AddShops(GameFileSystem fs, Dictionary<string, SortedList<byte, ShopGood>> goods)
    {
        var shopsOf = Multi(fs, "refmappingshopgroup.txt", 2, 3);
        var tabGroupsOf = Multi(fs, "refmappingshopwithtab.txt", 2, 3);
        var tabsOf = Map<List<(string Code, string NameStrId)>>();
        foreach (var cells in Rows(fs, "refshoptab.txt"))
            if (cells.Length > 5)
                ListOf(tabsOf, cells[4]).Add((cells[3], cells[5]));
        var groupNames = Map<string>();
        foreach (var cells in Rows(fs, "refshoptabgroup.txt"))
            if (cells.Length > 4)
                groupNames[cells[3]] = cells[4];
        // A later row gives a group to another NPC, but not another place.
        var owners = new OrderedDictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        foreach (var cells in Rows(fs, "refshopgroup.txt"))
            if (cells.Length > 4 && cells[4] != Nobody)
                owners[cells[3]] = cells[4];

        foreach (var (shopGroup, npc) in owners)
        {
            var tabs = new List<ShopTab>();
            var groups = new List<ShopTabGroup>();
            foreach (var shop in shopsOf.GetValueOrDefault(shopGroup) ?? [])
            {
                var tabGroups = tabGroupsOf.GetValueOrDefault(shop) ?? [];
                for (var place = 0; place < tabGroups.Count && tabs.Count < MaxTabs; place++)
                    if (tabsOf.TryGetValue(tabGroups[place], out var named))
                        AddGroup(new() { Code = tabGroups[place], NameStrId = groupNames.GetValueOrDefault(tabGroups[place]) }, place, named);
            }
            if (tabs.Count > 0)
                (byNpc[npc], groupsByNpc[npc]) = (tabs, groups);

            void AddGroup(ShopTabGroup group, int place, List<(string Code, string NameStrId)> named)
            {
                for (var i = 0; i < named.Count && tabs.Count < MaxTabs; i++)
                {
                    var tab = new ShopTab
                    {
                        Index = TabNumber(i, place, named.Count),
                        Code = named[i].Code,
                        NameStrId = named[i].NameStrId,
                        Group = group,
                        Goods = goods.TryGetValue(named[i].Code, out var sold) ? sold.Values.AsReadOnly() : [],
                    };
                    tabs.Add(tab);
                    group.Tabs.Add(tab);
                }
                groups.Add(group);
            }
        }
    }

    /// <summary>By tab and slot; of two in one slot the later is sold.</summary>
    static Dictionary<string, SortedList<byte, ShopGood>> Goods(GameFileSystem fs, RefObjectTable? items)
    {
        var pieces = Pieces(fs, items);
        var payments = Map<PackagePayment>();
        foreach (var cells in Rows(fs, "refpricepolicyofitem.txt"))
            if (PackagePayment.TryParseRow(cells, out var device, out var cost))
            {
                if (!payments.TryGetValue(cells[2], out var payment))
                    payments[cells[2]] = payment = new();
                payment.Add(device, cost);
            }

        var goods = Map<SortedList<byte, ShopGood>>();
        foreach (var cells in Rows(fs, "refshopgoods.txt"))
        {
            if (cells.Length < 5 || !SpanNumber.TryParse(cells[4], out byte slot) ||
                !pieces.TryGetValue(cells[3], out var package) || package[0] is not { Item: not null } first)
                continue;
            var good = new ShopGood
            {
                Slot = slot,
                PackageCode = cells[3],
                Item = first.Item,
                Count = first.Count,
                Data = first.Data,
                OptLevel = first.OptLevel,
                MagParams = first.MagParams,
                Pieces = package,
            };
            good.Payment.CopyFrom(payments.GetValueOrDefault(cells[3]));
            if (!goods.TryGetValue(cells[2], out var sold))
                goods[cells[2]] = sold = [];
            sold[slot] = good;
        }
        return goods;
    }

    /// <summary>The items by code name, by which packages name them.</summary>
    internal static Dictionary<string, RefObject> ByCode(RefObjectTable? items)
    {
        var byCode = Map<RefObject>();
        foreach (var item in items?.All ?? [])
            if (item.CodeName != "")
                byCode[item.CodeName] = item;
        return byCode;
    }

    /// <summary>The items that each package turns into.</summary>
    static Dictionary<string, List<PackagePiece>> Pieces(GameFileSystem fs, RefObjectTable? items)
    {
        var byCode = ByCode(items);
        var pieces = Map<List<PackagePiece>>();
        foreach (var cells in Rows(fs, "refscrapofpackageitem.txt"))
        {
            if (cells.Length < 7 || ListOf(pieces, cells[2]) is not { Count: < MaxPieces } package)
                continue;
            var piece = new PackagePiece
            {
                Item = byCode.GetValueOrDefault(cells[3]),
                OptLevel = SpanNumber.TryParse(cells[4], out byte plus) ? plus : (byte)0,
                // One cell is the count of some items and the durability of others.
                Count = SpanNumber.TryParse(cells[6], out ushort count) ? Math.Max(count, (ushort)1) : (ushort)1,
                Data = RefObjectTable.Int(cells[6]),
            };
            PackageScrap.ReadMagParams(cells, piece.MagParams);
            package.Add(piece);
        }
        return pieces;
    }

    void AddGreetings(GameFileSystem fs)
    {
        try
        {
            foreach (var cells in Rows(fs, "npcchat.txt"))
                if (cells[1] != "" && cells[2] is not ("" or Nobody))
                    greetings[cells[1]] = cells[2];
        }
        catch (Exception broken) when (broken is IOException or FormatException or ArgumentException)
        {
            // People who don't greet can still trade.
            greetings.Clear();
        }
    }
}
