/*
 * A ready outdoor setting for drawing scenes, with helpers for making its pictures in code. Make
 * builds camera, two lights, fog, ground and sky, and hands back the camera. Textured turns a
 * colour function into a repeating texture, often with Cloud as its noise, while Show puts a mesh
 * into the scene with a material. Shade and Disc belong together: the material supplies the round
 * fade, the mesh only a flat square to carry it.
 */
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Practice.Play.Scenes.Drawing;

/// <summary>Ground, sky, light and haze for scenes that need a place to stand.</summary>
static class Meadow
{
    static readonly Vector4 Haze = new(0.80f, 0.83f, 0.80f, 1), Zenith = new(0.30f, 0.52f, 0.78f, 1);

    public static Camera Make(Vector3 eye, Vector3 at)
    {
        var camera = new SceneObject("Camera").Add<Camera>();
        (camera.FieldOfView, camera.Near, camera.Far) = (42, 0.2f, 400);
        // The third argument is the scale. LookAlong takes a direction, not a point, hence the
        // difference; eye and at must not be the same point.
        camera.Transform.SetLocal(eye, Space.LookAlong(at - eye), Vector3.One);

        var sun = new SceneObject("Sun").Add<Light>();
        (sun.Color, sun.Transform.LocalRotation) = (new(0.78f, 0.70f, 0.56f, 1), Space.Turn(42, -38, 0));
        var sky = new SceneObject("Sky light").Add<Light>();
        (sky.Color, sky.Transform.LocalRotation) = (new(0.12f, 0.15f, 0.2f, 1), Space.Turn(90, 0, 0));
        // Fog is complete at 170, short of the ground's edge at 200, and has the colour of the
        // sky's horizon, so the edge of the ground is lost in haze.
        Surroundings.Ambient = new(0.34f, 0.38f, 0.44f, 1);
        (Surroundings.Fog, Surroundings.FogColor, Surroundings.FogStart, Surroundings.FogEnd) = (FogKind.Linear, Haze, 25, 170);

        var ground = new Mesh("ground");
        const float reach = 200;
        ground.SetPositions([new(-reach, 0, -reach), new(-reach, 0, reach), new(reach, 0, reach), new(reach, 0, -reach)]);
        ground.SetNormals([Vector3.UnitY, Vector3.UnitY, Vector3.UnitY, Vector3.UnitY]);
        // The texture repeats 80 times over 400 units, so one tile covers 5 units.
        ground.SetUvs(0, [0, 0, 0, 80, 80, 80, 80, 0]);
        ground.SetIndices([0, 1, 2, 0, 2, 3]);
        Show("Ground", ground, Textured("grass", 256, static (x, y) =>
        {
            // Three sizes of noise are mixed, 5, 23 and 110 grains across the picture. Halving y
            // in the last one stretches its grains to double length.
            var shade = 0.95f + 0.1f * Cloud(x, y, 5) + 0.14f * Cloud(x, y, 23) + 0.24f * Cloud(x, y * 0.5f, 110);
            return new(0.47f * shade + 0.05f * Cloud(x + 0.5f, y, 7), 0.56f * shade, 0.25f * shade, 1);
        }));
        var dome = Show("Sky", Dome(), new("Unlit"));
        dome.Material!.Queue = 1000;
        // The dome writes no depth, so it can't hide anything that is drawn after it.
        dome.Material.Set("_ZWrite", 0);
        return camera;
    }

    public static MeshRenderer Show(string name, Mesh mesh, Material material, Vector3 place = default, float yaw = 0)
    {
        var shown = new SceneObject(name).Add<MeshRenderer>();
        (shown.Mesh, shown.Material) = (mesh, material);
        shown.Transform.SetLocal(place, Space.Turn(0, yaw, 0), Vector3.One);
        return shown;
    }

    /// <summary>A material in the scene's light with a picture worked out for each pixel; it repeats.</summary>
    public static Material Textured(string name, int side, Func<float, float, Vector4> color, string shader = "Lit")
    {
        var pixels = new byte[side * side * 4];
        for (var i = 0; i < side * side; i++)
        {
            // The colour function gets column and row as fractions from 0 to just under 1. Its
            // result is clamped before the cast to bytes, so a shade that overshoots stays at 0 or
            // 255; the cast drops fractions, so 0.5 becomes 127.
            var shade = Vector4.Clamp(color((float)(i % side) / side, (float)(i / side) / side), Vector4.Zero, Vector4.One) * 255;
            for (var part = 0; part < 4; part++)
                pixels[i * 4 + part] = (byte)shade[part];
        }
        var texture = new Texture(name, side, side, levels: 0, filter: GpuFilter.Trilinear, wrap: GpuWrap.Repeat);
        // The pixels go into level 0 before the smaller levels are made from them.
        texture.Upload(0, pixels);
        texture.MakeLevels();
        var material = new Material(shader, name);
        material.Set("_BaseMap", texture);
        return material;
    }

    /// <summary>Soft noise between −1 and 1 that repeats with x and y from 0 to 1.</summary>
    public static float Cloud(float x, float y, int grains)
    {
        var (left, low) = ((int)MathF.Floor(x * grains), (int)MathF.Floor(y * grains));
        // The place within the cell is eased by 3u² − 2u³, whose slope is zero at both ends, so no
        // creases show along the cell borders.
        var (u, v) = (x * grains - left, y * grains - low);
        (u, v) = (u * u * (3 - 2 * u), v * v * (3 - 2 * v));
        return float.Lerp(float.Lerp(Grain(left, low), Grain(left + 1, low), u), float.Lerp(Grain(left, low + 1), Grain(left + 1, low + 1), u), v);

        float Grain(int column, int row)
        {
            // Column and row are wrapped into 0 to grains − 1, negative ones too: with 5 grains,
            // column 5 becomes 0 and column −1 becomes 4. That makes the far edge meet the near
            // one. The products may overflow and wrap round, which does no harm to a hash.
            var seed = (uint)((column % grains + grains) % grains * 73856093 ^ (row % grains + grains) % grains * 19349663 ^ grains * 83492791);
            seed = (seed ^ seed >> 13) * 1274126177;
            // The upper 24 bits divided by 2^23 give 0 to just under 2, and so −1 to just under 1.
            return (seed >> 8) / (float)(1 << 23) - 1;
        }
    }

    /// <summary>A soft dark disc for the ground under things.</summary>
    public static Material Shade()
    {
        // Opacity stays at 0.8 close to the middle and falls to 0 at distance 0.5, which is the
        // middle of each edge. The corners are fully clear, so a square mesh looks round.
        var shade = Textured("shade", 64, static (x, y) =>
            new(0, 0, 0, 0.8f * Math.Clamp(1.1f - 2.2f * Vector2.Distance(new(x, y), new(0.5f)), 0, 1)), "Unlit");
        shade.Set("_SrcBlend", 5);
        shade.Set("_DstBlend", 10);
        // Without depth writes, shades that overlap don't cut pieces out of one another.
        shade.Set("_ZWrite", 0);
        shade.Queue = 2100;
        return shade;
    }

    public static Mesh Disc(float radius)
    {
        var disc = new Mesh("disc");
        // A square with sides of twice the radius, lifted by 0.02 so that it doesn't flicker
        // against the ground it lies on.
        disc.SetPositions([new(-radius, 0.02f, -radius), new(-radius, 0.02f, radius), new(radius, 0.02f, radius), new(radius, 0.02f, -radius)]);
        disc.SetUvs(0, [0, 0, 0, 1, 1, 1, 1, 0]);
        disc.SetIndices([0, 1, 2, 0, 2, 3]);
        return disc;
    }

    static Mesh Dome()
    {
        const int sides = 32, rings = 12;
        var (positions, colors, indices) = (new List<Vector3>(), new List<Vector4>(), new List<int>());
        for (var ring = 0; ring <= rings; ring++)
            for (var side = 0; side <= sides; side++)
            {
                // Side 32 falls on the same place as side 0, so each ring has 33 corners and the
                // index arithmetic needs no wrapping.
                var (sin, cos) = MathF.SinCos(side * MathF.Tau / sides);
                // Ring 0 lies about 8 degrees below the horizon, ring 1 on it and ring 12 at the
                // top. The lowest band keeps a gap from opening under the horizon.
                var (up, wide) = MathF.SinCos((ring - 1) * MathF.PI / 2 / (rings - 1));
                // Radius 300 holds the ground's corners, which are about 283 away, and stays
                // within the camera's far limit of 400.
                positions.Add(new Vector3(cos * wide, up, sin * wide) * 300);
                // Haze up to the horizon, then a blend that reaches the full zenith colour where
                // up is two thirds.
                colors.Add(Vector4.Lerp(Haze, Zenith, MathF.Pow(Math.Clamp(up * 1.5f, 0, 1), 0.6f)));
                var at = ring * (sides + 1) + side;
                // Wound to be seen from within, the opposite of a solid ball.
                if (ring < rings && side < sides)
                    indices.AddRange([at, at + sides + 2, at + sides + 1, at, at + 1, at + sides + 2]);
            }
        var mesh = new Mesh("sky");
        mesh.SetPositions([.. positions]);
        mesh.SetColors([.. colors]);
        mesh.SetIndices([.. indices]);
        return mesh;
    }
}
