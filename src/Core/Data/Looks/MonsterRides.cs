using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>How monsters sit on what they ride.</summary>
public static partial class MonsterRides
{
    /// <summary>The bone of a mount on which its rider sits.</summary>
    public const string SaddleBone = "saddle";

    const byte Unknown = 255;

    // On the saddle, fixed to the mount, or moved by it.
    static readonly string[] RideTypes = ["none", "RT_FIXED", "RT_DUMMY"];

    /// <summary>255 for an unknown word.</summary>
    public static byte RideTypeOf(ReadOnlySpan<char> column) => TextCell.IndexOf(column, RideTypes) is >= 0 and var type ? (byte)type : Unknown;
}
