/*
 * Answers guild members who hand over the lead, vote on it, collect the guild's spoils or read its
 * history. A vote starts in Call, which stores an Election under the guild's id; Tell reads it and
 * Vote adds ballots to it. The first accepted ballot also sets the end of the vote: a timer
 * removes the election, picks the winner and hands the guild over. News reports the start, each
 * ballot and the end to the guild.
 */
using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// Who leads a guild: its master hands it over, or its members vote. Those of the village side with the first who votes,
/// and the vote ends soon after.
/// </summary>
sealed class GuildKeeperAnswers(Village village, GuildAnswers guilds) : ISubject
{
    const byte Accepted = 1;
    const ushort Unknown = 0x4C1D;
    /// <summary>
    /// In milliseconds, and only told to clients. What ends a vote is the three seconds of counting
    /// after a ballot.
    /// </summary>
    const uint TenMinutes = 600_000;

    /// <summary>
    /// The village's ballot must come before the count, so soon has to stay shorter than counting.
    /// </summary>
    static readonly TimeSpan soon = TimeSpan.FromSeconds(0.8), counting = TimeSpan.FromSeconds(3);

    /// <summary>The votes that run, by guild.</summary>
    readonly Dictionary<uint, Election> elections = [];
    uint lastVote;

    public void AddTo(PacketServer server)
    {
        guilds.OnMember(server, GuildKeeperProtocol.MasterLeaveRequest, GuildProtocol.RightAuthority, HandOver);
        guilds.OnMember(server, GuildKeeperProtocol.ReleaseRequest, 0, Call);
        guilds.OnMember(server, GuildKeeperProtocol.VoteInfoRequest, 0, Tell);
        guilds.OnMember(server, GuildKeeperProtocol.VoteRequest, 0, Vote);
        guilds.OnMember(server, GuildKeeperProtocol.CompensationRequest, 0, static (client, guild, _, _) =>
        {
            if (guild.Spoils == 0)
                GuildAnswers.Refuse(client, GuildKeeperProtocol.CompensationRequest, GuildKeeperProtocol.ErrorNoCompensation);
            else
                client.Send(GuildKeeperProtocol.CompensationResponse, [Accepted, .. BitConverter.GetBytes(guild.Spoils)]);
        });
        guilds.OnMember(server, GuildKeeperProtocol.CompensationTakeRequest, GuildProtocol.RightAuthority, static (client, guild, _, _) =>
        {
            // Both right-hand values are worked out before either is stored, so the spoils reach
            // the taker's gold before they become 0.
            var who = client.Character!;
            (who.Belongings.Gold, guild.Spoils) = (who.Belongings.Gold + guild.Spoils, 0);
            client.Send(GuildKeeperProtocol.CompensationTakeResponse, Accepted);
            client.Send(Notices.Gold(who));
        });
        guilds.OnMember(server, GuildKeeperProtocol.GpHistoryRequest, 0, History);
    }

    void HandOver(ServerClient client, PracticeGuild guild, GuildMember by, Packet request)
    {
        request.ReadUInt32(); // the keeper
        var id = request.ReadUInt32();
        // Refuses an id that no member has, and also the present master, who can't be his own
        // successor.
        if (guild.Members.Find(member => member.Id == id) is not { IsMaster: false } next)
        {
            GuildAnswers.Refuse(client, GuildKeeperProtocol.MasterLeaveRequest, Unknown);
            return;
        }
        guilds.HandOver(guild, next);
        client.Send(GuildKeeperProtocol.MasterLeaveResponse, Accepted);
    }

    void Call(ServerClient client, PracticeGuild guild, GuildMember by, Packet request)
    {
        // A guild has one vote at a time; a second call is refused until the timer in Vote has
        // removed the first.
        if (elections.ContainsKey(guild.Id))
        {
            GuildAnswers.Refuse(client, GuildKeeperProtocol.ReleaseRequest, GuildKeeperProtocol.ErrorNotVoteTime);
            return;
        }
        // The members are copied into a new list, so rows keep their meaning if someone joins or
        // leaves during the vote. Ids count up from 1.
        var election = elections[guild.Id] = new(++lastVote, [.. guild.Members]);
        client.Send(GuildKeeperProtocol.ReleaseResponse, Accepted);
        News(guild, GuildKeeperProtocol.VoteNews.Started, election.Id, [GuildKeeperProtocol.VoteKindMaster, .. BitConverter.GetBytes(TenMinutes)]);
    }

    void Tell(ServerClient client, PracticeGuild guild, GuildMember by, Packet request)
    {
        if (!elections.TryGetValue(guild.Id, out var election))
        {
            GuildAnswers.Refuse(client, GuildKeeperProtocol.VoteInfoRequest, GuildKeeperProtocol.VoteErrorNotVoting);
            return;
        }
        var answer = new Packet(GuildKeeperProtocol.VoteInfoResponse);
        answer.WriteUInt8(Accepted);
        answer.WriteUInt32Array<uint>([election.Id, TenMinutes]);
        // The count comes first, then an id and a votes byte for each candidate. A client votes by
        // the row in this order.
        answer.WriteUInt8(election.Candidates.Count);
        foreach (var (row, candidate) in election.Candidates.Index())
        {
            answer.WriteUInt32(candidate.Id);
            answer.WriteUInt8(election.Votes[row]);
        }
        client.Send(answer);
    }

    void Vote(ServerClient client, PracticeGuild guild, GuildMember by, Packet request)
    {
        request.ReadUInt32(); // the keeper
        var (_, row) = (request.ReadUInt32(), request.ReadUInt8());
        // The order matters: Voted.Add comes last, so a ballot for a row that doesn't exist
        // doesn't use up the member's vote. Add gives false for a member who has already voted.
        if (!elections.TryGetValue(guild.Id, out var election) || row >= election.Candidates.Count || !election.Voted.Add(by.Id))
        {
            GuildAnswers.Refuse(client, GuildKeeperProtocol.VoteRequest, GuildKeeperProtocol.VoteErrorNotVoting);
            return;
        }
        client.Send(GuildKeeperProtocol.VoteResponse, Accepted);
        // The voter's own ballot counts at once, and the village adds one for the same row 0.8
        // seconds later. A first vote for row 1 of three thus gives 0, 2, 0.
        Count();
        village.After(soon, Count);
        village.After(counting, () =>
        {
            const byte elected = GuildKeeperProtocol.VoteNews.Elected;

            // Each accepted ballot starts this timer. The first to run removes the election; a
            // later one that finds none stops here, so the guild isn't handed over twice.
            if (!elections.Remove(guild.Id))
                return;
            // IndexOf finds the first row with the highest count, so a tie goes to the lower row:
            // 0, 2, 2 elects row 1.
            var next = election.Candidates[Array.IndexOf(election.Votes, election.Votes.Max())];
            guilds.HandOver(guild, next);
            News(guild, GuildKeeperProtocol.VoteNews.Ended, election.Id, [elected, .. BitConverter.GetBytes(next.Id)]);
        });

        void Count()
        {
            const byte nobodyBefore = 255;

            election.Votes[row]++;
            News(guild, GuildKeeperProtocol.VoteNews.Ballot, election.Id, [nobodyBefore, row, 0]);
        }
    }

    /// <summary>
    /// Kind and vote id lead every message; rest holds the bytes that depend on the kind.
    /// </summary>
    void News(PracticeGuild guild, byte kind, uint vote, ReadOnlySpan<byte> rest)
    {
        var news = new Packet(GuildKeeperProtocol.VoteNewsOp);
        news.WriteUInt8(kind);
        news.WriteUInt32(vote);
        news.WriteUInt8Array(rest);
        guilds.Tell(guild, news);
    }

    static void History(ServerClient client, PracticeGuild guild, GuildMember by, Packet request)
    {
        var answer = new Packet(GuildKeeperProtocol.GpHistoryResponse);
        answer.WriteUInt8(Accepted);
        guild.WriteHistory(answer);
        client.Send(answer);
    }

    /// <summary>
    /// Votes and Candidates share their index: Votes[2] belongs to Candidates[2]. Voted holds the
    /// ids of members who have cast a ballot.
    /// </summary>
    sealed record Election(uint Id, IReadOnlyList<GuildMember> Candidates)
    {
        public byte[] Votes { get; } = new byte[Candidates.Count];
        public HashSet<uint> Voted { get; } = [];
    }
}
