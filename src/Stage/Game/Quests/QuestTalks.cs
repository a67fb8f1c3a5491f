using KestravaSecurityApi;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Talks with NPCs about quests, page by page, to the reward.</summary>
sealed class QuestTalks(ZyrQuestFeature feature, WorldServices world)
{
    /// <summary>Whoever goes on talking after a reward does so right behind it.</summary>
    const double NextPageSeconds = 0.5;

    readonly AwaitedAnswer talkAsked = new(), answer = new(), rewardAsked = new(), choice = new();
    ZyrNpcTalkWindow? talk;
    ZyrQuestRewardWindow? reward;

    /// <summary>With whom the player talks or wants to; 0 for nobody.</summary>
    uint npcUid;
    string? npcName;

    /// <summary>The NPC waits for the end of a talk whose last word was the choice of a reward.</summary>
    bool endsWithReward;
    double rewardedAt;

    /// <summary>Whom the server let the player select last: he gives a reward that no talk has led to.</summary>
    public TalkObject Partner { get; } = new();
    public bool IsTalking => talk is { IsOpen: true };
    public bool TalkShows => talk is { Root.Owner.IsActive: true };

    public void Tick()
    {
        // The server holds the player until the talk ends, so it ends also when no answer comes.
        if (endsWithReward && !choice.IsPending && Clock.Real - rewardedAt > NextPageSeconds)
        {
            var giver = npcUid;
            (endsWithReward, npcUid) = (false, 0);
            // What was asked for from afar holds nobody, but somebody else may: the keeper of an open storage.
            world.NpcService.EndIfHeldBy(giver);
        }
        reward?.Tick();
    }

    /// <summary>The player wants to talk; the NPC has been asked.</summary>
    public void Begin(ZyrEntity npc)
    {
        if (!npc.Lives() || talkAsked.IsPending)
            return;
        (npcUid, npcName, endsWithReward) = (npc.UniqueId, npc.DisplayName, false);
        talkAsked.Asked();
    }

    public void OnNpcOpened(Packet packet)
    {
        if (!talkAsked.IsPending || packet.RemainingRead() == 0 || packet.ReadUInt8() == 1)
            return;
        npcUid = 0;
        talkAsked.Answered();
    }

    public void OnNpcClosed()
    {
        endsWithReward = false;
        if (IsTalking)
            End(tellServer: false);
    }

    public void OnPage(Packet packet)
    {
        if (QuestProtocol.TryReadTalk(packet) is not { } page)
        {
            feature.Failed(packet);
            return;
        }
        talkAsked.Answered();
        answer.Answered();
        endsWithReward = false;
        if (world.NpcService.IsLeft)
            return;
        if (npcUid == 0)
            npcUid = IsTalking && talk!.NpcUid != 0 ? talk.NpcUid : world.NpcWindow is { TalkShown: true, Npc: { } npc } ? npc.UniqueId : 0;
        if (npcUid == 0 && !IsTalking)
        {
            ZyrErrorLog.Unexpected($"0x30D4 with no talk asked for (target {world.Target?.DisplayName ?? "none"}): {ZyrErrorLog.Bytes(packet)}");
            return;
        }
        talk ??= MakeTalk();
        world.NpcWindow?.Close(tellServer: false);
        talk?.Show(npcUid, world.Find(npcUid)?.DisplayName ?? npcName, page, feature.Quests, feature.TextOf, Math.Max(1, feature.MyLevel));
    }

    public bool EscTalk()
    {
        if (!IsTalking)
            return false;
        End(tellServer: true);
        return true;
    }

    /// <summary>The player turns to somebody else, or sets out.</summary>
    public void Leave() => EscTalk();

    public bool EscReward()
    {
        if (reward is not { IsOpen: true })
            return false;
        // The question about the picked items takes the key itself.
        if (!reward.ConfirmShown)
            reward.Close();
        return true;
    }

    public void OnRewardOffer(Packet packet)
    {
        if (QuestProtocol.TryReadRewardOffer(packet) is not { } offer)
        {
            feature.Failed(packet);
            return;
        }
        endsWithReward = false;
        reward ??= MakeReward();
        if (reward == null)
            return;
        var quest = feature.Quests.Get(offer.QuestId);
        var mine = world.Data?.GetObject(world.Me?.RefObjId ?? 0);
        var gender = Handlers.Ask(() => world.MainPopup?.MyGender?.Invoke() ?? -1, -1, "to tell the player's gender");
        var items = QuestRewardChoice.Build(quest?.Reward, code => world.Data?.ObjectByCodeName(code), mine?.Country ?? -1, gender);
        reward.Show(offer, quest, items, feature.TextOf, IsTalking ? talk!.Root : null);
        talk?.Close();
        // Whose store closes here goes on holding the player until the reward is taken.
        if (world.NpcWindow is { Stands: true, Npc: { } open })
            npcUid = open.UniqueId;
        world.NpcWindow?.Close(tellServer: false);
        if (reward.IsOpen)
            return;
        world.Notice($"The reward window could not be made (res_ui\\{ZyrQuestRewardWindow.ControlFile})");
        EndService();
    }

    public void OnRewardTaken(Packet packet)
    {
        choice.Answered();
        if (!QuestProtocol.TryReadRewardChoiceResult(packet, out var accepted, out _))
            feature.Failed(packet);
        else if (!accepted)
            TellRefusal();
        rewardedAt = Clock.Real;
    }

    public void AskReward(uint questId)
    {
        if (rewardAsked.IsPending || feature.Book.Find(questId) is not { RewardWaiting: true })
            return;
        rewardAsked.Asked();
        world.Send(QuestProtocol.RequestReward(questId));
    }

    public void OnRewardAsked(Packet packet)
    {
        rewardAsked.Answered();
        if (!QuestProtocol.TryReadRewardResult(packet, out var accepted, out _))
            feature.Failed(packet);
        else if (!accepted)
            TellRefusal();
    }

    public void OnTeleported()
    {
        End(tellServer: false);
        Partner.Clear();
        reward?.CloseQuietly();
        endsWithReward = false;
        rewardAsked.Answered();
        choice.Answered();
    }

    public void Destroy()
    {
        talk?.Destroy();
        reward?.Dispose();
    }

    ZyrNpcTalkWindow? MakeTalk() => feature.Windows() is not { } context ? null : new(context)
    {
        Chosen = Choose,
        ClosedByPlayer = () => End(tellServer: true),
        ObjectName = code => world.Data?.ObjectByCodeName(code) is { } row ? world.Data.DisplayName(row) : null,
    };

    ZyrQuestRewardWindow? MakeReward() => feature.Windows() is not { } context ? null : new(context)
    {
        Choose = TakeReward,
        ClosedByPlayer = EndService,
        Refused = text =>
        {
            world.Notice(text);
            world.Warn(text);
        },
    };

    void Choose(TalkOption option)
    {
        if (option.Kind == TalkOptionKind.EndConversation)
            End(tellServer: true);
        else if (!answer.IsPending)
        {
            answer.Asked();
            world.Send(QuestProtocol.ChooseOption(option.Id));
        }
    }

    void End(bool tellServer)
    {
        if (tellServer)
            EndService();
        talk?.Close();
        (npcUid, npcName) = (0, null);
        talkAsked.Answered();
        answer.Answered();
    }

    void TakeReward(uint questId, IReadOnlyList<uint> items)
    {
        if (questId == 0 || choice.IsPending)
            return;
        choice.Asked();
        endsWithReward = true;
        world.Send(QuestProtocol.ChooseReward(questId, items));
    }

    void TellRefusal() => world.Notice(world.Text("UIIT_STT_QUESTREWARD_ERROR", "The reward was not given due to an unknown error."));

    void EndService()
    {
        if (Partner.CloseTarget(npcUid, uid => world.Find(uid) != null) is not 0 and var npc)
            world.NpcService.End(npc);
        npcUid = 0;
    }
}
