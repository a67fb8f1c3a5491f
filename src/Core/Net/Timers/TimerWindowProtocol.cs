using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>What becomes of the clock.</summary>
public enum TimerAction : byte
{
    None, Hide, Run,
}

/// <summary>What the war for the flag tells the clock. <see cref="NoticeProtocol.ReadFlagWorld"/> words the same notices.</summary>
public static class TimerWindowProtocol
{
    /// <summary>How long a round lasts.</summary>
    public const uint FlagWarMs = 20 * 60 * 1000;
    public const byte NoTeam = NoticeTexts.NoTeam;
    public const string FlagWarMissionKey = "UIIT_MSG_FLAGWAR_GAME_START_MISSION";

    /// <param name="missionLine">The player is told what to do.</param>
    public static TimerAction ReadFlagWorld(Packet? packet, uint myWorldId, out uint ms, out bool missionLine)
    {
        const byte left = 5, roundBegins = 8, roundEnds = 9, arena = 255, roundRuns = 14;

        (ms, missionLine) = (0, false);
        var read = new KeepReader(packet);
        switch (read.U8())
        {
            case left or roundEnds:
                return TimerAction.Hide;
            case roundBegins when read.U16() == (ushort)myWorldId && !read.Missed:
                (ms, missionLine) = (FlagWarMs, true);
                return TimerAction.Run;
            case arena when read.U8() == roundRuns:
                var passed = read.U32();
                if (read.Missed)
                    return TimerAction.None;
                ms = FlagWarMs - Math.Min(passed, FlagWarMs);
                return TimerAction.Run;
            default:
                return TimerAction.None;
        }
    }

    public static bool HidesOnCharacterData(byte myTeam) => myTeam == NoTeam;
}
