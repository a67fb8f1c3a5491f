using ZyrMobile.Release;

namespace ZyrMobile.Tests.Core;

public sealed class ServerConfigLinesTests
{
    const string Good = """
        # Für alle
        serial=0
        expires=1830000000
        locale=22
        port=15779
        gateway=login.example.org
        gateway = 192.0.2.7
        relay=far east
        region=Far East|far.example.org,2001:db8::1|15780
        download=https://files.example.org/game/
        appversion=3

        """;

    [Fact]
    public void GoodLinesPass() => Assert.Empty(ServerConfigLines.Problems(Good, build: 3));

    [Theory]
    [InlineData("gateway=https://login.example.org:15779/", "no host")]
    [InlineData("gateway=login.example.org:15779", "no host")]
    [InlineData("gateway=löwe.example.org", "ASCII")]
    [InlineData("region=Near|near.example.org:15779", "no host")]
    [InlineData("region=far east|near.example.org", "two regions")]
    [InlineData("relay=Nowhere", "no region")]
    [InlineData("appversion=4", "build 3")]
    [InlineData("apversion=2", "no game knows")]
    [InlineData("Gateway=login.example.org", "no game knows")]
    [InlineData("expires=2027-12-28", "no Unix time")]
    [InlineData("expires=1830000000000", "no Unix time")]
    [InlineData("port=15780", "more than 1")]
    [InlineData("download=http://files.example.org", "no https link")]
    [InlineData("login.example.org", "KEY=VALUE")]
    public void ALineThatWouldLockPlayersOutIsNamed(string line, string why)
    {
        var problem = ServerConfigLines.Problems(Good + line, build: 3).Last();
        Assert.StartsWith($"line 12, \"{line}\": ", problem, StringComparison.Ordinal);
        Assert.Contains(why, problem, StringComparison.Ordinal);
    }
}
