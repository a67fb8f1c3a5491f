using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Which items must not be used again yet, also after the server refused one.</summary>
public sealed class MacroItemHold
{
    public const int MaxKeys = 64;

    /// <summary>Seconds that the server's clock may be behind.</summary>
    public const float Margin = 0.15f;
    public const float RefusedWait = ItemUseRules.RefusedWait, AnswerWait = ItemUseRules.AnswerWait;

    // Refusals of an item that was used too early.
    const ushort NotYet = 0x18BF, StillCooling = 0x185B;

    readonly MacroTimes<ReuseKey> holds = new(MaxKeys);

    /// <summary>How long each has waited for its last refusal.</summary>
    readonly MacroTimes<ReuseKey> waits = new(MaxKeys);
    ReuseKey used;
    float usedAt;

    /// <summary>A refusal is about this very item, not about all that cool down with it. What has no delay is never held back.</summary>
    public static ReuseKey KeyOf(RefObject? item) => ItemReuseDelays.KeyOf(item).IsNone ? ReuseKey.None : new(ReuseStore.RefItem, item!.Id);

    /// <param name="leftSeconds">What the item's delay still has.</param>
    public bool Holding(ReuseKey key, float leftSeconds, float now)
    {
        if (key.IsNone)
            return leftSeconds > 0;
        if (leftSeconds > 0)
            Hold(key, now + leftSeconds + Margin);
        return leftSeconds > 0 || holds.Ahead(key, now);
    }

    public void Sent(ReuseKey key, float now)
    {
        // The last one has got no answer.
        if (!used.IsNone)
            Hold(used, now + LongerWait(used));
        (used, usedAt) = (key, now);
    }

    /// <param name="packet">The server's answer to the use of an item.</param>
    public void OnAnswer(Packet packet, Inventory? bag, float now)
    {
        if (packet.RemainingRead() < 3)
            return;
        var answer = InventoryProtocol.ReadUse(packet);
        if (answer.Success)
        {
            // After a gap in the line, the first answer is to an earlier request than the last one.
            Free(KeyOf(bag?.Get(answer.Slot)?.Ref));
            Accepted();
        }
        else
            Refused(now, isCooling: answer.ErrorCode is NotYet or StillCooling);
    }

    public void Accepted()
    {
        Free(used);
        used = ReuseKey.None;
    }

    /// <param name="isCooling">It was only too early.</param>
    public void Refused(float now, bool isCooling = true)
    {
        if (used.IsNone || now - usedAt > AnswerWait)
            return;
        Hold(used, now + (isCooling ? RefusedWait : LongerWait(used)));
        used = ReuseKey.None;
    }

    public void Hold(ReuseKey key, float until)
    {
        if (!holds.TryGet(key, out var held) || held < until)
            holds.Set(key, until);
    }

    public void Clear()
    {
        holds.Clear();
        waits.Clear();
        used = ReuseKey.None;
    }

    void Free(ReuseKey key)
    {
        holds.Remove(key);
        waits.Remove(key);
    }

    float LongerWait(ReuseKey key)
    {
        var wait = waits.TryGet(key, out var last) ? Math.Min(2 * last, ItemUseRules.LongestWait) : RefusedWait;
        waits.Set(key, wait);
        return wait;
    }
}
