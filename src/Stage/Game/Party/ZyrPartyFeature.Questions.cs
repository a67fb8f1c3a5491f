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
        if (Handlers.Ask(World.PartyInvitationAnswer, question, false, "to answer an invitation for the player") || World.Find(question.FromUid) is not { Kind: SpawnKind.Player } asker)
            return;
        if (InviteBox?.AskParty(asker.DisplayName, question.PartySettings, answer) != true)
            AskQuestion?.Invoke(context.Text("UIIT_STT_CONFIRM_BOX", "Confirmation window"), Invitation(asker.DisplayName, question.PartySettings),
                context.Text("UIIT_STT_ACCEPT", "Accept"), context.Text("UIIT_STT_REFUSE", "Refuse"), answer);

        void answer(bool yes) => context.Send(PartyProtocol.AnswerParty(question.Type, yes));
    }

    /// <summary>For game files that lack the box.</summary>
    string Invitation(string? name, int settings)
    {
        var text = $"{PageKit.Printf(context.Text("UIIT_STT_PARTY_SOMEUSER", "[%s] sent you  party invite."), name)}\n{context.Text("UIIT_STT_PARTY_PROPOSAL_ASK", "Accept party invitation?")}\n{context.ExpText(settings)}  {context.ItemText(settings)}";
        return (settings & PartyProtocol.AnyoneInvites) != 0 ? $"{text}\n{context.Text("UIIT_STT_PARTY_JOIN_ANYONE")}" : text;
    }
}

public sealed partial class ZyrInviteBox
{
    /// <param name="settings">How the party shares: bit 0 experience, bit 1 items; bit 2 lets everyone invite.</param>
    /// <returns>False without the box's layout.</returns>
    public bool AskParty(string? name, int settings, Action<bool>? answer)
    {
        if (!Prepare(KindParty, 300, 176))
            return false;
        Put(Line1, 16, 48, Name("[%s] sent you  party invite.", name));
        Put(Line2, 16, 64, texts.Of("UIIT_STT_PARTY_PROPOSAL_ASK", "Accept party invitation?"));
        Share(experience, (settings & 1) != 0 ? "UIIT_STT_PARTY_EXP_SHARE" : "UIIT_STT_PARTY_EXP_SELF");
        Share(items, (settings & 2) != 0 ? "UIIT_STT_PARTY_ITEM_SHARE" : "UIIT_STT_PARTY_ITEM_SELF");
        Put(Line5, 6, 121, (settings & 4) != 0 ? texts.Of("UIIT_STT_PARTY_JOIN_ANYONE", "") : "");
        Put(Yes, 72, 139);
        Put(No, 152, 139);
        Show(answer);
        return true;

        void Share(PcText label, string key)
        {
            label.Text = texts.Of(key, key);
            label.Rect.ParentRect!.Owner.ActiveSelf = true;
        }
    }

    string Name(string fallback, string? name)
    {
        var format = texts.Of("UIIT_STT_PARTY_SOMEUSER", fallback);
        var at = format.IndexOf("%s", StringComparison.Ordinal);
        return at < 0 ? format : $"{format.AsSpan(0, at)}{ZyrUi.Plain(name)}{format.AsSpan(at + 2)}";
    }
}
