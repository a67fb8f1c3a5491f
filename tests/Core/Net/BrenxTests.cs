/*
 * Checks the parts of a server's extra features that depend on settings, tables and layouts
 * instead of packets. Settings rows decide which links and icons appear, a table file names items,
 * and the menu column is built from the controls of an existing menu. The text tests cover what is
 * shown when a row, an argument or a percentage is missing or too long. The methods under test get
 * their input as arguments, so the tests share nothing but the Of helper.
 */
namespace ZyrMobile.Tests.Core.Net;

/// <summary>What a server's extra features are set up with.</summary>
public sealed class BrenxTests
{
    static ClientSettings Of(params (string Key, string? Value)[] rows) => new(rows.Select(row => KeyValuePair.Create(row.Key, row.Value)));

    [Theory]
    [InlineData("https://a", true)]
    [InlineData("HTTP://vale.example/a?b=c#d", true)]
    [InlineData("https:///", false)]
    [InlineData("https://", false)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("vale.example", false)]
    [InlineData("https://vale .example", false)]
    [InlineData("https://vale\\example", false)]
    [InlineData("https://vale\"example", false)]
    [InlineData("https://välé.example", false)]
    public void OnlyWholeWebAddressesAreLinks(string text, bool isLink) => Assert.Equal(isLink, BrenxLinks.IsWebLink(text, BrenxLinks.MaxWebLink));

    [Fact]
    public void SettingsChooseLinksAndTheirIcons()
    {
        const string address = "https://vale.example", website = "USER_INTERFACE_ENABLE_WEBSITE_LINK";
        // The line break after the address is trimmed. The other link has its icon switched on but
        // is no web address, so only one guide is left. "true" counts as on, like "1".
        var settings = Of((website, address + "\n"), ("USER_INTERFACE_ENABLE_DISCORD_LINK", "javascript:alert(1)"),
            ("USER_INTERFACE_ENABLE_DISCORD_ICON", "1"), ("USER_INTERFACE_ENABLE_WEBSITE_ICON", "true"), (BrenxIconGuides.StallIconSetting, "1"));
        var guides = new List<BrenxIconGuides.LinkGuide>();
        Assert.Equal(1, BrenxIconGuides.LinkGuidesShown(settings, guides));
        Assert.Equal([31110], guides.Select(guide => guide.Id));
        Assert.Equal((address, null), (BrenxIconGuides.LinkGuideLink(settings, 31110), BrenxIconGuides.LinkGuideLink(settings, 31114)));
        // A link beyond the limit is dropped whole, since a shortened address would lead
        // elsewhere.
        Assert.Null(BrenxLinks.MenuLink(Of((website, address + new string('x', BrenxLinks.MaxMenuLink))), website));

        // The setting alone isn't enough: the stall network must be enabled too.
        Assert.False(BrenxIconGuides.StallGuideShown(settings, new()));
        Assert.True(BrenxIconGuides.StallGuideShown(settings, new() { EnableStallNetwork = true }));
    }

    [Fact]
    public void TheMenuColumnCopiesTheMenu()
    {
        Ui2dtControl Control(int id, int parent, int x, int y, int width, int height, Ui2dtKind kind = Ui2dtKind.Button) =>
            new() { Id = id, ParentId = parent, X = x, Y = y, Width = width, Height = height, KindCode = (int)kind, TextKey = "OLD" };
        List<Ui2dtControl> menu =
        [
            Control(100, 83, 0, 0, 0, 0), Control(59, 0, 0, 0, 200, 300, Ui2dtKind.Frame), Control(62, 59, 4, 4, 192, 292, Ui2dtKind.Tile),
            Control(83, 59, 8, 10, 184, 24), Control(100, 83, 12, 12, 24, 20), Control(200, 83, 40, 11, 140, 22), Control(93, 59, 8, 35, 184, 24),
            Control(123, 59, 8, 235, 184, 24), Control(98, 59, 10, 261, 180, 4), Control(126, 59, 8, 268, 184, 24),
        ];
        // Without its last control, 126, the menu can't serve as a pattern. With the full menu but
        // no rows or links there is nothing to build, hence null.
        Assert.False(BrenxMenuLayout.CanBuild(menu[..^1]));
        Assert.Null(BrenxMenuLayout.Build(menu, [], []));

        // Frame and tile, two rows, the line, three links.
        var column = BrenxMenuLayout.Build(menu, ["a", "b"], ["x", "y", "z"])!;
        // Distances come from the menu. Rows are 35 - 10 = 25 apart, the line is 261 - 235 = 26
        // below the last row, at 61, and the links are 268 - 235 = 33 below it, at 68. Inner
        // controls keep their offset, such as 12 - 10 = 2.
        Assert.Equal([(59, 0), (62, 4), (1000, 10), (100, 12), (200, 11), (1001, 35), (100, 37), (200, 36), (98, 61), (1100, 68), (100, 70), (1101, 68), (100, 70), (1102, 68), (100, 70)],
            column.Select(control => (control.Id, control.Y)));
        // The links stand 268 - 68 = 200 higher than 126 did, so frame and tile shrink by 200,
        // from 300 and 292.
        Assert.Equal((100, 92), (column[0].Height, column[1].Height));
        Assert.All(column[2..], control => Assert.Equal("", control.TextKey));
        // Build works on copies; the menu that it was given keeps its height.
        Assert.Equal(300, menu[1].Height);

        var links = BrenxMenuLayout.Build(menu, [], ["1", "2", "3", "4", "5", "6"])!;
        // Five links are placed and the sixth is left out. They start 28 apart, and 30 + 5 * 28 =
        // 170 leaves the same 30 on the right of the 200 wide frame. Without rows there is no line
        // either.
        Assert.Equal([(30, 10), (32, 12), (58, 10), (60, 12), (86, 10), (88, 12), (114, 10), (116, 12), (142, 10), (144, 12)], links[2..].Select(control => (control.X, control.Y)));
        Assert.Equal(BrenxMenuLayout.MaxRows, BrenxMenuLayout.Build(menu, Enumerable.Repeat("", 20).ToList(), [])!.Count(control => control.ParentId == 59 && control.Id >= 1000));
    }

    [Fact]
    public void TheTableNamesItemsWithoutAdvancedElixirs()
    {
        var file = "1234\tNO_ADVANCED \r\n//5\tno_advanced\n0\tno_advanced\n-6\tno_advanced\n7\tother\tno_advanced\nno_advanced\n 8\tno_advanced\tmore"u8.ToArray();
        // The mark counts only in the second column, in either case and with spaces around it. Ids
        // must be above 0, so 0 and -6 drop out, as do the commented row and the one without an
        // id.
        Assert.Equal([8u, 1234u], ItemConfigRows.NoAdvanced(file).Order());
        // The good rows still stand at the front of the enlarged array, so the empty result comes
        // from the size, which is refused from exactly MaxFileBytes on.
        Array.Resize(ref file, ItemConfigRows.MaxFileBytes);
        Assert.Empty(ItemConfigRows.NoAdvanced(file));
    }

    [Fact]
    public void TextsFallBackAndAreCut()
    {
        Assert.Equal("Bob got +7", BrenxText.Printf("%s got +%d", ["Bob", "7"], 100));
        // An unknown %x and a lone % stay as they are and use up no argument.
        Assert.Equal("100% %x 50% Bob", BrenxText.Printf("100%% %x 50% %s", ["Bob"], 100));
        Assert.Equal("Bob g", BrenxText.Printf("%s got %s%%", ["Bob"], 5));
        // A lookup that returns the key itself counts as a missing row, and one that throws is
        // treated alike.
        Assert.Equal(["found", "else", "else"], new Func<string, string?>[] { _ => "found", key => key, _ => throw new InvalidOperationException() }.Select(lookup => BrenxText.Row(lookup, "KEY", "else")));
    }

    [Fact]
    public void OlderTooltipsNameTheSealAndNoShares()
    {
        Assert.Equal(["PARAM_RARE_FIRST", "PARAM_RARE_SECOND", "PARAM_RARE_FIRST2", null, null],
            new[] { (2, 4), (6, 5), (2, 31), (3, 4), (2, 0) }.Select(each => BrenxLookOptions.OldRareKey((byte)each.Item1, each.Item2)));
        // Only a bracket with a plus and a number goes, together with one space beside it. "(15%)"
        // has no plus and "(+%)" no number, so both stay.
        Assert.Equal("Attack 5 (15%) (+%) x", BrenxLookOptions.StripPercent("Attack 5 (+15%) (15%) (+%) (+-3%) x"));
    }
}
