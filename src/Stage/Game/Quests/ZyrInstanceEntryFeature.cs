using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>Some quests lead into a place of their own. The server asks before it takes the player there.</summary>
public sealed class ZyrInstanceEntryFeature : WorldFeature
{
    public const int MaxBoxes = 4;

    const byte EntryQuestion = 7;
    const int LeastQuestion = 1 + sizeof(uint), BoxType = 4;
    const float UsualScale = 1.5f;

    /// <summary>The oldest first.</summary>
    readonly List<ZyrSimpleQuestionBox> boxes = [];

    protected override void Attached() => Observe(SimpleQuestionProtocol.Opcode, OnQuestion);

    protected override void Detached()
    {
        foreach (var box in boxes)
            box.Close();
        boxes.Clear();
    }

    void OnQuestion(Packet packet)
    {
        if (packet.RemainingRead() < LeastQuestion || packet.ReadUInt8() != EntryQuestion)
            return;
        World.NpcWindow?.Close(tellServer: true);
        if (World.HudRoot == null)
            return;
        boxes.RemoveAll(static box => !box.IsOpen);
        if (boxes.Count >= MaxBoxes)
        {
            boxes[0].Close();
            boxes.RemoveAt(0);
        }
        var box = new ZyrSimpleQuestionBox(World.HudRoot, World.Ui, key => World.Text(key), World.HudScale > 0 ? World.HudScale : UsualScale);
        if (box.Ask(World.Text("UIIT_STT_CONFIRM_BOX", "Confirmation window"), World.Text("UIIT_MSG_QUEST_ENTER_INSTANCE", "For this quest, you will teleport. Continue?"),
            SimpleQuestionProtocol.TimeoutMs(BoxType), MayEnter, yes => World.Send(SimpleQuestionProtocol.Answer(yes))))
            boxes.Add(box);
    }

    bool MayEnter()
    {
        if (World.Player is not { Gone: false, Dead: true })
            return true;
        World.Warn(World.Text("UIIT_MSG_QUEST_INS_DEATH", "A teleport cannot be carried out when you are dead."));
        return false;
    }
}
