using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Levels of skills and masteries are given back, by a potion or with the help of an NPC.
public sealed partial class ZyrBagItemsFeature
{
    const uint RefusalColor = SystemMessageRules.ColorSystem;

    SkillWithdrawalWindow? skillEdit;
    CharacterStats? stats;

    /// <summary>Who was asked last to help with it.</summary>
    uint helper;

    /// <summary>The talk with an NPC is over, and nothing that he offered is open.</summary>
    void OnNpcTalkEnded() => skillEdit?.OnNpcTalkEnded();

    void AttachSkillEdit()
    {
        World.NpcWindow?.SkillWithdrawHandler = npc => World.TrySend(NpcProtocol.Open(helper = npc.UniqueId, SkillWithdrawal.NpcMode));
        Listen(() => World.ServiceEnded += OnNpcTalkEnded, () => World.ServiceEnded -= OnNpcTalkEnded);
        Listen(() => World.TeleportStarted += OnNpcTalkEnded, () => World.TeleportStarted -= OnNpcTalkEnded);
        On(SkillEditProtocol.WithdrawSkillResponse, packet => Apply(SkillEditProtocol.ReadSkillAnswer(packet), answer =>
        {
            if (World.Data?.SkillTree is { } tree && World.Me is { } me && SkillEditProtocol.ApplySkill(me.Skills, answer.Id, id => tree.Get(id)?.GroupId ?? 0))
                SkillEdit()?.ApplyQuickSlots(answer.Id);
        }));
        On(SkillEditProtocol.WithdrawMasteryResponse, packet => Apply(SkillEditProtocol.ReadMasteryAnswer(packet), answer =>
        {
            if (World.Me is { } me)
                SkillEditProtocol.ApplyMastery(me.Masteries, answer.Id, answer.Level);
        }));
        On(SkillWithdrawal.NpcOpen, _ => OpenAtNpc());
    }

    void DetachSkillEdit()
    {
        skillEdit?.Dispose();
        skillEdit = null;
        World.NpcWindow?.SkillWithdrawHandler = null;
    }

    void Apply(SkillEditProtocol.Answer answer, Action<SkillEditProtocol.Answer> done)
    {
        if (answer.Success)
        {
            done(answer);
            skillEdit?.Changed();
            // Opened again, the page would lie over this window.
            ZyrPagesFeature.Current?.RefreshShown();
        }
        else if (!answer.Ignored)
        {
            ZyrErrorLog.Refusal("skill withdrawal", answer.Error);
            if (World.Text(SkillWithdrawal.ErrorKey(answer.Error), "") is { Length: > 0 } reason)
                World.SystemLine(reason, RefusalColor);
        }
    }

    void OpenAtNpc()
    {
        World.NpcWindow?.Hide();
        var potion = World.Data?.ObjectByCodeName(SkillWithdrawal.NpcPotion);
        if (potion == null)
            Log.Warning($"[ZyrMobile] skill withdrawal: no {SkillWithdrawal.NpcPotion} in the item data");
        // It may be open for a potion: from now on he works in it.
        SkillEdit()?.Close();
        if (SkillEdit()?.Open(potion, SkillWithdrawal.NpcType) != true)
            World.NpcService.End(helper);
    }

    SkillWithdrawalWindow? SkillEdit()
    {
        if (skillEdit == null && World.Windows() is { } context)
        {
            skillEdit = new(context, World) { CloseAsksNpc = () => World.NpcService.End(helper) };
            skillEdit.HotkeyChanged += QuickPlaceSaved;
            skillEdit.SetStats(stats);
        }
        return skillEdit;
    }
}
