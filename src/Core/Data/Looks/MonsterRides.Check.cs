using ZyrMobile.Formats;
using ZyrMobile.IO;

namespace ZyrMobile.Data;

// For whoever looks through the game files: all riders, and whether their mounts can be built.
public static partial class MonsterRides
{
    const string Archive = "Data";

    /// <param name="InfoCode">The row of looks that gives it its ride.</param>
    public sealed record RiderEntry(RefObject Rider, string InfoCode, byte RideType, string RidePath);

    /// <summary>All kinds of monsters that ride, by id.</summary>
    public static List<RiderEntry> Riders(GameData? data)
    {
        var riders = new List<RiderEntry>();
        foreach (var row in data?.Characters?.All ?? [])
            if (row.Type is { Bionic: true, T1: 1, T2: 2, T3: 1 } && InfoOf(data!.Effects, row.CodeName, row.OriginCodeName) is { } info && RideOf(info) is { } path)
                riders.Add(new(row, info.Code, info.RideType, path));
        riders.Sort(static (one, other) => one.Rider.Id.CompareTo(other.Rider.Id));
        return riders;
    }

    /// <summary>What is wrong with a mount's files; null when it can be built and ridden.</summary>
    /// <param name="log">Takes a line for each mesh.</param>
    public static string? CheckModel(GameFileSystem? files, string? ridePath, byte rideType, TextWriter? log = null)
    {
        if (files == null || string.IsNullOrEmpty(ridePath))
            return "no files";
        if (Read(files, ridePath, "", Bsr.Parse, out var resource) is { } damage)
            return damage;
        if (resource!.Meshes.Count == 0)
            return $"{ridePath}: no meshes";
        foreach (var (path, flag, _) in resource.Meshes)
        {
            if (Read(files, path, "mesh ", Bms.Parse, out var mesh) is { } broken)
                return broken;
            log?.WriteLine($"  {path} flag {flag}: {mesh!.VertexCount} vertices, {mesh.Indices.Length / 3} faces, {mesh.BoneNames.Count} bones"
                + (mesh.Skin != null ? ", skinned" : "") + (mesh.Repairs.Count > 0 ? $", repaired: {string.Join("; ", mesh.Repairs)}" : ""));
            if (mesh!.VertexCount < 1 || mesh.Indices.Length <= 2)
                return $"{path}: empty";
        }
        if (resource.SkeletonPath is not { Length: > 0 } bones)
            return $"{ridePath}: no skeleton";
        if (Read(files, bones, "skeleton ", Bsk.Parse, out var skeleton) is { } bent)
            return bent;
        return !SeatsOnSaddle(rideType) || skeleton!.Exists(static bone => SaddleBone.Equals(bone.Name, StringComparison.OrdinalIgnoreCase))
            ? null : $"{bones}: no \"{SaddleBone}\" bone";
    }

    /// <returns>Why it can't be read; null when it is.</returns>
    static string? Read<T>(GameFileSystem files, string path, string what, Func<byte[], T> parse, out T? read) where T : class
    {
        read = null;
        if (files.Read(Archive, path) is not { } bytes)
            return $"missing {what}{path}";
        try
        {
            read = parse(bytes);
            return null;
        }
        catch (Exception failure)
        {
            return $"{path}: {failure.Message}";
        }
    }
}
