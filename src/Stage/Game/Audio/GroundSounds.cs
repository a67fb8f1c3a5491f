/*
 * Finds the sound material of the ground at a point, by way of the terrain's tile ids and a tile
 * table. The constructor starts loading the table in the background; until that succeeds,
 * MaterialAt answers −1.
 */
using ZyrMobile.Formats;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Audio;

/// <summary>What the ground is made of, for steps and footprints.</summary>
public sealed class GroundSounds
{
    IReadOnlyDictionary<int, TileInfo> tiles = new Dictionary<int, TileInfo>();

    public GroundSounds() => ReadTiles();

    /// <summary>An index as <see cref="SoundWords.Material"/> has it; −1 when it isn't known.</summary>
    public int MaterialAt(Vector3 at, bool dungeon)
    {
        // The first active ground that covers the point decides, even if its tile or material is
        // unknown. Dungeons skip the search.
        if (!dungeon)
            foreach (var ground in ZyrTerrainGround.Active)
                if (ground.Covers(at.X, at.Z, out var x, out var z))
                    return ground.Nav is { } nav && tiles.TryGetValue(nav.TileIdAt(x, z), out var tile) && SoundWords.Material(tile.SoundMaterial) != null
                        ? tile.SoundMaterial
                        : -1;
        return -1;
    }

    async void ReadTiles()
    {
        try
        {
            var files = ClientFiles.Files;
            // The file in Data comes first, the one in Map only if that read gives null. The
            // finished table replaces the empty one as a whole.
            tiles = await ZyrLoads.Run("ground sound tiles", () => MapFormats.ParseTile2dIfo(files.Read("Data", @"navmesh\tile2d.ifo") ?? files.Read("Map", "tile2d.ifo")));
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] tile2d.ifo: {failure.Message}");
        }
    }
}
