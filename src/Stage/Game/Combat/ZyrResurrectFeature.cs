using KestravaSecurityApi;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Shows a dead player who offers him a new life.</summary>
public sealed class ZyrResurrectFeature : WorldFeature
{
    const int MaxMutationBoxes = 4;
    const float UsualScale = 1.5f;

    readonly List<ZyrSimpleQuestionBox> mutationBoxes = new(2);
    ZyrInviteBox? box;

    protected override void Attached() => Observe(SimpleQuestionProtocol.Opcode, OnQuestion);

    protected override void Detached()
    {
        box?.Dispose();
        box = null;
        foreach (var each in mutationBoxes)
            each.Close();
        mutationBoxes.Clear();
    }

    void OnQuestion(Packet packet)
    {
        if (ResurrectProtocol.ReadOffer(packet, out var type, out _))
            OnOffer();
        else if (type == ResurrectProtocol.QuestionMutation)
            OnMutation();
    }

    void OnOffer()
    {
        MakeRoom();
        if (World.HudRoot == null)
            return;
        box ??= new(World.HudRoot, World.Ui, Text, Scale);
        box.AskResurrection(Answer);
    }

    void OnMutation()
    {
        MakeRoom();
        if (World.HudRoot == null)
            return;
        mutationBoxes.RemoveAll(static each => !each.IsOpen);
        if (mutationBoxes.Count >= MaxMutationBoxes)
        {
            mutationBoxes[0].Close();
            mutationBoxes.RemoveAt(0);
        }
        var question = new ZyrSimpleQuestionBox(World.HudRoot, World.Ui, Text, Scale);
        if (question.Ask(World.Text(ResurrectProtocol.MutationTitleKey, "Agreement window"), World.Text(ResurrectProtocol.MutationTextKey, ResurrectProtocol.MutationFallback),
            SimpleQuestionProtocol.TimeoutMs(ResurrectProtocol.MutationSimpleType), null, Answer))
            mutationBoxes.Add(question);
    }

    /// <summary>Whoever lets the offer lapse is asked again how he wants to come back.</summary>
    static void MakeRoom() => ZyrCombatFeature.CloseRebirthBox(ZyrInviteBox.AnswerSeconds + ZyrCombatFeature.RebirthBoxAgainSeconds);

    void Answer(bool yes)
    {
        World.Send(ResurrectProtocol.Answer(yes));
        ZyrCombatFeature.CloseRebirthBox();
    }

    float Scale => World.HudScale > 0 ? World.HudScale : UsualScale;

    string? Text(string key) => World.Text(key, "");
}
