namespace ZyrMobile.Stage;

/// <summary>Older versions of interface files, which ship in the program's resources, for servers that want them.</summary>
static class OldUiMedia
{
    /// <summary>Has to come before the world's first pictures are read.</summary>
    public static void Decide(ClientSettings? settings)
    {
        foreach (var window in BrenxOldUiFiles.Decide(settings, static name => Resources.Find(name) != null))
            Log.Warning($"[ZyrMobile] the server wants an older window ({window}) whose files this program lacks in Resources/{BrenxOldUiFiles.ResourceFolder}");
    }

    /// <summary>Null when the game's own file counts.</summary>
    public static byte[]? Read(string path) => BrenxOldUiFiles.ResourceName(BrenxOldUiFiles.Served(path)) is { } name ? Resources.Read(name) : null;
}
