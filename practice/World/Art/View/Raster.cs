/*
 * Rasterises triangles into a colour and a depth buffer held at twice the picture's width and
 * height. Triangle tests and writes depth, so solid things may come in any order; Blend tests
 * depth without writing it and mixes with the colours already there, so it belongs after the solid
 * triangles. Picture averages the samples down to the final image and can be called at any point.
 * Face turns a sample's place into shares of the three corners, which then weigh depth, texture
 * places and normals.
 */
using System.Numerics;
using ZyrMobile.Formats;

namespace ZyrMobile.Practice.Art;

/// <summary>Draws textured triangles in plain software, so that models can be judged without a graphics card.</summary>
public sealed class Raster
{
    /// <summary>
    /// Samples per pixel along one axis, so a pixel is the average of 4.
    /// </summary>
    const int Samples = 2;

    /// <summary>
    /// Points towards the sun: from the left, above and the viewer's side.
    /// </summary>
    static readonly Vector3 Sun = Vector3.Normalize(new(-0.45f, 0.75f, -0.5f));

    readonly Vector3[] colors;
    readonly float[] depths;
    readonly int width, height;

    public Raster(int width, int height, Vector3 top, Vector3 bottom)
    {
        (this.width, this.height) = (width * Samples, height * Samples);
        colors = new Vector3[this.width * this.height];
        depths = new float[colors.Length];
        Array.Fill(depths, float.MaxValue);
        // Whole division by the width gives the row, so the backdrop fades from top to bottom and
        // is even along a row.
        for (var i = 0; i < colors.Length; i++)
            colors[i] = Vector3.Lerp(top, bottom, i / this.width / (float)this.height);
    }

    /// <param name="corners">Screen x and y in pixels from the top left, z grows away from the viewer.</param>
    /// <param name="normals">In the world.</param>
    public void Triangle(
        ReadOnlySpan<Vector3> corners, ReadOnlySpan<Vector3> normals, ReadOnlySpan<Vector2> uvs, ReadOnlySpan<Vector2> lights,
        RgbaImage? picture, RgbaImage? light, bool cutOut, bool bothFaces, Vector3 tint)
    {
        // Scaling takes z along by the same factor as x and y. Blend does the same, so depths from
        // both methods can be compared.
        var face = new Face(corners[0] * Samples, corners[1] * Samples, corners[2] * Samples);
        // Fronts are clockwise on a screen whose y runs down.
        if (face.Area == 0 || face.Area < 0 && !bothFaces)
            return;
        var (left, right, top, bottom) = face.Within(width, height);
        for (var y = top; y <= bottom; y++)
            for (var x = left; x <= right; x++)
            {
                var (u, v, w) = face.Shares(x + 0.5f, y + 0.5f);
                if (u < 0 || v < 0 || w < 0)
                    continue;
                var depth = face.Depth(u, v, w);
                var at = y * width + x;
                // At equal depth the earlier triangle stays, which also settles samples on an edge
                // that two triangles share.
                if (depth >= depths[at])
                    continue;
                var color = tint;
                if (picture != null)
                {
                    var (texel, alpha) = Sample(picture, uvs[0] * u + uvs[1] * v + uvs[2] * w);
                    // Skipped before the depth is written, so that things behind a hole can still
                    // be drawn later.
                    if (cutOut && alpha < 0.5f)
                        continue;
                    color *= texel;
                }
                if (light != null)
                    color *= Sample(light, lights[0] * u + lights[1] * v + lights[2] * w).Color;
                var normal = Vector3.Normalize(normals[0] * u + normals[1] * v + normals[2] * w);
                var sun = Vector3.Dot(normal, Sun);
                depths[at] = depth;
                // Shade keeps the first colour and sunlight adds to it, up to 1.17 in red. Values
                // above 1 are stored and cut off in Picture.
                colors[at] = color * (new Vector3(0.62f, 0.64f, 0.72f) + new Vector3(0.55f, 0.51f, 0.42f) * Math.Max(0, sun));
            }
    }

    /// <summary>Lays light or smoke over what is drawn already, without hiding anything behind it for later.</summary>
    /// <param name="tint">Red, green, blue and alpha.</param>
    public void Blend(ReadOnlySpan<Vector3> corners, ReadOnlySpan<Vector2> uvs, RgbaImage picture, Vector4 tint, bool adds)
    {
        var face = new Face(corners[0] * Samples, corners[1] * Samples, corners[2] * Samples);
        if (face.Area == 0)
            return;
        var (left, right, top, bottom) = face.Within(width, height);
        for (var y = top; y <= bottom; y++)
            for (var x = left; x <= right; x++)
            {
                var (u, v, w) = face.Shares(x + 0.5f, y + 0.5f);
                var at = y * width + x;
                // An edge between two triangles belongs to one of them.
                if (u < 0 || v <= 0 || w < 0 || face.Depth(u, v, w) >= depths[at])
                    continue;
                var (texel, alpha) = Sample(picture, uvs[0] * u + uvs[1] * v + uvs[2] * w);
                alpha *= tint.W;
                // With alpha 0.25, a tinted texel of 0.4 over 0.8 gives 0.1 + 0.8 = 0.9 when
                // adding, and 0.1 + 0.6 = 0.7 otherwise.
                colors[at] = Vector3.Min(Vector3.One, texel * tint.AsVector3() * alpha + colors[at] * (adds ? 1 : 1 - alpha));
            }
    }

    public RgbaImage Picture()
    {
        int across = width / Samples, down = height / Samples;
        var image = new RgbaImage { Width = across, Height = down, Rgba = new byte[across * down * 4] };
        for (var y = 0; y < down; y++)
            for (var x = 0; x < across; x++)
            {
                var sum = Vector3.Zero;
                for (var i = 0; i < Samples * Samples; i++)
                    sum += Vector3.Min(Vector3.One, colors[(y * Samples + i / Samples) * width + x * Samples + i % Samples]);
                sum *= 255f / (Samples * Samples);
                var at = (y * across + x) * 4;
                (image.Rgba[at], image.Rgba[at + 1], image.Rgba[at + 2], image.Rgba[at + 3]) = ((byte)sum.X, (byte)sum.Y, (byte)sum.Z, 255);
            }
        return image;
    }

    static (Vector3 Color, float Alpha) Sample(RgbaImage picture, Vector2 uv)
    {
        // The fraction repeats the picture, and the half moves texel centres to whole numbers. At
        // the left edge x is -0.5 and x0 is -1, which Pixel wraps to the last column.
        float x = (uv.X - MathF.Floor(uv.X)) * picture.Width - 0.5f, y = (uv.Y - MathF.Floor(uv.Y)) * picture.Height - 0.5f;
        int x0 = (int)MathF.Floor(x), y0 = (int)MathF.Floor(y);
        var pixel = Vector4.Lerp(
            Vector4.Lerp(Pixel(picture, x0, y0), Pixel(picture, x0 + 1, y0), x - x0),
            Vector4.Lerp(Pixel(picture, x0, y0 + 1), Pixel(picture, x0 + 1, y0 + 1), x - x0), y - y0) / 255;
        return (pixel.AsVector3(), pixel.W);
    }

    static Vector4 Pixel(RgbaImage picture, int x, int y)
    {
        var at = (Brush.Wrap(y, picture.Height) * picture.Width + Brush.Wrap(x, picture.Width)) * 4;
        return new(picture.Rgba![at], picture.Rgba[at + 1], picture.Rgba[at + 2], picture.Rgba[at + 3]);
    }

    /// <summary>A triangle on the picture; its area is negative seen from behind.</summary>
    readonly record struct Face(Vector3 A, Vector3 B, Vector3 C)
    {
        /// <summary>
        /// Twice the signed area. With y running down, (0,0), (1,0), (0,1) is clockwise and gives
        /// 1.
        /// </summary>
        public float Area { get; } = (B.X - A.X) * (C.Y - A.Y) - (B.Y - A.Y) * (C.X - A.X);

        /// <summary>
        /// Cut to the picture; for a triangle wholly outside, a lower bound passes its upper one
        /// and the callers' loops do not run.
        /// </summary>
        public (int Left, int Right, int Top, int Bottom) Within(int width, int height) => (
            Math.Max(0, (int)Math.Min(A.X, Math.Min(B.X, C.X))), Math.Min(width - 1, (int)Math.Max(A.X, Math.Max(B.X, C.X))),
            Math.Max(0, (int)Math.Min(A.Y, Math.Min(B.Y, C.Y))), Math.Min(height - 1, (int)Math.Max(A.Y, Math.Max(B.Y, C.Y))));

        /// <summary>How much of each corner a point has; one is negative outside.</summary>
        public (float A, float B, float C) Shares(float x, float y)
        {
            // Dividing by the signed area keeps shares positive inside for triangles seen from
            // behind too. For (0,0), (10,0), (0,10), the point (2,3) gets b = 0.2, c = 0.3 and a =
            // 0.5.
            var b = ((x - A.X) * (C.Y - A.Y) - (y - A.Y) * (C.X - A.X)) / Area;
            var c = ((B.X - A.X) * (y - A.Y) - (B.Y - A.Y) * (x - A.X)) / Area;
            return (1 - b - c, b, c);
        }

        public float Depth(float a, float b, float c) => a * A.Z + b * B.Z + c * C.Z;
    }
}
