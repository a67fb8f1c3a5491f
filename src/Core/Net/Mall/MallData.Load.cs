/*
 * Builds the mall's data from text tables, step by step into the one MallData that Load returns.
 * ReadPackages stores packages with their items and prices, ReadShops makes the shops and hands
 * back their tabs by code, ReadGoods puts packages into slots of those tabs, and ReadMenu keeps
 * the menu rows that lead somewhere. Goods and menu look up what earlier steps stored, so the
 * order matters: goods read before packages would all be dropped, and a menu read before goods
 * would lose its shop entries.
 */
using ZyrMobile.Data;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

// The tables name each other by codes, whose letter case doesn't count. Rows that don't fit are left out.
public sealed partial class MallData
{
    const string MenuFile = "mallitemmenulistdata.txt", MenuSection = "ITEMMALL_MENU_LIST", HotSection = "ITEMMALL_HOTITEM_LIST";
    const string HotStoreKey = "UIIT_STT_MIRELMALL_HOT_STORE", BasketKey = "UIIT_STT_MIRELMALL_SHOPPING_BASKET_LIST";
    internal const string GroupFile = "refshopgroup.txt";
    const string Nobody = "xxx";
    /// <summary>
    /// Position and Index are bytes, so places run from 0 to 255 and a 257th shop or tab would wrap
    /// to 0.
    /// </summary>
    const int MaxShops = 256, MaxTabs = 256;

    public static MallData Load(GameFileSystem? files, RefObjectTable? items)
    {
        var data = new MallData();
        // Without files the mall is empty, not null: no shops, no menu, GroupId 0.
        if (files == null)
            return data;
        data.ReadGroup(files);
        data.ReadPackages(files, items);
        // The argument is evaluated first, so the shops and their tabs exist before any good is
        // placed.
        data.ReadGoods(files, data.ReadShops(files));
        data.ReadMenu(RefObjectTable.TextLines(files.Read("Media", RefObjectTable.TextDataDir + MenuFile)));
        return data;
    }

    void ReadGroup(GameFileSystem files)
    {
        // The first row that fits wins; without one GroupId stays 0.
        foreach (var cells in ShopData.Rows(files, GroupFile))
            if (cells.Length > 4 && cells[3] == GroupCode && cells[4] == Nobody && SpanNumber.TryParse(cells[2], out ushort id))
            {
                GroupId = id;
                return;
            }
    }

    void ReadPackages(GameFileSystem files, RefObjectTable? items)
    {
        foreach (var cells in ShopData.Rows(files, "refpackageitem.txt"))
            if (cells.Length > 8 && SpanNumber.TryParse(cells[2], out uint id))
            {
                _ = SpanNumber.TryParse(cells[4], out ushort tag);
                // Both maps hold the same object, so items and prices added through Packages below
                // also show in PackagesById. A later row with the same code or id takes over the
                // entry.
                PackagesById[id] = Packages[cells[3]] = new()
                {
                    Id = id, CodeName = cells[3], SaleTag = tag, NameKey = cells[6], DescKey = cells[7], Icon = cells[8],
                };
            }

        var byCode = ShopData.ByCode(items);
        foreach (var cells in ShopData.Rows(files, "refscrapofpackageitem.txt"))
        {
            // Items join in the order of their rows, which decides what MallPackage.First returns.
            // Two rows for one code make the package a bundle.
            if (cells.Length <= 6 || !Packages.TryGetValue(cells[2], out var package))
                continue;
            // The results are ignored on purpose: a row with an unreadable number here still gives
            // its item.
            _ = SpanNumber.TryParse(cells[4], out byte plus);
            _ = SpanNumber.TryParse(cells[5], out ulong variance);
            var item = new MallPackageItem
            {
                Item = byCode.GetValueOrDefault(cells[3]), CodeName = cells[3], OptLevel = plus, Variance = variance, Data = RefObjectTable.Int(cells[6]),
            };
            PackageScrap.ReadMagParams(cells, item.MagParams);
            package.Items.Add(item);
        }

        // Prices attach by package code, so this must follow the first loop. An old price of 0
        // leaves an earlier one standing; a later positive one replaces it.
        foreach (var cells in ShopData.Rows(files, "refpricepolicyofitem.txt"))
            if (cells.Length > 5 && Packages.TryGetValue(cells[2], out var package) && PackagePayment.TryParseRow(cells, out var device, out var cost))
            {
                // A package has a row for each way to pay, and not all of them name what it cost before.
                if (SpanNumber.TryParse(cells[4], out ulong old) && old > 0)
                    package.OldPrice = old;
                package.Payment.Add(device, cost);
            }
    }

    /// <summary>Gives each shop its own tabs; of two with one code the later is filled.</summary>
    Dictionary<string, MallTab> ReadShops(GameFileSystem files)
    {
        var tabGroups = Map<string>();
        // Leads from a shop's code to its group of tabs; the first row for a shop counts.
        foreach (var cells in ShopData.Rows(files, "refmappingshopwithtab.txt"))
            if (cells.Length > 3)
                tabGroups.TryAdd(cells[2], cells[3]);
        // Rows without a readable id drop out before tabs are numbered, so they leave no gap in
        // the places. A lookup gives an empty sequence for an unknown group, so the loop below
        // needs no check.
        var templates = ShopData.Rows(files, "refshoptab.txt").Where(static cells => cells.Length > 5 && SpanNumber.TryParse(cells[2], out int _))
            .ToLookup(static cells => cells[4], StringComparer.OrdinalIgnoreCase);

        var tabs = Map<MallTab>();
        foreach (var cells in ShopData.Rows(files, "refmappingshopgroup.txt"))
        {
            if (cells.Length < 4 || cells[2] != GroupCode)
                continue;
            if (Shops.Count == MaxShops)
                break;
            // The count before adding is the place: the first shop gets 0, the 256th gets 255. A
            // shop without tabs is added too and keeps its place, so those behind it don't move
            // up.
            var shop = new MallShop { Code = cells[3], Position = (byte)Shops.Count };
            Shops.Add(shop);
            if (!tabGroups.TryGetValue(shop.Code, out var group))
                continue;
            // One new tab goes both into the shop and into the map by code. When two shops use the
            // same group, the map ends with the later shop's tab, and the earlier shop's tab gets
            // no goods.
            foreach (var (place, tab) in templates[group].Take(MaxTabs).Index())
                shop.Tabs.Add(tabs[tab[3]] = new() { Id = RefObjectTable.Int(tab[2]), Code = tab[3], NameKey = tab[5], Index = (byte)place, Shop = shop });
        }
        return tabs;
    }

    void ReadGoods(GameFileSystem files, Dictionary<string, MallTab> tabs)
    {
        // Keyed by tab code and package code, since a package may stand in several tabs with
        // different periods. The tab character between them keeps "A" + "BC" apart from "AB" +
        // "C".
        var periods = Map<(long Begin, long End)>();
        foreach (var cells in ShopData.Rows(files, MallPeriodTable.File))
            if (cells.Length > 5 && TryDate(cells[4], out var begin) && TryDate(cells[5], out var end))
                periods[cells[2] + '\t' + cells[3]] = (begin, end);

        foreach (var cells in ShopData.Rows(files, "refshopgoods.txt"))
        {
            if (cells.Length <= 4 || !tabs.TryGetValue(cells[2], out var tab) || !SpanNumber.TryParse(cells[4], out byte slot) ||
                !Packages.TryGetValue(cells[3], out var package))
                continue;
            // Without a readable period both ends are −1, which OnSale takes as no limit.
            var (begin, end) = periods.TryGetValue(tab.Code + '\t' + package.CodeName, out var period) ? period : (-1, -1);
            var good = new MallGood { Package = package, Tab = tab, Slot = slot, Begin = begin, End = end };
            // A slot is a byte, so a tab can't hold more than there are places.
            var present = tab.Goods.FindIndex(each => each.Slot == slot);
            // The later row for a slot replaces the earlier one, so Find meets at most one good
            // for a slot.
            if (present < 0)
                tab.Goods.Add(good);
            else
                tab.Goods[present] = good;
        }
        // Rows may come in any order. Slots are unique within a tab by now, so the order is fully
        // determined.
        foreach (var tab in Tabs)
            tab.Goods.Sort(static (a, b) => a.Slot.CompareTo(b.Slot));
    }

    void ReadMenu(IEnumerable<string> lines)
    {
        // Sorted by id, whatever the order of the rows; a repeated id keeps the later row. The hot
        // sections do the same by their order number.
        var menu = new SortedDictionary<int, MallMenuEntry>();
        var sections = new SortedDictionary<int, MallHotSection>();
        var section = "";
        foreach (var line in lines)
        {
            // Trimming the line first also removes tabs at its ends: a menu row whose last cell is
            // empty comes out with one cell fewer and can fail the length check.
            var cells = Array.ConvertAll(line.Trim().Split('\t'), static cell => cell.Trim());
            if (cells[0] == "#section")
                section = cells.Length > 1 ? cells[1] : "";
            else if (cells[0] == "" || cells[0].StartsWith("//") || cells[0] == "0")
                continue;
            else if (section == MenuSection && cells.Length > 5 && SpanNumber.TryParse(cells[1], out int id))
                menu[id] = new()
                {
                    Id = id, ShopCode = cells[2] == Nobody ? "" : cells[2], TextKey = cells[3], TabDdj = cells[4], IconDdj = cells[5],
                    Kind = cells[3] switch { HotStoreKey => MallMenuKind.Hot, BasketKey => MallMenuKind.Basket, _ => MallMenuKind.Shop },
                };
            else if (section == HotSection && cells.Length > 4 && SpanNumber.TryParse(cells[2], out int order) && SpanNumber.TryParse(cells[3], out ushort flag))
                sections[order] = new(order, flag, cells[4]);
        }
        HotSections.AddRange(sections.Values);
        foreach (var entry in menu.Values)
        {
            // Runs after all lines are read. An entry without a shop code stays with a null Shop;
            // one with a code stays only if that shop exists and has goods.
            entry.Shop = entry.ShopCode == "" ? null : ShopByCode(entry.ShopCode);
            if (entry.ShopCode == "" || entry.Shop != null && HasGoods(entry.Shop))
                Menu.Add(entry);
        }
    }

    static Dictionary<string, T> Map<T>() => new(StringComparer.OrdinalIgnoreCase);
}
