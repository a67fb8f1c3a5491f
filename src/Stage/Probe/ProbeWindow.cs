using System.Diagnostics;
using System.Globalization;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Stage.Game;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage;

/// <summary>Some seconds of frames, and the summary that ends them. All times are in milliseconds.</summary>
sealed class ProbeWindow(string[] parts, string[] builds)
{
    public const double WindowMs = 5000;

    const double LeastMs = 0.5;
    const int MostEffects = 15;

    static readonly double[] SlowMs = [33.4, 50, 100];

    readonly double[] partMs = new double[parts.Length], partMost = new double[parts.Length];
    readonly long[] partCounts = new long[parts.Length];
    readonly int[] slow = new int[SlowMs.Length];
    readonly ProbeFrame worst = new(parts.Length);
    readonly Dictionary<string, EffectStat> effects = new(StringComparer.Ordinal);
    int frames, mostPackets, collections, warnings, summaries;
    double all, engine, worstMs, worstEngineMs;

    public BuildStats Builds { get; } = new(builds);

    public void Add(ProbeFrame frame, double ms, double engineMs)
    {
        if (frames++ == 0)
            (collections, warnings) = (GC.CollectionCount(0), ZyrCrashReports.LowMemoryWarnings);
        all += ms;
        engine += engineMs;
        for (var i = 0; i < SlowMs.Length; i++)
            slow[i] += ms > SlowMs[i] ? 1 : 0;
        for (var part = 0; part < parts.Length; part++)
        {
            partMs[part] += frame.Ms[part];
            partCounts[part] += frame.Counts[part];
            partMost[part] = Math.Max(partMost[part], frame.Ms[part]);
        }
        mostPackets = Math.Max(mostPackets, frame.Counts[(int)ZyrFrameProbe.Part.Packets]);
        if (ms > worstMs)
        {
            (worstMs, worstEngineMs) = (ms, engineMs);
            worst.CopyFrom(frame);
        }
        if (all < WindowMs)
            return;
        foreach (var line in Summarise())
            Log.Info("[ZyrMobile] perf " + line);
        Clear();
    }

    public void AddEffect(string? path, double ms, in EffectMarks marks)
    {
        path ??= "?";
        if (!effects.TryGetValue(path, out var stat))
            effects[path] = stat = new(path[(path.LastIndexOfAny(['\\', '/']) + 1)..]);
        stat.Add(ms, marks);
    }

    public void Clear()
    {
        Array.Clear(partMs);
        Array.Clear(partMost);
        Array.Clear(partCounts);
        Array.Clear(slow);
        effects.Clear();
        Builds.Clear();
        frames = mostPackets = 0;
        all = engine = worstMs = worstEngineMs = 0;
    }

    internal List<string> Summarise()
    {
        var number = ++summaries;
        var lines = new List<string>();
        Line("1/7", $"frames: {frames} in {all / 1000:0.0} s = {frames * 1000 / all:0.0} fps; avg {all / frames:0.0} ms, worst {worstMs:0} ms; over 33 ms {slow[0]}, over 50 ms {slow[1]}, over 100 ms {slow[2]}; a frame: scripts {(all - engine) / frames:0.0} ms + engine after the scripts {engine / frames:0.0} ms; frame timing off; packets a frame {(double)partCounts[0] / frames:0.0} (max {mostPackets}); gc +{GC.CollectionCount(0) - collections}");

        var busy = Enumerable.Range(0, parts.Length).Where(part => partCounts[part] > 0).OrderByDescending(part => partMs[part]);
        Line("2/7", $"scripts (avg ms a frame, calls a frame, max ms):{Join(busy, part => $" {parts[part]} {partMs[part] / frames:0.00} ({(double)partCounts[part] / frames:0.#}, {partMost[part]:0});")}");
        Line("3/7", $"engine (avg / max a frame): no recorders");
        Line("4/7", $"scene: {DescribeCrowd()}; renderers {Count<Renderer>()} (seen {Count<Renderer>(static one => one.IsVisible)}), skinned meshes {Count<SkinnedRenderer>()} (seen {Count<SkinnedRenderer>(static one => one.IsVisible)}), animators {Count<ZyrAnimator>()}, effects {Count<ZyrEffect>()}, canvases {Count<Canvas>()}, lights {Count<Light>()}, cameras {Count<Camera>()}");

        const double megabyte = 1 << 20;
        var (width, height) = Cameras.Screen;
        var window = EngineHost.Current.Window;
        Line("5/7", $"memory: allocated {GC.GetTotalMemory(false) / megabyte:0.0} MB, reserved {Environment.WorkingSet / megabyte:0.0} MB; low-memory warnings in the window {ZyrCrashReports.LowMemoryWarnings - warnings} (all {ZyrCrashReports.LowMemoryWarnings}); screen {width}x{height} @ {window.RefreshRate} Hz, target fps {EngineHost.Current.FrameRate}, vsync {(window.FollowsDisplay ? 1 : 0)}, option quality {ZyrSettings.Quality}, render scale {Cameras.Scale:0.00}{(number == 1 ? $"; device {Device.Model}, gpu {Gpu.Device}, ram {Device.MemoryMegabytes} MB" : "")}");

        var heavy = Enumerable.Range(0, parts.Length).Where(part => worst.Ms[part] >= LeastMs);
        Line("6/7", $"worst frame {worstMs:0} ms: engine after the scripts {worstEngineMs:0} ms{Join(heavy, part => $"; {parts[part]} {worst.Ms[part]:0} ms ({worst.Counts[part]})")}{worst.DescribeSlowestPacket()}{worst.DescribeSlowestFeature()}");

        var sum = new EffectStat("");
        foreach (var effect in effects.Values)
            sum.Add(effect);
        Line("7/7", $"effects a frame: {sum.Describe(frames)}; budget level {ZyrEffect.DrawBudget.Level}, left out last frame {ZyrEffect.DrawBudget.Cut} of {ZyrEffect.DrawBudget.Offered}; files {effects.Count}, the costliest (ms a frame, playing / drawn / rebuilt a frame, sim / build / upload ms):{Join(effects.Values.OrderByDescending(static effect => effect.Ms).Take(MostEffects), effect => $" {effect.Name} {effect.Brief(frames)};")}");
        Line("models", $"{Builds.Describe()}");
        return lines;

        void Line(string name, FormattableString text) => lines.Add($"{name} #{number} {text.ToString(CultureInfo.InvariantCulture)}");
    }

    static string Join<T>(IEnumerable<T> items, Func<T, FormattableString> describe) =>
        string.Concat(items.Select(item => describe(item).ToString(CultureInfo.InvariantCulture)));

    static string DescribeCrowd()
    {
        try
        {
            return ZyrFrameProbe.Crowd?.Invoke() ?? "no world";
        }
        catch (Exception failure)
        {
            return $"crowd failed: {failure.Message}";
        }
    }

    static int Count<T>(Func<T, bool>? counts = null) where T : class
    {
        var all = new List<T>();
        Scene.Current.Collect(all);
        return counts == null ? all.Count : all.Count(counts);
    }

    /// <summary>What the effects of one file cost.</summary>
    sealed class EffectStat(string name)
    {
        long calls, drawn, built, vertices;
        double simulation, build, upload;

        public string Name { get; } = name;
        public double Ms { get; private set; }

        public void Add(double ms, in EffectMarks marks)
        {
            calls++;
            Ms += ms;
            drawn += marks.Drawn ? 1 : 0;
            built += marks.BuildStart != 0 ? 1 : 0;
            vertices += marks.Vertices;
            simulation += Span(marks.SimStart, marks.SimEnd);
            build += Span(marks.BuildStart, marks.BuildEnd);
            upload += Span(marks.BuildEnd, marks.End);
        }

        public void Add(EffectStat other)
        {
            (calls, drawn, built, vertices) = (calls + other.calls, drawn + other.drawn, built + other.built, vertices + other.vertices);
            (Ms, simulation, build, upload) = (Ms + other.Ms, simulation + other.simulation, build + other.build, upload + other.upload);
        }

        public string Describe(double frames) => string.Create(CultureInfo.InvariantCulture,
            $"{calls / frames:0.0} playing, {drawn / frames:0.0} drawn, {built / frames:0.0} rebuilt, {vertices / frames:0} vertices; {Ms / frames:0.00} ms = simulation {simulation / frames:0.00} + build {build / frames:0.00} + upload {upload / frames:0.00} + other {(Ms - simulation - build - upload) / frames:0.00}");

        public string Brief(double frames) => string.Create(CultureInfo.InvariantCulture,
            $"{Ms / frames:0.00} ({calls / frames:0.#} / {drawn / frames:0.#} / {built / frames:0.#}, {simulation / frames:0.00} / {build / frames:0.00} / {upload / frames:0.00})");

        static double Span(long from, long to) => from != 0 && from < to ? Stopwatch.GetElapsedTime(from, to).TotalMilliseconds : 0;
    }
}
