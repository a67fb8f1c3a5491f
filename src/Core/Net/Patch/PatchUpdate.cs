using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>What the gateway offers to a client whose game files are out of date.</summary>
public sealed class PatchUpdate
{
    /// <summary>The download server.</summary>
    public string Host { get; set; } = "";
    public ushort Port { get; set; }

    /// <summary>The client version once the files are in place.</summary>
    public uint Version { get; set; }
    public List<PatchFile> Files { get; } = [];

    /// <summary>The same only for the very same list; an interrupted patch goes on by it.</summary>
    public string Fingerprint()
    {
        var text = new StringBuilder().Append(CultureInfo.InvariantCulture, $"{Version}|{Files.Count}");
        foreach (var file in Files)
            text.Append(CultureInfo.InvariantCulture, $"|{file.Id},{file.Size},{(file.ToPk2 ? 1 : 0)},{file.Path}\\{file.Name}");
        return GameManifest.Hex(SHA256.HashData(Encoding.UTF8.GetBytes(text.ToString())));
    }
}

/// <param name="Size">Bytes that the download server sends.</param>
/// <param name="ToPk2">The desktop client keeps the file inside an archive.</param>
public readonly record struct PatchFile(uint Id, string Name, string Path, uint Size, bool ToPk2);
