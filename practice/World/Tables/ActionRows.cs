/*
 * Turns a fixed list of player actions into tab-separated table lines, built once when the class
 * is first used.
 */
using ZyrMobile.Practice.Files;

namespace ZyrMobile.Practice.Tables;

/// <summary>What players do by a button, and where that stands on the page of actions.</summary>
static class ActionRows
{
    /// <summary>
    /// Group and Place together are the spot of an action and don't repeat. Places count from 0
    /// within a group and may leave a gap, as 8 in group 1; they don't follow the ids, since 1005
    /// stands before 1003.
    /// </summary>
    static readonly (int Id, string Name, string Icon, int Group, int Place)[] all =
    [
        (1000, "SIT", "sit", 1, 0),
        (1001, "WALK", "walk", 1, 1),
        (1002, "ATTACK", "attack", 1, 2),
        (1005, "SELECT", "select", 1, 3),
        (1003, "FOLLOW", "follow", 1, 4),
        (1008, "PICKUP", "pickup", 1, 5),
        (1010, "ALCHEMY", "alchemy", 1, 6),
        (1012, "POTION", "potion", 1, 7),
        (1015, "FORTRESS", "fortress", 1, 9),
        (1017, "CAPE", "frpvp_on", 1, 10),
        (1006, "EXCHANGE", "exchange", 2, 0),
        (1007, "PARTY", "party", 2, 1),
        (1016, "MATCHING", "matching", 2, 2),
        (1009, "STALL", "stall", 2, 3),
        (1011, "HELPER", "helper", 2, 4),
        (1014, "ACADEMY", "academy", 2, 5),
        (5000, "CHARM", "charm", 3, 0),
        (4000, "WAVE", "greet", 4, 0),
        (4002, "BOW", "bow", 4, 1),
        (4001, "CLAP", "clap", 4, 2),
        (4004, "LAUGH", "laugh", 4, 3),
        (4005, "CHEER", "joy", 4, 4),
        (4006, "YES", "yes", 4, 5),
        (4003, "NO", "no", 4, 6),
    ];

    /// <summary>
    /// Has to stay below the list: static initialisers run from top to bottom, and above it this
    /// one would find null. The name is used twice, so SIT also gives the key UIIT_ACTION_SIT.
    /// </summary>
    public static string[] Lines { get; } =
        [.. all.Select(static action => string.Join('\t', action.Id, 1, action.Name, "UIIT_ACTION_" + action.Name, $@"icon\{ActionIcons.Folder}{action.Icon}.ddj", action.Group, action.Place))];
}
