using System.Globalization;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Times that are left for quests, packed as the server sends them: seconds, minutes, hours and days in bits 26, 20, 15 and 10.</summary>
public static partial class QuestTime
{
    public const uint NoLimit = uint.MaxValue;
    public const string TimeoutKey = "UIIT_MSG_QUEST_INS_TIMEOUT";

    const int SecondsBit = 26, MinutesBit = 20, HoursBit = 15, DaysBit = 10, MostDays = 31;
    const int Minute = 60, Hour = 3600, Day = 86_400;

    public static int Seconds(uint time) => (int)(time >> SecondsBit);
    public static int Minutes(uint time) => (int)(time >> MinutesBit & 63);
    public static int Hours(uint time) => (int)(time >> HoursBit & 31);
    public static int Days(uint time) => (int)(time >> DaysBit & 31);

    /// <returns>−1 without a limit.</returns>
    public static long TotalSeconds(uint time) => time == NoLimit ? -1 : Days(time) * Day + Hours(time) * Hour + Minutes(time) * Minute + Seconds(time);

    public static uint Pack(long seconds)
    {
        var left = (uint)Math.Clamp(seconds, 0, (MostDays + 1) * Day - 1);
        return left % Minute << SecondsBit | left / Minute % 60 << MinutesBit | left / Hour % 24 << HoursBit | left / Day << DaysBit;
    }

    /// <summary>Hours, minutes and seconds; empty without a limit.</summary>
    public static string Clock(uint time) => time == NoLimit ? "" : string.Create(CultureInfo.InvariantCulture, $"{Hours(time) + 24 * Days(time)}:{Minutes(time)}:{Seconds(time)}");

    public static bool ApplyNoLimitRule(QuestProgress? quest, QuestInfo? info)
    {
        if (quest is not { HasTimeLimit: false } || info is not { NoLimitIsZero: true })
            return false;
        quest.RemainingTime = 0;
        return true;
    }

    /// <summary>In an instance the clock shows only while everything is still to do.</summary>
    public static bool ClockBlocked(QuestProgress? quest, uint worldId) => worldId != MyCharacter.MainWorld && quest?.Tasks.Exists(static task => !task.InProgress) == true;
}
