using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// Academies that take whoever applies. With switches, they teach him within seconds what others learn in weeks, and
/// whoever comes leads one himself.
/// </summary>
sealed class AcademyAnswers(Village village, ServerSwitches switches) : ISubject
{
    const byte Accepted = 1;
    const ushort Declined = 0x6811, NotAllowed = 0x6824, Unknown = 3;
    const uint MyAcademy = 41, FirstOther = 50;

    static readonly TimeSpan thinks = TimeSpan.FromSeconds(0.8), lessons = TimeSpan.FromSeconds(3), reads = TimeSpan.FromSeconds(4);

    /// <summary>What somebody has to do with academies.</summary>
    sealed class Schooling
    {
        /// <summary>Where he belongs to.</summary>
        public SmallAcademy? Academy { get; set; }

        /// <summary>Nobody hears the same lessons twice.</summary>
        public bool IsTaught { get; set; }
    }

    static Schooling Of(PracticeCharacter who) => who.Notes.Of<Schooling>();

    public static IEnumerable<string>? FellowsOf(PracticeCharacter who) => Of(who).Academy?.Members.Select(static member => member.Name);

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(AcademyProtocol.MatchPage, static (client, who, request) => client.Send(Board(who, request.ReadUInt8())));
        server.OnPlayer(AcademyProtocol.MatchJoin, Join);
        server.OnPlayer(AcademyProtocol.GraduateRequest, (client, who, _) => Part(client, who, AcademyProtocol.GraduateRequest, AcademyProtocol.KindGraduated, 0));
        server.OnPlayer(AcademyProtocol.LeaveRequest, (client, who, _) => Part(client, who, AcademyProtocol.LeaveRequest, AcademyProtocol.KindLeft, AcademyProtocol.LeftSelf));
        server.OnPlayer(AcademyProtocol.NoticeRequest, WriteNotice);
        server.OnPlayer(AcademyProtocol.MatchRegister, Register);
        server.OnPlayer(AcademyProtocol.MatchModify, Register);
        server.OnPlayer(AcademyProtocol.MatchDelete, static (client, who, request) =>
        {
            Of(who).Academy?.Sought = null;
            client.Send(AcademyProtocol.MatchDeleteResponse, [Accepted, .. BitConverter.GetBytes(request.ReadUInt32())]);
        });
        server.OnPlayer(AcademyProtocol.JoinAnswer, AnswerApplicant);
        server.OnPlayer(AcademyProtocol.BanRequest, (client, who, request) => SendOff(client, who, request, static id => [AcademyProtocol.KindLeft, .. id, AcademyProtocol.LeftBanned]));
        server.OnPlayer(AcademyProtocol.GraduateMemberRequest, (client, who, request) => SendOff(client, who, request, static id => [AcademyProtocol.KindGraduated, .. id, 0]));
        server.OnPlayer(AcademyProtocol.InviteRequest, Invite);
        server.OnPlayer(AcademyProtocol.DisbandRequest, (client, who, _) => Part(client, who, AcademyProtocol.DisbandRequest, AcademyProtocol.KindDisbanded, 0));
        server.OnPlayer(AcademyKeeperProtocol.EstablishRequest, Found);
        server.OnPlayer(AcademyKeeperProtocol.HonorRankingRequest, static (client, _, _) => client.Send(Ranking()));
    }

    public void Welcome(ServerClient client, PracticeCharacter who)
    {
        var schooling = Of(who);
        if (switches.Academy && schooling.Academy == null)
        {
            var mine = schooling.Academy = Led(who) with
                { Title = "Welcome", Text = "We meet at the gate each evening.\nBring a lamp." };
            var pupils = Names.People.Strollers.Concat(Names.People.Talkers).ToArray();
            for (var i = 0; i < pupils.Length; i++)
                if (village.Find(pupils[i]) is { } pupil)
                    mine.Members.Add(Member(700u + (uint)i, pupil.Name, pupil.Body, i < 1 ? AcademyProtocol.RoleAssistant : AcademyProtocol.RoleApprentice, pupil.Level, isAway: i == 3));
        }
        if (schooling.Academy is not { } academy)
            return;
        // The village may have begun anew since then.
        academy.Members.Find(member => member.Name == who.Name)?.Id = who.Id;
        client.Send(academy.Write(new(AcademyProtocol.Info)));
    }

    void Found(ServerClient client, PracticeCharacter who, Packet request)
    {
        const ushort tooYoung = 0x6809, tooPoor = 0x680A;

        if (Of(who).Academy != null || who.Level < AcademyProtocol.EstablishLevel)
            GuildAnswers.Refuse(client, AcademyKeeperProtocol.EstablishRequest, tooYoung);
        else if (who.Belongings.Gold < AcademyProtocol.EstablishFee)
            GuildAnswers.Refuse(client, AcademyKeeperProtocol.EstablishRequest, tooPoor);
        else
        {
            who.Belongings.Gold -= AcademyProtocol.EstablishFee;
            var mine = Of(who).Academy = Led(who);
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
            if (invited == null || village.ClientOf(invited) != null || switches.NeighbourRefuses || Of(who).Academy is not { } academy
                || academy.Has(invited))
            {
                GuildAnswers.Refuse(client, AcademyProtocol.InviteRequest, Declined);
                return;
            }
            client.Send(AcademyProtocol.InviteResponse, Accepted);
            Take(client, academy, invited, AcademyProtocol.RoleApprentice);
        });
    }

    static void Take(ServerClient client, SmallAcademy academy, PracticeCharacter who, byte role)
    {
        var pupil = Member(who.Id, who.Name, who.Body, role, who.Level, false);
        academy.Members.Add(pupil);
        var news = new Packet(AcademyProtocol.Update);
        news.WriteUInt8(AcademyProtocol.KindJoined);
        client.Send(SmallAcademy.Write(news, pupil));
    }

    /// <summary>One of the villagers has read on the board that somebody seeks members.</summary>
    void Apply(ServerClient client, PracticeCharacter guardian)
    {
        if (switches.NeighbourRefuses || Of(guardian).Academy is not { Sought: { } sought, Members.Count: < AcademyProtocol.MaxMembers } academy
            || Names.People.Talkers.Concat(Names.People.Strollers).Select(village.Find).OfType<PracticeCharacter>().FirstOrDefault(one => !academy.Has(one)) is not { } pupil)
            return;
        academy.Applicant = pupil.Id;
        var asks = new Packet(AcademyProtocol.MatchJoin);
        asks.WriteUInt32Array<uint>([pupil.Id, sought.Id, 0, 0]);
        asks.WriteUInt8Array([pupil.Level, pupil.Level]);
        asks.WriteUInt32(pupil.Body);
        asks.WriteAscii(pupil.Name);
        client.Send(asks);
    }

    void AnswerApplicant(ServerClient client, PracticeCharacter who, Packet answer)
    {
        var (id, _, isTaken) = (answer.ReadUInt32(), answer.ReadUInt32(), answer.ReadUInt8() == 1);
        if (Of(who).Academy is not { Applicant: not 0 } academy || academy.Applicant != id)
            return;
        academy.Applicant = 0;
        if (isTaken && village.Find(id) is PracticeCharacter pupil && academy is { Sought: { } sought, Members.Count: < AcademyProtocol.MaxMembers } && !academy.Has(pupil))
            Take(client, academy, pupil, sought.Type == AcademyProtocol.TypeAssistant ? AcademyProtocol.RoleAssistant : AcademyProtocol.RoleApprentice);
    }

    void Join(ServerClient client, PracticeCharacter who, Packet request)
    {
        var entry = request.ReadUInt32();
        village.After(thinks, client, () => Join(client, who, entry));
    }

    void Join(ServerClient client, PracticeCharacter who, uint entry)
    {
        const byte taken = 1;
        const uint firstPupil = 690;

        var schooling = Of(who);
        if (switches.NeighbourRefuses || schooling.Academy != null || Array.Find(SoughtAcademy.All, academy => academy.Id == entry) is not { } sought)
        {
            GuildAnswers.Refuse(client, AcademyProtocol.MatchJoin, Declined);
            return;
        }
        var mine = schooling.Academy = new()
        {
            Id = FirstOther + entry, Honour = sought.Honour, Title = "Lessons at dawn", Text = $"Whoever sleeps late learns late.\n\n{sought.Guardian}",
            Members = [Member(firstPupil - 1, sought.Guardian, sought.Body, AcademyProtocol.RoleGuardian, sought.Level, false)],
        };
        foreach (var pupil in sought.Pupils)
        {
            var number = (uint)mine.Members.Count;
            mine.Members.Add(Member(firstPupil + number, pupil, number % 2 == 0 ? Names.Objects.ManWest : Names.Objects.WomanWest,
                number == 1 ? AcademyProtocol.RoleAssistant : AcademyProtocol.RoleApprentice, (byte)(55 - number * 9), isAway: number == 2));
        }
        mine.Members.Add(Member(who.Id, who.Name, who.Body, AcademyProtocol.RoleApprentice, who.Level, false));
        client.Send(AcademyProtocol.MatchJoinResponse, Accepted, taken);
        var news = new Packet(AcademyProtocol.Update);
        news.WriteUInt8Array([AcademyProtocol.KindInfo, 1]);
        client.Send(mine.Write(news));
        if (!switches.QuickLessons || schooling.IsTaught)
            return;
        schooling.IsTaught = true;
        village.After(lessons, client, () =>
            client.Send(AcademyProtocol.Update, [AcademyProtocol.KindMember, .. BitConverter.GetBytes(who.Id), AcademyProtocol.MemberLevel, AcademyProtocol.ApprenticeGraduation]));
    }

    void Part(ServerClient client, PracticeCharacter who, ushort request, byte kind, byte how)
    {
        if (Of(who).Academy == null)
        {
            GuildAnswers.Refuse(client, request, NotAllowed);
            return;
        }
        Of(who).Academy = null;
        client.Send((ushort)(request + 0x4000), Accepted);
        client.Send(AcademyProtocol.Update, [kind, .. BitConverter.GetBytes(who.Id), how]); // of an end, only the kind counts
    }

    /// <summary>A guardian bans somebody, or lets him graduate before his time.</summary>
    void SendOff(ServerClient client, PracticeCharacter who, Packet request, Func<byte[], byte[]> news)
    {
        var name = request.ReadAscii();
        if (Of(who).Academy is not { } academy || academy.Members.Find(member => member.Name == name) is not { } gone || gone.Name == who.Name)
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
        if (Of(who).Academy is not { } academy || academy.Members.Find(member => member.Id == who.Id) is not { Role: not AcademyProtocol.RoleApprentice })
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

    void Register(ServerClient client, PracticeCharacter who, Packet request)
    {
        const uint mine = 99;

        if (Of(who).Academy is not { } academy)
        {
            GuildAnswers.Refuse(client, request.Opcode, NotAllowed);
            return;
        }
        request.ReadUInt32Array(2); // the entry, and whose it is
        var sought = academy.Sought = new(mine, academy.Id, request.ReadUInt8(), request.ReadAscii());
        var isNew = request.Opcode == AcademyProtocol.MatchRegister;
        var answer = new Packet((ushort)(request.Opcode + 0x4000));
        answer.WriteUInt8(Accepted);
        answer.WriteUInt32Array<uint>([sought.Id, sought.AcademyId]);
        answer.WriteUInt8(sought.Type);
        answer.WriteAscii(sought.Title);
        if (isNew)
            answer.WriteUInt32(0);
        client.Send(answer);
        client.Send(Board(who, 0));
        if (isNew)
            village.After(reads, client, () => Apply(client, who));
    }

    /// <summary>His own academy stands first on each page.</summary>
    static Packet Board(PracticeCharacter who, byte page)
    {
        const int rows = 13;

        var shown = SoughtAcademy.All.Skip(page * rows).Take(rows).Select(static academy => new MatchEntry(academy.Id, FirstOther + academy.Id, AcademyProtocol.TypeApprentice, academy.Title,
            academy.Level, academy.Level, academy.Body, academy.Guardian, academy.Honour * 3u, academy.Honour, 1, academy.Honour - 1u)).ToList();
        if (Of(who).Academy is { Sought: { } mine } led)
            shown.Insert(0, mine with
            {
                Level8 = who.Level, Level9 = who.Level, RefObjId = who.Body, Name = who.Name, HonorGrade = led.Honour, Field24 = (uint)led.Members.Count - 1,
            });
        var answer = new Packet(AcademyProtocol.MatchPageResponse);
        answer.WriteUInt8Array([Accepted, page, (byte)((SoughtAcademy.All.Length + rows - 1) / rows), (byte)shown.Count]);
        foreach (var entry in shown)
        {
            answer.WriteUInt32Array<uint>([entry.Id, entry.AcademyId]);
            answer.WriteUInt8(entry.Type);
            answer.WriteAscii(entry.Title);
            answer.WriteUInt32(0);
            answer.WriteUInt8Array([entry.Level8, entry.Level9]);
            answer.WriteUInt32(entry.RefObjId);
            answer.WriteAscii(entry.Name);
            answer.WriteUInt32(entry.Field20);
            answer.WriteUInt8(entry.HonorGrade);
            answer.WriteUInt32Array<uint>([entry.Field24, entry.Field28]);
        }
        return answer;
    }

    static Packet Ranking()
    {
        const int rows = 11;

        var answer = new Packet(AcademyKeeperProtocol.HonorRankingResponse);
        answer.WriteUInt8Array([Accepted, rows]);
        foreach (var (i, academy) in SoughtAcademy.All.OrderByDescending(static academy => academy.Honour).Take(rows).Index())
        {
            answer.WriteUInt32(i + 1);
            answer.WriteUInt8(academy.Honour);
            answer.WriteAscii(academy.Guardian);
            answer.WriteUInt8Array([academy.Level, academy.Level]);
            answer.WriteUInt32(academy.Honour * 3);
            answer.WriteAscii(i % 3 == 2 ? "" : "Herons");
        }
        return answer;
    }

    static AcademyMember Member(uint id, string name, uint body, byte role, byte level, bool isAway) =>
        new() { Id = id, Name = name, RefObjId = body, Role = role, Field88 = level, Level = level, HonorPoints = level * 3u, Offline = isAway };

    static SmallAcademy Led(PracticeCharacter who) =>
        new() { Id = MyAcademy, Members = [Member(who.Id, who.Name, who.Body, AcademyProtocol.RoleGuardian, Math.Max(who.Level, (byte)AcademyProtocol.EstablishLevel), false)] };

    sealed record SmallAcademy
    {
        public uint Id { get; init; }
        public byte Honour { get; init; } = 3;
        public List<AcademyMember> Members { get; init; } = [];
        public string Title { get; set; } = "";
        public string Text { get; set; } = "";

        /// <summary>What it has on the board.</summary>
        public MatchEntry? Sought { get; set; }

        /// <summary>Who has read that and waits for an answer; 0 for nobody.</summary>
        public uint Applicant { get; set; }

        public bool Has(PracticeCharacter who) => Members.Exists(member => member.Name == who.Name);

        public Packet Write(Packet packet)
        {
            packet.WriteUInt32Array<uint>([Id, 0, 0, 0, 0]);
            packet.WriteUInt8(Honour);
            packet.WriteAscii(Title);
            packet.WriteAscii(Text);
            packet.WriteUInt8(Members.Count);
            foreach (var member in Members)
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
