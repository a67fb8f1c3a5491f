/*
 * Draws the changing content of the minimap: the ground tiles, the dots of those nearby and the
 * marks that move to the rim when their owner is far off. The constructor runs the Build methods
 * once, after the rects they hang under exist; Update then has the Show methods work with the Zoom
 * of that frame. Dots and marks are collected in sign layers by Add and handed over by Commit, so
 * both steps belong to one pass.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// The pictures of the ground, who stands on it, and the marks on the rim.
public sealed partial class ZyrMinimap
{
    const int KeptTiles = 20, MaxMarks = 128, Around = 3;
    const int LastColumn = 255, LastRow = 127, DungeonMiddle = 128;
    const float SignSize = 8;
    const string FieldTiles = @"minimap\";

    // By sign; a member of my party looks like any player, since he has a mark as well.
    static readonly (string Picture, Vector4 Color)[] Signs =
    [
        ("sign_monster", new(1, 0, 0, 1)), ("sign_unique", new(1, 0.4f, 1, 1)), ("sign_npc", new(1, 0.9215686f, 0.01568628f, 1)),
        ("sign_otherplayer", Vector4.One), ("sign_otherplayer", Vector4.One), ("sign_animal", new(0.6f, 0.8f, 1, 1)),
    ];

    readonly LatePictures pictures = new(KeptTiles);
    readonly Picture[] tiles = new Picture[Around * Around];
    /// <summary>
    /// Indexed by the number of a MapSign, so the order of Signs has to follow that enum.
    /// </summary>
    readonly SignLayer[] signs = new SignLayer[Signs.Length];
    /// <summary>
    /// Two layers for a kind: the plain picture at kind * 2, the arrow right after it. The length
    /// is enough only while Hunting has the highest number.
    /// </summary>
    readonly SignLayer[] markLayers = new SignLayer[(int)(MinimapMarkKind.Hunting + 1) * 2];
    readonly List<MinimapMark> markList = new(32);

    UiRect ground = null!;
    string? dungeonTiles;
    (string? Prefix, int Column, int Row, float Zoom, int Arrived) shownTiles;

    /// <summary>Adds the marks of a frame to the list.</summary>
    public Action<List<MinimapMark>>? FillMarks { get; set; }
    public int MarksShown { get; private set; }

    void BuildTiles()
    {
        ground = Middle(map, "Tiles");
        for (var i = 0; i < tiles.Length; i++)
        {
            var rect = Middle(ground, $"Tile{i}");
            // With its pivot in the lower left corner a tile reaches right and up from its
            // position, which lets ShowTiles use the player's offset from the region's corner as
            // it is.
            rect.Pivot = Vector2.Zero;
            tiles[i] = rect.Owner.Add<Picture>(static tile => (tile.TakesTouches, tile.IsEnabled) = (false, false));
        }
        Root.Owner.Add<Ending>().Ended = pictures.Dispose;
    }

    void BuildSigns()
    {
        var dots = Middle(map, "Dots");
        for (var i = 0; i < Signs.Length; i++)
        {
            var (picture, color) = Signs[i];
            signs[i] = Layer(dots, picture);
            signs[i].Texture = ZyrUiTextures.Get($"{Pictures}{picture}.ddj");
            // The colour is only for the circle that replaces a missing picture; a picture that
            // was found isn't tinted here.
            if (signs[i].Texture == null)
                (signs[i].Texture, signs[i].Color) = (ZyrUi.Circle.Texture, color);
        }
    }

    void BuildMarks()
    {
        for (var i = 0; i < markLayers.Length; i++)
            markLayers[i] = Layer(marks, "Mark");
    }

    static SignLayer Layer(UiRect parent, string name) => Middle(parent, name).Owner.Add<SignLayer>(static layer => layer.TakesTouches = false);

    /// <param name="prefix">What the tiles' names begin with; null without any.</param>
    /// <param name="x">The player's place in the middle one.</param>
    void ShowTiles(string? prefix, int column, int row, float x, float z)
    {
        var side = Zoom * PanelScale;
        // A player a quarter into the region along X moves the ground left by a quarter of a side,
        // which puts him on the map's centre.
        ground.AnchoredPosition = new Vector2(-x, -z) / MinimapRules.RegionUnits * side;
        var wanted = (prefix, column, row, Zoom, pictures.Arrived);
        if (wanted == shownTiles)
            return;
        shownTiles = wanted;
        for (var i = 0; i < tiles.Length; i++)
        {
            // Tile 5 gets dx 1 and dz 0, the right neighbour of the middle; tile 0 is the lower
            // left one.
            int dx = i % Around - 1, dz = i / Around - 1;
            var exists = prefix != null && column + dx is >= 0 and <= LastColumn && row + dz >= 0 && (prefix != FieldTiles || row + dz <= LastRow);
            var tile = tiles[i];
            tile.Texture = exists ? pictures.Get($"{prefix}{column + dx}x{row + dz}.ddj") : null;
            tile.IsEnabled = tile.Texture != null;
            (tile.Rect.SizeDelta, tile.Rect.AnchoredPosition) = (new(side), new Vector2(dx, dz) * side);
        }
    }

    void ShowSigns(IReadOnlyList<(Vector3 Place, MapSign Sign)> others, Vector3 me)
    {
        for (var i = 0; i < others.Count; i++)
        {
            var (place, sign) = others[i];
            float dx = place.X - me.X, dz = place.Z - me.Z;
            if (MinimapRules.ObjectShown(dx, dz, Zoom))
                signs[(int)sign].Add(new Vector2(dx, dz) / MinimapRules.RegionUnits * Zoom * PanelScale, SignSize * PanelScale);
        }
        foreach (var layer in signs)
            layer.Commit();
    }

    void ShowMarks(Vector3 me)
    {
        markList.Clear();
        try
        {
            FillMarks?.Invoke(markList);
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] the minimap got no marks", failure);
            // A handler that threw may have added some marks already; they go too, and the frame
            // continues without marks.
            markList.Clear();
        }
        MarksShown = 0;
        for (var i = 0; i < Math.Min(markList.Count, MaxMarks); i++)
        {
            var mark = markList[i];
            float dx = mark.Position.X - me.X, dz = mark.Position.Z - me.Z;
            if (!float.IsFinite(dx) || !float.IsFinite(dz))
                continue;
            var place = MinimapRules.Place(dx, dz, Zoom);
            var isHunted = mark.Kind == MinimapMarkKind.Hunting;
            var isArrow = place.Edge && !isHunted;
            // A mark of kind number 1 uses layer 2 inside the map and layer 3 on the rim. A hunted
            // one keeps the plain picture even there, since its angle tells where he looks and not
            // where he is.
            var layer = markLayers[(int)mark.Kind * 2 + (isArrow ? 1 : 0)];
            layer.Texture ??= ZyrUiTextures.Transposed(MinimapRules.Picture(mark.Kind, isArrow));
            if (layer.Texture == null)
                continue;
            var degrees = isHunted ? mark.Degrees : isArrow ? MinimapRules.ArrowDegreesYUp(dx, dz) : 0;
            layer.Add(new Vector2(place.X, -place.Y) * PanelScale, MinimapRules.MarkSize(mark.Kind, isArrow) * PanelScale, degrees * MathF.PI / 180);
            MarksShown++;
        }
        foreach (var layer in markLayers)
            layer.Commit();
    }

    /// <summary>Frees the pictures together with the panel.</summary>
    sealed class Ending : Component
    {
        public Action? Ended { get; set; }

        protected override void Destroyed() => Ended?.Invoke();
    }
}
