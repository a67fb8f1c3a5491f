/*
 * Runs the board on which parties look for members: pages of entries, players' changes to their
 * own, and requests to join. One list holds the invented entries, whose Leader is null, and those
 * of players. If an entry's leader has a client, Join has Ask store the request and send it to
 * him, and Answer later picks it up by its number and lets PartyAnswers form or fill the party.
 * The board itself answers for other entries after a pause. Its lists, too, rely on the lock held
 * while packets are answered.
 */
using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// The parties that look for members. Only the neighbour's takes anybody in; and she asks to join whoever
/// looks for members himself.
/// </summary>
sealed class PartyBoard(Village village, Neighbour neighbour, PartyAnswers parties) : ISubject
{
    const byte Accepted = 1, Refused = 2, PageSize = 14;
    const ushort NoSuchParty = 0x2C1C, WrongLevel = 0x2C1E, InPartyAlready = 0x2C12;
    /// <summary>
    /// Invented entries count up from 1 to 27, one more than there are titles, and so stay below
    /// FirstOwn. Players' entries and join requests share one counter that is raised before use, so
    /// theirs start at 101.
    /// </summary>
    const uint NeighboursNumber = 1, FirstOwn = 100;

    /// <summary>So many of the first also take beginners.</summary>
    const int ForBeginners = 5;

    static readonly TimeSpan Thinks = TimeSpan.FromSeconds(1.5);

    /// <summary>What their leaders write, in the same order.</summary>
    static readonly string[] titles =
    [
        "Mushrooms first, wolves later", "Two more for the boar king", "Turnips to carry, strong arms wanted", "Slow walkers welcome",
        "Healer looks for people who fall over a lot", "To the far hill and back before supper", "Who helps me find the third wolf?", "We share everything, even the soup",
        "Boars by day, songs by night", "Quiet people, loud hammers", "Help with the warden's round", "One archer short", "Somebody has to carry the lantern",
        "We wait for whoever is late", "The smith wants teeth, we want you", "No plan, good boots", "A shield for our healer, please", "Robbers on the road? Not for long",
        "Three errands, one walk", "Only after dark", "We know where the big ones sleep", "Cook with us, fight beside us", "An errand too heavy for one",
        "Tea before every battle", "Down into the deep, bring a light", "Old hands, and who wants to be one",
    ];

    readonly List<(PartyMatchEntry Entry, PracticeCharacter? Leader)> entries = [.. Enumerable.Range(0, titles.Length + 1).Select(i => (Foreign(i), (PracticeCharacter?)null))];
    /// <summary>
    /// Keyed by the number of the request, not of the entry; Ask adds to it and Answer takes out.
    /// </summary>
    readonly Dictionary<uint, (uint Number, PracticeCharacter Joiner)> requests = [];
    uint last = FirstOwn;

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(PartyProtocol.MatchListRequest, (client, who, request) => client.Send(Page(who, request.ReadUInt8())));
        server.OnPlayer(PartyProtocol.MatchRegisterRequest, Register);
        server.OnPlayer(PartyProtocol.MatchModifyRequest, Register);
        server.OnPlayer(PartyProtocol.MatchDeleteRequest, Delete);
        server.OnPlayer(PartyProtocol.MatchJoin, Join);
        server.OnPlayer(PartyProtocol.MatchAnswer, Answer);
        server.OnPlayer(PartyMatchMembersProtocol.RequestOpcode, (client, _, request) => TellMembers(client, request.ReadAscii()));
    }

    /// <summary>
    /// Apart from the names and titles, an entry follows from i alone. For i = 5: number 6, race 1,
    /// three members, settings 4, levels 6 to 30. The first five start at level 1. PartyLeaders
    /// must have a name for each title.
    /// </summary>
    static PartyMatchEntry Foreign(int i) => new()
    {
        Number = NeighboursNumber + (uint)i, Leader = i == 0 ? Names.People.Neighbour : Names.People.PartyLeaders[i - 1], Race = (byte)(i % 2), Members = (byte)(1 + i % 3), Settings = (byte)(i % 2 == 0 ? 7 : 4),
        Purpose = (byte)(i % 4 == 3 ? 1 : 0), MinLevel = (byte)(i < ForBeginners ? 1 : 1 + i), MaxLevel = (byte)(20 + 2 * i), Title = i == 0 ? "A walk with company" : titles[i - 1],
    };

    // Mine stands first on each page, and those that he has the level for before all others.
    Packet Page(PracticeCharacter who, byte page)
    {
        // Entries of players whom the village no longer knows go when somebody opens the board;
        // invented ones have no Leader and stay.
        entries.RemoveAll(each => each.Leader is { } gone && !village.Knows(gone));
        var mine = entries.Where(each => each.Leader == who).ToList();
        // Who has joined somebody looks for nobody.
        var neighbourIsTaken = parties.Of(neighbour.Person) is { } hers && hers.Leader != neighbour.Person;
        // OrderBy is stable, so the fitting entries keep their order among themselves, and so do
        // the others.
        var seeking = entries.Except(mine).Where(each => each.Entry.Number != NeighboursNumber || !neighbourIsTaken).OrderBy(each => Suits(each.Entry, who) ? 0 : 1).ToList();
        // Rounds up: 27 entries make (27 + 13) / 14 = 2 pages, and none still make one. A page
        // past the end becomes the last, so 9 of 2 gives page 1, counted from 0. His own entries
        // come on top and may make a page longer than 14.
        var pages = Math.Max((seeking.Count + PageSize - 1) / PageSize, 1);
        page = (byte)Math.Min(page, pages - 1);
        List<PartyMatchEntry> shown = [.. mine.Concat(seeking.Skip(page * PageSize).Take(PageSize)).Select(static each => each.Entry)];
        var packet = new Packet(PartyProtocol.MatchListResponse);
        packet.WriteUInt8Array([Accepted, (byte)pages, page, (byte)shown.Count]);
        foreach (var entry in shown)
        {
            packet.WriteUInt32Array<uint>([entry.Number, 0]);
            packet.WriteAscii(entry.Leader);
            // The leader's party is counted as it is now, if he is found and has one; otherwise
            // the entry's own number is shown.
            packet.WriteUInt8Array([entry.Race, village.Find(entry.Leader) is PracticeCharacter leader && parties.Of(leader) is { } party ? (byte)party.Members.Count : entry.Members]);
            WriteTerms(packet, entry);
        }
        return packet;
    }

    static bool Suits(PartyMatchEntry entry, PracticeCharacter who) => who.Level >= entry.MinLevel && who.Level <= entry.MaxLevel;

    /// <summary>
    /// Serves registering and modifying, which are told apart by the opcode. The second number is
    /// read just to get past it, as the terms after it must be read in the order they were sent.
    /// </summary>
    void Register(ServerClient client, PracticeCharacter who, Packet request)
    {
        var (number, _) = (request.ReadUInt32(), request.ReadUInt32());
        var isNew = request.Opcode == PartyProtocol.MatchRegisterRequest;
        // To modify, number and owner must both match, so nobody changes another's entry. When
        // nothing fits, Find gives a default pair whose Entry is null.
        var entry = isNew ? new() { Number = ++last, Leader = who.Name } : entries.Find(each => each.Leader == who && each.Entry.Number == number).Entry;
        var response = isNew ? PartyProtocol.MatchRegisterResponse : PartyProtocol.MatchModifyResponse;
        if (entry == null)
        {
            Refuse(client, response);
            return;
        }
        (entry.Settings, entry.Purpose, entry.MinLevel, entry.MaxLevel, entry.Title) =
            (request.ReadUInt8(), request.ReadUInt8(), request.ReadUInt8(), request.ReadUInt8(), request.ReadAscii());
        entry.Members = (byte)(parties.Of(who)?.Members.Count ?? 1);
        var answer = new Packet(response);
        answer.WriteUInt8(Accepted);
        answer.WriteUInt32Array<uint>([entry.Number, 0]);
        WriteTerms(answer, entry);
        client.Send(answer);
        // A modified entry was changed in place and is in the list already; adding it would show
        // it twice.
        if (!isNew)
            return;
        entries.Add((entry, who));
        village.After(Thinks, client, () => NeighbourAsks(client, entry.Number));
    }

    void Delete(ServerClient client, PracticeCharacter who, Packet request)
    {
        var number = request.ReadUInt32();
        if (entries.RemoveAll(each => each.Leader == who && each.Entry.Number == number) == 0)
        {
            Refuse(client, PartyProtocol.MatchDeleteResponse);
            return;
        }
        var answer = new Packet(PartyProtocol.MatchDeleteResponse);
        answer.WriteUInt8(Accepted);
        answer.WriteUInt32(number);
        client.Send(answer);
    }

    void Join(ServerClient client, PracticeCharacter who, Packet request)
    {
        var number = request.ReadUInt32();
        var (entry, leader) = entries.Find(each => each.Entry.Number == number);
        if (entry == null)
            Refuse(client, PartyProtocol.MatchJoinResponse);
        else if (parties.Of(who) != null)
            Refuse(client, PartyProtocol.MatchJoinResponse, InPartyAlready);
        else if (!Suits(entry, who))
            Refuse(client, PartyProtocol.MatchJoinResponse, WrongLevel);
        else if (leader != null && village.ClientOf(leader) is { } partner)
            Ask(partner, number, who);
        else
            village.After(Thinks, client, () =>
            {
                // He may have found a party during the wait; then he gets no answer from here.
                if (parties.Of(who) != null)
                    return;
                // Only number 1 can give a party, and only while the neighbour is willing and
                // there. Other entries that reach this point end up with null and are declined.
                // The party she is in comes before a new one with her entry's terms.
                var party = neighbour.Refuses || number != NeighboursNumber || !village.Holds(neighbour.Person) ? null
                    : parties.Of(neighbour.Person) ?? parties.Form(neighbour.Person, entry.Settings);
                client.Send(PartyProtocol.MatchJoinResponse, Accepted, party is { IsFull: false } ? PartyProtocol.AnswerAccept : PartyProtocol.AnswerRefuse, 0);
                if (party is { IsFull: false })
                    parties.Join(party, who);
            });
    }

    /// <summary>
    /// Made up from the entry, so the same entry gives the same people. Number 6 with three members
    /// has its leader at level 6, then the fellows at 13 and 14, modulo the length, at levels 7 and
    /// 8; the races are 1, 0, 1.
    /// </summary>
    static IEnumerable<(string Name, byte Race, byte Level)> MembersOf(PartyMatchEntry entry) => Enumerable.Range(0, entry.Members)
        .Select(i => (i == 0 ? entry.Leader : Names.People.PartyFellows[(entry.Number * 2 + i) % Names.People.PartyFellows.Length], (byte)((entry.Race + i) % 2), (byte)(entry.MinLevel + i)));

    void NeighbourAsks(ServerClient client, uint number)
    {
        // Checked after the pause, since she may have found a party by then or the entry may be
        // deleted.
        if (!neighbour.Refuses && village.Find(Names.People.Neighbour) is { } she && parties.Of(she) == null && entries.Exists(each => each.Entry.Number == number))
            Ask(client, number, she);
    }

    void TellMembers(ServerClient client, string leader)
    {
        if (entries.Find(each => each.Entry.Leader == leader).Entry is not { } entry)
            return;
        var packet = new Packet(PartyMatchMembersProtocol.MembersOpcode);
        packet.WriteUInt8(entry.Members);
        foreach (var (i, (name, race, level)) in MembersOf(entry).Index())
        {
            packet.WriteAscii(name);
            packet.WriteUInt8Array([race, level]);
            packet.WriteUInt32Array<uint>([Names.Masteries.Blades, i % 2 == 0 ? Names.Masteries.Bows : 0]);
        }
        client.Send(packet);
    }

    void Ask(ServerClient leader, uint number, PracticeCharacter joiner)
    {
        const byte withGuild = 4;

        var request = ++last;
        requests[request] = (number, joiner);
        var packet = new Packet(PartyProtocol.MatchJoin);
        packet.WriteUInt32Array<uint>([request, joiner.Id, 0, Names.Masteries.Blades, 0]);
        packet.WriteUInt8(withGuild);
        PracticeParty.Write(packet, joiner, (PartyFields)0x7F);
        leader.Send(packet);
    }

    void Answer(ServerClient client, PracticeCharacter who, Packet answer)
    {
        var (request, _, says) = (answer.ReadUInt32(), answer.ReadUInt32(), answer.ReadUInt8());
        // Remove finds the request and strikes it off at once, so a second answer to it does
        // nothing.
        if (!requests.Remove(request, out var asked))
            return;
        village.ClientOf(asked.Joiner)?.Send(PartyProtocol.MatchJoinResponse, Accepted, says, 0);
        var (entry, leader) = entries.Find(each => each.Entry.Number == asked.Number);
        // If the entry was deleted meanwhile, leader is null and differs from who, so entry is not
        // null past this point. The joiner may also have joined elsewhere, or the party filled up,
        // since the request was made.
        if (says != PartyProtocol.AnswerAccept || leader != who || parties.Of(asked.Joiner) != null || parties.Of(who) is { IsFull: true })
            return;
        var party = parties.Of(who);
        if (party == null)
        {
            party = parties.Form(who, entry.Settings);
            // Join sends the members news of the newcomer, so the leader's client has to know the
            // new party first.
            client.Send(party.Describe());
        }
        parties.Join(party, asked.Joiner);
    }

    static void WriteTerms(Packet packet, PartyMatchEntry entry)
    {
        packet.WriteUInt8Array([entry.Settings, entry.Purpose, entry.MinLevel, entry.MaxLevel]);
        packet.WriteAscii(entry.Title);
    }

    /// <summary>
    /// Low byte first, as in PartyAnswers: WrongLevel, 0x2C1E, goes out as 1E 2C.
    /// </summary>
    static void Refuse(ServerClient client, ushort response, ushort why = NoSuchParty) => client.Send(response, Refused, (byte)(why & 0xFF), (byte)(why >> 8));
}
