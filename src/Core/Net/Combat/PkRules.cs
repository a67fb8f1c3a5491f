using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Whom the player may fight. The server has the last word; this decides what is asked and shown.</summary>
public static partial class PkRules
{
    /// <summary>The player's level from which he may attack others, unless he wears a cape.</summary>
    const byte LeastLevel = 20;

    /// <summary>In this team everybody fights everybody.</summary>
    public const byte FreeForAllCape = 5;

    /// <summary>What somebody is after attacking or killing the innocent.</summary>
    public const byte Offender = 1, Murderer = 2;

    // What two characters may have in common.
    const int AtWar = 16, AtWork = 32, Caped = 64, FortressWar = 128;

    // Kinds of pets.
    const int Horse = 1, Transport = 2, AttackPet = 3, Mercenary = 5;

    public static bool HasCape(byte cape) => cape is not (0 or 255);

    public static bool InJobSuit(byte jobState) => jobState is JobSuitRules.Trader or JobSuitRules.Thief or JobSuitRules.Hunter;

    public static bool IsEventMonster(TypeId t) => t is { Bionic: true, T1: 1, T2: 2, T3: 1, T4: 5 };

    public static bool EventMonsterAllows(RefObject? o) => o == null || !IsEventMonster(o.Type);

    public static int Flags(PkContext? c, PkCharacter? x) => c == null || x == null ? 0
        : (x is { GuildName: not null, GuildId: not 0 } && c.WarGuildIds.Contains(x.GuildId) ? AtWar : 0)
        | (JobSuitRules.InJob(x.JobState) ? AtWork : 0)
        | (HasCape(x.Cape) ? Caped : 0)
        | (c.FortressWarHere ? FortressWar : 0);

    /// <summary>Whoever may be attacked without being asked about it.</summary>
    public static bool BaseCanAttack(PkContext? c, PkCharacter? t)
    {
        if (c == null || t == null || !t.IsPlayer && t.CosType is not (Transport or AttackPet))
            return false;
        if (c.Engaged.Length > 0 && t.Name == c.Engaged)
            return true;
        var me = c.Me;
        if (IsLawful(me) && t.JobState == JobSuitRules.Thief || me.JobState == JobSuitRules.Thief && IsLawful(t))
            return true;
        if (t.IsPlayer && (IsLawful(me) && IsLawful(t) || me.JobState == JobSuitRules.Thief && t.JobState == JobSuitRules.Thief))
            return false;
        if (t.PvpState is not (Offender or Murderer))
            return false;
        if (!t.IsPlayer)
            return true;
        if ((Flags(c, me) & Flags(c, t) & (Caped | FortressWar)) != 0)
            return false;
        return !IsSameGuild(me, t) || !c.WarGuildIds.Contains(t.GuildId);
    }

    /// <param name="forced">The player wants it although it makes him an offender.</param>
    public static bool PlayerCanAttack(PkContext? c, PkCharacter? t, bool forced)
    {
        if (c == null || t == null)
            return false;
        var me = c.Me;
        if (me.Team != PkCharacter.NoTeam)
            return t.Team != me.Team;
        if (BaseCanAttack(c, t))
            return true;
        if (c is { FortressWarHere: true, FortressRelation: not null } && t.GuildName != null)
            switch (c.Relation(t.GuildId))
            {
                case PkContext.OnlyTheyDefend or PkContext.EnemySide: return true;
                case PkContext.BothDefend or PkContext.SameSide: return false;
            }
        if (HasCape(t.Cape) && HasCape(me.Cape))
            return t.Cape != me.Cape || me.Cape == FreeForAllCape;
        if (InJobSuit(t.JobState) && InJobSuit(me.JobState))
            return false;
        if (forced)
            return true;
        var common = Flags(c, me) & Flags(c, t);
        return t.GuildName != null && !(common == AtWar && IsSameGuild(me, t)) && c.Wars.IsEnemy(t.GuildName);
    }

    public static bool CosCanAttack(PkContext? c, PkCharacter? t, bool forced) => t?.CosType switch
    {
        Horse => PlayerCanAttack(c, t.Rider, forced),
        AttackPet or Mercenary when t.Owner != null => PlayerCanAttack(c, t.Owner, forced),
        AttackPet or Mercenary or Transport => c != null && forced || BaseCanAttack(c, t),
        _ => false,
    };

    /// <summary>Traders and those who guard them.</summary>
    static bool IsLawful(PkCharacter who) => who.JobState is JobSuitRules.Trader or JobSuitRules.Hunter;

    static bool IsSameGuild(PkCharacter me, PkCharacter them) => !string.IsNullOrEmpty(me.GuildName) && me.GuildName == them.GuildName;
}
