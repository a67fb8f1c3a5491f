using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>The line to the game server: what may leave, and who gets what comes. Without a connection one plays offline.</summary>
public sealed class WorldLine(ZyrConnection? connection, PacketRouter router, WorldServices services, WorldModels models, ZyrPacketLog log)
{
    /// <summary>Further ones stand in the error log only.</summary>
    const int MaxReadWarnings = 20;

    readonly AwaitedAnswer use = new(patience: 3);

    /// <summary>Between which places of the bag the last request moves something.</summary>
    (byte From, byte To) moving;
    int readFailures;

    public bool Offline => connection == null;

    /// <summary>A request has left.</summary>
    public event Action<Packet>? Sent;

    /// <summary>Makes the handler the owner of an opcode for the whole stay.</summary>
    public void On(ushort opcode, Action<Packet> handler) => router.On(opcode, handler);

    /// <summary>Lets a part of the world see an opcode's packets before the features do, which ask the parts.</summary>
    public void Observe(ushort opcode, Action<Packet> handler) => router.Observe(opcode, handler, early: true);

    /// <summary>Sends under the rules of the world; false when nothing went out.</summary>
    public bool TrySend(Packet packet)
    {
        if (connection == null || !TakeLock(packet) || !connection.Send(services.WrapMove?.Invoke(packet) ?? packet))
            return false;
        if (ZyrFrameProbe.On)
            log.Write(packet, "sent");
        Sent?.Invoke(packet);
        if (packet.Opcode == MovementProtocol.MoveRequest)
            services.RaiseMoveSent();
        services.RaiseRequestSent(packet.Opcode);
        // Only what a living server always answers at once.
        if (packet.Opcode is MovementProtocol.MoveRequest or CombatProtocol.SelectRequest or ActionProtocol.ActionRequest)
            connection.ExpectReply();
        return true;
    }

    public void Send(Packet packet) => TrySend(packet);

    /// <summary>The server has answered: the next item can be used.</summary>
    public void UseAnswered() => use.Answered();

    /// <summary>Takes a packet up; one that can't be read costs nothing but itself.</summary>
    public void Handle(Packet packet)
    {
        router.Dispatch(packet);
        router.Notify(packet);
    }

    public void OnReadFailed(Packet packet, Exception failure)
    {
        Warn($"could not read 0x{packet.Opcode:X4}: {failure.Message}");
        ZyrErrorLog.ReadFailure("world", packet, failure);
    }

    /// <summary>Joins what comes in parts; false when there is more than a message may have.</summary>
    public static bool TakePart(PartedPacket whole, Packet part)
    {
        if (!whole.IsBegun || whole.Add(part))
            return true;
        Log.Warning($"[ZyrMobile] 0x{part.Opcode:X4} sequence passed {WorldProtocol.MaxCharacterData} bytes: dropped");
        return false;
    }

    /// <summary>Something that was read made no sense.</summary>
    public void Warn(string what)
    {
        if (++readFailures <= MaxReadWarnings)
            Log.Warning($"[ZyrMobile] {what}");
    }

    // One request about the bag, and one use of an item, at a time. Until a move is answered, the server has something else in both places.
    bool TakeLock(Packet packet)
    {
        switch (packet.Opcode)
        {
            case InventoryProtocol.MoveRequest:
                if (models.Inventory.IsLocked(Clock.Real))
                    return false;
                models.Inventory.Lock(Clock.Real);
                // A stack that takes up another one stays what it is.
                moving = packet.GetBytes() is not [InventoryProtocol.OpMove, var from, var to, ..] ? default
                    : (from, ItemSlots.Stackable(models.Inventory.Get(from), models.Inventory.Get(to)) ? from : to);
                break;
            case InventoryProtocol.UseRequest:
                if (use.IsPending || models.Inventory.IsLocked(Clock.Real) && packet.GetBytes() is [var slot, ..] && (slot == moving.From || slot == moving.To))
                    return false;
                use.Asked();
                break;
        }
        return true;
    }
}
