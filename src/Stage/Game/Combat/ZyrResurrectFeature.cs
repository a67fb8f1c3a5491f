using KestravaSecurityApi;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Shows a dead player who offers him a new life.</summary>
/// <param name="rises">Somebody gives the player a new life, and he takes it.</param>
public sealed class ZyrResurrectFeature(Action? rises = null) : WorldFeature
{
    SimpleQuestions? mutations;

    protected override void Attached()
    {
        mutations = new(World);
        Keep(ZyrQuestionBoxes.Add(mutations.Close));
        Observe(SimpleQuestionProtocol.Opcode, OnQuestion);
    }

    protected override void Detached()
    {
        mutations?.Close();
        World.InviteBox?.Close(ZyrInviteBox.KindResurrection);
    }

    void OnQuestion(Packet packet)
    {
        var isOffer = ResurrectProtocol.ReadOffer(packet, out var type, out _);
        // An answer to these would count for the new question.
        if (type != ResurrectProtocol.QuestionMutation)
            mutations!.Close();
        if (isOffer)
            OnOffer();
        else if (type == ResurrectProtocol.QuestionMutation)
            OnMutation();
    }

    void OnOffer()
    {
        MakeRoom();
        World.InviteBox?.AskResurrection(Answer);
    }

    void OnMutation()
    {
        MakeRoom();
        mutations!.Ask(World.Text(ResurrectProtocol.MutationTitleKey, "Agreement window"), World.Text(ResurrectProtocol.MutationTextKey, ResurrectProtocol.MutationFallback),
            SimpleQuestionProtocol.TimeoutMs(ResurrectProtocol.MutationSimpleType), null, Answer);
    }

    /// <summary>Whoever lets the offer lapse is asked again how he wants to come back.</summary>
    static void MakeRoom() => ZyrCombatFeature.CloseRebirthBox(ZyrInviteBox.AnswerSeconds + ZyrCombatFeature.RebirthBoxAgainSeconds);

    void Answer(bool yes)
    {
        if (yes)
        {
            World.ChatPanel?.LeaveInput();
            rises?.Invoke();
        }
        World.Send(ResurrectProtocol.Answer(yes));
        ZyrCombatFeature.CloseRebirthBox();
    }
}

public sealed partial class ZyrInviteBox
{
    /// <summary>Of the last line of an offered new life.</summary>
    static readonly Vector4 lastLineColor = new(1, 241 / 255f, 211 / 255f, 1);

    public void AskResurrection(Action<bool>? answer)
    {
        if (!Prepare(KindResurrection, 400, 210))
            return;
        frame!.Title.Text = texts.Of("UIIT_STT_AGREEMENT_BOX", "Agreement window");
        Row(Line1, 59, "UIIT_MSG_MSGBOX_ASK_SKL_RESURRECTION_0", "A warm light is hovering around your body.");
        Row(Line2, 77, "UIIT_MSG_MSGBOX_ASK_SKL_RESURRECTION_1", "You feel the soul entering your body once again.");
        Row(Line3, 113, "UIIT_MSG_MSGBOX_ASK_SKL_RESURRECTION_2", "Will you resurrect yourself to continue the adventure?");
        if (LabelOf(Line3) is { } last)
            last.Color = lastLineColor;
        Put(Yes, 123, 168, texts.Of(YesNoText.YesKey, YesNoText.Yes));
        Put(No, 203, 168, texts.Of(YesNoText.NoKey, YesNoText.No));
        Show(answer);

        void Row(int id, int y, string key, string fallback)
        {
            PcLayoutBuilder.Move(window.ById.GetValueOrDefault(id), 46, y, 306, 16, scale);
            Say(id, texts.Of(key, fallback));
        }
    }
}
