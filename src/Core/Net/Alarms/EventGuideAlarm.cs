using System.Numerics;

namespace ZyrMobile.Net;

/// <summary>When the icons of the guides show, and which of their pages a player has.</summary>
public static partial class EventGuideAlarm
{
    /// <summary>The newest page, from 1 on; 0 for none.</summary>
    /// <param name="bits">One for each page that the player has.</param>
    public static int PageOf(ulong bits) => 64 - BitOperations.LeadingZeroCount(bits);

    public static bool PageUnlocked(ulong mine, int page) => page is >= 1 and <= 64 && (mine >> page - 1 & 1) != 0;

    public static bool GuardianShown(int level, bool inAcademy) => level < GuardianBelowLevel && !inAcademy;
}
