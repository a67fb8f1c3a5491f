using System.Runtime.InteropServices;
using ZyrMobile.Formats;

namespace ZyrMobile.Data;

/// <summary>A monster in sight.</summary>
/// <param name="Mark">1 for a monster that wants a party.</param>
/// <param name="FromMe">In units, as is <paramref name="FromCentre"/>, which is the middle of the hunting range.</param>
/// <param name="Clear">The way to it is clear.</param>
/// <param name="AttacksMe">It has done so lately.</param>
public readonly record struct MacroHuntCandidate(
    uint Uid, byte Rarity, byte Mark, float FromMe, float FromCentre, bool Dead, bool Clear, bool AttacksMe)
{
    public int Rank => MacroHunt.StrengthRank(Rarity, Mark);
}

/// <summary>Which monster to fight.</summary>
public static class MacroHuntTargets
{
    const float NearMe = MacroHunt.NearMeMetres * MacroHunt.UnitsPerMetre;

    public static bool Valid(in MacroHuntCandidate monster, float rangeUnits) => monster.Clear && Near(monster, rangeUnits);

    public static uint Pick(List<MacroHuntCandidate>? monsters, float rangeUnits, bool preferStrong, uint exclude, Func<uint, bool>? clear) =>
        Pick(monsters, rangeUnits, preferStrong, preferWeak: false, attackersFirst: false, exclude, clear);

    /// <param name="monsters">Are reordered.</param>
    /// <param name="exclude">Never chosen.</param>
    /// <param name="clear">Whether a monster can be reached. It is asked for the best ones only, since its answer costs most.</param>
    /// <returns>0 for none.</returns>
    public static uint Pick(
        List<MacroHuntCandidate>? monsters, float rangeUnits, bool preferStrong, bool preferWeak, bool attackersFirst, uint exclude, Func<uint, bool>? clear)
    {
        var left = CollectionsMarshal.AsSpan(monsters);
        while (left.Length > 0)
        {
            var best = -1;
            for (var i = 0; i < left.Length; i++)
                if (left[i].Uid != 0 && left[i].Uid != exclude && Near(left[i], rangeUnits)
                    && (best < 0 || Compare(left[i], left[best], preferStrong, preferWeak, attackersFirst) < 0))
                    best = i;
            if (best < 0)
                return 0;
            if (clear?.Invoke(left[best].Uid) != false)
                return left[best].Uid;
            (left[0], left[best]) = (left[best], left[0]);
            left = left[1..];
        }
        return 0;
    }

    /// <summary>A weaker monster than the one that is fought, which attacks the player, too.</summary>
    /// <returns>0 for none.</returns>
    public static uint WeakerAttacker(List<MacroHuntCandidate>? monsters, in MacroHuntCandidate current, float rangeUnits)
    {
        var best = default(MacroHuntCandidate);
        foreach (var monster in CollectionsMarshal.AsSpan(monsters))
            if (monster.AttacksMe && monster.Uid != 0 && monster.Uid != current.Uid && monster.Rank < current.Rank && Near(monster, rangeUnits)
                && (best.Uid == 0 || Compare(monster, best, preferStrong: false, preferWeak: true, attackersFirst: false) < 0))
                best = monster;
        return best.Uid;
    }

    /// <summary>Whether a straight walk gets there.</summary>
    public static bool Clear(NavWorld? navWorld, NavState from, float x, float y, float z) =>
        navWorld != null && navWorld.Step(ref from, x, y, z, NavWorld.PlayerFlag) == 0;

    static bool Near(in MacroHuntCandidate monster, float rangeUnits) => !monster.Dead && monster.FromCentre <= rangeUnits && monster.FromMe <= NearMe;

    static int Compare(in MacroHuntCandidate a, in MacroHuntCandidate b, bool preferStrong, bool preferWeak, bool attackersFirst)
    {
        if (attackersFirst && a.AttacksMe != b.AttacksMe)
            return a.AttacksMe ? -1 : 1;
        var weakFirst = attackersFirst ? a.AttacksMe : preferWeak && !preferStrong;
        var byRank = attackersFirst && !a.AttacksMe ? 0 : weakFirst ? a.Rank.CompareTo(b.Rank) : preferStrong ? b.Rank.CompareTo(a.Rank) : 0;
        if (byRank != 0)
            return byRank;
        var byDistance = a.FromMe.CompareTo(b.FromMe);
        return byDistance != 0 ? byDistance : a.Uid.CompareTo(b.Uid);
    }
}

// How near a target must be.
public static partial class MacroHunt
{
    /// <summary>Farther away, a monster is never a target.</summary>
    public const float NearMeMetres = 44.72f;

    /// <summary>The part of its health below which a target is about to die, and the next one is chosen.</summary>
    public const float PredictBelow = 0.1f;
}
