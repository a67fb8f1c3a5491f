using System.Diagnostics;
using System.Globalization;
using System.Text;
using ZyrMobile.Stage.Game;

namespace ZyrMobile.Stage;

/// <summary>
/// Tells developers where the time of a frame goes: long frames at once, all others in a summary every few seconds of the
/// world. Off, it costs one test a scope; <c>./play --probe</c> switches it on.
/// </summary>
public static partial class ZyrFrameProbe
{
    /// <summary>Times below this are left out of the lines.</summary>
    const double LeastMs = 0.5;

    static readonly int[] StuckMarksMs = [1000, 3000];
    static readonly TimeSpan WatchEvery = TimeSpan.FromMilliseconds(100);

    static readonly ProbeFrame frame = new(ProbeNames.Parts.Length);
    static readonly ProbeWindow window = new(ProbeNames.Parts, ProbeNames.Builds);

    // Read by the watcher, too.
    static volatile int current = -1, frames, packet;
    static volatile bool paused;
    static long frameStart, updatesEnd;
    static string? step;

    public static bool On { get; set; }

    /// <summary>Frames from this length on are told at once.</summary>
    public static double LongFrameMs { get; set; } = 250;

    /// <summary>The loading screen hides what happens.</summary>
    public static bool LoadingScreen { get; set; }

    /// <summary>Tells in one line how full the world is; null outside the world.</summary>
    public static Func<string?>? Crowd { get; set; }

    public static void Create()
    {
        if (!On)
            return;
        var probe = new SceneObject("ZyrFrameProbe");
        probe.Add<FrameStart>();
        probe.Add<FrameEnd>();
        new Thread(Watch) { IsBackground = true, Name = "ZyrFrameProbe" }.Start();
    }

    public static Scope Section(Part part) => On ? new(part, 0) : default;

    /// <summary>Around the handling of one packet.</summary>
    public static Scope Packet(ushort opcode) => On ? new(Part.Packets, opcode) : default;

    /// <summary>Around the frame's work of one feature.</summary>
    public static ItemScope Item(object? owner) => On && owner != null ? new(owner) : default;

    /// <param name="next">Of the way into the world; null once there.</param>
    public static void Step(string? next) => step = On ? next : null;

    /// <summary>One effect has been simulated and drawn.</summary>
    /// <param name="start">When its work began.</param>
    public static void EffectFrame(string? path, long start, in EffectMarks marks)
    {
        if (On && Crowd != null)
            window.AddEffect(path, Ms(start), marks);
    }

    internal static double Ms(long start) => Stopwatch.GetElapsedTime(start).TotalMilliseconds;

    static void BeginFrame()
    {
        var now = Stopwatch.GetTimestamp();
        if (!paused && frameStart != 0 && frameStart < updatesEnd)
        {
            var all = Stopwatch.GetElapsedTime(frameStart, now).TotalMilliseconds;
            var engine = Stopwatch.GetElapsedTime(updatesEnd, now).TotalMilliseconds;
            if (all >= LongFrameMs && ZyrCrashReports.InWorld)
                Log.Warning(DescribeLong(all, engine));
            if (Crowd != null)
                window.Add(frame, all, engine);
        }
        if (Crowd == null)
            window.Clear();
        frame.Clear();
        frame.BehindLoadingScreen = LoadingScreen;
        frameStart = now;
        frames++;
    }

    static string DescribeLong(double all, double engine)
    {
        var line = new StringBuilder(string.Create(CultureInfo.InvariantCulture, $"[ZyrMobile] long frame {all:0} ms: engine {engine:0} ms"));
        for (var part = 0; part < ProbeNames.Parts.Length; part++)
            if (frame.Counts[part] > 0)
                line.Append(CultureInfo.InvariantCulture, $"; {ProbeNames.Parts[part]} {(frame.Ms[part] >= LeastMs ? $"{frame.Ms[part]:0} ms " : "")}({frame.Counts[part]})");
        line.Append(frame.DescribeSlowestPacket());
        if (frame.BehindLoadingScreen || LoadingScreen)
            line.Append("; behind the loading screen").Append(step == null ? "" : $" (world entry after \"{step}\")");
        return line.Append(frame.DescribeSlowestFeature()).Append(CultureInfo.InvariantCulture, $"; gc {GC.CollectionCount(0)}").ToString();
    }

    /// <summary>Notes where the main thread stands still; the next crash report tells it.</summary>
    static void Watch()
    {
        var (seen, since, marks) = (-1, Stopwatch.GetTimestamp(), 0);
        while (On)
        {
            Thread.Sleep(WatchEvery);
            if (frames != seen || paused)
                (seen, since, marks) = (frames, Stopwatch.GetTimestamp(), 0);
            else if (marks < StuckMarksMs.Length && Ms(since) is var stuck && stuck >= StuckMarksMs[marks])
            {
                marks++;
                var part = current;
                Log.Warning(string.Create(CultureInfo.InvariantCulture,
                    $"[ZyrMobile] main thread stuck {stuck:0} ms in {(part >= 0 ? ProbeNames.Parts[part] : "none (the engine, not a script part)")}{(packet is not 0 and var opcode ? $" (packet 0x{opcode:X4})" : "")}, frame {frames}"));
            }
        }
    }

    public readonly struct Scope : IDisposable
    {
        readonly long start;
        readonly int part, previous;
        readonly ushort opcode;

        internal Scope(Part part, ushort opcode)
        {
            (this.part, previous, this.opcode) = ((int)part, current, opcode);
            current = (int)part;
            if (opcode != 0)
                packet = opcode;
            start = Stopwatch.GetTimestamp();
        }

        public void Dispose()
        {
            if (start == 0)
                return;
            frame.Add(part, Ms(start), opcode);
            current = previous;
            if (opcode != 0)
                packet = 0;
        }
    }

    public readonly struct ItemScope : IDisposable
    {
        readonly long start;
        readonly object? owner;

        internal ItemScope(object owner) => (this.owner, start) = (owner, Stopwatch.GetTimestamp());

        public void Dispose()
        {
            if (owner != null)
                frame.AddItem(owner, Ms(start));
        }
    }

    [UpdateOrder(update: UpdateOrderAttribute.First)]
    sealed class FrameStart : Component
    {
        protected override void Update() => BeginFrame();

        protected override void PauseChanged(bool now)
        {
            (paused, updatesEnd) = (now, 0);
            window.Clear();
        }
    }

    [UpdateOrder(late: UpdateOrderAttribute.Last)]
    sealed class FrameEnd : Component
    {
        protected override void LateUpdate() => updatesEnd = Stopwatch.GetTimestamp();
    }
}
