using ZyrMobile.Data;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Who rages and who is half seen, and how that looks. Without it everybody looks as usual.</summary>
public sealed class ZyrBerserkFeature : WorldFeature
{
    public static bool InBerserk(ZyrEntity? entity) => false;

    /// <summary>As the server told it: 0 usual, 1 rage, 2 untouchable, 4 half seen.</summary>
    public static byte BodyState(ZyrEntity? entity) => 0;

    /// <summary>The size of a body that rage has changed.</summary>
    public static float? BaseScale(ZyrEntity? entity) => null;

    /// <summary>How the blows of somebody look who rages.</summary>
    public static SkillAniSet? DecoOf(ZyrEntity? entity) => null;
}
