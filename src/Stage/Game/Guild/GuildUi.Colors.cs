namespace ZyrMobile.Stage.Game;

static partial class GuildUi
{
    /// <summary>Of a row in the list of members: whoever isn't in the game is darker.</summary>
    public static Vector4 MemberColor(bool isMaster, bool online) => HudKit.Argb((isMaster, online) switch
    {
        (true, true) => 0xFFFFB541,
        (true, false) => 0xFFA17233,
        (false, true) => 0xFFFFFFFF,
        (false, false) => 0xFF808080,
    });
}
