using System.Text;

namespace ZyrMobile.Tests.Core.Hud;

public sealed class RegionBannerTests
{
    [Fact]
    public void RegionsHaveCodes()
    {
        var codes = RegionCodeTable.Parse(Encoding.Latin1.GetBytes(
            "1\t25000\txxx\n0\t25001\tABC\n 1\t \t25002\tVALE\tmore\r\n+1\t25002\tOTHER\n1\t25003\tA=B\n\tx\0-1\t25004rest\tMILL\n1\t"));
        Assert.Equal((3, "", "VALE", "A=", "MILL", ""),
            (codes.Count, codes.CodeOf(25000), codes.CodeOf(25002), codes.CodeOf(25003), codes.CodeOf(25004), codes.CodeOf(25002 + 65536)));
    }

    [Fact]
    public void ABannerShowsOncePerArea()
    {
        var codes = RegionCodeTable.Parse("1\t1\tX\n1\t2\tX\n1\t4\tY\n"u8);
        var state = new RegionBannerState();
        Assert.Equal("X", state.Arrived(1, codes));
        state.Shown("X");
        Assert.Null(state.Moved(2, codes));
        Assert.Null(state.Arrived(2, codes));
        Assert.Null(state.Moved(3, codes));
        Assert.Equal("X", state.Moved(1, codes));
        state.Shown("X");
        Assert.Equal("Y", state.Moved(4, codes));
    }

    [Fact]
    public void ATownNamesWhoHoldsItsFortress()
    {
        var towns = FortressTownTable.Parse(
            ["// none", "\uFEFF1\tFORT_B\tTOWN\t9", "1\tFORT_A\tTOWN", "1\tFORT_X\tVILLAGE", "0\tFORT_A\tMILL"],
            [new(7, "FORT_B", null, 0), new(3, "FORT_B", null, 0), new(1, "FORT_A", null, 0)]);
        Assert.Equal(2, towns.Count);
        Func<string, string?> texts = static key => key switch { "TOWN_01" => "Old town", "TOWN_02" => "xxx", "MILL_03" => "Level 5", _ => null };
        Assert.Equal("Old town |  | Reed (Ada), 100%", RegionBanner.Compose("TOWN", texts, towns,
            static fortress => fortress == 3 ? "Reed" : null, static _ => "Ada", "%s (%S), 100%%").ToString());
        Assert.Equal(" |  | ()", RegionBanner.Compose("VILLAGE", texts, towns, static _ => throw new InvalidOperationException(), null, "%s(%s)").ToString());
        Assert.Equal(" |  | Level 5", RegionBanner.Compose("MILL", texts, towns, null, null, null).ToString());
    }

    [Theory]
    [InlineData(ChatType.Private, "Ada", "hi", true, "Ada(to):hi", 0xFF9FFFFE, ChatType.Private)]
    [InlineData(ChatType.Party, "Ada", "hi", false, "Ada(Party):hi", 0xFF9AFFD0, ChatType.Party)]
    [InlineData(ChatType.AllGm, "GM", ";hi", false, "GM:hi", 0xFFFFFFFF, ChatType.All)]
    [InlineData(ChatType.Notice, "GM", "hi", false, "(Notice):hi", 0xFFFFAEC3, ChatType.AllGm)]
    [InlineData(ChatType.All, "", "hi", false, "hi", 0xFFFFFFFF, ChatType.All)]
    public void ChatLinesNameTheirSender(ChatType type, string sender, string text, bool outgoing, string line, uint argb, ChatType shownAs)
    {
        var written = HudRules.FormatChat(type, sender, text, outgoing, static key => key == "UIIT_CHATERR_WHISPER_TO_MESSAGE" ? "to" : null, out var color, out var routed);
        Assert.Equal((line, argb, shownAs), (written, color, routed));
    }
}
