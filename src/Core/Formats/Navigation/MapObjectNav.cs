using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>Finds the navigation mesh of a map object in its resource files.</summary>
public static class MapObjectNav
{
    /// <summary>The first mesh with cells among an object's parts; none for an object without, or a damaged one.</summary>
    /// <param name="objectPath">A resource, or a compound of several.</param>
    public static NavObjectMesh? Read(GameFileSystem? files, string? objectPath)
    {
        if (files == null || string.IsNullOrEmpty(objectPath))
            return null;
        try
        {
            foreach (var part in Parts(files, objectPath))
                if (files.Read("Data", part) is { } resource && Bsr.Parse(resource).CollisionPath is { Length: > 0 } path
                    && files.Read("Data", path) is { } mesh && Bms.Parse(mesh).Nav is { Vertices.Length: > 0, Cells.Count: > 0 } nav)
                    return NavObjectMesh.Build(nav);
        }
        catch (Exception e) when (e is FormatException or EndOfStreamException or NotSupportedException
            or ArgumentException or IndexOutOfRangeException or InvalidDataException)
        {
        }
        return null;
    }

    static IReadOnlyList<string> Parts(GameFileSystem files, string objectPath)
    {
        if (!objectPath.EndsWith(".cpd", StringComparison.OrdinalIgnoreCase))
            return [objectPath];
        return files.Read("Data", objectPath) is { } compound ? MapFormats.ParseCompound(compound) : [];
    }
}
