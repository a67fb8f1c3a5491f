using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What the player is asked about his party.
public sealed partial class ZyrPartyFeature
{
    void DeleteEntry()
    {
        if (!EntryIsMine)
            return;
        var number = MatchingId;
        AskQuestion?.Invoke(context.Text("UIIT_STT_CONFIRM_BOX", "Confirmation window"), context.Text("UIIT_STT_PARTYMATCH_DELETE_CONFIRM", "Delete this party?"),
            context.Text(YesNoText.YesKey, YesNoText.Yes), context.Text(YesNoText.NoKey, YesNoText.No), yes =>
            {
                if (yes)
                    context.Send(PartyProtocol.MatchDelete(number));
            });
    }

    void OnQuestion(Packet packet)
    {
        var question = ServerQuestion.Read(packet);
        if (question.Type is not (PartyProtocol.QuestionNewParty or PartyProtocol.QuestionJoinParty))
            return;
        if (!ZyrOptions.Get(OptionSet.GameIndex.PartyInvitation))
        {
            context.Send(PartyProtocol.AnswerParty(question.Type, accept: false));
            return;
        }
        if (KitEvents.Ask(World.PartyInvitationAnswer, question, false, "to answer an invitation for the player") || World.Find(question.FromUid) is not { Kind: SpawnKind.Player } asker)
            return;
        InviteBox?.AskParty(asker.DisplayName, question.PartySettings, yes => context.Send(PartyProtocol.AnswerParty(question.Type, yes)));
    }
}
