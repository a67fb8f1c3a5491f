/*
 * Times whole frames of headless scenes and sets them against a peer process that draws the same.
 * Compare opens a host, lets a Make method fill the scene and return the action that moves it,
 * times that with Time, and then asks PeerTime for the other figure. Still finds the cost of
 * resting objects as a difference of two timings. When OwnShare.IsMeasured is false, Run ends by
 * passing "engine" to OwnShare.Measure; when it is true, only the two comparisons run.
 */
using System.Diagnostics;
using System.Globalization;
using System.Numerics;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Bench;

/// <summary>Whole frames of the scene engine beside the peer, which draws the same in a process of its own.</summary>
static class Engine
{
    public static void Run()
    {
        if (OwnShare.IsMeasured && !OwnShare.IsPossible())
            return;
        Compare("crates", $"{EngineScenes.Crates:N0} moving textured meshes", MakeCrates);
        Compare("crowd", $"{EngineScenes.Characters} skinned characters of {EngineScenes.Bones} bones", MakeCrowd);
        if (OwnShare.IsMeasured)
            return;
        Still();
        OwnShare.Measure("engine");
    }

    /// <summary>What is told behind each figure.</summary>
    static string Share => OwnShare.IsMeasured ? ", without the device's share" : "";

    static void Compare(string scene, string what, Func<Action<int>> make)
    {
        using var host = new EngineHost(new("bench", EngineScenes.Side, EngineScenes.Side, Headless: true));
        // The scene is built only now that the host is open. The peer starts after this timing is
        // over, so the two don't compete for the machine.
        var (ours, bytes) = Time(host, make());
        var peer = PeerTime(scene);
        Console.WriteLine(FormattableString.Invariant($"{what}{Share}: ours {ours:0.00} ms, peer {peer:0.00} ms, ratio {ours / peer:0.00}"));
        if (!OwnShare.IsMeasured)
            Console.WriteLine($"{what}: {bytes} bytes allocated a frame");
    }

    /// <summary>What ten thousand objects add to a frame in which none of them moves.</summary>
    static void Still()
    {
        const int Objects = 10_000;
        using var host = new EngineHost(new("bench", EngineScenes.Side, EngineScenes.Side, Headless: true));
        AddCamera(new(0, 0, -10));
        var (empty, _) = Time(host, static _ => { });
        var cube = Crate(out var material);
        // The camera at z -10 looks towards the origin, while the crates fill 100 rows of 100 from
        // z -20 back to -119.
        for (var i = 0; i < Objects; i++)
        {
            // Behind the camera: all that is left is to find that out.
            var crate = new SceneObject("crate") { Transform = { LocalPosition = new(i % 100, 0, -20 - i / 100) } };
            crate.Add<MeshRenderer>(shown => (shown.Mesh, shown.Material) = (cube, material));
        }
        var (full, _) = Time(host, static _ => { });
        // Noise can make the full scene come out faster than the empty one, so the difference
        // stops at zero. A thousandfold turns ms into µs.
        Console.WriteLine(FormattableString.Invariant($"{Objects:N0} unchanged objects out of view: {Math.Max(0, full - empty) * 1000:0} µs a frame"));
    }

    /// <summary>
    /// Gives the time and the allocation of a frame. The handler is attached before timing starts,
    /// so that a frame lasts until the device has finished it, and the frame number runs on through
    /// both measurements.
    /// </summary>
    internal static (double Ms, long Bytes) Time(EngineHost host, Action<int> step)
    {
        var frame = 0;
        var pixel = new byte[4];
        host.Rendered += () => GpuTarget.Read(0, 0, 1, 1, pixel); // Waits until all is drawn.
        void One()
        {
            step(++frame);
            host.Frame(0.016f);
        }
        var ms = Measure.Ms(One, 100);
        // Allocation is averaged over another 100 frames once timing has warmed the code. The
        // division drops the remainder, so fewer than 100 bytes in all are told as 0.
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++)
            One();
        return (ms, (GC.GetAllocatedBytesForCurrentThread() - before) / 100);
    }

    static Action<int> MakeCrates()
    {
        AddCamera(new(0, 25, -60));
        var cube = Crate(out var material);
        var crates = new Transform[EngineScenes.Crates];
        for (var i = 0; i < crates.Length; i++)
        {
            var crate = new SceneObject("crate");
            crate.Add<MeshRenderer>(shown => (shown.Mesh, shown.Material) = (cube, material));
            crates[i] = crate.Transform;
        }
        // The returned action holds on to the transforms, so a frame's step is setting them and
        // not searching the scene.
        return frame =>
        {
            for (var i = 0; i < crates.Length; i++)
            {
                var (at, turn) = EngineScenes.Crate(i, frame);
                crates[i].SetLocal(at, turn, Vector3.One);
            }
        };
    }

    static Action<int> MakeCrowd()
    {
        AddCamera(new(0, 0, -20));
        var body = EngineScenes.Body();
        var mesh = new Mesh("body");
        mesh.SetPositions(body.Positions);
        mesh.SetNormals(body.Normals);
        mesh.SetUvs(0, body.Uvs);
        mesh.SetSkin(body.BonePairs, body.Weights);
        mesh.SetIndices(body.Indices);
        // Only the material is wanted here; the crate's mesh is dropped.
        Crate(out var material);
        // Bone 0 has no parent and sits at the origin. Each other bone lies 0.2 above the one
        // before, the height of a cube in EngineScenes.Body, so bone 59 rests at 11.8. If the
        // spacing differed from the mesh's, the skin would tear away from its bones.
        var plan = new RigPlan([.. Enumerable.Range(0, EngineScenes.Bones).Select(static bone => new RigBone(bone - 1, new(0, bone == 0 ? 0 : 0.2f, 0), Quaternion.Identity))]);
        var characters = new Rig[EngineScenes.Characters];
        for (var i = 0; i < characters.Length; i++)
        {
            var root = new SceneObject("character") { Transform = { LocalPosition = EngineScenes.Character(i) } };
            var rig = characters[i] = root.Add<Rig>(rig => rig.Plan = plan);
            root.Add<SkinnedRenderer>(shown => (shown.Mesh, shown.Material, shown.Rig, shown.LocalBounds) = (mesh, material, rig, new(new(0, 6, 0), new(12))));
        }
        // Poses are worked out beforehand, so the timed step doesn't pay for their sines, just as
        // the peer plays recorded ones.
        var poses = new Quaternion[EngineScenes.Frames, EngineScenes.Bones];
        for (var frame = 0; frame < EngineScenes.Frames; frame++)
            for (var bone = 0; bone < EngineScenes.Bones; bone++)
                poses[frame, bone] = EngineScenes.Bend(bone, frame);
        return frame =>
        {
            // Each character runs one frame ahead of the one before: in frame 239 character 5
            // takes pose 244 % 240 = 4. Posed is called once a character's bones are all set, so
            // it never sees half a pose.
            for (var i = 0; i < characters.Length; i++)
            {
                for (var bone = 0; bone < EngineScenes.Bones; bone++)
                    characters[i].Set(bone, plan.Bones[bone].Position, poses[(frame + i) % EngineScenes.Frames, bone]);
                characters[i].Posed();
            }
        };
    }

    static Mesh Crate(out Material material)
    {
        var cube = EngineScenes.Cube(1);
        var mesh = new Mesh("crate");
        mesh.SetPositions(cube.Positions);
        mesh.SetNormals(cube.Normals);
        mesh.SetUvs(0, cube.Uvs);
        mesh.SetIndices(cube.Indices);
        material = new("Unlit");
        material.Set("_BaseMap", Texture.From("checks", 64, 64, EngineScenes.Checks(64), filter: GpuFilter.Point));
        return mesh;
    }

    static void AddCamera(Vector3 at)
    {
        // The direction -at points from the camera to the origin, so at may not be zero.
        var camera = new SceneObject("camera") { Transform = { LocalPosition = at, LocalRotation = Space.LookAlong(-at) } }.Add<Camera>();
        camera.Far = 500;
    }

    /// <summary>
    /// Starts this same program again with the words "peer" and the scene's name, which must be one
    /// that EnginePeer.Run knows, and takes the time from what it prints.
    /// </summary>
    internal static double PeerTime(string scene)
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!, ["peer", scene]) { RedirectStandardOutput = true };
        // Without a display on Linux the peer couldn't open its window, so xvfb-run lends it a
        // virtual one; -a picks a free server number.
        if (OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") is null or "")
            start = new("xvfb-run", ["-a", Environment.ProcessPath!, "peer", scene]) { RedirectStandardOutput = true };
        using var process = Process.Start(start)!;
        // The output is read to its end before waiting for the exit. The other way round, a peer
        // that fills the pipe would wait for a reader that never comes.
        var answer = process.StandardOutput.ReadToEnd();
        process.WaitForExit();
        // The last line that starts with "frame " counts, so other output may stand before it. The
        // six characters of that word and its space are cut off before parsing.
        var line = answer.Split('\n').LastOrDefault(static line => line.StartsWith("frame ")) ??
            throw new InvalidOperationException($"The peer gave no time for {scene}: {answer}");
        return double.Parse(line[6..], CultureInfo.InvariantCulture);
    }
}
