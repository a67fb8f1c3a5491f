using System.Collections.Concurrent;
using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>
/// What plans read of the game files: the ground of regions, and the meshes of what stands on them. The last regions are kept
/// for the next plan, which mostly goes over the same land. Any thread.
/// </summary>
public sealed class NavPlanFiles
{
    /// <summary>As many as the longest plan needs.</summary>
    public const int MaxRegions = NavPlanArea.MaxCorridor;

    readonly GameFileSystem files;
    readonly Lazy<Dictionary<int, string>> objectPaths;
    readonly ConcurrentDictionary<uint, Lazy<NavObjectMesh?>> meshes = [];
    readonly Dictionary<int, LinkedListNode<(int Id, Ground? Ground)>> regions = [];
    readonly LinkedList<(int Id, Ground? Ground)> latest = [];

    public NavPlanFiles(GameFileSystem files)
    {
        this.files = files;
        objectPaths = new(ReadPaths, LazyThreadSafetyMode.PublicationOnly);
    }

    /// <param name="Terrain">Gives the heights.</param>
    public sealed record Ground(NavMeshRegion Nav, MapTerrain? Terrain);

    /// <summary>Of an object of the object list; none for one that nobody stands on or runs into. What couldn't be read is read again.</summary>
    public NavObjectMesh? MeshOf(uint objectId) => meshes.GetOrAdd(objectId,
        id => new(() => MapObjectNav.Read(files, objectPaths.Value.GetValueOrDefault((int)id)), LazyThreadSafetyMode.PublicationOnly)).Value;

    /// <summary>None for a region without ground to walk on.</summary>
    public Ground? Region(int id)
    {
        lock (regions)
            if (regions.TryGetValue(id, out var known))
            {
                latest.Remove(known);
                latest.AddFirst(known);
                return known.Value.Ground;
            }
        var ground = NavPlanArea.ReadGround(files, id);
        lock (regions)
        {
            if (!regions.ContainsKey(id))
                regions[id] = latest.AddFirst((id, ground));
            if (latest.Count > MaxRegions && latest.Last is { } oldest)
            {
                latest.RemoveLast();
                regions.Remove(oldest.Value.Id);
            }
        }
        return ground;
    }

    // Without the list one walks through what stands there, and the server stops one.
    Dictionary<int, string> ReadPaths()
    {
        try
        {
            return MapFormats.ParseObjectIfo(files.Read("Map", "object.ifo"));
        }
        catch (FormatException)
        {
            return [];
        }
    }
}
