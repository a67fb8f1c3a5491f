using System.Runtime;

namespace ZyrMobile.Data;

/// <summary>
/// Nearly all that a load makes stays: collecting meanwhile would only move it from one place to the next. There is one at a
/// time, and it ends by itself when more memory is wanted.
/// </summary>
public sealed class HeldCollections : IDisposable
{
    bool isHeld;

    /// <param name="bytes">What the load makes, generously.</param>
    public HeldCollections(long bytes)
    {
        try
        {
            isHeld = GC.TryStartNoGCRegion(bytes, disallowFullBlockingGC: true);
        }
        catch (Exception refused) when (refused is InvalidOperationException or ArgumentOutOfRangeException)
        {
            // Another load holds them, or this process may not have so much memory at once.
        }
    }

    public void Dispose()
    {
        var ends = isHeld && GCSettings.LatencyMode == GCLatencyMode.NoGCRegion;
        isHeld = false;
        try
        {
            if (ends)
                GC.EndNoGCRegion();
        }
        catch (InvalidOperationException)
        {
            // It ended by itself just now.
        }
    }
}
