/*
 * Builds the requests to a guild's keeper and reads his answers and the notices about votes.
 * Requests are packets that start with one id, mostly the NPC's. Answers go through a KeepReader,
 * which notes in Missed that a packet was too short, so the methods read first and check
 * afterwards. Votes are kept in the Guild that the caller passes: a notice adds one,
 * TryReadVoteInfo fills in its candidates, and only then can ballots be counted on it.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>What a guild's keeper does for its members: its master, the votes about him, wars' compensation and the storage.</summary>
public static partial class GuildKeeperProtocol
{
    public const byte OptionCreate = 18, OptionBreak = 20, OptionLevelUp = 23, OptionMasterLeave = 24, OptionRelease = 25,
        OptionReleaseVote = 26, OptionCompensation = 27, OptionLeave = 28, OptionStorage = 29, OptionGpHistory = 67;

    /// <summary>
    /// An answer has the code of its request plus 0x4000: 0x7103 is answered by 0xB103. The pairs
    /// below keep to this.
    /// </summary>
    public const ushort MasterLeaveRequest = 0x7103, MasterLeaveResponse = 0xB103;
    public const ushort ReleaseRequest = 0x7105, ReleaseResponse = 0xB105;
    public const ushort VoteInfoRequest = 0x7106, VoteInfoResponse = 0xB106;
    public const ushort VoteRequest = 0x7107, VoteResponse = 0xB107;
    public const ushort CompensationTakeRequest = 0x7113, CompensationTakeResponse = 0xB113;
    public const ushort CompensationRequest = 0x7114, CompensationResponse = 0xB114;
    public const ushort VoteNewsOp = 0x3908;
    public const ushort GpHistoryRequest = 0x7501, GpHistoryResponse = 0xB501;
    public const ushort StorageOpenRequest = 0x7250, StorageOpenResponse = 0xB250;
    public const ushort StorageCloseRequest = 0x7251, StorageCloseResponse = 0xB251;
    public const ushort StorageDataRequest = 0x7252, StorageDataResponse = 0xB252;

    /// <summary>The contents of the storage come in parts between the other two.</summary>
    public const ushort StorageBegin = 0x3253, StorageChunk = 0x3255, StorageEnd = 0x3254;

    /// <summary>An NPC who has this service is a keeper.</summary>
    public const byte NpcActionStorage = 15;

    public const byte VoteKindMaster = 0;
    public const ushort ErrorNotVoteTime = 0x4C33, ErrorNoCompensation = 0x4C45, ErrorStorageInUse = 0x4C48, VoteErrorNotVoting = 0x5008;

    /// <summary>Candidates on a page.</summary>
    public const int ListRows = 7;
    public const int MaxRows = 255;
    public const int MaxStorageBytes = 256 * 1024;

    /// <summary>What a vote's notice told.</summary>
    public struct VoteNews
    {
        public const byte Started = 1, Ended = 3, Ballot = 4, TimeLeft = 5;
        public const byte Elected = 1;

        public byte Kind;
        public uint VoteId;

        /// <summary><see cref="Elected"/> or not.</summary>
        public byte Result;
        public uint NewMasterId;
    }

    public static Packet MasterLeave(uint npcUid, uint memberId)
    {
        var packet = GuildProtocol.U32Only(MasterLeaveRequest, npcUid);
        packet.WriteUInt32(memberId);
        return packet;
    }

    /// <summary>
    /// The row is the candidate's place in the vote's Candidates, not his member id, so the list
    /// must still have the order in which TryReadVoteInfo stored it.
    /// </summary>
    public static Packet Vote(uint npcUid, uint voteId, byte row)
    {
        var packet = GuildProtocol.U32Only(VoteRequest, npcUid);
        packet.WriteUInt32(voteId);
        packet.WriteUInt8(row);
        return packet;
    }

    public static Packet Release(uint npcUid) => GuildProtocol.U32Only(ReleaseRequest, npcUid);
    /// <summary>
    /// Unlike its neighbours, this one sends the vote's id instead of the NPC's.
    /// </summary>
    public static Packet VoteInfo(uint voteId) => GuildProtocol.U32Only(VoteInfoRequest, voteId);
    public static Packet TakeCompensation(uint npcUid) => GuildProtocol.U32Only(CompensationTakeRequest, npcUid);
    public static Packet Compensation(uint npcUid) => GuildProtocol.U32Only(CompensationRequest, npcUid);
    public static Packet GpHistory(uint npcUid) => GuildProtocol.U32Only(GpHistoryRequest, npcUid);
    public static Packet StorageOpen(uint npcUid) => GuildProtocol.U32Only(StorageOpenRequest, npcUid);
    public static Packet StorageClose(uint npcUid) => GuildProtocol.U32Only(StorageCloseRequest, npcUid);
    public static Packet StorageData(uint npcUid) => GuildProtocol.U32Only(StorageDataRequest, npcUid);

    /// <summary>What the keeper offers, in the order in which he says it.</summary>
    public static void Options(bool inGuild, bool master, bool voteRunning, List<byte> into)
    {
        ArgumentNullException.ThrowIfNull(into);
        into.Clear();
        if (!inGuild)
        {
            into.Add(OptionCreate);
            return;
        }
        // The order matters, as it is the one shown: a master without a running vote gets 23, 20,
        // 24, 27, 25, 29, 67.
        into.AddRange(master ? [OptionLevelUp, OptionBreak, OptionMasterLeave, OptionCompensation] : [OptionLeave]);
        into.AddRange([voteRunning ? OptionReleaseVote : OptionRelease, OptionStorage, OptionGpHistory]);
    }

    public static GuildRelation? MasterVote(Guild? guild) => guild?.Relations.Find(vote => vote.Kind == VoteKindMaster);
    /// <summary>
    /// A vote with the id 0 counts as none, and so does a missing guild.
    /// </summary>
    public static bool VoteRunning(Guild? guild) => MasterVote(guild) is { Id: not 0 };
    /// <summary>
    /// Rounds down: 90,000 gives 1, and the last 59,999 milliseconds give 0.
    /// </summary>
    public static uint MinutesLeft(uint milliseconds) => milliseconds / 60_000;

    public static bool TryReadResult(Packet? packet, out bool ok, out ushort error) => Read(packet, out ok, out error, out _);

    /// <summary>The candidates of a vote that the guild knows.</summary>
    public static bool TryReadVoteInfo(Packet? packet, Guild guild, out bool ok, out uint voteId, out ushort error)
    {
        ArgumentNullException.ThrowIfNull(guild);
        voteId = 0;
        // A refusal with an error code is a valid answer: the result is true while ok is false,
        // and the guild stays as it was. An answer that is cut short or has an unknown result
        // gives false.
        if (!Read(packet, out ok, out error, out var read) || !ok)
            return !ok && !read.Missed && error != 0;
        (voteId, var timeLeft) = (read.U32(), read.U32());
        // Each candidate takes five bytes, four for his id and one for his votes. They are
        // gathered apart from the vote so that a short packet leaves its old candidates alone.
        var candidates = new VoteCandidate[read.Count(sizeof(uint) + sizeof(byte))];
        for (var i = 0; i < candidates.Length; i++)
            candidates[i] = new() { MemberId = read.U32(), Votes = read.U8() };
        // An answer about a vote that the guild doesn't know is turned down too, though voteId
        // still tells which one it was.
        ok = !read.Missed && guild.FindRelation(voteId) != null;
        if (!ok)
            return false;
        var vote = guild.FindRelation(voteId)!;
        (vote.Value, vote.Loaded) = (timeLeft, true);
        // The list is replaced, not extended: ballots count by place, and leftovers would shift
        // those places.
        vote.Candidates.Clear();
        vote.Candidates.AddRange(candidates);
        return true;
    }

    public static bool TryReadCompensation(Packet? packet, out bool ok, out uint gold, out ushort error)
    {
        var known = Read(packet, out ok, out error, out var read);
        // Gold follows only an acceptance. Read has checked no further than the result, so Missed
        // is looked at once more below.
        gold = ok ? read.U32() : 0;
        return known && !read.Missed;
    }

    public static bool TryReadGpHistory(Packet? packet, List<GpHistoryRow> rows, out bool ok, out ushort error)
    {
        // Four bytes of time, four of points and one of use leave two for the name's field at its
        // shortest.
        const int leastRow = 11;

        ArgumentNullException.ThrowIfNull(rows);
        rows.Clear();
        var known = Read(packet, out ok, out error, out var read);
        for (var count = ok ? read.Count(leastRow) : 0; count > 0; count--)
            rows.Add(new() { Time = read.U32(), Name = read.Text(), Gp = read.U32(), Use = read.U8() });
        if (!read.Missed)
            return known;
        // All rows or none: one that was cut short would otherwise stay in the list with wrong
        // values.
        rows.Clear();
        return ok = false;
    }

    /// <param name="user">Who uses the storage right now, when that is the reason of the refusal.</param>
    public static bool TryReadStorageOpen(Packet? packet, out bool ok, out ushort error, out string user)
    {
        var read = new KeepReader(packet);
        ok = read.Accepted(out error);
        // The name follows this one error only. Reading it after another would make a complete
        // refusal look cut short.
        user = error == ErrorStorageInUse ? read.Text() : "";
        return !read.Missed && (ok || error != 0);
    }

    public static bool TryReadVoteNews(Packet? packet, Guild guild, out VoteNews news)
    {
        ArgumentNullException.ThrowIfNull(guild);
        var read = new KeepReader(packet);
        // Kind and vote id lead each notice; what comes after them depends on the kind.
        news = new() { Kind = read.U8(), VoteId = read.U32() };
        var vote = guild.FindRelation(news.VoteId);
        switch (news.Kind)
        {
            case VoteNews.Started:
                var started = new GuildRelation { Id = news.VoteId, Kind = read.U8(), Value = read.U32() };
                // A vote that is known already keeps its candidates and time when its start is
                // told again; the notice still counts as read.
                if (!read.Missed && vote == null)
                    guild.Relations.Add(started);
                break;
            case VoteNews.Ended:
                news.Result = read.U8();
                // Only an election brings the new master's id. The members' ranks are not changed
                // here: the caller learns of him through news.
                news.NewMasterId = news.Result == VoteNews.Elected ? read.U32() : 0;
                if (!read.Missed)
                    guild.RemoveRelation(news.VoteId);
                break;
            case VoteNews.Ballot:
                var (from, to) = (read.U8(), read.U8());
                read.U8();
                // Until the candidates are loaded there are no places to move a vote between, so
                // the ballot is read but not counted.
                if (!read.Missed && vote is { Loaded: true })
                    MoveVote(vote, from, to);
                break;
            case VoteNews.TimeLeft:
                var left = read.U32();
                if (!read.Missed && vote != null)
                    vote.Value = left;
                break;
            default:
                return false;
        }
        return !read.Missed;
    }

    // Nobody voted before: then the first place lies beyond the list.
    static void MoveVote(GuildRelation vote, byte from, byte to)
    {
        // Votes stay within 0 and 255, since a byte would wrap around. With three candidates, a
        // move from 255 to 1 takes nothing away and gives the second one a vote.
        if (from < vote.Candidates.Count && vote.Candidates[from].Votes > 0)
            vote.Candidates[from].Votes--;
        if (to < vote.Candidates.Count && vote.Candidates[to].Votes < byte.MaxValue)
            vote.Candidates[to].Votes++;
    }

    // False for a result that is neither yes nor no.
    internal static bool Read(Packet? packet, out bool ok, out ushort error, out KeepReader read)
    {
        const byte accepted = 1, refused = 2;

        // The reader is handed on just behind the result, or behind the error of a refusal, so
        // that callers go on from there. Result 1 sets ok, 2 brings an error code, and any other
        // leaves ok false and error 0.
        read = new(packet);
        var result = read.U8();
        ok = result == accepted;
        error = result == refused ? read.U16() : (ushort)0;
        return !read.Missed && result is accepted or refused;
    }
}
