/*
 * Keeps the parties and answers requests to form, join, leave and kick. Invite refuses at once or
 * hands the question to offers; when the answer comes, it checks again, since things may have
 * changed, and only then fills a party. Of finds membership by searching the parties, so a caller
 * must see that somebody is in none before adding him. News goes to the members through Tell. The
 * lists have no lock of their own and lean on the one PacketServer holds while it answers.
 */
using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>Parties: players form them, with each other and with those who live in the village.</summary>
sealed class PartyAnswers(Village village, Fights fights, Offers offers) : ISubject
{
    const byte Accepted = 1, Refused = 2;
    const ushort InvalidTarget = 3, Full = 0x2C08, NewRefused = 0x2C0C, NoParty = 0x2C0D, InPartyAlready = 0x2C12, JoinRefused = 0x2C17;

    readonly List<PracticeParty> parties = [];
    readonly HashSet<PracticeCharacter> away = [];
    uint lastNumber;

    public void AddTo(PacketServer server)
    {
        village.PickedUp += Share;
        fights.Slain += Teach;
        server.OnPlayer(PartyProtocol.CreateRequest, (client, who, request) => Invite(client, who, request.ReadUInt32(), request.ReadUInt8()));
        server.OnPlayer(PartyProtocol.InviteRequest, (client, who, request) => Invite(client, who, request.ReadUInt32(), null));
        server.OnPlayer(PartyProtocol.LeaveRequest, (_, who, _) => Leave(who, PartyLeave.Left));
        // Only the leader may kick, and only another member of his own party; anything else gets
        // no answer. In a party of two, Leave parts it instead of telling of a banishment.
        server.OnPlayer(PartyProtocol.KickRequest, (_, who, request) =>
        {
            var id = request.ReadUInt32();
            if (Of(who) is { } party && party.Leader == who && party.Members.Find(member => member.Id == id) is { } other && other != who)
                Leave(other, PartyLeave.Banished);
        });
    }

    public PracticeParty? Of(PracticeCharacter who) => parties.Find(party => party.Members.Contains(who));

    /// <summary>Somebody of the village asks a player to come along.</summary>
    public void InviteFrom(PracticeCharacter villager, ServerClient client)
    {
        var who = client.Character!;
        if (Of(who) == null)
            offers.AskPlayer(client, villager, PartyProtocol.QuestionNewParty, yes =>
            {
                // Time has passed since the question: the player may be in a party by now, or the
                // villager gone. A party that the villager has by then is used before a new one is
                // formed.
                if (yes && Of(who) == null && village.Holds(villager))
                    Join(Of(villager) ?? Form(villager, Party.DefaultSettings), who);
            }, Party.DefaultSettings);
    }

    public void Lead(PracticeCharacter who)
    {
        if (Of(who) is not { } party || party.Leader == who)
            return;
        party.Leader = who;
        Tell(party, PracticeParty.Leads(who));
    }

    public PracticeParty Form(PracticeCharacter leader, byte settings)
    {
        var party = new PracticeParty(++lastNumber, leader, settings);
        parties.Add(party);
        return party;
    }

    public void Join(PracticeParty party, PracticeCharacter who)
    {
        // Told before he is added, so the news reaches those who were there; the newcomer gets the
        // whole party described instead. Room and other memberships are not checked here, that is
        // up to the caller.
        Tell(party, PracticeParty.Joins(who));
        party.Members.Add(who);
        if (village.ClientOf(who) is not { } client)
            return;
        client.Send(MemberResult(PartyProtocol.JoinResponse, who));
        client.Send(party.Describe());
    }

    /// <summary>Tells the members of each other, and whoever came back from elsewhere of all.</summary>
    public void Live()
    {
        // Walks copies, since Leave may take the party or the member out of the lists, and a List
        // that changes during foreach throws.
        foreach (var party in parties.ToArray())
        {
            foreach (var who in party.Members.ToArray())
            {
                if (village.Holds(who))
                    continue;
                // Somebody the village doesn't know leaves the party; somebody without a client is
                // marked as away. Once he has one again, Remove is true a single time, so the
                // description isn't repeated on the next round.
                if (!village.Knows(who))
                    Leave(who, PartyLeave.Logout);
                else if (village.ClientOf(who) is not { } client)
                    away.Add(who);
                else if (away.Remove(who))
                    client.Send(party.Describe());
            }
            foreach (var news in party.News())
                Tell(party, news);
        }
    }

    // Those who share what they learn all learn from what they see fall.
    void Teach(PracticeCharacter who, Creature beast)
    {
        // ExpShared is a bit in the settings. Below, the slayer is passed over, and a member
        // without a client, or whose client doesn't see the beast, learns nothing.
        if (Of(who) is not { } party || (party.Settings & PartyProtocol.ExpShared) == 0)
            return;
        foreach (var member in party.Members)
            if (member != who && village.ClientOf(member)?.Sees?.Contains(beast) == true)
                Lessons.Teach(village, member, beast);
    }

    // Whoever picks something up keeps it; where drops are shared, the others hear of it.
    void Share(PracticeCharacter who, Goods goods)
    {
        if (Of(who) is not { } party || (party.Settings & PartyProtocol.ItemsShared) == 0)
            return;
        foreach (var member in party.Members.Where(member => member != who))
            village.ClientOf(member)?.Send(PracticeParty.Shares(who, goods));
    }

    /// <summary>
    /// With settings, he asks for a new party; with null, he invites into the one he is in. The
    /// response opcode follows from that.
    /// </summary>
    void Invite(ServerClient client, PracticeCharacter who, uint uid, byte? settings)
    {
        var response = settings == null ? PartyProtocol.InviteResponse : PartyProtocol.CreateResponse;
        var party = Of(who);
        // The first case that fits wins. Whoever is in a full party and asks for a new one hears
        // InPartyAlready; Full is left for invitations into his own. 0 means that nothing stands
        // in the way.
        var refusal = village.Find(uid) is not PracticeCharacter other || other == who ? InvalidTarget
            : Of(other) != null || settings != null && party != null ? InPartyAlready
            : settings == null && party == null ? NoParty
            : party is { IsFull: true } ? Full
            : (ushort)0;
        if (refusal != 0)
        {
            Refuse(refusal);
            return;
        }
        var asked = (PracticeCharacter)village.Find(uid)!;
        offers.Ask(client, asked, party == null ? PartyProtocol.QuestionNewParty : PartyProtocol.QuestionJoinParty, yes =>
        {
            party = Of(who);
            if (!yes || Of(asked) != null || party is { IsFull: true })
            {
                Refuse(party == null ? NewRefused : JoinRefused);
                return;
            }
            if (party == null && settings == null)
            {
                Refuse(NoParty); // it parted meanwhile
                return;
            }
            if (party == null)
            {
                // Settings can't be null here, that case has returned above. The partner is added
                // without Join, so the members get one full description and no news of a joining.
                party = Form(who, settings ?? Party.DefaultSettings);
                client.Send(MemberResult(response, who));
                party.Members.Add(asked);
                Tell(party, party.Describe());
                if (village.ClientOf(asked) is { } partner)
                    partner.Send(MemberResult(PartyProtocol.JoinResponse, asked));
                return;
            }
            // He may have joined one since he asked for a new one; that answer names him, too.
            if (settings == null)
                client.Send(response, Accepted);
            else
                client.Send(MemberResult(response, who));
            Join(party, asked);
        }, party?.Settings ?? settings ?? 0);

        // The code goes low byte first: Full, 0x2C08, is sent as 08 2C.
        void Refuse(ushort code) => client.Send(response, Refused, (byte)code, (byte)(code >> 8));
    }

    // Without its leader, or with one member only, a party parts.
    public void Leave(PracticeCharacter who, PartyLeave reason)
    {
        if (Of(who) is not { } party)
            return;
        // With fewer than three members, at most one would stay. Of three, one who doesn't lead
        // can go and two remain.
        if (party.Leader == who || party.Members.Count < 3)
        {
            Tell(party, PracticeParty.Parts());
            parties.Remove(party);
            return;
        }
        // Told before he is removed, so he hears of his own leaving too.
        Tell(party, PracticeParty.Leaves(who, reason));
        party.Members.Remove(who);
        away.Remove(who);
    }

    void Tell(PracticeParty party, Packet news)
    {
        foreach (var member in party.Members)
            village.ClientOf(member)?.Send(news);
    }

    static Packet MemberResult(ushort opcode, PracticeCharacter who)
    {
        var packet = new Packet(opcode);
        packet.WriteUInt8(Accepted);
        packet.WriteUInt32(who.Id);
        return packet;
    }
}
