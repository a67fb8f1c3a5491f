/*
 * Builds the buying page: a text field, a colour palette if colours are sold, and the Test and
 * Purchase buttons. A tap on the palette goes through ColorCells to ChooseColor, which keeps the
 * colour in buyColor, where 0 means none. Both buttons first call TryTake, which reads the field
 * and reports what is missing. TryOn then changes only the player's own plate, while Purchase
 * builds a request and sends it at once or after a confirmation. BuildBuy has to run first, as it
 * sets the field and sellsColors, which the others read.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// The page on which titles and their colours are tried on and bought.
public sealed partial class ZyrTitleManagerWindow
{
    /// <summary>
    /// Cells of 9 at steps of 17 and 10 leave gaps of 8 across and 1 down.
    /// </summary>
    const int CellSide = 9, CellStepX = 17, CellStepY = 10, CellsX = 14, CellsY = 34, MostDescriptionLines = 16;
    const uint Opaque = 0xFF000000;

    static readonly Vector4 descriptionColor = new(239 / 255f, 218 / 255f, 164 / 255f, 1);

    PcEdit edit = null!;
    /// <summary>
    /// Made by BuildColors only, so this and colorPreview stay null where no colours are sold.
    /// ChooseColor may rely on them because only the palette calls it.
    /// </summary>
    PcText? colorLabel;
    Picture? colorPreview;
    uint buyColor;
    bool sellsColors;

    string NoColor => Context.Say("BRENX_UI_NEW_VUVE_BUY_CHOOSE_COLOR_TEXT", "Select a color");

    void BuildBuy(UiRect page)
    {
        var scale = Context.Scale;
        // Unlike the other settings read here, this one counts as on when it is missing.
        sellsColors = IsOn("TITLE_MANAGER_BUY_COLOR_ENABLE", missing: 1);
        BrenxTitleUi.Text(page, Context.Say("BRENX_UI_NEW_VUVE_BUY_TITLE_NAME_TEXT", "Title Name"), Alignment.MiddleCenter, 5, 22, 102, 18, Vector4.One, scale);
        BrenxTitleUi.Frame(page, "Edit square", Common + "com_blacksquare_", 108, 20, 248, 24, scale);
        BrenxTitleUi.Tile(page, "Edit tile", FieldTile, 112, 24, 240, 16, scale);
        edit = PcLayoutBuilder.AddEdit(page, "Edit", 112, 22, 240, 18, scale, VuveTitleProtocol.MaxBuyText);
        edit.Label.Alignment = Alignment.MiddleCenter;

        // With the palette, which ends at 52 + 158 = 210, one line at 218 is left for the text.
        // Without it the text takes the space from 60 to 244.
        var description = PcLayoutBuilder.AddTextList(page, "Description", 18, sellsColors ? 218 : 60, 320, sellsColors ? 18 : 184, scale, Alignment.UpperLeft);
        (description.DefaultColor, description.MaxLines) = (descriptionColor, MostDescriptionLines);
        description.AddLine(sellsColors
            ? Context.Say("BRENX_UI_NEW_VUVE_BUY_SHORT_DESCRIPTION_TEXT", "*Warning: Maximum allowed characters are 12 letters.")
            : Context.Say("BRENX_UI_NEW_VUVE_BUY_LONG_DESCRIPTION_TEXT", "*Warning: Maximum allowed characters are 12 letters.\nNo symbols allowed!"));
        // Over the description, which reaches below them.
        BrenxTitleUi.TextButton(page, "Purchase", ButtonDdj, 74, 248, 112, 24, Context.Say("BRENX_UI_NEW_VUVE_BUY_PURCHASE_BUTTON_TEXT", "Purchase"), scale, Purchase);
        BrenxTitleUi.TextButton(page, "Test", ButtonDdj, 194, 248, 112, 24, Context.Say("BRENX_UI_NEW_VUVE_BUY_TEST_BUTTON_TEXT", "Test"), scale, TryOn);
        if (sellsColors)
            BuildColors(BrenxTitleUi.Frame(page, "Color box", Vuve + "com_blacksquare_", 36, 52, 308, 158, scale), scale);
    }

    void BuildColors(UiRect box, float scale)
    {
        BrenxTitleUi.Tile(box, "Tile", Vuve + "com_bg_tile_color_box.ddj", 4, 4, 300, 150, scale);
        colorLabel = BrenxTitleUi.Text(box, NoColor, Alignment.MiddleLeft, 32, 10, 180, 20, Vector4.One, scale);
        colorPreview = BrenxTitleUi.Picture(box, "Chosen", null, 14, 14, 11, 11, scale);
        // A tap on the preview takes the chosen colour back.
        BrenxTitleUi.Touch(box, "Chosen touch", 14, 14, 11, 11, scale, () => ChooseColor(0));
        var colors = VuveTitleProtocol.BuyColors;
        for (var row = 0; row < colors.Count; row++)
            for (var column = 0; column < colors[row].Count; column++)
                ShowColor(BrenxTitleUi.Picture(box, "Cell", null, CellsX + CellStepX * column, CellsY + CellStepY * row, CellSide, CellSide, scale), colors[row][column]);
        // One place feels all of them, also between the small cells.
        var cells = PcLayoutBuilder.Place(box, "Cells", CellsX, CellsY, CellStepX * colors[0].Count, CellStepY * colors.Count, scale);
        // The default colour is fully transparent, so the cells beneath stay visible.
        cells.Owner.Add<Picture>(static clear => clear.Color = default);
        cells.Owner.Add<ColorCells>(touched => touched.Chosen = ChooseColor);
    }

    // Where the game lacks the picture, the plain colour does as well.
    static void ShowColor(Picture cell, uint rgb)
    {
        BrenxTitleUi.SetPicture(cell, VuveTitleProtocol.ColorPicture(rgb));
        if (cell.Texture == null)
            (cell.Color, cell.IsEnabled) = (ZyrUi.Argb(rgb | Opaque), true);
    }

    /// <param name="rgb">0 for none.</param>
    void ChooseColor(uint rgb)
    {
        // The label shows six hex digits with leading zeros, so 0x00FF80 reads "#00ff80", written
        // in that same colour.
        buyColor = rgb;
        // Hidden first, so that choosing none leaves the preview empty; ShowColor runs for a real
        // colour only.
        colorPreview!.IsEnabled = false;
        if (rgb != 0)
            ShowColor(colorPreview, rgb);
        (colorLabel!.Text, colorLabel.Color) = rgb == 0 ? (NoColor, Vector4.One) : ($"#{rgb:x6}", ZyrUi.Argb(rgb | Opaque));
    }

    /// <summary>False, and the player is told, when something is missing.</summary>
    bool TryTake(out string text)
    {
        // Spaces alone count as no title, since the text is trimmed before it is checked.
        text = edit.Text.Trim();
        var error = VuveTitleProtocol.BuyError(text, buyColor, sellsColors, IsOn("TITLE_MANAGER_BUY_ALLOW_SOLO_COLOR_PURCHASE"), IsOn("TITLE_MANAGER_BUY_ALLOW_SOLO_TITLE_PURCHASE"));
        // The error is itself the key of the message. Its fallback text is about the title for
        // TitleMissing and about the colour for any other key.
        if (error != null)
            titles.SystemBox(Context.Say(error, error == VuveTitleProtocol.TitleMissing ? "Please enter a title name." : "Please select a color."));
        return error == null;
    }

    void TryOn()
    {
        // The try-on needs a real colour, so none becomes DefaultColor. Purchase passes buyColor
        // on as it is, 0 included.
        if (TryTake(out var text))
            titles.TestOnMe(text, buyColor == 0 ? VuveTitleProtocol.DefaultColor : buyColor);
    }

    void Purchase()
    {
        // Where titles and colours are sold alone, nothing at all is missing.
        if (!TryTake(out var text) || text == "" && buyColor == 0)
            return;
        // What the player agrees to is what he saw, whatever he types meanwhile.
        var request = VuveTitleProtocol.BuyRequest(text, buyColor);
        // BuyRequest gives null for a text that it can't put into a packet, so the player is told
        // before any question is asked.
        if (request == null)
            titles.SystemBox(Context.Say(null, "The server can't write this title."));
        else if (titles.Book.BuyNoConfirm)
            titles.SendRequest(request);
        else
            titles.AskBuy(() => titles.SendRequest(request));
    }

    /// <summary>
    /// Turns the place of a tap into a colour by proportion, so it works at any scale. A tap in a
    /// gap counts for the cell to the left of it or above it.
    /// </summary>
    sealed class ColorCells : Component, ITap
    {
        /// <summary>
        /// Has to be set right after the component is added, as Tap calls it without a check.
        /// </summary>
        public Action<uint> Chosen { get; set; } = null!;

        public void Tap(PointerEvent e)
        {
            var rect = (UiRect)Transform;
            var (point, area) = (rect.ToLocal(e.Position), rect.Area);
            var colors = VuveTitleProtocol.BuyColors;
            // Local Y grows upwards, so the distance is taken from the top. With 4 rows, a tap at
            // 0.6 of the height gives 2.4, thus row 2; one on the bottom edge gives 4 and is
            // clamped to 3. Columns work the same from the left.
            var row = colors[Math.Clamp((int)((area.Top - point.Y) / area.Height * colors.Count), 0, colors.Count - 1)];
            Chosen(row[Math.Clamp((int)((point.X - area.Left) / area.Width * row.Count), 0, row.Count - 1)]);
        }
    }
}
