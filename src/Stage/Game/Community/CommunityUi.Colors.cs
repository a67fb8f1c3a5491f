namespace ZyrMobile.Stage.Game.Community;

// Colours of the windows about friends, guilds and academies, 0xAARRGGBB.
public static partial class CommunityUi
{
    public const uint Beige = 0xFFEFDAA4, White = 0xFFFFFFFF;

    /// <summary>In the academy: what the player may do there, its guardian, and his own academy among those that look for members.</summary>
    public const uint AcademyMine = 0xFFFFF5DA, GuardianName = 0xFFFFE194, MatchMine = 0xFF87FAFF;
}
