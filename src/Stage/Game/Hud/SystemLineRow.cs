/*
 * Shows one message with its category tag, cut to the number of wrapped rows it is granted.
 * SystemMessages first calls Set, then asks Wanted how many rows the text needs, shares out the
 * room and ends with Show or Hide. Sizes come in as HUD units and are multiplied by the scale for
 * layout, while Pitch divides by it to get back.
 */
using ZyrMobile.Stage.UI;
using Compact = ZyrMobile.Data.SystemPanelRules.CompactLayout;

namespace ZyrMobile.Stage.Game;

/// <summary>One of the newest system messages: its text with a tag for its category at the right end. Sizes are HUD units.</summary>
sealed class SystemLineRow
{
    // The lower part of the last row's letters.
    const float Descent = 0.4f;

    /// <summary>
    /// Shared by all rows: each Measure replaces the last result, so read it before measuring
    /// again.
    /// </summary>
    static readonly TextGenerator measurer = new(256);

    /// <summary>
    /// Must be above 0, as Pitch and Show divide by it; SystemMessages passes at least 0.01.
    /// </summary>
    readonly float scale;
    readonly UiRect root, box;
    readonly SpritePicture tag;
    readonly PcText tagText, text;

    public SystemLineRow(UiRect parent, float scale, Action tapped)
    {
        this.scale = scale;
        root = ZyrUi.Rect(parent, "Row");
        root.Owner.Add<Picture>(static clear => clear.Color = default);
        root.Owner.Add<ControlTap>().Tapped = tapped;

        var tagRect = ZyrUi.Rect(root, "Tag");
        (tagRect.AnchorMin, tagRect.AnchorMax, tagRect.Pivot) = (Vector2.One, Vector2.One, new(1, 0.5f));
        (tagRect.AnchoredPosition, tagRect.SizeDelta) = (Snap(0, -Compact.RowHeight / 2), Snap(Compact.TagWidth, Compact.TagHeight));
        (tag, tagText) = SystemPanel.MakeTag(tagRect, (int)MathF.Round(Compact.TagFont * scale), (int)MathF.Round(Compact.TagFontMin * scale));

        box = ZyrUi.Rect(root, "Text");
        text = PcLayoutBuilder.Caption(box, "", (int)MathF.Round(Compact.TextFont * scale), Alignment.UpperRight, Vector4.One);
        (text.Wrap, text.CutsHeight, text.RichText) = (true, true, false);
        ChatPanel.AddOutline(text);
        Hide();
    }

    /// <summary>Distance of wrapped rows.</summary>
    public float Pitch
    {
        get
        {
            // The line break forces two rows at a width that leaves room for both letters, and the
            // distance of their tops is the pitch.
            Measure("A\nA", 1000);
            return measurer.LineCount > 1 ? (measurer.Line(0).Top - measurer.Line(1).Top) / scale : Compact.RowHeight;
        }
    }

    public void Set(in SystemLine line, string tagged)
    {
        (text.Text, text.Color) = (line.Text, HudKit.Argb(line.Argb));
        (tagText.Text, tag.Color) = (tagged, HudKit.Argb(SystemPanelRules.TagColor(line.Category)));
    }

    /// <summary>Rows that the text wraps into.</summary>
    public int Wanted(float blockWidth)
    {
        // Measures the text that Set stored, so Set has to come first; an empty text still counts
        // as one row.
        Measure(text.Text, TextRoom(blockWidth));
        return Math.Max(1, measurer.LineCount);
    }

    /// <summary>Shows so many of its rows; a tap opens the panel with all.</summary>
    public void Show(float blockWidth, int rows, float pitch, float bottom)
    {
        root.Hang(new(1, 0), Snap(0, bottom), Snap(Compact.HitWidth(text.PreferredWidth / scale, blockWidth), Compact.EntryHeight(rows, pitch)));
        var line = Compact.Pitch(pitch) * scale;
        // The box starts left of the tag, and half the difference between line and row height
        // centres the first line on the tag: a line of 20 pixels in a row of 16 moves it up by 2.
        box.Hang(Vector2.One, new(MathF.Round(-(Compact.TagWidth + Compact.TagGap) * scale), MathF.Round((line - Compact.RowHeight * scale) / 2)),
            new(TextRoom(blockWidth), MathF.Round(line * (rows + Descent))));
        root.Owner.ActiveSelf = true;
    }

    public void Hide() => root.Owner.ActiveSelf = false;

    /// <summary>
    /// Wanted and Show both take the width from here, so that the text wraps into the rows that
    /// were counted.
    /// </summary>
    float TextRoom(float blockWidth) => Math.Max(1, MathF.Round(Compact.TextRoom(blockWidth) * scale));

    /// <summary>
    /// Cutting is off because the rectangle has no height; the count must include rows that will
    /// not be shown.
    /// </summary>
    void Measure(string measured, float width) =>
        measurer.Layout(measured, text.Style with { Alignment = Alignment.UpperLeft, CutsHeight = false }, new(0, 0, width, 0));

    Vector2 Snap(float x, float y) => HudKit.Snap(new Vector2(x, y) * scale);
}
