namespace ZyrMobile.Stage.Game;

/// <summary>Notices that the server sends beside the game's own.</summary>
public static class ZyrBrenxNoticesFeature
{
    /// <summary>Since the server last said that it puts the player out; negative when it never did.</summary>
    public static double SecondsSinceKickNotice => -1;
}
