using System.Globalization;
using System.Text;
using ZyrMobile.Crypto;
using ZyrMobile.IO;

namespace ZyrMobile.Client;

/// <summary>What the game files tell about where and how to log in.</summary>
public sealed class ClientInfo
{
    /// <summary>Size of a version file written by <see cref="EncodeVersion"/>.</summary>
    public const int VersionFileSize = 1024;

    /// <summary>In the Media archive: the version of the game files.</summary>
    public const string VersionFile = "SV.T";

    const string Archive = "Media", DivisionFile = "DIVISIONINFO.TXT", PortFile = "GATEPORT.TXT";
    const int VersionStart = 4, BlockSize = 8;

    static readonly byte[] VersionKey = Encoding.ASCII.GetBytes("TIDEMARKLANTERN");

    /// <summary>The service's code, sent with every login step.</summary>
    public byte Locale { get; set; }
    public List<Division> Divisions { get; set; } = [];
    public ushort GatewayPort { get; set; }

    /// <summary>A port for latency probes; 0 when there is none.</summary>
    public ushort PingPort { get; set; }
    public uint Version { get; set; }

    public static ClientInfo Load(GameFileSystem files) => Load(name =>
        files.Read(Archive, name) ?? throw new FileNotFoundException($"{Archive}\\{name}"));

    public static ClientInfo LoadFromMediaDirectory(string folder) => Load(name => File.ReadAllBytes(Path.Combine(folder, name)));

    public static ClientInfo ParseDivisionInfo(byte[] bytes)
    {
        var reader = new ZyrBinaryReader(bytes);
        var info = new ClientInfo { Locale = reader.U8() };
        for (int divisions = reader.U8(); divisions > 0; divisions--)
        {
            var division = new Division { Name = Terminated(reader) };
            for (int gateways = reader.U8(); gateways > 0; gateways--)
                division.Gateways.Add(Terminated(reader));
            info.Divisions.Add(division);
        }
        return info;
    }

    public static ushort ParseGatePort(byte[] bytes)
    {
        var text = Encoding.ASCII.GetString(bytes).Trim('\0', ' ', '\r', '\n', '\t');
        return ushort.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var port)
            ? port
            : throw new FormatException($"{PortFile} holds no port");
    }

    public static uint ParseVersion(byte[] bytes)
    {
        var length = new ZyrBinaryReader(bytes).U32();
        var padded = ((long)length + BlockSize - 1) / BlockSize * BlockSize;
        if (padded > bytes.Length - VersionStart)
            throw new FormatException($"{VersionFile} claims {length} bytes and holds {bytes.Length - VersionStart}");
        var text = Encoding.ASCII.GetString(VersionCipher().Decode(bytes, VersionStart, (int)padded), 0, (int)length);
        var end = text.IndexOf('\0');
        return uint.TryParse(end < 0 ? text : text[..end], CultureInfo.InvariantCulture, out var version)
            ? version
            : throw new FormatException($"{VersionFile} did not decode to a version number");
    }

    public static byte[] EncodeVersion(uint version)
    {
        var digits = Encoding.ASCII.GetBytes(version.ToString(CultureInfo.InvariantCulture));
        var enciphered = VersionCipher().Encode(digits, 0, digits.Length);
        var file = new byte[VersionFileSize];
        file[0] = (byte)enciphered.Length;
        enciphered.CopyTo(file, VersionStart);
        return file;
    }

    static ClientInfo Load(Func<string, byte[]> read)
    {
        var info = ParseDivisionInfo(read(DivisionFile));
        info.GatewayPort = ParseGatePort(read(PortFile));
        info.Version = ParseVersion(read(VersionFile));
        return info;
    }

    static string Terminated(ZyrBinaryReader reader)
    {
        var text = reader.String();
        reader.Skip(1);
        return text;
    }

    static Blowfish VersionCipher() => new(VersionKey, 0, BlockSize);
}
