using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Items whose timed effects run.</summary>
public sealed class ItemEffectIcons
{
    public const int MaxEntries = 256;

    const int ShownParam = 4;

    readonly HashSet<uint> running = [];

    public int Count => running.Count;
    public bool Has(uint id) => running.Contains(id);
    public void Clear() => running.Clear();

    public bool ReadAdded(Packet? packet, Func<uint, RefObject?>? itemOf)
    {
        if (!BerserkTime.ReadEffect(packet, out var item, out _, out _, out var time))
            return false;
        if (time > 0 && InventoryProtocol.ItemParam(itemOf?.Invoke(item), ShownParam) == 1 && running.Count < MaxEntries)
            running.Add(item);
        return true;
    }

    public bool ReadRemoved(Packet? packet)
    {
        if (!BerserkTime.ReadEffectEnd(packet, out var item, out var code))
            return false;
        if (code is ItemUseLines.SpUpCode or ItemUseLines.ExpUpCode)
            running.Remove(item);
        return true;
    }
}
