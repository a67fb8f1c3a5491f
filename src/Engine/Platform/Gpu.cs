using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace ZyrMobile.Engine.Platform;

/// <summary>
/// The graphics device: one context, used from the main thread. Everything behind it keeps the state it has
/// set, so that only changes reach the driver.
/// </summary>
public static class Gpu
{
    static GL? api;

    public static bool IsReady => api != null;
    public static string Device { get; private set; } = "";
    public static int LargestTexture { get; private set; }

    /// <summary>Four-float texels that one buffer may show to shaders. Lower it to draw as on a smaller device.</summary>
    public static int LargestTexels { get; set; }

    /// <summary>DXT1 and DXT5 can be uploaded as they are.</summary>
    public static bool HasDxt { get; private set; }

    internal static float MostAnisotropy { get; private set; } = 1;

    /// <summary>There is no graphics card: the processor draws.</summary>
    internal static bool IsSoftware { get; private set; }

    internal static GL Api => api ?? throw new InvalidOperationException("No window or off-screen context is open yet");

    /// <summary>Takes over a context that is current now.</summary>
    internal static void Start(GL gl)
    {
        api = gl;
        Device = $"{gl.GetStringS(StringName.Renderer)}, {gl.GetStringS(StringName.Version)}";
        IsSoftware = Device.Contains("llvmpipe") || Device.Contains("softpipe") || Device.Contains("SwiftShader");
        LargestTexture = gl.GetInteger(GetPName.MaxTextureSize);
        LargestTexels = gl.GetInteger(GetPName.MaxTextureBufferSize);
        for (uint i = 0; i < gl.GetInteger(GetPName.NumExtensions); i++)
            switch (gl.GetStringS(StringName.Extensions, i))
            {
                case "GL_EXT_texture_compression_s3tc":
                    HasDxt = true;
                    break;
                case "GL_EXT_texture_filter_anisotropic" or "GL_ARB_texture_filter_anisotropic":
                    // Drawing with the processor takes four times as long with it.
                    MostAnisotropy = IsSoftware ? 1 : Math.Min(gl.GetFloat((GLEnum)0x84FF), 8);
                    break;
            }
        GpuState.Begin();
        if (IsSoftware)
            KeepMemory();
    }

    // A driver that draws with the processor asks for the same blocks in every frame and frees them again. The C
    // library of most Linux systems would hand them back to the system each time, page by page.
    static void KeepMemory()
    {
        const int TrimThreshold = -1, KeptBytes = 256 << 20;
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libc.so.6", out var library))
            return;
        if (NativeLibrary.TryGetExport(library, "mallopt", out var set))
            unsafe
            {
                _ = ((delegate* unmanaged<int, int, int>)set)(TrimThreshold, KeptBytes);
            }
    }

    /// <summary>The context is about to close: everything that lives on it must go.</summary>
    public static event Action? Stopping;

    internal static void Stop()
    {
        Stopping?.Invoke();
        GpuFences.Forget();
        api = null;
    }
}
