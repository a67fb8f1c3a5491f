namespace ZyrMobile.Data;

/// <summary>Who sees whom: hiding and finding have a level in each of 32 kinds.</summary>
public static partial class CharacterSight
{
    public const int Kinds = 32;
    /// <summary>How well somebody is seen: as usual, faintly, not at all.</summary>
    public const byte Seen = 0, Faint = 1, Unseen = 2;

    // Body states. The first is never drawn; the others hide by their skills.
    const byte Away = 4, Stealthy = 6, Invisible = 7;

    /// <summary>The key for the next enemy passes over those who can't be seen.</summary>
    public static bool EnemySearchSkips(byte bodyState) => bodyState is Away or Stealthy or Invisible;

    /// <summary>How well somebody hides in each kind.</summary>
    /// <returns>Whether he hides; else nothing is written.</returns>
    /// <exception cref="ArgumentException">Fewer than 32 places.</exception>
    public static bool HideLevels(byte bodyState, IReadOnlyList<SkillStealth> decos, Span<uint> levels)
    {
        if (levels.Length < Kinds)
            throw new ArgumentException("32 levels", nameof(levels));
        var any = false;
        if (bodyState is Stealthy or Invisible)
            for (var i = 0; i < decos.Count; i++)
                if (decos[i] is { HasHide: true, HideMask: not 0 } deco)
                    Raise(ref any, deco.HideMask, deco.HideLevel, 0, levels, default);
        return any;
    }

    /// <summary>How well somebody finds each kind of hidden things, and how far.</summary>
    /// <param name="onTarget">What lies on the one who is looked at, not on the looker.</param>
    /// <param name="ranges">0 for any distance.</param>
    /// <returns>Whether he finds any; else nothing is written.</returns>
    /// <exception cref="ArgumentException">Fewer than 32 places.</exception>
    public static bool DetectLevels(IReadOnlyList<SkillStealth> decos, bool onTarget, Span<uint> levels, Span<uint> ranges)
    {
        if (levels.Length < Kinds || ranges.Length < Kinds)
            throw new ArgumentException("32 slots");
        var any = false;
        for (var i = 0; i < decos.Count; i++)
        {
            var deco = decos[i];
            var (has, mask, level) = onTarget
                ? (deco.HasDetectOn, deco.DetectOnMask, deco.DetectOnLevel)
                : (deco.HasDetect, deco.DetectMask, deco.DetectLevel);
            if (has && mask != 0)
                Raise(ref any, mask, level, deco is { HasRange: true, RangeKind: 1 } ? deco.Range : 0, levels, ranges);
        }
        return any;
    }

    /// <summary>Whether somebody is found who hides that well.</summary>
    /// <param name="levels">Of the finding, with its ranges; empty for none.</param>
    public static bool Sees(ReadOnlySpan<uint> levels, ReadOnlySpan<uint> ranges, int kind, uint need, float distance) =>
        kind < levels.Length && kind < ranges.Length && levels[kind] >= need && (ranges[kind] == 0 || distance <= ranges[kind]);

    /// <summary>How well the player sees somebody.</summary>
    /// <param name="hide">Empty for one who doesn't hide.</param>
    /// <param name="mine">What the player finds, with its ranges.</param>
    /// <param name="onIt">What gives the hidden one away.</param>
    public static byte Sight(
        ReadOnlySpan<uint> hide, ReadOnlySpan<uint> mine, ReadOnlySpan<uint> myRanges,
        ReadOnlySpan<uint> onIt, ReadOnlySpan<uint> itsRanges, float distance, bool partyMember)
    {
        // The last kind in which he hides decides.
        var kind = hide.Length - 1;
        while (kind >= 0 && hide[kind] == 0)
            kind--;
        if (kind < 0)
            return Seen;
        return partyMember || Sees(mine, myRanges, kind, hide[kind], distance) || Sees(onIt, itsRanges, kind, hide[kind], distance) ? Faint : Unseen;
    }

    public static bool Drawn(byte bodyState, byte sight, bool isMe, bool iRideIt, bool scriptHidden) =>
        !scriptHidden && (isMe || iRideIt || bodyState != Away && sight != Unseen);

    /// <summary>For the minimap.</summary>
    public static bool Present(byte bodyState, byte sight, bool scriptHidden) => Shown(bodyState, sight, false, scriptHidden);

    /// <summary>For taps, shadows and lists.</summary>
    public static bool Shown(byte bodyState, byte sight, bool riderHidden, bool scriptHidden) =>
        bodyState != Away && sight != Unseen && !riderHidden && !scriptHidden;

    static void Raise(ref bool any, uint mask, uint level, uint range, Span<uint> levels, Span<uint> ranges)
    {
        if (!any)
        {
            levels.Clear();
            ranges.Clear();
        }
        any = true;
        for (var kind = 0; kind < Kinds; kind++)
            if ((mask >> kind & 1) != 0 && levels[kind] < level)
            {
                levels[kind] = level;
                if (!ranges.IsEmpty)
                    ranges[kind] = range;
            }
    }
}
