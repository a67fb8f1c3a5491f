using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>
/// Requests that change items: elixirs and stones are fused into equipment, tabs of the alchemy window turn items into
/// others. Each names places of the bag; a request that can't be made is null.
/// </summary>
public static partial class AlchemyProtocol
{
    public const ushort ElixirRequest = 0x7150, StoneRequest = 0x7151, DecompRequest = 0x7155, DismantleRequest = 0x7157;

    /// <summary>The first byte of most requests.</summary>
    public const byte ActionCancel = 1, ActionFuse = 2;

    /// <summary>What is fused; the first two by <see cref="ElixirRequest"/>, the others by <see cref="StoneRequest"/>.</summary>
    public const byte KindElixir = 3, KindAdvancedElixir = 8, KindMagicStone = 4, KindAttributeStone = 5;

    /// <summary>Kinds of <see cref="DecompRequest"/>.</summary>
    public const byte KindDisjoint = 1, KindManufacture = 2;

    /// <summary>Most places in a request.</summary>
    public const int MaxSlots = 5, MaxMaterials = 8;

    public static Packet? Fuse(ushort opcode, byte kind, IReadOnlyList<byte>? slots) => (opcode, kind) switch
    {
        (ElixirRequest, KindElixir or KindAdvancedElixir) or (StoneRequest, KindMagicStone or KindAttributeStone) => About(opcode, [ActionFuse, kind], slots, MaxSlots),
        _ => null,
    };

    /// <summary>Stops a running fuse; asked with its opcode.</summary>
    public static Packet? Cancel(ushort opcode) => opcode is ElixirRequest or StoneRequest ? CancelOf(opcode) : null;

    /// <summary>Takes materials apart.</summary>
    public static Packet? Disjoint(IReadOnlyList<byte>? slots) => Decomp(KindDisjoint, slots, MaxMaterials);

    /// <summary>Makes an item of a tablet and elements.</summary>
    public static Packet? Manufacture(IReadOnlyList<byte>? slots) => Decomp(KindManufacture, slots, MaxSlots);
    public static Packet? Decomp(byte kind, IReadOnlyList<byte>? slots, int max) => About(DecompRequest, [ActionFuse, kind], slots, max);
    public static Packet DecompCancel() => CancelOf(DecompRequest);

    /// <summary>Takes equipment apart.</summary>
    public static Packet? Dismantle(IReadOnlyList<byte>? slots) => About(DismantleRequest, [], slots, MaxMaterials);

    /// <summary>Only things in the bag can be changed, not what is worn.</summary>
    public static bool SlotsOk(IReadOnlyList<byte>? slots, int max) =>
        slots is { Count: > 0 } && slots.Count <= max && slots.All(static slot => slot >= InventoryProtocol.FirstBagSlot);

    static Packet? About(ushort opcode, ReadOnlySpan<byte> head, IReadOnlyList<byte>? slots, int max)
    {
        if (!SlotsOk(slots, max))
            return null;
        var packet = new Packet(opcode);
        packet.WriteUInt8Array([.. head, (byte)slots!.Count, .. slots]);
        return packet;
    }

    static Packet CancelOf(ushort opcode)
    {
        var packet = new Packet(opcode);
        packet.WriteUInt8(ActionCancel);
        return packet;
    }
}
