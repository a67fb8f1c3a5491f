using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>Gives quests up, when the player is sure.</summary>
sealed class QuestAbandon(ZyrQuestFeature feature, WorldServices world)
{
    readonly AwaitedAnswer request = new();

    public void Ask(uint questId)
    {
        if (request.IsPending || feature.Book.Find(questId) == null)
            return;
        var question = feature.Quests.Get(questId) is { Retakable: true }
            ? world.Text("UIIT_MSG_QUEST_GIVEUP_WINDOW_2", "Even though you choose not to do this, you can do it later. Do you want to quit?")
            : world.Text("UIIT_MSG_QUEST_GIVEUP_WINDOW_1", "If you abandon this quest, you can't do it again later. Do you really want to quit?");
        world.Ask(question!, yes =>
        {
            if (!yes || request.IsPending || feature.Book.Find(questId) is not { CanAbandon: true })
                return;
            request.Asked();
            world.Send(QuestProtocol.Abandon(questId));
        });
    }

    public void OnAnswer(Packet packet)
    {
        request.Answered();
        if (!QuestProtocol.TryReadAbandonResult(packet, out _, out var reason))
            feature.Failed(packet);
        else if (QuestProtocol.AbandonErrorKey(reason) is { } key)
            world.Notice(world.Text(key));
    }

    public void OnTeleported() => request.Answered();
}
