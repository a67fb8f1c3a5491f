namespace ZyrMobile.Net;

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
