/*
 * Builds the text of eight interface layout files, in which each control gets a name, a number, a
 * kind, a rectangle, a colour and, where needed, a caption key and a picture. Files pairs each
 * file name with its text. The methods behind it chain Add calls on a Section and turn the result
 * into a string. Positions are plain numbers, so controls stay aligned only because they share
 * constants or because figures in two methods agree.
 */
namespace ZyrMobile.Practice.Layouts;

/// <summary>What a beast of burden carries, the calculator for trade goods, and what the towns pay for them.</summary>
static partial class CaravanLayout
{
    /// <summary>
    /// Colours are text here. The last three numbers of Cream are the bytes of 0xFEFBD8, the cream
    /// of the .2dt layouts.
    /// </summary>
    const string Cream = "255, 254, 251, 216", Tan = "255, 214, 196, 160", White = "255, 255, 255, 255";
    /// <summary>
    /// In a verbatim string both backslashes are kept, so the text holds doubled ones. The .2dt
    /// layouts use single ones, so a path can't be copied across unchanged.
    /// </summary>
    const string Square = @"interface\\ifcommon\\com_blacksquare_", Ground = @"interface\\ifcommon\\bg_tile\\com_bg_tile_b.ddj", Well = @"interface\\inventory\\int_window_";
    const string Narrow = @"interface\\ifcommon\\com_button.ddj", Wide = @"interface\\ifcommon\\com_mid_button.ddj";

    /// <summary>
    /// An iterator, so a text is built only when the caller's loop reaches it. The first file joins
    /// four sections with line breaks.
    /// </summary>
    public static IEnumerable<(string File, string Text)> Files()
    {
        yield return ("ifcos.txt", $"{PetFrame()}\n{PetInfo()}\n{Load()}\n{PetSetup()}");
        yield return ("ifcosinfoslot.txt", TimedRow());
        yield return ("ifcosinventory.txt", Worth());
        yield return ("ifcosstatus.txt", Portrait());
        yield return ("ifpetminiinfo.txt", Fighter());
        yield return ("ifspecialtydeal.txt", Calculator());
        yield return ("iftradeinfo.txt", Prices());
        yield return ("iftradeinfoquotationslot.txt", PriceRow());
    }

    static string Worth()
    {
        const int stars = 5;
        var text = new Section("TradeInfo")
            .Add("GDR_COS_INV_TOTAL_LABEL", 1, "CIFStatic", 8, 12, 110, 20, Tan, key: "UIIT_STT_TRADE_WORTH")
            .Add("GDR_COS_INV_TOTAL_GOLD", 2, "CIFStatic", 128, 12, 172, 20, Cream, across: 2)
            .Add("GDR_COS_INV_TOTAL_FRAME", 3, "CIFFrame", 122, 11, 184, 22, White, picture: Square)
            .Add("GDR_COS_INV_LEVEL_LABEL", 4, "CIFStatic", 8, 44, 110, 20, Tan, key: "UIIT_STT_TRADE_FAME")
            .Add("GDR_COS_INV_ALLSELL_BTN", 5, "CIFButton", 104, 92, 106, 24, Cream, key: "UIIT_CTL_TRADE_SELL_ALL", across: 1, picture: Wide);
        // Star numbers run from 10 to 14, clear of the fixed 1 to 5, while the names count from 1.
        // The fifth star stands at 124 + 4 * 20 = 204.
        for (var i = 0; i < stars; i++)
            text.Add($"GDR_COS_INV_TRADE_LEVEL_{i + 1}", 10 + i, "CIFStatic", 124 + i * 20, 46, 16, 16, White, picture: @"interface\\trade\\star.ddj");
        return text.ToString();
    }

    /// <summary>
    /// The selection picture starts at negative positions because it reaches past the 44 by 56
    /// slot: 11 to the left, 9 above, and 10 beyond the right and lower edges.
    /// </summary>
    static string Portrait() => new Section("Create")
        .Add("GDR_COSSTAT_HP", 1, "CIFGauge", 6, 43, 32, 5, White, picture: @"interface\\animal\\am_hp.ddj")
        .Add("GDR_COSSTAT_SGAUGE", 2, "CIFGauge", 6, 55, 32, 5, White, picture: @"interface\\animal\\am_hgp.ddj")
        .Add("GDR_COSSTAT_ICON", 3, "CIFStatic", 6, 6, 32, 32, White)
        .Add("GDR_COSSTAT_SLOT_WND", 4, "CIFStatic", 0, 0, 44, 56, White)
        .Add("GDR_COSSTAT_SELECT", 5, "CIFStatic", -11, -9, 65, 75, White).ToString();

    /// <summary>
    /// The health gauge sits 2 inside the caution picture on each side (41 against 39, 106 wide
    /// against 110), so the two must be moved together.
    /// </summary>
    static string Fighter() => new Section("Create")
        .Add("GDR_PET_MINI_TXT_NAME", 1, "CIFStatic", 40, 3, 66, 14, White)
        .Add("GDR_PET_MINI_TXT_LEVEL", 2, "CIFStatic", 110, 3, 38, 14, Tan, across: 2)
        .Add("GDR_PET_MINI_EFFECT_HP", 3, "CIFStatic", 39, 18, 110, 9, White, picture: @"interface\\animal\\am_caution.ddj")
        .Add("GDR_PET_MINI_GAUGE_HP", 4, "CIFGauge", 41, 20, 106, 5, White, picture: @"interface\\animal\\am_hp.ddj")
        .Add("GDR_PET_MINI_GAUGE_HGP", 5, "CIFGauge", 41, 30, 106, 5, White, picture: @"interface\\animal\\am_hgp.ddj")
        .Add("GDR_PET_MINI_PICTURE", 6, "CIFStatic", 4, 4, 32, 32, White, picture: @"interface\\playerminiinfo\\pmi_pet_face.ddj").ToString();

    static string Calculator()
    {
        const int left = 24, right = 106, width = 111;
        var text = new Section("Create")
            .Add("GDR_SPECIALTY_DEAL_ITEM_NAME", 1, "CIFStatic", left, 44, 193, 20, Cream, across: 1);
        // The fourth text of each call is the kind of control, which decides the alignment and
        // whether a frame is drawn. The sums are plain statics; only the count can be typed.
        Field("STA_COUNT", "UIIT_STT_AMOUNT", "COUNT_EDIT", "CIFEdit", 72);
        Field("STA_TRADEGRADE", "UIIT_STT_TRADE_SCALE", "TRADEGRADE_COMBOBOX", "CIFComboBox", 100);
        Field("STA_BUYSUM", "UIIT_STT_TRADE_COST", "BUYSUM", "CIFStatic", 134);
        Field("STA_PROFITSUM", "UIIT_STT_TRADE_PROFIT", "PROFITSUM", "CIFStatic", 162);
        Field("STA_SELLSUM", "UIIT_STT_TRADE_BRINGS", "SELLSUM", "CIFStatic", 190);
        return text
            .Add("GDR_SPECIALTY_DEAL_BTN_OK", 2, "CIFButton", 82, 240, 76, 24, Cream, key: "UIIT_CTL_CONFIRM", across: 1, picture: Narrow)
            .Add("GDR_SPECIALTY_DEAL_BG", 3, "CIFNormalTile", 16, 40, 209, 244, White, picture: Ground).ToString();

        // The row's y also serves as the control number: the label takes y, the value y + 1 and
        // the frame y + 2. The count at 72 uses 72 to 74 and the next row starts at 100. Rows less
        // than 3 apart would share numbers, as would a y of 3 or less with the fixed controls.
        void Field(string label, string key, string name, string kind, int y)
        {
            text.Add("GDR_SPECIALTY_DEAL_" + label, y, "CIFStatic", left, y, right - left, 20, White, key: key)
                .Add("GDR_SPECIALTY_DEAL_" + name, y + 1, kind, right + 5, y, width - 10, kind == "CIFComboBox" ? 22 : 20, Cream, across: kind == "CIFStatic" ? 2 : 0);
            // Only what one can type in looks like a field.
            if (kind == "CIFEdit")
                text.Add($"GDR_SPECIALTY_DEAL_{name}_FRAME", y + 2, "CIFFrame", right, y - 1, width, 22, White, picture: Square);
        }
    }

    static string Prices()
    {
        // The rows are 22 high on a pitch of 24, and PriceRow draws its bar 368 by 22 to fill one.
        // Change the pitch or the row width here and that bar must follow.
        const int rows = 11, pitch = 24, top = 74;
        var centres = new Section("Create")
            .Add("GDR_TRADEINFO_STORE_LABEL", 1, "CIFStatic", 24, 48, 180, 20, Tan, key: "UIIT_STT_TRADE_CENTRES")
            .Add("GDR_TRADEINFO_STORE_NAME_SCROLL", 2, "CIFVerticalScroll", 200, top, 16, rows * pitch, White)
            .Add("GDR_TRADEINFO_UPDATE_BTN", 4, "CIFButton", 488, 346, 106, 24, Cream, key: "UIIT_CTL_TRADE_ASK_PRICES", across: 1, picture: Wide);
        var list = new Section("SlotList");
        for (var i = 0; i < rows; i++)
        {
            // Towns take the numbers 21 to 31 and price rows 51 to 61. More than 30 rows would
            // make the two ranges meet.
            centres.Add($"GDR_TRADEINFO_STORE_{i}", 21 + i, "CIFStatic", 24, top + i * pitch, 172, pitch - 2, White);
            list.Add($"GDR_TRADEINFO_ROW_{i}", 51 + i, "CIFStatic", 226, top + i * pitch, 368, pitch - 2, White);
        }
        // This bar belongs to the second section yet takes number 3, which the first leaves free,
        // so numbers stay unique across both.
        list.Add("GDR_TRADEINFO_QUOTATION_SCROLL", 3, "CIFVerticalScroll", 598, top, 16, rows * pitch, White);
        centres.Add("GDR_TRADEINFO_BG", 5, "CIFNormalTile", 16, 40, 606, 334, White, picture: Ground);
        return centres + "\n" + list;
    }

    /// <summary>
    /// The columns end at 158, 302 and 360, with gaps of 4 between them, inside the bar's 368.
    /// </summary>
    static string PriceRow() => new Section("Create")
        .Add("GDR_TRADEINFO_SLOT_SPECIALTY_NAME", 1, "CIFStatic", 8, 1, 150, 20, Cream)
        .Add("GDR_TRADEINFO_SLOT_STORE_NAME_SELL", 2, "CIFStatic", 162, 1, 140, 20, Cream)
        .Add("GDR_TRADEINFO_SLOT_STORE_CONDITION", 3, "CIFStatic", 306, 1, 54, 20, Cream, across: 2)
        .Add("GDR_TRADEINFO_SLOT_BAR", 4, "CIFBarWnd", 0, 0, 368, 22, White, picture: @"interface\\ifcommon\\com_bar01_").ToString();
}
