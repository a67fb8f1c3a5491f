using ZyrMobile.Formats;

namespace ZyrMobile.Stage.UI;

// Windows and controls that no layout file describes.
public static partial class PcLayoutBuilder
{
    /// <summary>Desktop pixels along each side of a close button's touch area.</summary>
    public const int CloseTouchSize = 36;

    public const int MaxGridCells = 1024;

    internal const string CheckPicture = @"interface\ifcommon\com_checkbutton_off.ddj";

    internal const string ClosePicture = @"interface\ifcommon\com_windowclose.ddj";
    const int ListRowHeight = 23, ScrollBarWidth = 16, CheckSide = 16;
    const int CloseSide = 16, CloseFromRight = 26, CloseY = 10;
    const int DragX = 10, DragInset = 21, DragHeight = 34;
    const float LeastScale = 0.01f;

    /// <summary>A framed window with the controls "Title", "Drag" and "Close"; its owner places it and closes it.</summary>
    /// <param name="frameDdj">The common path of the frame's pictures.</param>
    public static PcWindow MainFrame(UiRect parent, string name, string? frameDdj, float width, float height, string? title, float scale)
    {
        var root = Place(parent, name, 0, 0, width, height, scale);
        // What lies behind the window must not feel touches on it.
        root.Owner.Add<Picture>(static clear => clear.Color = default);
        if (!string.IsNullOrEmpty(frameDdj))
            Frame8(root, frameDdj, scale);
        var window = new PcWindow { Root = root, Scale = scale };
        AddTitleStrip(window, title, width);
        return window;
    }

    /// <summary>Adds the title, the strip to drag by and the close button of a framed window.</summary>
    internal static Button AddTitleStrip(PcWindow window, string? title, float width)
    {
        var (root, scale) = (window.Root, window.Scale);
        window.Controls["Title"] = FrameTitle(root, title, width, scale).Rect.ParentRect!;
        var drag = window.Controls["Drag"] = Place(root, "Drag", DragX, 0, width - DragInset, DragHeight, scale);
        drag.Owner.Add<Picture>(static clear => clear.Color = default);
        drag.Owner.Add<PcDragArea>().Window = root;

        var close = window.Controls["Close"] = Place(root, "Close", width - CloseFromRight, CloseY, CloseSide, CloseSide, scale);
        var picture = close.Owner.Add<SpritePicture>();
        var button = close.Owner.Add<Button>(button => button.Target = picture);
        ShowStates(button, ClosePicture);
        CloseTouch(close, scale);
        return button;
    }

    /// <summary>Makes a small close button easier to hit, as far as its window reaches.</summary>
    /// <param name="left">How far the area may reach beyond the button, in desktop pixels.</param>
    public static UiRect? CloseTouch(UiRect? close, float scale, float left = float.PositiveInfinity, float down = float.PositiveInfinity)
    {
        const string Name = "Touch";
        if (close == null)
            return null;
        foreach (var child in close.Owner.Children)
            if (child.Name == Name)
                return (UiRect)child.Transform;

        scale = Math.Max(scale, LeastScale);
        var grow = Vector2.Max(new Vector2(CloseTouchSize * scale) - close.Size, Vector2.Zero) / 2;
        var min = Vector2.Min(grow, new Vector2(Math.Max(left, 0), Math.Max(down, 0)) * scale);
        var max = grow;
        if (close.ParentRect is { } parent)
        {
            Area room = parent.Area, button = close.AreaIn(parent);
            var units = Vector2.Max(new(close.LocalScale.X, close.LocalScale.Y), new(LeastScale));
            min = Vector2.Min(min, Vector2.Max(button.Min - room.Min, Vector2.Zero) / units);
            max = Vector2.Min(max, Vector2.Max(room.Max - button.Max, Vector2.Zero) / units);
        }
        var touch = ZyrUi.Rect(close, Name);
        touch.Fill(new(-min.X, -min.Y, -max.X, -max.Y));
        touch.Owner.Index = 0;
        touch.Owner.Add<Picture>(static clear => clear.Color = default);
        return touch;
    }

    /// <summary>Draws the content of a framed window below its title, above all other parts of the frame.</summary>
    public static void OverFrame(PcWindow? frame, UiRect? content)
    {
        if (frame is not { Root: { } root } || content == null || content.Parent != root)
            return;
        var title = frame.Find("Title");
        while (title != null && title.Parent != root)
            title = title.ParentRect;
        var (from, to) = (content.Owner.Index, title?.Owner.Index ?? int.MaxValue);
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

    public static PcScrollBar AddScrollBar(UiRect parent, InterfaceRegistry? registry, string name, float x, float y, float length, float scale) =>
        PcScrollBar.CreateVertical(Place(parent, name, x, y, ScrollBarWidth, Math.Max(length, 0), scale), OwnSection(registry, "ifverticalscroll.txt"), scale)!;

    /// <param name="offDdj">The empty box; left out, the usual one.</param>
    public static PcCheck AddCheck(UiRect parent, InterfaceRegistry? registry, string name, float x, float y, float scale, string? offDdj = null)
    {
        var off = offDdj ?? CheckPicture;
        var texture = ZyrUiTextures.Get(off);
        var rect = Place(parent, name, x, y, texture?.Width ?? CheckSide, texture?.Height ?? CheckSide, scale);
        return PcCheck.Create(rect, off, OnPicture(registry, off), scale)!;
    }

    /// <summary>Cells in rows, from the top left.</summary>
    /// <param name="pitchX">From one cell's left edge to the next one's.</param>
    public static UiRect[] Grid(UiRect parent, string name, float x, float y, int columns, int rows, float cellW, float cellH, float pitchX, float pitchY, float scale)
    {
        columns = Math.Clamp(columns, 0, MaxGridCells);
        var cells = new UiRect[Math.Min(Math.Clamp(rows, 0, MaxGridCells) * columns, MaxGridCells)];
        for (var i = 0; i < cells.Length; i++)
            cells[i] = Place(parent, $"{name} {i}", x + i % columns * pitchX, y + i / columns * pitchY, cellW, cellH, scale);
        return cells;
    }
}
