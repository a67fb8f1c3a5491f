using System.Buffers;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Engine.Drawing;

/// <summary>
/// Brings the pixels of small targets back without waiting for the device: they arrive on the main thread some
/// frames later, in the order in which they were asked for.
/// </summary>
public static class Readback
{
    /// <param name="request">The number that <see cref="Ask"/> gave.</param>
    /// <param name="pixels">Red, green, blue, alpha bytes, bottom row first; only good within the call.</param>
    public delegate void Arrived(int request, ReadOnlySpan<byte> pixels);

    static readonly Queue<(int Request, GpuReadback Pixels, int Size, Arrived Done)> Waiting = new();
    static int last;

    static Readback() => Gpu.Stopping += static () =>
    {
        while (Waiting.TryDequeue(out var one))
            one.Pixels.Dispose();
    };

    /// <summary>Asks for what is in a target now. Returns the request's own number.</summary>
    public static int Ask(RenderTarget target, Arrived done)
    {
        target.Device.Bind();
        Waiting.Enqueue((++last, new(0, 0, target.Width, target.Height), target.Width * target.Height * 4, done));
        return last;
    }

    /// <summary>Hands out what has arrived; once a frame.</summary>
    internal static void Deliver()
    {
        while (Waiting.TryPeek(out var one) && one.Pixels.IsThere)
        {
            Waiting.Dequeue();
            var pixels = ArrayPool<byte>.Shared.Rent(one.Size);
            try
            {
                one.Pixels.Read(pixels.AsSpan(0, one.Size));
                one.Done(one.Request, pixels.AsSpan(0, one.Size));
            }
            catch (Exception failure)
            {
                Log.Error("A receiver of pixels failed", failure);
            }
            finally
            {
                one.Pixels.Dispose();
                ArrayPool<byte>.Shared.Return(pixels);
            }
        }
    }
}
