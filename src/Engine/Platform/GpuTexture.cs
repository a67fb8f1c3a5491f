using Silk.NET.OpenGL;

namespace ZyrMobile.Engine.Platform;

public enum GpuPixels
{
    /// <summary>Red, green, blue, alpha bytes.</summary>
    Rgba8,
    /// <summary>One byte that shaders see as white with that alpha.</summary>
    Alpha8,
    /// <summary>Two bytes: red and green.</summary>
    Rg8,
    /// <summary>Two signed bytes that shaders see as −1 to 1.</summary>
    SignedRg8,
    /// <summary>Compressed blocks of 4 × 4 pixels in 8 bytes.</summary>
    Dxt1,
    /// <summary>Compressed blocks of 4 × 4 pixels in 16 bytes.</summary>
    Dxt5,
    /// <summary>Depth that shaders can read; only drawing fills it.</summary>
    Depth,
}

public enum GpuFilter { Point, Bilinear, Trilinear }

public enum GpuWrap { Repeat, Clamp, Mirror }

/// <summary>A picture on the device.</summary>
public sealed unsafe class GpuTexture : IDisposable
{
    const TextureTarget Flat = TextureTarget.Texture2D;

    internal uint Id { get; private set; } = Gpu.Api.GenTexture();

    public GpuTexture(int width, int height, GpuPixels pixels, int levels)
    {
        (Width, Height, Pixels, Levels) = (width, height, pixels, levels);
        GpuState.Edit(Id);
        var gl = Gpu.Api;
        gl.TexParameter(Flat, TextureParameterName.TextureMaxLevel, levels - 1);
        if (pixels == GpuPixels.Alpha8)
        {
            ReadOnlySpan<int> swizzle = [(int)GLEnum.One, (int)GLEnum.One, (int)GLEnum.One, (int)GLEnum.Red];
            gl.TexParameter(Flat, TextureParameterName.TextureSwizzleRgba, swizzle);
        }
    }

    public int Width { get; }
    public int Height { get; }
    public GpuPixels Pixels { get; }
    public int Levels { get; }

    /// <summary>Bytes that a level of this size takes.</summary>
    public static int SizeOf(GpuPixels pixels, int width, int height) => pixels switch
    {
        GpuPixels.Dxt1 => (width + 3) / 4 * ((height + 3) / 4) * 8,
        GpuPixels.Dxt5 => (width + 3) / 4 * ((height + 3) / 4) * 16,
        GpuPixels.Alpha8 => width * height,
        GpuPixels.Rg8 or GpuPixels.SignedRg8 => width * height * 2,
        _ => width * height * 4,
    };

    public (int Width, int Height) SizeOf(int level) => (Math.Max(1, Width >> level), Math.Max(1, Height >> level));

    /// <summary>Gives a level its pixels; an empty span only makes room for them.</summary>
    public void Upload(int level, ReadOnlySpan<byte> data)
    {
        var (width, height) = SizeOf(level);
        var size = SizeOf(Pixels, width, height);
        if (!data.IsEmpty && data.Length < size)
            throw new ArgumentException($"Level {level} of {Width} x {Height} {Pixels} needs {size} bytes, not {data.Length}");
        GpuState.Edit(Id);
        var gl = Gpu.Api;
        fixed (byte* first = data)
            if (Pixels is GpuPixels.Dxt1 or GpuPixels.Dxt5)
                gl.CompressedTexImage2D(Flat, level, Inner, (uint)width, (uint)height, 0, (uint)size, first);
            else
                gl.TexImage2D(Flat, level, (int)Inner, (uint)width, (uint)height, 0, Outer, OuterType, first);
    }

    /// <summary>Changes a rectangle of the largest level, rows in the order of the upload.</summary>
    /// <param name="rowLength">Pixels from one row of the data to the next; 0 when they follow each other.</param>
    public void Patch(int x, int y, int width, int height, ReadOnlySpan<byte> data, int rowLength = 0)
    {
        if (x < 0 || y < 0 || width < 0 || height < 0 || x + width > Width || y + height > Height)
            throw new ArgumentOutOfRangeException(nameof(x), $"{width} x {height} at {x}, {y} of {Width} x {Height}");
        if (width == 0 || height == 0)
            return;
        var pitch = Math.Max(width, rowLength);
        var needed = SizeOf(Pixels, pitch, height - 1) + SizeOf(Pixels, width, 1);
        if (Pixels is GpuPixels.Dxt1 or GpuPixels.Dxt5 or GpuPixels.Depth || data.Length < needed)
            throw new ArgumentException($"{data.Length} bytes can't change {width} x {height} pixels of {Pixels}");
        GpuState.Edit(Id);
        var gl = Gpu.Api;
        if (rowLength != 0)
            gl.PixelStore(PixelStoreParameter.UnpackRowLength, rowLength);
        fixed (byte* first = data)
            gl.TexSubImage2D(Flat, 0, x, y, (uint)width, (uint)height, Outer, OuterType, first);
        if (rowLength != 0)
            gl.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
    }

    /// <summary>Makes the smaller levels from the largest.</summary>
    public void MakeLevels()
    {
        GpuState.Edit(Id);
        Gpu.Api.GenerateMipmap(Flat);
        GpuFences.Hold();
    }

    public void Sample(GpuFilter filter, GpuWrap across, GpuWrap along)
    {
        GpuState.Edit(Id);
        var gl = Gpu.Api;
        var small = (filter, Levels > 1) switch
        {
            (GpuFilter.Point, false) => TextureMinFilter.Nearest,
            (GpuFilter.Point, true) => TextureMinFilter.NearestMipmapNearest,
            (_, false) => TextureMinFilter.Linear,
            (GpuFilter.Bilinear, _) => TextureMinFilter.LinearMipmapNearest,
            _ => TextureMinFilter.LinearMipmapLinear,
        };
        gl.TexParameter(Flat, TextureParameterName.TextureMinFilter, (int)small);
        gl.TexParameter(Flat, TextureParameterName.TextureMagFilter,
            (int)(filter == GpuFilter.Point ? TextureMagFilter.Nearest : TextureMagFilter.Linear));
        gl.TexParameter(Flat, TextureParameterName.TextureWrapS, (int)Code(across));
        gl.TexParameter(Flat, TextureParameterName.TextureWrapT, (int)Code(along));
        if (Gpu.MostAnisotropy > 1 && Levels > 1)
            gl.TexParameter(Flat, (TextureParameterName)0x84FE, filter == GpuFilter.Trilinear ? Gpu.MostAnisotropy : 1);
    }

    public void Bind(int unit) => GpuState.Texture(unit, Id);

    public void Dispose()
    {
        if (Id != 0 && Gpu.IsReady)
        {
            GpuState.DroppedTexture(Id);
            Gpu.Api.DeleteTexture(Id);
        }
        Id = 0;
    }

    InternalFormat Inner => Pixels switch
    {
        GpuPixels.Alpha8 => InternalFormat.R8,
        GpuPixels.Rg8 => InternalFormat.RG8,
        GpuPixels.SignedRg8 => InternalFormat.RG8SNorm,
        GpuPixels.Dxt1 => InternalFormat.CompressedRgbaS3TCDxt1Ext,
        GpuPixels.Dxt5 => InternalFormat.CompressedRgbaS3TCDxt5Ext,
        GpuPixels.Depth => InternalFormat.DepthComponent24,
        _ => InternalFormat.Rgba8,
    };

    PixelFormat Outer => Pixels switch
    {
        GpuPixels.Alpha8 => PixelFormat.Red,
        GpuPixels.Rg8 or GpuPixels.SignedRg8 => PixelFormat.RG,
        GpuPixels.Depth => PixelFormat.DepthComponent,
        _ => PixelFormat.Rgba,
    };

    PixelType OuterType => Pixels switch
    {
        GpuPixels.SignedRg8 => PixelType.Byte,
        GpuPixels.Depth => PixelType.UnsignedInt,
        _ => PixelType.UnsignedByte,
    };

    static TextureWrapMode Code(GpuWrap wrap) => wrap switch
    {
        GpuWrap.Clamp => TextureWrapMode.ClampToEdge,
        GpuWrap.Mirror => TextureWrapMode.MirroredRepeat,
        _ => TextureWrapMode.Repeat,
    };
}
