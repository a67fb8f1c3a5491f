using System.Numerics;
using ZyrMobile.Effects;
using ZyrMobile.Formats;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Art;

namespace ZyrMobile.Bench;

/// <summary>A crowded square: steps of many effects and capes.</summary>
static class Effects
{
    const int Fires = 200, Elements = 50, Capes = 50;

    public static void Run()
    {
        RunEffects();
        RunCapes();
    }

    static void RunEffects()
    {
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
        foreach (var fire in running)
            for (var tick = 0; tick < Elements * 4; tick++)
                fire.Advance(1);

        Report($"a step of {Fires} effects of {running[0].Instances.Length} elements", Fires * Elements, "an element", () =>
        {
            foreach (var fire in running)
                fire.Advance(1);
        });
    }

    static void RunCapes()
    {
        var files = new Dictionary<string, byte[]>();
        Weapons.Write(new((path, bytes) => files[path] = bytes));
        var mesh = Bms.Parse(files[Bsr.Parse(files[Names.Models.Cape]).Meshes[0].Path]);
        var template = ClothTemplate.From(mesh)!;
        var capes = Enumerable.Range(0, Capes).Select(_ => new ClothState(template)).ToArray();
        Report($"a step of {Capes} capes of {mesh.VertexCount} vertices", Capes, "a cape", () =>
        {
            foreach (var cape in capes)
                cape.Advance(ClothState.StepMs, Vector3.UnitZ, 2);
        });
    }

    static void Report(string what, int count, string each, Action step)
    {
        var time = Measure.Ms(step);
        var before = GC.GetAllocatedBytesForCurrentThread();
        step();
        var allocated = GC.GetAllocatedBytesForCurrentThread() - before;
        Console.WriteLine(FormattableString.Invariant($"{what}: {time:0.###} ms, {time * 1e6 / count:0} ns {each}, {allocated} bytes allocated"));
    }
}
