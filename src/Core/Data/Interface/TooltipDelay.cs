namespace ZyrMobile.Data;

/// <summary>After how many seconds a tooltip shows, whatever it explains.</summary>
public static class TooltipDelay
{
    /// <summary>While a mouse rests there, and while a finger holds it.</summary>
    public const double Resting = 0.5, Held = 0.5;
}
