using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What the server says, by opcode. Features come first; what none of them owns is the world's.
public sealed partial class ZyrWorld
{
    /// <summary>A burst of packets is spread over frames.</summary>
    public const int PacketsPerFrame = 300;

    /// <summary>Further ones stand in the error log only.</summary>
    const int MaxReadWarnings = 20;

    readonly SpawnGroupCollector spawnGroup = new();
    Action<Packet>? handleOwn;

    /// <summary>The character's data while a teleport collects it.</summary>
    readonly PartedPacket teleportData = new(WorldProtocol.CharacterData, WorldProtocol.MaxCharacterData);
    int readFailures;

    /// <summary>What was received before the line was cut still counts.</summary>
    void TakePackets()
    {
        if (agent == null)
            return;
        var connected = agent.IsConnected;
        for (var i = 0; i < PacketsPerFrame && !hasLeft && agent.TryReceive(out var packet); i++)
        {
            if (ZyrFrameProbe.On)
                packetLog.Write(packet, null);
            using (ZyrFrameProbe.Packet(packet.Opcode))
                Handle(packet);
        }
        if (connected || hasLeft)
            return;
        DisconnectReport.Keep(agent);
        Disconnected = true;
        Leave(DisconnectText.ForPlayer(services.Text(DisconnectText.NetOffKey, "")));
    }

    /// <summary>Takes a packet up; one that can't be read costs nothing but itself.</summary>
    internal void Handle(Packet packet)
    {
        try
        {
            router.Dispatch(packet, handleOwn ??= HandleOwn);
        }
        catch (Exception failure)
        {
            OnReadFailed(packet, failure);
        }
        router.Notify(packet);
    }

    void OnReadFailed(Packet packet, Exception failure)
    {
        WarnOfReading($"could not read 0x{packet.Opcode:X4}: {failure.Message}");
        ZyrErrorLog.ReadFailure("world", packet, failure);
    }

    void WarnOfReading(string what)
    {
        if (++readFailures <= MaxReadWarnings)
            Log.Warning($"[ZyrMobile] {what}");
    }

    /// <summary>Who has this id, me included.</summary>
    internal ZyrEntity? Find(uint uid) => uid != 0 && uid == me.UniqueId ? player : entities.Find(uid);

    void HandleOwn(Packet packet)
    {
        switch (packet.Opcode)
        {
            // Who comes and goes
            case SpawnReader.SingleSpawn:
                Spawn(SpawnReader.Read(packet, data, single: true));
                break;
            case SpawnReader.SingleDespawn:
                Despawn(packet.ReadUInt32());
                break;
            case SpawnReader.GroupBegin or SpawnReader.GroupData or SpawnReader.GroupEnd:
                OnSpawnGroup(packet);
                break;
            case SpawnReader.RuntimeStateChange:
                OnGateState(packet);
                break;

            // Where they go
            case MovementProtocol.MoveUpdate:
                OnMovement(MovementProtocol.Read(packet, me.Position.IsDungeon));
                break;
            case MovementProtocol.StopUpdate:
                OnStopped(MovementProtocol.ReadStop(packet));
                break;
            case MovementProtocol.AngleUpdate:
                MovementProtocol.ReadAngle(packet, out var turned, out var yaw);
                if (turned != me.UniqueId)
                    MoverOf(Find(turned))?.ServerAngle(yaw);
                break;
            case MovementProtocol.SpeedUpdate:
                if (MovementProtocol.ReadSpeed(packet, out var hastened, out var walk, out var run) && MoverOf(Find(hastened)) is { } mover)
                    (mover.WalkSpeed, mover.RunSpeed) = (walk, run);
                break;
            case MotionRules.PickUp:
                if (MotionRules.TryReadPickUp(packet, out var picking, out var angle))
                    Find(picking)?.PickUp(angle);
                break;

            // How they are
            case CombatProtocol.Vitals:
                OnVitals(CombatProtocol.ReadVitals(packet));
                break;
            case CombatProtocol.Stats:
                OnStats(CombatProtocol.ReadStats(packet));
                break;
            case CombatProtocol.SelectAnswer:
                OnSelected(packet);
                break;
            case CombatProtocol.ActionAnswer:
                OnActionAnswer(packet);
                break;
            case ExpProtocol.Update:
                OnExperience(packet);
                break;
            case BuffProtocol.Added:
                OnBuffAdded(BuffProtocol.ReadAdded(packet, data));
                break;
            case BuffProtocol.Traced:
                services.Buffs?.AddTraced(BuffProtocol.ReadTraced(packet, data));
                break;
            case BuffProtocol.Removed:
                foreach (var token in BuffProtocol.ReadRemoved(packet))
                    services.Buffs?.Ended(token);
                break;

            // What they wear and carry
            case InventoryProtocol.EquipAdded or InventoryProtocol.EquipRemoved:
                OnEquipChange(InventoryProtocol.ReadEquipChange(packet, packet.Opcode == InventoryProtocol.EquipAdded));
                break;
            case InventoryProtocol.MoveResponse:
                OnMoveAnswer(packet);
                break;
            case InventoryProtocol.UseResponse:
                OnUseAnswer(packet);
                break;
            case StateProtocol.Points:
                OnGoldOrSkillPoints(packet);
                break;
            case InventoryProtocol.SpiritTime:
                if (InventoryProtocol.ReadSpiritTime(packet, out var spirit, out var ms))
                    services.Inventory?.ApplySpiritTime(spirit, ms);
                break;
            case InventoryProtocol.AmmoCount:
                services.Inventory?.ApplyAmmo(packet.ReadUInt16());
                break;

            // Storages, NPCs and gates
            case ExpansionProtocol.SizeChanged:
                OnSizeChanged(packet);
                break;
            case StorageProtocol.Begin:
                storage.Gold = packet.ReadUInt64();
                storageData.Begin();
                break;
            case StorageProtocol.Data:
                TakePart(storageData, packet);
                break;
            case StorageProtocol.End:
                FinishStorageData();
                break;
            case StorageProtocol.DataResponse:
                OnStorageAnswer(packet);
                break;
            case NpcProtocol.OpenResponse or NpcProtocol.TeleportResponse:
                OnNpcAnswer(packet);
                break;
            case NpcProtocol.ReturnPointResponse:
                OnReturnPoint(packet);
                break;

            // Offers of players, and trades with them
            case SimpleQuestionProtocol.Opcode:
                OnQuestion(ServerQuestion.Read(packet));
                break;
            case ExchangeProtocol.Started or ExchangeProtocol.ItemList or ExchangeProtocol.PartnerChanged:
            case ExchangeProtocol.PartnerConfirmed or ExchangeProtocol.Completed or ExchangeProtocol.Cancelled:
                OnExchange(packet);
                break;
            case ExchangeProtocol.RequestResponse or ExchangeProtocol.ConfirmResponse or ExchangeProtocol.AcceptResponse or ExchangeProtocol.CancelResponse:
                OnExchangeAnswer(packet);
                break;
            case StallProtocol.Event or StallProtocol.Opened or StallProtocol.Closed or StallProtocol.Renamed:
                OnStall(packet);
                break;
            case StallProtocol.OpenResponse or StallProtocol.CloseResponse or StallProtocol.VisitResponse:
            case StallProtocol.BuyResponse or StallProtocol.LeaveResponse or StallProtocol.UpdateResponse:
                OnStallAnswer(packet);
                break;

            // Items that work for a while
            case BuffProtocol.RemainTime:
            case BoardItems.LinkedAdded or BoardItems.LinkedRemoved or BoardItems.LinkedRefilled or BoardItems.LinkedUsed:
            case BoardItems.TicketAdded or BoardItems.TicketAdded2 or BoardItems.TicketRemoved:
                OnBoardItem(packet);
                break;

            // What they say
            case ChatProtocol.Receive:
                OnChat(ChatProtocol.Read(packet));
                break;
            case ChatProtocol.SendResponse:
                OnChatSent(packet);
                break;
            case ChatSendLock.ServerBlockOpcode:
                hud?.Chat?.ServerBlock(packet.ReadUInt8());
                break;

            // Weather and time
            case WeatherProtocol.Weather:
                OnWeather(packet);
                break;
            case CelestialProtocol.UniqueIdAndClock:
                if (!CelestialProtocol.TryRead(packet, withUniqueId: true, out var mine, out var day, out var hour, out var minute))
                    break;
                SetMyUid(mine);
                ShowMaxLevelIcon();
                if (Environment.Lives())
                    Environment.SetClock(day, hour, minute);
                break;
            case CelestialProtocol.Clock:
                if (CelestialProtocol.TryRead(packet, withUniqueId: false, out _, out day, out hour, out minute) && Environment.Lives())
                    Environment.UpdateClock(day, hour, minute);
                break;
            case ServerClock.SyncOpcode:
                if (packet.RemainingRead() >= sizeof(uint))
                    ServerClock.Shared.Sync(packet.ReadUInt32());
                break;

            // Teleports
            case WorldProtocol.TeleportBegins:
                BeginTeleport(LoadingScreen.ReadRegion(packet));
                break;
            case WorldProtocol.CharacterDataBegin:
                teleportData.Begin();
                break;
            case WorldProtocol.CharacterData:
                if (!TakePart(teleportData, packet))
                    Leave("The server sent more character data than the game can read");
                break;
            case WorldProtocol.CharacterDataEnd:
                FinishTeleport();
                break;
        }
    }

    /// <summary>What was read before a bad record still counts.</summary>
    void OnSpawnGroup(Packet packet)
    {
        if (spawnGroup.Feed(packet) is not { } body)
            return;
        List<SpawnedObject> spawned = [];
        List<uint> gone = [];
        try
        {
            using (ZyrFrameProbe.Section(ZyrFrameProbe.Part.SpawnRead))
                SpawnReader.ReadGroup(body, data, spawned, gone);
        }
        finally
        {
            foreach (var record in spawned)
                SpawnSafely(record);
            foreach (var uid in gone)
                DespawnSafely(uid);
        }
    }

    void OnGateState(Packet packet)
    {
        if (!SpawnReader.ReadRuntimeState(packet, out var uid, out var type, out var state) || type != SpawnReader.RuntimeStateEventObject)
            return;
        ZyrNavigation.EventZones.EventObjectState(uid, state);
        if (Find(uid) is { Kind: SpawnKind.EventObject } gate)
            EventWallState(gate, state);
    }
}
