using ZyrMobile.Formats;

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

    /// <summary>
    /// Gives the controls of an older window the captions that the game's own file has for the same numbers: only the game
    /// knows the keys of its texts.
    /// </summary>
    public static void TakeCaptions(string path, List<Ui2dtControl> controls)
    {
        if (BrenxOldUiFiles.Served(path) < 0 || ClientFiles.ReadOwnMedia(path) is not { } file)
            return;
        // Numbers come again in other controls, but not each control lies in the same one in both files.
        const int anywhere = -1;
        var captions = new Dictionary<(int, int), string>();
        foreach (var own in Ui2dt.Parse(file))
            if (own.TextKey != "")
            {
                captions.TryAdd((own.ParentId, own.Id), own.TextKey);
                captions.TryAdd((anywhere, own.Id), own.TextKey);
            }
        foreach (var control in controls)
            // The older tabs have signs in their pictures.
            if (control.TextKey == "" && (control.Kind != Ui2dtKind.Tab || BrenxOldUiFiles.Find(control.Picture2) < 0))
                control.TextKey = captions.GetValueOrDefault((control.ParentId, control.Id)) ?? captions.GetValueOrDefault((anywhere, control.Id), "");
    }
}
