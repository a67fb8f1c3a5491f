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
    const int Warm = 20, Frames = 60, People = 200;

    public static void Run()
    {
        Measure($"{People} dressed people with weapons", static () =>
        {
            var crowd = new Crowd(People);
            var camera = new SceneObject("camera").Add<Camera>();
            camera.Transform.LocalPosition = new(0, 60, -80);
            camera.Transform.LocalRotation = Space.Turn(20, 0, 0);
            camera.Far = 3000;
            new WorldLight().Set(camera, 10);
            return crowd;
        });
    }

    static void Measure(string what, Func<object> build)
    {
        using var host = new EngineHost(new("world", EngineScenes.Side, EngineScenes.Side, Headless: true,
            DataFolder: Path.Combine(AppContext.BaseDirectory, "practice", "scenes")));
        PracticeModels.Open();
        var clock = Stopwatch.StartNew();
        var kept = build();
        var built = clock.Elapsed.TotalMilliseconds;

        var pixel = new byte[4];
        host.Rendered += () => GpuTarget.Read(0, 0, 1, 1, pixel); // Waits until all is drawn.
        Time(host, new double[Warm]);
        var (whole, own) = (new double[Frames], new double[Frames]);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Time(host, whole);
        var bytes = (GC.GetAllocatedBytesForCurrentThread() - before) / Frames;

        // Without triangles all is as before but for the device's work, which may be done by this computer's own cores.
        var meshes = new List<Mesh>();
        DrawingObject.Collect(meshes);
        foreach (var mesh in meshes)
            mesh.SetIndices(ReadOnlySpan<ushort>.Empty);
        Time(host, own);
        GC.KeepAlive(kept);
        Console.WriteLine(FormattableString.Invariant(
            $"{what}: median {whole[Frames / 2]:0.00} ms, 99 % {whole[Frames * 99 / 100]:0.00} ms a frame on {Gpu.Device}"));
        Console.WriteLine(FormattableString.Invariant(
            $"{what}: without the device's work median {own[Frames / 2]:0.00} ms, 99 % {own[Frames * 99 / 100]:0.00} ms a frame; {bytes} bytes allocated a frame; built in {built:0} ms"));
    }

    /// <param name="times">Gets the milliseconds of as many frames, the shortest first.</param>
    static void Time(EngineHost host, double[] times)
    {
        for (var i = 0; i < times.Length; i++)
        {
            var start = Stopwatch.GetTimestamp();
            host.Frame(1 / 60f);
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        Array.Sort(times);
    }
}
