/*
 * Writes the layout text of the window about a pet or vehicle, one string for each page, for the
 * ground behind them and for a row with a time. Each method starts a Section, adds controls with
 * their name, id, kind and rectangle, and turns it into text at the end. The pages count their
 * places from the same corner as the ground, which spans 16 to 339 across and 40 to 374 down, so
 * their wells have to stay within it. Ids start again in each section.
 */
namespace ZyrMobile.Practice.Layouts;

// The window about a pet or vehicle: what all pages share, and each page.
static partial class CaravanLayout
{
    /// <summary>
    /// The beginning of a path, completed where it is used. The string is verbatim, so both
    /// backslashes of each pair reach the layout text.
    /// </summary>
    const string Bars = @"interface\\ifcommon\\com_";

    static string PetFrame() => new Section("Create").Add("GDR_COS_GROUND", 1, "CIFNormalTile", 16, 40, 323, 334, White, picture: Ground).ToString();

    static string PetInfo()
    {
        const string info = "GDR_COS_INFO_";
        // Two columns of values, 32 to 171 and 184 to 323. The button for the name and the time
        // end at 323 too, which keeps the right edge straight.
        const int left = 32, right = 184, width = 139;

        var text = new Section("COSInfoWnd")
            .Add(info + "NAME", 1, "CIFStatic", left, 76, 200, 16, White)
            .Add(info + "NAME_BTN", 2, "CIFButton", 247, 72, 76, 24, Cream, key: "UIIT_CTL_COS_NAME", across: 1, picture: Narrow)
            .Add(info + "TIME_STA", 3, "CIFStatic", left, 98, 100, 16, Tan, key: "UIIT_STT_COSNEWUI_RENTTIME")
            .Add(info + "TIME", 4, "CIFStatic", 138, 98, 185, 16, Cream, across: 2)
            .Add(info + "TIME_WND", 5, "CIFStatic", left, 98, 291, 16, White)
            .Add(info + "NONE", 6, "CIFStatic", 24, 264, 307, 16, Tan, key: "UIIT_STT_COS_NO_FIGHTER", across: 1);
        // Each bar takes four ids from the one given, here 10 to 13, so the tens leave room
        // between them.
        Bar("HP", "UIIT_STT_COS_HEALTH", 108, 10, @"interface\\playerinfo\\pi_gauge_hp.ddj");
        Bar("HGP", "UIIT_STT_COS_HUNGER", 134, 20, Bars + "green_grad_gage.ddj");
        Bar("EXP", "UIIT_STT_EXP", 160, 30, Bars + "orange_grad_gage.ddj");
        // Each value takes two ids, hence the even numbers from 40 to 52. Rows are 38 pixels
        // apart, and the line NONE, at 264 to 280, fits between the rows at 246 and 284.
        Value("LEVEL", "UIIT_STT_LEVEL", left, 208, 40);
        Value("PHYATT", "UIIT_STT_PHY_ATTACK", left, 246, 42);
        Value("MAGATT", "UIIT_STT_MAG_ATTACK", right, 246, 44);
        Value("PHYDEF", "UIIT_STT_PHY_DEFENSE", left, 284, 46);
        Value("MAGDEF", "UIIT_STT_MAG_DEFENSE", right, 284, 48);
        Value("HIT", "UIIT_STT_HIT_RATIO", left, 322, 50);
        Value("PARRY", "UIIT_STT_PARRY_RATIO", right, 322, 52);
        return text.Add(info + "WELL", 7, "CIFFrame", 20, 190, 315, 178, White, picture: Well).ToString();

        // The result of Add is dropped here, so this relies on Add changing text itself. The gauge
        // lies 2 pixels inside its frame on every side: 206 by 14 within 210 by 18.
        void Bar(string name, string key, int y, int id, string picture) => text
            .Add(info + name + "_STA", id, "CIFStatic", left, y, 80, 18, Tan, key: key)
            .Add(info + name + "_PERCENT", id + 1, "CIFStatic", 115, y, 208, 18, White, across: 1)
            .Add(info + name + "_GAUGE", id + 2, "CIFGauge", 116, y + 2, 206, 14, White, picture: picture)
            .Add($"{info}STAT_{name}_WND", id + 3, "CIFFrame", 114, y, 210, 18, White, picture: Square);

        // The label starts at x and the number 80 pixels further, which leaves it 139 - 80 = 59
        // pixels up to the column's end.
        void Value(string name, string key, int x, int y, int id) => text
            .Add(info + name + "_STA", id, "CIFStatic", x, y, 90, 18, Tan, key: key)
            .Add(info + name + "_DATA", id + 1, "CIFStatic", x + 80, y, width - 80, 18, White, across: 2);
    }

    static string Load()
    {
        // The grid of 28 places covers 252 by 144 pixels from 53, 102, and so ends inside the
        // frame that is added last. A change of columns, rows or pitch resizes GDR_COS_INV_LAT as
        // well, but not the frame.
        const int columns = 7, rows = 4, pitch = 36, left = 53, top = 102, firstGround = 1000;

        var text = new Section("COSInventoryWnd")
            .Add("GDR_COS_INV_NAME", 1, "CIFStatic", 24, 76, 200, 18, Tan)
            .Add("GDR_COS_INV_SPIN_PAGE", 2, "CIFSpinButtonCtrl", 276, 77, 54, 16, Cream, across: 1)
            .Add("GDR_COS_INV_LAT", 3, "CIFStatic", left, top, columns * pitch, rows * pitch, White)
            .Add("GGDR_COS_INVENTORY", 4, "CIFStatic", 20, 250, 315, 118, White);
        // Fills row by row: i = 9 is column 2 of row 1, at 125, 138, with id 1009. Places are 32
        // wide at a pitch of 36, so 4 pixels stay free between them. Ids from 1000 up keep clear
        // of the page's other controls.
        for (var i = 0; i < columns * rows; i++)
            text.Add($"GDR_COS_INV_GROUND_{i}", firstGround + i, "CIFStatic", left + i % columns * pitch, top + i / columns * pitch, 32, 32, White, picture: @"interface\\inventory\\slot.ddj");
        return text.Add("GDR_COS_INV_FRAME", 5, "CIFFrame", 20, 96, 315, 152, White, picture: Well).ToString();
    }

    /// <summary>
    /// The page with the choices of what a pet gathers. The well ends at 318, and the two buttons
    /// stand below it at 328.
    /// </summary>
    static string PetSetup()
    {
        const string setup = "GDR_COS_SETUP_";
        const int left = 36, pitch = 24;

        var text = new Section("COSSetupWnd")
            .Add(setup + "ONOFF_STA", 1, "CIFStatic", left, 84, 280, 16, Tan, key: "UIIT_STT_COS_GATHERS")
            .Add(setup + "ONOFF_RADIOBTN", 2, "CIFStatic", left, 108, 280, 16, White)
            .Add(setup + "SCOPE_STA", 3, "CIFStatic", left, 144, 280, 16, Tan, key: "UIIT_STT_COS_GATHERS_WHOSE")
            .Add(setup + "SCOPE_RADIOBTN", 4, "CIFStatic", left, 168, 280, 16, White)
            .Add(setup + "TARGET_STA", 5, "CIFStatic", left, 204, 280, 16, Tan, key: "UIIT_STT_COS_GATHERS_WHAT");
        // Names count from 1 but ids from 10 and 20: REST, the third, has the box
        // TARGET_CHECKBOX_3 with id 12 and the text TARGET_3 with id 22, both at 228 + 48 = 276.
        // The kind also ends the text's key, so a new kind needs a word under that key, and a
        // fourth row would end at 316, just above the well's edge.
        foreach (var (i, kind) in new[] { "GOLD", "EQUIPMENT", "REST" }.Index())
            text.Add($"{setup}TARGET_CHECKBOX_{i + 1}", 10 + i, "CIFCheckBox", left, 228 + i * pitch, 16, 16, White)
                .Add($"{setup}TARGET_{i + 1}", 20 + i, "CIFStatic", left + 22, 228 + i * pitch, 200, 16, White, key: "UIIT_STT_COS_GATHERS_" + kind);
        return text
            .Add(setup + "OK_BTN", 6, "CIFButton", 98, 328, 76, 24, Cream, key: "UIIT_CTL_CONFIRM", across: 1, picture: Narrow)
            .Add(setup + "CANCEL_BTN", 7, "CIFButton", 182, 328, 76, 24, Cream, key: "UIIT_CTL_CANCEL", across: 1, picture: Narrow)
            .Add(setup + "WELL", 8, "CIFFrame", 20, 74, 315, 244, White, picture: Well).ToString();
    }

    /// <summary>
    /// One row by itself, so its places count from the row's own corner. The bar covers the whole
    /// 303 by 32, and texts 18 high at 7 leave 7 pixels above and below.
    /// </summary>
    static string TimedRow() => new Section("Create")
        .Add("GDR_COS_SLOT_NAME", 2, "CIFStatic", 10, 7, 110, 18, Tan)
        .Add("GDR_COS_SLOT_TIME", 3, "CIFStatic", 120, 7, 172, 18, Cream, across: 2)
        .Add("GDR_COS_SLOT_BAR", 4, "CIFFrame", 0, 0, 303, 32, White, picture: Square).ToString();
}
