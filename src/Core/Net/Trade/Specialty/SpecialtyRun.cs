using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>A purchase or sale of trade goods that takes several requests, one after the other.</summary>
public sealed class SpecialtyRun
{
    int done;

    public bool Buying { get; private init; }

    /// <summary>The transport that is sold from, 0 for a purchase.</summary>
    public uint Cos { get; private init; }

    /// <summary>The place in the shop, or in the transport.</summary>
    public byte Slot { get; private init; }

    byte Tab { get; init; }
    uint Npc { get; init; }
    int Requested { get; init; }
    int PerBatch { get; init; }

    public static SpecialtyRun Buy(byte tab, byte slot, uint npcUid, int count, int maxStack) =>
        new() { Buying = true, Tab = tab, Slot = slot, Npc = npcUid, Requested = count, PerBatch = Math.Min(maxStack, ushort.MaxValue) };

    public static SpecialtyRun Sell(uint transportUid, byte slot, uint npcUid, int count) => new() { Cos = transportUid, Slot = slot, Npc = npcUid, Requested = count };

    /// <summary>The next request; null when all is done.</summary>
    /// <param name="answered">How many the last answer was about.</param>
    /// <param name="stack">What still lies in the transport's place.</param>
    public Packet? Next(int answered, int stack)
    {
        done += Math.Max(0, answered);
        var count = (ushort)SpecialtyDeal.NextBatch(Requested, done, Buying ? PerBatch : Math.Clamp(stack, 1, ushort.MaxValue));
        if (count == 0 || !Buying && stack < 1)
            return null;
        return Buying ? SpecialtyTrade.Buy(Tab, Slot, count, Npc) : SpecialtyTrade.Sell(Cos, Slot, count, Npc);
    }
}
