using KestravaSecurityApi;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>What players ask for in a fight: blows until something falls, skills, and to rise again.</summary>
sealed class FightAnswers(Village village, Fights fights, Traps traps, Bonds bonds, FlagAnswers flags, EnterAnswers gates, ServerSwitches switches) : ISubject
{
    const byte Refused = 2, RiseInTown = 1;
    const ushort NoArrows = 0x300E;
    const float LongestStride = 60;

    static readonly TimeSpan BetweenBlows = TimeSpan.FromSeconds(1.3);

    /// <param name="Force">Of its blow, in percent of a plain one; 0 for none.</param>
    /// <param name="Mana">That its first level takes.</param>
    /// <param name="WaitMs">How long its caster gathers himself.</param>
    /// <param name="BlessingSeconds">How long it stays on him.</param>
    readonly record struct Skill(int Force, uint Mana, int RestMs, float Reach = Fights.ArmReach, int WaitMs = 0, int BlessingSeconds = 0)
    {
        /// <summary>In parts of a plain blow.</summary>
        public float StrengthOf(uint id) => SkillTables.Force(Force, Names.Skills.LevelOf(id)) / 100f;

        public uint ManaOf(uint id) => (uint)SkillTables.Mana((int)Mana, Names.Skills.LevelOf(id));
    }

    static readonly Dictionary<uint, Skill> Skills = new()
    {
        [Names.Skills.Slash] = new(SkillTables.SlashForce, 9, 3000),
        [Names.Skills.Whirl] = new(SkillTables.WhirlForce, 16, 8000),
        [Names.Skills.Lunge] = new(SkillTables.LungeForce, 14, 5000),
        [Names.Skills.Sweep] = new(SkillTables.SweepForce, 13, 5000),
        [Names.Skills.Volley] = new(SkillTables.VolleyForce, 20, 7000, Fights.BowReach),
        [Names.Skills.Arrow] = new(SkillTables.ArrowForce, 12, 4000, Fights.BowReach),
        [Names.Skills.Ember] = new(SkillTables.EmberForce, 18, 5000, Fights.BowReach, WaitMs: 900),
        [Names.Skills.Stride] = new(0, 12, 6000),
        [Names.Skills.Guard] = new(0, 20, 5000, BlessingSeconds: 300),
        [Names.Skills.Hawk] = new(0, 15, 8000, BlessingSeconds: 300),
        [Names.Skills.Pyre] = new(0, 14, 6000),
        [Names.Skills.Snare] = new(0, 10, 6000),
        [Names.Skills.Bond] = new(0, 15, 3000, Fights.BowReach),
        [Names.Skills.Favour] = new(0, 15, 3000, Fights.BowReach),
        [Names.Skills.Bear] = new(0, 20, 3000, BlessingSeconds: 60),
        [Names.Skills.Mend] = new(0, 25, 6000, Fights.BowReach, WaitMs: 1000),
        [Names.Skills.Haste] = new(0, 30, 10000, WaitMs: 1200, BlessingSeconds: SkillTables.HasteSeconds),
    };

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(CombatProtocol.Resurrection, Rise);
        server.OnPlayer(StateProtocol.BerserkRequest, Rage);
        fights.Slain += (who, beast) =>
        {
            if (who.Rages || who.Anger >= StateProtocol.MaxVuve)
                return;
            who.Anger++;
            village.ClientOf(who)?.Send(Notices.Anger(who, beast.Id));
        };
    }

    public static float ReachOf(PracticeCharacter who, uint skill) => Skills.TryGetValue(Names.Skills.First(skill), out var known) ? known.Reach : Fights.BlowOf(who).Reach;

    /// <summary>He strikes once he is there, and again until one of them falls or he does something else.</summary>
    /// <returns>When he strikes next; null when it is over.</returns>
    public TimeSpan? Attack(PracticeCharacter who, Inhabitant? target)
    {
        if (who.IsDead || target == null || village.Find(target.Id) != target)
            return null;
        if (!Fights.MayStrike(who, target))
            return null;
        who.Walk.Stop();
        if (!Arrows.Has(who))
        {
            if (village.ClientOf(who) is { } client)
                Refuse(client, NoArrows);
            return null;
        }
        fights.Strike(who, Fights.BlowOf(who).Skill, 1, target);
        return BetweenBlows;
    }

    /// <summary>Why he can't use a skill now, by the code that players are told; 0 when he can.</summary>
    public ushort Objection(PracticeCharacter who, uint id, Inhabitant? target)
    {
        const ushort notLearned = 0x3003, notEnoughMana = 0x3004, wrongWeapon = 0x300D;

        var first = Names.Skills.First(id);
        return who.IsDead || !Skills.TryGetValue(first, out var skill) ? SkillUseRules.WrongTargetCode
            : !who.Skills.Contains(id) && !IsLent(who, id) ? notLearned
            : !SkillTables.Kinds[id].Suits(who.Belongings.Weapon) ? wrongWeapon
            : who.Rests.TryGetValue(id, out var rested) && rested > ServerTime.UtcNow ? SkillUseRules.CoolingDownCode
            : who.Mana < skill.ManaOf(id) ? notEnoughMana
            : first is Names.Skills.Bond or Names.Skills.Favour && (target is not PracticeCharacter || target == who) || skill.Force > 0 && !Fights.MayStrike(who, target)
                || first == Names.Skills.Mend && target is PracticeCharacter { IsDead: true } ? SkillUseRules.WrongTargetCode
            : first is Names.Skills.Arrow or Names.Skills.Volley && !Arrows.Has(who) ? NoArrows
            : (ushort)0;
    }

    static bool IsLent(PracticeCharacter who, uint id) => who.Belongings.Avatars.Values.Any(worn => SkillTables.Lent.TryGetValue(worn.Item, out var lent) && lent == id);

    public static void Refuse(ServerClient client, ushort why) => client.Send(CombatProtocol.SkillBegin, Refused, (byte)why, (byte)(why >> 8));

    /// <param name="point">Where to, for skills that take one somewhere.</param>
    public void Use(ServerClient client, PracticeCharacter who, uint id, Inhabitant? target, Position? point)
    {
        var first = Names.Skills.First(id);
        if (Objection(who, id, target) is not 0 and var objection)
            Refuse(client, objection);
        else
        {
            var skill = Skills[first];
            who.Rests[id] = ServerTime.UtcNow.AddMilliseconds(skill.RestMs);
            who.Mana -= skill.ManaOf(id);
            client.Send(Notices.Mana(who));
            who.Walk.Stop();
            if (first == Names.Skills.Stride)
                Leap(who, point ?? who.Walk.Place);
            else if (first is Names.Skills.Pyre or Names.Skills.Snare or Names.Skills.Bond or Names.Skills.Favour)
            {
                var cast = fights.Cast(who, id, first is Names.Skills.Bond or Names.Skills.Favour ? target! : who);
                cast.WriteUInt8(0);
                village.Tell(who, cast);
                if (first == Names.Skills.Bond)
                    bonds.Tie(client, who, (PracticeCharacter)target!);
                else if (first == Names.Skills.Favour)
                    bonds.Favour(who, (PracticeCharacter)target!);
                else
                    traps.Lay(who, id);
            }
            else if (skill.Force == 0)
                Help(client, who, id, skill, target as PracticeCharacter ?? who);
            else if (first is Names.Skills.Whirl or Names.Skills.Sweep or Names.Skills.Volley)
                fights.Strike(who, id, skill.StrengthOf(id), [target!, .. (first == Names.Skills.Volley ? village.BeastsNear(target!, SkillTables.VolleyReach) : village.BeastsNear(who, SkillTables.RoundReach)).Where(beast => beast != target)]);
            else if (skill.WaitMs > 0)
                Burn(client, who, id, skill, target!);
            else
                fights.Strike(who, id, skill.StrengthOf(id), target!);
        }
    }

    /// <summary>Ends a blessing before its time.</summary>
    /// <param name="bond">Which one, if he gave several.</param>
    public void Dispel(PracticeCharacter who, uint skill, uint bond = 0)
    {
        if (bond != 0)
        {
            bonds.End(bond);
            return;
        }
        if (!who.Blessings.Remove(skill, out var blessing))
            return;
        village.Tell(who, Bonds.Ended(blessing.Token));
        fights.FeelBlessings(who);
    }

    /// <summary>One long step, as far as the ground allows.</summary>
    void Leap(PracticeCharacter who, Position goal)
    {
        const byte dashes = 8;

        var way = Walk.OnMap(goal) - Walk.OnMap(who.Walk.Place);
        who.Walk.LookAt(goal);
        var there = who.Walk.Aside(way * Math.Min(1, LongestStride / MathF.Max(way.Length(), 0.1f)));
        var cast = fights.Cast(who, Names.Skills.Stride, who);
        cast.WriteUInt8(dashes);
        cast.WriteUInt16(there.Region);
        cast.WriteInt32Array<int>([(int)there.X, (int)there.Y, (int)there.Z]);
        who.Walk.Leap(there);
        village.Tell(who, cast);
    }

    /// <summary>He gathers himself, then throws something that goes on burning.</summary>
    void Burn(ServerClient client, PracticeCharacter who, uint id, Skill skill, Inhabitant target)
    {
        var number = fights.NewCast();
        var cast = fights.Cast(who, id, target, number);
        cast.WriteUInt8(0);
        village.Tell(who, cast);
        village.After(TimeSpan.FromMilliseconds(skill.WaitMs), client, () =>
        {
            if (who.IsDead || !Fights.MayStrike(who, target))
            {
                village.Tell(who, Fights.BreakOff(number));
                return;
            }
            fights.StrikeAtEnd(who, number, skill.StrengthOf(id), target);
            village.Tell(target, Notices.States(target, StateLooks.Burn));
            for (var second = 1; second <= SkillTables.BurnSeconds; second++)
                village.After(TimeSpan.FromSeconds(second), client, () => fights.Singe(who, target));
            village.After(TimeSpan.FromSeconds(SkillTables.BurnSeconds), () => village.Tell(target, Notices.States(target, 0)));
        });
    }

    /// <summary>Whoever is angry enough strikes twice as hard for a while.</summary>
    void Rage(ServerClient client, PracticeCharacter who, Packet request)
    {
        if (who.IsDead || who.Rages || who.Anger < StateProtocol.MaxVuve)
            return;
        (who.Rages, who.Anger) = (true, 0);
        client.Send(Notices.Anger(who, 0));
        village.Tell(who, Notices.Of(PkRules.State, who, BerserkRules.StateType, BerserkRules.Berserk));
        village.After(TimeSpan.FromSeconds(switches.RageSeconds), client, () => fights.Calm(who));
    }

    void Help(ServerClient client, PracticeCharacter who, uint id, Skill skill, PracticeCharacter target)
    {
        const byte nothingElse = 0;

        var number = fights.NewCast();
        var cast = fights.Cast(who, id, target, number);
        cast.WriteUInt8(nothingElse);
        village.Tell(who, cast);
        village.After(TimeSpan.FromMilliseconds(skill.WaitMs), client, () =>
        {
            if (who.IsDead)
                return;
            if (skill.WaitMs > 0)
            {
                var end = Fights.EndOf(number, target);
                end.WriteUInt8(nothingElse);
                village.Tell(who, end);
            }
            if (skill.BlessingSeconds > 0)
            {
                Bless(target, id, skill.BlessingSeconds);
                return;
            }
            target.Health += (uint)SkillTables.MendHealing(Names.Skills.LevelOf(id));
            village.Tell(target, Notices.Health(target));
        });
    }

    public void Bless(PracticeCharacter who, uint skill, int seconds)
    {
        foreach (var lasting in who.Blessings.Keys.Where(each => Names.Skills.First(each) == Names.Skills.First(skill)).ToArray())
            Dispel(who, lasting);
        var token = fights.NewCast();
        who.Blessings[skill] = (token, ServerTime.UtcNow.AddSeconds(seconds));
        var begins = Notices.Of(BuffProtocol.Added, who);
        begins.WriteUInt32Array<uint>([skill, token]);
        village.Tell(who, begins);
        fights.FeelBlessings(who);
        // Also for whoever has lost his line meanwhile.
        village.After(TimeSpan.FromSeconds(seconds), () =>
        {
            if (who.Blessings.GetValueOrDefault(skill).Token == token)
                Dispel(who, skill);
        });
    }

    /// <summary>In town he is well again; where he fell he has little left.</summary>
    void Rise(ServerClient client, PracticeCharacter who, Packet request)
    {
        if (!who.IsDead)
            return;
        var inTown = request.ReadUInt8() == RiseInTown;
        if (inTown && flags.Rise(client, who))
            return;
        Raise(client, who, who.MostHealth / (inTown ? 1u : 4u));
        if (!inTown)
            return;
        who.FellAt = who.Walk.Place;
        gates.Send(client, who, who.HomeGate);
    }

    public void Raise(ServerClient client, PracticeCharacter who, uint health)
    {
        (who.Health, who.Sits) = (health, false);
        village.Tell(who, Notices.Health(who));
        village.Tell(who, Notices.Life(who, dead: false));
        client.Send(CombatProtocol.ActionAnswer, ActionAnswers.ActionEnded, ActionAnswers.Idle);
    }
}
