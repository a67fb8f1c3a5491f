using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>What players ask for in a fight: blows until something falls, skills, and to rise again.</summary>
sealed class FightAnswers(Village village, Fights fights, EnterAnswers gates)
{
    const byte Accepted = 1, Refused = 2, Idle = 0, RiseInTown = 1;
    const float WhirlReach = 35;

    static readonly TimeSpan BetweenBlows = TimeSpan.FromSeconds(1.3);

    /// <param name="Strength">Of its blow, in parts of a plain one; 0 for none.</param>
    /// <param name="Mana">That it takes.</param>
    /// <param name="WaitMs">How long its caster gathers himself.</param>
    /// <param name="BlessingSeconds">How long it stays on him.</param>
    readonly record struct Skill(float Strength, uint Mana, int RestMs, float Reach = Fights.ArmReach, int WaitMs = 0, int BlessingSeconds = 0);

    static readonly Dictionary<uint, Skill> Skills = new()
    {
        [Names.Skills.Slash] = new(1.6f, 9, 3000),
        [Names.Skills.Whirl] = new(1.3f, 16, 8000),
        [Names.Skills.Arrow] = new(1.7f, 12, 4000, Fights.BowReach),
        [Names.Skills.Guard] = new(0, 20, 5000, BlessingSeconds: 300),
        [Names.Skills.Mend] = new(0, 25, 6000, Fights.BowReach, WaitMs: 1000),
        [Names.Skills.Haste] = new(0, 30, 10000, WaitMs: 1200, BlessingSeconds: 600),
    };

    public void AddTo(PacketServer server) => server.OnPlayer(CombatProtocol.Resurrection, Rise);

    public static float ReachOf(PracticeCharacter who, uint skill) => Skills.TryGetValue(skill, out var known) ? known.Reach : Fights.BlowOf(who).Reach;

    /// <summary>He strikes once he is there, and again until one of them falls or he does something else.</summary>
    /// <returns>When he strikes next; null when it is over.</returns>
    public TimeSpan? Attack(PracticeCharacter who, Inhabitant? target)
    {
        if (who.IsDead || target is not Creature { Rarity: not null, IsDead: false } beast || !village.Holds(beast))
            return null;
        who.Walk.Stop();
        fights.Strike(who, Fights.BlowOf(who).Skill, 1, beast);
        return beast.IsDead ? null : BetweenBlows;
    }

    public void Use(ServerClient client, PracticeCharacter who, uint id, Inhabitant? target)
    {
        const ushort notEnoughMana = 0x3004;

        if (who.IsDead || !Skills.TryGetValue(id, out var skill))
            Refuse(SkillUseRules.WrongTargetCode);
        else if (who.Rests.TryGetValue(id, out var rested) && rested > ServerTime.UtcNow)
            Refuse(SkillUseRules.CoolingDownCode);
        else if (who.Mana < skill.Mana)
            Refuse(notEnoughMana);
        else if (skill.Strength > 0 && target is not Creature { Rarity: not null, IsDead: false })
            Refuse(SkillUseRules.WrongTargetCode);
        else
        {
            who.Rests[id] = ServerTime.UtcNow.AddMilliseconds(skill.RestMs);
            who.Mana -= skill.Mana;
            client.Send(Notices.Mana(who));
            who.Walk.Stop();
            if (skill.Strength == 0)
                Help(client, who, id, skill, target as PracticeCharacter ?? who);
            else if (id == Names.Skills.Whirl)
                fights.Strike(who, id, skill.Strength, [(Creature)target!, .. village.BeastsNear(who, WhirlReach).Where(beast => beast != target)]);
            else
                fights.Strike(who, id, skill.Strength, (Creature)target!);
        }

        void Refuse(ushort why) => client.Send(CombatProtocol.SkillBegin, Refused, (byte)why, (byte)(why >> 8));
    }

    /// <summary>Ends a blessing before its time.</summary>
    public void Dispel(PracticeCharacter who, uint skill)
    {
        if (!who.Blessings.Remove(skill, out var token))
            return;
        var ended = new Packet(BuffProtocol.Removed);
        ended.WriteUInt8(1);
        ended.WriteUInt32(token);
        village.Tell(who, ended);
    }

    void Help(ServerClient client, PracticeCharacter who, uint id, Skill skill, PracticeCharacter target)
    {
        const uint healing = 90;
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
                var end = new Packet(CombatProtocol.SkillEnd);
                end.WriteUInt8(Accepted);
                end.WriteUInt32Array<uint>([number, target.Id]);
                end.WriteUInt8(nothingElse);
                village.Tell(who, end);
            }
            if (skill.BlessingSeconds > 0)
            {
                Bless(client, target, id, skill.BlessingSeconds);
                return;
            }
            target.Health += healing;
            village.Tell(target, Notices.Health(target));
        });
    }

    void Bless(ServerClient client, PracticeCharacter who, uint skill, int seconds)
    {
        Dispel(who, skill);
        var token = who.Blessings[skill] = fights.NewCast();
        var begins = Notices.Of(BuffProtocol.Added, who);
        begins.WriteUInt32Array<uint>([skill, token]);
        village.Tell(who, begins);
        village.After(TimeSpan.FromSeconds(seconds), client, () =>
        {
            if (who.Blessings.GetValueOrDefault(skill) == token)
                Dispel(who, skill);
        });
    }

    /// <summary>In town he is well again; where he fell he has little left.</summary>
    void Rise(ServerClient client, PracticeCharacter who, Packet request)
    {
        if (!who.IsDead)
            return;
        var inTown = request.ReadUInt8() == RiseInTown;
        who.Health = who.MostHealth / (inTown ? 1u : 4u);
        village.Tell(who, Notices.Health(who));
        village.Tell(who, Notices.Life(who, dead: false));
        client.Send(CombatProtocol.ActionAnswer, Accepted, Idle);
        if (inTown)
            gates.Send(client, who, who.HomeGate);
    }
}
