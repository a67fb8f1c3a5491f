namespace ZyrMobile.Stage.UI;

// The upper edge of windows: title, the strip to drag by, and the close button. In desktop pixels.
public static partial class PcLayoutBuilder
{
    /// <summary>Where titles stand and by how much they are narrower than their frame.</summary>
    public const int MainTitleX = 10, MainTitleY = 12, MainTitleInset = 21, SubTitleX = 10, SubTitleY = 7, SubTitleInset = 20, TitleBoxHeight = 12;

    // From the window's right and upper edge.
    const int CloseSide = 16, CloseFromRight = 26, CloseY = 10;
    const int DragX = 10, DragInset = 21, DragHeight = 34;

    /// <summary>Desktop pixels along each side of a close button's touch area.</summary>
    public const int CloseTouchSize = 36;

    internal const string ClosePicture = @"interface\ifcommon\com_windowclose.ddj";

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

        var button = AddClose(root, width, scale);
        window.Controls["Close"] = (UiRect)button.Transform;
        return button;
    }

    /// <summary>Adds a frame's close button.</summary>
    internal static Button AddClose(UiRect frame, float width, float scale)
    {
        var close = Place(frame, "Close", width - CloseFromRight, CloseY, CloseSide, CloseSide, scale);
        var picture = close.Owner.Add<SpritePicture>();
        var button = close.Owner.Add<Button>(button => button.Target = picture);
        ShowStates(button, ClosePicture);
        CloseTouch(close, scale);
        return button;
    }

    /// <summary>The strip to drag a window by; one is laid behind the controls where the layout has none.</summary>
    internal static PcDragArea DragStrip(PcWindow window)
    {
        if (window.Find("Drag")?.Owner.Get<PcDragArea>() is { } known)
            return known;
        var strip = ZyrUi.Rect(window.Root, "Drag");
        var height = MathF.Round(Math.Min(DragHeight * window.Scale, window.Root.Size.Y));
        ZyrUi.Anchor(strip, new(0, 1), new(1, 1), new(0, -height), default);
        strip.Owner.Index = 0;
        strip.Owner.Add<Picture>(static clear => clear.Color = default);
        return strip.Owner.Add<PcDragArea>(area => area.Window = window.Root);
    }

    /// <summary>Makes a small close button easier to hit, as far as its window reaches. A second call sets other limits.</summary>
    /// <param name="left">How far the area may reach beyond the button, in desktop pixels.</param>
    public static UiRect? CloseTouch(UiRect? close, float scale, float left = float.PositiveInfinity, float down = float.PositiveInfinity)
    {
        const string Name = "Touch";
        if (close == null)
            return null;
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
        if (close.Owner.Find(Name)?.Transform is not UiRect touch)
        {
            touch = ZyrUi.Rect(close, Name);
            touch.Owner.Index = 0;
            touch.Owner.Add<Picture>(static clear => clear.Color = default);
        }
        touch.Fill(new(-min.X, -min.Y, -max.X, -max.Y));
        return touch;
    }

    /// <summary>The title of a framed window.</summary>
    public static PcText FrameTitle(UiRect parent, string? title, float width, float scale) =>
        AddText(parent, title, MainTitleX, MainTitleY, width - MainTitleInset, TitleBoxHeight, Alignment.UpperCenter, Vector4.One, scale, "Title");

    /// <summary>Places the title of a framed window anew after the window's width changed.</summary>
    public static void MoveFrameTitle(PcText? title, float width, float scale) =>
        Move(title?.Rect.ParentRect, MainTitleX, MainTitleY, width - MainTitleInset, TitleBoxHeight, scale);

    public static PcText SubFrameTitle(UiRect frame, string? title, float width, float scale) =>
        AddText(frame, title, SubTitleX, SubTitleY, width - SubTitleInset, TitleBoxHeight, Alignment.UpperCenter, Vector4.One, scale);

    public static void MoveSubFrameTitle(PcText? title, float width, float scale) =>
        Move(title?.Rect.ParentRect, SubTitleX, SubTitleY, width - SubTitleInset, TitleBoxHeight, scale);
}
