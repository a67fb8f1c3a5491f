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

    // Longer lines are broken.
    const float WidestShare = 0.6f, WidestBesidePanel = 0.85f;

    // So narrow it finds room above a window.
    const float WidestAtWindows = 0.42f;

    // Narrower than that it isn't made to stand beside one: its lines would be as short as in a column.
    const float LeastBesideWindows = 0.2f;

    // Between two widths that are tried, in units.
    const float NarrowingStep = 8;

    const int JustComeMs = 1000;

    HudKit kit = null!;
    NotifyWindow.Style style;
    Picture box = null!;
    GroupAlpha edges = null!;
    PcText text = null!;
    int leftMs;
    float widest;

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
        Fit(Widest());
        Place();
        leftMs = NotifyWindow.ShowMs;
        Owner.ActiveSelf = true;
        ComeForward();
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

    /// <summary>The player leaves for elsewhere: a line that belongs here ends. One that has just come may tell why he goes.</summary>
    public void LeaveBehind()
    {
        if (leftMs > NotifyWindow.ShowMs - JustComeMs)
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
        // A window has opened since.
        if (Widest() is var now && now < widest)
            Fit(now);
        Place();
        leftMs = Math.Max(0, leftMs - Clock.DeltaMs);
        if (leftMs == 0 || leftMs <= NotifyWindow.FadeMs && IsOverWindow())
            Owner.ActiveSelf = false;
        else if (leftMs <= NotifyWindow.FadeMs)
            SetAlpha(NotifyWindow.Alpha(leftMs));
        if (IsBehindWindow())
            ComeForward();
    }

    /// <summary>Broken where the same text is broken among the system messages.</summary>
    static string Written(string? line)
    {
        var rows = string.Join('\n', UiText.TextListRows(line));
        return rows.Length > NotifyWindow.MaxTextLength ? rows[..NotifyWindow.MaxTextLength] : rows;
    }

    float Widest()
    {
        var hud = ((UiRect)Transform).ParentRect!;
        var hudWidth = hud.Size.X;
        var widest = hudWidth * (OpenWindows.All.Length > 0 ? WidestAtWindows : WidestShare);
        if (BesideWindows(hud) is var beside && beside >= hudWidth * LeastBesideWindows)
            widest = Math.Min(widest, beside);
        return Math.Min(widest, (hudWidth - (OpenPanel()?.Panel.Size.X ?? 0)) * WidestBesidePanel);
    }

    /// <summary>How wide it can be at that side of the windows which has more room.</summary>
    float BesideWindows(UiRect hud)
    {
        var (left, right) = (hud.Size.X, hud.Size.X);
        foreach (var window in OpenWindows.All)
            if (window.ShownRect?.AreaIn(hud) is { } own)
                (left, right) = (Math.Min(left, own.Left - hud.Area.Left), Math.Min(right, hud.Area.Right - own.Right));
        return Math.Max(left, right) - SideWidth * kit.Scale - 2 * ScreenPlan.Gap;
    }

    void Fit(float width)
    {
        widest = width;
        text.Wrap = text.PreferredWidth > width;
        box.Rect.SizeDelta = HudKit.Snap(new(Math.Min(text.PreferredWidth, width), NotifyWindow.TextHeight(text.Text) * kit.Scale));
        if (!text.Wrap)
            return;
        // As narrow as its lines allow: else one word may be left for the last of them.
        var height = text.PreferredHeight;
        for (var narrower = width / 2; ; narrower = Math.Min(width, narrower + NarrowingStep))
        {
            box.Rect.SizeDelta = HudKit.Snap(new(narrower, height));
            if (narrower >= width || text.PreferredHeight <= height)
                break;
        }
    }

    /// <summary>Whether it found no room beside the windows. Fading there, neither its line nor theirs could be read.</summary>
    bool IsOverWindow()
    {
        var own = box.Rect.ScreenArea;
        foreach (var window in OpenWindows.All)
            if (window.ShownRect?.ScreenArea.Overlap(own) is { Width: > 0, Height: > 0 })
                return true;
        return false;
    }

    /// <summary>Whether one has opened since. What it never rises above doesn't count.</summary>
    bool IsBehindWindow()
    {
        var (own, most) = (Owner.Index, OpenPanel()?.Owner.Index ?? int.MaxValue);
        foreach (var window in OpenWindows.All)
            if (window.PanelIn(Owner.Parent) is { } opened && opened.Index > own && opened.Index < most && opened.Get<CoverBox>() == null)
                return true;
        return false;
    }

    /// <summary>Above all windows, but not over what somebody reads in a panel at the side.</summary>
    void ComeForward()
    {
        Owner.Index = int.MaxValue;
        if (OpenPanel() is { } panel)
            Owner.Index = panel.Owner.Index;
    }

    SidePanelKeys? OpenPanel()
    {
        var all = Owner.Parent!.Children;
        for (var i = 0; i < all.Count; i++)
            if (all[i].IsActive && all[i].Get<SidePanelKeys>() is { } panel)
                return panel;
        return null;
    }

    void Place() => ((UiRect)Transform).AnchoredPosition = HudKit.Snap(new(OpenPanel()?.FreeMiddle ?? 0, -style.Y * kit.Scale));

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
