using System.Text;

namespace ZyrMobile.IO;

/// <summary>Text encodings of game files and messages.</summary>
public static partial class ZyrText
{
    public static readonly Encoding Latin1 = Encoding.Latin1;

    /// <summary>Game files' own strings are kept byte for byte, whatever code page they were written in.</summary>
    public static readonly Encoding Korean = Latin1;
}
