using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Somebody offers the dead player a new life. The offer's box is one of those for invitations.</summary>
public static class ResurrectProtocol
{
    /// <summary>Types of questions; the second gives the life of a beast.</summary>
    public const byte QuestionSkill = 4, QuestionMutation = 8;

    /// <summary>Of the box that asks the second.</summary>
    public const int MutationSimpleType = 2;

    public const string MutationTitleKey = "UIIT_STT_AGREEMENT_BOX", MutationTextKey = "UIIT_MSG_MSGBOX_ASK_REBIRTH_MUTATION";
    public const string MutationFallback = "<sml2><left>Someone is trying to resurrect you in a beast form.<br><br>This form has a side effect of weak<br>" +
        "basic attacks and great defense increase<br>and great reduction of HP and MP.<br><br>Resurrect and restart adventure?</left></sml2>";

    /// <summary>True for an offer by a skill; the type is told for other questions, too, and 0 for one that is cut short.</summary>
    public static bool ReadOffer(Packet? p, out byte type, out uint casterUid)
    {
        (type, casterUid) = (0, 0);
        if (p == null || p.RemainingRead() < 1 + sizeof(uint))
            return false;
        (type, casterUid) = (p.ReadUInt8(), p.ReadUInt32());
        return type == QuestionSkill;
    }

    public static Packet Answer(bool yes) => SimpleQuestionProtocol.Answer(yes);
}
