/*
 * Builds the sky from meshes once and then keeps it around the camera. BuildSky makes dome,
 * clouds, sun, moon and horizon band below one scene object, and notes meshes and materials in
 * skyParts for DestroySky. Apply calls UpdateSky with the state from Smoothed; it moves the sky,
 * sets the colours of the materials and places sun and moon. The dome's colours lie in its
 * corners, and PaintDome computes them again only when IsChangeSeen finds a visible difference
 * from what was painted last.
 */
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.World;

/// <summary>The sky goes with the camera: a painted dome, clouds, sun, moon, and a band that hides the end of the land.</summary>
partial class ZyrEnvironment
{
    public const string SkyShader = "ZyrMobile/Sky";
    public const float DomeRadius = 1200;

    // Measures of the sky are told for a larger one.
    const float SkyScale = DomeRadius / SkyBodies.Radius;
    /// <summary>
    /// In units of the larger sky. SkyScale is 1200 / 20000 = 0.06, so the clouds' height of 20000
    /// becomes 1200 here.
    /// </summary>
    const float GradientHeight = 5000, GlowReach = 80000;
    const float CloudHeight = 20000, CloudHalfSize = 4_000_000, CloudRepeats = 32, CloudFogStart = 90000, CloudFogEnd = 200000;
    /// <summary>
    /// The clouds' picture moves by its own size once in 500 seconds.
    /// </summary>
    const double CloudScrollMs = 500_000;
    const float BandTop = 2207;
    const int Segments = 32, Rings = 16, CloudCells = 4, BandSplits = 4;
    /// <summary>
    /// Drawn in this order: sun and moon, the clouds over them, and the band over all.
    /// </summary>
    const int BodyQueue = 1001, CloudQueue = 1002, BandQueue = 1003;

    // Changes of colour that nobody sees aren't painted.
    const float SeenColor = 1 / 255f, SeenShare = 0.004f, SeenTurn = MathF.PI / 720;

    static readonly PropertyName Color = "_Color", FogColorName = "_FogColor", Scroll = "_Scroll";

    /// <summary>
    /// Meshes and materials that DestroySky destroys besides the scene object.
    /// </summary>
    readonly List<DrawingObject> skyParts = [];
    SceneObject? sky, sunBody, moonBody;
    Mesh dome = null!;
    Vector3[] domePoints = [];
    Vector4[] domeColors = [];
    Material sunMaterial = null!, moonMaterial = null!, cloudMaterial = null!, bandMaterial = null!;
    /// <summary>
    /// The first is the smoothed state, which moves on with each Apply; the second is the one the
    /// dome's corners were last coloured with.
    /// </summary>
    SkyState skyNow, painted;
    bool isPainted;
    int moonPhase = -1;

    void BuildSky()
    {
        DestroySky();
        sky = new("Sky", Owner) { ActiveSelf = false };

        // PaintDome reads these points again for each painting, and fills one colour for each of
        // them.
        var (surface, band) = (Dome(), Band());
        (domePoints, domeColors) = (surface.Points, new Vector4[surface.Points.Length]);
        // Its colours are all zero until the first UpdateSky, which paints because DestroySky has
        // reset isPainted.
        Show("Dome", dome = MeshOf("sky dome", surface, default), SkyMaterial("sky dome", null, null));

        cloudMaterial = SkyMaterial("clouds", "skybox\\cloud1.ddj", CloudQueue);
        cloudMaterial.Set("_FogStart", CloudFogStart * SkyScale);
        cloudMaterial.Set("_FogEnd", CloudFogEnd * SkyScale);
        Show("Clouds", MeshOf("cloud plane", Clouds(), Vector4.One), cloudMaterial);

        sunMaterial = SkyMaterial("sun", SkyBodies.SunTexture, BodyQueue);
        sunMaterial.Set("_TexColor", 0);
        sunBody = Show("Sun", MeshOf("Sun", Body(SkyBodies.SunHalfSize), Vector4.One), sunMaterial);
        // A first picture only; moonPhase is -1, so UpdateSky looks for the right one when the
        // moon first shows.
        moonMaterial = SkyMaterial("moon", SkyBodies.MoonTexture(0), BodyQueue);
        moonBody = Show("Moon", MeshOf("Moon", Body(SkyBodies.MoonHalfSize), Vector4.One), moonMaterial);

        bandMaterial = SkyMaterial("sky horizon band", null, BandQueue);
        var bandMesh = MeshOf("sky horizon band", band, Vector4.One);
        // Replaces the white from MeshOf. Corners up to the horizon are opaque and those above it
        // clear, so the band fades out across the triangles between them.
        bandMesh.SetColors(Array.ConvertAll(band.Points, static point => new Vector4(1, 1, 1, point.Y <= 0 ? 1 : 0)));
        Show("Horizon band", bandMesh, bandMaterial);
    }

    /// <summary>
    /// BuildSky calls it first, so building twice leaves nothing behind. The resets make the next
    /// sky paint its dome and look for its moon anew.
    /// </summary>
    void DestroySky()
    {
        sky?.Destroy();
        skyParts.ForEach(static part => part.Destroy());
        skyParts.Clear();
        (sky, isPainted, moonPhase) = (null, false, -1);
    }

    SceneObject Show(string name, Mesh mesh, Material material)
    {
        var shown = new SceneObject(name, sky) { Layer = ZyrRegionBuilder.SceneryLayer };
        shown.Add<MeshRenderer>(renderer => (renderer.Mesh, renderer.Material) = (mesh, material));
        return shown;
    }

    Mesh MeshOf(string name, SkySurface surface, Vector4 color)
    {
        var mesh = new Mesh(name);
        skyParts.Add(mesh);
        mesh.SetPositions(surface.Points);
        var colors = new Vector4[surface.Points.Length];
        Array.Fill(colors, color);
        mesh.SetColors(colors);
        mesh.SetUvs(0, surface.Uvs);
        mesh.SetIndices(surface.Indices);
        return mesh;
    }

    /// <param name="queue">Null leaves it to the shader, behind all others.</param>
    Material SkyMaterial(string name, string? picture, int? queue)
    {
        var material = new Material(SkyShader, name) { Queue = queue };
        skyParts.Add(material);
        // What has no picture isn't seen.
        if (picture != null)
            material.Set(BaseMap, ZyrRegionBuilder.MapPicture(picture) ?? Texture.Clear);
        // The dome has no queue and keeps the shader's own blending; the values below are for what
        // is drawn over it.
        if (queue == null)
            return material;
        material.Set("_SrcBlend", 5);
        material.Set("_DstBlend", 10);
        return material;
    }

    /// <summary>
    /// Fog and SunAngle are taken over as they are. Approach has smoothed the fog already, and an
    /// angle that starts again with a new day would otherwise sweep back across the whole sky.
    /// </summary>
    SkyState Smoothed(in SkyState target, float share) => skyNow = target with
    {
        Top = Toward(skyNow.Top, target.Top, share),
        Bottom = Toward(skyNow.Bottom, target.Bottom, share),
        SunSky = Toward(skyNow.SunSky, target.SunSky, share),
        Sun = Toward(skyNow.Sun, target.Sun, share),
        Gradient = float.Lerp(skyNow.Gradient, target.Gradient, share),
        GlowSize = float.Lerp(skyNow.GlowSize, target.GlowSize, share),
        CloudAlpha = float.Lerp(skyNow.CloudAlpha, target.CloudAlpha, share),
    };

    void UpdateSky(in SkyState state)
    {
        if (sky == null || !Camera.Lives())
            return;
        // The sky moves along, so nobody comes nearer to its edge.
        sky.Transform.Position = Camera.Transform.Position;
        if (IsChangeSeen(state))
            PaintDome(state);

        // Takes the painted colour, not the newest, so that land and dome match. It is set outside
        // PaintDome because the camera's range may change without a new painting.
        Shader.Globals.Set(SkyBottom, new Vector4(painted.Bottom, Camera.Far));

        cloudMaterial.Set(Color, new Vector4(state.SunSky, state.CloudAlpha));
        cloudMaterial.Set(FogColorName, new Vector4(state.Fog, 1));
        // After 125 seconds this is 0.25. The remainder is taken in double, before the cast, so
        // the movement stays smooth when the clock is large.
        cloudMaterial.Set(Scroll, (float)(Clock.Real * 1000 / CloudScrollMs % 1));
        bandMaterial.Set(Color, new Vector4(state.Fog, 1));

        sunBody!.ActiveSelf = ClearWeather && SkyBodies.SunShown(TimeOfDay);
        PlaceBody(sunBody, state.SunAngle);
        sunMaterial.Set(Color, new Vector4(state.Sun, 1));
        moonBody!.ActiveSelf = ClearWeather && SkyBodies.MoonShown(moonDay, TimeOfDay);
        PlaceBody(moonBody, SkyBodies.MoonAngle(TimeOfDay));
        if (!moonBody.ActiveSelf || moonPhase == moonDay)
            return;
        // Noted before the picture is looked for, so a missing one isn't asked for again in each
        // frame of that day; the moon then keeps its former picture.
        moonPhase = moonDay;
        if (ZyrRegionBuilder.MapPicture(SkyBodies.MoonTexture(moonDay)) is { } moon)
            moonMaterial.Set(BaseMap, moon);
    }

    bool IsChangeSeen(in SkyState state)
    {
        // Compared with what was painted, not with the last frame, so slow changes add up until
        // they are seen. The remainder takes off full turns: angles of 0.001 and just below a full
        // turn lie close together. SeenTurn is a quarter of a degree, which the sun covers in one
        // minute of a 24-hour day.
        return !isPainted || Differs(state.Top, painted.Top) || Differs(state.Bottom, painted.Bottom) || Differs(state.SunSky, painted.SunSky)
            || MathF.Abs(state.Gradient - painted.Gradient) > SeenShare || MathF.Abs(state.GlowSize - painted.GlowSize) > SeenShare
            || MathF.Abs(MathF.IEEERemainder(state.SunAngle - painted.SunAngle, MathF.Tau)) > SeenTurn;

        static bool Differs(Vector3 a, Vector3 b)
        {
            var apart = Vector3.Abs(a - b);
            return Math.Max(apart.X, Math.Max(apart.Y, apart.Z)) >= SeenColor;
        }
    }

    void PaintDome(in SkyState state)
    {
        var sun = new Vector3(MathF.Cos(state.SunAngle), MathF.Sin(state.SunAngle), 0) * SkyBodies.Radius;
        for (var i = 0; i < domePoints.Length; i++)
        {
            // Back to the measures of the larger sky, in which the sun's place and the heights are
            // told.
            var point = domePoints[i] / SkyScale;
            // At a height of 2500 with a gradient of 0.5 it is 0.25 of the way to the upper
            // colour; below the horizon it is 0.
            var height = Math.Clamp(point.Y / GradientHeight * state.Gradient, 0, 1);
            // 0 at the sun and 1 from the reach of the glow on. A GlowSize of 0.25 reaches 20000
            // units; the least reach of 1 prevents a division by zero.
            var away = Math.Clamp(Vector3.Distance(point, sun) / Math.Max(state.GlowSize * GlowReach, 1), 0, 1);
            domeColors[i] = new(Vector3.Lerp(state.SunSky, Vector3.Lerp(state.Bottom, state.Top, height), away), 1);
        }
        dome.SetColors(domeColors);
        (painted, isPainted) = (state, true);

        // Distant land fades into the same colours.
        var globals = Shader.Globals;
        // Divided by the radius, so that a direction of length 1 is enough to compute with: the
        // factor is 20000 / 5000 = 4 times the gradient.
        globals.Set(SkyTop, new Vector4(state.Top, state.Gradient * SkyBodies.Radius / GradientHeight));
        globals.Set(SkyGlow, new Vector4(state.SunSky, state.GlowSize * GlowReach / SkyBodies.Radius));
        globals.Set(SkySun, new Vector4(sun / SkyBodies.Radius, 0));
    }

    // It looks at the middle of the sky, its upper side toward the north.
    static void PlaceBody(SceneObject body, float angle)
    {
        var outward = new Vector3(MathF.Cos(angle), MathF.Sin(angle), 0);
        var side = Vector3.Cross(Vector3.UnitZ, -outward);
        // The rows are the directions of the body's own axes: X to the side, Y to the north, Z
        // toward the camera. Taking the cross product in this order keeps it a pure rotation,
        // which the quaternion needs. Overhead, the side points east.
        var turn = new Matrix4x4(side.X, side.Y, side.Z, 0, 0, 0, 1, 0, -outward.X, -outward.Y, 0, 0, 0, 0, 0, 1);
        body.Transform.SetLocal(outward * DomeRadius, Quaternion.CreateFromRotationMatrix(turn), Vector3.One);
    }

    static SkySurface Dome()
    {
        var points = new List<Vector3>();
        // The rings go from 31.5 degrees below the horizon to 90 above it. Each has one column
        // more than Segments, the last at the place of the first, because Grid expects columns + 1
        // points in a row.
        for (var ring = 0; ring <= Rings; ring++)
            for (var column = 0; column <= Segments; column++)
            {
                // From somewhat below the horizon to the top.
                var up = ((float)ring / Rings * 1.35f - 0.35f) * MathF.PI / 2;
                var around = MathF.Tau * column / Segments;
                points.Add(new Vector3(MathF.Cos(up) * MathF.Cos(around), MathF.Sin(up), MathF.Cos(up) * MathF.Sin(around)) * DomeRadius);
            }
        return new([.. points], new Vector2[points.Count], Grid(Segments, Rings));
    }

    static SkySurface Clouds()
    {
        // Five places a side from -1 to 1: column 0 gives -1, column 2 gives 0 and column 4 gives
        // 1.
        var places = from row in Enumerable.Range(0, CloudCells + 1) from column in Enumerable.Range(0, CloudCells + 1)
            select new Vector2(column, row) / (CloudCells / 2f) - Vector2.One;
        return new([.. places.Select(static at => new Vector3(at.X * CloudHalfSize, CloudHeight, at.Y * CloudHalfSize) * SkyScale)],
            [.. places.Select(static at => at * CloudRepeats)], Grid(CloudCells, CloudCells));
    }

    /// <summary>
    /// X is mirrored because PlaceBody turns local X against the way of the body: overhead it
    /// points east while the body moves west.
    /// </summary>
    static SkySurface Body(float halfSize) => new(
        [.. SkyBodies.Corners.Select(corner => new Vector3(-corner.Place.X, corner.Place.Y, 0) * halfSize * SkyScale)],
        [.. SkyBodies.Corners.Select(static corner => corner.Uv)], [0, 1, 2, 0, 2, 3]);

    // The lower part of a ball of equal triangles; the eye in its middle sees it end at the horizon.
    static SkySurface Band()
    {
        // Six corners and eight triangles. Each split makes four of one, so four splits give 8 *
        // 256 = 2048.
        var points = new List<Vector3> { Vector3.UnitY, Vector3.UnitZ, Vector3.UnitX, -Vector3.UnitZ, -Vector3.UnitX, -Vector3.UnitY };
        List<int> corners = [0, 2, 1, 0, 3, 2, 0, 4, 3, 0, 1, 4, 5, 1, 2, 5, 2, 3, 5, 3, 4, 5, 4, 1];
        // Neighbouring triangles share the middle of their common edge through this, instead of
        // adding it twice.
        var middles = new Dictionary<(int, int), int>();
        for (var split = 0; split < BandSplits; split++)
        {
            var finer = new List<int>(corners.Count * 4);
            for (var i = 0; i < corners.Count; i += 3)
            {
                var (a, b, c) = (corners[i], corners[i + 1], corners[i + 2]);
                var (ab, bc, ca) = (Middle(a, b), Middle(b, c), Middle(c, a));
                // Three triangles at the corners and one in the middle, all turning the same way
                // as the one they replace.
                finer.AddRange([a, ab, ca, ab, b, bc, ca, bc, c, ab, bc, ca]);
            }
            corners = finer;
        }

        // From the old number of a corner to its new one, without gaps. Corners up to 2207 / 20000
        // of the radius stay, about 6 degrees above the horizon.
        var kept = new Dictionary<int, int>();
        for (var i = 0; i < points.Count; i++)
            if (points[i].Y * SkyBodies.Radius <= BandTop)
                kept.Add(i, kept.Count);
        var triangles = new List<int>();
        // A triangle that lost any corner goes entirely. The ragged upper edge this leaves isn't
        // seen, since corners above the horizon are clear.
        for (var i = 0; i < corners.Count; i += 3)
            if (kept.TryGetValue(corners[i], out var a) && kept.TryGetValue(corners[i + 1], out var b) && kept.TryGetValue(corners[i + 2], out var c))
                triangles.AddRange([a, b, c]);
        // The keys must come in the order in which they were added, as the new numbers in the
        // triangles count on it.
        return new([.. kept.Keys.Select(corner => points[corner] * DomeRadius)], new Vector2[kept.Count], [.. triangles]);

        int Middle(int a, int b)
        {
            // The smaller number first, so that both triangles at an edge find the same entry,
            // whichever way they run along it.
            var edge = (Math.Min(a, b), Math.Max(a, b));
            if (middles.TryGetValue(edge, out var known))
                return known;
            points.Add(Vector3.Normalize(points[a] + points[b]));
            return middles[edge] = points.Count - 1;
        }
    }

    /// <summary>
    /// Two triangles for each cell, from points that lie row by row with columns + 1 in each. With
    /// 32 columns the first cell gives 0, 33, 1 and 1, 33, 34.
    /// </summary>
    static int[] Grid(int columns, int rows)
    {
        var indices = new List<int>();
        for (var row = 0; row < rows; row++)
            for (var column = 0; column < columns; column++)
            {
                var at = row * (columns + 1) + column;
                indices.AddRange([at, at + columns + 1, at + 1, at + 1, at + columns + 1, at + columns + 2]);
            }
        return [.. indices];
    }

    readonly record struct SkySurface(Vector3[] Points, Vector2[] Uvs, int[] Indices);
}
