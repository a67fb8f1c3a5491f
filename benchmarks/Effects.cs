/*
 * Measures three loads apart: the simulation of effects, the cloth of capes, and a scene's
 * per-frame work for fires before and behind the camera. Each part builds its load, brings effects
 * to a steady state where it has them, and passes a step to Report, which prints time and
 * allocation. The first two need no host. The third opens one on a temporary folder and turns
 * ClientFiles to that folder while it runs.
 */
using System.Numerics;
using ZyrMobile.Effects;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Art;
using ZyrMobile.Stage;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Bench;

/// <summary>A crowded square: steps of many effects and capes.</summary>
static class Effects
{
    const int Fires = 200, Elements = 50, Capes = 50;

    public static void Run()
    {
        RunEffects();
        RunCapes();
        RunScreen();
    }

    static void RunEffects()
    {
        // The second node hangs on the first through Parent = 0. Its life is 49 ticks and its
        // births are spaced by one tick, which is meant to hold about 50 elements alive at a time.
        var file = new EffFile
        {
            Nodes =
            {
                new() { LifeMs = 1000 },
                new()
                {
                    Parent = 0, LifeMs = (Elements - 1) * EffectClock.TickMs, Births = new(0, EffectClock.TickMs, 0, 1),
                    Place = new(EffForm.Ball, default, new(1, 1, 1)), Start = new(new(0, 1, 0), 20, 5, 9),
                    Drift = new(new(0, 4, 0), 0.2f, 0.1f, new(1, 0, 1), 1), Turn = new(default, new(0, 0, 180), default, new(0, 0, 90)),
                    Size = new(0.2f, [new(0, new(1, 1, 1)), new(1, new(4, 4, 4))]),
                    Color = new(0.2f, [new(0, 0x00FFC080), new(0.2f, 0xFFFFC080), new(1, 0x00C03010)]),
                },
            },
        };
        var effect = CompiledEffect.Compile(file);
        var running = Enumerable.Range(1, Fires).Select(seed => new EffectSimulation(effect, true, seed)).ToArray();
        // 200 ticks are four times the 49 that an element lives, so births and deaths balance
        // before timing starts.
        foreach (var fire in running)
            for (var tick = 0; tick < Elements * 4; tick++)
                fire.Advance(1);

        // The cost is shared among 200 × 50 = 10,000 elements, so a step of 1 ms is told as 100 ns
        // an element.
        Report($"a step of {Fires} effects of {running[0].Instances.Length} elements", Fires * Elements, "an element", () =>
        {
            foreach (var fire in running)
                fire.Advance(1);
        });
    }

    static void RunCapes()
    {
        // The art is written into a dictionary, so the cape's model and its first mesh are read
        // back from memory without touching the disk.
        var files = new Dictionary<string, byte[]>();
        Weapons.Write(new((path, bytes) => files[path] = bytes));
        var mesh = Bms.Parse(files[Bsr.Parse(files[Names.Models.Cape]).Meshes[0].Path]);
        var template = ClothTemplate.From(mesh)!;
        // The capes share one template, while each state moves on its own.
        var capes = Enumerable.Range(0, Capes).Select(_ => new ClothState(template)).ToArray();
        Report($"a step of {Capes} capes of {mesh.VertexCount} vertices", Capes, "a cape", () =>
        {
            foreach (var cape in capes)
                cape.Advance(ClothState.StepMs, Vector3.UnitZ, 2);
        });
    }

    /// <summary>Camp fires before a moving camera, beside handing as many vertices to the device in one piece.</summary>
    static void RunScreen()
    {
        var root = Directory.CreateTempSubdirectory("effects");
        // The block ends before the folder is deleted below, so the host is disposed while its
        // data folder still exists.
        using (var host = new EngineHost(new("effects", 64, 64, Headless: true, DataFolder: root.FullName)) { DrawEvery = int.MaxValue })
        {
            EffectArt.Write(new(root.FullName));
            ClientFiles.Root = root.FullName;
            var camera = new SceneObject("camera").Add<Camera>();
            // Twenty fires to a row and ten rows, 15 apart: x runs from -150 to 135 and z from 200
            // to 335, in front of the unturned camera.
            for (var i = 0; i < Fires; i++)
                ZyrEffect.Play(Names.Effects.Fire, null, new(i % 20 * 15 - 150, 0, i / 20 * 15 + 200), 1, true, false);
            // Five seconds of frames let the fires fill up before their vertices are counted;
            // counted earlier, the peer's buffer would come out too small.
            for (var i = 0; i < 300; i++)
                host.Frame(1f / 60);
            var fires = new List<ShapeRenderer>();
            Scene.Current.Collect(fires);
            // Nine floats a vertex: three for position, four for colour and two for the picture,
            // as the streams below divide them.
            var vertices = new float[fires.Sum(static fire => fire.Vertices.Length) * 9];
            var whole = new Mesh();
            Measure.Compare($"a frame's work for {Fires} fires in view, beside sending their {vertices.Length / 9} vertices", Step,
                () => whole.SetVertices(vertices, (MeshStream.Position, 3), (MeshStream.Color, 4), (MeshStream.Uv0, 2)));
            Report("the same", Fires, "a fire", Step);
            camera.Transform.LocalRotation = Space.Turn(0, 180, 0);
            Report("the same behind the camera", Fires, "a fire", Step);

            void Step()
            {
                // The camera swings between x 0 and 1 from frame to frame, so nothing worked out
                // for a resting camera can serve twice.
                camera.Transform.LocalPosition = new(Clock.Frame % 2, 20, 0);
                Clock.NextFrame(1f / 60);
                Scene.Current.LateUpdate();
            }
        }
        ClientFiles.Reload();
        root.Delete(recursive: true);
    }

    static void Report(string what, int count, string each, Action step)
    {
        // Timing comes first, so what the first calls set up isn't counted as allocation of the
        // single step that follows. The counter sees this thread only.
        var time = Measure.Ms(step);
        var before = GC.GetAllocatedBytesForCurrentThread();
        step();
        var allocated = GC.GetAllocatedBytesForCurrentThread() - before;
        Console.WriteLine(FormattableString.Invariant($"{what}: {time:0.###} ms, {time * 1e6 / count:0} ns {each}, {allocated} bytes allocated"));
    }
}
