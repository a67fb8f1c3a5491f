using System.Diagnostics;
using System.Numerics;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Practice.Play.Scenes;

namespace ZyrMobile.Bench;

/// <summary>Frames of the game's world on the practice files, so small that filling pixels costs nothing.</summary>
static class World
{
    // Effects have all their parts only after some seconds, and the optimised code comes about as late.
    const int Warm = 20, Frames = 200, Settled = 1500, People = 200;

    public static void Run()
    {
        if (OwnShare.IsMeasured)
        {
            Village.Frames();
            return;
        }
        Measure($"{People} dressed people with weapons", static () =>
        {
            var crowd = new Crowd(People);
            var camera = new SceneObject("camera").Add<Camera>();
            camera.Transform.LocalPosition = new(0, 60, -80);
            camera.Transform.LocalRotation = Space.Turn(20, 0, 0);
            camera.Far = 3000;
            new WorldLight().Set(camera, 10);
            return () => GC.KeepAlive(crowd);
        });
        Measure("the village with grass, far hills and 18 walkers", static () =>
        {
            EngineHost.Current.DrawEvery = int.MaxValue;
            var (stage, people) = (LandScene.Village(), new Walkers(18));
            Settle(stage);
            EngineHost.Current.DrawEvery = 1;
            return people.Step;
        });
        MeasureFlight();
        // A software driver works on each corner of the letters over all heads before it leaves them out.
        OwnShare.Measure("world");
        Village.TakingUp();
        Village.Entering();
    }

    /// <summary>Crosses the land so fast that regions come and go all the time. Nothing is drawn: what counts is the work of loading.</summary>
    static void MeasureFlight()
    {
        const int frames = 1200;
        const float step = 4; // units a frame; a horse takes one
        using var host = Open();
        host.DrawEvery = int.MaxValue;
        var stage = LandScene.Village();
        Settle(stage);
        var times = new double[frames];
        for (var i = 0; i < frames; i++)
        {
            // To the eastern end of the land and back.
            var away = MathF.Abs((i + frames / 2) % frames - frames / 2f) * 2 * step;
            stage.Focus.Transform.Position = stage.Camera.Transform.Position = LandScene.Square + new Vector3(away, 60, 0);
            Thread.Sleep(4); // Workers go on while a frame would be drawn.
            var start = Stopwatch.GetTimestamp();
            stage.Step();
            host.Frame(1 / 60f);
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        Array.Sort(times);
        Console.WriteLine(FormattableString.Invariant(
            $"regions that come and go: median {times[frames / 2]:0.00} ms, 99 % {times[frames * 99 / 100]:0.00} ms, longest {times[^1]:0.0} ms a frame beside drawing"));
        stage.Dispose();
    }

    // Loads everything around the eye, the land far off last.
    public static void Settle(LandStage stage)
    {
        const int farFrames = 200;
        for (var left = farFrames; left > 0; left = stage.IsSettled ? left - 1 : farFrames)
        {
            stage.Step();
            EngineHost.Current.Frame(1 / 60f);
            Thread.Sleep(1);
        }
    }

    public static EngineHost Open()
    {
        var host = new EngineHost(new("world", EngineScenes.Side, EngineScenes.Side, Headless: true,
            DataFolder: Path.Combine(AppContext.BaseDirectory, "practice", "scenes")));
        PracticeModels.Open();
        return host;
    }

    /// <returns>A frame's median without the device's work, in milliseconds.</returns>
    public static double Measure(string what, Func<Action> build)
    {
        using var host = Open();
        var clock = Stopwatch.StartNew();
        var step = build();
        var built = clock.Elapsed.TotalMilliseconds;

        var pixel = new byte[4];
        void Wait() => GpuTarget.Read(0, 0, 1, 1, pixel); // Until all is drawn.
        host.Rendered += Wait;
        Time(host, step, new double[Warm]);
        var (whole, own) = (new double[Frames], new double[Frames]);
        Time(host, step, whole);

        host.Rendered -= Wait;
        DropTriangles();
        // Nor what is no mesh: the letters over all heads would keep a software driver busy.
        Interface.FillNoPixels();
        Time(host, step, new double[Settled]);
        // Where the device does nothing, so many frames pass before the compiler is ready.
        Bench.Measure.Warm(() =>
        {
            step();
            host.Frame(1 / 60f);
        });
        var busy = Environment.CpuUsage.TotalTime;
        var (bytes, allocating) = TimeOwn(host, step, own, Wait);
        busy = Environment.CpuUsage.TotalTime - busy;
        if (!OwnShare.IsMeasured)
            Console.WriteLine(FormattableString.Invariant(
                $"{what}: median {whole[Frames / 2]:0.00} ms, 99 % {whole[Frames * 99 / 100]:0.00} ms a frame on {Gpu.Device}"));
        Console.WriteLine(FormattableString.Invariant(
            $"{what}: without the device's work median {own[Frames / 2]:0.00} ms, 99 % {own[Frames * 99 / 100]:0.00} ms a frame, {busy.TotalMilliseconds / Frames:0.00} ms of processor time; {bytes} bytes allocated in {allocating} of {Frames} frames; built in {built:0} ms"));
        return own[Frames / 2];
    }

    /// <summary>
    /// Without triangles, and with the waiting between the frames, all is as before but for the device's work, which may be done
    /// by this computer's own cores.
    /// </summary>
    public static void DropTriangles()
    {
        var meshes = new List<Mesh>();
        DrawingObject.Collect(meshes);
        foreach (var mesh in meshes)
            mesh.SetIndices(ReadOnlySpan<ushort>.Empty);
    }

    /// <param name="step">Moves what moves, before each frame.</param>
    /// <param name="times">Gets the milliseconds of as many frames, the shortest first.</param>
    static void Time(EngineHost host, Action step, double[] times)
    {
        for (var i = 0; i < times.Length; i++)
        {
            var start = Stopwatch.GetTimestamp();
            step();
            host.Frame(1 / 60f);
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        Array.Sort(times);
    }

    /// <summary>The same until all is handed to the device: showing the picture waits for it.</summary>
    /// <returns>The bytes that were allocated, and in how many frames: a tip or a new name takes some once, a steady frame none.</returns>
    static (long Bytes, int Frames) TimeOwn(EngineHost host, Action step, double[] times, Action wait)
    {
        var handedOver = 0L;
        void Note() => handedOver = Stopwatch.GetTimestamp();
        host.Rendered += Note;
        var (bytes, allocating) = (0L, 0);
        for (var i = 0; i < times.Length; i++)
        {
            wait();
            var before = GC.GetAllocatedBytesForCurrentThread();
            var start = Stopwatch.GetTimestamp();
            step();
            host.Frame(1 / 60f);
            times[i] = Stopwatch.GetElapsedTime(start, handedOver).TotalMilliseconds;
            var taken = GC.GetAllocatedBytesForCurrentThread() - before;
            bytes += taken;
            allocating += taken > 0 ? 1 : 0;
        }
        host.Rendered -= Note;
        Array.Sort(times);
        return (bytes, allocating);
    }
}
