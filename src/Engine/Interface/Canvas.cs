using System.Numerics;

namespace ZyrMobile.Engine.Interface;

/// <summary>
/// Draws the graphics below it over the screen. The topmost canvas takes the screen's size; its units are
/// pixels of a 1280 x 720 screen, scaled by what lies halfway between the widths' and the heights' ratio, but never so
/// large that windows made for such a screen find no room on a low or a narrow one.
/// A canvas below another one is drawn at its place there, or by its own sorting order.
/// </summary>
[UpdateOrder(late: UpdateOrderAttribute.First)]
public sealed class Canvas : Component
{
    public const float ReferenceWidth = 1280, ReferenceHeight = 720;

    /// <summary>Units that the screen has at least, in each direction.</summary>
    public const float LeastWidth = 900, LeastHeight = ReferenceHeight;

    static readonly List<Canvas> running = [];
    static Vector2 screen = new(ReferenceWidth, ReferenceHeight);
    static bool sorted = true;

    int sortingOrder;
    bool ownSorting, snaps = true;

    public Canvas() => Mesh = new(this);

    /// <summary>The screen's size in pixels, which all topmost canvases follow.</summary>
    public static Vector2 ScreenSize
    {
        get => screen;
        set
        {
            value = Vector2.Max(value, Vector2.One);
            if (screen == value)
                return;
            screen = value;
            foreach (var canvas in running)
                if (canvas.IsTopmost)
                    canvas.FitScreen();
        }
    }

    UiRect Rect => (UiRect)Transform;

    /// <summary>Screen pixels of one unit.</summary>
    public float Scale => Math.Min(MathF.Sqrt(screen.X / ReferenceWidth * (screen.Y / ReferenceHeight)), Math.Min(screen.X / LeastWidth, screen.Y / LeastHeight));

    public bool IsTopmost => Rect.ParentRect?.CanvasAbove() == null;

    public Canvas Topmost
    {
        get
        {
            var top = this;
            while (top.Rect.ParentRect?.CanvasAbove() is { } above)
                top = above;
            return top;
        }
    }

    /// <summary>Canvases with a higher order lie above; ties go by age. Below another canvas it counts with <see cref="OwnSorting"/>.</summary>
    public int SortingOrder
    {
        get => sortingOrder;
        set
        {
            sortingOrder = value;
            sorted = false;
        }
    }

    /// <summary>A canvas below another one is drawn by its own order, not at its place there.</summary>
    public bool OwnSorting
    {
        get => ownSorting;
        set
        {
            if (ownSorting == value)
                return;
            ownSorting = value;
            sorted = false;
            MarkBelow(Rect);
            Rect.ParentRect?.CanvasAbove()?.MarkOrder();
        }
    }

    /// <summary>Whether edges are drawn on whole screen pixels.</summary>
    public bool SnapsToPixels
    {
        get => snaps;
        set
        {
            if (snaps == value)
                return;
            snaps = value;
            MarkBelow(Rect);
        }
    }

    /// <summary>Whether touches find this canvas's graphics.</summary>
    public bool TakesTouches { get; set; } = true;

    /// <summary>The nearest whole numbers, halves to the even one: the rule for all edges.</summary>
    public static Vector2 Round(Vector2 point) => new(MathF.Round(point.X), MathF.Round(point.Y));

    /// <summary>A rectangle's area with its edges on whole screen pixels, if its canvas snaps to them.</summary>
    public static Area Snap(UiRect rect) => Snap(rect, rect.Area);

    /// <summary>An area in a rectangle's space with its edges on whole screen pixels.</summary>
    public static Area Snap(UiRect rect, Area area)
    {
        ref readonly var world = ref rect.World;
        // Turned rectangles have no edges along the pixels.
        if (world.M12 != 0 || world.M21 != 0 || world.M11 == 0 || world.M22 == 0 || rect.CanvasAbove() is not { snaps: true })
            return area;
        Vector2 scale = new(world.M11, world.M22), origin = new(world.M41, world.M42);
        return Area.Between((Round(area.Min * scale + origin) - origin) / scale, (Round(area.Max * scale + origin) - origin) / scale);
    }

    /// <summary>Brings layout, order and meshes of all canvases up to date; costs next to nothing where nothing changed.</summary>
    internal static void RenewAll()
    {
        Layout.Settle();
        Layout.TellResized();
        Layout.Settle();
        Sort();
        RenewMeshes();
        if (!GlyphAtlas.Shared.WasCleared)
            return;
        // Texts written before the glyphs were cleared show others' pictures now.
        GlyphAtlas.Shared.KeepAll = true;
        foreach (var canvas in running)
            canvas.Mesh.MarkTexts();
        RenewMeshes();
        (GlyphAtlas.Shared.KeepAll, GlyphAtlas.Shared.WasCleared) = (false, false);
    }

    /// <summary>Above 0 when the first object is drawn over the second; what lies in another one is drawn over it.</summary>
    public static int CompareDepth(SceneObject a, SceneObject b)
    {
        var (over, under) = (Apart(a), Apart(b));
        if (over != under)
            return PlaceOf(over) - PlaceOf(under);
        int deepA = DepthOf(a), deepB = DepthOf(b);
        var nested = deepA - deepB;
        for (; deepA > deepB; deepA--)
            a = a.Parent!;
        for (; deepB > deepA; deepB--)
            b = b.Parent!;
        if (a == b)
            return nested;
        while (a.Parent != b.Parent)
            (a, b) = (a.Parent!, b.Parent!);
        return a.Index - b.Index;

        static Canvas? Apart(SceneObject from)
        {
            for (var node = from; node != null; node = node.Parent)
                if (node.Get<Canvas>() is { Runs: true, IsDrawnApart: true } canvas)
                    return canvas;
            return null;
        }

        static int PlaceOf(Canvas? canvas)
        {
            Sort();
            return canvas == null ? -1 : running.IndexOf(canvas);
        }

        static int DepthOf(SceneObject from)
        {
            var depth = 0;
            for (var node = from; node != null; node = node.Parent)
                depth++;
            return depth;
        }
    }

    /// <summary>Canvases with an order of their own, lowest first.</summary>
    internal static IReadOnlyList<Canvas> Running
    {
        get
        {
            Sort();
            return running;
        }
    }

    /// <summary>Has everything below a rectangle drawn anew, after its mask, transparency or order changed.</summary>
    internal static void MarkBelow(UiRect rect, bool orderToo = true)
    {
        if (orderToo)
            rect.CanvasAbove()?.MarkOrder();
        Mark(rect);

        static void Mark(UiRect rect)
        {
            rect.Graphic?.MarkMesh();
            if (rect.OwnCanvas is { } canvas)
                canvas.MarkOrder();
            var children = rect.Owner.Children;
            for (var i = 0; i < children.Count; i++)
                if (children[i].IsActive && children[i].Transform is UiRect child)
                    Mark(child);
        }
    }

    internal CanvasMesh Mesh { get; }

    /// <summary>Whether the canvas is drawn by its order, not inside another one.</summary>
    internal bool IsDrawnApart => ownSorting || IsTopmost;

    /// <summary>Whatever the drawer keeps for this canvas.</summary>
    internal IDisposable? Drawn { get; set; }

    internal void MarkOrder() => Mesh.OrderStale = true;

    protected override void Enabled()
    {
        Rect.OwnCanvas = this;
        running.Add(this);
        sorted = false;
        if (IsTopmost)
            FitScreen();
        else
            Rect.ParentRect!.CanvasAbove()!.MarkOrder();
        MarkBelow(Rect);
    }

    protected override void Disabled()
    {
        Rect.OwnCanvas = null;
        running.Remove(this);
        Mesh.Clear();
        MarkBelow(Rect);
    }

    protected override void Destroyed() => Drawn?.Dispose();

    // Sizes that changed since the last frame are told before all other late updates.
    protected internal override void LateUpdate() => Layout.TellResized();

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        var from = (Canvas)source;
        (sortingOrder, ownSorting, snaps, TakesTouches) = (from.sortingOrder, from.ownSorting, from.snaps, from.TakesTouches);
    }

    static void Sort()
    {
        if (sorted)
            return;
        running.Sort(static (a, b) => a.sortingOrder != b.sortingOrder ? a.sortingOrder.CompareTo(b.sortingOrder) : a.Id.CompareTo(b.Id));
        sorted = true;
    }

    void FitScreen()
    {
        var scale = Scale;
        Rect.Pivot = new(0.5f);
        Rect.LocalScale = new(scale);
        Rect.SizeDelta = screen / scale;
        Rect.LocalPosition = new(screen / 2, 0);
    }

    static void RenewMeshes()
    {
        // Twice: a canvas may find out that those inside it lie under other masks now.
        for (var round = 0; round < 2; round++)
            for (var i = 0; i < running.Count; i++)
                running[i].Mesh.Renew();
    }
}
