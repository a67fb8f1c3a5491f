/*
 * Checks the guide icons and their web pages, the party number a player types in, and the choice
 * between old and new window files. The guide and party tests are calls that stand alone. The
 * window test isn't: BrenxOldUiFiles remembers what Decide settled, and IsOn and Served answer
 * from that, so the order of its calls matters.
 */
using System.Text;

namespace ZyrMobile.Tests.Core.Net;

/// <summary>Icons that the server gives out, its pages, and joining a party by number.</summary>
public sealed class WebGuideTests
{
    [Fact]
    public void GuidesComeAloneOrAsAList()
    {
        // Kind 1 is a list: the auto-equip flag, a two-byte count, then ids. Kind 3 brings a
        // single id.
        var list = WebGuideProtocol.ReadGuides(Received.Of(0xAA08, 1, 1, 2, 0, 7, 0, 0, 0, 8, 0, 0, 0))!;
        Assert.True(list.AutoEquip);
        Assert.Equal([7, 8], list.Ids);
        Assert.Equal([7], WebGuideProtocol.ReadGuides(Received.Of(0xAA08, 3, 7, 0, 0, 0))!.Ids);
        // Two ids are promised and one is there: the flag is kept, but no id at all.
        Assert.Equal((true, 0), WebGuideProtocol.ReadGuides(Received.Of(0xAA08, 1, 1, 2, 0, 7, 0, 0, 0)) is var cut ? (cut!.AutoEquip, cut.Ids.Count) : default);
        Assert.Null(WebGuideProtocol.ReadGuides(Received.Of(0xAA08, 2, 7, 0)));
    }

    [Fact]
    public void TablesHoldOnlyWebPages()
    {
        // The second row for page 1 doesn't replace the first. Page 2 isn't a web address and page
        // 3 is switched off, so both give null. Guide 8 has too few columns, and the number 1000
        // isn't taken.
        var tables = WebGuideTables.Parse(
            Encoding.ASCII.GetBytes("1\t\tNews\t1\t1\thttps://vale.example\ttrue\n1\t\t\t\t\thttps://later.example\t1\n2\t\t\t\t\tfile:///etc\t1\n3\t\t\t\t\thttps://vale.example\t0"),
            Encoding.ASCII.GetBytes("7\t\ta.ddj\t\t500\t2\t31068\t\n1000\t\ta\tb\t1\t1\t1\n8\t\ta"));
        Assert.Equal(["https://vale.example", null, null], Enumerable.Range(1, 3).Select(tables.Page));
        Assert.Equal(new WebGuideTables.GuideRow("a.ddj", "", 500, WebGuideTables.ActionWindow, "31068"), tables.Guide(7));
        Assert.Null(tables.Guide(8) ?? tables.Guide(1000));
    }

    /// <summary>
    /// Up to nine digits with leading zeros are a number; a tenth digit, a sign or a space makes it
    /// none.
    /// </summary>
    [Theory]
    [InlineData("000000001", 1u)]
    [InlineData("999999999", 999_999_999u)]
    [InlineData("0000000001", null)]
    [InlineData("00", null)]
    [InlineData("", null)]
    [InlineData("-1", null)]
    [InlineData("1 ", null)]
    public void PartiesHaveNumbers(string text, uint? number) => Assert.Equal(number, QuickPartyJoin.Number(text));

    [Fact]
    public void OldWindowsDontMixWithNewOnes()
    {
        // Case, slashes and a leading dot don't matter, but the folder does.
        Assert.Equal([41, 41, -1, -1], new[] { "./res_ui/GUILD.2dt", @"\res_ui\guild.2dt", "res_ui/nofile.2dt", "guild.2dt" }.Select(BrenxOldUiFiles.Find));
        ClientSettings all = Settings("true"), none = Settings("0");
        // Every old window is wanted, but one file of the guild window is missing. Decide returns
        // that window, and Served then withholds even the guild file that Find knows.
        Assert.Equal([OldUiSwitch.Guild], BrenxOldUiFiles.Decide(all, static name => name != "ZyrDll/OldUi/res_ui/guild_w.2dt"));
        Assert.True(BrenxOldUiFiles.IsOn(OldUiSwitch.Alchemy));
        Assert.Equal((32, -1), (BrenxOldUiFiles.Served("res_ui/nifenchantwnd.2dt"), BrenxOldUiFiles.Served("res_ui/guild.2dt")));
        BrenxOldUiFiles.Decide(none, static _ => true);
        // Alchemy stays on although its setting is 0, and the bare number 7 answers false instead
        // of throwing.
        Assert.Equal((true, false, false), (BrenxOldUiFiles.IsOn(OldUiSwitch.Alchemy), BrenxOldUiFiles.IsOn(OldUiSwitch.WorldMap), BrenxOldUiFiles.IsOn((OldUiSwitch)7)));

        static ClientSettings Settings(string value) => new(Enum.GetValues<OldUiSwitch>().Select(window => KeyValuePair.Create(BrenxOldUiFiles.RowOf(window)!, (string?)value)));
    }
}
