namespace ZyrMobile.Net;

/// <summary>After casting on a player, one may go on fighting that player for a while.</summary>
public static class PkEngagement
{
    public const float EngagedSeconds = 20;

    /// <summary>The player whom a cast meets: its target, else the first whom it hits; 0 for none.</summary>
    public static uint CastPlayer(uint targetUid, IReadOnlyList<Hit> hits, Func<uint, bool>? isPlayer)
    {
        if (isPlayer == null)
            return 0;
        if (targetUid != 0 && isPlayer(targetUid))
            return targetUid;
        for (var i = 0; i < hits.Count; i++)
            if (hits[i].TargetUid is not 0 and var uid && isPlayer(uid))
                return uid;
        return 0;
    }

    public static bool Engage(PkContext c, bool offensive, string? name)
    {
        if (!offensive || string.IsNullOrEmpty(name))
            return false;
        (c.Engaged, c.EngagedSecondsLeft) = (name, EngagedSeconds);
        return true;
    }

    /// <summary>True when the fight lapses.</summary>
    public static bool Tick(PkContext c, float seconds)
    {
        if (!(seconds > 0) || !(c.EngagedSecondsLeft > 0))
            return false;
        c.EngagedSecondsLeft -= seconds;
        if (c.EngagedSecondsLeft > 0)
            return false;
        (c.Engaged, c.EngagedSecondsLeft) = ("", 0);
        return true;
    }

    /// <summary>True when it was the one whom I fight.</summary>
    public static bool Died(PkContext c, string? name, bool isNpc)
    {
        if (isNpc || c.Engaged.Length == 0 || name != c.Engaged)
            return false;
        c.Engaged = "";
        return true;
    }

    /// <summary>Whether the end of a war ends my fight with one of its enemies.</summary>
    /// <param name="engaged">A pet stands for its owner.</param>
    public static bool CancelsOnWarEnd(PkContext c, bool inBattleStance, PkCharacter? engaged, Func<uint, PkCharacter?>? byUid)
    {
        if (!inBattleStance || c.Engaged.Length == 0)
            return false;
        if (engaged is { IsPlayer: false })
            engaged = engaged.OwnerUid == 0 ? null : byUid?.Invoke(engaged.OwnerUid);
        return c.Wars.IsEnemy(engaged?.GuildName);
    }

    public static PkCharacter? FindEngaged(PkContext c, IEnumerable<PkCharacter> inView) =>
        c.Engaged.Length == 0 ? null : inView.FirstOrDefault(who => who.IsPlayer && who.Name == c.Engaged);
}
