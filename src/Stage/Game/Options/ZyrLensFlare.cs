using System.Runtime.InteropServices;
using ZyrMobile.Effects;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;
using Flare = ZyrMobile.Data.OptionSet.LensFlare;

namespace ZyrMobile.Stage.Game.Options;

/// <summary>
/// The sun's lens flare. As long as the sun may be in sight, points on it are compared with the scene's depth; the answers
/// come some frames later.
/// </summary>
public sealed class ZyrLensFlare
{
    public const int Probes = Flare.Probes, PictureCount = 8;
    public const float ReadbackTimeout = 1;

    const int PassFlareAdd = 2, PassFlareOver = 3, Corners = 4;

    static readonly PropertyName FlareTexture = "_ZyrFlareTex";

    readonly Vector3[] probeWorld = new Vector3[Probes];
    readonly List<(Material Material, int Pass)> groups = [];
    int[] pieces = [];
    Vector3[] points = [];
    uint[] colors = [];
    Mesh? mesh;
    bool hasTried;

    bool evaluating;
    double runStartedAt;
    bool isMeasured;
    float measured, shown, axisX, axisY;
    // The question that is under way; older ones are no longer listened to.
    int request;
    double askedAt;

    public bool WantsProbe { get; private set; }
    public bool WantsDraw { get; private set; }

    /// <summary>Points in the view; the last number is 0 outside of it.</summary>
    internal Vector4[] ProbeData { get; } = new Vector4[Probes];

    /// <summary>Decides once a frame what shows of the flare.</summary>
    /// <param name="gpuProbes">The scene's depth can be asked.</param>
    public void Update(Camera? camera, ZyrEnvironment? environment, bool on, float frameSeconds, float hudScale, bool gpuProbes)
    {
        (WantsProbe, WantsDraw) = (false, false);
        if (!on || !camera.Lives() || !environment.Lives() || !FindSun(camera, environment, out var sun))
        {
            StopEvaluating();
            return;
        }
        if (!evaluating)
            (evaluating, isMeasured, request, runStartedAt, shown) = (true, false, 0, Clock.Real, 0);
        if (request != 0 && Clock.Real - askedAt > ReadbackTimeout)
            request = 0;

        float width = camera.PixelWidth, height = camera.PixelHeight, scale = Flare.PcPixelScale(width, height, hudScale);
        PlaceProbes(camera, environment, Flare.ProbeStep(width / scale));
        WantsProbe = gpuProbes && request == 0;
        if (!isMeasured)
            measured = gpuProbes && Clock.Real - runStartedAt <= ReadbackTimeout ? 0 : AskColliders(camera);
        shown = Flare.EaseVisibility(shown, measured, frameSeconds);
        if (shown <= Flare.MinVisibility || !Prepare())
            return;
        Flare.StepAxis(ref axisX, ref axisY, sun.X, sun.Y, width / 2, height / 2);
        LayOut(sun, new(width, height), scale);
        WantsDraw = true;
    }

    public void StopEvaluating() => (evaluating, request) = (false, 0);

    public void Release()
    {
        StopEvaluating();
        mesh?.Destroy();
        groups.ForEach(static group => group.Material.Destroy());
        groups.Clear();
        (mesh, hasTried, WantsProbe, WantsDraw) = (null, false, false, false);
    }

    internal void ProbeRequested(int number) => (request, askedAt) = (number, Clock.Real);

    internal void Answer(int answered, ReadOnlySpan<byte> pixels)
    {
        if (answered != request)
            return;
        request = 0;
        measured = Flare.Visibility(Clear(pixels, 0), Clear(pixels, 1), Clear(pixels, 2), Clear(pixels, 3), Clear(pixels, 4));
        isMeasured = true;

        static bool Clear(ReadOnlySpan<byte> pixels, int probe) => pixels[probe * 4] >= 128;
    }

    internal void Render(CameraPicture picture) => picture.Draw(mesh!, CollectionsMarshal.AsSpan(groups), Matrix4x4.Identity);

    /// <summary>The sun's pixel, from the top left; false while nobody could see it.</summary>
    static bool FindSun(Camera camera, ZyrEnvironment environment, out Vector2 pixel)
    {
        pixel = default;
        if (environment.Dungeon != null || !environment.ClearWeather || FixedSky.On || !Flare.SunHighEnough(environment.TimeOfDay))
            return false;
        var seen = camera.ToViewport(Sun(camera, environment));
        if (seen.Z < camera.Near || !Flare.OnScreen(seen.X * 2 - 1, seen.Y * 2 - 1))
            return false;
        pixel = new(seen.X * camera.PixelWidth, (1 - seen.Y) * camera.PixelHeight);
        return true;
    }

    static Vector3 Sun(Camera camera, ZyrEnvironment environment)
    {
        Flare.SunDirection(environment.TimeOfDay, out var x, out var y, out var z);
        return camera.Transform.Position + new Vector3(x, y, z) * environment.ViewDistance;
    }

    void PlaceProbes(Camera camera, ZyrEnvironment environment, float step)
    {
        var sun = Sun(camera, environment);
        for (var i = 0; i < Probes; i++)
        {
            Flare.ProbeOffset(i, step, out var x, out var z);
            probeWorld[i] = sun + new Vector3(x, 0, z);
            var seen = camera.ToViewport(probeWorld[i]);
            ProbeData[i] = new(seen, seen is { X: >= 0 and <= 1, Y: >= 0 and <= 1, Z: > 0 } ? 1 : 0);
        }
    }

    float AskColliders(Camera camera)
    {
        return Flare.Visibility(IsClear(0), IsClear(1), IsClear(2), IsClear(3), IsClear(4));

        bool IsClear(int probe)
        {
            var (eye, way) = (camera.Transform.Position, probeWorld[probe] - camera.Transform.Position);
            return ProbeData[probe].W > 0 && !Physics.Cast(new(eye, Space.Direction(way)), way.Length(), uint.MaxValue, out _);
        }
    }

    /// <summary>Gathers the pieces by picture, so that each picture is drawn once. Tried once.</summary>
    bool Prepare()
    {
        if (hasTried)
            return mesh != null;
        hasTried = true;
        if (ZyrOptionPasses.Shader is not { } shader)
            return false;
        var (drawn, parts) = (new List<int>(), new List<MeshPart>());
        for (var picture = 1; picture <= PictureCount; picture++)
        {
            if (ZyrTextureCache.Get($@"sun\lens{picture}.ddj", "Map") is not { } found)
                continue;
            var first = drawn.Count;
            drawn.AddRange(Enumerable.Range(0, Flare.Count).Where(i => Flare.Size(i) > 0 && Flare.Picture(i) == picture));
            if (drawn.Count == first)
                continue;
            var material = new Material(shader, $"lens{picture}");
            material.Set(FlareTexture, found.Texture);
            groups.Add((material, Flare.BlendsOver(drawn[first]) ? PassFlareOver : PassFlareAdd));
            parts.Add(new(first * 6, (drawn.Count - first) * 6));
        }
        if (drawn.Count == 0)
        {
            Log.Warning(@"[ZyrMobile] sun\lens*.ddj missing: the lens flare stays off");
            return false;
        }
        pieces = [.. drawn];
        (points, colors) = (new Vector3[pieces.Length * Corners], new uint[pieces.Length * Corners]);
        var uvs = new Vector2[points.Length];
        for (var i = 0; i < uvs.Length; i++)
            Flare.CornerUv(i % Corners, out uvs[i].X, out uvs[i].Y);
        int[] indices = [.. Enumerable.Range(0, pieces.Length).SelectMany(static piece => new[] { 0, 1, 2, 0, 2, 3 }, static (piece, corner) => piece * Corners + corner)];
        mesh = new("lens flare");
        mesh.SetPositions(points);
        mesh.SetUvs(0, uvs);
        mesh.SetIndices(indices, CollectionsMarshal.AsSpan(parts));
        return true;
    }

    void LayOut(Vector2 sun, Vector2 size, float scale)
    {
        for (var i = 0; i < points.Length; i++)
        {
            var piece = pieces[i / Corners];
            Flare.Corner(i % Corners, out var x, out var y);
            var pixel = sun + new Vector2(axisX, axisY) * Flare.Offset(piece) + new Vector2(x, y) * Flare.HalfSize(piece) * scale;
            points[i] = new(pixel.X / size.X * 2 - 1, 1 - pixel.Y / size.Y * 2, 0);
            colors[i] = 0xFFFFFF | (uint)Flare.AlphaByte(piece, shown) << 24;
        }
        mesh!.SetPositions(points);
        mesh.SetColors(colors);
    }
}
