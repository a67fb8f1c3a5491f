/*
 * Answers whether an attack on a player or pet goes ahead, and if not, whether the player is told
 * why. Each verdict first asks IsPreyPlayer, IsPreyPet or CosCanAttack whether the target is
 * allowed at all, and only then looks at level or cape. InMyParty, Owner and Rider of the target
 * must be set just before a call, because the answers rest on them.
 */
using System.Diagnostics.CodeAnalysis;

namespace ZyrMobile.Net;

// What becomes of a wish to attack a player or somebody's pet.
public static partial class PkRules
{
    const byte Untouchable = 2;
    const int CapturedMonster = 6;

    /// <param name="flags">Bit 1 spares them.</param>
    public static bool EventMonsterAttackable(byte flags) => (flags & 2) == 0;

    public static bool UntouchableRefuses(byte myBodyState) => myBodyState == Untouchable;

    /// <summary>
    /// Being at war with any guild lifts the level limit too. At level 19 without cape or war, a
    /// permitted target gives LevelTooLow.
    /// </summary>
    public static PkVerdict AttackPlayer(PkContext? c, PkCharacter? t, bool forced) =>
        !IsPreyPlayer(c, t, forced) ? PkVerdict.Silent
        : MayFight(c) || c.Wars.Count > 0 ? PkVerdict.Attack
        : PkVerdict.LevelTooLow;

    /// <param name="mine">The pet is.</param>
    public static PkVerdict AttackCos(PkContext? c, PkCharacter? t, bool mine, bool forced)
    {
        // Kinds that nobody would take for a party member's pet.
        const int firstSilent = 7, lastSilent = 8;

        if (c == null || mine || t is null or { IsPlayer: true })
            return PkVerdict.Silent;
        var ofParty = t.Owner is { InMyParty: true };
        // A party member's pet skips this test, so it can never give Attack, even when forced.
        if (!ofParty && CosCanAttack(c, t, forced))
            return MayFight(c) ? PkVerdict.Attack : PkVerdict.LevelTooLow;
        // CosCanAttack is false for kind 6, so a captured monster gets here whether or not the
        // attack was forced.
        if (t.CosType == CapturedMonster)
            return PkVerdict.CapturedMonster;
        // Without force a party member's pet gives Silent; only a forced attempt is explained.
        return ofParty && forced && t.CosType is not (firstSilent or lastSilent) ? PkVerdict.PartyMemberCos : PkVerdict.Silent;
    }

    /// <summary>For my pet, which a cape doesn't help.</summary>
    public static PkVerdict PetAttackPlayer(PkContext? c, PkCharacter? t, bool forced) =>
        !IsPreyPlayer(c, t, forced) ? PkVerdict.Silent : PetVerdict(c);

    /// <summary>
    /// Unlike AttackCos, this gives Silent for a party member's pet and for a captured monster.
    /// </summary>
    public static PkVerdict PetAttackCos(PkContext? c, PkCharacter? t, bool forced) =>
        !IsPreyPet(c, t, forced) ? PkVerdict.Silent : PetVerdict(c);

    /// <summary>Whether a double tap attacks.</summary>
    public static bool DoubleClickPlayer(PkContext? c, PkCharacter? t, bool forced) => IsPreyPlayer(c, t, forced) && MayFight(c);

    public static bool DoubleClickCos(PkContext? c, PkCharacter? t, bool mine, bool forced) => !mine && IsPreyPet(c, t, forced) && MayFight(c);

    /// <summary>
    /// Party members are ruled out here because PlayerCanAttack doesn't look at the party. The
    /// attribute lets callers use c unchecked after true.
    /// </summary>
    static bool IsPreyPlayer([NotNullWhen(true)] PkContext? c, PkCharacter? t, bool forced) =>
        c != null && t is { IsPlayer: true, InMyParty: false } && PlayerCanAttack(c, t, forced);

    /// <summary>
    /// A pet whose Owner is null passes the party test.
    /// </summary>
    static bool IsPreyPet([NotNullWhen(true)] PkContext? c, PkCharacter? t, bool forced) =>
        c != null && t is { IsPlayer: false, Owner: not { InMyParty: true } } && CosCanAttack(c, t, forced);

    static bool MayFight(PkContext c) => HasCape(c.Me.Cape) || c.Level >= LeastLevel;

    static PkVerdict PetVerdict(PkContext c) => c.Level >= LeastLevel ? PkVerdict.Attack : PkVerdict.LevelTooLow;
}

/// <summary>The answer to a wish to attack.</summary>
public enum PkVerdict : byte { Silent, Attack, LevelTooLow, PartyMemberCos, CapturedMonster }
