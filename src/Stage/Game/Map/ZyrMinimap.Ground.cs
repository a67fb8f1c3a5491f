/*
 * Draws the ground of the minimap as a block of three by three pictures with the player's tile in
 * the middle. BuildTiles, run by the constructor once map exists, makes the rects and ties the
 * picture cache to the end of the panel. ShowTiles gets its column, row and offset from ShowField
 * or ShowDungeon; it slides the whole block on each call, but touches the single tiles only when
 * what they show has changed.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// The pictures of the ground.
public sealed partial class ZyrMinimap
{
    const int KeptTiles = 20, Around = 3;
    const int LastColumn = 255, LastRow = 127, DungeonMiddle = 128;
    const string FieldTiles = @"minimap\";

    readonly LatePictures pictures = new(KeptTiles);
    readonly Picture[] tiles = new Picture[Around * Around];

    UiRect ground = null!;
    string? dungeonTiles;
    (string? Prefix, int Column, int Row, float Zoom, int Arrived) shownTiles;

    void BuildTiles()
    {
        ground = Middle(map, "Tiles");
        for (var i = 0; i < tiles.Length; i++)
        {
            var rect = Middle(ground, $"Tile{i}");
            rect.Pivot = Vector2.Zero;
            tiles[i] = rect.Owner.Add<Picture>(static tile => (tile.TakesTouches, tile.IsEnabled) = (false, false));
        }
        Root.Owner.Add<Ending>().Ended = pictures.Dispose;
    }

    /// <param name="prefix">What the tiles' names begin with; null without any.</param>
    /// <param name="x">The player's place in the middle one.</param>
    void ShowTiles(string? prefix, int column, int row, float x, float z)
    {
        var side = Zoom * PanelScale;
        ground.AnchoredPosition = new Vector2(-x, -z) / MinimapRules.RegionUnits * side;
        // A change of pictures.Arrived alone is enough to have the tiles ask for their pictures
        // again.
        var wanted = (prefix, column, row, Zoom, pictures.Arrived);
        if (wanted == shownTiles)
            return;
        shownTiles = wanted;
        for (var i = 0; i < tiles.Length; i++)
        {
            int dx = i % Around - 1, dz = i / Around - 1;
            // At row 127 of the field the three upper tiles go blank, while a dungeon has no upper
            // row limit here.
            var exists = prefix != null && column + dx is >= 0 and <= LastColumn && row + dz >= 0 && (prefix != FieldTiles || row + dz <= LastRow);
            var tile = tiles[i];
            tile.Texture = exists ? pictures.Get($"{prefix}{column + dx}x{row + dz}.ddj") : null;
            tile.IsEnabled = tile.Texture != null;
            (tile.Rect.SizeDelta, tile.Rect.AnchoredPosition) = (new(side), new Vector2(dx, dz) * side);
        }
    }

    /// <summary>Frees the pictures together with the panel.</summary>
    sealed class Ending : Component
    {
        public Action? Ended { get; set; }

        protected override void Destroyed() => Ended?.Invoke();
    }
}
