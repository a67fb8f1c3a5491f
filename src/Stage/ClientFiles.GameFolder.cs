using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Stage;

// Where the game folder is, and in which form it must have the game files.
public static partial class ClientFiles
{
    /// <summary>The preference that names a game folder the player chose.</summary>
    public const string PrefKey = "ZyrMobile.ClientRoot";

    public static IReadOnlyList<string> RequiredArchives => GameFileCheck.RequiredArchives;

    /// <summary>The chosen folder while it exists, else the program's own.</summary>
    public static string Root
    {
        get => Preferences.Current.Get(PrefKey, "") is { Length: > 0 } chosen && Directory.Exists(chosen) ? chosen : InstallRoot;
        set
        {
            Preferences.Current.Set(PrefKey, value ?? "");
            Preferences.Current.Save();
            Reload();
        }
    }

    public static string InstallRoot => Device.DataFolder;

    /// <summary>A player's desktop program keeps its files loose; a pack archive there is a leftover of another program.</summary>
    public static bool FoldersOnly => ZyrPlatform.IsDesktop && ZyrPlatform.IsPlayerGame;

    /// <summary>Only the program's own folder may be written.</summary>
    public static bool Writable => Plain(Root) == Plain(InstallRoot);

    public static bool HasRequiredFiles => RequiredArchives.All(Files.HasArchive);

    static string Plain(string folder) => Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder));
}
