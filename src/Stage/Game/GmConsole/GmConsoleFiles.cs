using System.Buffers;
using ZyrMobile.Engine.Platform;
using ZyrMobile.IO;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// A game master's files. His own settings lie beside the player's options, command files and prepared texts in the data folder;
/// a command reaches nothing outside it.
/// </summary>
static class GmConsoleFiles
{
    public const string Macros = "srch.txt", Waypoints = "gmwpfort.dat", RallyPoints = "RallyPoint.txt";

    const string CommandFile = "GM console file ";
    const int MaxBytes = 1 << 20;

    // What leads into other folders, to other drives or to a file's hidden streams.
    static readonly SearchValues<char> leadsAway = SearchValues.Create("/\\:\0");

    public static string Folder => Device.DataFolder;

    public static byte[]? Load(string setting) => ReadWhole(setting, SettingPath(setting));

    public static void Save(string setting, byte[] bytes) => Try(setting, () =>
    {
        Directory.CreateDirectory(Path.GetDirectoryName(SettingPath(setting))!);
        WholeFile.Write(SettingPath(setting), bytes);
    });

    /// <summary>A command file; null when there is none of that name.</summary>
    public static byte[]? Read(string name) => IsPlain(name) ? ReadWhole(CommandFile + name, Path.Combine(Folder, name)) : null;

    public static void Append(string name, string text) => Try(CommandFile + name, () =>
    {
        Directory.CreateDirectory(Folder);
        File.AppendAllText(Path.Combine(Folder, name), text, ZyrText.CodePage(ZyrText.PlayerTextCodePage));
    });

    static bool IsPlain(string name) => !name.AsSpan().ContainsAny(leadsAway) && name.Trim('.', ' ').Length > 0;

    static string SettingPath(string setting) => Path.Combine(Device.DataFolder, OptionSet.Folder, setting);

    /// <param name="what">What the log calls it.</param>
    static byte[]? ReadWhole(string what, string path)
    {
        byte[]? bytes = null;
        Try(what, () => bytes = new FileInfo(path) is { Exists: true, Length: <= MaxBytes } ? File.ReadAllBytes(path) : null);
        return bytes;
    }

    static void Try(string what, Action work)
    {
        try
        {
            work();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[ZyrMobile] {what}: {failure.Message}");
        }
    }
}
