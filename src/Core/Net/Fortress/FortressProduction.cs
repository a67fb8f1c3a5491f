using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What the smith or the trainer of a fortress is making.</summary>
/// <param name="Item">0 for nothing.</param>
/// <param name="Total">Seconds that all of it takes.</param>
/// <param name="EndsAt">When it is done, on the clock that was handed in.</param>
public readonly record struct FortressProduction(uint Item, ushort Count, double Total, double EndsAt)
{
    /// <summary>How many things can be asked for at a time.</summary>
    public const int MostAtOnce = 20;

    /// <summary>How much of its time something takes while the guild has somebody who looks after it.</summary>
    const double Faster = 0.85;

    public bool IsThere => Item != 0 && Count > 0;

    /// <param name="forge">How long one takes; null when that isn't known.</param>
    /// <param name="secondsLeft">As the server told; it is right, whatever the tables say.</param>
    public static FortressProduction Of(uint item, ushort count, FortressForgeRow? forge, bool isLookedAfter, ulong secondsLeft, double now)
    {
        var total = Math.Floor((forge?.Minutes ?? 0) * 60.0 * count * (isLookedAfter ? Faster : 1));
        return new(item, count, Math.Max(total, secondsLeft), now + secondsLeft);
    }

    /// <summary>Whole seconds: what shows as 0 is done.</summary>
    public ulong SecondsLeft(double now) => (ulong)Math.Ceiling(Math.Max(0, EndsAt - now));
    public bool IsDone(double now) => IsThere && SecondsLeft(now) == 0;

    /// <summary>0 to 1.</summary>
    public float Progress(double now) => !IsThere ? 0 : Total > 0 ? (float)(1 - SecondsLeft(now) / Total) : 1;

    public FortressProduction Take(ushort count) => count >= Count ? default : this with { Count = (ushort)(Count - count) };
}
