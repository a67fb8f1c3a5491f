namespace ZyrMobile.Stage;

/// <summary>How the game is played, as the program's start options say.</summary>
public static class ZyrPlatform
{
    /// <summary>Where players of the desktop program get a newer one; empty for nowhere.</summary>
    public static string PcDownloadUrl { get; set; } = "";

    /// <summary>Played with mouse and keyboard; otherwise with fingers, as on phones.</summary>
    public static bool IsDesktop => !EngineHost.Options.Phone;

    /// <summary>A player's game: the publisher's signed configuration names the servers. In a development run the game files do.</summary>
    public static bool IsPlayerGame => !EngineHost.Options.Local;
}
