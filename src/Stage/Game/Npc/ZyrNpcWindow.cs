using System.Diagnostics.CodeAnalysis;
using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// What an NPC or gate says and offers, with its store. The world has one; features add their lines with the hooks.
/// </summary>
public sealed partial class ZyrNpcWindow
{
    const int MaxFortressRates = 64;

    readonly WindowContext context;
    readonly Action<string> notice;
    readonly TradeUi ui;
    readonly NpcWindowView view;
    readonly TalkSelection reading = new();

    /// <summary>What the server told last of somebody who talks.</summary>
    readonly TalkSelection selection = new();

    /// <summary>Percent, by fortress.</summary>
    readonly Dictionary<uint, short> taxes = [];

    /// <summary>The NPC was asked to open something, which has to be ended.</summary>
    bool serves;

    /// <summary>A talk without a world around it, for tests: no hook is set.</summary>
    [SetsRequiredMembers]
    public ZyrNpcWindow(WindowContext context, Action<string> notice) : this(context, notice, questions: null)
    {
    }

    public ZyrNpcWindow(WindowContext context, Action<string> notice, IMessageBox? questions)
    {
        (this.context, this.notice) = (context, notice);
        ui = new(context.Root, context.Data, context.Layouts, context.Text, context.Scale) { Questions = questions };
        view = new(ui, context, "NPC window", () => Shut(tellShown: true, tellServing: true), CloseByPlayer);
    }

    /// <summary>The talk or the store shows.</summary>
    public bool IsOpen => TalkShown || CanSell;
    public bool TalkShown => Npc != null && view.IsOpen;

    /// <summary>Neither the talk nor its store has been closed, though the whole interface may be hidden.</summary>
    public bool Stands => Npc != null && (view.Stands || Store is { Stands: true });

    /// <summary>The store shows.</summary>
    public bool CanSell => Npc != null && Store is { IsOpen: true };

    /// <summary>Whose talk or store is open.</summary>
    public ZyrEntity? Npc { get; private set; }

    /// <summary>Whose talk is open; 0 for nobody's.</summary>
    public uint TalksTo => TalkShown && Npc.Lives() ? Npc.UniqueId : 0;

    /// <summary>Null until the first talk was opened.</summary>
    public ZyrStoreWindow? Store { get; private set; }
    public IMessageBox? Questions { get => ui.Questions; set => ui.Questions = value; }

    /// <summary>What the open NPC offers.</summary>
    public IReadOnlyList<byte>? OpenNpcModes => Told?.Modes;

    /// <summary>Percent that the open NPC's goods cost more.</summary>
    public short CurrentTaxRate => Told is { HasTax: true } told ? RateForMe(told.FortressId, told.TaxRate) : (short)0;

    /// <summary>How the player's safe trade stands, as a trader was told last; 0 before it has begun.</summary>
    public byte SafeTradeState { get; private set; }

    /// <summary>What the server told of the open NPC.</summary>
    TalkSelection? Told => Npc is { } npc && selection.UniqueId != 0 && selection.UniqueId == npc.UniqueId ? selection : null;

    /// <summary>Percent; 0 when the fortress takes none, null when that isn't known.</summary>
    public short? KnownTax(uint fortressId) => fortressId == 0 ? (short)0 : taxes.TryGetValue(fortressId, out var rate) ? RateForMe(fortressId, rate) : null;

    /// <summary>The good that a purchase names.</summary>
    public ShopGood? Good(byte tab, byte slot) => Store?.Tabs is { Count: > 0 } shown ? ZyrStoreWindow.Good(shown, tab, slot) : ShopData.BoughtGoodInGroups(ShopTabs, tab, slot);
    public RefObject? Resolve(byte tab, byte slot) => Good(tab, slot)?.Item;

    /// <summary>Takes the answer to a selection, from its first byte.</summary>
    /// <param name="hidesDialog">Whether selecting this one ends an open talk.</param>
    public void OnSelectAnswer(Packet packet, ZyrEntity? selected, uint worldId, bool hidesDialog)
    {
        if (packet == null || selected == null)
            return;
        var row = RowOf(selected);
        var kind = selected.Kind == SpawnKind.Portal ? SelectKind.Gate
            : row != null ? NpcProtocol.KindOf(row.Type)
            : selected.Kind == SpawnKind.Npc ? SelectKind.Npc : SelectKind.Other;
        var isUnderstood = kind is not (SelectKind.Player or SelectKind.Other) &&
            NpcProtocol.ReadTalkOptions(packet, kind, row?.CodeName, row?.FortressId ?? 0, trader: null, reading) && reading.UniqueId == selected.UniqueId;
        var branch = kind switch
        {
            SelectKind.Gate => NpcAnswerBranch.Gate,
            SelectKind.Player or SelectKind.Other => NpcAnswerBranch.None,
            _ when row == null => NpcAnswerBranch.Npc,
            _ => NpcTalkRules.BranchOf(row.Type, isUnderstood ? reading.Modes : null),
        };
        if (branch == NpcAnswerBranch.None)
        {
            if (hidesDialog)
                Shut(tellShown: false, tellServing: true);
            return;
        }
        LogAnswer(packet, row, branch, isUnderstood);
        if (isUnderstood)
        {
            selection.CopyFrom(reading);
            if (reading.HasTradeProgress)
                SafeTradeState = reading.TradeState;
            if (reading.HasTax)
                KeepTax(reading.FortressId, reading.TaxRate);
            Handlers.Run(GateState, reading.HasMode31Value ? reading.Mode31Value : (ushort)0, "to take a gate's state");
        }
        if (NpcTalk.DialogShows(worldId, isUnderstood ? reading.Modes.Count : 0))
            Open(selected);
        else
            Shut(tellShown: false, tellServing: true);
    }

    /// <summary>The server ended the talk.</summary>
    public void OnCloseAnswer()
    {
        if (view.Stands)
            Hide();
    }

    public void OnFortressTax(uint fortressId, short rate)
    {
        if (fortressId == 0)
            return;
        KeepTax(fortressId, rate);
        if (!selection.HasTax || selection.FortressId != fortressId)
            return;
        selection.TaxRate = rate;
        Rewrite();
    }

    /// <summary>Opens the talk without asking the server.</summary>
    public void Open(ZyrEntity? npc)
    {
        if (npc == null)
            return;
        Shut(tellShown: false, tellServing: true);
        view.Open();
        if (!view.IsOpen)
            return;
        Store ??= MakeStore();
        Npc = npc;
        if (npc.Kind is SpawnKind.Npc or SpawnKind.Guard or SpawnKind.Portal)
            view.Title = ZyrUi.Plain(RowOf(npc) is { } row ? Name(row.NameStrId) : npc.DisplayName);
        WriteMain();
    }

    /// <summary>Shuts the talk and the store.</summary>
    public void Close(bool tellServer) => Shut(tellServer, tellServer);

    /// <summary>The player closes the talk or its store, which may ask him first.</summary>
    public void CloseByPlayer()
    {
        if (CanSell)
            Store!.CloseByPlayer();
        else
            Close(tellServer: true);
    }

    /// <summary>The same, without ever telling the server.</summary>
    public void Hide() => Close(tellServer: false);

    /// <summary>Asks the server to end the talk; its answer closes the window.</summary>
    public void EndTalk()
    {
        if (Npc == null)
            return;
        if (Handlers.Ask(AnswersCome, true, "to tell whether answers come"))
            context.Send(NpcProtocol.Close(Npc.UniqueId));
        else
            Close(tellServer: true);
    }

    /// <summary>Writes the main page anew.</summary>
    public void RewriteMain()
    {
        if (Npc != null && view.Stands)
            WriteMain();
    }

    /// <summary>The same, but leaves a page that the player went on to.</summary>
    public void Rewrite()
    {
        if (!onSubPage)
            RewriteMain();
    }

    /// <summary>Sells an item of the bag to the open store.</summary>
    public void Sell(byte slot, ushort count)
    {
        if (!CanSell)
            notice("Talk to a shop NPC to sell");
        else if (count > 0)
            context.Send(InventoryProtocol.Sell(slot, count, Npc!.UniqueId));
    }

    void Shut(bool tellShown, bool tellServing)
    {
        if (Npc is not { } npc)
            return;
        var (wasShown, served) = (view.Stands, serves);
        // What closes now must not shut it again.
        (Npc, serves, onSubPage) = (null, false, false);
        Store?.Close();
        view.Close();
        if (wasShown && tellShown || served && tellServing)
            context.Send(NpcProtocol.Close(npc.UniqueId));
        if (wasShown)
            RaiseHidden();
    }

    void KeepTax(uint fortressId, short rate)
    {
        if (taxes.Count < MaxFortressRates || taxes.ContainsKey(fortressId))
            taxes[fortressId] = rate;
    }

    short RateForMe(uint fortressId, short rate) => Handlers.Ask(() => MyTaxRate?.Invoke(fortressId, rate) ?? rate, rate, "to tell the player's tax");

    void LogAnswer(Packet packet, RefObject? row, NpcAnswerBranch branch, bool isUnderstood)
    {
        var offers = !isUnderstood ? "unreadable"
            : $"modes [{string.Join(',', reading.Modes)}]" + (reading.HasTax ? $" tax {reading.TaxRate}% (fortress {reading.FortressId})" : "");
        Log.Info($"[ZyrMobile] 0xB045 {row?.CodeName ?? "?"} ({branch}): {offers} {ZyrErrorLog.Bytes(packet)}");
        if (branch == NpcAnswerBranch.MonsterOrCos)
            ZyrErrorLog.Unexpected($"0xB045 of {row?.CodeName ?? "?"} opens its dialog: {ZyrErrorLog.Bytes(packet)}");
    }

    RefObject? RowOf(ZyrEntity entity) => context.Data?.GetObject(entity.RefObjId);
    string? Name(string? key) => key == null ? null : context.Data?.Names?.Get(key) ?? context.Text(key);
}
