using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Formats;
using ZyrMobile.IO;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Which places of the game are connected: walks by themselves prefer goals on the player's own land. A publisher may ship
/// the table; otherwise it is made of the player's own files in the background, which can take minutes, and kept until
/// they change. Until it is there, goals are taken as they come.
/// </summary>
static class LandTable
{
    const string Shipped = "AutoPath/landmass", Kept = "lands-";

    /// <summary>Regions along the square that is held in memory at a time.</summary>
    const int Square = 4;

    static volatile NavLandmass? table;
    static GameFileSystem? madeFor;

    /// <summary>The table for the game files, or null while it is being made.</summary>
    public static NavLandmass? Of(GameFileSystem files)
    {
        // Files that were opened anew may be others.
        if (Interlocked.Exchange(ref madeFor, files) != files)
        {
            table = null;
            var folder = Device.CacheFolder;
            var making = new Thread(() => Make(files, folder)) { Name = "Lands", IsBackground = true, Priority = ThreadPriority.Lowest };
            making.Start();
        }
        return table;
    }

    static void Make(GameFileSystem files, string folder)
    {
        try
        {
            var made = (Resources.Find(Shipped) != null ? NavLandmass.Read(Resources.Read(Shipped)) : null) ?? ReadOrBuild(files, folder);
            if (madeFor == files)
                table = made;
        }
        catch (Exception failure)
        {
            // Also when the files are closed meanwhile: whoever opens others asks again.
            Log.Warning($"[ZyrMobile] auto-path lands: {failure.Message}");
        }
    }

    internal static NavLandmass? ReadOrBuild(GameFileSystem files, string folder)
    {
        var regions = NavMeshRegion.List(files);
        if (regions.Count == 0)
            return null;
        var state = string.Create(CultureInfo.InvariantCulture, $"{files.Root} {regions.Count} {files.ChangedAt("Data", NavMeshRegion.Folder):O} {files.ChangedAt("Map", ""):O}");
        var path = Path.Combine(folder, Kept + Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(state)).AsSpan(0, 8)));
        try
        {
            if (File.Exists(path) && NavLandmass.Read(File.ReadAllBytes(path)) is { } kept)
                return kept;
        }
        catch (Exception damaged) when (damaged is IOException or InvalidDataException)
        {
            // Made anew below.
        }
        var made = NavLandmass.Build(files, new NavPlanFiles(files).MeshOf, regions, Square, null);
        Log.Info($"[ZyrMobile] auto-path lands: {made.RegionCount} regions");
        try
        {
            foreach (var old in Directory.EnumerateFiles(folder, Kept + "*"))
                File.Delete(old);
            WholeFile.Write(path, made.Write());
        }
        catch (Exception full) when (full is IOException or UnauthorizedAccessException)
        {
            // It still serves until the program ends.
            Log.Warning($"[ZyrMobile] auto-path lands: {full.Message}");
        }
        return made;
    }
}
