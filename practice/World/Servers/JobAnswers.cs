using KestravaSecurityApi;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>The books of the league: who works for it, under which name, and how the sides stand at the shrines.</summary>
sealed class JobAnswers(Village village, Fights fights) : ISubject
{
    const byte Accepted = 1, Refused = 2;
    const ushort TooPoor = 0x4807, HasJob = 0x4820, NameTaken = 0x4825, NeverWorked = 0x4829;

    /// <summary>For each level of a beast that a hunter drives off.</summary>
    const uint Lesson = 25, Bounty = 20;

    static readonly string[] aliases = ["Magpie", "Old Boots", "Thistle", "Grey Hat", "Lantern", "Two Coins", "Bramblefinch", "Quiet Sue", "Sparrow", "Copper", "Marsh", "Nutmeg"];

    public void AddTo(PacketServer server)
    {
        fights.Slain += Pay;
        server.OnPlayer(JobProtocol.JoinRequest, Join);
        server.OnPlayer(JobProtocol.LeaveRequest, static (client, who, _) =>
        {
            (who.Work.Job, who.Work.Alias) = (JobProtocol.NoJob, "");
            client.Send(JobProtocol.LeaveAnswer, Accepted);
        });
        server.OnPlayer(JobProtocol.AliasRequest, Name);
        server.OnPlayer(JobProtocol.RankingRequest, Rank);
        server.OnPlayer(JobProtocol.OutcomeRequest, Pay);
        server.OnPlayer(JobProtocol.PreviousJobRequest, Remember);
        server.OnPlayer(ReputationProtocol.Request, static (client, _, _) => client.Send(Shrines()));
        server.OnPlayer(ReputationProtocol.Refresh, static (client, _, _) => client.Send(ShrinePoints()));
    }

    /// <summary>Hunters learn from each beast that they drive off, and the league owes them its bounty.</summary>
    void Pay(PracticeCharacter who, Creature beast)
    {
        if (who.Work is not { Job: JobProtocol.Hunter } work)
            return;
        var (worth, now) = ((uint)Bestiary.Of(beast.Body).Level, work.Now);
        work.Reward += worth * Bounty;
        now = now with { Experience = now.Experience + worth * Lesson };
        if (now.Level < JobProtocol.MaxLevel && now.Experience >= ObjectTables.HunterExperienceOf(now.Level))
            now = new((byte)(now.Level + 1), now.Experience - ObjectTables.HunterExperienceOf(now.Level));
        work.Records[JobProtocol.Hunter - 1] = now;
        village.ClientOf(who)?.Send(JobProtocol.Update, [JobProtocol.Hunter, now.Level, .. BitConverter.GetBytes(now.Experience)]);
    }

    static void Join(ServerClient client, PracticeCharacter who, Packet request)
    {
        request.ReadUInt32(); // the official
        var job = request.ReadUInt8();
        if (who.Work.Job != JobProtocol.NoJob || !JobProtocol.IsJob(job))
        {
            Refuse(client, JobProtocol.JoinAnswer, HasJob);
            return;
        }
        var record = who.Work.Records[job - 1] is { Level: > 0 } before ? before : new(1, 0);
        (who.Work.Job, who.Work.Records[job - 1]) = (job, record);
        client.Send(JobProtocol.JoinAnswer, [Accepted, job, record.Level, .. BitConverter.GetBytes(record.Experience)]);
    }

    static void Name(ServerClient client, PracticeCharacter who, Packet request)
    {
        request.ReadUInt32(); // the official
        var (kind, alias) = (request.ReadUInt8(), request.ReadAscii());
        var fee = who.Work.Alias.Length > 0 ? JobProtocol.AliasFee(who.Level) : 0;
        if (aliases.Contains(alias, StringComparer.OrdinalIgnoreCase))
            Refuse(client, JobProtocol.AliasAnswer, NameTaken);
        else if (kind == JobProtocol.AliasRegister && who.Belongings.Gold < fee)
            Refuse(client, JobProtocol.AliasAnswer, TooPoor);
        else
        {
            if (kind == JobProtocol.AliasRegister)
            {
                who.Work.Alias = alias;
                who.Belongings.Gold -= fee;
                client.Send(Notices.Gold(who));
            }
            var answer = new Packet(JobProtocol.AliasAnswer);
            answer.WriteUInt8Array([Accepted, kind]);
            answer.WriteAscii(alias);
            client.Send(answer);
        }
    }

    static void Rank(ServerClient client, PracticeCharacter who, Packet request)
    {
        request.ReadUInt32(); // the official
        var (job, kind) = (request.ReadUInt8(), request.ReadUInt8());
        var answer = new Packet(JobProtocol.RankingAnswer);
        answer.WriteUInt8Array([Accepted, job, kind, (byte)aliases.Length]);
        for (var i = 0; i < aliases.Length; i++)
        {
            var level = (byte)Math.Max(1, 6 - i / 2);
            answer.WriteUInt8(i + 1);
            answer.WriteAscii(aliases[(i + job * 5) % aliases.Length]);
            answer.WriteUInt8(level);
            answer.WriteUInt32(kind == JobProtocol.RankActivity ? level * (930u - (uint)i * 70) : 90_000u - (uint)i * 7_100);
            if (kind == JobProtocol.RankActivity)
                answer.WriteUInt8(i % 2);
        }
        client.Send(answer);
    }

    static void Pay(ServerClient client, PracticeCharacter who, Packet request)
    {
        request.ReadUInt32(); // the official
        var (kind, reward) = (request.ReadUInt8(), who.Work.Reward);
        if (kind == JobProtocol.OutcomeCollect)
        {
            who.Work.Reward = 0;
            who.Belongings.Gold += reward;
            client.Send(Notices.Gold(who));
        }
        client.Send(JobProtocol.OutcomeAnswer, [Accepted, kind, .. BitConverter.GetBytes(reward)]);
    }

    static void Remember(ServerClient client, PracticeCharacter who, Packet request)
    {
        if (who.Work.Records.All(static record => record.Level == 0))
        {
            Refuse(client, JobProtocol.PreviousJobAnswer, NeverWorked);
            return;
        }
        // Whoever never did a job would begin it on the first level.
        client.Send(JobProtocol.PreviousJobAnswer, [Accepted, .. who.Work.Records.SelectMany(static record => (byte[])[Math.Max((byte)1, record.Level), .. BitConverter.GetBytes(record.Experience)])]);
    }

    static Packet Shrines()
    {
        var answer = new Packet(ReputationProtocol.Answer);
        answer.WriteUInt8(0);
        var today = ServerTime.UtcNow.Date;
        var (last, next) = (today.AddDays(-3), today.AddDays(4));
        foreach (var (union, left, right) in new (byte, uint, uint)[] { (1, 1520, 870), (2, 310, 640) })
        {
            answer.WriteUInt8Array([union, (byte)last.Month, (byte)last.Day, 6, 0, (byte)next.Month, (byte)next.Day, 20, 30]);
            answer.WriteUInt32Array<uint>([left, right]);
        }
        return answer;
    }

    /// <summary>The first shrine changes hands while one looks on.</summary>
    static Packet ShrinePoints()
    {
        var points = new Packet(ReputationProtocol.Points);
        points.WriteUInt32Array<uint>([1540, 1890, 310, 655]);
        return points;
    }

    static void Refuse(ServerClient client, ushort answer, ushort code) => client.Send(answer, [Refused, .. BitConverter.GetBytes(code)]);
}
