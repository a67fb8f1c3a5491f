namespace ZyrMobile.Data;

// The arrow on the pills that fold panels, the chat's and all others.
public static partial class ChatPanelRules
{
    /// <summary>Side of the picture of the chevron that folds panels, in pixels.</summary>
    public const int FoldChevronTexture = 32;

    /// <summary>How much of a pixel the chevron covers, 0 to 1; rows from the bottom.</summary>
    public static float FoldChevronCoverage(int x, int y)
    {
        // Its point, and how far its arms reach across and up.
        const float pointX = 16, pointY = 11, arm = 10, halfStroke = 2.5f;
        var (across, up) = (Math.Abs(x + 0.5f - pointX), y + 0.5f - pointY);
        var nearest = Math.Clamp((across + up) / 2, 0, arm);
        var away = MathF.Sqrt((across - nearest) * (across - nearest) + (up - nearest) * (up - nearest));
        return Math.Clamp(halfStroke - away + 0.5f, 0, 1);
    }
}
