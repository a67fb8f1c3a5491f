namespace ZyrMobile.Tests.Core;

public sealed class LoadingScreenTests
{
    [Theory]
    [InlineData(0, 0, 1, "loading_europe_2")]
    [InlineData(1, 25000, 0, "loading_rebirth")]
    [InlineData(2, 25000, 0, "loading_zangan")]
    [InlineData(3, 26301, 0, "loading_loksan")]
    [InlineData(2, 32770, 0, "loading_royalmausoleum")]
    [InlineData(2, 32776, 0, "loading_china_1")]
    [InlineData(4, 23603, 0, "loading_thief2")]
    [InlineData(5, 0, 0, null)]
    public void ThePictureFollowsTheWay(int mode, ushort region, int random, string? name) =>
        Assert.Equal(name == null ? null : $@"interface\loading\{name}.ddj", LoadingScreen.Picture(mode, region, random));

    [Fact]
    public void ThePictureCoversEveryScreen()
    {
        Assert.Equal(new PlaceRect(0, -90, 1600, 1200), LoadingScreen.FillRect(1600, 900));
        Assert.Equal(new PlaceRect(-200, 0, 1600, 1200), LoadingScreen.FillRect(1200, 1200));
        Assert.Equal(default, LoadingScreen.FillRect(-1, 0));
    }
}
