/*
 * Writes the layouts and the define file into the practice folder's Media part. Write first copies
 * the text layouts embedded in the assembly, then adds those built in code: text goes through
 * WriteLatin to resinfo, and lists of controls go through ControlFile.Encode to res_ui. The
 * private methods each build one text file, in which every control is a row and earlier rows lie
 * above later ones. They share no state, but their numbers and places must agree with each other,
 * as with the spirit skills and the room kept for them in Equipment.
 */
using System.Text;

namespace ZyrMobile.Practice.Layouts;

/// <summary>
/// The layouts of the game's windows. They stand as text beside this file, written as the client reads
/// them; only what is all repetition is made here.
/// </summary>
public static class LayoutFiles
{
    /// <summary>
    /// Resource names must begin with exactly this, slash included. Names that the build makes by
    /// default use dots, so a layout is found only if the project gives it such a logical name.
    /// </summary>
    const string Resources = "Layouts/";

    public static void Write(PracticeFolder folder)
    {
        var assembly = typeof(LayoutFiles).Assembly;
        foreach (var name in assembly.GetManifestResourceNames())
            if (name.StartsWith(Resources, StringComparison.Ordinal))
            {
                using var reader = new StreamReader(assembly.GetManifestResourceStream(name)!);
                // Cuts off the prefix and keeps the rest as the file name: Layouts/ifx.txt becomes
                // resinfo\ifx.txt.
                folder.WriteLatin("Media", @"resinfo\" + name[Resources.Length..], reader.ReadToEnd());
            }
        folder.WriteLatin("Media", @"config\define.txt", "// What this client has; layouts can ask for it.\r\nPRACTICE\r\n");
        folder.WriteLatin("Media", @"resinfo\ifpracticebag.txt", Bag());
        folder.WriteLatin("Media", @"resinfo\ifstorageroom.txt", StorageRoom());
        folder.WriteLatin("Media", @"resinfo\ifinventory.txt", Inventory());
        folder.WriteLatin("Media", @"resinfo\ifequipment.txt", Equipment());
        folder.WriteLatin("Media", @"resinfo\ifequipskillslotwnd.txt", SpiritSkills());
        folder.WriteLatin("Media", @"resinfo\ifstore.txt", Store());
        folder.WriteLatin("Media", @"resinfo\ifexchange.txt", TradeLayout.Exchange());
        folder.WriteLatin("Media", @"resinfo\ifaction.txt", ActionLayout.Text());
        // Each source yields pairs of name and text. A new text window added to one of them is
        // written without a change here.
        foreach (var (file, text) in CaravanLayout.Files().Concat(JobLayout.Files()).Concat(RankingLayouts.Files()))
            folder.WriteLatin("Media", @"resinfo\" + file, text);
        folder.Write("Media", @"res_ui\nifundermenubar.2dt", ControlFile.Encode(UnderBar.Controls()));
        folder.Write("Media", @"res_ui\questlist.2dt", ControlFile.Encode(QuestLayout.List()));
        folder.Write("Media", @"res_ui\questminilist.2dt", ControlFile.Encode(QuestLayout.Tracker()));
        folder.Write("Media", @"res_ui\quest_re.2dt", ControlFile.Encode(QuestLayout.Reward()));
        folder.Write("Media", @"res_ui\corfim.2dt", ControlFile.Encode(QuestLayout.Confirm()));
        // The same for lists of controls: the name in the pair is relative to res_ui, and encoding
        // happens here, not in the layouts.
        foreach (var (file, controls) in MarketLayout.Files().Concat(StallNetworkLayout.Files()).Concat(AlchemyLayout.Files()).Concat(CollectionLayout.Files()).Concat(MirelLayout.Files()).Concat(RingLayout.Files()).Concat(CommunityLayout.Files()))
            folder.Write("Media", @"res_ui\" + file, ControlFile.Encode(controls));
        folder.Write("Media", @"res_ui\optionwnd.2dt", ControlFile.Encode(OptionLayout.Controls()));
        folder.Write("Media", @"res_ui\worldmapguide.2dt", ControlFile.Encode(MapLayout.Controls()));
        folder.Write("Media", @"res_ui\frpvp.2dt", ControlFile.Encode(TeamLayout.Controls()));
        folder.Write("Media", @"res_ui\reputation.2dt", ControlFile.Encode(JobLayout.Shrines()));
        folder.Write("Media", @"res_ui\nifserverevent.2dt", ControlFile.Encode(EventLayout.Controls()));
        folder.Write("Media", @"res_ui\nifsummonpartyuserwnd.2dt", ControlFile.Encode(SummonLayout.Controls()));
        folder.Write("Media", @"res_ui\guild.2dt", ControlFile.Encode(GuildLayout.Window()));
        folder.Write("Media", @"res_ui\guild_r.2dt", ControlFile.Encode(GuildLayout.Relations()));
        folder.Write("Media", @"res_ui\guild_w.2dt", ControlFile.Encode(GuildLayout.Wars()));
        folder.Write("Media", @"res_ui\guild_intro.2dt", ControlFile.Encode(GuildLayout.Introduction()));
        folder.Write("Media", @"res_ui\guild_gp.2dt", ControlFile.Encode(GuildLayout.Points()));
    }

    /// <summary>A page of a storage, its arrows and the gold.</summary>
    static string StorageRoom()
    {
        // The blank line before the closing quotes is needed: a raw string drops its last line
        // break, and without the one left over the first slot would be joined to the row before
        // it.
        var text = new StringBuilder("""
            #section : Create
            [GDR_STORAGE_SPIN_PAGE, 1, CIFSpinButtonCtrl, 0, 0, {100, 46, 54, 16}, {0, 0, 0, 0}, 0, "", 1, 1, 0, 255, 254, 251, 216, ""]
            [GDR_STORAGE_BTN_MONEY, 2, CIFButton, 0, 0, {24, 276, 24, 24}, {0, 0, 0, 0}, 0, "", 1, 1, 0, 255, 254, 251, 216, "icon\\mini_gold_icon.ddj"]
            [GDR_STORAGE_STA_MONEY, 3, CIFStatic, 0, 0, {56, 278, 170, 20}, {0, 0, 6, 0}, 0, "", 2, 1, 0, 255, 255, 255, 255, ""]
            [GDR_STORAGE_MONEY_FRAME, 4, CIFFrame, 0, 0, {54, 277, 176, 22}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 255, 255, 255, "interface\\ifcommon\\com_blacksquare_"]

            """);
        // Numbers 100 to 129 in five rows of six, from y 71 to 247; the money row begins at 276.
        AddSlots(text, "GDR_STORAGE", 100, 30, 21, 71);
        // Comes last so that it lies behind everything. Its number, 5, follows the four fixed rows
        // and is far from the slots.
        text.Append("""[GDR_STORAGE_BG, 5, CIFNormalTile, 0, 0, {30, 58, 194, 244}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 255, 255, 255, "interface\\ifcommon\\bg_tile\\com_bg_tile_b.ddj"]""");
        return text.ToString();
    }

    /// <summary>A page of goods, what was sold last, and the smith's two buttons.</summary>
    static string Store()
    {
        var text = new StringBuilder("""
            #section : Create
            [GDR_STORE_SPIN_PAGE, 1, CIFSpinButtonCtrl, 0, 0, {100, 254, 54, 16}, {0, 0, 0, 0}, 0, "", 1, 1, 0, 255, 254, 251, 216, ""]
            [GDR_STORE_STA_SOLD, 2, CIFStatic, 0, 0, {39, 271, 176, 12}, {0, 0, 0, 0}, 0, "UIIT_STT_SOLD_LAST", 1, 1, 0, 255, 254, 251, 216, ""]
            [GDR_STORE_BTN_REPAIR, 3, CIFButton, 0, 0, {21, 323, 106, 24}, {0, 0, 0, 0}, 0, "UIIT_CTL_REPAIR", 1, 1, 0, 255, 254, 251, 216, "interface\\ifcommon\\com_mid_button.ddj"]
            [GDR_STORE_BTN_REPAIRALL, 4, CIFButton, 0, 0, {127, 323, 106, 24}, {0, 0, 0, 0}, 0, "UIIT_CTL_REPAIR_ALL", 1, 1, 0, 255, 254, 251, 216, "interface\\ifcommon\\com_mid_button.ddj"]

            """);
        // The goods take 100 to 129, and their grounds 1100 to 1129.
        AddSlots(text, "GDR_STORE", 100, 30, 21, 71);
        // The five places for what was sold take 50 to 54, with grounds 1050 to 1054, so they
        // share the prefix without meeting the goods. They span x 39 to 215, just as the caption
        // above them does.
        AddSlots(text, "GDR_STORE", 50, 5, 39, 286);
        text.Append("""[GDR_STORE_BG, 5, CIFNormalTile, 0, 0, {16, 58, 222, 292}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 255, 255, 255, "interface\\ifcommon\\bg_tile\\com_bg_tile_b.ddj"]""");
        return text.ToString();
    }

    /// <summary>Places for items with their grounds, six in a row.</summary>
    static void AddSlots(StringBuilder text, string prefix, int firstId, int count, int left, int top)
    {
        const int Columns = 6, Pitch = 36, GroundsFrom = 1000;
        // The outer loop goes over the kinds, so all slots are written before all grounds and lie
        // above them. The slots have no picture of their own.
        foreach (var (name, shift, picture) in new[] { ("SLOT", 0, ""), ("GROUND", GroundsFrom, @"interface\\inventory\\slot.ddj") })
            for (var i = 0; i < count; i++)
                text.Append($"[{prefix}_{name}_{firstId + shift + i}, {firstId + shift + i}, CIFStatic, 0, 0, {{{i % Columns * Pitch + left}, {i / Columns * Pitch + top}, 32, 32}}, {{0, 0, 0, 0}}, 0, \"\", 0, 0, 0, 255, 255, 255, 255, \"{picture}\"]\n");
    }

    /// <summary>The grounds of a page of the bag, and the gold; the game lays its places over them.</summary>
    static string Inventory()
    {
        // Four columns and 32 slots make eight rows; the last ground stands at (126, 265) and ends
        // at 297, above the money row at 304.
        const int Columns = 4, Slots = 32, Pitch = 36, Left = 18, Top = 13, FirstId = 100;
        var text = new StringBuilder("""
            #section : Create
            [GDR_INVENTORY_BTN_MONEY, 2, CIFButton, 0, 0, {14, 304, 24, 24}, {0, 0, 0, 0}, 0, "", 1, 1, 0, 255, 254, 251, 216, "icon\\mini_gold_icon.ddj"]
            [GDR_INVENTORY_STA_MONEY, 3, CIFStatic, 0, 0, {44, 306, 112, 20}, {0, 0, 6, 0}, 0, "", 2, 1, 0, 255, 255, 255, 255, ""]
            [GDR_INVENTORY_MONEY_FRAME, 4, CIFFrame, 0, 0, {42, 305, 120, 22}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 255, 255, 255, "interface\\ifcommon\\com_blacksquare_"]

            """);
        for (var i = 0; i < Slots; i++)
            text.Append($"[GDR_INVENTORY_GROUND_{i}, {FirstId + i}, CIFStatic, 0, 0, {{{i % Columns * Pitch + Left}, {i / Columns * Pitch + Top}, 32, 32}}, {{0, 0, 0, 0}}, 0, \"\", 0, 0, 0, 255, 255, 255, 255, \"interface\\\\inventory\\\\slot.ddj\"]\n");
        text.Append("""[GDR_INVENTORY_BG, 5, CIFNormalTile, 0, 0, {0, -2, 186, 335}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 255, 255, 255, "interface\\ifcommon\\bg_tile\\com_bg_tile_b.ddj"]""");
        return text.ToString();
    }

    /// <summary>The places around the player for what he wears, his avatar's on a second page, and the buttons that turn him.</summary>
    static string Equipment()
    {
        // AvatarId is FirstId plus the 13 worn places. If worn grows, AvatarId must move up too,
        // or two places get the same number.
        const int FirstId = 100, AvatarId = 113;
        (int X, int Y)[] worn = [(5, 86), (5, 129), (141, 86), (141, 129), (5, 172), (141, 172), (12, 12), (134, 12), (141, 308), (5, 215), (141, 215), (5, 258), (141, 258)];
        (int X, int Y)[] avatar = [(5, 86), (5, 129), (141, 129), (141, 86), (5, 173)];
        var text = new StringBuilder("#section : Create\n");
        Button(10, "LEFT", 58, 324, 16, @"ifcommon\\com_left_arrow");
        Button(12, "BACK", 81, 324, 16, @"ifcommon\\com_scroll_button");
        Button(11, "RIGHT", 104, 324, 16, @"ifcommon\\com_right_arrow");
        // This button and the next stand on the same spot, one for each page.
        Button(13, "AVATAR", 1, 304, 40, @"equipment\\equip_slot_avata_button");
        Button(14, "EQUIP", 1, 304, 40, @"equipment\\equip_slot_equipment_button");
        for (var i = 0; i < worn.Length; i++)
            Place($"SLOT_{FirstId + i}", FirstId + i, worn[i].X, worn[i].Y, 32, 32);
        for (var i = 0; i < avatar.Length; i++)
            Place($"SLOT_{AvatarId + i}", AvatarId + i, avatar[i].X, avatar[i].Y, 32, 32);
        // Exactly as high as the four skills of SpiritSkills: 3 * 34 + 32 = 134. It covers three
        // worn places on the right, but no avatar place, as the lowest of those there ends at 161.
        Place("SKILLS", 500, 141, 172, 32, 134);
        // Written after the places, so that this large area lies behind them.
        Place("STAGE", 5, 2, 15, 176, 318);
        text.Append("""[GDR_EQUIP_BG, 6, CIFNormalTile, 0, 0, {0, 0, 178, 354}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 255, 255, 255, "interface\\ifcommon\\bg_tile\\com_bg_tile_b.ddj"]""");
        return text.ToString();

        // Buttons are square, so one side is enough. The picture comes without its interface
        // folder and its ending, but with its backslashes already doubled.
        void Button(int id, string name, int x, int y, int side, string picture) =>
            text.Append($"[GDR_EQUIP_{name}, {id}, CIFButton, 0, 0, {{{x}, {y}, {side}, {side}}}, {{0, 0, 0, 0}}, 0, \"\", 1, 1, 0, 255, 254, 251, 216, \"interface\\\\{picture}.ddj\"]\n");
        void Place(string name, int id, int x, int y, int width, int height) =>
            text.Append($"[GDR_EQUIP_{name}, {id}, CIFStatic, 0, 0, {{{x}, {y}, {width}, {height}}}, {{0, 0, 0, 0}}, 0, \"\", 0, 0, 0, 255, 255, 255, 255, \"\"]\n");
    }

    /// <summary>What a spirit can do, one below the other.</summary>
    static string SpiritSkills()
    {
        // Skills have numbers 1 to 4 and their grounds 21 to 24, so there is room for at most 20
        // skills before the two ranges meet.
        const int Places = 4, GroundsFrom = 20, Pitch = 34;
        var text = new StringBuilder("#section : Create\n");
        // The first entry has an empty middle part, giving GDR_AVATAR_SKILL_SLOT_01, and the
        // second gives GDR_AVATAR_SKILL_SLOT_BG_01. Skills come first and so lie above their
        // grounds.
        foreach (var (name, first, picture) in new[] { ("", 1, ""), ("BG_", 1 + GroundsFrom, @"interface\\inventory\\slot.ddj") })
            for (var i = 0; i < Places; i++)
                text.Append($"[GDR_AVATAR_SKILL_SLOT_{name}{i + 1:00}, {first + i}, CIFStatic, 0, 0, {{0, {i * Pitch}, 32, 32}}, {{0, 0, 0, 0}}, 0, \"\", 0, 0, 0, 255, 255, 255, 255, \"{picture}\"]\n");
        return text.ToString();
    }

    /// <summary>A bag of 200 controls, on which building windows is measured.</summary>
    static string Bag()
    {
        // The 200 is a sum: 1 title, 18 labels, 16 buttons, 16 * 10 slots and 5 single controls.
        // Changing a count here changes what is measured.
        const int Columns = 16, Rows = 10, Cell = 35, Left = 20, Top = 72;
        var text = new StringBuilder("#section : Create\n");
        // Shared with the local Add, which raises it before use, so the numbers run from 1 to 200
        // in the order of the calls.
        var id = 0;
        Add("GDR_BAG_TITLE", "CIFStatic", 10, 11, 579, 14, "UIIT_STT_PRACTICE_BAG", "");
        for (var i = 0; i < 18; i++)
            Add($"GDR_BAG_LABEL{i}", "CIFStatic", Left + i * 31, Top - 26, 30, 16, "UIIT_STT_LEVEL_LV", "");
        for (var i = 0; i < 16; i++)
            Add($"GDR_BAG_BUTTON{i}", "CIFButton", Left + i * Cell, 426, 32, 16, "", @"interface\\ifcommon\\com_right_arrow.ddj");
        // The last slot stands at (545, 387) and ends at 419, just above the buttons at 426.
        for (var i = 0; i < Columns * Rows; i++)
            Add($"GDR_BAG_SLOT{i}", "CIFStatic", Left + i % Columns * Cell, Top + i / Columns * Cell, 32, 32, "", @"interface\\inventory\\slot.ddj");
        Add("GDR_BAG_EDIT", "CIFEdit", 24, 44, 120, 20, "", @"interface\\outer\\field.ddj");
        Add("GDR_BAG_CHECK", "CIFCheckBox", 560, 46, 16, 16, "", "");
        Add("GDR_BAG_SCROLL", "CIFVerticalScroll", 578, 90, 16, 300, "", "");
        // The frame and the ground span the whole window, so they are added last to lie behind the
        // rest.
        Add("GDR_BAG_FRAME", "CIFFrame", 0, 0, 600, 456, "", @"interface\\frame\\mframe_wnd_");
        Add("GDR_BAG_GROUND", "CIFNormalTile", 16, 40, 568, 400, "", @"interface\\ifcommon\\bg_tile\\com_bg_tile_b.ddj");
        return text.ToString();

        // Caption and picture are both required, and an empty string leaves the field empty
        // between its quotes.
        void Add(string name, string kind, int x, int y, int width, int height, string caption, string picture) =>
            text.Append($"[{name}, {++id}, {kind}, 0, 0, {{{x}, {y}, {width}, {height}}}, {{0, 0, 0, 0}}, 0, \"{caption}\", 1, 1, 0, 255, 254, 251, 216, \"{picture}\"]\n");
    }
}
