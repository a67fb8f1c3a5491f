/*
 * Keeps the guilds of the village and answers what players ask of them. Except for founding,
 * requests come through OnMember, which finds guild and member and checks the right before a
 * handler runs. A handler checks its own conditions, answers the asker, changes the PracticeGuild
 * and sends the change to the members with Tell. People belong to a guild by name in its Members;
 * besides, ShowTag and HideTag keep the guild in the character's Guild and in his Notes. From the
 * Notes, Recall brings it back when the village begins anew.
 */
using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// Guilds, which a keeper founds for little gold. The neighbour joins whoever invites her, and one other guild is there
/// to make war on.
/// </summary>
sealed class GuildAnswers(Village village, Neighbour neighbour, ServerSwitches switches) : ISubject
{
    const byte Accepted = 1, Refused = 2;
    const int Price = 1000;
    /// <summary>
    /// What a master's entry shows. OnMember lets masters through by IsMaster, so they don't need
    /// RightAuthority among these.
    /// </summary>
    const uint AllRights = GuildProtocol.RightJoin | GuildProtocol.RightExpel | GuildProtocol.RightUnion | GuildProtocol.RightStorage | GuildProtocol.RightNotice;
    /// <summary>
    /// Reasons for Refuse, which sends them low byte first.
    /// </summary>
    const ushort TooLittleGold = 0x4C0C, Declined = 0x4C16, NameLength = 0x4C18, NameTaken = 0x4C1A, Unknown = 0x4C1D, NotAllowed = 0x4C1E;

    /// <summary>
    /// Those who are invited answer after this time and not at once.
    /// </summary>
    static readonly TimeSpan thinks = TimeSpan.FromSeconds(0.8);

    /// <summary>
    /// Only whole guilds stand here. The other guilds of a union are mere entries in
    /// PracticeGuild.Union, and GuildOf doesn't find them.
    /// </summary>
    readonly List<PracticeGuild> guilds = [];
    /// <summary>
    /// Guilds and union entries draw their numbers from this one counter. It goes up before it is
    /// used, so the first is 101.
    /// </summary>
    uint lastId = 100;

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(GuildProtocol.CreateRequest, Found);
        On(GuildProtocol.InviteRequest, GuildProtocol.RightJoin, Invite);
        On(GuildProtocol.ExpelRequest, GuildProtocol.RightExpel, Expel);
        On(GuildProtocol.NoticeRequest, GuildProtocol.RightNotice, WriteNotice);
        On(GuildProtocol.DisbandRequest, GuildProtocol.RightAuthority, Disband);
        On(GuildProtocol.LevelUpRequest, GuildProtocol.RightAuthority, Rise);
        On(GuildProtocol.PermissionsRequest, GuildProtocol.RightAuthority, GiveRights);
        On(GuildProtocol.GrantNameRequest, GuildProtocol.RightAuthority, GiveTitle);
        On(GuildProtocol.PositionRequest, GuildProtocol.RightAuthority, GivePost);
        On(GuildProtocol.UnionLeaveRequest, GuildProtocol.RightAuthority, LeaveUnion);
        On(GuildProtocol.UnionInviteRequest, GuildProtocol.RightAuthority, InviteToUnion);
        On(GuildProtocol.UnionExpelRequest, GuildProtocol.RightAuthority, ExpelFromUnion);
        On(GuildProtocol.LeaveRequest, 0, Leave);
        On(GuildProtocol.GpRequest, 0, GivePoints);

        // A right of 0 is open to every member, because any permissions masked with 0 give 0.
        void On(ushort opcode, uint right, Action<ServerClient, PracticeGuild, GuildMember, Packet> answer) => OnMember(server, opcode, right, answer);
    }

    /// <summary>Members need the right for it; others are refused everything.</summary>
    public void OnMember(PacketServer server, ushort opcode, uint right, Action<ServerClient, PracticeGuild, GuildMember, Packet> answer) =>
        server.OnPlayer(opcode, (client, who, request) =>
        {
            // GuildOf has found the guild by this very name, so Find can't come back empty. All
            // bits of the right must be there; a master needs none. Somebody without a guild gets
            // the same refusal as a member without the right.
            if (GuildOf(who) is { } guild && guild.Find(who.Name)! is var member && (member.IsMaster || (member.Permissions & right) == right))
                answer(client, guild, member, request);
            else
                Refuse(client, opcode, NotAllowed);
        });

    /// <summary>Somebody else leads the guild from now on.</summary>
    public void HandOver(PracticeGuild guild, GuildMember to)
    {
        const byte rankAndRights = 20;

        // Touches only the old master and the new one. The old one becomes a plain member without
        // any rights, also without those he had before he led.
        foreach (var member in guild.Members)
            if (member.IsMaster || member == to)
            {
                (member.Class, member.Permissions) = member == to ? (GuildProtocol.ClassMaster, AllRights) : (GuildProtocol.ClassMember, 0);
                Tell(guild, PracticeGuild.Update(GuildProtocol.KindMember,
                    [.. BitConverter.GetBytes(member.Id), rankAndRights, member.Class, .. BitConverter.GetBytes(member.Permissions)]));
            }
    }

    /// <summary>
    /// Goes by name, so nobody may be in two guilds: only the first in the list would be found.
    /// </summary>
    public PracticeGuild? GuildOf(PracticeCharacter who) => guilds.Find(guild => guild.Find(who.Name) != null);

    public IReadOnlyList<PracticeGuild> All => guilds;

    /// <summary>Whether any guild is at war with another.</summary>
    public bool IsWar => guilds.Exists(static guild => guild.Wars.Count > 0);

    /// <summary>Whether somebody's guild has a war with that of the other.</summary>
    public static bool AreAtWar(PracticeCharacter who, PracticeCharacter other) =>
        other.Guild is { } theirs && who.Notes.Of<Membership>().Guild is { } ours && ours.Wars.Values.Any(war => war.EnemyId == theirs.Id);

    /// <summary>
    /// Lies in the character's Notes and so goes with him when the list of guilds is new and empty.
    /// It holds the guild itself, while the character's Guild has only number and name.
    /// </summary>
    sealed class Membership
    {
        public PracticeGuild? Guild { get; set; }
    }

    /// <summary>The village begins anew, and somebody's guild with it, whether he comes or not: nobody else gets its name and number.</summary>
    public void Recall(PracticeCharacter who)
    {
        // Nothing to bring back for somebody who had no guild, or who is no longer among its
        // members.
        if (who.Notes.Of<Membership>().Guild is not { } guild || guild.Find(who.Name) is not { } member)
            return;
        member.Id = who.Id;
        // Raises the counter above every number that the guild brings along. With 100 here, a
        // guild 101 and union entries 201 and 202, it becomes 202 and the next guild gets 203.
        lastId = guild.Union.Select(static other => other.Id).Append(guild.Id).Append(lastId).Max();
        guilds.Add(guild);
    }

    /// <summary>Somebody comes into the world and learns how his guild is.</summary>
    public void Welcome(ServerClient client, PracticeCharacter who)
    {
        // With the switch on, whoever has no guild gets a grown one as he comes in. It goes into
        // the list and into his Notes in one step, so a later Recall finds it.
        if (switches.Guild && GuildOf(who) == null)
            guilds.Add(who.Notes.Of<Membership>().Guild = Grown(who));
        // Comes before the question whether he has a guild himself, since he sees the tags of
        // others in either case. He is left out, as this is about the people around him.
        foreach (var guild in guilds)
            foreach (var member in guild.Members)
                if (village.Find(member.Name) is { } present && present != who)
                {
                    present.Guild = (guild.Id, guild.Name);
                    client.Send(Tag(present, guild, member));
                }
        if (GuildOf(who) is not { } mine)
            return;
        // He is marked as online before the guild is written, so that he finds himself present in
        // his own list.
        var himself = mine.Find(who.Name)!;
        (himself.Online, himself.Level) = (true, who.Level);
        SendAll(client, mine.Whole());
        // Whoever only comes from elsewhere has read its notice.
        if (!client.HasArrived)
            Tell(mine, Status(himself));
    }

    /// <summary>Tells everybody of a guild who is there.</summary>
    public void Tell(PracticeGuild guild, Packet packet)
    {
        // Reaches players with a client whose name is among the members at this moment. So the
        // order of telling and changing Members decides whether somebody who joins or leaves hears
        // of it.
        foreach (var client in village.Players())
            if (guild.Find(client.Character!.Name) != null)
                client.Send(packet);
    }

    /// <summary>
    /// An answer's opcode is that of its request plus 0x4000. The reason is split low byte first:
    /// 0x4C16 goes out as 2, 16, 4C in hex.
    /// </summary>
    public static void Refuse(ServerClient client, ushort request, ushort reason) =>
        client.Send((ushort)(request + 0x4000), Refused, (byte)reason, (byte)(reason >> 8));

    public static void SendAll(ServerClient client, IEnumerable<Packet> packets)
    {
        foreach (var packet in packets)
            client.Send(packet);
    }

    void Found(ServerClient client, PracticeCharacter who, Packet request)
    {
        request.ReadUInt32(); // the keeper
        var name = request.ReadAscii();
        // Each case refuses before anything is changed, so gold and number are used up only by a
        // guild that comes to be. Names that differ only in upper and lower case count as the
        // same.
        if (name.Length < GuildProtocol.NameLeast)
            Refuse(client, GuildProtocol.CreateRequest, NameLength);
        else if (GuildOf(who) != null || guilds.Exists(guild => guild.Name.Equals(name, StringComparison.OrdinalIgnoreCase)))
            Refuse(client, GuildProtocol.CreateRequest, NameTaken);
        else if (who.Belongings.Gold < Price)
            Refuse(client, GuildProtocol.CreateRequest, TooLittleGold);
        else
        {
            who.Belongings.Gold -= Price;
            var guild = new PracticeGuild(++lastId, name);
            // The founder must be a member before ShowTag runs, as it looks him up by name and
            // counts on finding him.
            guild.Members.Add(Joined(who, GuildProtocol.ClassMaster, AllRights));
            guilds.Add(guild);
            var answer = new Packet(GuildProtocol.CreateResponse);
            answer.WriteUInt8(Accepted);
            client.Send(guild.Body(answer));
            client.Send(Notices.Gold(who));
            ShowTag(who, guild);
        }
    }

    void Invite(ServerClient client, PracticeGuild guild, GuildMember by, Packet request)
    {
        // Looked up at once, but judged only after the wait. Anything that is not a person becomes
        // null here and ends as a refusal.
        var invited = village.Find(request.ReadUInt32()) as PracticeCharacter;
        village.After(thinks, client, () =>
        {
            // Asked when the time is up, so that what happened meanwhile counts, such as another
            // guild taking him in. People with a client of their own are not drawn in without
            // being asked, and so are declined here.
            if (invited == null || village.ClientOf(invited) != null || switches.NeighbourRefuses || GuildOf(invited) != null)
            {
                Refuse(client, GuildProtocol.InviteRequest, Declined);
                return;
            }
            client.Send(GuildProtocol.InviteResponse, Accepted);
            Join(guild, invited);
        });
    }

    public void Join(PracticeGuild guild, PracticeCharacter who)
    {
        var member = Joined(who, GuildProtocol.ClassMember, 0);
        // Added before the guild is told, so that Tell reaches the new member too, and before
        // ShowTag, which looks him up in the list.
        guild.Members.Add(member);
        Tell(guild, PracticeGuild.Write(PracticeGuild.Update(GuildProtocol.KindJoined), member));
        Tell(guild, Status(member));
        ShowTag(who, guild);
    }

    /// <summary>Somebody of the village has come back, or is gone.</summary>
    public void Meet(PracticeCharacter who, bool online)
    {
        // People without a guild come and go without a word from here.
        if (GuildOf(who) is not { } guild)
            return;
        var member = guild.Find(who.Name)!;
        member.Online = online;
        Tell(guild, Status(member));
        // Whoever comes back needs his tag shown again to those around him. For somebody who
        // leaves, the changed status is enough.
        if (online)
            ShowTag(who, guild);
    }

    void Expel(ServerClient client, PracticeGuild guild, GuildMember by, Packet request)
    {
        const byte expelled = 2;

        // One pattern for two refusals: a name that nobody in the guild bears, and the master, who
        // can't be expelled.
        if (guild.Find(request.ReadAscii()) is not { IsMaster: false } member)
        {
            Refuse(client, GuildProtocol.ExpelRequest, Unknown);
            return;
        }
        client.Send(GuildProtocol.ExpelResponse, Accepted);
        Part(guild, member, expelled);
    }

    void Leave(ServerClient client, PracticeGuild guild, GuildMember who, Packet request)
    {
        // A guild must not be left without a master. He can disband it, or leave once HandOver has
        // made him a plain member.
        if (who.IsMaster)
        {
            Refuse(client, GuildProtocol.LeaveRequest, NotAllowed);
            return;
        }
        client.Send(GuildProtocol.LeaveResponse, Accepted);
        Part(guild, who);
    }

    void Disband(ServerClient client, PracticeGuild guild, GuildMember by, Packet request)
    {
        client.Send(GuildProtocol.DisbandResponse, Accepted);
        // Tell goes by the guild's Members and not by the list of guilds. They are never emptied
        // here, so the message reaches them, and the loop below can still take the tag from each.
        Tell(guild, PracticeGuild.Update(GuildProtocol.KindDisbanded));
        guilds.Remove(guild);
        foreach (var member in guild.Members)
            HideTag(member);
    }

    public void Part(PracticeGuild guild, GuildMember member, byte reason = 1)
    {
        // Must come before the removal, because Tell passes over whoever is no longer a member,
        // and the one who goes has to hear it too. The reason is 1 for leaving and 2 for being
        // expelled.
        Tell(guild, PracticeGuild.Update(GuildProtocol.KindLeft, [.. BitConverter.GetBytes(member.Id), reason]));
        guild.Members.Remove(member);
        HideTag(member);
    }

    void WriteNotice(ServerClient client, PracticeGuild guild, GuildMember by, Packet request)
    {
        const byte notice = 16;

        (guild.NoticeTitle, guild.NoticeText) = (request.ReadAscii(), request.ReadAscii());
        client.Send(GuildProtocol.NoticeResponse, Accepted);
        // The update is begun with the kind of change alone; title and text are appended in the
        // order in which they were read.
        var update = PracticeGuild.Update(GuildProtocol.KindGuild, notice);
        update.WriteAscii(guild.NoticeTitle);
        update.WriteAscii(guild.NoticeText);
        Tell(guild, update);
    }

    void Rise(ServerClient client, PracticeGuild guild, GuildMember by, Packet request)
    {
        const byte levelAndPoints = 12;
        const ushort highest = 0x4C21, tooPoor = 0x4C31, tooFewPoints = 0x4C32;

        // Both prices are taken for the present level, before it goes up; asked for after that,
        // they would be those of the next step.
        var (who, points, gold) = (client.Character!, GuildProtocol.GpForNextLevel(guild.Level), GuildProtocol.GoldForNextLevel(guild.Level));
        // The first reason that fits is told: the highest level, then too few points of the guild,
        // then too little gold of the player. 0 means that nothing stands in the way.
        var why = guild.Level == GuildProtocol.MaxLevel ? highest : guild.Points < points ? tooFewPoints : who.Belongings.Gold < gold ? tooPoor : (ushort)0;
        if (why != 0)
        {
            Refuse(client, GuildProtocol.LevelUpRequest, why);
            return;
        }
        who.Belongings.Gold -= gold;
        guild.Points -= points;
        // The history gets the points that were paid, under the name of who raised the guild.
        guild.Remember(ServerTime.UtcNow, by.Name, points, PracticeGuild.ForGrowth);
        guild.Level++;
        client.Send(GuildProtocol.LevelUpResponse, Accepted);
        client.Send(Notices.Gold(who));
        // Sent after both have changed, so members get the new level together with the points that
        // are left.
        Tell(guild, PracticeGuild.Update(GuildProtocol.KindGuild, [levelAndPoints, guild.Level, .. BitConverter.GetBytes(guild.Points)]));
    }

    void GiveRights(ServerClient client, PracticeGuild guild, GuildMember by, Packet request)
    {
        // The first byte counts the changes, and each takes 8 bytes, an id and its rights: two
        // changes make 17 bytes. They are copied as they came, to be passed on to the guild below.
        var changes = new byte[1 + request.GetBytes()[0] * 8];
        request.GetBytes().AsSpan(0, changes.Length).CopyTo(changes);
        for (var count = request.ReadUInt8(); count > 0; count--)
        {
            var (id, rights) = (request.ReadUInt32(), request.ReadUInt32());
            // An id that no member has is passed over, and the other changes still count.
            guild.Members.Find(member => member.Id == id)?.Permissions = rights;
        }
        client.Send(GuildProtocol.PermissionsResponse, Accepted);
        Tell(guild, PracticeGuild.Update(GuildProtocol.KindPermissions, changes));
    }

    void GivePoints(ServerClient client, PracticeGuild guild, GuildMember by, Packet request)
    {
        const byte contribution = 8;

        var (who, points) = (client.Character!, request.ReadUInt32());
        // Giving nothing is refused, and so is giving more than he has, which keeps the
        // subtraction below from going under 0.
        if (points == 0 || points > who.SkillPoints)
        {
            Refuse(client, GuildProtocol.GpRequest, NotAllowed);
            return;
        }
        // The same points go from the player to two sums: a gift of 100 takes 100 skill points,
        // and adds 100 to his contribution and 100 to the guild's points.
        who.SkillPoints -= points;
        by.Contribution += points;
        guild.Points += points;
        client.Send(GuildProtocol.GpResponse, [Accepted, .. BitConverter.GetBytes(points)]);
        client.Send(Notices.SkillPoints(who));
        // Members get the new sum of his contributions and not the gift. The guild's own sum
        // follows in an update of its own.
        Tell(guild, PracticeGuild.Update(GuildProtocol.KindMember, [.. BitConverter.GetBytes(by.Id), contribution, .. BitConverter.GetBytes(by.Contribution)]));
        TellPoints(guild);
    }

    /// <summary>Takes points that the guild has.</summary>
    public void Spend(PracticeGuild guild, PracticeCharacter by, uint points, byte use)
    {
        // Nothing is compared here, so the caller must have made sure that the guild has these
        // points.
        guild.Points -= points;
        guild.Remember(ServerTime.UtcNow, by.Name, points, use);
        TellPoints(guild);
    }

    /// <summary>
    /// Tells the points alone, for gifts and spending; Rise tells them together with the level.
    /// </summary>
    void TellPoints(PracticeGuild guild)
    {
        const byte gathered = 8;

        Tell(guild, PracticeGuild.Update(GuildProtocol.KindGuild, [gathered, .. BitConverter.GetBytes(guild.Points)]));
    }

    void GiveTitle(ServerClient client, PracticeGuild guild, GuildMember by, Packet request)
    {
        var id = request.ReadUInt32();
        // The title is read only after the member is found, as it stands behind the id in the
        // request.
        if (guild.Members.Find(member => member.Id == id) is not { } named)
        {
            Refuse(client, GuildProtocol.GrantNameRequest, Unknown);
            return;
        }
        named.GrantName = request.ReadAscii();
        var answer = new Packet(GuildProtocol.GrantNameResponse);
        answer.WriteUInt8(Accepted);
        answer.WriteUInt32Array<uint>([by.Id, id]);
        answer.WriteAscii(named.GrantName);
        client.Send(answer);
        // The asker's answer names both by id. The guild, and he with it, gets this second packet,
        // which names the member by name.
        var notice = new Packet(GuildProtocol.GrantNameChanged);
        notice.WriteUInt32(guild.Id);
        notice.WriteAscii(named.Name);
        notice.WriteAscii(named.GrantName);
        Tell(guild, notice);
    }

    void GivePost(ServerClient client, PracticeGuild guild, GuildMember by, Packet request)
    {
        var (id, post) = (request.ReadUInt32(), request.ReadUInt8());
        if (guild.Members.Find(member => member.Id == id) is not { } member)
        {
            Refuse(client, GuildProtocol.PositionRequest, Unknown);
            return;
        }
        // The post is kept as it comes in the request, and only the asker is told of it.
        member.SiegePosition = post;
        client.Send(GuildProtocol.PositionResponse, [Accepted, .. BitConverter.GetBytes(by.Id), .. BitConverter.GetBytes(id), post]);
    }

    void LeaveUnion(ServerClient client, PracticeGuild guild, GuildMember by, Packet request)
    {
        const byte left = 1;

        client.Send(GuildProtocol.UnionLeaveResponse, Accepted);
        // The whole union is forgotten on this guild's side. The members are then told this
        // guild's own number as the one that has left.
        guild.Union.Clear();
        Tell(guild, PracticeGuild.Update(GuildProtocol.KindUnionLeft, [left, .. BitConverter.GetBytes(guild.Id)]));
    }

    /// <summary>Whoever has no guild yet founds a small one to come along; his is the youngest of the union.</summary>
    void InviteToUnion(ServerClient client, PracticeGuild guild, GuildMember by, Packet request)
    {
        var master = village.Find(request.ReadUInt32()) as PracticeCharacter;
        village.After(thinks, client, () =>
        {
            // Judged after the wait, as in Invite. Besides, the union must have room; its Union
            // list holds this guild's own entry too where Grown has made it, and that one counts.
            if (master == null || village.ClientOf(master) != null || switches.NeighbourRefuses || GuildOf(master) != null || guild.Union.Count >= GuildProtocol.MaxUnionGuilds)
            {
                Refuse(client, GuildProtocol.UnionInviteRequest, Declined);
                return;
            }
            client.Send(GuildProtocol.UnionInviteResponse, Accepted);
            // Exists only as an entry of the union, with the next number of the common counter. It
            // is added at the end, which makes it the youngest.
            var joined = new UnionGuild { Id = ++lastId, Name = $"{master.Name}s", Level = 1, MasterName = master.Name, MasterRefObjId = master.Body, MemberCount = 1 };
            guild.Union.Add(joined);
            Tell(guild, PracticeGuild.Write(PracticeGuild.Update(GuildProtocol.KindUnionJoined), joined));
        });
    }

    void ExpelFromUnion(ServerClient client, PracticeGuild guild, GuildMember by, Packet request)
    {
        const byte expelled = 2;

        var id = request.ReadUInt32();
        // The own number is asked first, so that RemoveAll never runs for it. RemoveAll does the
        // removing within the condition, and a count of 0 means that no such guild was there.
        if (id == guild.Id || guild.Union.RemoveAll(other => other.Id == id) == 0)
        {
            Refuse(client, GuildProtocol.UnionExpelRequest, Unknown);
            return;
        }
        client.Send(GuildProtocol.UnionExpelResponse, Accepted);
        Tell(guild, PracticeGuild.Update(GuildProtocol.KindUnionLeft, [expelled, .. BitConverter.GetBytes(id)]));
    }

    /// <summary>
    /// Makes the entry for somebody who is present, so Online is set from the start. The caller
    /// must still add it to the guild's Members. A master gets the commander's post, everyone else
    /// none.
    /// </summary>
    GuildMember Joined(PracticeCharacter who, byte rank, uint rights) =>
        new()
        {
            Id = who.Record, Name = who.Name, Class = rank, Level = who.Level, Permissions = rights, RefObjId = who.Body, Online = true,
            SiegePosition = rank == GuildProtocol.ClassMaster ? GuildProtocol.PositionCommander : GuildProtocol.PositionNone,
        };

    static Packet Status(GuildMember member)
    {
        // The numbers run against the bool: being online is sent as 0, being away as 1.
        const byte status = 2, online = 0, offline = 1;

        return PracticeGuild.Update(GuildProtocol.KindMember, [.. BitConverter.GetBytes(member.Id), status, member.Online ? online : offline]);
    }

    void ShowTag(PracticeCharacter who, PracticeGuild guild)
    {
        (who.Guild, who.Notes.Of<Membership>().Guild) = ((guild.Id, guild.Name), guild);
        // Needs him among the guild's Members already. He himself is left out, as he learns of his
        // guild by other packets.
        village.Tell(who, Tag(who, guild, guild.Find(who.Name)!), himself: false);
    }

    void HideTag(GuildMember member)
    {
        // The neighbour may be away, and comes back without it.
        if ((member.Name == neighbour.Person.Name ? neighbour.Person : village.Find(member.Name)) is not { } who)
            return;
        (who.Guild, who.Notes.Of<Membership>().Guild) = (null, null);
        village.Tell(who, Notices.Of(GuildProtocol.GuildLineCleared, who));
    }

    /// <summary>
    /// Only writes the packet and changes nothing, so Welcome can send it to one client and ShowTag
    /// to those around somebody.
    /// </summary>
    static Packet Tag(PracticeCharacter who, PracticeGuild guild, GuildMember member)
    {
        var packet = Notices.Of(GuildProtocol.PlayerGuild, who);
        packet.WriteUInt32(guild.Id);
        packet.WriteAscii(guild.Name);
        packet.WriteAscii(member.GrantName);
        packet.WriteUInt32Array<uint>([0, 0, 0]); // no crests
        packet.WriteUInt8Array([0, 1]); // no post, not at war
        return packet;
    }

    /// <summary>A guild that has been there for a while, led by whoever comes.</summary>
    PracticeGuild Grown(PracticeCharacter who)
    {
        // Where lists go by numbers, those who are away stand last.
        const uint firstAway = 1_000_000;

        // Takes its number from the counter like a founded guild, but costs nothing and begins at
        // level 4.
        var guild = new PracticeGuild(++lastId, "Larks")
        {
            Level = 4, Points = 391_400, Gold = 3000, NoticeTitle = "Harvest feast on Sunday",
            NoticeText = "Bring what your garden gives. We meet on the square when the bell rings.\n\nWhoever has a cart: the wood for the fire lies at the bridge.",
        };
        // An entry in the history for the step from level 3 to 4, dated twenty days back, so that
        // it fits the level above.
        guild.Remember(ServerTime.UtcNow.AddDays(-20), who.Name, GuildProtocol.GpForNextLevel(3), PracticeGuild.ForGrowth);
        guild.Stored[0] = new(Names.Objects.Potion, 40);
        guild.Stored[7] = new(Names.Objects.Arrows, 200);
        guild.Members.Add(Joined(who, GuildProtocol.ClassMaster, AllRights));
        string[] others = [Names.People.Neighbour, .. Names.People.Strollers, .. Names.People.Talkers, .. Names.People.AwayFellows];
        // The place in the list decides what can't be taken from the village. Those who aren't
        // there get the id 1,000,000 + i and the level 34 - 2i, so the third has 1,000,002 and 30.
        // Contributions fall from 12,000 to 6,000 and 4,000. The first is vice master, and only
        // the first four have rights.
        foreach (var (i, name) in others.Index())
            guild.Members.Add(new()
            {
                Id = village.Find(name)?.Id ?? firstAway + (uint)i, Name = name, Level = village.Find(name)?.Level ?? (byte)(34 - i * 2), Online = village.Find(name) != null,
                Class = i == 0 ? GuildProtocol.ClassViceMaster : GuildProtocol.ClassMember, Contribution = 12_000u / (uint)(i + 1), Permissions = i < 4 ? 12u : 0,
                RefObjId = village.Find(name)?.Body ?? (i % 2 == 0 ? Names.Objects.WomanEast : Names.Objects.ManWest),
                GrantName = i switch { 0 => "Baker", 2 => "Piper", _ => "" },
            });
        // Comes after all members are in, since the sizes are reckoned from their count: the
        // guild's own, 3 fewer and 6 fewer. The first entry is the guild itself under its own
        // number; the other two get 201 and 202, with levels 3 and 2.
        foreach (var (i, (name, master)) in new[] { ("Larks", who.Name), ("Heronwatcher", Names.People.Rider), ("Wrens", Names.People.UnionMaster) }.Index())
            guild.Union.Add(new()
            {
                Id = i == 0 ? guild.Id : 200u + (uint)i, Name = name, Level = (byte)(4 - i), MasterName = master,
                MasterRefObjId = Names.Objects.ManEast, MemberCount = (byte)(guild.Members.Count - i * 3),
            });
        return guild;
    }
}
