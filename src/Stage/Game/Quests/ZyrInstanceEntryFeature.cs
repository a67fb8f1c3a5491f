using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>Some quests lead into a place of their own. The server asks before it takes the player there.</summary>
public sealed class ZyrInstanceEntryFeature : WorldFeature
{
    const byte EntryQuestion = 7;
    const int LeastQuestion = 1 + sizeof(uint), BoxType = 4;

    SimpleQuestions? questions;

    protected override void Attached()
    {
        questions = new(World);
        Observe(SimpleQuestionProtocol.Opcode, OnQuestion);
        Observe(GuildWarProtocol.Request, _ => questions.Close());
    }

    protected override void Detached() => questions?.Close();

    void OnQuestion(Packet packet)
    {
        if (packet.RemainingRead() < LeastQuestion)
            return;
        if (packet.ReadUInt8() != EntryQuestion)
        {
            // An answer to these would count for the new question.
            questions!.Close();
            return;
        }
        World.NpcWindow?.Close(tellServer: true);
        questions!.Ask(World.Text("UIIT_STT_CONFIRM_BOX", "Confirmation window"), World.Text("UIIT_MSG_QUEST_ENTER_INSTANCE", "For this quest, you will teleport. Continue?"),
            SimpleQuestionProtocol.TimeoutMs(BoxType), MayEnter, yes => World.Send(SimpleQuestionProtocol.Answer(yes)));
    }

    bool MayEnter()
    {
        if (World.Player is not { Gone: false, Dead: true })
            return true;
        World.Warn(World.Text("UIIT_MSG_QUEST_INS_DEATH", "A teleport cannot be carried out when you are dead."));
        return false;
    }
}
