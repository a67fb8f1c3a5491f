using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What the player, or his guild, keeps with a storage keeper. Only answers of the server change it.</summary>
public sealed partial class Storage(bool guild = false)
{
    /// <summary>The message for an item that may not be stored.</summary>
    public const ushort NotStorableMessage = 0x1843;

    // Of what an item may be borrowed for.
    const int StorableBit = 0x80;

    public static bool Storable(ZyrItem? item) => item?.Ref?.Item is not { } info || (info.CanBorrow & StorableBit) != 0;

    public event Action? Changed;

    /// <summary>Rises with each change.</summary>
    public int Changes { get; private set; }

    public Dictionary<byte, ZyrItem> Items { get; } = [];
    public byte Capacity { get; set; }
    public ulong Gold { get; set; }

    /// <summary>The contents came: the player's once for each stay in the world, a guild's anew at each visit.</summary>
    public bool Loaded { get; set; }
    public bool Guild { get; } = guild;

    // The kinds of operations that concern this storage.
    public byte OpMove => Guild ? StorageProtocol.OpGuildMove : StorageProtocol.OpMove;
    public byte OpPut => Guild ? StorageProtocol.OpGuildPut : StorageProtocol.OpPut;
    public byte OpTake => Guild ? StorageProtocol.OpGuildTake : StorageProtocol.OpTake;
    public byte OpGoldIn => Guild ? StorageProtocol.OpGuildGoldIn : StorageProtocol.OpGoldIn;
    public byte OpGoldOut => Guild ? StorageProtocol.OpGuildGoldOut : StorageProtocol.OpGoldOut;

    public ZyrItem? Get(int slot) => slot is >= 0 and <= byte.MaxValue ? Items.GetValueOrDefault((byte)slot) : null;

    public void NotifyChanged()
    {
        Changes++;
        Changed?.Invoke();
    }

    /// <summary>Does what the server did; comes after the bag has taken the same answer.</summary>
    public void Apply(ItemAction action, Inventory inventory)
    {
        if (action is not { Success: true, Understood: true })
            return;
        if (action.Op == OpMove)
            ItemSlots.Move(Items, action.From, action.To, action.Count);
        else if (action.Op == OpPut)
            Exchange(inventory.Slots, Items);
        else if (action.Op == OpTake)
            Exchange(Items, inventory.Slots);
        else if (action.Op == OpGoldIn)
            Gold += Math.Min(action.Gold, ulong.MaxValue - Gold);
        else if (action.Op == OpGoldOut)
            Gold -= Math.Min(action.Gold, Gold);
        else
            return;
        NotifyChanged();

        void Exchange(Dictionary<byte, ZyrItem> from, Dictionary<byte, ZyrItem> to)
        {
            if (!from.ContainsKey(action.From))
                return;
            ItemSlots.Transfer(from, action.From, to, action.To);
            inventory.NotifyChanged();
        }
    }

    public Packet MovePacket(byte from, byte to, ushort count, uint npcUid) =>
        StorageProtocol.Move(OpMove, from, to, count, npcUid);

    public Packet PutPacket(byte bagSlot, byte slot, uint npcUid) =>
        StorageProtocol.Transfer(OpPut, bagSlot, slot, npcUid);

    public Packet TakePacket(byte slot, byte bagSlot, uint npcUid) =>
        StorageProtocol.Transfer(OpTake, slot, bagSlot, npcUid);

    /// <summary>What the keeper asks for an item that is put in.</summary>
    public static long DepositFee(ZyrItem? item) => Math.Max(1, FullFee(item));

    /// <summary>Guilds pay half.</summary>
    public long DepositFeeFor(ZyrItem? item) => Guild ? Math.Max(1, FullFee(item) / 2) : DepositFee(item);

    static long FullFee(ZyrItem? item) => item?.Ref is { } row ? Math.Max((ushort)1, item.Stack) * (long)row.KeepingFee : 0;
}
