namespace ZyrMobile.Net;

/// <summary>Questions that the game knows by a number.</summary>
public static class NumberedBoxes
{
    /// <summary>Whether it closes together with all open questions.</summary>
    public static bool IsListed(int box) => box is 1 or (>= 3 and <= 7) or 9 or (>= 12 and <= 15) or (>= 17 and <= 41) or 45 or 46;
}
