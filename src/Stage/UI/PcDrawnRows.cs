using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.UI;

/// <summary>
/// Joins controls without a seam. Many pictures have transparent edges, and their neighbours begin where the drawn part
/// ends; enlarged, the two would blend into a gap there. So the picture is drawn without such an edge, up to where the
/// neighbour stands on the screen.
/// </summary>
public sealed class PcDrawnRows : Component, IMeshHook
{
    /// <summary>A control as its layout places it, in desktop pixels from the top left of its parent.</summary>
    /// <param name="W">0 for the picture's own.</param>
    /// <param name="WindowX">The place in a space that all controls of a list share.</param>
    public readonly record struct Placed(UiRect Rt, int X, int Y, int W, int H, string? Picture, int WindowX, int WindowY)
    {
        public Placed(UiRect rt, int x, int y, int w, int h, string? picture) : this(rt, x, y, w, h, picture, x, y) { }
    }

    // The sides; a side and the one opposite differ in the lowest bit.
    internal const int Bottom = 0, Top = 1, Right = 2, Left = 3;

    const int MaxSectionPieces = 4096;
    const float ResizeTolerance = 0.5f;

    readonly UiRect?[] next = new UiRect?[4]; // the neighbour at each side that is cut
    readonly float[] lines = new float[4]; // where it is cut, in units from the top or left
    Graphic picture = null!;
    Texture whole = null!;
    ClearEdges cut = ClearEdges.None;
    StateSprites? wholeStates;
    Vector2 placedSize;

    /// <summary>Joins the pictures of a list of controls.</summary>
    public static void Fit(IReadOnlyList<Placed>? siblings, float scale)
    {
        if (siblings is not { Count: > 1 } || !(scale > 0))
            return;
        PlacedEdges? edges = null;
        for (var i = 0; i < siblings.Count; i++)
            try
            {
                var owner = siblings[i].Rt.Owner;
                if (owner.Gone || owner.Get<PcTiled>() != null)
                    continue;
                if (!Fit(siblings, i, owner, ref edges, scale, isBar: false))
                    foreach (var piece in owner.Children)
                        if (piece.Name is "Bar left" or "Bar mid" or "Bar right")
                            Fit(siblings, i, piece, ref edges, scale, isBar: true);
            }
            catch (Exception failure)
            {
                Log.Warning($"[ZyrMobile] drawn rows: {failure.Message}");
            }
    }

    /// <summary>Joins a section's controls with those of the other sections of its file on the same parent.</summary>
    /// <param name="placed">Kept for the sections to come.</param>
    public static void FitSections(UiRect parent, string file, List<Placed> placed, float scale)
    {
        if (parent.Owner.Gone || file == "" || placed.Count == 0)
            return;
        var sections = parent.Owner.Get<Sections>() ?? parent.Owner.Add<Sections>();
        if (!sections.ByFile.TryGetValue(file, out var known))
        {
            sections.ByFile[file] = placed;
            return;
        }
        known.RemoveAll(static piece => piece.Rt.Owner.Gone);
        if (known.Count + placed.Count > MaxSectionPieces)
            return;
        var others = known.Count > 0;
        known.AddRange(placed);
        if (others)
            Fit(known, scale);
    }

    internal static (int Width, int Height) SizeOf(in Placed control, Texture? picture) =>
        (control.W < 1 ? picture?.Width ?? 1 : control.W, control.H < 1 ? picture?.Height ?? 1 : control.H);

    public void ChangeMesh(UiMesh mesh)
    {
        if (mesh.Quads != 1 || picture.ShownTexture is not { } shown)
            return;
        var isWhole = shown == whole;
        if (!isWhole && (shown.Width, shown.Height) != (whole.Width - cut.Left - cut.Right, whole.Height - cut.Top - cut.Bottom))
            return;
        var resized = Vector2.Abs(picture.Rect.Size - placedSize);
        if (resized.Y > ResizeTolerance && cut.Top + cut.Bottom > 0 || resized.X > ResizeTolerance && cut.Left + cut.Right > 0)
            return;

        var corners = mesh.Vertices;
        UiVertex low = corners[0], high = corners[2];
        var size = high.Position - low.Position;
        var (uv, perPixel) = (high.Uv - low.Uv, isWhole ? Vector2.One / new Vector2(whole.Width, whole.Height) : default);
        if (Line(Left) is var left && left > low.Position.X && left < high.Position.X)
            (low.Position.X, low.Uv.X) = (left, low.Uv.X + uv.X * perPixel.X * cut.Left);
        if (Line(Right) is var right && right > low.Position.X && right < high.Position.X)
            (high.Position.X, high.Uv.X) = (right, high.Uv.X - uv.X * perPixel.X * cut.Right);
        if (Line(Bottom) is var bottom && bottom > low.Position.Y && bottom < high.Position.Y)
            (low.Position.Y, low.Uv.Y) = (bottom, low.Uv.Y + uv.Y * perPixel.Y * cut.Bottom);
        if (Line(Top) is var top && top > low.Position.Y && top < high.Position.Y)
            (high.Position.Y, high.Uv.Y) = (top, high.Uv.Y - uv.Y * perPixel.Y * cut.Top);
        if (low.Position.X >= high.Position.X || low.Position.Y >= high.Position.Y)
            return;
        (corners[0], corners[2]) = (low, high);
        (corners[1].Position, corners[1].Uv) = (new(low.Position.X, high.Position.Y), new(low.Uv.X, high.Uv.Y));
        (corners[3].Position, corners[3].Uv) = (new(high.Position.X, low.Position.Y), new(high.Uv.X, low.Uv.Y));
    }

    protected override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        var from = (PcDrawnRows)source;
        (picture, whole, cut, wholeStates, placedSize) = (map.Of(from.picture), from.whole, from.cut, from.wholeStates, from.placedSize);
        from.lines.CopyTo(lines, 0);
        for (var side = 0; side < next.Length; side++)
            next[side] = map.Of(from.next[side]?.Owner)?.Transform as UiRect;
    }

    /// <returns>Whether the object has a picture of its own that could be cut.</returns>
    static bool Fit(IReadOnlyList<Placed> siblings, int at, SceneObject owner, ref PlacedEdges? edges, float scale, bool isBar)
    {
        var rows = owner.Get<PcDrawnRows>();
        var (picture, whole) = rows != null ? (rows.picture, rows.whole) : Drawn(owner);
        if (picture == null || whole == null)
            return false;
        // Only the game's own pictures have been measured, and only those that everyone shares may be cut.
        var clear = ZyrUiTextures.ClearEdgesOf(whole);
        if (clear == ClearEdges.None || ZyrUiTextures.Get(whole.Name) != whole)
            return true;

        var placed = siblings[at];
        var (width, height) = SizeOf(placed, whole);
        var isCut = false;
        for (var side = 0; side < 4; side++)
        {
            var isUpright = side is Bottom or Top;
            var (length, own) = isUpright ? (height, whole.Height) : (width, whole.Width);
            // The middle of a bar is as wide as it must be.
            if (clear[side] == 0 || clear[side] >= length || length != own || isBar && !isUpright)
                continue;
            edges ??= new(siblings);
            if (edges.Meeting(at, side, clear[side]) is not { } neighbour)
                continue;
            rows ??= owner.Add<PcDrawnRows>(made => (made.picture, made.whole) = (picture, whole));
            rows.next[side] = neighbour;
            isCut = true;
        }
        if (isCut)
            rows!.Cut(clear, placed, width, height, scale);
        return true;
    }

    /// <summary>The picture that fills an object with a whole texture, if there is one.</summary>
    static (Graphic? Picture, Texture? Whole) Drawn(SceneObject owner) => owner.Get<Graphic>() switch
    {
        Picture { Texture: { } texture } picture when picture.Part == Area.One => (picture, texture),
        SpritePicture { Sliced: false, Sprite: { } sprite } picture when IsWhole(sprite) => (picture, sprite.Texture),
        _ => default,
    };

    static bool IsWhole(Sprite sprite) => sprite.Part == new Area(0, 0, sprite.Texture.Width, sprite.Texture.Height);

    void Cut(ClearEdges clear, in Placed placed, int width, int height, float scale)
    {
        cut = new(Side(Bottom), Side(Top), Side(Right), Side(Left));
        lines[Bottom] = Units(placed.Y, height - cut.Bottom);
        lines[Top] = Units(placed.Y, cut.Top);
        lines[Right] = Units(placed.X, width - cut.Right);
        lines[Left] = Units(placed.X, cut.Left);
        placedSize = picture.Rect.Size;

        // Without a copy, the mesh shows only the drawn part of the whole picture.
        var copy = ZyrUiTextures.Trimmed(whole, cut) ?? whole;
        if (picture is Picture plain)
            plain.Texture = copy;
        else if (picture is SpritePicture sprite)
        {
            sprite.Sprite = ZyrUiTextures.Sprite(copy.Name);
            if (Owner.Get<Button>() is { Transition: Transition.SpriteSwap } button)
            {
                var states = wholeStates ??= button.StateSprites;
                button.StateSprites = new(Trimmed(states.Highlighted), Trimmed(states.Pressed), Trimmed(states.Selected), Trimmed(states.Disabled));
            }
        }
        picture.MarkMesh();

        int Side(int side) => next[side] == null ? 0 : clear[side];

        // Edges, not lengths, stand on whole units.
        float Units(int from, int length) => MathF.Round((from + length) * scale) - MathF.Round(from * scale);
    }

    /// <summary>The picture of a state with the same cut, where it has the edges for it.</summary>
    Sprite? Trimmed(Sprite? state)
    {
        if (state is not { Texture: var texture } || !IsWhole(state) || (texture.Width, texture.Height) != (whole.Width, whole.Height))
            return state;
        var clear = ZyrUiTextures.ClearEdgesOf(texture);
        return clear.Bottom >= cut.Bottom && clear.Top >= cut.Top && clear.Right >= cut.Right && clear.Left >= cut.Left &&
            ZyrUiTextures.Trimmed(texture, cut) is { } copy
                ? ZyrUiTextures.Sprite(copy.Name)
                : state;
    }

    /// <summary>Where a side is cut, in the rectangle's own space: at the neighbour's edge as it is drawn. No number without a cut.</summary>
    float Line(int side)
    {
        if (next[side] is not { } neighbour)
            return float.NaN;
        var rect = picture.Rect;
        var area = rect.Area;
        var isUpright = side is Bottom or Top;
        var own = Along(Canvas.Snap(rect, new(area.Left + lines[side], area.Top - lines[side], 0, 0)).Min);
        if (neighbour.Owner.Gone)
            return own;
        var other = Canvas.Snap(neighbour);
        var met = Along(rect.ToLocal(neighbour.ToScreen(side is Bottom or Left ? other.Max : other.Min)));
        // A neighbour that moved away is none any more.
        return Math.Abs(met - own) <= 1 + 1 / rect.CanvasScale() ? met : own;

        float Along(Vector2 point) => isUpright ? point.Y : point.X;
    }

    /// <summary>The controls of all sections on one parent, by their files.</summary>
    sealed class Sections : Component
    {
        public readonly Dictionary<string, List<Placed>> ByFile = new(StringComparer.OrdinalIgnoreCase);
    }
}
