/*
 * Ties the NPC window, the NPC service and the storage to the server's answers. The service keeps
 * who holds the player, the window shows the talk, and this class passes packets, departures, taps
 * and Escape to both. A talk opens through OnSelected and OnOpened and ends in OnClosed, which
 * also steps in when an NPC doesn't answer. Several readers share one packet, so it is rewound
 * between them. Detaching or teleporting drops the talk without telling the server.
 */
using System.Globalization;
using KestravaSecurityApi;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Talks with NPCs and gates.</summary>
public sealed class TalkFeature : WorldFeature
{
    readonly GameData data;
    readonly WorldLine line;
    readonly WorldPeople people;
    readonly Myself my;
    readonly PlayerAutoPath autoPath;
    readonly StorageFeature storage;
    readonly ZyrMainPopup bag;
    readonly ZyrNpcWindow window;

    public TalkFeature(GameData data, WorldLine line, WorldLand land, WorldPeople people, Myself my, WorldModels models,
        PlayerAutoPath autoPath, WindowContext windows, IMessageBox questions, ZyrMainPopup bag, StorageFeature storage)
    {
        (this.data, this.line, this.people, this.my) = (data, line, people, my);
        (this.autoPath, this.storage, this.bag) = (autoPath, storage, bag);
        // The callbacks read the window field only when they run. It is still null while this
        // initializer does, so none of them may be called before the constructor has assigned it.
        window = new(windows, Notice, questions)
        {
            StoreBuilt = store => (store.Bag, store.Notice, store.OverBag, store.SellSlot) = (models.Inventory, Notice, bag.OverBag, window!.Sell),
            StoreOpened = () => bag.OpenBeside(window!.Store?.Root, fresh: true),
            CurrentPlaceName = () => my.Figure is { Gone: false } me ? data.Names?.Get(land.PlaceOf(me.Position, out _).ToString(CultureInfo.InvariantCulture)) : null,
            StorageHandler = storage.Open,
            ServerMessage = (type, code) => World.ServerMessage(type, code),
            AnswersCome = () => !line.Offline,
            AutoPathRowUnusable = autoPath.Path.TeleportRowUnusable,
            GuildLevel = () => models.Guild is { Exists: true } guild ? guild.Level : 0,
            QuestText = key => World.QuestTextSource?.Invoke(key),
            Warn = text => World.Warn(text),
        };
        window.FillContext += context => context.Level = my.Character.Level;

        void Notice(string text) => World.Notice(text);
    }

    public override void Tick(float deltaTime)
    {
        World.NpcService.Tick();
        // The NPC was asked to let go and hasn't answered. With neither window nor storage
        // showing, the player is freed as if the answer had come.
        if (World.NpcService.IsOverdue && !window.IsOpen && !storage.IsOpen)
            OnClosed();
    }

    protected override void Attached()
    {
        var service = World.NpcService;
        World.NpcWindow = window;
        bag.NpcLockHeld = () => service.HoldsPlayer;
        On(NpcProtocol.OpenResponse, OnOpened);
        On(NpcProtocol.TeleportResponse, OnGateAnswered);
        On(NpcProtocol.ReturnPointResponse, OnReturnPoint);
        ObserveEarly(NpcProtocol.CloseResponse, _ => OnClosed());
        ObserveEarly(FortressBook.Opcode, packet =>
        {
            if (FortressBook.TryReadTaxChange(packet, out var fortress, out var rate))
                window.OnFortressTax(fortress, rate);
        });
        ObserveEarly(CombatProtocol.SelectAnswer, OnSelected);
        Listen(() => people.Leaving += OnLeaving, () => people.Leaving -= OnLeaving);
        Listen(() => people.Left += OnLeft, () => people.Left -= OnLeft);
        Listen(() => World.GroundTapped += window.GroundTapped, () => World.GroundTapped -= window.GroundTapped);
        // The service learns from the packets sent who was asked to open or close, whichever part
        // of the game sent them.
        Listen(() => line.Sent += service.OnSent, () => line.Sent -= service.OnSent);
        Listen(() => World.TeleportStarted += Leave, () => World.TeleportStarted -= Leave);
        Keep(World.Hold(HeldBy.NpcService, () => service.HoldsPlayer));
        Keep(World.Hold(HeldBy.Talk, () => window.IsOpen));
        Keep(World.OnEscape(EscapeOrder.Talk, EscClose));
        // His window may only be hidden.
        Keep(World.OnEscape(EscapeOrder.NpcService, () => !World.InterfaceHidden && service.End()));
    }

    protected override void Detached()
    {
        // Leave comes first, while World.NpcWindow still points to the window that is being
        // closed.
        Leave();
        World.NpcWindow = null;
        bag.NpcLockHeld = null;
    }

    void OnOpened(Packet packet)
    {
        // The service takes the answer first, to hold the player. The second reading is only for
        // the message on a refusal, so its result is dropped.
        World.NpcService.OnOpened(packet, window.OpenNpcModes);
        packet.SeekRead(0, SeekOrigin.Begin);
        IsAccepted(packet);
    }

    void OnGateAnswered(Packet packet)
    {
        var accepted = IsAccepted(packet);
        window.TeleportAnswered();
        if (accepted)
            autoPath.Path.TeleportAccepted();
        else
            autoPath.Path.TeleportRefused();
    }

    /// <summary>
    /// Reads from the current position, so the packet must stand at its result. A refusal is logged
    /// and shown here; callers only decide what else follows.
    /// </summary>
    bool IsAccepted(Packet packet)
    {
        if (NpcProtocol.ReadResult(packet, out var error))
            return true;
        ZyrErrorLog.Refusal("NPC", error);
        World.Notice(TradeMessages.Message(TradeMessages.Npc, error, key => data.Names?.Get(key)));
        return false;
    }

    void OnReturnPoint(Packet packet)
    {
        if (!NpcProtocol.ReadResult(packet, out _))
            return;
        var text = World.Text("UIIT_MSG_STATE_REBIRTH_POINT_APPOINT", "Resurrection spawn point has changed.");
        World.SystemLine(text, SystemLineKind.Game);
        World.Warn(text);
    }

    void OnClosed()
    {
        // Both values are taken before anything changes: Ended sets Closing to 0, and
        // OnCloseAnswer may close the window.
        var nothingOpen = !window.IsOpen && !storage.IsOpen;
        var closing = World.NpcService.Closing;
        World.NpcService.Ended();
        // The answer may be for an earlier talk. If the player asked NPC 7 to close and now talks
        // with 9, Closing is 7 and the window for 9 stays. With 0 no particular NPC is awaited,
        // and the window takes the answer.
        if (closing == 0 || closing == window.Npc?.UniqueId)
            window.OnCloseAnswer();
        if (nothingOpen)
            World.RaiseServiceEnded();
    }

    void OnSelected(Packet packet)
    {
        // One byte for the result and four for the id. The length is tested first so that neither
        // read runs past the end.
        const int least = 5;
        // An NPC whose talk was ended before it opened is passed over, or the late answer would
        // bring the window up after all.
        if (packet.RemainingRead() < least || packet.ReadUInt8() != 1 || people.Find(packet.ReadUInt32()) is not { } selected
            || selected.UniqueId == World.NpcService.Unopened)
            return;
        // An object missing from the game data counts as one whose selection hides the dialog.
        var hides = data.GetObject(selected.RefObjId) is not { } row || NpcTalk.SelectHidesDialog(row.Type);
        packet.SeekRead(0, SeekOrigin.Begin);
        window.OnSelectAnswer(packet, selected, my.Character.WorldId, hides);
    }

    /// <summary>
    /// Comes with the Leaving event and frees the player if this one held him; the window is closed
    /// separately, on Left.
    /// </summary>
    void OnLeaving(ZyrEntity entity) => World.NpcService.OnLeft(entity.UniqueId);

    void OnLeft(ZyrEntity entity)
    {
        // Only the entity being talked to matters. It is gone, so no request to close is sent.
        if (window.Npc == entity)
            window.Close(tellServer: false);
    }

    /// <summary>
    /// Returns whether Escape was used up; false when there is no open window to close.
    /// </summary>
    bool EscClose()
    {
        if (!window.IsOpen)
            return false;
        window.CloseByPlayer();
        return true;
    }

    /// <summary>
    /// The service is ended here directly, because no close request goes out whose answer could do
    /// it.
    /// </summary>
    void Leave()
    {
        window.Close(tellServer: false);
        World.NpcService.Ended();
    }
}
