using ZyrMobile.IO;

namespace ZyrMobile.Stage.Rendering;

/// <summary>Effect files, each read once.</summary>
public static class ZyrEffectAsset
{
    /// <summary>Reads effects that will be needed soon, on the worker that calls.</summary>
    public static void ReadAhead(IEnumerable<string> paths, GameFileSystem files) { }

    /// <summary>Drops what was read ahead and never asked for.</summary>
    public static void ForgetAhead() { }
}
