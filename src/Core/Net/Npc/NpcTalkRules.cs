using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Who talks, and which of his lines count.</summary>
public static class NpcTalkRules
{
    public const byte MonsterTalkMode = 2, MonsterNoTalkMode = 5;

    /// <summary>From so near one talks without walking up first, in units.</summary>
    public const float TalkRange = 240, GateTalkRange = GateTeleportRules.Reach;

    /// <summary>Who walks up to somebody stops between these distances before him.</summary>
    public const float WalkNearest = 20, WalkFarthestNpc = 240, WalkFarthestGate = 640;

    public static bool IsKindOfNpc(TypeId type) => type is { Bionic: true, T1: 1, T2: 2, T3: 2 or 4 };

    /// <param name="modes">What the server says he offers.</param>
    public static NpcAnswerBranch BranchOf(TypeId type, IReadOnlyList<byte>? modes) => type switch
    {
        { Bionic: false } => type is { T1: 4, T2: 1 } ? NpcAnswerBranch.Gate : NpcAnswerBranch.None,
        _ when IsKindOfNpc(type) => NpcAnswerBranch.Npc,
        { T1: 1, T2: 2, T3: 1 or 3 } when NpcTalk.SelectHidesDialog(type) && modes != null && !modes.Contains(MonsterNoTalkMode) && modes.Contains(MonsterTalkMode) =>
            NpcAnswerBranch.MonsterOrCos,
        _ => NpcAnswerBranch.None,
    };

    /// <summary>Some lines bring their own numbers.</summary>
    public static bool TakesNumber(byte option) => option is not (NpcTalk.GateDestinations or NpcTalk.ReverseReturn) && NpcTalk.JobOfBranch(option) == 0;

    /// <summary>A line that says nothing is never shown.</summary>
    public static bool LineShows(int number, string? text) => !string.IsNullOrEmpty(text);

    public static float TalkReach(bool gate) => gate ? GateTalkRange : TalkRange;

    /// <summary>How far before somebody the player stops to talk.</summary>
    public static float WalkStop(bool gate, float random01)
    {
        var part = random01 > 0 ? Math.Min(random01, 1) : 0;
        return WalkNearest + ((gate ? WalkFarthestGate : WalkFarthestNpc) - WalkNearest) * part;
    }
}
