using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The pictures of which a map is made. They come as they are read.</summary>
sealed class MapTiles : IDisposable
{
    const int KeepTiles = 48, MaxTileSide = 4096;

    readonly MapSheet sheet;
    readonly UiRect layer;
    readonly float scale;
    readonly LatePictures pictures;
    readonly List<Picture> tiles = [];

    /// <summary>What the shown tiles were laid out for.</summary>
    (int X, int Y, int Arrived)? laid;

    /// <summary>Screen pixels that a dungeon's tile takes; its pictures are read no larger. 0 for their own size.</summary>
    volatile int tileSide;

    public MapTiles(MapSheet sheet, UiRect layer, float scale)
    {
        (this.sheet, this.layer, this.scale) = (sheet, layer, scale);
        pictures = new(KeepTiles, path => ZyrUiTextures.Decode(path)?.ShrunkTo(tileSide));
    }

    public void Dispose() => pictures.Dispose();

    /// <summary>Puts them where the view looks now.</summary>
    /// <param name="force">Also when the view hasn't moved: another map shows.</param>
    public void Layout(WorldMapInfo? map, DungeonMapInfo? dungeon, bool force)
    {
        if (!force && laid == (sheet.ScrollX, sheet.ScrollY, pictures.Arrived))
            return;
        laid = (sheet.ScrollX, sheet.ScrollY, pictures.Arrived);
        tileSide = 0;
        var used = dungeon != null ? DungeonTiles(dungeon) : map == null ? 0 : map.Id == WorldMapData.WorldMapId ? WorldTiles(map) : OneTile(map);
        for (var i = used; i < tiles.Count; i++)
            tiles[i].IsEnabled = false;
    }

    int WorldTiles(WorldMapInfo world)
    {
        const int side = WorldMapData.WorldTile;
        int width = Math.Clamp(world.PicAreaX, 1, MaxTileSide), height = Math.Clamp(world.PicAreaY, 1, MaxTileSide);
        int firstColumn = Math.Max(0, (side - sheet.ScrollX - width) / side), lastColumn = Math.Min((sheet.ViewWidth - 1 - sheet.ScrollX) / side, WorldMapData.WorldColumns - 1);
        int firstRow = Math.Max(0, (side - sheet.ScrollY - height) / side), lastRow = Math.Min((sheet.ViewHeight - 1 - sheet.ScrollY) / side, WorldMapData.WorldRows - 1);
        Keep(Math.Max(0, lastColumn - firstColumn + 1) * Math.Max(0, lastRow - firstRow + 1));
        var used = 0;
        for (var row = firstRow; row <= lastRow; row++)
            for (var column = firstColumn; column <= lastColumn; column++)
                ShowTile(used++, WorldMapData.WorldTileName(column, row), Area.One, side * column, side * row, width, height);
        return used;
    }

    int OneTile(WorldMapInfo local)
    {
        // The map lies in the top left of its picture.
        float across = Math.Clamp((float)local.PicAreaX / local.TexSizeX, 0, 1), down = Math.Clamp((float)local.PicAreaY / local.TexSizeY, 0, 1);
        ShowTile(0, local.Path, new(0, 1 - down, across, down), 0, 0, local.DrawX, local.DrawY);
        return 1;
    }

    int DungeonTiles(DungeonMapInfo floor)
    {
        var side = WorldMapData.DungeonTileSize(floor);
        tileSide = TileSide(side);
        int firstColumn = Math.Max(0, (int)(-sheet.ScrollX / side)), firstRow = Math.Max(0, (int)(-sheet.ScrollY / side));
        int lastColumn = Math.Min(floor.TexNumX - 1, (int)((sheet.ViewWidth - sheet.ScrollX) / side)), lastRow = Math.Min(floor.TexNumY - 1, (int)((sheet.ViewHeight - sheet.ScrollY) / side));
        Keep(Math.Max(0, lastColumn - firstColumn + 1) * Math.Max(0, lastRow - firstRow + 1));
        var used = 0;
        for (var row = firstRow; row <= lastRow; row++)
            for (var column = firstColumn; column <= lastColumn; column++)
                ShowTile(used++, WorldMapData.DungeonTileName(floor, column, row), Area.One, side * column, side * row, side, side);
        return used;
    }

    void Keep(int inView) => pictures.Keep = Math.Max(KeepTiles, inView);

    /// <summary>Screen pixels of something that takes so many of the map's.</summary>
    public int TileSide(float side) => (int)Math.Clamp(MathF.Ceiling(scale * sheet.CanvasScale * side), 1, MaxTileSide);

    void ShowTile(int index, string path, Area part, float x, float y, float width, float height)
    {
        if (index == tiles.Count)
            tiles.Add(ZyrUi.Rect(layer, "Tile").Owner.Add<Picture>(static tile => tile.TakesTouches = false));
        var tile = tiles[index];
        (tile.Texture, tile.Part) = (path.Length == 0 ? null : pictures.Get(path), part);
        tile.IsEnabled = tile.Texture != null;
        PcLayoutBuilder.Place(tile.Rect, x, y, new(width, height), scale);
    }
}
