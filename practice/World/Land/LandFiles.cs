/*
 * Builds the files of the practice land and puts them into the folders Map, Data and Media. Write
 * runs the two countries and the pictures side by side, then the maps, the lists, the environment
 * and the dungeon. Within a country the meshes come first, since a region's navigation file needs
 * those of its neighbours. An object is known by its region and its place among the region's
 * placements plus one; the object list, the navigation file and the cellar's entry have to agree
 * on that number.
 */
using System.Collections.Concurrent;
using ZyrMobile.Data;
using ZyrMobile.Formats;
using ZyrMobile.Practice.Art;
using ZyrMobile.Practice.Sounds;

namespace ZyrMobile.Practice.Land;

/// <summary>Writes the land, what is known of the objects on it, and the dungeon.</summary>
public static class LandFiles
{
    /// <summary>
    /// Kinds may share a model, as the gate ring does with the well, but the ids must differ, since
    /// readers look up the path by id.
    /// </summary>
    static readonly (int Id, string Path, int Flags)[] Objects =
    [
        (Names.MapObjects.House, Names.Models.House, 0), (Names.MapObjects.Bridge, Names.Models.Bridge, 0),
        (Names.MapObjects.Fence, Names.Models.Fence, 0), (Names.MapObjects.Well, Names.Models.Well, 0), (Names.MapObjects.Sill, Names.Models.Sill, 0), (Names.MapObjects.Stones, Names.Models.Stones, 0), (Names.MapObjects.Stile, Names.Models.Stile, 0), (Names.MapObjects.Woodpile, Names.Models.Woodpile, 0),
        (Names.MapObjects.CellarHatch, Names.Cellar.File, 0), (Names.MapObjects.GateRing, Names.Models.Well, 0),
        (Names.MapObjects.Oak, Names.Models.Oak, 0), (Names.MapObjects.Pine, Names.Models.Pine, 0), (Names.MapObjects.Rock, Names.Models.Rock, 0),
        (Names.MapObjects.Grass, Names.Models.Grass, 0), (Names.MapObjects.Flower, Names.Models.Flower, 0),
    ];

    public static void Write(PracticeFolder folder)
    {
        // These run at once and name their files by region, so the two countries must have no
        // region in common.
        Parallel.Invoke(() => WriteCountry(folder, new Vale()), () => WriteCountry(folder, new StageLand()), () => WritePictures(folder));
        WriteMaps(folder, new Vale());
        WriteLists(folder);
        folder.Write("Map", "environment.ifo", MapFiles.Environments(Environment.Vale));
        folder.Write("Data", Names.Cellar.File, MapFiles.Dungeon(Cellar.Dungeon));
    }

    /// <summary>Writes what the maps show of the land. The small one also shows what lies beyond its border, or half of it would be black there.</summary>
    static void WriteMaps(PracticeFolder folder, Country country)
    {
        var regions = new ConcurrentDictionary<int, RgbaImage>();
        // Regions side by side share surroundings; Distinct keeps two threads from writing the
        // same picture.
        Parallel.ForEach(country.Regions.SelectMany(Country.Around).Distinct(), region =>
        {
            var picture = MapPicture.Of(new(country, region));
            // Only the country's own regions go on to the world map; those around it end as small
            // pictures.
            if (country.Regions.Contains(region))
                regions[region] = picture;
            folder.Write("Media", $"minimap\\{MapConstants.RegionX(region)}x{MapConstants.RegionY(region)}.ddj", TextureFiles.Packed(picture));
        });
        WorldMapPictures.Write(folder, regions);
    }

    /// <summary>Writes the regions of a country.</summary>
    public static void WriteCountry(PracticeFolder folder, Country country)
    {
        var meshes = GroundMesh.Of(country);
        Parallel.ForEach(meshes.Values, mesh =>
        {
            var draft = mesh.Draft;
            var stem = $"{MapConstants.RegionY(draft.Id)}\\{MapConstants.RegionX(draft.Id)}";
            folder.Write("Map", stem + ".m", MapFiles.Terrain(draft.Terrain));
            // The shading file holds a bare DDS picture, so the header of the packed one is cut
            // off.
            folder.Write("Map", stem + ".t", MapFiles.Shading(draft.CellShade(),
                TextureFiles.Packed(draft.ShadowMap()).AsSpan(Ddj.HeaderBytes)));
            folder.Write("Map", stem + ".o2", MapFiles.Objects(ListedObjects(draft)));
            folder.Write("Data", NavMeshRegion.FileName(draft.Id), mesh.Write(meshes));
        });
    }

    // Large things are seen from afar, small ones from near.
    static List<MapObject> ListedObjects(RegionDraft draft) => [.. draft.Placements.Select((placed, index) =>
    {
        var at = draft.Local(placed.At);
        // One bit for the block where the object stands, counted row by row: with six blocks a
        // side, x block 2 in z block 1 gives bit 8. MapFiles.Objects reads the bits in that order.
        var block = 1ul << ((int)(at.Z / FarTerrain.BlockSize) * FarTerrain.BlocksPerRegion + (int)(at.X / FarTerrain.BlockSize));
        var isSmall = placed.Kind is Names.MapObjects.Fence or Names.MapObjects.Well or Names.MapObjects.Sill or Names.MapObjects.Stile or Names.MapObjects.Rock;
        // The number comes from the index before the filter below; filtering first would shift it
        // away from the one in GroundMesh. The hatch and the gate ring are dropped here but stay
        // in the navigation file. One of the two masks is 0, so an object is listed once.
        return new MapObject(placed.Kind, at.X, at.Y, at.Z, 1, placed.Yaw, (ushort)(index + 1), 0, (ushort)draft.Id,
            isSmall ? 0 : block, isSmall ? block : 0);
    }).Where(placed => placed.ObjectId is not (Names.MapObjects.CellarHatch or Names.MapObjects.GateRing))];

    /// <summary>The lists of what stands and lies on the land, without the land itself.</summary>
    public static void WriteLists(PracticeFolder folder)
    {
        var objects = Lines("QVDVOBJI1000", Objects.Select(each => $"{each.Id} 0x{each.Flags:X8} \"{each.Path}\""));
        folder.WriteLatin("Map", "object.ifo", objects);
        folder.WriteLatin("Data", "navmesh\\object.ifo", objects);
        // Grass follows the file name in braces, such as {12,30} for object 12 at 30 percent; a
        // tile without grass gets nothing there.
        folder.WriteLatin("Map", "tile2d.ifo", Lines("QVDVTILE1000", TilePictures.All.Select(each =>
            $"{each.Tile} 0x{WorldSounds.GroundOf(each.Tile):X8} \"{each.Category}\" \"{each.File}\"{string.Concat(each.Grass.Select(grass => $" {{{grass.ObjectId},{grass.Percent}}}"))}")));

        var vale = new Vale();
        // The place plus one, as in the navigation file. Without a hatch FindIndex gives -1 and
        // this becomes 0, a number that no placement has.
        var hatch = vale.PlacementsIn(vale.Origin).ToList().FindIndex(placed => placed.Kind == Names.MapObjects.CellarHatch) + 1;
        // The region fills the upper four hex digits and the object's number the lower four:
        // region 0x0203 and number 5 give 0x02030005.
        folder.WriteLatin("Data", "navmesh\\objext.ifo", Lines("QVDVOEXT1000", [
            "1", $"0x{vale.Origin:X4}{hatch:X4} \"{Names.Cellar.File}\" \"{Names.Cellar.Upper}\""]));
        folder.WriteLatin("Data", "RegionInfo.txt", Zones());
        // The region is written without bit 15 here, while Zones works from the whole id.
        folder.WriteLatin("Data", "Dungeon\\dungeoninfo.txt", $"1\t{Names.Regions.Cellar & 0x7FFF}\t\"{Names.Cellar.File}\"\n");
    }

    // The square and its houses are a town, all other land is field; the dungeon names the folder of its maps.
    static string Zones()
    {
        // Splits the id into its low byte and what lies above: 0x0203 becomes 3, then 2.
        static string All(int region) => $"{region & 0xFF}\t{region >> 8}\tALL";
        var land = new Vale();
        return Lines("#TOWN\tHollowbrook", [
            $"{land.Origin & 0xFF}\t{land.Origin >> 8}\tRECT\t500\t600\t1400\t1360",
            "#FIELD\tVale", .. land.Regions.Select(All),
            "#FIELD\tCellar\tcellar", All(Names.Regions.Cellar)]);
    }

    static void WritePictures(PracticeFolder folder)
    {
        Parallel.ForEach(TilePictures.All, each =>
            folder.Write("Map", $"tile2d\\{each.File}", TextureFiles.Packed(TilePictures.Tile(each.Tile))));
        // Frames count from 0 but files from 1, with two digits, so frame 0 becomes water101.ddj.
        Parallel.For(0, WaterSurface.FrameCount, frame =>
            folder.Write("Map", $"water\\water1{frame + 1:00}.ddj", TextureFiles.Packed(TilePictures.Water(frame))));
        folder.Write("Map", "water\\water201.ddj", TextureFiles.Packed(TilePictures.Ice()));
        folder.Write("Media", Footprints.TextureOf(1)!, TextureFiles.Plain(TilePictures.Footprint(new(0.36f, 0.27f, 0.15f))));
        folder.Write("Media", Footprints.TextureOf(9)!, TextureFiles.Plain(TilePictures.Footprint(new(0.45f, 0.54f, 0.68f))));
        folder.Write("Map", "skybox\\waterbump3.ddj", TextureFiles.Plain(SkyPictures.Ripples()));
        Parallel.ForEach(SkyPictures.All, each => folder.Write("Map", each.Path, TextureFiles.Packed(each.Draw())));
    }

    static string Lines(string head, IEnumerable<string> lines) => string.Concat(lines.Prepend(head).Select(line => line + "\r\n"));
}
