/*
 * Works out the meshes, places and poses that both engines draw, so that their times compare like
 * with like. Results depend on the arguments and the constants alone and no state is kept, so two
 * processes arrive at the same scene without exchanging anything. Body stacks the cubes that Cube
 * makes, 0.2 apart, and whoever builds a skeleton for it must space the bones alike.
 */
using System.Numerics;

namespace ZyrMobile.Bench;

/// <summary>What both engines draw: the same meshes, places and poses.</summary>
static class EngineScenes
{
    public const int Side = 64; // pixels; filling them costs next to nothing
    public const int Crates = 2000, Characters = 200, Bones = 60;
    public const int Frames = 240; // of the recorded movement

    /// <summary>A cube of 24 corners, clockwise from outside in left-handed space.</summary>
    public static (Vector3[] Positions, Vector3[] Normals, Vector2[] Uvs, ushort[] Indices) Cube(float size)
    {
        var (positions, normals, uvs, indices) = (new Vector3[24], new Vector3[24], new Vector2[24], new ushort[36]);
        for (var face = 0; face < 6; face++)
        {
            Vector3 normal = default;
            // Each pair of faces shares an axis and the even one looks along it: face 2 has normal
            // +Y, face 3 has -Y.
            normal[face / 2] = face % 2 == 0 ? 1 : -1;
            // Up may not lie along the normal, or the cross product below would vanish, so the two
            // Y faces take Z instead.
            var up = face / 2 == 1 ? Vector3.UnitZ : Vector3.UnitY;
            var right = Vector3.Cross(up, normal);
            for (var corner = 0; corner < 4; corner++)
            {
                var (u, v) = (corner is 2 or 3 ? 1 : 0, corner is 1 or 2 ? 1 : 0);
                // Normal, right and up each add 1 or -1 to one axis, giving corners of a cube of
                // side 2, which size / 2 scales: size 1 ends at 0.5.
                positions[face * 4 + corner] = (normal + right * (u * 2 - 1) + up * (v * 2 - 1)) * size / 2;
                normals[face * 4 + corner] = normal;
                uvs[face * 4 + corner] = new(u, v);
            }
            ReadOnlySpan<int> order = [0, 1, 2, 0, 2, 3];
            for (var i = 0; i < 6; i++)
                indices[face * 6 + i] = (ushort)(face * 4 + order[i]);
        }
        return (positions, normals, uvs, indices);
    }

    /// <summary>Place of a crate in a frame.</summary>
    public static (Vector3 At, Quaternion Turn) Crate(int number, int frame)
    {
        // The number shifts the time, so neighbouring crates bob and turn out of step.
        var time = frame * 0.02f + number;
        // Fifty crates to a row and 40 rows for 2000, 1.5 apart: x runs from -36.75 to 36.75 and z
        // from -30 to 28.5.
        var at = new Vector3(number % 50 - 24.5f, MathF.Sin(time), number / 50 - 20) * 1.5f;
        return (at, Quaternion.CreateFromAxisAngle(Vector3.UnitY, time));
    }

    /// <summary>A chain of cubes, one a bone, each half held by the bone before.</summary>
    public static (Vector3[] Positions, Vector3[] Normals, Vector2[] Uvs, ushort[] BonePairs, float[] Weights, ushort[] Indices) Body()
    {
        var cube = Cube(0.2f);
        var corners = cube.Positions.Length;
        var (positions, normals, uvs) = (new Vector3[corners * Bones], new Vector3[corners * Bones], new Vector2[corners * Bones]);
        var (pairs, weights, indices) = (new ushort[corners * Bones * 2], new float[corners * Bones * 2], new ushort[cube.Indices.Length * Bones]);
        for (var bone = 0; bone < Bones; bone++)
        {
            // Upper corners follow their own bone alone, lower ones share themselves equally with
            // the bone before. Bone 0 has none before it, so both halves name bone 0 and the
            // weights still add up to 1.
            for (var i = 0; i < corners; i++)
            {
                var at = bone * corners + i;
                positions[at] = cube.Positions[i] + new Vector3(0, bone * 0.2f, 0);
                (normals[at], uvs[at]) = (cube.Normals[i], cube.Uvs[i]);
                (pairs[at * 2], pairs[at * 2 + 1]) = ((ushort)bone, (ushort)Math.Max(0, bone - 1));
                (weights[at * 2], weights[at * 2 + 1]) = cube.Positions[i].Y > 0 ? (1, 0) : (0.5f, 0.5f);
            }
            // Each cube's indices are moved past the corners before it. 60 bones of 24 corners
            // make 1440, well within a ushort.
            for (var i = 0; i < cube.Indices.Length; i++)
                indices[bone * cube.Indices.Length + i] = (ushort)(bone * corners + cube.Indices[i]);
        }
        return (positions, normals, uvs, pairs, weights, indices);
    }

    /// <summary>How far each bone turns against the one below it.</summary>
    public static Quaternion Bend(int bone, int frame) =>
        Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Sin(frame * 0.1f + bone * 0.2f) * 0.05f);

    /// <summary>
    /// Twenty to a row, 2 apart, x from -19 to 19 and z from 5 to 23 for 200 characters. At y -6
    /// the middle of the chain, 12 high, comes level with a camera at height 0.
    /// </summary>
    public static Vector3 Character(int number) => new(number % 20 * 2 - 19, -6, number / 20 * 2 + 5);

    public static byte[] Checks(int side)
    {
        var pixels = new byte[side * side * 4];
        // Squares of 8 pixels alternate: pixel 8 of the first row gives (0 + 1) % 2 = 1 and so
        // 160. Fill sets all four channels, alpha among them.
        for (var i = 0; i < side * side; i++)
            pixels.AsSpan(i * 4, 4).Fill((i / side / 8 + i % side / 8) % 2 == 0 ? (byte)255 : (byte)160);
        return pixels;
    }
}
