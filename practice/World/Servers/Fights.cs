using System.Numerics;
using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// Blows, wounds and deaths. The server alone knows who hits whom and how hard: beasts fight back, follow whoever struck
/// them, and leave something behind when they fall.
/// </summary>
sealed class Fights(Village village) : ISubject
{
    /// <summary>Units from which a hand or a blade reaches, and an arrow.</summary>
    public const float ArmReach = 14, BowReach = 180;

    /// <summary>The dead may rise in town, or where they fell.</summary>
    public const byte Anywhere = 1;

    /// <summary>What a plain one takes.</summary>
    const float Blow = 14;

    const float GivesUp = 350, CloseBy = 10;
    const byte Plain = 0, Blocked = 2, Kills = 0x80, Ordinary = 1, Critical = 2;
    const ushort Begins = 0x3002;

    static readonly TimeSpan BeastRests = TimeSpan.FromSeconds(1.7), VillagerRests = TimeSpan.FromSeconds(1.2), StrikesBack = TimeSpan.FromSeconds(0.9), CorpseStays = TimeSpan.FromSeconds(6), LootStays = TimeSpan.FromMinutes(5), HawkRests = TimeSpan.FromSeconds(8), Lies = TimeSpan.FromSeconds(3);

    /// <summary>Somebody's last blow has slain a beast.</summary>
    public event Action<PracticeCharacter, Creature>? Slain;

    /// <summary>Somebody or his pet has hurt a beast, which may have died of it: how much, and whether it was a critical blow.</summary>
    public event Action<PracticeCharacter, Creature, uint, bool>? Wounded;

    /// <summary>One player has struck another, who may have fallen.</summary>
    public event Action<PracticeCharacter, PracticeCharacter>? Struck;

    /// <summary>A player has struck a structure of a fortress, which may have fallen.</summary>
    public event Action<Fortification, PracticeCharacter>? Damaged;

    readonly Random random = new(11);
    readonly List<Creature> angry = [];
    /// <summary>Who has fallen and what was left there, and when that is gone.</summary>
    readonly List<(Inhabitant One, DateTime At)> fallen = [];
    uint lastCast = 100, blows;

    public uint NewCast() => ++lastCast;

    /// <summary>The plain blow of what somebody has in hand, and how far it reaches.</summary>
    public static (uint Skill, float Reach) BlowOf(PracticeCharacter who) =>
        who.Belongings.Weapon is { } weapon ? weapon.T4 switch
        {
            6 or 12 => (Names.Skills.Loose, BowReach),
            4 or 5 or 10 or 11 => (Names.Skills.Thrust, ArmReach),
            _ => (Names.Skills.Cut, ArmReach),
        }
        : (Names.Skills.Punch, ArmReach);

    /// <summary>Whether somebody may strike another: beasts always, players of another team or of a guild that his own is at war with.</summary>
    public static bool MayStrike(PracticeCharacter who, Inhabitant? target) => target switch
    {
        Creature { Rarity: not null, IsDead: false } => true,
        Creature { IsFoe: { } isFoe, IsDead: false } => isFoe(who),
        PracticeCharacter { IsDead: false, Team: not PracticeCharacter.NoTeam } other => who.Team != PracticeCharacter.NoTeam && who.Team != other.Team,
        PracticeCharacter { IsDead: false, Cape: not 0 } other => other != who && who.Cape != 0 && (who.Cape != other.Cape || who.Cape == PkRules.FreeForAllCape),
        PracticeCharacter { IsDead: false, InRing: false } other => GuildAnswers.AreAtWar(who, other),
        _ => false,
    };

    /// <summary>Somebody strikes, and all who see it are told at once: the blow shows when it shows.</summary>
    /// <param name="strength">In parts of a plain blow.</param>
    public void Strike(PracticeCharacter who, uint skill, float strength, params IReadOnlyList<Inhabitant> victims) =>
        Strike(who, Cast(who, skill, victims[0]), strength, victims, throws: Names.Skills.First(skill) == Names.Skills.Sweep);

    /// <summary>Magic, at the end of a cast for which he had to gather himself.</summary>
    public void StrikeAtEnd(PracticeCharacter who, uint cast, float strength, Inhabitant victim) => Strike(who, EndOf(cast, victim), strength, [victim]);

    /// <summary>A villager who was struck strikes back, unless he has just done so.</summary>
    public void StrikeBack(PracticeCharacter one, PracticeCharacter foe, float strength = 0.6f)
    {
        if (ServerTime.UtcNow < one.NextBlow)
            return;
        one.NextBlow = ServerTime.UtcNow + VillagerRests;
        // Whoever has gone by then isn't struck any more.
        if (village.ClientOf(foe) is { } client)
            village.After(StrikesBack, client, Strikes);
        else
            village.After(StrikesBack, Strikes);

        void Strikes()
        {
            if (!one.IsDead && MayStrike(one, foe))
                Strike(one, BlowOf(one).Skill, strength, foe);
        }
    }

    /// <param name="throws">It throws beasts to the ground, a step away from him.</param>
    void Strike(PracticeCharacter who, Packet cast, float strength, IReadOnlyList<Inhabitant> victims, bool throws = false)
    {
        if (who.Rages)
            strength *= 2;
        Arrows.Lay(village, who);
        Tell(who, cast, [.. victims.Select(victim =>
        {
            var hit = Damage(Blow * strength);
            return (victim, throws && hit.Kind == Plain && victim is Creature and not Fortification ? hit with { Kind = Hit.Thrown } : hit);
        })]);
        foreach (var victim in victims)
            Suffer(victim, who);
        if (victims[0] is Creature { IsDead: false } prey and not Fortification)
            SendHawk(who, prey);
        Arrows.Use(village, who);
    }

    /// <summary>Whoever has a hawk sends her after what he strikes, each time she is home again.</summary>
    void SendHawk(PracticeCharacter who, Creature prey)
    {
        const uint damage = 12;

        if (!who.Blessings.TryGetValue(Names.Skills.Hawk, out var hawk) || ServerTime.UtcNow < who.HawkRests)
            return;
        who.HawkRests = ServerTime.UtcNow + HawkRests;
        var strike = new Packet(HawkProtocol.Attack);
        strike.WriteUInt32Array<uint>([hawk.Token, prey.Id]);
        strike.WriteUInt16((ushort)(damage | (prey.Health <= damage ? HawkProtocol.KilledBit : 0u)));
        village.Tell(who, strike);
        Hurt(prey, who, damage);
    }

    /// <summary>A pet strikes; the beast holds its owner to account.</summary>
    public void StrikeFor(Companion pet, Creature victim)
    {
        Tell(pet, Cast(pet, Names.Skills.Bite, victim), (victim, Damage(random.Next(SkillTables.LeastBite, SkillTables.MostBite + 1))));
        Suffer(victim, pet.Owner);
        if (!victim.IsDead && pet is TameWolf wolf && ServerTime.UtcNow >= victim.LiesUntil)
            Tell(victim, Cast(victim, Names.Skills.Punch, wolf), (wolf, Damage(random.Next(10, 20))));
    }

    /// <summary>Fire goes on hurting whoever was struck by it. It fells no people: that is for blows.</summary>
    public void Singe(PracticeCharacter by, Inhabitant victim)
    {
        const uint harm = 3;

        if (victim is Creature { IsDead: false } beast and not Fortification)
            Hurt(beast, by, harm);
        else if (victim is PracticeCharacter person && person.Health > harm)
        {
            person.Health -= harm;
            village.Tell(person, Notices.Health(person));
        }
    }

    /// <summary>Something other than a blow hurts a beast.</summary>
    public void Hurt(Creature beast, PracticeCharacter by, uint damage)
    {
        beast.Health -= Math.Min(beast.Health, damage);
        village.Tell(beast, Notices.Health(beast, byBlow: true));
        Suffer(beast, by);
    }

    void Suffer(Inhabitant victim, PracticeCharacter by)
    {
        switch (victim)
        {
            case Fortification work:
                Damaged?.Invoke(work, by);
                break;
            case Creature { IsDead: true } beast:
                Fall(beast, by);
                break;
            case Creature beast:
                SetOn(beast, beast.Foe ?? by);
                break;
            case PracticeCharacter person:
                (person.Foe, by.Foe) = (by, person);
                if (person.IsDead)
                    Die(person);
                Struck?.Invoke(by, person);
                break;
        }
    }

    /// <summary>A beast falls upon somebody who has done nothing to it.</summary>
    public void SetOn(Creature beast, PracticeCharacter who)
    {
        beast.Foe = who;
        if (!angry.Contains(beast))
            angry.Add(beast);
    }

    /// <summary>He hurries from now on.</summary>
    public void Run(Inhabitant one)
    {
        if (!one.Walk.Runs)
            village.Tell(one, Notices.Motion(one, MotionRules.MotionRun));
        one.Walk.Runs = true;
    }

    /// <summary>Somebody who fell is on his feet again.</summary>
    public void GetUp(PracticeCharacter one)
    {
        one.Health = one.MostHealth;
        village.Tell(one, Notices.Health(one));
        village.Tell(one, Notices.Life(one, dead: false));
    }

    /// <summary>A moment passes for those who fight.</summary>
    public void Live()
    {
        for (var i = angry.Count - 1; i >= 0; i--)
            if (!FightsOn(angry[i]))
            {
                angry[i].Foe = null;
                angry[i].Walk.Runs = false;
                angry.RemoveAt(i);
            }
        var now = ServerTime.UtcNow;
        foreach (var (one, _) in fallen.Where(each => each.At < now))
            village.Remove(one);
        fallen.RemoveAll(each => each.At < now);
    }

    bool FightsOn(Creature beast)
    {
        // A sentry that was called off strikes no more.
        if (beast is not { IsDead: false, Foe: { IsDead: false } foe } || !village.Holds(beast) || village.Find(foe.Id) != foe)
            return false;
        var far = Walk.Distance(beast.Walk.Place, foe.Walk.Place);
        if (far > GivesUp)
            return false;
        if (ServerTime.UtcNow < beast.LiesUntil)
            return true;
        if (far > ArmReach + beast.HalfWidth)
        {
            Run(beast);
            beast.Walk.Around(foe.Walk.Place, shortOf: CloseBy + beast.HalfWidth);
            if (beast.Walk.Goal is { } goal)
                village.TellWay(beast, goal);
            return true;
        }
        if (ServerTime.UtcNow < beast.NextBlow)
            return true;
        beast.NextBlow = ServerTime.UtcNow + BeastRests;
        var (least, most) = beast.Blow;
        Tell(beast, Cast(beast, Names.Skills.Punch, foe), [(foe, Damage(random.Next(least, most)))]);
        if (foe.IsDead)
            Die(foe);
        else if (beast.Body == Names.Objects.BoarKing)
            Poison(foe);
        return !foe.IsDead;
    }

    /// <summary>His tusks are foul: one looks green for a while.</summary>
    void Poison(PracticeCharacter who)
    {
        const int tenths = 80;

        if (who.IsPoisoned || village.ClientOf(who) is not { } client)
            return;
        who.IsPoisoned = true;
        village.Tell(who, Notices.States(who, StateLooks.Poison));
        var info = new Packet(StateProtocol.StateInfo);
        info.WriteUInt32Array<uint>([StateLooks.Poison, tenths, 0]);
        client.Send(info);
        village.After(TimeSpan.FromSeconds(tenths / 10), client, () =>
        {
            who.IsPoisoned = false;
            village.Tell(who, Notices.States(who, 0));
        });
    }

    /// <summary>One blow in so many is blocked, and one is critical.</summary>
    (byte Kind, byte Flags, uint Damage) Damage(float damage) => (++blows % 10) switch
    {
        3 => (Blocked, 0, 0),
        7 => (Plain, Critical, (uint)(damage * 1.8f)),
        _ => (Plain, Ordinary, (uint)damage),
    };

    /// <summary>One cast with one hit on each victim; what they have left follows.</summary>
    void Tell(Inhabitant who, Packet cast, params IReadOnlyList<(Inhabitant Victim, (byte Kind, byte Flags, uint Damage) Hit)> hits)
    {
        foreach (var fighter in hits.Select(static hit => hit.Victim).Append(who).OfType<PracticeCharacter>())
            fighter.FoughtAt = ServerTime.UtcNow;
        cast.WriteUInt8Array([1, 1, (byte)hits.Count]);
        foreach (var (victim, hit) in hits)
        {
            var left = victim switch
            {
                Creature beast => beast.Health -= Math.Min(beast.Health, hit.Damage),
                PracticeCharacter person => person.Health -= Math.Min(person.Health, hit.Damage),
                TameWolf wolf => wolf.Health -= Math.Min(wolf.Health, hit.Damage),
                _ => 1u,
            };
            cast.WriteUInt32(victim.Id);
            // What falls to ruins doesn't die.
            cast.WriteUInt8(hit.Kind | (left == 0 && victim is not Fortification ? Kills : 0));
            if (hit.Kind == Blocked)
                continue;
            cast.WriteUInt32(hit.Damage << 8 | hit.Flags);
            cast.WriteUInt32(0);
            if (hit.Kind == Hit.Thrown)
                Throw(cast, who, (Creature)victim);
        }
        village.Tell(who, cast);
        foreach (var (victim, hit) in hits)
        {
            village.Tell(victim, Notices.Health(victim, byBlow: true));
            if (hit.Damage > 0 && victim is Creature beast && (who as PracticeCharacter ?? (who as Companion)?.Owner) is { } by)
                Wounded?.Invoke(by, beast, hit.Damage, hit.Flags == Critical);
        }
    }

    /// <summary>Tells where it lands; it needs a while to get up.</summary>
    static void Throw(Packet cast, Inhabitant by, Creature victim)
    {
        const float far = 12;

        var way = Walk.OnMap(victim.Walk.Place) - Walk.OnMap(by.Walk.Place);
        var place = victim.Walk.Aside(way / MathF.Max(way.Length(), 0.1f) * far);
        victim.Walk.Leap(place);
        victim.LiesUntil = ServerTime.UtcNow + Lies;
        cast.WriteUInt16(place.Region);
        cast.WriteInt32Array<int>([(int)place.X, (int)place.Y, (int)place.Z]);
    }

    /// <summary>The beginning of what all see when somebody uses a skill.</summary>
    public Packet Cast(Inhabitant who, uint skill, Inhabitant target, uint number = 0)
    {
        var cast = new Packet(CombatProtocol.SkillBegin);
        cast.WriteUInt8(1);
        cast.WriteUInt16(Begins);
        cast.WriteUInt32Array<uint>([skill, who.Id, number == 0 ? NewCast() : number, target.Id]);
        return cast;
    }

    /// <summary>The same of its end, for those that take their time.</summary>
    public static Packet EndOf(uint cast, Inhabitant target)
    {
        var end = new Packet(CombatProtocol.SkillEnd);
        end.WriteUInt8(1);
        end.WriteUInt32Array<uint>([cast, target.Id]);
        return end;
    }

    /// <summary>One that comes to nothing.</summary>
    public static Packet BreakOff(uint cast)
    {
        var end = new Packet(CombatProtocol.SkillEnd);
        end.WriteUInt8(2);
        end.WriteUInt16(0);
        end.WriteUInt32(cast);
        return end;
    }

    void Fall(Creature beast, PracticeCharacter slayer)
    {
        angry.Remove(beast);
        beast.Foe = null;
        beast.Walk.Stop();
        village.Tell(beast, Notices.Life(beast, dead: true));
        fallen.Add((beast, ServerTime.UtcNow + CorpseStays));
        var isKing = beast.Rarity > 0;
        Leave(new(Names.Objects.Gold, (uint)random.Next(12, 60)), 5);
        if (Bestiary.Of(beast.Body).Model == Names.Models.Wolf)
            Leave(new(Names.Objects.Pelt), 0);
        if (random.Next(3) == 0 || isKing)
            Leave(new(Names.Objects.Potion, isKing ? 5u : 1), -5);
        Lessons.Teach(village, slayer, beast);
        Slain?.Invoke(slayer, beast);
        village.Look();

        void Leave(Goods goods, float aside)
        {
            var drop = new Drop(village.NewId(), goods) { Dropper = beast.Id };
            // What lay in a wall nobody would find.
            drop.Walk.Leap(beast.Walk.Aside(new(aside, 0)));
            village.Add(drop);
            fallen.Add((drop, ServerTime.UtcNow + LootStays));
        }
    }

    /// <summary>He bears blows, is well and runs as his blessings let him.</summary>
    public void FeelBlessings(PracticeCharacter who)
    {
        const float usual = 50;

        village.ClientOf(who)?.Send(CharacterRecords.Stats(who));
        if (!who.IsDead)
            village.Tell(who, Notices.Health(who));
        var haste = who.Blessings.Keys.FirstOrDefault(static skill => Names.Skills.First(skill) == Names.Skills.Haste);
        var pace = haste == 0 ? usual : usual * (100 + SkillTables.Haste(Names.Skills.LevelOf(haste))) / 100;
        if (who.Walk.RunSpeed == pace)
            return;
        who.Walk.ChangePace(pace);
        if (who.Rides == null)
            village.Tell(who, Notices.Pace(who));
    }

    /// <summary>A beast falls without a blow.</summary>
    public void Slay(Creature beast, PracticeCharacter slayer)
    {
        beast.Health = 0;
        village.Tell(beast, Notices.Health(beast, byBlow: true));
        Fall(beast, slayer);
    }

    /// <summary>He falls, whoever or whatever did it.</summary>
    public void Kill(PracticeCharacter who)
    {
        who.Health = 0;
        village.Tell(who, Notices.Health(who, byBlow: true));
        Die(who);
    }

    /// <summary>His rage is over.</summary>
    public void Calm(PracticeCharacter who)
    {
        if (!who.Rages)
            return;
        who.Rages = false;
        village.Tell(who, Notices.Of(PkRules.State, who, BerserkRules.StateType, 0));
    }

    void Die(PracticeCharacter who)
    {
        who.Walk.Stop();
        Calm(who);
        who.Blessings.Clear();
        who.DrinksAgain.Clear();
        FeelBlessings(who);
        if (village.ClientOf(who) is { } client)
        {
            client.Doing = client.Reads = null;
            client.Send(CombatProtocol.RebirthMode, Anywhere);
        }
        village.Tell(who, Notices.Life(who, dead: true));
    }
}
