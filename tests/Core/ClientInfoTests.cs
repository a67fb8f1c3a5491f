/*
 * Checks how the client's division, gateway port and version files are read, and how build names
 * are parsed. The loading test writes the files one by one into a temporary game folder, then
 * reads them both through GameFileSystem and straight from the Media directory. The other tests
 * work on byte arrays and strings alone. The shared Divisions bytes serve as the good sample and,
 * cut short, as the damaged one.
 */
using ZyrMobile.Client;

namespace ZyrMobile.Tests.Core;

public sealed class ClientInfoTests : IDisposable
{
    // Locale 22; one division "West" with two gateways.
    static readonly byte[] Divisions =
    [
        22, 1, 4, 0, 0, 0, .. "West"u8, 0,
        2, 3, 0, 0, 0, .. "one"u8, 0, 3, 0, 0, 0, .. "two"u8, 0,
    ];

    /// <summary>
    /// xUnit builds a new instance for each test case, so each gets its own folder and Dispose
    /// removes it afterwards.
    /// </summary>
    readonly string root = Directory.CreateTempSubdirectory().FullName;

    public void Dispose() => Directory.Delete(root, recursive: true);

    [Fact]
    public void ReadsTheThreeFilesAndNamesTheFirstMissingOne()
    {
        var media = Directory.CreateDirectory(Path.Combine(root, "Media")).FullName;
        using var files = GameFileSystem.Open(root);
        // The file system is opened before the files exist, so it is refreshed after each write to
        // take notice of the new one.
        void Put(string name, byte[] bytes)
        {
            File.WriteAllBytes(Path.Combine(media, name), bytes);
            files.Refresh();
        }

        Put("DIVISIONINFO.TXT", Divisions);
        // GATEPORT.TXT and SV.T are both missing here; the exception names the port file, and its
        // message is just the relative path.
        Assert.Equal("Media\\GATEPORT.TXT", Assert.Throws<FileNotFoundException>(() => ClientInfo.Load(files)).Message);
        // The line break and the zero byte after the digits must not spoil the number.
        Put("GATEPORT.TXT", "15779\r\n\0"u8.ToArray());
        Put("SV.T", ClientInfo.EncodeVersion(188));

        foreach (var info in new[] { ClientInfo.Load(files), ClientInfo.LoadFromMediaDirectory(media) })
        {
            Assert.Equal((22, 15779, 188u), (info.Locale, info.GatewayPort, info.Version));
            var division = Assert.Single(info.Divisions);
            Assert.Equal("West", division.Name);
            Assert.Equal(["one", "two"], division.Gateways);
            Assert.Equal((0, false), (division.Port, division.Relay));
        }
    }

    [Theory]
    [InlineData(0u, 8)]
    [InlineData(188u, 8)]
    [InlineData(uint.MaxValue, 16)]
    public void AVersionFileReadsBack(uint version, byte length)
    {
        var file = ClientInfo.EncodeVersion(version);
        Assert.Equal(1024, file.Length);
        // The first byte tells the length of the encoded part, which grows in steps of 8: three
        // digits fit in 8 bytes, the ten of uint.MaxValue take 16. The file stays 1024 bytes long
        // either way.
        Assert.Equal(length, file[0]);
        Assert.Equal(version, ClientInfo.ParseVersion(file));
    }

    [Fact]
    public void DamagedFilesFail()
    {
        // Cutting three bytes leaves only the "t" of "two", although its length still says 3.
        Assert.Throws<FormatException>(() => ClientInfo.ParseDivisionInfo(Divisions[..^3]));
        // 65536 is one more than a 16-bit port can hold.
        Assert.Throws<FormatException>(() => ClientInfo.ParseGatePort("65536"u8.ToArray()));
        var file = ClientInfo.EncodeVersion(188);
        file[5] ^= 1;
        Assert.Equal("SV.T did not decode to a version number", Assert.Throws<FormatException>(() => ClientInfo.ParseVersion(file)).Message);
        // The length field claims far more than the 16 bytes behind it, and this must end in a
        // FormatException, not in a read past the end.
        Assert.Throws<FormatException>(() => ClientInfo.ParseVersion([255, 255, 255, 255, .. new byte[16]]));
    }

    [Theory]
    [InlineData("0.1.57", 57)]
    [InlineData("0.1.0", 0)]
    [InlineData("0.1.", 0)]
    [InlineData("0.1. 5", 0)]
    [InlineData("0.1.-5", 0)]
    [InlineData("0.2.5", 0)]
    [InlineData("0.1.2100000001", 0)]
    public void BuildNamesHoldTheirNumber(string name, int code)
    {
        // A refused name leaves 0 in found, so 0 can't be a valid build. Blanks, signs and another
        // prefix are refused, and so is 2100000001, although it fits an int.
        Assert.Equal(code != 0, AppVersion.TryParseName(name, out var found));
        Assert.Equal(code, found);
        if (code != 0)
            Assert.Equal(name, AppVersion.Name(code));
    }
}
