using KestravaSecurityApi;

namespace ZyrMobile.Tests.Core.Net;

public sealed class ClientSettingsTests
{
    static ClientSettings Of(params (string Key, string? Value)[] rows) =>
        new(rows.Select(row => KeyValuePair.Create(row.Key, row.Value)));

    static Packet Part(byte index, byte count, params (string Key, string Value)[] rows) => Received.Of(0x1239, packet =>
    {
        packet.WriteUInt8(index);
        packet.WriteUInt8(count);
        packet.WriteUInt16(rows.Length);
        foreach (var (key, value) in rows)
        {
            packet.WriteAscii(key);
            packet.WriteAscii(value);
        }
    });

    [Fact]
    public void AnAnswerComesInParts()
    {
        var parts = new ClientSettings.Parts();
        Assert.Null(parts.Read(Part(0, 2, ("stale", "1"))));
        Assert.Null(parts.Read(Part(0, 3, ("a", "1"), ("b", "2"))));
        Assert.Null(parts.Read(Part(1, 3, ("a", "3"))));
        var settings = parts.Read(Part(2, 3, ("c", "")))!;
        Assert.Equal((3, "3", "2", ""), (settings.Count, settings.GetString("a", null), settings.GetString("b", null), settings.GetString("c", null)));

        // A text that is too long discards what came before it.
        parts.Read(Part(0, 2, ("a", "1")));
        Assert.Null(parts.Read(Part(1, 2, ("b", new string('x', 4001)))));
        Assert.Equal(1, parts.Read(Part(1, 2, ("b", new string('x', 4000))))!.Count);
        Assert.Null(parts.Read(Received.Of(0x1239, 0, 1, 255, 255)));
    }

    [Fact]
    public void TheNumberOfKeysIsBounded()
    {
        var parts = new ClientSettings.Parts();
        var keys = Enumerable.Range(0, ClientSettings.MaxRows + 1).Select(i => (i.ToString(), "old")).ToArray();
        parts.Read(Part(0, 2, keys));
        var settings = parts.Read(Part(1, 2, ("0", "new")))!;
        Assert.Equal(ClientSettings.MaxRows, settings.Count);
        Assert.Equal("new", settings.GetString("0", null));
    }

    [Theory]
    [InlineData(" -12x", -12, false, true)]
    [InlineData("99999999999", int.MaxValue, false, true)]
    [InlineData("-99999999999", int.MinValue, false, true)]
    [InlineData("abc", 0, false, false)]
    [InlineData("1", 1, true, true)]
    [InlineData(" 1", 1, false, true)]
    [InlineData("True", 0, true, true)]
    [InlineData("yes", 0, false, false)]
    public void ReadsLooseNumbersAndStrictSwitches(string value, int number, bool isTrue, bool isOn)
    {
        var settings = Of(("key", value));
        Assert.Equal((number, isTrue, isOn), (settings.GetInt("key", 9), settings.GetBool("key", !isTrue), settings.IsOn("key")));
        Assert.Equal((9, true, false), (settings.GetInt("none", 9), settings.GetBool("none", true), settings.IsOn("none")));
    }

    [Theory]
    [InlineData("FF00FF00", 0xFF00FF00)]
    [InlineData("0xff00ff00", 0xFF00FF00)]
    [InlineData(" 12;", 0x12)]
    [InlineData("0xG1", 0)]
    [InlineData("-1", 0xFFFFFFFF)]
    [InlineData("123456789", 0xFFFFFFFF)]
    [InlineData("", 0)]
    public void ReadsColours(string text, uint argb) => Assert.Equal(argb, ClientSettings.HexColor(text));

    [Theory]
    [InlineData(" 7\t", 7)]
    [InlineData("100", 100)]
    [InlineData("101", 0)]
    [InlineData("0007", 0)]
    [InlineData("5%", 0)]
    public void ReadsFees(string text, int percent) => Assert.Equal(percent, ClientSettings.FeePercent(text));

    [Fact]
    public void SettingsBecomeTheConfiguration()
    {
        var config = Of(
            ("CLIENT_PET_FILTER_MAX_DEGREE", "12"), ("STALLNETWORK_ENABLE", "0"), ("SERVER_STALL_NETWORK_ENABLE", "1"),
            ("CLIENT_USER_INTERFACE_AUTO_STATS", "true"), ("SERVER_STALL_NETWORK_FEE", "5")).ToConfig();
        Assert.Equal(("Kestrava Online", 12, false, 1, 5),
            (config.ServerName, config.PetFilterMaxDegree, config.EnableStallNetwork, config.AutoUpFlags, config.StallNetworkFeePercent));
    }

    [Fact]
    public void TheConfigurationPacketHasTwoLayouts()
    {
        Assert.Null(ServerClientConfig.Read(Received.Of(0x1234, new byte[47])));

        byte[] flags = [0, 0, 1, .. new byte[7], 3, 0, 120, .. new byte[35]];
        var old = ServerClientConfig.Read(Received.Of(0x1234, packet =>
        {
            packet.WriteUInt8Array(flags);
            packet.WriteAscii("Vale");
            packet.WriteAscii("");
            packet.WriteInt32(300);
            packet.WriteInt32(200);
        }))!;
        Assert.Equal((false, true, 0, 120), (old.Enable3Jobs, old.EnableCharacterBoundTag, old.AutoUpFlags, old.ServerMaxLevel));
        Assert.Equal(("Vale", 300, 200, -1), (old.ServerName, old.ChMasteryTotal, old.EuMasteryTotal, old.StallNetworkFeePercent));

        var extended = ServerClientConfig.Read(Received.Of(0x1234, [.. flags, 1, 0, 1, 1, 100, 0, 0, 0]))!;
        Assert.Equal((true, true, 3, 100), (extended.Enable3Jobs, extended.EnableStallNetwork, extended.AutoUpFlags, extended.StallNetworkFeePercent));
        Assert.Equal(-1, ServerClientConfig.Read(Received.Of(0x1234, [.. flags, 1, 0, 1, 1, 101, 0, 0, 0]))!.StallNetworkFeePercent);
    }

    [Fact]
    public void SwitchesKeepTheirBounds()
    {
        Assert.Equal((4, 0, 11, 7, 20000, true),
            (BrenxSwitches.MaxCharacters(null), BrenxSwitches.RaceRestriction(null), BrenxSwitches.SocketMinimumDegree(null),
                BrenxSwitches.PartyDefaults(null), BrenxSwitches.PurificationPillCooldownMs(null), BrenxSwitches.ItemPointsShown(null)));

        int[] With(string key, Func<ClientSettings?, int> read, params string[] values) => [.. values.Select(value => read(Of((key, value))))];
        Assert.Equal([3, 4, 4], With("MAX_CHARACTER_COUNT_PER_ACCOUNT", BrenxSwitches.MaxCharacters, "3", "5", "0"));
        Assert.Equal([127, 11, 11], With("SOCKETS_MINIMUM_REQUIRED_DEGREE", BrenxSwitches.SocketMinimumDegree, "127", "128", "-1"));
        Assert.Equal([5, 5, 7, 7, 0, 7, 7], With("PARTY_DEFAULT_SETTINGS", BrenxSwitches.PartyDefaults, "5", "13", "255", "256", "0", "0007", "-1"));

        Assert.True(BrenxSwitches.Flag(Of(("k", " True\n")), "k", false));
        Assert.False(BrenxSwitches.Flag(Of(("k", "t rue")), "k", true));
        Assert.True(BrenxWorldSwitches.Row(Of(("k", "t rue")), "k", out var on) && on);
        Assert.False(BrenxWorldSwitches.Row(Of(), "k", out _));
    }

    [Theory]
    [InlineData("-127", "0", -127, 0)]
    [InlineData("-64", "63", -64, 63)]
    [InlineData("-64", "64", -20, 20)]
    [InlineData("5", "5", -20, 20)]
    [InlineData("5", null, -20, 20)]
    public void TheTaxRangeIsBounded(string min, string? max, short low, short high)
    {
        var settings = Of([("FORTRESS_WAR_TAX_MIN_VALUE", min), .. max is null ? [] : new (string, string?)[] { ("FORTRESS_WAR_TAX_MAX_VALUE", max) }]);
        var range = FortressTaxRange.From(settings);
        Assert.Equal((low, high), (range.Min, range.Max));
    }
}
