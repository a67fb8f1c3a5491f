using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Net;
using ZyrMobile.Practice.Land;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>The structures and sentries of the village's fortress: who may strike them, what becomes of them, and their repair.</summary>
sealed class FortressWorks
{
    /// <summary>For a structure's whole strength, as the game files say it.</summary>
    public const uint RepairGold = 200;

    /// <summary>For a high tower, with the guild's points.</summary>
    public const uint UpgradeGold = 600, UpgradeGp = 50;
    const ushort Fallen = 1, South = 0xBFFF;
    public const uint TowerStrength = 80, HighTowerStrength = 140, GateStrength = 300, SentryHealth = 120;

    readonly Village village;
    readonly FortressAnswers fortress;
    readonly List<Fortification> works = [];
    readonly List<Sentry> sentries = [];

    public FortressWorks(Village village, Fights fights, FortressAnswers fortress)
    {
        (this.village, this.fortress) = (village, fortress);
        foreach (var place in FortressTables.Places)
            if (place.Kind != WorldMapFortress.Barricade)
                Raise(place, place.Structure);
        fights.Damaged += (work, by) =>
        {
            // The sentries don't look on while somebody breaks their gate.
            foreach (var sentry in sentries)
                if (work.Body == Names.Objects.FortGate && sentry is { IsDead: false, Foe: null })
                    fights.SetOn(sentry, by);
            TellAll();
            if (!work.IsDead)
                return;
            Tell(StateOf(work));
            if (work.Body != Names.Objects.FortGate)
                return;
            IsOpen = true;
            TellAll();
            fortress.Fall(by);
        };
    }

    /// <summary>Its gate has fallen, and with it the beacon.</summary>
    public bool IsOpen { get; set; }

    /// <summary>All that stands there, as everybody learns.</summary>
    public Packet List()
    {
        var list = new Packet(FortressBook.Opcode);
        list.WriteUInt8(FortressBook.Structures);
        list.WriteUInt32(Names.Fortresses.Heronwatch);
        list.WriteUInt8(works.Count + 1);
        foreach (var work in works)
        {
            list.WriteUInt32Array<uint>([work.Zone, work.Body, work.Health]);
            list.WriteUInt16(work.State);
            list.WriteUInt8(0); // it belongs to the fortress
        }
        // The fortress itself.
        list.WriteUInt32Array<uint>([Names.Fortresses.Heronwatch, 0, 0]);
        list.WriteUInt16(IsOpen ? Fallen : (ushort)0);
        list.WriteUInt8(0);
        return list;
    }

    /// <summary>Sentries come for those who hold the fortress, and those of others go.</summary>
    public void Post(uint guildId, string guild)
    {
        foreach (var gone in sentries)
            village.Remove(gone);
        sentries.Clear();
        foreach (var aside in (float[])[-33, 33])
            Post(aside, guildId, guild);
        village.Look();
    }

    void Post(float aside, uint guildId, string guild)
    {
        var sentry = new Sentry(village.NewId(), Names.Objects.Sentry, guildId, guild) { Walk = new(Vale.Heronwatch.X + aside, Vale.Heronwatch.Y - 28), Health = SentryHealth, Offers = [], IsFoe = fortress.IsEnemy };
        // From there attackers come.
        sentry.Walk.Turn(South);
        sentries.Add(sentry);
        village.Add(sentry);
    }

    /// <summary>Answers those who hold the fortress.</summary>
    /// <param name="pay">Takes gold and points; false when there isn't enough, which the player then knows.</param>
    /// <returns>False for something that can't be done.</returns>
    public bool Serve(byte kind, Packet request, Packet answer, Func<uint, uint, bool> pay, out bool paid)
    {
        paid = true;
        answer.WriteUInt32(Names.Fortresses.Heronwatch);
        if (kind == FortressNpc.KindStructures)
        {
            answer.WriteUInt8(0); // nothing is being upgraded
            return true;
        }
        var zone = request.ReadUInt32();
        if (works.Find(each => each.Zone == zone) is not { } work)
            return false;
        answer.WriteUInt32(zone);
        if (kind == FortressNpc.KindRepair && work.Health < work.Strength)
        {
            paid = pay((uint)FortressStructureRules.RepairCost(work.Strength, work.Health, RepairGold, 0), 0);
            if (!paid)
                return true;
            var wasRuin = work.IsDead;
            work.Health = work.Strength;
            answer.WriteUInt32(work.Health);
            village.Tell(work, Notices.Health(work));
            if (wasRuin)
                Tell(StateOf(work));
        }
        else if (kind == FortressNpc.KindUpgrade && work.Body == Names.Objects.Tower && work.Health == work.Strength)
        {
            paid = pay(UpgradeGold, UpgradeGp);
            if (!paid)
                return true;
            answer.WriteUInt8(request.ReadUInt8());
            village.Remove(work);
            works.Remove(work);
            Raise(Array.Find(FortressTables.Places, place => place.Zone == zone)!, Names.Objects.HighTower);
            village.Look();
        }
        else
            return false;
        return true;
    }

    /// <summary>Everybody learns what stands there now.</summary>
    public void TellAll() => Tell(List());

    void Raise(FortressPlace place, uint structure)
    {
        var strength = structure switch { Names.Objects.Tower => TowerStrength, Names.Objects.HighTower => HighTowerStrength, _ => GateStrength };
        var work = new Fortification(village.NewId(), structure, place.Zone)
        {
            Walk = new(place.At.X, place.At.Y), Strength = strength, Health = strength, IsFoe = fortress.IsEnemy,
        };
        work.Walk.Turn(South);
        works.Add(work);
        village.Add(work);
    }

    static Packet StateOf(Fortification work)
    {
        var notice = new Packet(FortressBook.Opcode);
        notice.WriteUInt8(FortressBook.StructureChanged);
        notice.WriteUInt32Array<uint>([Names.Fortresses.Heronwatch, work.Id, work.Zone]);
        notice.WriteUInt16(work.State);
        return notice;
    }

    void Tell(Packet notice)
    {
        foreach (var client in village.Players())
            client.Send(notice);
    }
}
