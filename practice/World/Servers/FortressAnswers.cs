using KestravaSecurityApi;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// The services of two fortresses, and their wars. There is one every few minutes if somebody applies for it. The village's
/// fortress is taken by breaking its gate; those who held the other one have gone home.
/// </summary>
sealed class FortressAnswers : ISubject
{
    const byte Accepted = 1, Refused = 2;
    const ushort NoTarget = 3, NoOperation = 5, NotMaster = 0x2807, HasOne = 0x2809, IsBusy = 0x280A, NoGuild = 0x280B, NoPoints = 0x280E, NoGold = 0x280F, HoldsOne = 0x2811,
        HasApplied = 0x2813, NotSoMuch = 0x2815, NotDone = 0x2816, NotAllowed = 0x2817, IsAtWar = 0x2818, BagFull = 0x281C, NoVault = 0x2842, TooOften = 0x2843, IsOpen = 0x2844, IsShut = 0x2847;
    const int SecondsForOne = 2, VaultsADay = 2, BlessingSeconds = 600;

    /// <summary>How long attackers gather, how long they may fight, and how long a war goes on after the gate fell.</summary>
    static readonly TimeSpan gathering = TimeSpan.FromSeconds(4), longest = TimeSpan.FromMinutes(10), afterwards = TimeSpan.FromSeconds(30);

    readonly PracticeFortress[] fortresses =
        [new(Names.Fortresses.Heronwatch, Names.People.HostileGuild, Names.People.HostileMaster) { OwnerId = GuildWarAnswers.EnemyId, ApplyCost = FortressTables.HeronwatchCost },
            new(Names.Fortresses.Otterholm, Names.Fortresses.OtterholmGuild, Names.People.AwayFriend) { ApplyCost = FortressTables.OtterholmCost }];

    /// <summary>When the next war begins, or the present one began, and when there was one before.</summary>
    DateTime war, lastWar = ServerTime.UtcNow.AddDays(-7);

    /// <summary>Who has applied for which fortress, and whether to help those who hold it.</summary>
    readonly Dictionary<PracticeGuild, (PracticeFortress Fortress, bool Helps)> applications = [];

    readonly Village village;
    readonly GuildAnswers guilds;
    readonly FightAnswers fights;
    readonly EnterAnswers enter;
    readonly FortressWorks works;
    readonly ServerSwitches switches;

    static readonly TimeSpan returnRests = TimeSpan.FromMinutes(30);
    readonly Dictionary<PracticeCharacter, DateTime> returned = [];

    public FortressAnswers(Village village, GuildAnswers guilds, FightAnswers fights, EnterAnswers enter, Fights blows, ServerSwitches switches)
    {
        (this.village, this.guilds, this.fights, this.enter, this.switches) = (village, guilds, fights, enter, switches);
        works = new(village, blows, this);
        works.Post(GuildWarAnswers.EnemyId, fortresses[0].Owner);
    }

    /// <summary>Whether somebody fights against those who hold the village's fortress.</summary>
    public bool IsEnemy(PracticeCharacter who) => fortresses[0].IsAtWar && guilds.GuildOf(who) is { } guild && guild.Name != fortresses[0].Owner;

    /// <summary>Somebody has broken its gate.</summary>
    public void Fall(PracticeCharacter by)
    {
        const uint warPoints = 2000;

        if (guilds.GuildOf(by) is not { } guild)
            return;
        if (fortresses[0].OwnerId == GuildWarAnswers.EnemyId)
            GuildWarAnswers.Score(guilds, guild, guild.Find(by.Name)!, fortresses[0].Name, warPoints);
        Conquer(guild, fortresses[0]);
        fortresses[0].Enter(WarPhase.Fight, afterwards);
    }

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(FortressNpc.Request, Serve);
        server.OnPlayer(ActionProtocol.FortressReturnRequest, Return);
    }

    /// <summary>Whose guild holds a fortress is there at once, but not again and again.</summary>
    void Return(ServerClient client, PracticeCharacter who, Packet request)
    {
        const ushort state = 0x320C;
        const byte toFortress = 2, rests = 5;

        var id = request.ReadUInt32();
        if (guilds.GuildOf(who) is not { } guild || !Array.Exists(fortresses, each => each.Id == id && each.Owner == guild.Name) || returned.GetValueOrDefault(who) > ServerTime.UtcNow)
            return;
        returned[who] = ServerTime.UtcNow + returnRests;
        client.Send(state, [toFortress, rests, .. BitConverter.GetBytes((int)returnRests.TotalSeconds)]);
        enter.Send(client, who, Walk.OnLand(FortressTables.Before.X, FortressTables.Before.Y - 25));
    }

    /// <summary>A moment passes: wars begin, go on and end.</summary>
    public void Live()
    {
        var now = ServerTime.UtcNow;
        foreach (var fortress in fortresses)
            if (fortress.IsAtWar ? now >= fortress.PhaseEnds : now >= war && AttackerOf(fortress) != null)
                GoOn(fortress);
    }

    /// <summary>Tells who holds what to somebody on his way: the name of the village, which he reads first, says it.</summary>
    public void Tell(ServerClient client, PracticeCharacter who) => client.Send(List(guilds.GuildOf(who)));

    /// <summary>Somebody comes into the world and learns who holds what.</summary>
    public void Welcome(ServerClient client, PracticeCharacter who)
    {
        if (switches.Fortress && guilds.GuildOf(who) is { } guild && fortresses[0].Owner != guild.Name)
            Hand(fortresses[0], guild);
        if (switches.Siege && guilds.GuildOf(who) is { } attackers && fortresses[0].Owner != attackers.Name)
        {
            applications[attackers] = (fortresses[0], false);
            war = ServerTime.UtcNow;
            fortresses[0].Enter(WarPhase.Fight, longest);
        }
        client.Send(List(guilds.GuildOf(who)));
        client.Send(works.List());
        client.Send(Defenders());
    }

    static Packet Notice(byte kind, params ReadOnlySpan<byte> rest)
    {
        var notice = new Packet(FortressBook.Opcode);
        notice.WriteUInt8(kind);
        notice.WriteUInt8Array(rest);
        return notice;
    }

    static Packet Answer(byte kind)
    {
        var answer = new Packet(FortressNpc.Answer);
        answer.WriteUInt8Array([kind, Accepted]);
        return answer;
    }

    static void Refuse(ServerClient client, byte kind, ushort why) => client.Send(FortressNpc.Answer, kind, Refused, (byte)why, (byte)(why >> 8));

    static void Hand(PracticeFortress fortress, PracticeGuild guild) =>
        (fortress.Owner, fortress.OwnerId, fortress.Master) = (guild.Name, guild.Id, guild.Members.Find(static member => member.IsMaster)!.Name);

    Packet List(PracticeGuild? guild)
    {
        var list = Notice(FortressBook.List, (byte)fortresses.Length);
        foreach (var fortress in fortresses)
            fortress.Write(list);
        list.WriteUInt8(Array.Exists(fortresses, static fortress => fortress.IsAtWar) ? FortressBook.War : FortressBook.RequestPeriod | FortressBook.TaxPeriod);
        list.WriteUInt32(guild != null && applications.TryGetValue(guild, out var mine) ? mine.Fortress.Id : 0);
        return list;
    }

    void TellAll(Func<PracticeGuild?, Packet> notice)
    {
        foreach (var client in village.Players())
            client.Send(notice(guilds.GuildOf(client.Character!)));
    }

    void Serve(ServerClient client, PracticeCharacter who, Packet request)
    {
        var npc = village.Find(request.ReadUInt32()) as Creature;
        var kind = request.ReadUInt8();
        var id = request.RemainingRead() >= sizeof(uint) ? request.ReadUInt32() : 0;
        if (npc == null || !client.Sees!.Contains(npc) || !npc.Offers.Contains(ModeOf(kind)))
            Refuse(client, kind, NoTarget);
        else if (kind == FortressNpc.KindDungeonExit)
            enter.Send(client, who, Names.Gates.Village);
        else if (guilds.GuildOf(who) is not { } guild)
            Refuse(client, kind, NoGuild);
        else if (kind is FortressNpc.KindWarInfo)
            client.Send(Schedule(guild));
        else if (Array.Find(fortresses, each => each.Id == id) is not { } fortress)
            Refuse(client, kind, NoTarget);
        else if (kind is FortressNpc.KindWarApply or FortressNpc.KindWarCancel)
            Apply(client, who, guild, fortress, kind, request.ReadUInt8());
        else if (fortress.Owner != guild.Name)
            Refuse(client, kind, NotAllowed);
        else if (kind is >= FortressNpc.KindSmithInfo and <= FortressNpc.KindTrainerTake)
            Forge(client, who, guild, fortress, kind, request);
        else
            Manage(client, who, guild, fortress, kind, request);
    }

    static byte ModeOf(byte kind) => kind switch
    {
        FortressNpc.KindWarInfo or FortressNpc.KindWarApply or FortressNpc.KindWarCancel => FortressNpc.ModeOfficial,
        >= FortressNpc.KindSmithInfo and <= FortressNpc.KindSmithTake => FortressNpc.ModeSmith,
        >= FortressNpc.KindTrainerInfo and <= FortressNpc.KindTrainerTake => FortressNpc.ModeTrainer,
        FortressNpc.KindDungeonExit => FortressNpc.ModeDungeonTeleport,
        FortressNpc.KindStructures or FortressNpc.KindRepair or FortressNpc.KindUpgrade => FortressNpc.ModeBattleAide,
        _ => FortressNpc.ModeManager,
    };

    void Manage(ServerClient client, PracticeCharacter who, PracticeGuild guild, PracticeFortress fortress, byte kind, Packet request)
    {
        var answer = Answer(kind);
        switch (kind)
        {
            case FortressNpc.KindTaxInfo:
                answer.WriteUInt32(fortress.Id);
                answer.WriteUInt16((ushort)fortress.Tax);
                answer.WriteUInt64(fortress.Gold);
                break;
            case FortressNpc.KindTaxChange or FortressNpc.KindTaxLevy or FortressNpc.KindHire when !guild.Find(who.Name)!.IsMaster:
                Refuse(client, kind, NotMaster);
                return;
            case FortressNpc.KindTaxChange:
                fortress.Tax = Math.Clamp((short)request.ReadUInt16(), FortressTaxRange.GameMin, FortressTaxRange.GameMax);
                answer.WriteUInt16((ushort)fortress.Tax);
                TellAll(_ => Notice(FortressBook.TaxChanged, [.. BitConverter.GetBytes(fortress.Id), .. BitConverter.GetBytes(fortress.Tax)]));
                break;
            case FortressNpc.KindTaxLevy:
                if (request.ReadUInt64() is var gold && (gold == 0 || gold > fortress.Gold))
                {
                    Refuse(client, kind, NotSoMuch);
                    return;
                }
                fortress.Gold -= gold;
                who.Belongings.Gold += gold;
                client.Send(Notices.Gold(who));
                answer.WriteUInt64(gold);
                break;
            case FortressNpc.KindHire when request.ReadUInt8() is var whom:
                if ((fortress.Hired & whom) != 0)
                {
                    Refuse(client, kind, HasOne);
                    return;
                }
                if (!Pay(client, who, guild, kind, FortressNpc.HireGold, FortressNpc.HireGp))
                    return;
                fortress.Hired |= whom;
                answer.WriteUInt8(fortress.Hired);
                break;
            case FortressNpc.KindHireInfo:
                answer.WriteUInt8(fortress.Hired);
                break;
            case FortressNpc.KindService:
                foreach (var day in (DateTime[])[lastWar.ToLocalTime(), NextWar().ToLocalTime()])
                    answer.WriteUInt8Array([(byte)day.Month, (byte)day.Day, (byte)day.DayOfWeek, (byte)day.Hour, (byte)day.Minute]);
                answer.WriteUInt8(applications.Values.Any(each => each.Fortress == fortress) ? 1 : 0);
                break;
            case FortressNpc.KindIntroduce:
                answer.WriteUInt32(fortress.Id);
                answer.WriteAscii(fortress.Introduction);
                break;
            case FortressNpc.KindIntroduceChange:
                fortress.Introduction = request.ReadAscii();
                break;
            case FortressNpc.KindGpHistory:
                guild.WriteHistory(answer);
                break;
            case FortressNpc.KindBuff:
                var (skill, price, points) = request.ReadUInt32() == 1 ? (Names.Skills.Guard, 200u, 50u) : (Names.Skills.Haste, 300u, 80u);
                if (!Pay(client, who, guild, kind, price, points))
                    return;
                fights.Bless(who, skill, BlessingSeconds);
                break;
            case FortressNpc.KindDungeonInfo or FortressNpc.KindDungeonCreate or FortressNpc.KindDungeonEnter:
                if (!Vault(client, who, guild, fortress, kind, answer))
                    return;
                break;
            case FortressNpc.KindStructures or FortressNpc.KindRepair or FortressNpc.KindUpgrade when fortress == fortresses[0]:
                var can = works.Serve(kind, request, answer, (gold, points) => Pay(client, who, guild, kind, gold, points), out var paid);
                if (!can)
                    Refuse(client, kind, NoOperation);
                if (!can || !paid)
                    return;
                client.Send(answer);
                works.TellAll();
                return;
            default:
                Refuse(client, kind, NoOperation);
                return;
        }
        client.Send(answer);
    }

    bool Vault(ServerClient client, PracticeCharacter who, PracticeGuild guild, PracticeFortress fortress, byte kind, Packet answer)
    {
        if (fortress != fortresses[0])
            Refuse(client, kind, NoVault);
        else if (kind == FortressNpc.KindDungeonInfo)
        {
            answer.WriteUInt8Array([fortress.VaultOpened, fortress.IsVaultOpen ? (byte)1 : (byte)0]);
            answer.WriteUInt8Array(fortress.IsVaultOpen ? [0, 0] : [0]); // nobody is in it, and it costs something
            return true;
        }
        else if (kind == FortressNpc.KindDungeonCreate)
        {
            if (fortress.IsVaultOpen || fortress.VaultOpened == VaultsADay)
            {
                Refuse(client, kind, fortress.IsVaultOpen ? IsOpen : TooOften);
                return false;
            }
            (fortress.IsVaultOpen, fortress.VaultOpened) = (true, (byte)(fortress.VaultOpened + 1));
            return true;
        }
        else if (!fortress.IsVaultOpen)
            Refuse(client, kind, IsShut);
        else if (Pay(client, who, guild, kind, 100, 40))
            enter.Send(client, who, Names.Gates.Cellar);
        return false;
    }

    void Forge(ServerClient client, PracticeCharacter who, PracticeGuild guild, PracticeFortress fortress, byte kind, Packet request)
    {
        const byte toSmith = FortressNpc.KindTrainerInfo - FortressNpc.KindSmithInfo;

        var isTrainer = kind >= FortressNpc.KindTrainerInfo;
        var work = isTrainer ? fortress.Trainer : fortress.Smith;
        var answer = Answer(kind);
        answer.WriteUInt32(fortress.Id);
        var item = request.RemainingRead() >= sizeof(uint) ? request.ReadUInt32() : 0;
        var count = request.RemainingRead() >= sizeof(ushort) ? request.ReadUInt16() : (ushort)0;
        switch (isTrainer ? kind - toSmith : kind)
        {
            case FortressNpc.KindSmithInfo:
                answer.WriteUInt8(work == null ? 0 : 1);
                if (work == null)
                    break;
                answer.WriteUInt32(work.Item);
                answer.WriteUInt16(work.Count);
                answer.WriteUInt8(work.SecondsLeft == 0 ? 1 : 0);
                answer.WriteUInt64(work.SecondsLeft);
                break;
            case FortressNpc.KindSmithMake when work == null && count is > 0 and <= 20 && Goods.Exists(item):
                // As much as a shop takes: it is no way to get rich.
                if (!Pay(client, who, guild, kind, Goods.PriceOf(item) * count, 0))
                    return;
                work = new(item, count, ServerTime.UtcNow.AddSeconds(count * SecondsForOne));
                answer.WriteUInt32(item);
                answer.WriteUInt16(count);
                answer.WriteUInt64(work.SecondsLeft);
                break;
            case FortressNpc.KindSmithCancel when work is { SecondsLeft: > 0 }:
                answer.WriteUInt32(work.Item);
                who.Belongings.Gold += Goods.PriceOf(work.Item) * work.Count;
                client.Send(Notices.Gold(who));
                work = null;
                break;
            case FortressNpc.KindSmithTake when work is { SecondsLeft: 0 }:
                count = (ushort)Math.Min(Math.Min(count, work.Count), new Goods(work.Item).Most);
                if (who.Belongings.Add(new(work.Item, count)) == null)
                {
                    Refuse(client, kind, BagFull);
                    return;
                }
                answer.WriteUInt32(work.Item);
                answer.WriteUInt16(count);
                work = work.Count > count ? work with { Count = (ushort)(work.Count - count) } : null;
                break;
            default:
                Refuse(client, kind, work == null ? NoOperation : work.SecondsLeft > 0 ? NotDone : IsBusy);
                return;
        }
        if (isTrainer)
            fortress.Trainer = work;
        else
            fortress.Smith = work;
        client.Send(answer);
    }

    bool Pay(ServerClient client, PracticeCharacter who, PracticeGuild guild, byte kind, uint gold, uint points)
    {
        if (who.Belongings.Gold < gold || guild.Points < points)
        {
            Refuse(client, kind, who.Belongings.Gold < gold ? NoGold : NoPoints);
            return false;
        }
        who.Belongings.Gold -= gold;
        if (points > 0)
            guilds.Spend(guild, who, points, kind switch
            {
                FortressNpc.KindBuff => PracticeGuild.ForBlessing,
                FortressNpc.KindUpgrade => PracticeGuild.ForWalls,
                FortressNpc.KindHire => PracticeGuild.ForPeople,
                FortressNpc.KindDungeonEnter => PracticeGuild.ForVault,
                _ => PracticeGuild.ForOthers,
            });
        client.Send(Notices.Gold(who));
        return true;
    }

    /// <summary>While nobody has applied for it, it is always some minutes away.</summary>
    DateTime NextWar()
    {
        var (now, wait) = (ServerTime.UtcNow, TimeSpan.FromSeconds(switches.War));
        if (!applications.Values.All(static each => each.Helps) || war > now + wait / 2)
            return war;
        war = now + wait;
        // The steward names it to the minute.
        if (wait >= TimeSpan.FromMinutes(1))
            war = war.AddTicks(TimeSpan.TicksPerMinute - war.Ticks % TimeSpan.TicksPerMinute);
        return war;
    }

    Packet Schedule(PracticeGuild guild)
    {
        var (answer, begins) = (Answer(FortressNpc.KindWarInfo), NextWar().ToLocalTime());
        foreach (var time in (DateTime[])[begins, begins + longest, begins.AddDays(-1), begins])
            answer.WriteUInt8Array([(byte)time.Month, (byte)time.Day, (byte)time.Hour, (byte)time.Minute]);
        answer.WriteUInt8(applications.ContainsKey(guild) ? 1 : 0);
        if (applications.TryGetValue(guild, out var mine))
            WriteApplication(answer, mine.Fortress, mine.Helps);
        return answer;
    }

    static void WriteApplication(Packet answer, PracticeFortress fortress, bool helps)
    {
        answer.WriteUInt32(fortress.Id);
        answer.WriteUInt8(helps ? 1 : 0);
    }

    void Apply(ServerClient client, PracticeCharacter who, PracticeGuild guild, PracticeFortress fortress, byte kind, byte type)
    {
        var (isNew, helps, begins) = (kind == FortressNpc.KindWarApply, type != 0, NextWar());
        if (!guild.Find(who.Name)!.IsMaster)
            Refuse(client, kind, NotMaster);
        else if (Array.Exists(fortresses, each => each.Owner == guild.Name))
            Refuse(client, kind, HoldsOne);
        else if (fortress.IsAtWar)
            Refuse(client, kind, IsAtWar);
        else if (applications.ContainsKey(guild) == isNew)
            Refuse(client, kind, isNew ? HasApplied : NoOperation);
        else if (!isNew || helps || Pay(client, who, guild, kind, fortress.ApplyCost, 0))
        {
            if (isNew)
                applications[guild] = (fortress, helps);
            else
                applications.Remove(guild);
            var answer = Answer(kind);
            WriteApplication(answer, fortress, helps);
            client.Send(answer);
            guilds.Tell(guild, Notice(isNew ? FortressBook.Applied : FortressBook.ApplicationCancelled, [.. BitConverter.GetBytes(fortress.Id), type]));
            if (!isNew || helps)
                return;
            // The window may have named an earlier one, if it was open for long.
            client.Send(Schedule(guild));
            var hint = fortress == fortresses[0] ? " Break the gate, and it is yours." : "";
            guilds.Tell(guild, Notices.Announces($"The war for {fortress.Name} begins at {begins.ToLocalTime():HH:mm}.{hint}"));
        }
    }

    /// <summary>The guild that has applied for a war; null while nobody has.</summary>
    PracticeGuild? AttackerOf(PracticeFortress fortress) => applications.FirstOrDefault(each => each.Value == (fortress, false)).Key;

    void GoOn(PracticeFortress fortress)
    {
        switch (fortress.Phase)
        {
            case WarPhase.Peace:
                fortress.Enter(WarPhase.Gathering, gathering);
                TellAll(List);
                TellAll(static _ => Notice(FortressBook.WarBegins));
                break;
            case WarPhase.Gathering when fortress == fortresses[0]:
                fortress.Enter(WarPhase.Fight, longest);
                break;
            case WarPhase.Gathering:
                Conquer(AttackerOf(fortress)!, fortress);
                End(fortress);
                break;
            case WarPhase.Fight:
                End(fortress);
                break;
        }
    }

    /// <summary>A guild takes a fortress.</summary>
    void Conquer(PracticeGuild guild, PracticeFortress fortress)
    {
        Hand(fortress, guild);
        if (fortress == fortresses[0])
            works.Post(guild.Id, guild.Name);
        var conquered = Notice(FortressBook.Conquered, BitConverter.GetBytes(fortress.Id));
        foreach (var text in (string[])[fortress.Owner, fortress.Master, ""])
            conquered.WriteAscii(text);
        conquered.WriteUInt32Array<uint>([0, 0, 0, 0]);
        TellAll(_ => conquered);
        TellAll(_ => Defenders());
    }

    void End(PracticeFortress fortress)
    {
        fortress.Enter(WarPhase.Peace);
        lastWar = war;
        foreach (var (guild, application) in applications)
            if (application.Fortress == fortress)
                applications.Remove(guild);
        works.IsOpen = false;
        works.TellAll();
        TellAll(static _ => Notice(FortressBook.WarEnds));
        TellAll(List);
    }

    /// <summary>Who defends the village's fortress.</summary>
    Packet Defenders() => Notice(FortressBook.Defenders, [.. BitConverter.GetBytes(fortresses[0].Id), 1, .. BitConverter.GetBytes(fortresses[0].OwnerId)]);
}
