using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

// What the people of a fortress answer.
public sealed partial class ZyrFortressFeature
{
    void OnAnswer(Packet packet)
    {
        reply.Answered();
        if (!FortressNpc.TryRead(packet, out var answer))
        {
            Log.Warning($"[ZyrMobile] 0xB05E unreadable: {ZyrErrorLog.Bytes(packet)}");
            return;
        }
        // Whoever has ended the talk meanwhile wants none of its windows.
        if (answer.Accepted && !(OpensWindow(answer.Kind) && World.NpcWindow is { IsOpen: false }))
            Take(answer);
        else if (FortressNpc.ErrorKey(answer.Error) is { } reason)
            World.SystemLine(Text(reason, reason), FortressNpc.MessageColor);
    }

    static bool OpensWindow(byte kind) => kind is FortressNpc.KindTaxInfo or FortressNpc.KindService or FortressNpc.KindWarInfo or FortressNpc.KindSmithInfo
        or FortressNpc.KindTrainerInfo or FortressNpc.KindIntroduce or FortressNpc.KindGpHistory;

    void Take(FortressAnswer answer)
    {
        switch (answer.Kind)
        {
            case FortressNpc.KindTaxInfo:
                (tax ??= Make(context => new FortressTaxWindow(context, this)))?.Show(DialogNpc, answer);
                break;
            case FortressNpc.KindTaxChange:
                tax?.TaxChanged(answer.Tax);
                break;
            case FortressNpc.KindTaxLevy:
                tax?.Levied(answer.Gold);
                Say(FortressNpc.TaxLevyCompleteKey, "[%s] gold was levied as the tax.", answer.Gold);
                break;
            case FortressNpc.KindHireInfo:
                hired = answer.Hired;
                ShowPage(FortressTalk.HirePage(Context(), Lookup));
                break;
            case FortressNpc.KindHire:
                hired = answer.Hired;
                RewriteTalk();
                break;
            case FortressNpc.KindService:
                (business ??= Make(context => new FortressBusinessWindow(context, this)))?.Show(answer);
                break;
            case FortressNpc.KindWarInfo or FortressNpc.KindWarApply or FortressNpc.KindWarCancel:
                (warApply ??= Make(context => new FortressWarApplyWindow(context, this)))?.Show(DialogNpc, answer);
                break;
            case FortressNpc.KindBuild or FortressNpc.KindUpgrade or FortressNpc.KindRepair:
                Map?.OnStructureAnswer(answer);
                break;
            case >= FortressNpc.KindSmithInfo and <= FortressNpc.KindTrainerTake:
                (makeItem ??= Make(context => new FortressMakeItemWindow(context, this)))?.Show(DialogNpc, answer);
                if (answer.Kind is FortressNpc.KindSmithTake or FortressNpc.KindTrainerTake)
                    PutIntoBag(answer.Item, answer.Count);
                break;
            case FortressNpc.KindGate:
                gate = asked.Gate;
                RewriteTalk();
                break;
            case FortressNpc.KindDismiss:
                Say(FortressNpc.DismissCompleteKey, "Guard/monster are exterminated.");
                break;
            case FortressNpc.KindStructures:
                Map?.SetUpgradeTimes(answer.Structures);
                if (World.NpcWindow is { IsOpen: true })
                    Map?.Open(asked with { });
                break;
            case FortressNpc.KindIntroduce:
                (intro ??= Make(context => new GuildIntroWindow(context, this)))?.Show(DialogNpc, answer.Fortress, answer.Text);
                break;
            case FortressNpc.KindGpHistory:
                ShowGpHistory(answer.History);
                break;
            case FortressNpc.KindBuff:
                Say(FortressNpc.BuffCompleteKey, "You have received the Fortress War Blessing Buff.");
                RewriteTalk();
                break;
            case FortressNpc.KindDungeonInfo:
                dungeon = answer;
                ShowDungeon();
                break;
            case FortressNpc.KindDungeonCreate:
                RewriteTalk();
                break;
        }
    }

    /// <summary>The server says what was taken, not where it went: that is the first free place. What is new is whole.</summary>
    void PutIntoBag(uint id, ushort count)
    {
        if (count == 0 || World.Inventory is not { FirstFreeBagSlot: { } slot } bag || World.Data?.GetObject(id) is not { } item)
            return;
        var made = new ZyrItem { Ref = item, RefItemId = id, Stack = count };
        made.Durability = (uint)ZyrTradeFeature.MaxDurability(made);
        bag.Slots[slot] = made;
        bag.RaiseSlotWritten(slot);
        bag.NotifyChanged();
    }
}
