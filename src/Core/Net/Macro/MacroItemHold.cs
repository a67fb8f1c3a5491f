using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Which items must not be used again yet, also after the server refused one.</summary>
public sealed class MacroItemHold
{
    public const int MaxKeys = 64;

    /// <summary>Seconds that the server's clock may be behind.</summary>
    public const float Margin = 0.15f;
    public const float RefusedWait = 1;

    /// <summary>An answer that comes later belongs to something else.</summary>
    public const float AnswerWait = 2;

    readonly MacroTimes<ReuseKey> holds = new(MaxKeys);
    ReuseKey used;
    float usedAt;

    /// <param name="leftSeconds">What the item's delay still has.</param>
    public bool Holding(ReuseKey key, float leftSeconds, float now)
    {
        if (key.IsNone)
            return leftSeconds > 0;
        if (leftSeconds > 0)
            Hold(key, now + leftSeconds + Margin);
        return leftSeconds > 0 || holds.Ahead(key, now);
    }

    public void Sent(ReuseKey key, float now) => (used, usedAt) = (key, now);

    public void Refused(float now)
    {
        if (used.IsNone || now - usedAt > AnswerWait)
            return;
        Hold(used, now + RefusedWait);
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
        used = ReuseKey.None;
    }
}
