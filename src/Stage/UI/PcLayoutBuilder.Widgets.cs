/*
 * Makes single controls and grids from plain numbers in desktop pixels, for windows put together
 * in code. Nearly all of it goes through Place, which scales and rounds the edges, and then hands
 * the rectangle to the control's own class or adds the parts here. OverFrame differs: it only
 * changes the drawing order of content that already exists.
 */
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.UI;

// Windows and controls that no layout file describes.
public static partial class PcLayoutBuilder
{
    public const int MaxGridCells = 1024;

    internal const string CheckPicture = @"interface\ifcommon\com_checkbutton_off.ddj";
    const int ListRowHeight = 23, ScrollBarWidth = 16, CheckSide = 16;
    /// <summary>
    /// Floor for scales that are divided by, so that a scale of 0 doesn't give an infinite result.
    /// </summary>
    const float LeastScale = 0.01f;

    /// <summary>Draws the content of a framed window below its title, above all other parts of the frame.</summary>
    public static void OverFrame(PcWindow? frame, UiRect? content)
    {
        // Content deeper in the window is left alone, because an index only orders children of the
        // same parent.
        if (frame is not { Root: { } root } || content == null || content.Parent != root)
            return;
        var title = frame.Find("Title");
        // The title may lie inside another control; its ancestor directly under the root is what
        // content is ordered against.
        while (title != null && title.Parent != root)
            title = title.ParentRect;
        var (from, to) = (content.Owner.Index, title?.Owner.Index ?? int.MaxValue);
        // Moving content up from before the title shifts the title down by one. With content at 2
        // and title at 5 the target is 4; with content at 7 it is 5, which pushes the title to 6.
        content.Owner.Index = title != null && from < to ? to - 1 : to;
    }

    public static Button TextButton(UiRect parent, string label, float x, float y, float w, float h, float scale, Action? onClick)
    {
        var owner = Place(parent, "Button " + label, x, y, w, h, scale).Owner;
        var picture = owner.Add<SpritePicture>();
        var button = owner.Add<PcButton>(button => button.Target = picture);
        ZyrUi.ShowButton(button, picture, 1 / Math.Max(scale, LeastScale));
        AddText((UiRect)owner.Transform, label, 0, 0, w, h, Alignment.MiddleCenter, Vector4.One, scale);
        if (onClick != null)
            button.Clicked += onClick;
        return button;
    }

    /// <param name="limit">Most characters.</param>
    /// <param name="numeric">Takes digits only.</param>
    public static PcEdit AddEdit(UiRect parent, string name, float x, float y, float w, float h, float scale, int limit, bool numeric = false, bool password = false)
    {
        var edit = PcEdit.Create(Place(parent, name, x, y, w, h, scale), null, null, 0, Alignment.MiddleLeft, Vector4.One, scale)!;
        (edit.Limit, edit.Numeric, edit.Password) = (limit, numeric, password);
        return edit;
    }

    public static PcTextList AddTextList(UiRect parent, string name, float x, float y, float w, float h, float scale, Alignment align,
        int lineHeight = ListRowHeight, int fontIndex = 0) =>
        PcTextList.Create(Place(parent, name, x, y, w, h, scale), fontIndex, align, scale, lineHeight)!;

    /// <summary>
    /// A length below zero, as from a window too small for its bar, counts as zero.
    /// </summary>
    public static PcScrollBar AddScrollBar(UiRect parent, InterfaceRegistry? registry, string name, float x, float y, float length, float scale) =>
        PcScrollBar.CreateVertical(Place(parent, name, x, y, ScrollBarWidth, Math.Max(length, 0), scale), OwnSection(registry, "ifverticalscroll.txt"), scale)!;

    /// <param name="offDdj">The empty box; left out, the usual one.</param>
    public static PcCheck AddCheck(UiRect parent, InterfaceRegistry? registry, string name, float x, float y, float scale, string? offDdj = null)
    {
        var off = offDdj ?? CheckPicture;
        var texture = ZyrUiTextures.Get(off);
        // The box takes its picture's own size, or CheckSide when the game lacks the picture.
        var rect = Place(parent, name, x, y, texture?.Width ?? CheckSide, texture?.Height ?? CheckSide, scale);
        return PcCheck.Create(rect, off, OnPicture(registry, off), scale)!;
    }

    /// <summary>Cells in rows, from the top left.</summary>
    /// <param name="pitchX">From one cell's left edge to the next one's.</param>
    public static UiRect[] Grid(UiRect parent, string name, float x, float y, int columns, int rows, float cellW, float cellH, float pitchX, float pitchY, float scale)
    {
        // Limiting both factors first keeps their product at 1,048,576 or less, well inside an
        // int. A grid of 100 columns and 20 rows ends after 1024 cells; zero or negative counts
        // give an empty array, so nothing is divided by zero columns.
        columns = Math.Clamp(columns, 0, MaxGridCells);
        var cells = new UiRect[Math.Min(Math.Clamp(rows, 0, MaxGridCells) * columns, MaxGridCells)];
        for (var i = 0; i < cells.Length; i++)
            cells[i] = Place(parent, $"{name} {i}", x + i % columns * pitchX, y + i / columns * pitchY, cellW, cellH, scale);
        return cells;
    }
}
