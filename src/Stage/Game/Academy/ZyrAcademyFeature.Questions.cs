/*
 * Puts questions to the player and sends the packet that belongs to his answer. Questions about
 * his own academy go through Ask, which sends only on yes. The two that come in by packet, a join
 * request and an invitation, send an answer for no as well, so the other side hears either way.
 * MemberAction picks its question from who the player is and from what the member is ready for.
 */
using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Community;

namespace ZyrMobile.Stage.Game;

// What the player is asked before something happens to his academy.
public sealed partial class ZyrAcademyFeature
{
    internal const int InviteQuestion = 14;

    public void AskDisband()
    {
        if (IAmGuardian)
            Ask(Text("UIIT_STT_TC_DISSOLUTION", "Are you sure you want to disband Academy?"), AcademyProtocol.Disband);
    }

    /// <summary>What the button beside a member does: ban him, let him graduate, or leave.</summary>
    public void MemberAction(AcademyMember? member)
    {
        if (member == null)
            return;
        var name = member.Name;
        // A guardian acts on the member by name. Anyone else gets past this branch only on his own
        // row, where he leaves, opens the judging page as an apprentice ready to graduate, or
        // graduates with rating 0.
        if (IAmGuardian)
        {
            if (AcademyProtocol.CanForceGraduate(member))
                Ask(Fill("UIIT_MSG_TC_GRADUATION_COMPULSION", "Do you still want to force graduate [%s]?", name), () => AcademyProtocol.GraduateMember(name));
            else
                Ask(Fill("UIIT_STT_TC_BAN_TRAININGCAMP", "Still ban [%s]?", name), () => AcademyProtocol.Ban(name));
        }
        else if (!IsMe(member))
            return;
        else if (!AcademyProtocol.CanGraduate(member))
            Ask(Text("UIIT_STT_TC_OUT_TRAININGCAMP", "Still leave the Academy?"), AcademyProtocol.Leave);
        else if (member.Role == AcademyProtocol.RoleApprentice)
            page?.OpenJudge();
        else
            Ask(Text("UIIT_STT_TC_GRADUATION", "Graduate from Academy?"), static () => AcademyProtocol.Graduate(0));
    }

    void AskEstablish(uint npc) => World.AskSimple(null, [(Text("UIIT_MSG_TC_TRAININGCAMP_OPEN",
        "Fee of 100,000 gold is needed to establish an Academy.\nWould you like to establish an Academy?"), CommunityUi.White)], yes =>
    {
        if (!yes)
            return;
        // The gold is looked at after the yes, so what counts is what he holds when he answers;
        // without an inventory that is 0.
        if (AcademyKeeperProtocol.CanPayFee(World.Inventory?.Gold ?? 0))
            World.Send(AcademyKeeperProtocol.Establish(npc));
        else
            Say("UIIT_MSG_TC_ERROR_OPEN_GOLD", "Academy cannot be established due to insufficient amound of gold.");
    });

    void OnJoinRequest(Packet packet)
    {
        if (!AcademyProtocol.TryReadJoinRequest(packet, out var request))
            return;
        var question = Asks(request!.Name) + $"\n{Text("UIIT_CTL_WARENETWORK_RESULT_LEVEL", "Level")} {LevelText(request.Level8, request.Level9)}";
        if (RaceText(request.RefObjId) is { Length: > 0 } race)
            question += "  " + race;
        // Each applicant has an answer of his own; several wait for their turn.
        World.AskNumbered(question, yes => World.Send(AcademyProtocol.AnswerJoin(request, yes)));
    }

    void OnQuestion(Packet packet)
    {
        // The length is tested first, so a packet under five bytes is dropped before anything is
        // read from it.
        if (packet.RemainingRead() < sizeof(byte) + sizeof(uint) || packet.ReadUInt8() != AcademyProtocol.QuestionInvite)
            return;
        // Read only to step over four bytes; the name comes next.
        packet.ReadUInt32();
        if (AcademyProtocol.TryReadInviterName(packet, out var name))
            World.AskLatest(InviteQuestion, Asks(name), yes => World.Send(AcademyProtocol.AnswerInvite(yes)));
    }

    string Asks(string name) => Fill("UIIT_STT_TC_JOIN_REQUEST", "[%s] has requested for Academy registration. Approve?", name);

    /// <summary>
    /// Takes a function instead of a finished packet, so nothing is built until the player has said
    /// yes.
    /// </summary>
    void Ask(string question, Func<Packet> request) => World.Ask(question, yes =>
    {
        if (yes)
            World.Send(request());
    });
}
