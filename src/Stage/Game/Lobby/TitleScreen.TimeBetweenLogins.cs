namespace ZyrMobile.Stage.Game.Lobby;

// How soon one may try again.
public sealed partial class TitleScreen
{
    /// <summary>Seconds from the beginning of a login to that of the next.</summary>
    public const float ConnectCooldown = 3;
}
