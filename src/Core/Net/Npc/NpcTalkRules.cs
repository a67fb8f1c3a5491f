using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Who talks, and which of his lines count.</summary>
public static partial class NpcTalkRules
{
    public const byte MonsterTalkMode = 2, MonsterNoTalkMode = 5;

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
}
