/*
 * Writes the tables of the practice world that are too small for a class of their own, along with
 * a short scene and the picture of a glow. Write does it all in one pass: a local function joins
 * rows into a file in the text folder, and WriteFortresses is handed that same function. Longer
 * tables come from helpers such as Looks and StallGroups, which yield finished rows. Rows refer to
 * each other by ids, codes and paths across files, so a changed name or number has to change
 * wherever it is used.
 */
using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Formats;
using ZyrMobile.Net;
using ZyrMobile.Practice.Art;
using ZyrMobile.Practice.Files;
using ZyrMobile.Practice.Land;

namespace ZyrMobile.Practice.Tables;

/// <summary>The smaller tables: teleports, looks, glows, regions and fortresses.</summary>
public static class WorldTables
{
    /// <summary>
    /// Rows of itemtypenumber.txt name this path and the picture is written to it, so both have to
    /// go by the same constant.
    /// </summary>
    const string Glow = @"prim\mtrl\item\glow_soft.ddj";

    /// <summary>Before the level of what is forgotten counts.</summary>
    public const int GoldToForget = 1;

    public static void Write(PracticeFolder folder)
    {
        // The village gate leads to the far hill and back, and down into the deep.
        Table("teleportdata.txt",
            $"1\t{Names.Gates.Village}\tGATE_VILLAGE\t{Names.Objects.Gate}\t{Names.Regions.Village}\t{Names.Regions.Village}\t960\t0\t1100",
            $"1\t{Names.Gates.FarHill}\tGATE_FAR_HILL\t{Names.Objects.HillGate}\t{Names.Regions.FarHill}\t{Names.Regions.FarHill}\t{Names.Gates.HillX % MapConstants.RegionSize}\t0\t{Names.Gates.HillZ}",
            Below(Names.Gates.Cellar, "GATE_CELLAR", $"{Names.Regions.Cellar}", Cellar.Upstairs), Below(Names.Gates.Deep, "GATE_DEEP", Names.Gates.DeepName, Cellar.Downstairs),
            Landing(Names.Gates.Isle, "LANDING_ISLE", Names.Regions.Isle, Vale.Isle), Landing(Names.Gates.ValeStones, EventZones.ValeStonesCode, Names.Regions.Village, Vale.ValeStones),
            Landing(Names.Gates.IsleStones, EventZones.IsleStonesCode, Names.Regions.Isle, Vale.IsleStones),
            Landing(Names.Gates.Fold, "LANDING_FOLD", Names.Regions.Village, Vale.Fold, name: "SHEEPFOLD"));
        // The dear way comes last: the second line lies under the mouse of whoever has just asked for the ways.
        Table("teleportlink.txt", $"1\t1\t2\t{Names.Gates.HillFee}\t0\t0\t0\t1\t1\t140\t0\t0\t0", "1\t1\t7\t0", $"1\t1\t{Names.Gates.Deep}\t{Names.Gates.DeepFee}", "1\t2\t1\t0", "1\t5\t4\t0", "1\t6\t1\t0");

        // Goes past Table, since scenes lie in the folder of the quest scripts and not in that of
        // the texts.
        folder.WriteText("Media", $"{QuestScript.Folder}{Names.Scenes.Homecoming}.txt", Homecoming());

        // By these groups, one finds what stalls sell: arms, clothes, things that are used up.
        Table("fmntidgroupmapdata.txt", [.. StallGroups()]);
        // The fourth cell names the parent, empty for the two at the top. The fifth is the group
        // that StallGroup gives, 1 for weapons to 5 for arrows, so both have to be changed
        // together.
        Table("fmncategorytreedata.txt", "1\tARMS\tUIIT_MARKET_ARMS\t\t0\t0", "1\tWEAPONS\tUIIT_MARKET_WEAPONS\tARMS\t1\t1", "1\tSHIELDS\tUIIT_MARKET_SHIELDS\tARMS\t2\t0",
            "1\tCLOTHES\tUIIT_MARKET_CLOTHES\tARMS\t3\t0", "1\tSUPPLIES\tUIIT_MARKET_SUPPLIES\t\t0\t0", "1\tDRAUGHTS\tUIIT_MARKET_DRAUGHTS\tSUPPLIES\t4\t0",
            "1\tARROWS\tUIIT_MARKET_ARROWS\tSUPPLIES\t5\t0");

        // How much a merchant of a level is expected to carry, and from what share of it on a load counts as larger: a full packhorse is a full load for everybody.
        Table("levelgold.txt", [.. Enumerable.Range(1, ObjectTables.Levels).Select(static level => $"{level}\t500")]);
        // Dungeons that belong together let nobody in again for a while.
        Table("groupworld_config_forclient.txt", "1\tTIMEDJOB_COOL_TIME_FORCLIENT\t30", "1\tTIMEDJOB_SUBJECT_FORCLIENT\tSN_GROUP_DEEP", "1\tTIMEDJOB_EXPANATION_FORCLIENT\tSN_GROUP_DEEP_REST",
            $"1\tTIMEDJOB_ICONURL_FORCLIENT\ticon\\{IconArt.Items}lantern.ddj");
        // The second argument of Range is a count, so the rows run from level 1 up to and
        // including the last one, all at the same price.
        Table("dg.txt", [.. Enumerable.Range(1, ObjectTables.Levels).Select(static level => $"{level}\t{GoldToForget}")]);
        Table("maxtradescaledata.txt", "0", "30", "80", "160", "250", "340");
        Table("specialnpcdata.txt", $"{Names.Objects.Trader}\t{Names.Objects.TraderCode}", $"{Names.Objects.HillTrader}\t{Names.Objects.HillTraderCode}");

        Table(ActionTable.File, ActionRows.Lines);
        WriteFortresses(Table);
        FortressTables.Write(folder);
        Table(SystemLines.EventFile, "1\tSNOW_FEAST");
        Table("hwanleveldata.txt", "1\tSN_TITLE_1\tSN_TITLE_1", "2\tSN_TITLE_2\tSN_TITLE_2", "3\tSN_TITLE_3\tSN_TITLE_3");
        // Ranges of character codes, both ends included: digits, capitals, small letters, and the
        // underscore, whose range begins and ends at itself.
        Table("abusefilter.txt", "1\t#ALLOW_ID_TABLE\t0x30\t0x39", "1\t#ALLOW_ID_TABLE\t0x41\t0x5A", "1\t#ALLOW_ID_TABLE\t0x61\t0x7A", "1\t#ALLOW_ID_TABLE\t0x5F\t0x5F");
        // Zones of events and of fortresses share one file, so they are joined here into a single
        // list.
        Table("eventzonedata.txt", [.. EventZones.All.Select(static zone => zone.Row), .. FortressTables.Zones]);
        // The vale belongs to the village: nobody is welcomed again who only was in the woods.
        folder.WriteLatin("Media", RefObjectTable.TextDataDir + RegionCodeTable.File, string.Concat(Country.Around(Names.Regions.Village).Select(static region => $"1\t{region}\tHOLLOWBROOK\r\n")) + $"1\t{Names.Regions.FarHill}\tFARHILL\r\n");
        Table("refregion.txt", $"{Names.Regions.Ring}\t0\t0\tARENA_SCORE");
        // Letters count from 0 in the array but from 1 in the table, hence i + 1. The item's code
        // is the common beginning with the letter after it.
        Table(EventWordTable.File, [.. Names.Objects.Letters.Select(static (letter, i) => $"{i + 1}\t{Names.Objects.LetterCode}{letter}\t{letter}")]);
        Table("charactervisualchange.txt", [.. Looks()]);
        Table("refsetitemgroup.txt", "1\t1\tSET_HARVEST\t0\tSN_SET_HARVEST\t0\t0\t0\t3\t5\t0\t0\t0\t0\t0\t0\t0\t0");
        // An option's id is its place in MagicOptions plus one: MATTR_STR is 1, MATTR_LUCK 8. A
        // new option goes at the end, or the ids of those behind it shift.
        Table("magicoption.txt", [.. MagicOptions.Select(static (name, i) => Option(i + 1, name))]);
        // Options are named here by text and not by id, so the spelling has to be that of
        // MagicOptions.
        Table("magicoptionassign.txt", "1\t6\t2\tMATTR_STR\tMATTR_INT\tMATTR_DUR\tMATTR_HR", "1\t1\t3\tMATTR_STR\tMATTR_INT\tMATTR_DUR\tMATTR_ER\tMATTR_HP\tMATTR_MP",
            "1\t13\t2\tMATTR_STR\tMATTR_INT\tMATTR_HP\tMATTR_MP\tMATTR_HR\tMATTR_ER");
        Table("refmagicoptgroup.txt", "1\tMATTR_STR\tweapon\tarmor");
        // The range cuts the first four characters off the model's path, so the constant has to
        // begin with a prefix of just that length.
        folder.WriteText("Media", EventNpcLook.FilePath, $"0\t{Names.Objects.InnkeeperCode}\t0\t0\t{Names.Models.Innkeeper[4..]}\tSN_{Names.Objects.InnkeeperCode}\t110\t2\t0\r\n");

        folder.WriteLatin("Media", @"resinfo\itemrare.txt", $"ITEM_WEST_STAFF_01\t{Names.Effects.Lantern}\t40\tnone\t0,0,0\r\n");
        folder.WriteLatin("Media", @"resinfo\itemoptionefp.txt", $"ITEM_EAST_SWORD_01\t{Names.Effects.Sparks}\t50\t{Names.Bones.TrailEnd}\t0,0,0\t7\t255\r\n");
        // The swords share number 1 and the spear has number 2. These numbers open the rows of
        // itemtypenumber.txt below, where 1 has two rows and 2 has one.
        folder.WriteLatin("Media", @"resinfo\itemoption.txt", "ITEM_EAST_SWORD_01\t1\r\nITEM_WEST_SWORD_01\t1\r\nITEM_EAST_SPEAR_01\t2\r\n");
        folder.WriteLatin("Media", @"resinfo\itemtypenumber.txt",
            $"1\t3\t0.002,0.001\t{Glow}\t4\t7\t0.3,0.5,0.9\t0.6,0.8,1\t1600\t0\r\n1\t7\t0.004,0.002\t{Glow}\t4\t7\t0.9,0.5,0.2\t1,0.9,0.5\t1100\t0\r\n" +
            $"2\t3\t0.002,0.001\t{Glow}\t4\t7\t0.3,0.8,0.4\t0.7,1,0.7\t1600\t0\r\n");
        // The picture goes to Data, while the rows that name it stand in Media.
        folder.Write("Data", Glow, TextureFiles.Packed(GlowPicture()));

        // Puts the text folder before the name and ends the last row with a line break too. Files
        // of other folders have to call the folder themselves.
        void Table(string file, params string[] rows) => folder.WriteText("Media", RefObjectTable.TextDataDir + file, string.Join("\r\n", rows) + "\r\n");

        // For places underground: the region is the cellar's whatever the id, and the position is
        // written as it comes, with no corner taken off as Landing does.
        static string Below(uint id, string code, string name, Vector3 at) => $"1\t{id}\t{code}\t0\t{name}\t{Names.Regions.Cellar}\t{at.X}\t{at.Y}\t{at.Z}";

        // A place without a building.
        static string Landing(uint id, string code, ushort region, Vector2 at, string? name = null)
        {
            // The place is given on the map of the vale, but the table wants it within its region,
            // so the region's corner is taken off. With a corner at 100, 200, a place at 130, 250
            // becomes 30 and 50. The vector's Y is the table's third coordinate; the height is 0.
            var corner = new Vale().CornerOf(region);
            return $"1\t{id}\t{code}\t0\t{name ?? $"{region}"}\t{region}\t{at.X - corner.X}\t0\t{at.Y - corner.Y}";
        }
    }

    /// <summary>Two fortresses with one steward. The village and its surroundings belong to the first.</summary>
    static void WriteFortresses(Action<string, string[]> table)
    {
        // Only the lower 16 bits of the main world's number are its id here. The vault's id stands
        // in the table of worlds and again in that of dungeons, so both take it from this
        // constant.
        const int world = (int)(MyCharacter.MainWorld & 0xFFFF), vault = 2, mostInVault = 20;
        const string watch = Names.Fortresses.HeronwatchCode;

        // Each bit of taxedStores is a kind of store, written as a decimal number: 0b1001101
        // becomes 77 and sets bits 0, 2, 3 and 6, while 0b10 becomes 2 and sets bit 1. The two
        // fortresses have no bit in common.
        Write("siegefortress.txt", Fortress(Names.Fortresses.Heronwatch, watch, small: 0, taxedStores: 0b1001101, applyCost: FortressTables.HeronwatchCost),
            Fortress(Names.Fortresses.Otterholm, Names.Fortresses.OtterholmCode, small: 1, taxedStores: 0b10, applyCost: FortressTables.OtterholmCost));
        // HOLLOWBROOK is the name that Write gives to the regions around the village in the table
        // of region codes; it has to be spelt alike in both.
        Write("siegefortressreward.txt", $"1\t{watch}\tHOLLOWBROOK");
        Write(FortressWorlds.WorldFile, $"{world}\tVALE\t0\t0\t0\tVALE", $"{vault}\tVAULT\t0\t0\t{mostInVault}\tVALE");
        // The setting is filed under VALE, the word that ends the rows of both worlds above.
        Write(FortressWorlds.ConfigFile, $"VALE\t{FortressWorlds.FortressKey}\tSTRING\t{watch}");
        // Nobody here has minutes to wait: the server says how long it takes.
        Write(FortressNpcData.ForgeFile, [.. from item in (uint[])[Names.Objects.Arrows, Names.Objects.Potion, Names.Objects.Bitters, Names.Objects.Whistle,
                Names.Objects.ManaPotion, Names.Objects.Shield, Names.Objects.FineSword, Names.Objects.Lantern, Names.Objects.Tongs, Names.Objects.Drill]
            select $"1\t{Names.Fortresses.Heronwatch}\t{item}\t0\t0\t0"]);
        // A skill's id is that of its first level, so these are Guard and Haste at level 1.
        Write(FortressNpcData.BuffFile, $"1\t1\t{Names.Fortresses.Heronwatch}\t{Names.Skills.Guard}\t200\t50", $"1\t2\t{Names.Fortresses.Heronwatch}\t{Names.Skills.Haste}\t300\t80");
        Write(FortressNpcData.DungeonFile, $"1\t{Names.Fortresses.Heronwatch}\t{vault}\t2\t100\t40");
        // The fourth cell grows with the square of the rank: 0, 3, 8, 15, 24 and 35 for ranks 1 to
        // 6. Each rank also needs its own icon.
        Write(FortressBattleRanks.FileName, [.. Enumerable.Range(1, 6).Select(static rank => $"1\t{rank}\t0\t{rank * rank - 1}\t0\tfortress\\battlerank_{rank}.ddj")]);

        // The delegate takes a plain array, as params doesn't come along with it; this wrapper
        // lets rows be listed one by one again.
        void Write(string file, params string[] rows) => table(file, rows);
        static string Fortress(uint id, string code, int small, int taxedStores, int applyCost) =>
            $"1\t{id}\t{code}\t0\tSN_{code}\t0\t{small}\t0\t0\t0\t{taxedStores}\t{applyCost}\tetc\\fort_heronwatch.ddj\t{Names.Objects.StewardCode}";
    }

    /// <summary>Their ids count from 1.</summary>
    internal static readonly string[] MagicOptions = ["MATTR_STR", "MATTR_INT", "MATTR_DUR", "MATTR_HR", "MATTR_ER", "MATTR_HP", "MATTR_MP", "MATTR_LUCK"];

    // Group, then the second and third level of the types.
    static readonly (int Group, int Second, int Third)[] stallGroups =
        [(1, 1, 6), (2, 1, 4), (3, 1, 1), (3, 1, 2), (3, 1, 3), (3, 1, 9), (3, 1, 10), (3, 1, 11), (3, 1, 13), (4, 3, 1), (5, 3, 4)];

    /// <summary>Of all else: what has no group can't be sold in a stall.</summary>
    const int OddsAndEnds = 6;

    /// <summary>In which group of goods an item is found.</summary>
    public static int StallGroup(TypeId type) => Array.Find(stallGroups, each => (each.Second, each.Third) == (type.T2, type.T3)).Group is > 0 and var group ? group : OddsAndEnds;

    /// <summary>Two friends from elsewhere meet on the square, where nobody sees them twice; the camera comes down to them.</summary>
    static string Homecoming()
    {
        // A region's number holds its column in the low byte and its row in the high one: 0x6487
        // would give x 135 and z 100.
        const int x = Names.Regions.Village & 0xFF, z = Names.Regions.Village >> 8;
        // The number that opens a command never falls from one line to the next, from 0 up to 12.
        // Names such as ann or king are given where something is created, and later lines call it
        // by them, so creation has to come first. The empty line at the end leaves a line break
        // after S_End.
        return $"""
            // A short scene for whoever asks the neighbour for a story.
            0 S_Start 1 INVISIBLE_PLAYER|INVISIBLE_USER
            0 S_SubTitle STITLE_START 0.8 70
            0 S_Lighting 1 255 0 0 0 0
            0 S_ObjectCreate ann {Names.Objects.HillTraderCode} {x} {z} 985 0 930 270 1
            0 S_ObjectCreate bob {Names.Objects.GuardsmanCode} {x} {z} 905 0 930 90 1
            0 S_ObjectCreateIndex guest 0 {x} {z} 945 0 820 0 1
            0 S_ObjectEquipSetIndex guest 1 1 2 0
            0 S_ObjectCreate king {Names.Objects.BoarKingCode} {x} {z} 915 0 815 0 0.8
            0 S_ObjectOptionSet king *SCR_OBJ_NODRAWNAME
            0 S_CameraCreate
            0 S_CameraInsert 0 {x} {z} 945 40 930 0.5 0.6 0 220
            0 S_CameraInsert 4 {x} {z} 945 12 930 0.15 0.2 0 70
            0 S_CameraInsert 8 {x} {z} 945 12 900 0.15 3.1 0 90
            0 S_CameraStart
            0.5 S_ObjectMoveTo ann {x} {z} 952 0 930
            0.5 S_ObjectMoveTo bob {x} {z} 938 0 930
            3 S_StaticCreateEx line POS_CENTER POS_BOTTOM POS_CENTER POS_BOTTOM 700 40 0 -15 1 1 254 251 216 0 "You have been away for so long."
            5.5 S_StaticCreateEx line POS_CENTER POS_BOTTOM POS_CENTER POS_BOTTOM 700 40 0 -15 1 1 254 251 216 0 "The bridge needed new planks, as always."
            6 S_ObjectMoveTo guest {x} {z} 945 0 880
            6 S_ObjectMoveTo king {x} {z} 918 0 878
            8 S_ObjectAniToIndex guest *SCR_ANI_BLEND 1 *ANI_EMOTION01
            8 S_DecoEftAdd king 0 18 0 1 1 0 "{Names.Effects.Leaves}"
            8.5 S_StaticCreateEx line POS_CENTER POS_BOTTOM POS_CENTER POS_BOTTOM 700 40 0 -15 1 1 254 251 216 0 "And look whom I have met on my way."
            11 S_Lighting 1 255 0 0 0 1
            12 S_End

            """;
    }

    /// <summary>
    /// Many items share a type, and Distinct leaves one row for each. A type with second level 3
    /// and third level 4 lands in group 5, one that stallGroups doesn't list in OddsAndEnds.
    /// </summary>
    static IEnumerable<string> StallGroups() => ObjectTables.ItemKinds.Values.Select(static kind => kind.Type)
        .Select(static type => $"1\t{StallGroup(type)}\t{type.T1}\t{type.T2}\t{type.T3}\t{type.T4}").Distinct();

    static string Option(int id, string name) => $"1\t{id}\t{name}\t+\t0\t0\t{id}";

    /// <summary>
    /// Every kind of equipment takes its place on the body. New characters without armour of their own
    /// wear linen.
    /// </summary>
    static IEnumerable<string> Looks()
    {
        // Look raises this number with every row. Its arguments are evaluated from left to right,
        // so the id and the name get the same number, 1 and LOOK_1 at first, and only then does it
        // grow.
        var id = 1;
        // Third level of a type, and how many fourth levels to try for it.
        foreach (var (thirdLevel, fourthLevels) in new[] { (1, 6), (2, 6), (3, 6), (9, 6), (10, 6), (11, 6), (6, 16), (4, 2), (7, 3), (5, 3), (12, 3) })
            for (var fourth = 1; fourth <= fourthLevels; fourth++)
            {
                var type = new TypeId(0, 0, 3, 1, thirdLevel, fourth);
                // Types that have no place on the body get a negative slot and no row. The table
                // wants the place as a bit, so slot 6 is written as 0x40.
                if (ItemSetTable.EquipSlot(type) is >= 0 and var slot)
                    yield return Look(VisualChangeTable.ConditionItem, type.Value, 0, 1u << slot, "xxx", "xxx");
            }
        // One row for avatars as a whole: it has no type, sets the avatar cell to 1, and takes bit
        // 12, 0x1000.
        yield return Look(VisualChangeTable.ConditionAvatar, 0, 1, 1u << 12, "xxx", "xxx");
        // Of the kinds in Wardrobe, 1 is East1 and 9 is Robe, so there is linen for either people.
        // The places are given as bits already: 2 is slot 1, for the jerkin, and 16 is slot 4, for
        // the trousers.
        foreach (var thirdLevel in new[] { 1, 9 })
        {
            yield return Look(VisualChangeTable.ConditionDefaultCloth, new TypeId(0, 0, 3, 1, thirdLevel, 3).Value, 0, 2, Names.Models.ManJerkin, Names.Models.WomanJerkin);
            yield return Look(VisualChangeTable.ConditionDefaultCloth, new TypeId(0, 0, 3, 1, thirdLevel, 4).Value, 0, 16, Names.Models.ManTrousers, Names.Models.WomanTrousers);
        }

        // The cell of the type holds the side here. Priority 0 lies below the 1 of all other rows,
        // so a uniform shows over whatever is worn at the jerkin's place.
        foreach (var (side, man, woman) in Names.Models.Uniforms)
            yield return Look(VisualChangeTable.ConditionOptimizeCloth, side, 0, 2, man, woman, priority: 0);

        // Of all that somebody wears at a place, what has the lowest priority shows.
        string Look(int condition, int type, int avatar, uint slot, string man, string woman, int priority = 1) =>
            new TableRow(21).Set(1, id, $"LOOK_{id++}", condition, 0, type, avatar).Set(9, "xxx", "xxx", "xxx").Set(13, $"0x{slot:x}", 0, 0, priority, 0, "xxx", man, woman).ToString();
    }

    /// <summary>Soft light and dark stripes that meet at the picture's edges.</summary>
    static ZyrMobile.Formats.RgbaImage GlowPicture()
    {
        const int Side = 64;
        var rgba = new byte[Side * Side * 4];
        for (var i = 0; i < Side * Side; i++)
        {
            // Column and row as shares of the side, from 0 to just below 1. The first division for
            // v is one of whole numbers: pixel 100 is column 36 of row 1, so u is 0.5625 and v
            // about 0.016.
            float u = i % Side / (float)Side, v = i / Side / (float)Side;
            // Across the picture the outer wave makes one whole turn and the inner one, which
            // bends the stripes, makes two. Only whole turns let opposite edges meet without a
            // seam.
            var wave = 0.5f + 0.5f * MathF.Sin(MathF.Tau * (u + v + 0.15f * MathF.Sin(MathF.Tau * u * 2)));
            // Squaring keeps the wave between 0 and 1 but darkens what lies between: 0.5 becomes
            // 0.25, a grey of 63. All three colours get the same value, so the light has no tint
            // of its own.
            rgba.AsSpan(i * 4, 3).Fill((byte)(wave * wave * 255));
            rgba[i * 4 + 3] = 255;
        }
        return new() { Width = Side, Height = Side, Rgba = rgba };
    }
}
