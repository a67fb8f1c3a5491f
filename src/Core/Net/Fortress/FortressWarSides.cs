namespace ZyrMobile.Net;

/// <summary>On which side a guild stands in the war for the fortress here, and what players see of that.</summary>
public static class FortressWarSides
{
    public const string Fortress2 = @"icon\etc\mark_fortress2.ddj", Fortress3 = @"icon\etc\mark_fortress3.ddj", Aggressive2 = @"icon\etc\mark_aggressive2.ddj",
        Aggressive3 = @"icon\etc\mark_aggressive3.ddj", Defensive2 = @"icon\etc\mark_defensive2.ddj", Defensive3 = @"icon\etc\mark_defensive3.ddj";

    /// <summary>How another guild stands to mine, as <see cref="PkContext"/> numbers it.</summary>
    /// <param name="mine">0 without a guild, as the other one.</param>
    public static int Relation(FortressBook? book, bool warHere, uint mine, uint theirs, Func<uint, bool> isInMyUnion)
    {
        if (!warHere)
            return PkContext.NoFortressWar;
        if (mine == 0 || theirs == 0)
            return PkContext.WithoutGuild;
        return (book?.IsDefender(mine), book?.IsDefender(theirs)) switch
        {
            (true, true) => PkContext.BothDefend,
            (true, _) => PkContext.EnemySide,
            (_, true) => PkContext.OnlyTheyDefend,
            _ => mine == theirs || isInMyUnion(theirs) ? PkContext.SameSide : PkContext.EnemySide,
        };
    }

    public static bool IsFriend(int relation) => relation is PkContext.BothDefend or PkContext.SameSide;
    public static bool IsEnemy(int relation) => relation is PkContext.OnlyTheyDefend or PkContext.EnemySide;

    /// <summary>Whether the player's options hide those of such a relation.</summary>
    public static bool Blinded(int relation, bool hideFriends, bool hideEnemies) => hideFriends && IsFriend(relation) || hideEnemies && IsEnemy(relation);

    /// <summary>The picture over somebody who leads a guild in the war; null for all others.</summary>
    public static string? Mark(int relation, bool iDefend, byte post)
    {
        if (post is not (FortressNpc.PostCommander or FortressNpc.PostSubCommander))
            return null;
        var leads = post == FortressNpc.PostCommander;
        return relation switch
        {
            _ when IsFriend(relation) => leads ? Fortress2 : Fortress3,
            PkContext.EnemySide when !iDefend => leads ? Aggressive2 : Aggressive3,
            _ when IsEnemy(relation) => leads ? Defensive2 : Defensive3,
            _ => null,
        };
    }
}
