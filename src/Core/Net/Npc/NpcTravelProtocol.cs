using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Travel by way of NPCs: back to places of one's own, out of dungeons, party members called to one, and into wars and arenas.</summary>
public static class NpcTravelProtocol
{
    public const ushort SummonList = 0x7519, SummonListResponse = 0xB519, SummonRequest = 0x751A, SummonRequestResponse = 0xB51A;

    /// <summary>The server asks a member whether he comes; it is the number of the leader's own request.</summary>
    public const ushort SummonAsk = SummonRequest;
    public const ushort SummonAnswer = 0x751C, SummonAnswerResponse = 0xB51C, DungeonExit = 0x751D, DungeonExitResponse = 0xB51D;
    public const ushort FlagWarRequest = 0x74B2, FlagWarNotice = FreePvpProtocol.FlagWorldBar, ArenaRequest = 0x74D3;

    /// <summary>Types of the server's messages about refusals.</summary>
    public const int SummonListErrorType = ServerMessages.Interaction, SummonRequestErrorType = ServerMessages.PartySummon,
        SummonAnswerErrorType = ServerMessages.Interaction, DungeonExitErrorType = ServerMessages.Item;

    public const byte TeleportReverse = 5, ReverseToRecallPoint = 2, ReverseToDeathPoint = 3;
    public const int MaxNameBytes = 256, FlagWarMinLevel = 20;

    public const byte ArenaRandom = 0, ArenaParty = 1, ArenaGuild = 2, ArenaJob = 3, ArenaCancel = 4;

    const byte Yes = 1, No = 0, Refused = 2, Joins = 1, Cancels = 2, EventNotice = 255, JoinBox = 12;

    /// <param name="toDeath">To where the player died, not where he was recalled last.</param>
    public static Packet ReverseReturn(uint npcUid, bool toDeath)
    {
        var packet = NpcOnly(NpcProtocol.TeleportRequest, npcUid);
        packet.WriteUInt8Array([TeleportReverse, toDeath ? ReverseToDeathPoint : ReverseToRecallPoint]);
        return packet;
    }

    public static Packet RequestSummonList(uint npcUid) => NpcOnly(SummonList, npcUid);
    public static Packet Summon(uint memberId) => NpcOnly(SummonRequest, memberId);
    public static Packet RequestDungeonExit(uint npcUid) => NpcOnly(DungeonExit, npcUid);

    /// <param name="myMemberId">0 without a party.</param>
    public static Packet AnswerSummon(uint askId, uint myMemberId, bool yes)
    {
        var packet = NpcOnly(SummonAnswer, askId);
        packet.WriteUInt32(myMemberId);
        packet.WriteUInt8(yes ? Yes : No);
        return packet;
    }

    /// <summary>Joins the war for the flag, or leaves it again.</summary>
    public static Packet FlagWarToggle() => new(FlagWarRequest);

    public static Packet ArenaJoin(byte kind, byte rule)
    {
        var packet = new Packet(ArenaRequest);
        packet.WriteUInt8Array([Joins, kind, rule]);
        return packet;
    }

    public static Packet ArenaJoinGuild(byte rule, IReadOnlyList<uint> members)
    {
        var packet = ArenaJoin(ArenaGuild, rule);
        foreach (var member in members)
            packet.WriteUInt32(member);
        return packet;
    }

    public static Packet ArenaCancelRequest()
    {
        var packet = new Packet(ArenaRequest);
        packet.WriteUInt8(Cancels);
        return packet;
    }

    /// <summary>Whom of the party the player can call.</summary>
    /// <returns>False for a list that is cut short.</returns>
    public static bool ReadSummonList(Packet packet, List<SummonRow> rows, out bool accepted, out ushort error)
    {
        const int rowBytes = 8;

        rows.Clear();
        (accepted, error) = (false, 0);
        if (packet.RemainingRead() == 0)
            return false;
        accepted = packet.ReadUInt8() == Yes;
        if (!accepted)
        {
            if (packet.RemainingRead() < sizeof(ushort))
                return false;
            error = packet.ReadUInt16();
            return true;
        }
        if (packet.RemainingRead() == 0)
            return false;
        var count = packet.ReadUInt8();
        if (packet.RemainingRead() < count * rowBytes)
            return false;
        for (var i = 0; i < count; i++)
            rows.Add(new(packet.ReadUInt32(), packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt16()));
        return true;
    }

    /// <summary>True when an answer refuses and says why.</summary>
    /// <param name="onlyTwo">Only a 2 refuses, not whatever isn't a 1.</param>
    public static bool ReadFailure(Packet packet, out ushort error, bool onlyTwo = false)
    {
        error = 0;
        if (packet.RemainingRead() < 1 + sizeof(ushort))
            return false;
        var result = packet.ReadUInt8();
        if (onlyTwo ? result != Refused : result == Yes)
            return false;
        error = packet.ReadUInt16();
        return true;
    }

    /// <summary>Null for a packet that is cut short.</summary>
    public static SummonAskInfo? ReadSummonAsk(Packet packet)
    {
        const int leastBytes = 14;

        if (packet.RemainingRead() < leastBytes)
            return null;
        var id = packet.ReadUInt32();
        packet.ReadUInt32Array(2);
        return packet.TryReadText(MaxNameBytes, out var name) ? new(id, name) : null;
    }

    /// <summary>The player was entered for an event.</summary>
    public static bool IsFlagWarJoinBox(Packet packet) => packet.RemainingRead() > 1 && packet.ReadUInt8() == EventNotice && packet.ReadUInt8() == JoinBox;

    /// <summary>The text key of the server's answer to <see cref="FlagWarToggle"/>; null for other notices.</summary>
    /// <param name="joined">The player asked to join, not to leave.</param>
    public static string? FlagWarAnswerKey(Packet packet, bool joined) =>
        packet.RemainingRead() < 2 || packet.ReadUInt8() != EventNotice || packet.ReadUInt8() != 0 ? null
            : joined ? "UIIT_MSG_FLAGWAR_GAME_JOIN_SUCCES" : "UIIT_MSG_FLAGWAR_GAME_JOIN_CANCEL";

    /// <summary>Whether an NPC offers to join the war for the flag (true) or to leave it; null for neither.</summary>
    public static bool? FlagWarOffer(TalkSelection selection) =>
        selection is { HasFlagWar: true, FlagWar: 1 or 2 } && !selection.Modes.Contains(NpcProtocol.ModeArena) ? selection.FlagWar == 1 : null;

    /// <summary>Which fight in the arena an NPC offers.</summary>
    /// <param name="rules">Bits of the rules that one may choose from.</param>
    public static bool ShowsArena(TalkSelection selection, out byte kind, out byte rules)
    {
        const int registered = 0x8000, kindBits = 0xF, ruleBits = 0xF0;

        (kind, rules) = (0, 0);
        if (selection is not { HasArena: true, Arena: not 0 and var arena } || !selection.Modes.Contains(NpcProtocol.ModeArena))
            return false;
        kind = (arena & registered) != 0 ? ArenaCancel : (byte)(arena & kindBits);
        rules = (byte)(arena & ruleBits);
        return kind < ArenaCancel || (arena & registered) != 0;
    }

    static Packet NpcOnly(ushort opcode, uint id)
    {
        var packet = new Packet(opcode);
        packet.WriteUInt32(id);
        return packet;
    }
}

/// <summary>Somebody of the party calls the player.</summary>
public sealed record SummonAskInfo(uint AskId, string Name);
