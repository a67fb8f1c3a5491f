using ZyrMobile.Net;

namespace ZyrMobile.Practice.Tables;

/// <summary>The events for which one registers beforehand.</summary>
static class RegisterFiles
{
    public const uint SackRace = 1, Riddles = 2, LanternWalk = 3, News = 4;

    /// <summary>In gold.</summary>
    public const uint RaceFee = 1250;

    public static void Write(PracticeFolder folder) => folder.WriteText("Media", EventRegisterTable.FilePath,
        $"""
        // id	name	description	fee
        {SackRace}	SN_REGISTER_RACE	SN_REGISTER_RACE_DESC	{RaceFee}
        {Riddles}	SN_REGISTER_RIDDLES	SN_REGISTER_RIDDLES_DESC	0
        {LanternWalk}	SN_REGISTER_LANTERNS	SN_REGISTER_LANTERNS_DESC	0
        {News}	SN_REGISTER_NEWS	SN_REGISTER_NEWS_DESC	0

        """);
}
