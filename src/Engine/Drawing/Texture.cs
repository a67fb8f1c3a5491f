using System.Numerics;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Engine.Drawing;

/// <summary>
/// A picture for shaders. The first row that is uploaded lies at v = 0: models, terrain and effects upload their
/// top row first, interface pictures their bottom row.
/// </summary>
public sealed class Texture : DrawingObject
{
    GpuFilter filter;
    GpuWrap wrapU, wrapV;

    /// <param name="levels">Smaller levels to come, each with its own upload; 0 for all down to one pixel.</param>
    public Texture(string name, int width, int height, GpuPixels pixels = GpuPixels.Rgba8, int levels = 1,
        GpuFilter filter = GpuFilter.Bilinear, GpuWrap wrap = GpuWrap.Clamp) : base(name)
    {
        if (width < 1 || height < 1 || width > Gpu.LargestTexture || height > Gpu.LargestTexture)
        {
            Destroy();
            throw new ArgumentException($"\"{name}\": {width} x {height} pixels are not between 1 and {Gpu.LargestTexture}");
        }
        var most = BitOperations.Log2((uint)Math.Max(width, height)) + 1;
        Device = new(width, height, pixels, levels == 0 ? most : Math.Clamp(levels, 1, most));
        (this.filter, wrapU, wrapV) = (filter, wrap, wrap);
        Sample();
    }

    /// <summary>One level from red, green, blue, alpha bytes or whatever the format holds.</summary>
    public static Texture From(string name, int width, int height, ReadOnlySpan<byte> data, GpuPixels pixels = GpuPixels.Rgba8,
        GpuFilter filter = GpuFilter.Bilinear, GpuWrap wrap = GpuWrap.Clamp)
    {
        var texture = new Texture(name, width, height, pixels, 1, filter, wrap);
        texture.Upload(0, data);
        return texture;
    }

    public static Texture White { get => field.Lives() ? field : field = Plain("white", 255, 255, 255, 255); private set; } = null!;
    public static Texture Black { get => field.Lives() ? field : field = Plain("black", 0, 0, 0, 255); private set; } = null!;
    public static Texture Clear { get => field.Lives() ? field : field = Plain("clear", 0, 0, 0, 0); private set; } = null!;
    /// <summary>Half bright: leaves a colour as it is where shaders double it.</summary>
    public static Texture Grey { get => field.Lives() ? field : field = Plain("grey", 128, 128, 128, 255); private set; } = null!;

    public int Width => Device.Width;
    public int Height => Device.Height;
    public int Levels => Device.Levels;
    public GpuPixels Pixels => Device.Pixels;

    public GpuFilter Filter
    {
        get => filter;
        set
        {
            if (filter == value)
                return;
            filter = value;
            Sample();
        }
    }

    public GpuWrap WrapU => wrapU;

    /// <summary>The device's side of it, for those who draw without materials.</summary>
    public GpuTexture Device { get; private set; }

    public void SetWrap(GpuWrap u, GpuWrap v)
    {
        if ((wrapU, wrapV) == (u, v))
            return;
        (wrapU, wrapV) = (u, v);
        Sample();
    }

    /// <summary>Gives a level its pixels, straight from the caller's memory.</summary>
    public void Upload(int level, ReadOnlySpan<byte> data) => Device.Upload(level, data);

    /// <summary>Changes a rectangle; x and y count from the first uploaded pixel.</summary>
    public void Patch(int x, int y, int width, int height, ReadOnlySpan<byte> data, int rowLength = 0) =>
        Device.Patch(x, y, width, height, data, rowLength);

    /// <summary>Takes over another's picture and uses that texture up; materials that show this one show the new picture.</summary>
    public void TakeOver(Texture other)
    {
        (Device, other.Device) = (other.Device, Device);
        (filter, wrapU, wrapV) = (other.filter, other.wrapU, other.wrapV);
        other.Destroy();
    }

    /// <summary>Makes all smaller levels from the largest.</summary>
    public void MakeLevels() => Device.MakeLevels();

    protected override void Free() => Device?.Dispose();

    static Texture Plain(string name, byte r, byte g, byte b, byte a) => From(name, 1, 1, [r, g, b, a]);

    void Sample() => Device.Sample(filter, wrapU, wrapV);
}
