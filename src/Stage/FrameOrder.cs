namespace ZyrMobile.Stage;

/// <summary>
/// In which order the game's parts follow each other after all updates: whoever is followed moves before its follower.
/// </summary>
public static class FrameOrder
{
    public const int Riders = 50, Mounts = 60, Entities = 100, Projectiles = 150, Camera = 200, HitNumbers = 205, Weather = 210,
        HeadMarks = 300, MotionEffects = 310, Effects = 320, SkinnedCloth = 330, Glow = 340, Trails = 350, Plates = 400,
        OptionPasses = 410, Windows = 480, TextLists = 490, KeyboardLift = 500, Preview = 510;
}
