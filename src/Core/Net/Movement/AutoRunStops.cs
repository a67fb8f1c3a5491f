namespace ZyrMobile.Net;

/// <summary>Notices what ends a run by itself: an action that begins, or one that was asked for.</summary>
public sealed class AutoRunStops
{
    const float Noise = 0.001f;

    float lastCooldown;
    bool acted;

    /// <summary>Once a frame.</summary>
    /// <param name="cooldownMs">Of the move gate: it rises when an action goes out.</param>
    public bool Frame(float cooldownMs, byte actionState)
    {
        cooldownMs = float.IsNaN(cooldownMs) ? 0 : cooldownMs;
        var stops = actionState != 0 && !acted || cooldownMs > lastCooldown + Noise;
        (lastCooldown, acted) = (cooldownMs, actionState != 0);
        return stops;
    }
}
