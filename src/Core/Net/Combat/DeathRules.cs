namespace ZyrMobile.Net;

/// <summary>Who falls when, who may rise where he fell, and how the dead leave. What a dead player is asked stands in the window that asks.</summary>
public static class DeathRules
{
    /// <summary>Real seconds after which somebody lies dead although no blow that killed him was seen.</summary>
    public const double UnseenBlowSeconds = 5;

    /// <summary>From this level on, nobody rises by himself where he fell.</summary>
    public const int GrownUp = 11;

    const string MissionMonster = "MOB_AUTOMOB";

    /// <summary>Players whom nobody could see don't fall.</summary>
    public static bool DespawnsAtOnce(bool player, byte bodyState) => player && bodyState is (4 or 6 or 7);

    public static bool IsMissionMonster(string? codeName) => string.Equals(codeName, MissionMonster, StringComparison.OrdinalIgnoreCase);

    /// <summary>Whether another model shows its death.</summary>
    /// <param name="hasDieLoop">Its own can lie dead.</param>
    public static bool SwapsToDieModel(bool hasDieModel, bool shard302, bool hasDieLoop) => hasDieModel && (shard302 || !hasDieLoop);
}

// How the dead may come back.
public static partial class CombatProtocol
{
    /// <summary>An answer that sends nothing: somebody else may help.</summary>
    public const byte WaitForHelp = 0;

    const byte RisesAtPoint = 2;

    /// <summary>What the two buttons of the question answer, and the keys of their texts.</summary>
    /// <param name="rebirthMode">As the server told it.</param>
    /// <param name="myTeam">In a flag war.</param>
    public static void RebirthButtons(byte rebirthMode, int level, out byte left, out string leftKey, out byte right, out string rightKey, byte myTeam = PkCharacter.NoTeam)
    {
        const string standing = "UIIT_MSG_MSGBOX_REBIRTH_STANDING_BUTTON";
        (left, leftKey) = (RiseInTown, myTeam != PkCharacter.NoTeam ? "UIIT_MSG_FLAGWAR_GO_TO_REVIVAL"
            : rebirthMode == RisesAtPoint ? standing : "UIIT_MSG_MSGBOX_REBIRTH_POINT_BUTTON");
        (right, rightKey) = level < DeathRules.GrownUp ? (RiseHere, standing) : (WaitForHelp, "UIIT_MSG_MSGBOX_REBIRTH_HELP_BUTTON");
    }
}
