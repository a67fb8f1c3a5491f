using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

// What the server says of the bag, trades, talks and chat. Parts and features take all other packets themselves.
public sealed partial class ZyrWorld
{
    void HandlePackets()
    {
        // The bag
        line.On(InventoryProtocol.MoveResponse, OnMoveAnswer);
        line.On(InventoryProtocol.UseResponse, OnUseAnswer);
        line.On(InventoryProtocol.SpiritTime, packet =>
        {
            if (InventoryProtocol.ReadSpiritTime(packet, out var spirit, out var ms))
                models.Inventory.ApplySpiritTime(spirit, ms);
        });
        line.On(InventoryProtocol.AmmoCount, packet => models.Inventory.ApplyAmmo(packet.ReadUInt16()));

        // Storages, NPCs and gates
        line.On(StorageProtocol.Begin, packet =>
        {
            storage.Gold = packet.ReadUInt64();
            storageData.Begin();
        });
        line.On(StorageProtocol.Data, packet => TakePart(storageData, packet));
        line.On(StorageProtocol.End, _ => FinishStorageData());
        line.On(StorageProtocol.DataResponse, OnStorageAnswer);
        On([NpcProtocol.OpenResponse, NpcProtocol.TeleportResponse], OnNpcAnswer);
        line.On(NpcProtocol.ReturnPointResponse, OnReturnPoint);

        // Offers of players, and trades with them
        line.On(SimpleQuestionProtocol.Opcode, packet => OnQuestion(ServerQuestion.Read(packet)));
        On([ExchangeProtocol.Started, ExchangeProtocol.ItemList, ExchangeProtocol.PartnerChanged, ExchangeProtocol.PartnerConfirmed,
            ExchangeProtocol.Completed, ExchangeProtocol.Cancelled], OnExchange);
        On([ExchangeProtocol.RequestResponse, ExchangeProtocol.ConfirmResponse, ExchangeProtocol.AcceptResponse, ExchangeProtocol.CancelResponse], OnExchangeAnswer);
        On([StallProtocol.Event, StallProtocol.Opened, StallProtocol.Closed, StallProtocol.Renamed], OnStall);
        On([StallProtocol.OpenResponse, StallProtocol.CloseResponse, StallProtocol.VisitResponse, StallProtocol.BuyResponse,
            StallProtocol.LeaveResponse, StallProtocol.UpdateResponse], OnStallAnswer);

        // What they say
        line.On(ChatProtocol.Receive, packet => OnChat(ChatProtocol.Read(packet)));
        line.On(ChatProtocol.SendResponse, OnChatSent);
        line.On(ChatSendLock.ServerBlockOpcode, packet => hud?.Chat?.ServerBlock(packet.ReadUInt8()));

        void On(ReadOnlySpan<ushort> opcodes, Action<Packet> handler)
        {
            foreach (var opcode in opcodes)
                line.On(opcode, handler);
        }
    }

    /// <summary>False when there is more than a message may have.</summary>
    static bool TakePart(PartedPacket whole, Packet part)
    {
        if (!whole.IsBegun || whole.Add(part))
            return true;
        Log.Warning($"[ZyrMobile] 0x{part.Opcode:X4} sequence passed {WorldProtocol.MaxCharacterData} bytes: dropped");
        return false;
    }
}
