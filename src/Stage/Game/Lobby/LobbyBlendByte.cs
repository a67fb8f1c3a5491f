/*
 * Moves a byte in a straight line from its present value to a target, as Set starts it and Advance
 * carries it on.
 */
namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>A byte that moves evenly to another one.</summary>
public sealed class LobbyBlendByte
{
    byte from, to;
    float seconds, time;

    public byte Value { get; private set; }

    public void Set(byte target, float seconds)
    {
        (from, to, time) = (Value, target, 0);
        this.seconds = float.IsFinite(seconds) ? Math.Max(seconds, 0) : 0;
        if (this.seconds == 0)
            Value = target;
    }

    /// <summary>Is at a value, and stays there.</summary>
    public void Reset(byte value) => (Value, from, to, seconds, time) = (value, value, value, 0, 0);

    public void Advance(float dt)
    {
        if (time >= seconds)
            return;
        // Stopping at seconds makes the last share exactly 1, so Value ends on the target. From 0
        // to 200 in 2 seconds, Advance(0.5f) gives 50.
        time = Math.Min(time + Math.Max(dt, 0), seconds);
        var share = time / seconds;
        Value = (byte)Math.Clamp(share * to + (1 - share) * from, 0, byte.MaxValue);
    }
}
