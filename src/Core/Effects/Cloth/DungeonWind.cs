/*
 * Keeps a room's wind vector, taken from its block in modes 1 and 2, and reverses it in mode 2
 * once Tick has counted past the period.
 */
using System.Numerics;
using ZyrMobile.Formats;

namespace ZyrMobile.Effects;

/// <summary>The draught in a room of a dungeon.</summary>
public sealed class DungeonWind
{
    const int Steady = 1, Turning = 2, DefaultPeriodMs = 60000;

    long elapsedMs;

    public DungeonWind(DofBlock? block)
    {
        Mode = block?.FlowMode ?? 0;
        PeriodMs = block?.FlowPeriodMs ?? DefaultPeriodMs;
        // Without a block Mode is 0, so a match here also proves that block isn't null.
        Vector = Mode is Steady or Turning ? block!.FlowVector : Vector3.UnitZ;
    }

    public int Mode { get; }
    public uint PeriodMs { get; }
    public Vector3 Vector { get; private set; }

    public void Tick(int frameMs)
    {
        if (frameMs < 1 || (Mode & Turning) == 0)
            return;
        elapsedMs += frameMs;
        if (elapsedMs <= PeriodMs)
            return;
        // Time beyond the period is dropped, not carried over.
        elapsedMs = 0;
        if (Mode == Turning)
            Vector = -Vector;
    }
}
