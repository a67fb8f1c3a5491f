using KestravaSecurityApi;

namespace ZyrMobile.Data;

static partial class ModelChange
{
    /// <summary>Kinds of the skill parameter that changes a model.</summary>
    public const int MschMonsterItem = 1, MschDuplicate = 2, MschIllusion = 3;
    public const int MaxDressSlot = 12;

    const int MaxPieces = 254;

    public static readonly int MschCode = SkillParams.Code("msch");

    /// <summary>Into what a skill changes its target; false when it doesn't.</summary>
    public static bool Msch(IReadOnlyList<int>? ps, out int kind, out int level)
    {
        (kind, level) = (0, 0);
        // The first value is never a name.
        for (var i = (ps?.Count ?? 0) - 1; i > 0; i--)
            if (ps![i] == MschCode)
            {
                kind = i + 1 < ps.Count ? ps[i + 1] : 0;
                level = i + 2 < ps.Count ? ps[i + 2] : 0;
                return true;
            }
        return false;
    }

    public static bool IsPlayerModel(RefObject? o) => o is { Type: { Bionic: true, T1: 1, T2: 1 } };

    /// <summary>The part of a spawned player that tells into what he is changed; null when he isn't.</summary>
    /// <exception cref="EndOfStreamException">The packet ends within it.</exception>
    public static Target? ReadSpawn(Packet p, Func<uint, RefObject?> lookup)
    {
        ArgumentNullException.ThrowIfNull(p);
        if (p.ReadUInt8() == 0)
            return null;
        var id = p.ReadUInt32();
        if (!IsPlayerModel(lookup(id)))
            return new(id, 0, []);
        if (p.RemainingRead() < 2)
            throw new EndOfStreamException($"model change: {p.RemainingRead()} bytes");
        var scale = p.ReadUInt8();
        var count = p.ReadUInt8();
        if (p.RemainingRead() < count * 4)
            throw new EndOfStreamException($"model change: {count} items, {p.RemainingRead()} bytes");
        return new(id, scale, p.ReadUInt32Array(count));
    }

    /// <summary>One item a slot, the last of each.</summary>
    /// <param name="slotOf">Below 0 for none.</param>
    public static List<uint> Pieces(IEnumerable<uint>? items, Func<uint, RefObject?> lookup, Func<RefObject, int> slotOf)
    {
        var pieces = new List<(int Slot, uint Id)>();
        foreach (var id in items ?? [])
            if (lookup(id) is { Type.IsEquipment: true } item && slotOf(item) is >= 0 and var slot)
            {
                pieces.RemoveAll(piece => piece.Slot == slot);
                pieces.Add((slot, id));
            }
        return pieces.ConvertAll(static piece => piece.Id);
    }

    /// <summary>A dress laid over worn items; each of its pieces takes the place of what was there.</summary>
    public static List<uint> DressOver(IEnumerable<uint>? worn, IEnumerable<uint>? dress, bool player, Func<uint, RefObject?> lookup, Func<RefObject, int> slotOf)
    {
        List<uint> all = [.. worn ?? []];
        foreach (var id in dress ?? [])
        {
            if (all.Count > MaxPieces)
                break;
            if (SlotOf(id) is >= 0 and var slot)
                all.RemoveAll(other => SlotOf(other) == slot);
            all.Add(id);
        }
        return all;

        int SlotOf(uint id) => player && lookup(id) is { Type.IsEquipment: true } item && slotOf(item) is >= 0 and <= MaxDressSlot and var slot ? slot : -1;
    }

    public static float ModelScale(RefObject? o) => o is { ScalePercent: > 0 } ? o.ScalePercent / 100f : 1;

    /// <summary>What somebody is changed into.</summary>
    /// <param name="Scale">Shape of a player's body.</param>
    public sealed record Target(uint RefObjId, byte Scale, IReadOnlyList<uint> Items);
}
