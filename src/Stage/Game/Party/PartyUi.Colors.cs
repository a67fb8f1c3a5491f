namespace ZyrMobile.Stage.Game;

// Colours of all party windows.
public static partial class PartyUi
{
    // 0xAARRGGBB.
    public const uint LeaderColor = 0xFFFFE194, OptionColor = 0xFFF0D9A5, IdleColor = 0xFFA79B7A, GreyColor = 0xFF999999, ExitColor = 0xFFFFF5DA,
        MineColor = 0xFF87E9FF, White = 0xFFFFFFFF;

    /// <summary>Of the members' bars in the small board, where the game has no pictures for them.</summary>
    public static readonly Vector4 HpColor = new(0.8f, 0.15f, 0.1f, 1), MpColor = new(0.15f, 0.3f, 0.9f, 1);
}
