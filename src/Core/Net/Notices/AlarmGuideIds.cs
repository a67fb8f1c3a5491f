namespace ZyrMobile.Net;

/// <summary>Numbers of the icons that call the player to something.</summary>
public static class AlarmGuideIds
{
    public const int EventGuide = 41, QuestInfo = 46;

    /// <summary>Most icons at a time.</summary>
    public const int MaxIcons = 82;

    /// <summary>No other number gets an icon. The last range is the server's own.</summary>
    public static bool IsKnown(int id) =>
        id is EventGuide or QuestInfo or 55 or 165 or 179 or 198 or 30006 or 31001 or 31002 or 31010 or 31011 or 31024 or 31069 or (>= 31110 and <= 31114) or (>= 59000 and <= 59999);
}
