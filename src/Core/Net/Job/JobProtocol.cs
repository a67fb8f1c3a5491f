using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>The league of traders, thieves and hunters: what its officials are asked.</summary>
public static partial class JobProtocol
{
    // In league matters 0 is no job; a suit says it otherwise, see JobSuitRules.
    public const byte NoJob = 0, Trader = 1, Thief = 2, Hunter = 3;

    public const ushort JoinRequest = 0x70E1, LeaveRequest = 0x70E2, AliasRequest = 0x70E3, RankingRequest = 0x70E4, OutcomeRequest = 0x70E5, PreviousJobRequest = 0x70E6,
        JoinAnswer = 0xB0E1, LeaveAnswer = 0xB0E2, AliasAnswer = 0xB0E3, RankingAnswer = 0xB0E4, OutcomeAnswer = 0xB0E5, PreviousJobAnswer = 0xB0E6,
        Update = 0x30E6;

    public const byte AliasCheck = 0, AliasRegister = 1, RankActivity = 0, RankContribution = 1, OutcomeAsk = 0, OutcomeCollect = 1;

    /// <summary>Type of the system lines that tell what the league did.</summary>
    public const byte SystemType = SystemLineKind.Game;

    public static bool IsJob(byte job) => job is >= Trader and <= Hunter;

    public static Packet Join(uint npcUid, byte job) => Ask(JoinRequest, npcUid, job);
    public static Packet Leave(uint npcUid) => Ask(LeaveRequest, npcUid);

    /// <param name="kind"><see cref="AliasCheck"/> asks whether it is free.</param>
    public static Packet Alias(uint npcUid, byte kind, string? alias)
    {
        var packet = Ask(AliasRequest, npcUid, kind);
        packet.WriteAscii(alias ?? "", ZyrText.PlayerTextCodePage);
        return packet;
    }

    public static Packet Ranking(uint npcUid, byte job, byte kind) => Ask(RankingRequest, npcUid, job, kind);
    public static Packet Outcome(uint npcUid, byte kind) => Ask(OutcomeRequest, npcUid, kind);
    public static Packet PreviousJob(uint npcUid) => Ask(PreviousJobRequest, npcUid);

    static Packet Ask(ushort opcode, uint npcUid, params ReadOnlySpan<byte> more)
    {
        var packet = new Packet(opcode);
        packet.WriteUInt32(npcUid);
        foreach (var value in more)
            packet.WriteUInt8(value);
        return packet;
    }
}
