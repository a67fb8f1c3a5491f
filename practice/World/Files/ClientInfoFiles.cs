using System.Globalization;
using System.Text;
using ZyrMobile.Client;
using ZyrMobile.Practice.Servers;

namespace ZyrMobile.Practice.Files;

/// <summary>The three files that tell the client where to log in and how old its game files are.</summary>
public static class ClientInfoFiles
{
    const string Archive = "Media";
    const byte Locale = 22;
    const uint Version = 188;

    // Until servers run, nobody listens there.
    const int NoPort = 1;

    public static void Write(PracticeFolder folder)
    {
        WriteRegions(folder, several: false);
        folder.Write(Archive, "SV.T", ClientInfo.EncodeVersion(Version));
        WritePort(folder.Root, NoPort);
    }

    /// <summary>Tells of one region or of three, the last of which is closed.</summary>
    public static void WriteRegions(PracticeFolder folder, bool several)
    {
        var regions = new[] { (Names.Account.Farm, PacketServer.Host), (Names.Account.FarRegion, "localhost"), (Names.Account.ClosedRegion, "127.0.0.2") };
        var divisions = new ByteWriter();
        divisions.U8(Locale);
        divisions.U8((byte)(several ? regions.Length : 1));
        foreach (var (name, host) in regions[..(several ? regions.Length : 1)])
        {
            Terminated(name);
            divisions.U8(1);
            Terminated(host);
        }
        folder.Write(Archive, "DIVISIONINFO.TXT", divisions.ToArray());

        void Terminated(string text)
        {
            divisions.String(text);
            divisions.U8(0);
        }
    }

    /// <summary>Points a practice folder at servers that were just started.</summary>
    public static void WritePort(string root, int gatewayPort) =>
        File.WriteAllText(Path.Combine(root, Archive, "GATEPORT.TXT"), gatewayPort.ToString(CultureInfo.InvariantCulture), Encoding.ASCII);
}
