/*
 * Covers a signed text file that tells a client where its servers are: signing it, verifying it
 * against a list of public keys, parsing its key=value lines and raising its serial for the next
 * issue. The tests mostly go through Read, which fixes the time at Now and passes on the last
 * accepted serial. A file that fails its signature isn't parsed; after that come the required
 * values, the expiry and the rollback check, and the first fault is the one reported.
 */
using ZyrMobile.Crypto;

namespace ZyrMobile.Tests.Core.Net;

public sealed class SignedServerConfigTests
{
    const long Now = 1_000;
    const string Least = "serial=7\nexpires=1000\nlocale=22\nport=15779\ngateway=one.example\n";

    static readonly byte[] Seed = [.. Enumerable.Range(0, 32).Select(i => (byte)i)];
    static readonly byte[] Key = Ed25519.PublicKeyFromSeed(Seed);

    /// <summary>
    /// An Ed25519 public key has 32 bytes. The 31-byte entry comes first to show that an unusable
    /// key is passed over and the next one is tried.
    /// </summary>
    static ServerConfigResult Read(string file, int lastSerial = 0) =>
        SignedServerConfig.VerifyAndParse(file, [new byte[31], Key], Now, lastSerial);

    [Fact]
    public void ASignedFileTellsWhereTheServersAre()
    {
        // Relay names are resolved once the whole text is read: "relay = far" comes before its
        // region, with spaces and in another case, and still marks it, while Nowhere is reported
        // last. A bad optional line is listed as rejected and leaves the earlier value in place,
        // as with pingport 15780.
        var payload = Least + """
            # a comment
            relay = far
            region=Near|a.example,b.example|15000
            region=Far|c.example
            region=near|d.example
            region=Bad_name|e.example
            relay=Nowhere
            pingport=15780
            pingport=70000
            download=https://files.example/game//
            download=https://files.example/game
            download=http://plain.example
            appversion=120
            appversion=0
            apk=https://Files.example/Game.APK
            apk=https://user@files.example/game.apk
            """;
        // Line ends don't matter.
        var result = Read(SignedServerConfig.Sign(payload, Seed).Replace("\n", "\r\n"));

        Assert.True(result.Ok, result.Message);
        Assert.Equal((7, 22, 15779, 15780), (result.Serial, result.Info!.Locale, result.Info.GatewayPort, result.Info.PingPort));
        // The plain gateway one.example forms no division of its own once there are regions.
        Assert.Equal([("Near", 15000, false), ("Far", 0, true)], result.Info.Divisions.Select(d => (d.Name, (int)d.Port, d.Relay)));
        // Both https lines come down to the same address with a single slash at the end, so it is
        // listed once.
        Assert.Equal(["https://files.example/game/"], result.DownloadUrls);
        Assert.Equal(["http://plain.example"], result.RejectedDownloads);
        // The host is put in lower case, but the path keeps its case.
        Assert.Equal(["https://files.example/Game.APK"], result.ApkUrls);
        Assert.Equal(["appversion=0", "apk=https://user@files.example/game.apk"], result.RejectedAppUpdate);
        Assert.Equal(
            [
                "region=near|d.example (the name again)", "region=Bad_name|e.example (bad name)",
                "pingport=70000 (bad port)", "relay=Nowhere (no such region)",
            ],
            result.RejectedRegions);
        // Version 0 asks for no update although it is below 120.
        Assert.Equal([false, true, false], new[] { 0, 119, 120 }.Select(result.NeedsAppUpdate));
    }

    [Fact]
    public void WithoutRegionsAllGatewaysFormOne()
    {
        var result = Read(SignedServerConfig.Sign(SignedServerConfig.MakePayload(1, Now, 0, 1, ["a", " ", " b "], null), Seed));
        var division = Assert.Single(result.Info!.Divisions);
        Assert.Equal("Kestrava", division.Name);
        Assert.Equal(["a", "b"], division.Gateways);
    }

    /// <summary>
    /// The rows also fix the order of the checks: the one with expires=999 has serial 1, which is
    /// older than 7 too, yet expiry is what gets reported. Key names are case-sensitive, and a
    /// region doesn't make up for a missing gateway line.
    /// </summary>
    [Theory]
    [InlineData("", ServerConfigError.BadFormat, "serial missing")]
    [InlineData("Serial=1", ServerConfigError.BadFormat, "serial missing")]
    [InlineData("serial=1\nserial=x", ServerConfigError.BadFormat, "expires missing")]
    [InlineData("serial=1\nexpires=5\nlocale=256", ServerConfigError.BadFormat, "locale out of range")]
    [InlineData("serial=1\nexpires=5\nlocale=0\nport=0", ServerConfigError.BadFormat, "port out of range")]
    [InlineData("serial=1\nexpires=5\nlocale=0\nport=1\nregion=A|b", ServerConfigError.BadFormat, "no gateway")]
    [InlineData("serial=1\nexpires=999\nlocale=0\nport=1\ngateway=a", ServerConfigError.Expired, "config expired")]
    [InlineData("serial=6\nexpires=1000\nlocale=0\nport=1\ngateway=a", ServerConfigError.Rollback, "serial older than the last accepted")]
    public void SignedNonsenseNamesItsFirstFault(string payload, ServerConfigError error, string message)
    {
        var result = Read(SignedServerConfig.Sign(payload, Seed), lastSerial: 7);
        Assert.Equal((false, error, message), (result.Ok, result.Error, result.Message));
    }

    [Fact]
    public void NothingUnsignedIsRead()
    {
        var file = SignedServerConfig.Sign(Least, Seed);
        // The limits are inclusive: a serial equal to the last accepted one passes, and so does an
        // expiry equal to Now.
        Assert.True(Read(file, lastSerial: 7).Ok);
        Assert.Equal(ServerConfigError.BadSignature, Read(file.Replace("one.example", "two.example")).Error);
        Assert.Equal("no public key configured", SignedServerConfig.VerifyAndParse(file, [], Now, 0).Message);
        Assert.Equal("empty file", Read("").Message);
        Assert.Equal("bad magic", Read(" " + file).Message);
        Assert.Equal("no signature line", Read("ZYRCFG1\n").Message);
        Assert.Equal("signature not base64", Read("ZYRCFG1\n!\n").Message);
        // AAAA is valid base64 but decodes to 3 bytes, where an Ed25519 signature has 64.
        Assert.Equal("signature wrong length", Read("ZYRCFG1\nAAAA\n").Message);
        // The padding also changes the signed text, so this answer shows that the size is checked
        // before the signature.
        Assert.Equal("file too large", Read(file.PadRight(16385, '#')).Message);

        // Characters outside ASCII are signed as question marks, so they are read as such: nobody can swap one for another.
        var named = SignedServerConfig.Sign(Least + "gateway=b\u00fccher", Seed);
        Assert.Equal("b?cher", Read(named).Gateways[1]);
        Assert.Equal("b?cher", Read(named.Replace('\u00fc', '\u4e16')).Gateways[1]);
    }

    [Theory]
    [InlineData("a=1\nserial=41\r\nb=2", "a=1\nserial=42\r\nb=2", 42)]
    [InlineData("serial=2147483647", null, -1)]
    [InlineData("serial=x\nserial=1", null, -1)]
    [InlineData(null, null, -1)]
    public void SerialsRiseByOne(string? payload, string? bumped, int serial)
    {
        // Just the number is replaced, and mixed line ends stay as they were. The first serial
        // line decides, so an unreadable one gives null and -1 even with a good one after it;
        // int.MaxValue has no successor and ends the same way.
        Assert.Equal(bumped, SignedServerConfig.BumpSerial(payload, out var found));
        Assert.Equal(serial, found);
    }

    [Theory]
    [InlineData("serial=0", 41, 42)]
    [InlineData("serial=50", 41, 51)]
    [InlineData("serial=0", int.MaxValue, -1)]
    public void ANewListGoesOnFromTheLastSerial(string payload, int last, int serial)
    {
        // The new serial is one above the larger of the two numbers: 0 and 41 give 42, 50 and 41
        // give 51.
        SignedServerConfig.BumpSerial(payload, out var found, last);
        Assert.Equal(serial, found);
    }
}
