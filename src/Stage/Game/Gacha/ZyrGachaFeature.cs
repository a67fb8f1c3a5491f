using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Alchemy;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// The gacha machine at an NPC, where cards are played for prizes. A card that won stands for its prize; another NPC
/// changes all such cards of the bag for the things themselves.
/// </summary>
/// <param name="alchemy">Its window takes things of the bag, too, so it makes way.</param>
public sealed class ZyrGachaFeature(Func<ZyrAlchemyFeature?> alchemy) : WorldFeature
{
    const uint NoticeColor = 0xFFDBC99B;
    const string LogName = "[ZyrMobile] Vivez ADA: ";

    // What the cards in the bag have won, by their places: a card that is changed no longer tells it.
    readonly Dictionary<byte, (uint Item, uint Count)> cards = [];
    int cardsSeen = -1;

    GachaData? data;
    GachaSelectWindow? select;
    ZyrGachaWindow? window;
    TradeUi? trade;
    uint npcUid;
    bool endsTalk;

    /// <summary>The one in the running world.</summary>
    public static ZyrGachaFeature? Current { get; private set; }

    /// <summary>The machine is open, or the player still chooses what to play for.</summary>
    public bool WindowExists => select != null || window != null;
    public bool WindowVisible => window is { IsOpen: true };
    public uint NpcRefId { get; private set; }

    /// <summary>Null without a machine.</summary>
    public GmGachaState? ConsoleState => !WindowExists ? null : new(npcUid, window?.PrizeRow ?? 0, World.Inventory is not { } bag ? []
        : [.. Enumerable.Range(0, bag.BagSize).Where(i => bag.Get(GachaRules.DrawSlot(i))?.Ref is { } item && GachaRules.IsPlayCard(item.Type))]);

    /// <summary>How far the server lets the machine play by itself.</summary>
    internal int VivezAdaFlag => VivezAdaRules.FlagOf(World.ClientSettings?.GetInt(VivezAdaRules.Setting, 0) ?? 0);
    internal TradeUi Trade => trade ??= new(World.HudRoot, World.Data, World.Ui, key => World.Text(key, ""), World.HudScale)
    {
        MyLevel = () => World.Me?.Level ?? 0, Equipped = slot => World.Inventory?.Get(slot),
    };

    /// <summary>Closes the machine, which waits for a running roll; false when there was none.</summary>
    public bool EscClose() => select?.CloseIfOpen() == true || window?.CloseIfOpen() == true;

    public void RequestClose()
    {
        if (!WindowExists || window is { Rolling: true })
            return;
        if (endsTalk && World.NpcWindow is { Npc: { } npc } talk && npc.UniqueId == npcUid)
            talk.Close(tellServer: true);
        DestroyWindows();
    }

    public override void Tick(float deltaTime)
    {
        if (World.Inventory is { } bag && bag.Changes != cardsSeen)
            NoteCards(bag);
        window?.Tick(deltaTime);
    }

    /// <summary>The player has chosen what he wants to see, and how to play.</summary>
    internal void Start(GachaEntry entry, byte degree, int mode)
    {
        if (World.Windows() is not { } context || World.Inventory is not { } bag)
            return;
        select?.Dispose();
        select = null;
        List<GachaPrize> prizes = [];
        GachaRules.Filter(data!.PrizesOf(NpcRefId), entry.Kind, degree, id => World.Data?.Items?.Get(id), prizes);
        window = new(context, this, bag, prizes, mode);
        window.Open();
        if (!window.IsOpen)
            RequestClose();
    }

    internal bool SendDraw(uint prizeRow, byte cardSlot)
    {
        Log.Info($"{LogName}0x{GachaProtocol.DrawRequest:X4} npc {npcUid} prize row {prizeRow} card slot {cardSlot}");
        return World.TrySend(GachaProtocol.Draw(npcUid, prizeRow, cardSlot));
    }

    internal void Notice(string text) => World.SystemLine(text, NoticeColor);
    internal void PlaySound(string handle) => AlchemyUi.PlaySound(World.Data, handle);
    internal string NameOf(uint itemId) => World.Data?.Items?.Get(itemId) is { } item ? World.Data.DisplayName(item) ?? item.CodeName : $"{itemId}";

    protected override void Attached()
    {
        Keep(World.OnEscape(EscapeOrder.Gacha, EscClose));
        Keep(World.Hold(HeldBy.Gacha, () => WindowExists));
        Keep(World.Hold(HeldBy.GachaShown, () => WindowVisible));
        Current = this;
        On(GachaProtocol.DrawResponse, OnDrawAnswer);
        On(GachaProtocol.ExchangeResponse, OnExchangeAnswer);
        Observe(NpcProtocol.OpenResponse, OnNpcOpened);
        Observe(AlchemyProtocol.ItemUpdateOpcode, OnItemUpdate);
        Listen(() => World.Teleported += DestroyWindows, () => World.Teleported -= DestroyWindows);
        if (World.NpcWindow is { } talk)
            Listen(() => (talk.GachaMachineHandler, talk.GachaOperatorHandler) = (Remember, Exchange), () => (talk.GachaMachineHandler, talk.GachaOperatorHandler) = (null, null));
    }

    protected override void Detached()
    {
        DestroyWindows();
        cards.Clear();
        (data, trade, cardsSeen) = (null, null, -1);
        Current = null;
    }

    void Remember(ZyrEntity npc) => (npcUid, NpcRefId) = (npc.UniqueId, npc.RefObjId);

    void OnNpcOpened(Packet packet)
    {
        if (!NpcProtocol.ReadResult(packet, out _))
            return;
        var action = NpcProtocol.ReadOpenedAction(packet);
        if (action is not (GachaProtocol.NpcAction or GachaProtocol.NpcActionOther))
            return;
        if (World.NpcWindow?.Npc is { } npc)
            Remember(npc);
        // Whoever has left the talk meanwhile wants no machine.
        if (WindowExists || World.NpcService.IsLeft || World.Windows() is not { } context)
            return;
        endsTalk = action == GachaProtocol.NpcAction;
        if (alchemy() is { WindowOpen: true } open)
            open.Toggle();
        data ??= GachaData.Load(ClientFiles.Files);
        PicturesAhead.Begin(GachaAnimation.Pictures);
        select = new(context, this, data.Categories);
        select.Open();
        if (select.IsOpen)
            Log.Info($"{LogName}the windows opened for NPC {NpcRefId} ({data.PrizesOf(NpcRefId).Count} prizes)");
        else
            RequestClose();
    }

    /// <summary>Has the NPC change the cards that won; false when there are none.</summary>
    bool Exchange(ZyrEntity npc)
    {
        if (World.Inventory is not { } bag || !bag.BagSlots.Any(slot => bag.Get(slot)?.Ref is { } item && GachaRules.IsResultCard(item.Type)))
            return false;
        World.MainPopup?.Open();
        Log.Info($"{LogName}0x{GachaProtocol.ExchangeRequest:X4} npc {npc.UniqueId}");
        return World.TrySend(GachaProtocol.Exchange(npc.UniqueId));
    }

    void OnDrawAnswer(Packet packet)
    {
        if (!GachaProtocol.TryReadDraw(packet, out var answer))
        {
            Log.Warning($"{LogName}a short 0x{GachaProtocol.DrawResponse:X4}");
            return;
        }
        Log.Info($"{LogName}0x{GachaProtocol.DrawResponse:X4} result {answer.Result} value {answer.Value}");
        if (answer.Played)
            window?.OnDrawAnswer(answer.Won);
        else
        {
            World.ServerMessage(ServerMessages.Item, answer.Value);
            window?.OnDrawRefused();
        }
    }

    void OnExchangeAnswer(Packet packet)
    {
        if (!GachaProtocol.TryReadExchange(packet, out var result))
            return;
        Log.Info($"{LogName}0x{GachaProtocol.ExchangeResponse:X4} result {result}");
        if (result == GachaProtocol.ExchangeRefusedCode)
            World.ServerMessage(ServerMessages.Item, result);
    }

    void NoteCards(Inventory bag)
    {
        cardsSeen = bag.Changes;
        cards.Clear();
        foreach (var slot in bag.BagSlots)
            if (GachaRules.CardPrize(bag.Get(slot), out var item, out var count))
                cards[slot] = (item, count);
    }

    /// <summary>Tells what a card was changed for. The bag takes the change over only later.</summary>
    void OnItemUpdate(Packet packet)
    {
        var update = AlchemyProtocol.ReadItemUpdate(packet);
        var item = World.Inventory?.Get(update.Slot);
        var becomes = update.Has(ItemUpdate.FlagStack) && update.Stack == 0 ? null
            : update.Has(ItemUpdate.FlagRefId) ? World.Data?.Items?.Get(update.RefItemId)
            : item?.Ref;
        if (becomes != null && GachaRules.IsResultCard(becomes.Type) || !cards.Remove(update.Slot, out var prize))
            return;
        World.SystemLine(GachaRules.NameAndCount(World.Text("UIIT_MSG_GACHA_EXCHANGE", "Has been changed to [%s][%d]."), NameOf(prize.Item), prize.Count), (byte)0);
        // What the card told of its prize is no option of the prize.
        if (!update.Has(ItemUpdate.FlagMagParams))
            item?.MagParams.Clear();
    }

    void DestroyWindows()
    {
        select?.Dispose();
        window?.Dispose();
        (select, window, endsTalk) = (null, null, false);
    }
}
