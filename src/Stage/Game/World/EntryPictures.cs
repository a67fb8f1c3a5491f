using System.Text;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Entering the world asks for hundreds of interface pictures, each time for the same ones. Their names are kept, and from
/// the next start on workers decode them while the player waits for the server.
/// </summary>
static class EntryPictures
{
    const int MostNames = 2000;

    // In the order in which they are asked for. Null while none are read ahead.
    static List<string>? known;

    static string File => Path.Combine(Device.CacheFolder, "entering-pictures.txt");

    /// <summary>Begins, if it hasn't yet.</summary>
    public static void ReadAhead()
    {
        if (known != null)
            return;
        known = Read();
        PicturesAhead.Asked = [];
        // The few that the program draws itself take longest, and the first windows want them.
        SleepIcon.DrawAhead();
        HideObjectIcon.DrawAhead();
        ZyrJoystickLockSprites.DrawAhead();
        PressFlash.DrawAhead();
        PicturesAhead.Begin(known);
        ZyrFloatingText.HitAtlas.ReadAhead();
    }

    /// <summary>The player is in the world: keeps the names for the next time.</summary>
    public static void Keep()
    {
        if (known == null || PicturesAhead.Asked is not { } asked)
            return;
        var (before, inVain) = (known, Drop());
        var names = before.Except(inVain, StringComparer.OrdinalIgnoreCase).Union(asked, StringComparer.OrdinalIgnoreCase).Take(MostNames).ToArray();
        if (names.Length == before.Count && inVain.Count == 0)
            return;
        var file = File;
        _ = ZyrLoads.Run("names of pictures", () => Write(file, names));
    }

    /// <summary>Stops without learning anything: the player turned back.</summary>
    /// <returns>The pictures that nobody asked for.</returns>
    public static IReadOnlyCollection<string> Drop()
    {
        (known, PicturesAhead.Asked) = (null, null);
        return PicturesAhead.End();
    }

    static List<string> Read()
    {
        try
        {
            return [.. System.IO.File.ReadLines(File).Take(MostNames)];
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            return []; // the first time, mostly
        }
    }

    static void Write(string file, string[] names)
    {
        try
        {
            WholeFile.Write(file, Encoding.UTF8.GetBytes(string.Join('\n', names)));
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Info($"[ZyrMobile] {file}: {failure.Message}");
        }
    }
}
