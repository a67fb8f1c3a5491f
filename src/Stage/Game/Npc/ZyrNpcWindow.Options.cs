using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// The lines of what an NPC offers, and what they do.
public sealed partial class ZyrNpcWindow
{
    List<ShopTab>? ShopTabs => Npc is { } npc ? context.Data?.Shops?.For(RowOf(npc)?.CodeName) : null;

    void AddOption(ZyrEntity npc, byte option, TalkContext facts)
    {
        switch (option)
        {
            case NpcTalk.End:
                break;
            case NpcTalk.Store:
                AddStore(npc);
                break;
            case NpcTalk.Storage when StorageHandler != null:
                Add("Deposit into storage.", () =>
                {
                    Hide();
                    StorageHandler?.Invoke(npc);
                });
                break;
            case NpcTalk.Talk when TalkHandler != null:
                Add("Talk to this person.", () =>
                {
                    Serve(NpcProtocol.ActionTalk);
                    TalkHandler?.Invoke(npc);
                });
                break;
            case NpcTalk.Storage or NpcTalk.Talk:
                break;
            case NpcTalk.ReturnPoint:
                Add("Designate as return/recall point", AskReturnPoint);
                break;
            case NpcTalk.Teleport:
                if (TeleportPointOf(npc) is { } point)
                    Add("Select teleport area", () => ShowTeleports(point));
                break;
            case NpcTalk.TeleportToReturnPoint:
                Add("Teleport to return point.", () => context.Send(NpcProtocol.TeleportToReturnPoint(npc.UniqueId)));
                break;
            case NpcTalk.GuildCreate or NpcTalk.GuildBreak or >= NpcTalk.GuildLevelUp and <= NpcTalk.GuildStorage or NpcTalk.GuildHistory when GuildOption != null:
                Run(() =>
                {
                    GuildOption?.Invoke(npc, option);
                    if (option is NpcTalk.GuildBreak or NpcTalk.GuildLeave)
                        RewriteMain();
                }, NpcTalk.ColorOf(option, facts));
                break;
            case NpcTalk.SkillWithdraw when SkillWithdrawHandler != null:
                Run(() => SkillWithdrawHandler?.Invoke(npc));
                break;
            case NpcTalk.GachaMachine when GachaMachineHandler != null:
                Add("Participate in the game.", () =>
                {
                    GachaMachineHandler?.Invoke(npc);
                    Serve(NpcProtocol.ActionGachaMachine);
                });
                break;
            case NpcTalk.GachaOperator when GachaOperatorHandler != null:
                Add("Exchange Item Exchange Coupon to Item", () =>
                {
                    if (GachaOperatorHandler?.Invoke(npc) == true)
                        Close(tellServer: true);
                    else
                        ShowPage(ui.Text("SN_TALK_CH_GACHA_OPERATOR_3", ""), [], last: ui.Text("UIIT_CTL_CONFIRM", "Confirm"));
                });
                break;
            case NpcTalk.AcademyEstablish or NpcTalk.AcademyHonor when AcademyOption != null:
                Run(() => AcademyOption?.Invoke(npc, option));
                break;
            case NpcTalk.AvatarMagic when AvatarMagicHandler != null:
                Run(() => AvatarMagicHandler?.Invoke(npc));
                break;
            case NpcTalk.TradeExportDetails when TradeInfoHandler != null:
                Add("Trade Export Details", () => TradeInfoHandler?.Invoke(npc));
                break;
            case NpcTalk.Consignment when ConsignmentHandler != null:
                Run(() => ConsignmentHandler?.Invoke(npc));
                break;
            case NpcTalk.ReverseReturn or NpcTalk.PartySummon or NpcTalk.DungeonExit when TravelLines != null:
                AddEntries(Handlers.Ask(() => TravelLines?.Invoke(npc, option), null, "to offer ways to travel"));
                break;
            case var _ when NpcTalk.JobOfBranch(option) is > 0 and var job:
                foreach (var (label, run) in Handlers.Ask(() => JobHandler?.Invoke(npc, job), null, "to offer a job") ?? [])
                    if (!string.IsNullOrEmpty(label))
                        lines.Add(run == null ? Refused(label) : new(label, Guarded(run)));
                break;
            default:
                if (OptionText(option) is { } text)
                    lines.Add(Refused(text));
                else if (NpcTalkRules.TakesNumber(option))
                    lines.Add(default);
                break;
        }

        void Add(string fallback, Action run) => lines.Add(new(ui.Text(NpcTalk.Key(option), fallback), Guarded(run)));

        // The talk makes room for what opens, where it has to.
        void Run(Action run, uint color = NpcTalk.OptionColor) => lines.Add(new(OptionText(option) ?? NpcTalk.Key(option) ?? $"{option}", Guarded(() =>
        {
            if (Npc != npc)
                return;
            var after = NpcTalk.AfterOption(option);
            if (after != NpcTalk.After.Stays)
                Close(tellServer: after == NpcTalk.After.Closes);
            run();
        }), color));
    }

    string? OptionText(byte option) => NpcTalk.Key(option) is not { } key ? null
        : ui.Text(key, null) is { Length: > 0 } text ? text
        : Handlers.Ask(QuestText, key, null, "to give a text of the quests") is { Length: > 0 } quests && quests != key ? quests : null;

    Line Refused(string? text) => new(text, () => notice(ui.Text("UIIT_MSG_STRGERR_CANNOT_BE_USED", "This cannot be used now")), NpcTalk.DisabledColor);

    /// <summary>Asks the NPC to open something that has to be ended again.</summary>
    void Serve(byte action)
    {
        if (Npc is not { } npc)
            return;
        context.Send(NpcProtocol.Open(npc.UniqueId, action));
        serves = true;
    }

    void AddStore(ZyrEntity npc)
    {
        var groups = context.Data?.Shops?.GroupsFor(RowOf(npc)?.CodeName);
        foreach (var group in groups ?? [])
            lines.Add(new(Name(group.NameStrId) ?? (group.Code.Length > 0 ? group.Code : "Store"), () => OpenStore(group.Tabs)));
        if (groups is not { Count: > 0 } && ShopTabs is { Count: > 0 } tabs)
            lines.Add(new(ui.Text("UIIT_STT_TRADE_BUYSUM", "Purchase"), () => OpenStore(tabs)));
    }

    void OpenStore(IReadOnlyList<ShopTab> tabs)
    {
        if (Npc is not { } npc || tabs.Count == 0 || Store == null)
            return;
        if (OpenNpcModes?.Contains(NpcProtocol.ActionGuildStorage) == true && (GuildLevel?.Invoke() ?? 0) < GuildProtocol.StoreLevel)
        {
            var refusal = ui.Text("UIIT_MSG_GUILD_STORE_LIMIT", "Guild level must be 3 or higher to use guild store.");
            Warn?.Invoke(refusal);
            notice(refusal);
            return;
        }
        var action = SpecialtyTrade.StoreAction(OpenNpcModes);
        Serve(action);
        // He stays the partner while only the frame goes.
        HideFrame();
        Store.Open(npc.UniqueId, npc.DisplayName ?? context.Data?.DisplayName(RowOf(npc)) ?? "", tabs);
        if (action == NpcProtocol.ActionShop)
            Handlers.Run(StoreOpened, "after a store was opened");
    }

    void HideFrame()
    {
        var npc = Npc;
        Npc = null;
        view.Close();
        Npc = npc;
    }

    ZyrStoreWindow MakeStore()
    {
        var store = new ZyrStoreWindow(context);
        store.Closed += () => Shut(tellShown: true, tellServing: true);
        Handlers.Run(StoreBuilt, store, "when the store was built");
        return store;
    }
}
