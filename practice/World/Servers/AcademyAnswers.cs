using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// Academies that take whoever applies and teach him within seconds what others learn in weeks. With a switch, whoever
/// comes leads one himself.
/// </summary>
sealed class AcademyAnswers(Village village, ServerSwitches switches)
{
    const byte Accepted = 1, SomeHonour = 3;
    const ushort Declined = 0x6811, NotAllowed = 0x6824, Unknown = 3;
    const uint OtherAcademy = 40, MyAcademy = 41;

    static readonly TimeSpan thinks = TimeSpan.FromSeconds(0.8), lessons = TimeSpan.FromSeconds(3);

    static readonly string[] titles =
    [
        "Come and learn the sword", "Herbs, broth and patience", "We train at dawn", "Beginners are welcome", "Quiet people, long walks", "Archers, to the meadow",
        "Learn to trade", "Friends of the woods", "No hurry, no shouting", "Wolves? Ask us", "For those who like maps", "Evenings by the fire", "The old school",
    ];

    /// <summary>Where each player belongs to.</summary>
    readonly Dictionary<string, SmallAcademy> academies = [];
    readonly HashSet<string> taught = [];

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(AcademyProtocol.MatchPage, static (client, _, request) => client.Send(Board(request.ReadUInt8())));
        server.OnPlayer(AcademyProtocol.MatchJoin, Join);
        server.OnPlayer(AcademyProtocol.GraduateRequest, (client, who, _) => Part(client, who, AcademyProtocol.GraduateRequest, AcademyProtocol.KindGraduated, 0));
        server.OnPlayer(AcademyProtocol.LeaveRequest, (client, who, _) => Part(client, who, AcademyProtocol.LeaveRequest, AcademyProtocol.KindLeft, AcademyProtocol.LeftSelf));
        server.OnPlayer(AcademyProtocol.NoticeRequest, WriteNotice);
        server.OnPlayer(AcademyProtocol.MatchRegister, Register);
        server.OnPlayer(AcademyProtocol.MatchModify, Register);
        server.OnPlayer(AcademyProtocol.MatchDelete, static (client, _, request) => client.Send(AcademyProtocol.MatchDeleteResponse, [Accepted, .. BitConverter.GetBytes(request.ReadUInt32())]));
        server.OnPlayer(AcademyProtocol.BanRequest, (client, who, request) => SendOff(client, who, request, static id => [AcademyProtocol.KindLeft, .. id, AcademyProtocol.LeftBanned]));
        server.OnPlayer(AcademyProtocol.GraduateMemberRequest, (client, who, request) => SendOff(client, who, request, static id => [AcademyProtocol.KindGraduated, .. id, 0]));
        server.OnPlayer(AcademyProtocol.InviteRequest, Invite);
        server.OnPlayer(AcademyProtocol.DisbandRequest, (client, who, _) => Part(client, who, AcademyProtocol.DisbandRequest, AcademyProtocol.KindDisbanded, 0));
        server.OnPlayer(AcademyKeeperProtocol.EstablishRequest, Found);
        server.OnPlayer(AcademyKeeperProtocol.HonorRankingRequest, static (client, _, _) => client.Send(Ranking()));
    }

    public void Welcome(ServerClient client, PracticeCharacter who)
    {
        if (switches.Academy && !academies.ContainsKey(who.Name))
        {
            var mine = academies[who.Name] = new(MyAcademy, [Member(who.Id, who.Name, who.Body, AcademyProtocol.RoleGuardian, Math.Max(who.Level, (byte)AcademyProtocol.EstablishLevel), false)])
                { Title = "Welcome", Text = "We meet at the gate each evening.\nBring a lamp." };
            var pupils = Names.People.Strollers.Concat(Names.People.Talkers).ToArray();
            for (var i = 0; i < pupils.Length; i++)
                if (village.Find(pupils[i]) is { } pupil)
                    mine.Members.Add(Member(700u + (uint)i, pupil.Name, pupil.Body, i < 1 ? AcademyProtocol.RoleAssistant : AcademyProtocol.RoleApprentice, pupil.Level, isAway: i == 3));
        }
        if (academies.TryGetValue(who.Name, out var academy))
            client.Send(academy.Write(new(AcademyProtocol.Info)));
    }

    void Found(ServerClient client, PracticeCharacter who, Packet request)
    {
        const ushort tooYoung = 0x6809, tooPoor = 0x680A;

        if (academies.ContainsKey(who.Name) || who.Level < AcademyProtocol.EstablishLevel)
            GuildAnswers.Refuse(client, AcademyKeeperProtocol.EstablishRequest, tooYoung);
        else if (who.Belongings.Gold < AcademyProtocol.EstablishFee)
            GuildAnswers.Refuse(client, AcademyKeeperProtocol.EstablishRequest, tooPoor);
        else
        {
            who.Belongings.Gold -= AcademyProtocol.EstablishFee;
            var mine = academies[who.Name] = new(MyAcademy, [Member(who.Id, who.Name, who.Body, AcademyProtocol.RoleGuardian, Math.Max(who.Level, (byte)AcademyProtocol.EstablishLevel), false)]);
            var answer = new Packet(AcademyKeeperProtocol.EstablishResponse);
            answer.WriteUInt8(Accepted);
            client.Send(mine.Write(answer));
            client.Send(Notices.Gold(who));
        }
    }

    void Invite(ServerClient client, PracticeCharacter who, Packet request)
    {
        var invited = village.Find(request.ReadUInt32()) as PracticeCharacter;
        village.After(thinks, client, () =>
        {
            if (invited == null || village.ClientOf(invited) != null || switches.NeighbourRefuses || !academies.TryGetValue(who.Name, out var academy)
                || academy.Members.Exists(member => member.Name == invited.Name))
            {
                GuildAnswers.Refuse(client, AcademyProtocol.InviteRequest, Declined);
                return;
            }
            var pupil = Member(invited.Id, invited.Name, invited.Body, AcademyProtocol.RoleApprentice, invited.Level, false);
            academy.Members.Add(pupil);
            client.Send(AcademyProtocol.InviteResponse, Accepted);
            var news = new Packet(AcademyProtocol.Update);
            news.WriteUInt8(AcademyProtocol.KindJoined);
            client.Send(SmallAcademy.Write(news, pupil));
        });
    }

    void Join(ServerClient client, PracticeCharacter who, Packet request) => village.After(thinks, client, () =>
    {
        const byte taken = 1;

        if (switches.NeighbourRefuses || academies.ContainsKey(who.Name))
        {
            GuildAnswers.Refuse(client, AcademyProtocol.MatchJoin, Declined);
            return;
        }
        var mine = academies[who.Name] = new(OtherAcademy,
        [
            Member(690, "Alder", Names.Objects.ManEast, AcademyProtocol.RoleGuardian, 70, false), Member(691, "Bryony", Names.Objects.WomanWest, AcademyProtocol.RoleAssistant, 48, false),
            Member(692, "Comfrey", Names.Objects.ManWest, AcademyProtocol.RoleApprentice, 22, true), Member(who.Id, who.Name, who.Body, AcademyProtocol.RoleApprentice, who.Level, false),
        ]) { Title = "Lessons at dawn", Text = "Whoever sleeps late learns late." };
        client.Send(AcademyProtocol.MatchJoinResponse, Accepted, taken);
        var news = new Packet(AcademyProtocol.Update);
        news.WriteUInt8Array([AcademyProtocol.KindInfo, 1]);
        client.Send(mine.Write(news));
        if (!taught.Add(who.Name))
            return; // nobody hears the same lessons twice
        village.After(lessons, client, () =>
            client.Send(AcademyProtocol.Update, [AcademyProtocol.KindMember, .. BitConverter.GetBytes(who.Id), AcademyProtocol.MemberLevel, AcademyProtocol.ApprenticeGraduation]));
    });

    void Part(ServerClient client, PracticeCharacter who, ushort request, byte kind, byte how)
    {
        if (!academies.Remove(who.Name))
        {
            GuildAnswers.Refuse(client, request, NotAllowed);
            return;
        }
        client.Send((ushort)(request + 0x4000), Accepted);
        client.Send(AcademyProtocol.Update, [kind, .. BitConverter.GetBytes(who.Id), how]); // of an end, only the kind counts
    }

    /// <summary>A guardian bans somebody, or lets him graduate before his time.</summary>
    void SendOff(ServerClient client, PracticeCharacter who, Packet request, Func<byte[], byte[]> news)
    {
        var name = request.ReadAscii();
        if (!academies.TryGetValue(who.Name, out var academy) || academy.Members.Find(member => member.Name == name) is not { } gone || gone.Name == who.Name)
        {
            GuildAnswers.Refuse(client, request.Opcode, Unknown);
            return;
        }
        academy.Members.Remove(gone);
        client.Send((ushort)(request.Opcode + 0x4000), Accepted);
        client.Send(AcademyProtocol.Update, news(BitConverter.GetBytes(gone.Id)));
    }

    void WriteNotice(ServerClient client, PracticeCharacter who, Packet request)
    {
        if (!academies.TryGetValue(who.Name, out var academy))
        {
            GuildAnswers.Refuse(client, AcademyProtocol.NoticeRequest, NotAllowed);
            return;
        }
        (academy.Title, academy.Text) = (request.ReadAscii(), request.ReadAscii());
        client.Send(AcademyProtocol.NoticeResponse, Accepted);
        var news = new Packet(AcademyProtocol.Update);
        news.WriteUInt8(AcademyProtocol.KindNotice);
        news.WriteAscii(academy.Title);
        news.WriteAscii(academy.Text);
        client.Send(news);
    }

    static void Register(ServerClient client, PracticeCharacter who, Packet request)
    {
        request.ReadUInt32();
        var answer = new Packet((ushort)(request.Opcode + 0x4000));
        answer.WriteUInt8(Accepted);
        answer.WriteUInt32Array<uint>([99, request.ReadUInt32()]);
        answer.WriteUInt8(request.ReadUInt8());
        answer.WriteAscii(request.ReadAscii());
        if (request.Opcode == AcademyProtocol.MatchRegister)
            answer.WriteUInt32(0);
        client.Send(answer);
    }

    static Packet Board(byte page)
    {
        const byte pages = 2;

        var answer = new Packet(AcademyProtocol.MatchPageResponse);
        answer.WriteUInt8Array([Accepted, page, pages, (byte)titles.Length]);
        foreach (var (i, title) in titles.Index())
        {
            answer.WriteUInt32Array<uint>([(uint)(1 + i + page * 20), OtherAcademy]);
            answer.WriteUInt8(i % 4 == 3 ? AcademyProtocol.TypeAssistant : AcademyProtocol.TypeApprentice);
            answer.WriteAscii(title);
            answer.WriteUInt32(0);
            answer.WriteUInt8Array([(byte)(60 + i), (byte)(60 + i + i % 3)]);
            answer.WriteUInt32(i % 2 == 0 ? Names.Objects.ManEast : Names.Objects.WomanWest);
            answer.WriteAscii(i == 0 ? "Alder" : $"Headmaster{i + page * 20:00}");
            answer.WriteUInt32((uint)(i * 3));
            answer.WriteUInt8(i % 5 + 1);
            answer.WriteUInt32Array<uint>([1, (uint)(i % 5)]);
        }
        return answer;
    }

    static Packet Ranking()
    {
        const int rows = 11;

        var answer = new Packet(AcademyKeeperProtocol.HonorRankingResponse);
        answer.WriteUInt8Array([Accepted, rows]);
        for (var i = 0; i < rows; i++)
        {
            answer.WriteUInt32(i + 1);
            answer.WriteUInt8(Math.Max(1, 5 - i / 2));
            answer.WriteAscii(i == 0 ? "Alder" : $"Headmaster{i:00}");
            answer.WriteUInt8Array([(byte)(80 - i), (byte)(84 - i)]);
            answer.WriteUInt32(120 - i * 9);
            answer.WriteAscii(i % 3 == 2 ? "" : "Herons");
        }
        return answer;
    }

    static AcademyMember Member(uint id, string name, uint body, byte role, byte level, bool isAway) =>
        new() { Id = id, Name = name, RefObjId = body, Role = role, Field88 = level, Level = level, HonorPoints = level * 3u, Offline = isAway };

    sealed class SmallAcademy(uint id, List<AcademyMember> members)
    {
        public List<AcademyMember> Members => members;
        public string Title { get; set; } = "";
        public string Text { get; set; } = "";

        public Packet Write(Packet packet)
        {
            packet.WriteUInt32Array<uint>([id, 0, 0, 0, 0]);
            packet.WriteUInt8(SomeHonour);
            packet.WriteAscii(Title);
            packet.WriteAscii(Text);
            packet.WriteUInt8(members.Count);
            foreach (var member in members)
                Write(packet, member);
            return packet;
        }

        public static Packet Write(Packet packet, AcademyMember member)
        {
            packet.WriteUInt32Array<uint>([0, member.Id, member.RefObjId]);
            packet.WriteAscii(member.Name);
            packet.WriteUInt8Array([member.Role, 0]);
            packet.WriteUInt32Array<uint>([0, 0, 0, 0]);
            packet.WriteUInt8Array([member.Field88, member.Level]);
            packet.WriteUInt32(member.HonorPoints);
            packet.WriteUInt8(member.Offline);
            packet.WriteUInt32(MyCharacter.MainWorld);
            packet.WriteUInt16Array<int>([Names.Regions.Village, 960, 0, 1100]);
            packet.WriteAscii(member.Name);
            return packet;
        }
    }
}
