/*
 * Checks how a computer is identified to the server: the device block and login request, the
 * identifiers kept on disk, and the cleaning of hardware values before they are hashed or shown.
 * The identifiers live in static members that the packet builders read, so each test works in its
 * own temporary folder and Dispose clears those statics afterwards.
 */
using System.Text;

namespace ZyrMobile.Tests.Core.Net;

public sealed class DeviceInfoTests : IDisposable
{
    const string Hwid = "0123456789abcdef0123456789abcdef";

    readonly string root = Directory.CreateTempSubdirectory().FullName;

    public void Dispose()
    {
        Directory.Delete(root, recursive: true);
        // Statics outlive the test object; a key left here would change where a later test's
        // identifier comes from.
        PcDeviceInfo.Key = PcDeviceInfo.Iv = null;
        DeviceInfo.Hwid = DeviceInfo.Identifier = DeviceInfo.OsVersion = null;
        DeviceInfo.PcDevice = null;
    }

    [Fact]
    public void TheDeviceBlockIsCountedAndPlain()
    {
        var block = DeviceInfo.ListDevice(0, Hwid, "id", null, "10.0", "")!;
        // 47 counts what follows the first two bytes: 33 for the upper-cased id and its zero, then
        // 4, 2, 6 and 2 for the texts with their lengths. Null is written like an empty text.
        Assert.Equal([47, 0, .. "0123456789ABCDEF0123456789ABCDEF"u8, 0, 2, 0, .. "id"u8, 0, 0, 4, 0, .. "10.0"u8, 0, 0], block);
        Assert.Null(DeviceInfo.ListDevice(0, Hwid[1..], "id", "", "", ""));
        Assert.Null(DeviceInfo.ListDevice(0, Hwid, "id", "", "\u00e9", ""));
        Assert.Equal([1, .. Encoding.ASCII.GetBytes(Hwid.ToUpperInvariant())], DeviceInfo.LoginRequest(Hwid).Bytes());
    }

    [Fact]
    public void ARefusalMustBeWhole()
    {
        Assert.True(DeviceInfo.TryReadLoginRefusal(Received.Of(0x123C, [2, 0, .. "no"u8]), out var text));
        Assert.Equal("no", text);
        // The length says 3 but only 2 letters follow, so no partial text is accepted.
        Assert.False(DeviceInfo.TryReadLoginRefusal(Received.Of(0x123C, [3, 0, .. "no"u8]), out _));
    }

    [Fact]
    public void AComputerWithoutAnIdKeepsTheOneItMade()
    {
        ZyrDeviceIds.Init(root, machineId: null);
        var (hwid, identifier) = (DeviceInfo.Hwid, DeviceInfo.Identifier);
        Assert.True(DeviceInfo.IsHwid(hwid) && DeviceInfo.IsIdentifier(identifier));
        Assert.Equal(0, DeviceInfo.HwidError);
        Assert.NotNull(DeviceInfo.ListDevice());

        // The same folder gives back what the first call stored.
        ZyrDeviceIds.Init(root, machineId: null);
        Assert.Equal((hwid, identifier), (DeviceInfo.Hwid, DeviceInfo.Identifier));
        ZyrDeviceIds.Init(root, "the machine's own id");
        Assert.NotEqual(hwid, DeviceInfo.Hwid);
    }

    [Fact]
    public void AnIdentifierComesFromTheNamesThenFromTheKeptFile()
    {
        var file = Path.Combine(root, PcDeviceInfo.IdentifierFile);
        string Load(out PcDeviceInfo.IdentifierFrom from) => PcDeviceInfo.LoadIdentifier("pc"u8.ToArray(), "me"u8.ToArray(), file, PcDeviceInfo.Random15, out from);

        var made = Load(out var source);
        Assert.Equal(PcDeviceInfo.IdentifierFrom.New, source);
        File.WriteAllText(file, $"  {made.ToLowerInvariant()}\r\n");
        Assert.Equal(made.ToLowerInvariant(), Load(out source));
        Assert.Equal(PcDeviceInfo.IdentifierFrom.Kept, source);
        File.WriteAllText(file, new string(' ', 23) + made);
        // Short padding is trimmed, but behind 23 spaces the kept identifier is no longer found.
        Assert.NotEqual(made, Load(out _));

        PcDeviceInfo.Key = new byte[32];
        PcDeviceInfo.Iv = new byte[16];
        // With key and IV set the names decide, even though a file is still there, and the same
        // names give the same result.
        var named = Load(out source);
        Assert.Equal(PcDeviceInfo.IdentifierFrom.Names, source);
        Assert.True(DeviceInfo.IsIdentifier(named));
        Assert.Equal(named, Load(out _));
    }

    [Fact]
    public void HardwareValuesAreCleanedBeforeTheyCount()
    {
        byte[] Of(string text) => Encoding.ASCII.GetBytes(text);
        Assert.Equal("boardbiosdisk001A2Buuid"u8, PcHardwareId.Text(Of("board"), Of("bios"), Of(" disk\t"), Of("00:1A:2B"), Of("uuid")));
        // Nothing but empty and null values gives no id at all, while a single byte in one of them
        // is enough.
        Assert.Null(PcHardwareId.Compute([[], null, [], [], []]));
        Assert.True(DeviceInfo.IsHwid(PcHardwareId.Compute([[1], null, null, null, null])));
        Assert.Equal("2024-01-31 13:05:09", PcDeviceInfo.FormatInstallDate("20240131130509.000000+060"));
        // The first 14 characters must be digits; otherwise the date is left empty.
        Assert.Equal("", PcDeviceInfo.FormatInstallDate("2024-131130509"));
    }
}
