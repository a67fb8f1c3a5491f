using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What the player, or his guild, keeps with a storage keeper. Only answers of the server change it.</summary>
public sealed partial class Storage(bool guild = false)
{
    /// <summary>The message for an item that may not be stored.</summary>
    public const ushort NotStorableMessage = 0x1843;

    public event Action? Changed;

    public Dictionary<byte, ZyrItem> Items { get; } = [];
    public byte Capacity { get; set; }
    public ulong Gold { get; set; }

    /// <summary>The contents came since the world was entered.</summary>
    public bool Loaded { get; set; }
    public bool Guild { get; } = guild;

    public ZyrItem? Get(int slot) => slot is >= 0 and <= byte.MaxValue ? Items.GetValueOrDefault((byte)slot) : null;
    public void NotifyChanged() => Changed?.Invoke();

    /// <summary>Does what the server did; comes after the bag has taken the same answer.</summary>
    public void Apply(ItemAction action, Inventory inventory)
    {
    }

    public Packet MovePacket(byte from, byte to, ushort count, uint npcUid) =>
        StorageProtocol.Move(Guild ? StorageProtocol.OpGuildMove : StorageProtocol.OpMove, from, to, count, npcUid);

    public Packet PutPacket(byte bagSlot, byte slot, uint npcUid) =>
        StorageProtocol.Transfer(Guild ? StorageProtocol.OpGuildPut : StorageProtocol.OpPut, bagSlot, slot, npcUid);

    public Packet TakePacket(byte slot, byte bagSlot, uint npcUid) =>
        StorageProtocol.Transfer(Guild ? StorageProtocol.OpGuildTake : StorageProtocol.OpTake, slot, bagSlot, npcUid);
}
