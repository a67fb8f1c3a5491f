namespace ZyrMobile.Stage.UI;

/// <summary>Lets boxes offer to leave the game.</summary>
public static class ZyrApp
{
    public static bool CanQuit => true;

    public static void Quit() => EngineHost.Current?.Quit();

    /// <summary>The buttons of a box with one more that leaves the game.</summary>
    public static List<(string Label, Action? Action)> WithQuit(string label, IEnumerable<(string Label, Action? Action)>? buttons) =>
        [.. buttons ?? [], (label, Quit)];
}
