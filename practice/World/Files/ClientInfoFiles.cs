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
        var divisions = new ByteWriter();
        divisions.U8(Locale);
        divisions.U8(1);
        Terminated(Names.Account.Farm);
        divisions.U8(1);
        Terminated(PacketServer.Host);
        folder.Write(Archive, "DIVISIONINFO.TXT", divisions.ToArray());
        folder.Write(Archive, "SV.T", ClientInfo.EncodeVersion(Version));
        WritePort(folder.Root, NoPort);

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
