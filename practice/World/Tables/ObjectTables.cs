/*
 * Builds the text tables of the practice world's creatures, items, buildings and levels and writes
 * them under the Media folder. Write is the way in: it gathers rows from iterators such as
 * Creatures, Structures and Items, whose rows all start in Object and are then filled column by
 * column with Set, a later Set replacing what an earlier one put there. ItemKinds is parsed back
 * from the same item rows when the class is initialised, so the servers and the tables agree.
 * Homemade and UsableByNewCharacters both follow FirstThings, which keeps the copied items and the
 * list of their ids in step.
 */
using System.Globalization;
using ZyrMobile.Data;
using ZyrMobile.IO;
using ZyrMobile.Net;
using ZyrMobile.Practice.Files;
using ZyrMobile.Practice.Servers;

namespace ZyrMobile.Practice.Tables;

/// <summary>The people, animals and things of the practice world.</summary>
public static class ObjectTables
{
    /// <summary>
    /// Row widths, counted from column 0: 98 creature columns end at 97, which the tame wolf fills.
    /// A Set beyond the last column needs a greater width here first.
    /// </summary>
    const int CreatureColumns = 98, StructureColumns = 60;
    /// <summary>
    /// Put before a code to make the key of its name; descriptions add _TT_DESC behind. The texts
    /// themselves must be listed under exactly these keys.
    /// </summary>
    const string NameKey = "SN_";

    /// <summary>The country of what every people may use.</summary>
    const int Anybody = 3;
    /// <summary>
    /// The third part of a garment's type, which tells eastern clothes from western ones. Clothes
    /// puts it into the TypeId, so it ends up in column 11 and from there in ItemKinds.
    /// </summary>
    const int EastGarment = 1, WestGarment = 9;

    /// <summary>Percent of a slope, along its body and across: whoever stands on four legs stands as the ground does.</summary>
    const uint FollowsTheGround = 100u << 24 | 100u << 16;

    /// <summary>The same for horses: as long as they are, they would rear up at each rock.</summary>
    const uint HardlyLeans = 50u << 24 | 50u << 16;

    /// <summary>Of every beast or man that goes with somebody.</summary>
    public const uint CompanionHealth = 600;

    /// <summary>
    /// The rows are built anew on each call, except that item_grouping comes from ItemKinds, which
    /// was filled once at initialisation.
    /// </summary>
    public static void Write(PracticeFolder folder)
    {
        // Fortress structures and their sentry share this table with people and beasts, since they
        // too are made by Creature and have its width.
        Listed("characterdata", TableRow.File([.. Creatures(), .. FortressStructures()]));
        Listed("itemdata", TableRow.File([.. Items(), .. Homemade()]));
        Table("teleportbuilding.txt", TableRow.File(Structures()));
        // Kinds for which SoundWords has no word are left out. The Homemade copies do not appear
        // either, because ItemKinds is made from Items alone.
        Table("item_grouping.txt", string.Concat(ItemKinds.Values.Where(static kind => SoundWords.ItemKind(kind.Type) != "").Select(static kind => $"1\t{kind.Code}\t{SoundWords.ItemKind(kind.Type)}\r\n")));
        // Range takes a start and a count, so this gives the levels 1 to 120, both included.
        Table("leveldata.txt", string.Concat(Enumerable.Range(1, Levels).Select(Level)));
        Table("refavatarskill.txt", string.Concat(SkillTables.Lent.Select(static lent => $"1\t{lent.Key}\t0\t{lent.Value}\r\n")));
        Table("usableresobjiddata.txt", string.Concat(UsableByNewCharacters().Select(static id => $"1\t{id}\r\n")));

        void Table(string file, string text) => folder.WriteText("Media", RefObjectTable.TextDataDir + file, text);

        // Writes two files: name.txt holds nothing but the name of the second, and name_vale.txt
        // holds the rows. For itemdata, itemdata.txt has the single line itemdata_vale.txt. Both
        // names are formed here, so they cannot drift apart.
        void Listed(string name, string text)
        {
            Table(name + ".txt", name + "_vale.txt\r\n");
            Table(name + "_vale.txt", text);
        }
    }

    /// <summary>What the servers know of each item.</summary>
    public static IReadOnlyDictionary<uint, ItemKind> ItemKinds { get; } = Items().ToDictionary(static row => uint.Parse(row[1]), static row => new ItemKind(row[2],
        new(int.Parse(row[7]), int.Parse(row[8]), int.Parse(row[9]), int.Parse(row[10]), int.Parse(row[11]), int.Parse(row[12])),
        uint.Parse(row[57]), uint.Parse(row[30]), uint.Parse(row[26]), uint.Parse(row[31]), uint.Parse(row[27]),
        uint.Parse(row[ItemInfoRows.FirstStat + (int)ItemStat.Durability * 3]), ItemInfoRows.Parse(TextRow.Of(row.ToString()))));

    /// <summary>
    /// The columns common to all tables: id, code and name key from 1, the six parts of the type
    /// from 7, then model, a second model and icon from 52. Set writes its values into neighbouring
    /// columns, beginning at the given one. The model loses its first four characters without a
    /// check, so it must begin with res\; null becomes xxx, the mark of an empty text column.
    /// </summary>
    static TableRow Object(int width, uint id, string code, TypeId type, string? model, string? icon = null) =>
        new TableRow(width)
            .Set(1, id, code, code, "xxx", NameKey + code)
            .Set(7, type.Value & 1, type.Bionic ? 1 : 0, type.T1, type.T2, type.T3, type.T4)
            .Set(52, model?["res\\".Length..] ?? "xxx", "xxx", icon ?? "xxx");

    /// <summary>
    /// The order is that of the rows in the file. Every id must be unlike the others in
    /// characterdata, those of FortressStructures included.
    /// </summary>
    static IEnumerable<TableRow> Creatures()
    {
        // The last four numbers sort the creatures: 1, 1 is a player, 1, 2, 1 a monster, 1, 2, 2
        // an npc and 1, 2, 3 something that goes with a player, where the fourth number tells the
        // sorts of companion apart.
        TypeId player = new(0, 1, 1, 1, 0, 0), monster = new(0, 1, 1, 2, 1, 1), npc = new(0, 1, 1, 2, 2, 0), horse = new(0, 1, 1, 2, 3, 1);
        for (var face = 0; face < Names.Objects.Figures; face++)
            foreach (var (body, code, west, woman) in new[]
            {
                (Names.Objects.ManEast, Names.Objects.ManEastCode, 0, false), (Names.Objects.WomanEast, Names.Objects.WomanEastCode, 0, true),
                (Names.Objects.ManWest, Names.Objects.ManWestCode, 1, false), (Names.Objects.WomanWest, Names.Objects.WomanWestCode, 1, true),
            })
                yield return Creature(
                    Names.Objects.Figure(body, face), Names.Objects.FigureCode(code, face), player,
                    Names.Models.Figure(woman ? Names.Models.Woman : Names.Models.Man, face), 16, 50, woman ? 17 : 18, 4, 1, woman ? 0 : 1, 200)
                    .Set(14, west).Set(54, IconArt.Face(woman, face) + ".ddj").Set(61, 45);
        // Only scenes show him, and dress him by these names.
        yield return Creature(Names.Objects.Guest, "CHAR_CH_MAN_ADVENTURER", player, Names.Models.Man, 16, 50, 18, 4, 1, 1, 200).Set(61, 45);
        // Looks, speeds, level and health come from the Bestiary, so a new beast there gets its
        // row here without further work.
        foreach (var beast in Bestiary.All)
        {
            // The robber is the one entry of the Bestiary treated as a man: he gets gender 1
            // instead of -1, and he is not tilted with the slope as four-legged beasts are.
            var isMan = beast.Body == Names.Objects.Robber;
            // Column 48 replaces the 100 that Creature puts there as the usual size. Column 83
            // names the skill the creature strikes with, by the id of a skill.
            var row = Creature(beast.Body, beast.Code, monster, beast.Model, beast.Walk, beast.Run, beast.Height, beast.Radius, beast.Level, isMan ? 1 : -1, beast.Health)
                .Set(48, beast.Size).Set(83, Names.Skills.Punch);
            if (!isMan)
                row.Set(80, FollowsTheGround);
            // The king takes on a second form.
            if (beast.Body == Names.Objects.BoarKing)
                row.Set(15, 3).Set(52, $"{Names.Models.Boar[4..]},{Names.Models.Wolf[4..]}");
            // Handed out only now, after the changes for beasts and for the king, who has two
            // models in column 52 with a comma between them, each without its res\ prefix.
            yield return row;
        }
        // It dances at feasts, and nobody may strike it.
        yield return Creature(Names.Objects.FeastWolf, Names.Objects.FeastWolfCode, new(0, 1, 1, 2, 1, 5), Names.Models.Wolf, 12, 55, 10, 6, 2, -1, 80).Set(80, FollowsTheGround);
        // The npcs from here to the lampkeeper share two models, and the gender goes with the
        // model: 1 for the smith's, 0 for the innkeeper's. All are of level 30 with 900 health, so
        // only id, code, model and height tell them apart.
        yield return Creature(Names.Objects.Smith, Names.Objects.SmithCode, npc, Names.Models.Smith, 10, 30, 18, 4, 30, 1, 900);
        yield return Creature(Names.Objects.Innkeeper, Names.Objects.InnkeeperCode, npc, Names.Models.Innkeeper, 10, 30, 17, 4, 30, 0, 900);
        yield return Creature(Names.Objects.Trader, Names.Objects.TraderCode, npc, Names.Models.Smith, 10, 30, 18, 4, 30, 1, 900);
        yield return Creature(Names.Objects.HillTrader, Names.Objects.HillTraderCode, npc, Names.Models.Innkeeper, 10, 30, 17, 4, 30, 0, 900);
        yield return Creature(Names.Objects.Juggler, Names.Objects.JugglerCode, npc, Names.Models.Innkeeper, 10, 30, 17, 4, 30, 0, 900);
        yield return Creature(Names.Objects.Herald, Names.Objects.HeraldCode, npc, Names.Models.Smith, 10, 30, 17, 4, 30, 1, 900);
        yield return Creature(Names.Objects.Warden, Names.Objects.WardenCode, npc, Names.Models.Innkeeper, 10, 30, 17, 4, 30, 0, 900);
        yield return Creature(Names.Objects.Steward, Names.Objects.StewardCode, npc, Names.Models.Innkeeper, 10, 30, 17, 4, 30, 0, 900);
        yield return Creature(Names.Objects.Armourer, Names.Objects.ArmourerCode, npc, Names.Models.Smith, 10, 30, 18, 4, 30, 1, 900);
        yield return Creature(Names.Objects.Lampkeeper, Names.Objects.LampkeeperCode, npc, Names.Models.Smith, 10, 30, 18, 4, 30, 1, 900);
        yield return Creature(Names.Objects.PackHorse, Names.Objects.PackHorseCode, new(0, 1, 1, 2, 3, 2), Names.Models.Horse, 20, 60, 20, 9, 5, -1, CompanionHealth)
            .Set(15, 1).Set(17, 1).Set(31, PackHorse.Worth).Set(54, $"{IconArt.Items}packhorse.ddj").Set(80, HardlyLeans);
        // Leans half as far as the wolf or the piglet: HardlyLeans packs 50 into each of the two
        // upper bytes of column 80, FollowsTheGround packs 100.
        yield return Creature(Names.Objects.Horse, Names.Objects.HorseCode, horse, Names.Models.Horse, 20, 90, 20, 9, 5, -1, CompanionHealth).Set(54, $"{IconArt.Items}mare.ddj").Set(80, HardlyLeans);
        // A percent of its hunger lasts half a minute and more.
        yield return Creature(Names.Objects.TameWolf, Names.Objects.TameWolfCode, new(0, 1, 1, 2, 3, 3), Names.Models.Wolf, 16, 70, 10, 6, 5, -1, CompanionHealth)
            .Set(54, $"{IconArt.Items}tamewolf.ddj").Set(80, FollowsTheGround).Set(83, Names.Skills.Bite).Set(97, 1);
        // Made from the boar's model at 55 instead of the usual 100 in column 48, and therefore
        // also given a smaller height and radius than its model would suggest.
        yield return Creature(Names.Objects.Piglet, Names.Objects.PigletCode, new(0, 1, 1, 2, 3, 4), Names.Models.Boar, 16, 80, 8, 4, 5, -1, CompanionHealth).Set(48, 55).Set(54, $"{IconArt.Items}hamper.ddj").Set(80, FollowsTheGround);
        // Goes on two legs, so column 80 is left alone, as it is for the robber.
        yield return Creature(Names.Objects.Guardsman, Names.Objects.GuardsmanCode, new(0, 1, 1, 2, 3, 5), Names.Models.Watchman, 16, 70, 18, 4, 8, 1, CompanionHealth).Set(54, $"{IconArt.Items}sword.ddj");
    }

    static IEnumerable<TableRow> FortressStructures()
    {
        // What repairs cost, then gold and points of the next level.
        yield return Structure(Names.Objects.Tower, Names.Objects.TowerCode, 2, Names.Models.Towers[0], "tower", 1, 60, FortressWorks.TowerStrength).Set(27, FortressWorks.RepairGold, 0).Set(94, FortressWorks.UpgradeGold, FortressWorks.UpgradeGp, 0);
        // Has a price of repair like the lower tower, but nothing from column 94 on, where the
        // lower tower states what its next level costs.
        yield return Structure(Names.Objects.HighTower, Names.Objects.HighTowerCode, 2, Names.Models.HighTowers[0], "hightower", 2, 76, FortressWorks.HighTowerStrength).Set(27, FortressWorks.RepairGold, 0);
        yield return Structure(Names.Objects.FortGate, Names.Objects.FortGateCode, 6, Names.Models.FortGates[0], "fortgate", 1, 36, FortressWorks.GateStrength).Set(27, FortressWorks.RepairGold, 0);
        yield return Structure(Names.Objects.Barricade, Names.Objects.BarricadeCode, 3, Names.Models.Fence, "fortgate", 1, 14, 80);
        // A sentry walks and strikes, so it is made by Creature directly; Structure would give it
        // no speed and a radius of 10.
        yield return Creature(Names.Objects.Sentry, Names.Objects.SentryCode, new(0, 1, 1, 2, 4, 1), Names.Models.Watchman, 16, 50, 18, 4, 6, 1, (int)FortressWorks.SentryHealth).Set(83, Names.Skills.Punch);

        // A structure is a creature that stands still: both speeds are 0 and the gender is -1. The
        // kind becomes the last number of its type, which is 2 for towers, 3 for the barricade and
        // 6 for the gate.
        static TableRow Structure(uint id, string code, int kind, string model, string icon, int level, int height, uint strength) =>
            Creature(id, code, new(0, 1, 1, 2, 5, kind), model, 0, 0, height, 10, level, -1, strength).Set(54, $"{IconArt.Items}{icon}.ddj");
    }

    /// <summary>
    /// Fills what every creature needs; callers replace single columns afterwards. Half the health,
    /// rounded down, goes into column 60, and the four fighting values grow with the level. At
    /// level 1 columns 71, 72, 75 and 77 hold 8, 7, 11 and 13; at level 30 they hold 95, 65, 40 and
    /// 42.
    /// </summary>
    static TableRow Creature(uint id, string code, TypeId type, string model, int walk, int run, int height, int radius, int level, int gender, uint hp) =>
        Object(CreatureColumns, id, code, type, model)
            .Set(46, walk, run, 100, height, radius)
            .Set(57, level, gender, hp, hp / 2)
            .Set(71, 5 + level * 3, 5 + level * 2).Set(75, 10 + level).Set(77, 12 + level)
            .Set(82, 2000);

    /// <summary>
    /// Rows of teleportbuilding, narrower than those of creatures but with the same first columns.
    /// Columns 49 and 50 take height and radius, as they do in Creature.
    /// </summary>
    static IEnumerable<TableRow> Structures()
    {
        yield return Object(StructureColumns, Names.Objects.Gate, Names.Objects.GateCode, new(0, 0, 4, 1, 1, 0), Names.Models.Well)
            .Set(41, Names.Regions.Village, 0, Names.Gates.VillageStands.X, 0, Names.Gates.VillageStands.Y).Set(49, 46, 18);
        // Unlike the village gate it names no region or place in columns 41 to 45.
        yield return Object(StructureColumns, Names.Objects.HillGate, Names.Objects.HillGateCode, new(0, 0, 4, 1, 1, 0), Names.Models.Well).Set(49, 46, 18);
        foreach (var (door, code) in new[] { (Names.Objects.DeepDoor, Names.Objects.DeepDoorCode), (Names.Objects.WayOut, Names.Objects.WayOutCode) })
            yield return Object(StructureColumns, door, code, new(0, 0, 4, 1, 1, 0), Names.Models.Stones).Set(49, 30, 12);
        // These have 2 instead of 1 as the second number of the last four in their type, which
        // sets them apart from the gates and doors above, and they keep the default height and
        // radius.
        foreach (var (wall, code) in new[] { (Names.Objects.GardenGate, Names.Objects.GardenGateCode), (Names.Objects.PenGate, Names.Objects.PenGateCode) })
            yield return Object(StructureColumns, wall, code, new(0, 0, 4, 2, 1, 0), Names.Models.Fence);
    }

    /// <summary>
    /// Every enumeration makes new rows, so a caller such as Homemade may change what it gets
    /// without touching ItemKinds or the written table. Two rules hold for all rows: ids must
    /// differ, since ToDictionary throws on a second one, and the columns that ItemKinds parses
    /// must hold numbers, or initialising the class fails.
    /// </summary>
    static IEnumerable<TableRow> Items()
    {
        const string East = "ITEM_EAST_", West = "ITEM_WEST_", Etc = "ITEM_ETC_";
        foreach (var row in BeginnersWeapons())
            yield return row;
        // Made gets a path that still has its res\ prefix here, while for the Armoury below it
        // gets one that Object has already shortened.
        yield return Weapon(Names.Objects.FineSword, East + "SWORD_02", 2, Names.Models.Made(Names.Models.Sword, Armoury.Makes[0].Make), "finesword", 27, 34);
        foreach (var arm in Armoury.All)
        {
            // Takes the beginner's weapon that this one is modelled on, already scaled by its
            // growth. Ids are compared as text because a row gives its columns as text. First
            // throws if After is none of the six beginner's weapons.
            var row = BeginnersWeapons(arm.Growth).First(row => row[1] == arm.After.ToString(CultureInfo.InvariantCulture));
            // Turns the copy into a weapon of its own: model, id, codes, name and description
            // keys, price, level and icon are replaced, while type, reach and stats stay. Column
            // 31 is a quarter of the price here, without the lower limit of 1 that Item applies.
            yield return row.Set(52, Names.Models.Made(row[52], arm.Make)).Set(1, arm.Item, arm.Code, arm.Code).Set(5, NameKey + arm.Code).Set(ItemInfoRows.FirstDesc, $"{NameKey}{arm.Code}_TT_DESC")
                .Set(26, arm.Price).Set(31, arm.Price / 4).Set(32, ItemInfo.CharacterLevel, arm.Level).Set(54, $"{IconArt.Items}{arm.Icon}.ddj");
        }
        yield return Weapon(Names.Objects.GuestSword, "ITEM_CH_SWORD_01_A", 2, Names.Models.Sword, "sword", 18, 24);
        yield return Shield(Names.Objects.GuestSword + 1, "ITEM_CH_SHIELD_01_A", 1);
        yield return Shield(Names.Objects.Shield, East + "SHIELD_01", 1);
        yield return Shield(Names.Objects.WestShield, West + "SHIELD_01", 2);

        // Six pieces, of which three show; a helmet may take the hat's place.
        var worn = Clothes(East + "CLOTHES", Wardrobe.East1, west: false, woman: false, 0).ToArray();
        // The last number picks the row in worn that the piece looks like: 0 chest, 1 legs, 2
        // feet. With -1 there is no model. CA and HA share slot 1, which is why there are seven
        // entries for six places.
        foreach (var (i, (piece, slot, look)) in new[] { ("CA", 1, -1), ("HA", 1, -1), ("SA", 2, -1), ("BA", 3, 0), ("LA", 4, 1), ("AA", 5, -1), ("FA", 6, 2) }.Index())
        {
            var (id, code) = (Names.Objects.GuestClothes + (uint)i, $"ITEM_CH_M_CLOTHES_01_{piece}_A");
            // Pieces that show take over the whole eastern row, stats and name key included, and
            // change only the id and the two codes. Each row of worn is used once, so changing it
            // in place does no harm.
            yield return look < 0 ? Item(id, code, new(0, 0, 3, 1, 1, slot), null, "chest", price: 200) : worn[look].Set(1, id, code, code);
        }
        foreach (var woman in new[] { false, true })
        {
            // The set numbers must be those that FirstThings asks for: 0 and 1 in the east, 0 to 2
            // in the west. A set missing here would make Homemade fail on an unknown id.
            foreach (var (set, name) in new[] { (0, "CLOTHES"), (1, "FELT") })
                foreach (var row in Clothes(East + name, Wardrobe.East1, west: false, woman, set))
                    yield return row;
            foreach (var (set, kind, name) in new[] { (0, Wardrobe.Heavy, "HEAVY"), (1, Wardrobe.Light, "LIGHT"), (2, Wardrobe.Robe, "ROBE") })
                foreach (var row in Clothes(West + name, kind, west: true, woman, set))
                    yield return row;
            foreach (var row in Wardrobe.All.SelectMany(set => Clothes(set, woman)))
                yield return row;
        }

        yield return Item(Names.Objects.Cape, Etc + "CAPE_01", new(1, 0, 3, 1, 13, 2), Names.Models.Cape, "cape", price: 0).Set(14, 3).Set(58, 2).Set(65, 2).Set(130, 1);
        yield return Item(Names.Objects.HearthSpirit, Etc + "SPIRIT_01", new(1, 0, 3, 1, 14, 1), null, "spirit", price: 0).Set(14, 3).Set(58, 2).Set(65, 2).Set(130, 1);
        yield return Item(Names.Objects.Ring, Etc + "RING_01", new(0, 0, 3, 1, 5, 3), null, "ringcoin", price: 300).Set(14, Anybody).Set(22, 1).Set(32, ItemInfo.CharacterLevel, 1).Set(65, 5);
        // Most of what is used up follows this pattern: 3 in column 14 for any people, 1 in column
        // 24, and a number in column 57 that replaces the 1 given by Item.
        yield return Item(Names.Objects.Potion, Etc + "HP_POTION_01", new(0, 0, 3, 3, 1, 1), null, "potion", price: 60)
            .Set(14, 3).Set(24, 1).Set(57, 50).Set(ItemInfoRows.FirstParam, 120);
        yield return Item(Names.Objects.ManaPotion, Etc + "MP_POTION_01", new(0, 0, 3, 3, 1, 2), null, "manapotion", price: 60)
            .Set(14, 3).Set(24, 1).Set(57, 50).Set(ItemInfoRows.FirstParam, 120);
        yield return Item(Names.Objects.Arrows, Etc + "ARROW_01", new(0, 0, 3, 3, 4, 1), null, "arrows", price: 2).Set(14, 3).Set(57, 250);
        yield return Item(Names.Objects.Bolts, Etc + "BOLT_01", new(0, 0, 3, 3, 4, 2), null, "bolts", price: 2).Set(14, 3).Set(57, 250);
        yield return Item(Names.Objects.Horn, Etc + "HORN_01", new(0, 0, 3, 3, 3, 5), null, "horn", price: 200).Set(14, 3).Set(24, 1).Set(57, 20);
        yield return Item(Names.Objects.RingCoin, Etc + "ARENA_COIN", new(0, 0, 3, 3, 11, 0), null, "ringcoin", price: 400).Set(14, 3).Set(57, 50);
        yield return Item(Names.Objects.Pelt, Etc + "PELT_01", new(0, 0, 3, 3, 11, 0), null, "pelt", price: 240).Set(14, 3).Set(57, 20);
        // The first parameter is how long the reading takes.
        yield return Item(Names.Objects.ReturnScroll, Etc + "SCROLL_RETURN_01", new(0, 0, 3, 3, 3, 1), null, "scroll", price: 100)
            .Set(14, 3).Set(24, 1).Set(57, 50).Set(ItemInfoRows.FirstParam, 5000);
        yield return Item(Names.Objects.ReverseScroll, Etc + "SCROLL_REVERSE_01", new(0, 0, 3, 3, 3, 3), null, "wayback", price: 300)
            .Set(14, 3).Set(24, 1).Set(57, 50).Set(ItemInfoRows.FirstParam, 5000);
        yield return Item(Names.Objects.BodyScroll, Etc + "SCROLL_BODY_01", new(0, 0, 3, 3, 13, 9), null, "body", price: 900).Set(14, 3).Set(24, 1).Set(57, 10);
        // Its first text names the skill whose effect it has.
        yield return Item(Names.Objects.HasteScroll, Etc + "SCROLL_HASTE_01", new(0, 0, 3, 3, 13, 1), null, "haste", price: 120)
            .Set(14, 3).Set(24, 1).Set(57, 50).Set(ItemInfoRows.FirstDesc, Names.Skills.Level(Names.Skills.HasteCode));
        yield return Item(Names.Objects.Forgetting, Names.Objects.ForgettingCode, new(0, 0, 3, 3, 13, 1), null, "unlearning", price: 900).Set(14, 3).Set(24, 1).Set(57, 50);
        // The code is taken from the class that looks for this item, as with the emblem, its
        // eraser and the two rondos, so that both sides use one constant.
        yield return Item(Names.Objects.Bitters, SkillWithdrawal.NpcPotion, new(0, 0, 3, 3, 8, 1), null, "bitters", price: 300).Set(14, 3).Set(57, 50);
        yield return Item(Names.Objects.Emblem, CrestRegisterBox.GuildCode, new(0, 0, 3, 3, 12, 2), null, "emblem", price: 500).Set(14, 3).Set(24, 1).Set(57, 10);
        yield return Item(Names.Objects.EmblemEraser, CrestDeleteBox.GuildCode, new(0, 0, 3, 3, 12, 2), null, "eraser", price: 100).Set(14, 3).Set(24, 1).Set(57, 10);
        // Its parameters: grade, lowest and highest level, and for how many.
        yield return Item(Names.Objects.DeepKey, Etc + "DEEP_KEY_01", new(0, 0, 3, 3, 12, 7), null, "lantern", price: 500).Set(14, 3).Set(24, 1).Set(57, 5).Set(ItemInfoRows.FirstParam, 2, 0, Bestiary.Of(Names.Objects.PaleWolf).Level, Levels, 8);
        yield return Item(Names.Objects.Whistle, Etc + "WHISTLE_01", new(0, 0, 3, 3, 3, 2), null, "whistle", price: 150).Set(14, 3).Set(24, 1).Set(57, 10);
        yield return Item(Names.Objects.Bridle, Etc + "BRIDLE_01", new(0, 0, 3, 3, 3, 2), null, "mare", price: 400).Set(14, 3).Set(24, 1).Set(57, 1);
        yield return Item(Names.Objects.Contract, Etc + "CONTRACT_01", new(0, 0, 3, 3, 3, 2), null, "contract", price: 700).Set(14, 3).Set(24, 1).Set(57, 10);
        // A pet stays with whoever has called it: neither can be traded.
        yield return Item(Names.Objects.Collar, "ITEM_COS_COLLAR_01", new(0, 0, 3, 2, 1, 1), null, "collar", price: 600).Set(14, 3).Set(16, 0).Set(24, 1).Set(57, 1).Set(ItemInfoRows.FirstParam, -1).Set(ItemInfoRows.FirstDesc, Names.Objects.TameWolfCode);
        // Its first parameter is 7 * 24 * 60 = 10080, a week in minutes, where the collar has -1.
        // The description column holds the code of the creature that is called, which must be the
        // one used in Creatures.
        yield return Item(Names.Objects.Acorns, "ITEM_COS_ACORNS_01", new(0, 0, 3, 2, 1, 2), null, "hamper", price: 900).Set(14, 3).Set(16, 0).Set(24, 1).Set(57, 1).Set(ItemInfoRows.FirstParam, 7 * 24 * 60).Set(ItemInfoRows.FirstDesc, Names.Objects.PigletCode);
        foreach (var (id, name, part, icon) in new[] { (Names.Objects.Broth, "BROTH", 4, "broth"), (Names.Objects.Meat, "MEAT", 9, "meat"), (Names.Objects.Herb, "HERB", 6, "herb") })
            yield return Item(id, $"ITEM_COS_{name}_01", new(0, 0, 3, 3, 1, part), null, icon, price: 80).Set(14, 3).Set(24, 1).Set(57, 50);
        // Parameters: how many seconds it works, a ticket's in the second one; the third allows so many milliseconds of fighting a day.
        const int week = 7 * 24 * 3600;
        // A week is 604800 seconds. The daily allowance is kept in seconds by BoardAnswers and
        // turned into milliseconds here.
        yield return Item(Names.Objects.Lantern, Etc + "LANTERN_01", new(0, 0, 3, 3, 13, 10), null, "lantern", price: 0).Set(14, 3)
            .Set(ItemInfoRows.FirstParam, week, 0, Servers.BoardAnswers.DailySeconds * 1000);
        yield return Item(Names.Objects.FairTicket, Etc + "FAIR_TICKET_01", new(0, 0, 3, 3, 13, 11), null, "ticket", price: 0).Set(14, 3)
            .Set(ItemInfoRows.FirstParam, 0, 24 * 3600);
        yield return Item(Names.Objects.Pavilion, Etc + "PAVILION_01", new(0, 0, 3, 3, 3, 4), Names.Models.Pavilion, "hamper", price: 0).Set(14, 3).Set(24, 1);
        // The second text names the potion by its code and says how many are inside. It must stay
        // the same as the code of the health potion above.
        yield return Item(Names.Objects.Hamper, Etc + "HAMPER_01", new(0, 0, 3, 3, 13, 14), null, "hamper", price: 0).Set(14, 3)
            .Set(ItemInfoRows.FirstParam, week, 1).Set(ItemInfoRows.FirstDesc, "0", $"[UIL1:{Etc}HP_POTION_01,0,0,{Servers.BoardAnswers.Drinks}]");
        // The icon is the name in small letters, so WOOL needs a wool.ddj.
        foreach (var (id, name, price) in new[] { (Names.Objects.Wool, "WOOL", 40), (Names.Objects.Flour, "FLOUR", 25), (Names.Objects.Honey, "HONEY", 70) })
            yield return Item(id, $"ITEM_TRADE_{name}_01", new(0, 0, 3, 3, 8, 1), null, name.ToLowerInvariant(), price).Set(14, 3).Set(57, 20);
        yield return Item(Names.Objects.FoundCloth, "ITEM_TRADE_FOUND_CLOTH_01", new(0, 0, 3, 3, 8, 2), null, "cape", price: 10).Set(14, 3).Set(57, 20);
        yield return Item(Names.Objects.Token, "ITEM_ETC_SD_TOKEN_01", new(0, 0, 3, 3, 8, 3), null, "faircard", price: 0).Set(14, 3).Set(57, 50);
        // How many seconds it works, and for how many things there is room.
        yield return Item(Names.Objects.MarketTicket, Etc + "MARKET_TICKET_01", new(0, 0, 3, 3, 13, 13), null, "ticket", price: 250).Set(14, 3).Set(24, 1).Set(57, 5)
            .Set(ItemInfoRows.FirstParam, Servers.MarketAnswers.TicketSeconds, 2 * ConsignmentRules.RowsPerPage);
        // Ids run on from FirstLetter without a gap, one for each character of Letters.
        // Lengthening Letters therefore takes up further ids behind them.
        for (var i = 0; i < Names.Objects.Letters.Length; i++)
            yield return Item(Names.Objects.FirstLetter + (uint)i, Names.Objects.LetterCode + Names.Objects.Letters[i], new(0, 0, 3, 3, 8, 1), null, "letter", price: 0).Set(14, 3);
        yield return Item(Names.Objects.FairCard, Names.Objects.FairCardCode, new(0, 0, 3, 3, 14, 1), null, "faircard", price: 100).Set(14, 3);
        yield return Item(Names.Objects.WonCard, Etc + "WON_CARD_01", new(0, 0, 3, 3, 14, 2), null, "woncard", price: 0).Set(14, 3);
        foreach (var keepsake in KeepsakeTables.Keepsakes)
            yield return Item(keepsake.Item, keepsake.Code, new(0, 0, 3, 3, 12, 5), null, keepsake.Icon, price: 0).Set(14, 3).Set(24, 1);
        foreach (var row in AlchemyItems())
            yield return row;
        yield return Item(Names.Objects.Gold, Etc + "GOLD_01", new(0, 0, 3, 3, 5, 0), null, "gold", price: 0).Set(14, 3);
    }

    static IEnumerable<TableRow> AlchemyItems()
    {
        const string code = "ITEM_ETC_ARCHEMY_";
        // The 6 is the number that Weapon puts third among the last four of its type, so elixirs
        // point at weapons by it. Texts and parameters are counted from their first column.
        const int weapons = 6, first = ItemInfoRows.FirstParam, texts = ItemInfoRows.FirstDesc, cubeKind = first + 9;
        // An elixir names the kinds of equipment that it suits; powders and stones name their degree.
        yield return Stuff(Names.Objects.Elixir, code + "ELIXIR_01", 10, 1, "elixir", 300).Set(first, weapons).Set(cubeKind, 1);
        yield return Stuff(Names.Objects.HighElixir, code + "HIGH_ELIXIR_01", 10, 4, "highelixir", 1200).Set(first, weapons);
        // Not made by Stuff: its type has 2 where the other materials have 3, and column 57 stays
        // at 1. It names the same equipment and cube kind as the plain elixir.
        yield return Item(Names.Objects.ElixirCube, "ITEM_COS_ELIXIR_CUBE_01", new(0, 0, 3, 2, 3, 1), null, "cube", price: 2000).Set(14, 3).Set(57, 1).Set(first, weapons).Set(cubeKind, 1);
        yield return Stuff(Names.Objects.LuckyPowder, code + "POWDER_01", 10, 2, "powder", 200).Set(first, 1);
        yield return Stuff(Names.Objects.OxStone, code + "STONE_STR_01", 11, 1, "oxstone", 400).Set(first, 1).Set(texts, "MATTR_STR");
        // The second text goes three columns past the first, and the two columns between keep
        // their defaults.
        yield return Stuff(Names.Objects.Whetstone, code + "STONE_PA_01", 11, 2, "whetstone", 400).Set(first, 1).Set(texts, "NATTR_PA").Set(texts + 3, "weapon");
        yield return Stuff(Names.Objects.VoidRondo, DisjointTab.VoidRondo, 11, 6, "rondo", 20);
        yield return Stuff(Names.Objects.DestroyerRondo, DismantleTab.DestroyerRondo, 11, 6, "redrondo", 60);
        yield return Stuff(Names.Objects.Ore, code + "ORE_01", 11, 4, "ore", 100);
        yield return Stuff(Names.Objects.Cinder, code + "CINDER_01", 11, 5, "cinder", 50);
        yield return Stuff(Names.Objects.Dew, code + "DEW_01", 11, 5, "dew", 50);
        // Names cinder and dew by their codes, which must match the two rows above.
        yield return Stuff(Names.Objects.Tablet, code + "TABLET_01", 11, 3, "tablet", 250).Set(first, 2, 1).Set(texts, code + "CINDER_01", code + "DEW_01");
        yield return Stuff(Names.Objects.Gem, code + "GEM_01", 11, 8, "gem", 900).Set(first + 1, 1);
        yield return Stuff(Names.Objects.Tongs, code + "TONGS_01", 11, 9, "tongs", 90);
        yield return Stuff(Names.Objects.Drill, code + "DRILL_01", 11, 10, "drill", 90);

        // Materials differ only in the last two numbers of their type, in icon and in price; any
        // people may use them and column 57 is 50.
        static TableRow Stuff(uint id, string code, int kind, int part, string icon, long price) =>
            Item(id, code, new(0, 0, 3, 3, kind, part), null, icon, price).Set(14, 3).Set(57, 50);
    }

    /// <summary>
    /// Defaults for every item, replaced by callers where needed. Column 31 is a quarter of the
    /// price, at least 1 but never above the price itself: 60 gives 15, 2 gives 1 and 0 gives 0.
    /// Column 53 is the look on the ground, coins for gold and a sack for the rest. Column 58 stays
    /// 2 unless a garment sets it to 0 for women or 1 for men.
    /// </summary>
    static TableRow Item(uint id, string code, TypeId type, string? model, string icon, long price) =>
        Object(ItemInfoRows.Columns, id, code, type, model, $"{IconArt.Items}{icon}.ddj")
            .Set(16, 1, 1).Set(20, 0x80)
            .Set(53, (id == Names.Objects.Gold ? Names.Models.Coins : Names.Models.Sack)["res\\".Length..])
            .Set(26, price).Set(30, 10, Math.Min(price, Math.Max(1, price / 4)))
            .Set(57, 1, 2)
            .Set(61, 1)
            .Set(ItemInfoRows.FirstDesc, NameKey + code + "_TT_DESC");

    /// <summary>The worst and the best piece, and what a plus adds.</summary>
    static void Stat(TableRow row, ItemStat stat, double low, double high, double perPlus = 0) =>
        row.Set(ItemInfoRows.FirstStat + (int)stat * 3, low, high, perPlus);

    /// <param name="growth">How much harder they strike.</param>
    static IEnumerable<TableRow> BeginnersWeapons(double growth = 1)
    {
        // Replaces the default range of 20 for the two bows; it comes from Fights, so that the
        // table and the fighting rules agree.
        const int reach = (int)Fights.BowReach;
        yield return Weapon(Names.Objects.Sword, "ITEM_EAST_SWORD_01", 2, Names.Models.Sword, "sword", 18 * growth, 24 * growth, growth: growth);
        yield return Weapon(Names.Objects.Bow, "ITEM_EAST_BOW_01", 6, Names.Models.Bow, "bow", 16 * growth, 22 * growth, twoHanded: true, reach, growth: growth);
        yield return Weapon(Names.Objects.Staff, "ITEM_EAST_SPEAR_01", 4, Names.Models.Spear, "spear", 21 * growth, 27 * growth, twoHanded: true, growth: growth);
        yield return Weapon(Names.Objects.WestSword, "ITEM_WEST_SWORD_01", 7, Names.Models.Sword, "sword", 18 * growth, 24 * growth, growth: growth);
        yield return Weapon(Names.Objects.WestStaff, "ITEM_WEST_STAFF_01", 11, Names.Models.Staff, "staff", 12 * growth, 16 * growth, twoHanded: true, growth: growth);
        yield return Weapon(Names.Objects.WestBow, "ITEM_WEST_CROSSBOW_01", 12, Names.Models.Crossbow, "crossbow", 17 * growth, 23 * growth, twoHanded: true, reach, growth: growth);
    }

    /// <summary>
    /// The caller has already multiplied least and most by growth; growth itself only scales what
    /// each plus adds to the attack values. Durability, critical, attack rate and reinforcement are
    /// the same for every weapon.
    /// </summary>
    static TableRow Weapon(uint id, string code, int kind, string model, string icon, double least, double most, bool twoHanded = false, int range = 20, double growth = 1)
    {
        var row = Item(id, code, new(0, 0, 3, 1, 6, kind), model, icon, price: 400)
            .Set(14, Anybody).Set(22, 1).Set(27, 90, 200).Set(32, ItemInfo.CharacterLevel, 1).Set(63, twoHanded ? 1 : 0, range, 5).Set(68, 2);
        Stat(row, ItemStat.Durability, 60, 75);
        // Each stat fills three columns: worst piece, best piece and gain for each plus. For the
        // first sword, with 18 and 24, the lower physical attack runs from 18 to 20.7 and the
        // upper from 24 to 27.6, while the lower magical attack runs from 22 to 27.4.
        Stat(row, ItemStat.PhyAttackMin, least, least * 1.15, 2 * growth);
        Stat(row, ItemStat.PhyAttackMax, most, most * 1.15, 2.5 * growth);
        Stat(row, ItemStat.MagAttackMin, least + 4, least * 1.3 + 4, 3 * growth);
        Stat(row, ItemStat.MagAttackMax, most + 6, most * 1.3 + 6, 3.5 * growth);
        Stat(row, ItemStat.Critical, 2, 8);
        Stat(row, ItemStat.AttackRate, 30, 40, 4);
        Stat(row, ItemStat.PhyReinforceMin, 8.2, 9.6, 0.4);
        Stat(row, ItemStat.PhyReinforceMax, 9.8, 11.4, 0.5);
        Stat(row, ItemStat.MagReinforceMin, 11.5, 13.2, 0.5);
        Stat(row, ItemStat.MagReinforceMax, 13.6, 15.8, 0.6);
        return row;
    }

    /// <summary>
    /// The kind is the last number of the type: 1 for eastern shields, 2 for western ones.
    /// </summary>
    static TableRow Shield(uint id, string code, int kind)
    {
        var row = Item(id, code, new(0, 0, 3, 1, 4, kind), Names.Models.Shield, "shield", price: 320)
            .Set(14, Anybody).Set(22, 1).Set(27, 80, 180).Set(32, ItemInfo.CharacterLevel, 1).Set(65, 5);
        Stat(row, ItemStat.Durability, 70, 85);
        Stat(row, ItemStat.PhyDefense, 4.5, 6, 0.5);
        Stat(row, ItemStat.MagDefense, 6, 8, 0.6);
        Stat(row, ItemStat.Block, 10, 16);
        return row;
    }

    /// <param name="kind">How it guards. All are garments, which go with each other and with nothing else.</param>
    static IEnumerable<TableRow> Clothes(string code, int kind, bool west, bool woman, int set)
    {
        // The three pieces take this id and the two after it, in the order chest, legs, feet.
        // FirstThings counts on the same order.
        var first = Names.Objects.ClothesOf(west, woman, set);
        // Only the upper piece depends on the set, and within set 0 also on whether the kind is
        // heavy. Trousers and boots start out alike for all sets.
        var models = woman
            ? new[] { set switch { 0 when kind == Wardrobe.Heavy => Names.Models.WomanMail, 0 => Names.Models.WomanJerkin, 1 => Names.Models.WomanCoat, _ => Names.Models.WomanRobe }, Names.Models.WomanTrousers, Names.Models.WomanBoots }
            : [set switch { 0 when kind == Wardrobe.Heavy => Names.Models.ManMail, 0 => Names.Models.ManJerkin, 1 => Names.Models.ManCoat, _ => Names.Models.ManRobe }, Names.Models.ManTrousers, Names.Models.ManBoots];
        // With a cut, legs and feet get models that match the upper piece; null keeps the plain
        // trousers and boots.
        var cut = Wardrobe.CutOf(kind, set);
        if (cut != null)
            (models[1], models[2]) = (Names.Models.Matching(woman, "LEGS", cut), Names.Models.Matching(woman, "FEET", cut));
        // The share spreads protection over the body, most on the chest and least on the feet.
        // Slots 3, 4 and 6 are those the guest's visible pieces have too.
        foreach (var (index, slot, name, share) in new[] { (0, 3, "CHEST", 1.4), (1, 4, "LEGS", 1.1), (2, 6, "FEET", 0.8) })
        {
            var row = Item(first + (uint)index, $"{code}_{(woman ? "W" : "M")}_{name}_01", new(0, 0, 3, 1, west ? WestGarment : EastGarment, slot), models[index], index == 0 ? IconArt.CoatOf(west, woman, set) : IconArt.Matching(name, cut), price: 200)
                .Set(14, Anybody).Set(22, 1).Set(27, 50, 120).Set(32, ItemInfo.CharacterLevel, 1).Set(58, woman ? 0 : 1).Set(65, 5);
            Stat(row, ItemStat.Durability, 50, 65);
            Guard(row, kind, share);
            yield return row;
        }
    }

    /// <summary>
    /// Works out the defences from a piece's share and the weights of its kind. A chest of share
    /// 1.4 has 4.2 to 5.6 physical defence before the weight of its kind is applied. What a plus
    /// adds does not depend on share or kind. Calling it again on a row replaces the earlier
    /// values.
    /// </summary>
    static void Guard(TableRow row, int kind, double share)
    {
        var (body, mind, parry) = Wardrobe.Guards(kind);
        Stat(row, ItemStat.PhyDefense, 3 * share * body, 4 * share * body, 0.4);
        Stat(row, ItemStat.MagDefense, 4 * share * mind, 5.5 * share * mind, 0.5);
        Stat(row, ItemStat.Parry, 8 * share * parry, 12 * share * parry, 1);
    }

    /// <summary>Cut as a beginner's clothes are.</summary>
    static IEnumerable<TableRow> Clothes(Wardrobe set, bool woman)
    {
        // Starts from set 0 of the beginner's clothes and replaces what differs. Codes in columns
        // 2 and 3 stay as made there, with W or M in them, but the name key set below leaves that
        // letter out, so both sexes share one name.
        foreach (var (i, row) in Clothes("ITEM_" + set.Code, set.Kind, set.West, woman, 0).Index())
        {
            // Pieces must be in the order in which the rows come: chest, legs, feet.
            var piece = Wardrobe.Pieces[i];
            var price = Wardrobe.PriceOf(set.Price, piece);
            row.Set(1, set.FirstItem(woman) + (uint)i).Set(5, $"{NameKey}ITEM_{set.Code}_{piece}").Set(ItemInfoRows.FirstDesc, $"{NameKey}ITEM_{set.Code}_TT_DESC")
                .Set(26, price).Set(31, price / 4).Set(32, ItemInfo.CharacterLevel, set.Level)
                .Set(52, set.ModelOf(piece, woman)["res\\".Length..]).Set(54, $"{IconArt.Items}{set.IconOf(piece)}.ddj");
            // Overwrites the beginner's defences. The three shares repeat those used for the
            // beginner's clothes and must be changed together with them; the growth for the set's
            // level multiplies them.
            Guard(row, set.Kind, new[] { 1.4, 1.1, 0.8 }[i] * Wardrobe.Growth(set.Level));
            yield return row;
        }
    }

    /// <summary>
    /// Lists the playable figures, four bodies for each face, and then the homemade copies. Each of
    /// those ids is the ordinary one plus the Homemade offset, just as Homemade numbers its rows.
    /// </summary>
    static IEnumerable<uint> UsableByNewCharacters() =>
    [
        .. Enumerable.Range(0, Names.Objects.Figures).SelectMany(static face => new[]
        {
            Names.Objects.ManEast, Names.Objects.WomanEast, Names.Objects.ManWest, Names.Objects.WomanWest,
        }.Select(body => Names.Objects.Figure(body, face))),
        .. FirstThings().Select(static thing => thing + Names.Objects.Homemade),
    ];

    /// <summary>New characters are only offered what their own people make.</summary>
    static IEnumerable<TableRow> Homemade()
    {
        // An enumeration of its own, whose rows may be changed freely. The lookup throws if
        // FirstThings names an item that Items does not make.
        var rows = Items().ToDictionary(static row => uint.Parse(row[1]));
        foreach (var thing in FirstThings())
            yield return rows[thing].Set(14, rows[thing][2].StartsWith("ITEM_WEST") ? 1 : 0).Set(1, thing + Names.Objects.Homemade, rows[thing][2] + "_HOME");
    }

    // The program names weapons and clothes by their place among those of a race, whatever they are: its texts on new
    // characters go with this order.
    static IEnumerable<uint> FirstThings()
    {
        // Ids are handed out in the order of the program's texts, so new entries must not be put
        // in between. Eight weapons and shields are followed by 30 garments, three pieces for each
        // of five sets and both sexes, which makes 38.
        foreach (var id in (uint[])
        [
            Names.Objects.Sword, Names.Objects.Bow, Names.Objects.Staff, Names.Objects.Shield,
            Names.Objects.WestStaff, Names.Objects.WestSword, Names.Objects.WestBow, Names.Objects.WestShield,
        ])
            yield return id;
        // Men come before women and the east before the west. The west has a third set, which the
        // east lacks.
        foreach (var woman in new[] { false, true })
            foreach (var (west, set) in new[] { (false, 0), (false, 1), (true, 0), (true, 1), (true, 2) })
                for (var piece = 0u; piece < 3; piece++)
                    yield return Names.Objects.ClothesOf(west, woman, set) + piece;
    }

    /// <summary>Skill points for a level of a mastery.</summary>
    public const uint MasteryPoints = 5;

    /// <summary>As far as the tables tell. Nobody gets there by playing, so that there is always a next level.</summary>
    internal const int Levels = 120;

    /// <summary>What it takes from a level to the next.</summary>
    public static ulong ExperienceOf(int level) => 100ul * (ulong)(level * level);

    /// <summary>What a hunter's level takes.</summary>
    public static uint HunterExperienceOf(int level) => (uint)level * 1000;

    /// <summary>
    /// One line of leveldata, with the level first. Level 10 gives experience 100 * 10 * 10 =
    /// 10000, then 5 skill points, two zeros, 600, 400, 600 and finally 10000 for hunters.
    /// </summary>
    static string Level(int level) => string.Join('\t', level, ExperienceOf(level), MasteryPoints, 0, 0, 400 + level * 20, level * 40, level * 60, HunterExperienceOf(level)) + "\r\n";
}
