using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A banner in the middle of the screen that shows one line for a while; <see cref="NotifyWindow"/> says how long.</summary>
public sealed class NotifyBar : Component
{
    // Pixels of a frame whose pictures are missing.
    const int SideWidth = 40, EdgeHeight = 8;

    // Between two bars, with room for their frames. Those at the sides fade: half of each may lie over others.
    const int Gap = 15;

    HudKit kit = null!;
    NotifyWindow.Style style;
    Picture box = null!;
    GroupAlpha edges = null!;
    PcText text = null!;
    int leftMs;

    /// <summary>It came behind the loading picture, where nobody reads it: its time begins when that has gone.</summary>
    bool waits;

    public static NotifyBar Build(UiRect hud, HudKit kit, NotifyKind kind) => Build(hud, kit, NotifyWindow.StyleOf(kind), kind + " window");

    public static NotifyBar Build(UiRect hud, HudKit kit, NotifyWindow.Style style, string name)
    {
        var root = ZyrUi.Rect(hud, name);
        root.Hang(new(0.5f, 1), default, default);
        root.Owner.ActiveSelf = false;
        // Its frame has hard edges.
        root.Owner.Add<Canvas>().SnapsToPixels = true;
        var bar = root.Owner.Add<NotifyBar>();
        (bar.kit, bar.style) = (kit, style);
        bar.Fill(root);
        ScreenSpace.Of(hud).Claim(ScreenPlace.Notice, root, () => bar.box.Rect.Size + new Vector2(SideWidth, Gap) * kit.Scale);
        return bar;
    }

    /// <summary>Shows a line in place of the one that is there.</summary>
    public void Show(string? line)
    {
        line = Written(line);
        if (line == "" || Gone)
            return;
        text.Text = line;
        // A line that is wider than the screen is broken.
        var widest = ((UiRect)Transform).ParentRect!.Size.X - 2 * SideWidth * kit.Scale;
        text.Wrap = text.PreferredWidth > widest;
        box.Rect.SizeDelta = HudKit.Snap(new(Math.Min(text.PreferredWidth, widest), NotifyWindow.TextHeight(line) * kit.Scale));
        if (text.Wrap)
            box.Rect.SizeDelta = box.Rect.SizeDelta with { Y = text.PreferredHeight };
        ((UiRect)Transform).AnchoredPosition = HudKit.Snap(new(0, -style.Y * kit.Scale));
        leftMs = NotifyWindow.ShowMs;
        waits = ZyrLoadingScreen.Current != null;
        Owner.ActiveSelf = true;
        Owner.Index = int.MaxValue;
        SetAlpha(byte.MaxValue);
    }

    /// <summary>A line isn't true any more: it goes, unless another one has taken its place.</summary>
    public void TakeBack(string line)
    {
        if (Gone || text.Text != Written(line))
            return;
        leftMs = 0;
        Owner.ActiveSelf = false;
    }

    /// <param name="alpha">0 to 255.</param>
    public void SetAlpha(int alpha)
    {
        edges.Alpha = alpha / 255f;
        box.Color = new Vector4(style.Red, style.Green, style.Blue, NotifyWindow.BackgroundAlpha(alpha)) / 255;
    }

    protected override void Update()
    {
        waits &= ZyrLoadingScreen.Current != null;
        if (waits)
            return;
        leftMs = Math.Max(0, leftMs - Clock.DeltaMs);
        if (leftMs == 0)
            Owner.ActiveSelf = false;
        else if (leftMs <= NotifyWindow.FadeMs)
            SetAlpha(NotifyWindow.Alpha(leftMs));
    }

    /// <summary>Broken where the same text is broken among the system messages.</summary>
    static string Written(string? line)
    {
        var rows = string.Join('\n', UiText.TextListRows(line));
        return rows.Length > NotifyWindow.MaxTextLength ? rows[..NotifyWindow.MaxTextLength] : rows;
    }

    void Fill(UiRect root)
    {
        var place = ZyrUi.Rect(root, "Box");
        place.Hang(new(0.5f, 1), default, default);
        box = place.Owner.Add<Picture>(static box => box.TakesTouches = false);
        var frame = ZyrUi.Fill(ZyrUi.Rect(place, "Edges"));
        edges = frame.Owner.Add<GroupAlpha>(static edges => (edges.TakesTouches, edges.Interactable) = (false, false));

        var (side, edge, corner) = (Hard(style.Side), Hard(style.Edge), Hard(style.Corner));
        var sideWidth = (side?.Width ?? SideWidth) * kit.Scale;
        var edgeHeight = (edge?.Height ?? EdgeHeight) * kit.Scale;
        var (cornerWidth, cornerHeight) = ((corner?.Width ?? SideWidth) * kit.Scale, (corner?.Height ?? EdgeHeight) * kit.Scale);
        // Each picture also serves the other side, mirrored.
        Area flipX = new(1, 0, -1, 1), flipY = new(0, 1, 1, -1), flipBoth = new(1, 1, -1, -1);
        Piece("Left", side, new(0, 0), new(0, 1), new(-sideWidth, 0), new(0, 0), Area.One);
        Piece("Right", side, new(1, 0), new(1, 1), new(0, 0), new(sideWidth, 0), flipX);
        Piece("Top", edge, new(0, 1), new(1, 1), new(0, 0), new(0, edgeHeight), Area.One);
        Piece("Bottom", edge, new(0, 0), new(1, 0), new(0, -edgeHeight), new(0, 0), flipY);
        Piece("Upper left", corner, new(0, 1), new(0, 1), new(-cornerWidth, 0), new(0, cornerHeight), Area.One);
        Piece("Upper right", corner, new(1, 1), new(1, 1), new(0, 0), new(cornerWidth, cornerHeight), flipX);
        Piece("Lower right", corner, new(1, 0), new(1, 0), new(0, -cornerHeight), new(cornerWidth, 0), flipBoth);
        Piece("Lower left", corner, new(0, 0), new(0, 0), new(-cornerWidth, -cornerHeight), new(0, 0), flipY);

        text = PcLayoutBuilder.AddText(frame, "", 0, 0, 0, 0, Alignment.UpperCenter, Vector4.One, kit.Scale);
        ZyrUi.Fill(text.Rect.ParentRect!);
        (text.Size, text.Bold) = (ZyrUi.FontSize(UiText.FontPixels(0), kit.Scale), true);

        void Piece(string name, Texture? picture, Vector2 anchorMin, Vector2 anchorMax, Vector2 offsetMin, Vector2 offsetMax, Area part)
        {
            if (picture != null)
                ZyrUi.Anchor(ZyrUi.Rect(frame, name), anchorMin, anchorMax, offsetMin, offsetMax).Owner.Add<Picture>(piece =>
                    (piece.Texture, piece.Part, piece.TakesTouches) = (picture, part, false));
        }
    }

    static Texture? Hard(string path)
    {
        var picture = ZyrUiTextures.Get(path);
        picture?.Filter = GpuFilter.Point;
        return picture;
    }
}
