using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Alchemy;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>An NPC puts magic options on avatar items.</summary>
public sealed class ZyrAvatarMagicFeature : WorldFeature
{
    internal const string LogName = "[ZyrMobile] avatar magic option: ";

    AvatarMagicWindow? window;
    uint npcUid;

    public bool WindowOpen => window is { IsOpen: true };

    internal MagicOptionTable Options => TradeUi.TooltipData.Options;

    /// <summary>Which options each kind of item takes.</summary>
    internal MagicOptionAssignTable Assign => field ??= LoadAssign();

    /// <summary>The player chose the line of an NPC.</summary>
    public bool RunOption(ZyrEntity npc)
    {
        npcUid = npc.UniqueId;
        Log.Info($"{LogName}0x{NpcProtocol.OpenRequest:X4} npc {npcUid}, {AvatarMagicProtocol.NpcAction}");
        return World.TrySend(NpcProtocol.Open(npcUid, AvatarMagicProtocol.NpcAction));
    }

    /// <summary>Closes the window; false when it wasn't open.</summary>
    public bool EscClose() => window?.CloseIfOpen() ?? false;

    internal void OnOpened(UiRect root, bool isNew)
    {
        if (isNew)
            PlaySound(InterfaceSounds.WindowOpen);
        World.MainPopup?.OpenBeside(root, fresh: isNew);
    }

    internal void CloseByPlayer()
    {
        if (!WindowOpen)
            return;
        CloseWindow();
        PlaySound(InterfaceSounds.WindowClose);
        EndService();
    }

    internal bool IsOverBag(Vector2 screen) => World.MainPopup?.OverBag(screen) == true;
    internal void ShowInBag() => World.MainPopup?.Refresh();
    internal void Tell(string key, string fallback) => World.SystemLine(World.Text(key, fallback), (byte)0);

    protected override void Attached()
    {
        Keep(World.OnEscape(EscapeOrder.AvatarMagic, EscClose));
        On(AvatarMagicProtocol.GrantResponse, OnAnswer);
        Observe(NpcProtocol.OpenResponse, OnNpcOpened);
        Listen(() => World.Teleported += OnTeleported, () => World.Teleported -= OnTeleported);
        if (World.NpcWindow is { } talk)
            Listen(() => talk.AvatarMagicHandler = RunOption, () => talk.AvatarMagicHandler = null);
    }

    protected override void Detached()
    {
        World.MainPopup?.RemovePartner(window);
        window?.Dispose();
        (window, npcUid) = (null, 0);
    }

    void OnNpcOpened(Packet packet)
    {
        if (!NpcProtocol.ReadResult(packet, out _) || NpcProtocol.ReadOpenedAction(packet) != AvatarMagicProtocol.NpcAction ||
            World.Inventory is not { } bag || World.Windows() is not { } context)
            return;
        npcUid = World.NpcWindow?.Npc?.UniqueId ?? npcUid;
        if (window == null)
        {
            window = new(context, this, bag);
            World.MainPopup?.AddPartner(window);
        }
        window.Open();
        if (window.IsOpen)
            Log.Info($"{LogName}the window opened for NPC {npcUid}");
        else
            EndService();
    }

    void EndService()
    {
        if (npcUid != 0)
            World.NpcService.End(npcUid);
        npcUid = 0;
    }

    void OnAnswer(Packet packet)
    {
        var answer = AvatarMagicProtocol.ReadAnswer(packet, World.Data);
        Log.Info($"{LogName}0x{AvatarMagicProtocol.GrantResponse:X4} {answer.Kind} {(answer.Kind == AvatarMagicAnswerKind.Error ? $"code {answer.ErrorCode}" : $"slot {answer.Slot}")}");
        window?.Answered();
        if (answer.Kind == AvatarMagicAnswerKind.Error)
            World.ServerMessage(ServerMessages.AvatarMagic, answer.ErrorCode);
        if (answer.Item is not { } item || World.Inventory is not { } bag || !bag.IsBagSlot(answer.Slot))
            return;
        bag.Slots[answer.Slot] = item;
        bag.NotifyChanged();
        if (window is not { Stands: true })
            return;
        window.OnGranted(answer.Slot);
        Tell(AvatarMagicProtocol.AddedKey, "Magic option has been added.");
    }

    void OnTeleported()
    {
        CloseWindow();
        npcUid = 0;
    }

    void CloseWindow() => window?.Close();
    void PlaySound(string handle) => AlchemyUi.PlaySound(World.Data, handle);

    static MagicOptionAssignTable LoadAssign()
    {
        try
        {
            return ClientFiles.Files is { } files ? MagicOptionAssignTable.Load(files) : MagicOptionAssignTable.Empty;
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] magicoptionassign.txt: {failure.Message}");
            return MagicOptionAssignTable.Empty;
        }
    }
}
