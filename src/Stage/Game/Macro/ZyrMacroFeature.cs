namespace ZyrMobile.Stage.Game.Macro;

/// <summary>What fights for the player by itself, and goes on after a lost connection.</summary>
public static class ZyrMacroFeature
{
    /// <summary>Taken by the next world that begins.</summary>
    public static MacroResume PendingResume { get; set; }

    /// <summary>What ran when the world ended; asking forgets it.</summary>
    public static MacroResume TakeLastRunning() => default;
}
