/*
 * Checks that ReportScrub takes secrets out of report texts and cuts log files and packet traces
 * down to their newest part. Scrub gives back Removed in place of a whole text that it could not
 * check. ReadTail and TraceText take a size limit and put a note in front when something was left
 * out.
 */
using ZyrMobile.Client;
using ZyrMobile.Tests.Core.Files;

namespace ZyrMobile.Tests.Core;

public sealed class ReportScrubTests
{
    // The first texts pay for making the patterns ready, which may take longer than the time that a text has.
    static ReportScrubTests()
    {
        // A text that was scrubbed keeps its opcode, so equality with Removed means that it was
        // given up as a whole and another try is needed.
        while (ReportScrub.Scrub("0x7025: 01 02 03 04, token=1") == ReportScrub.Removed)
        {
        }
    }

    /// <summary>
    /// A dump is removed by its opcode and from four bytes on: 0x7025 with three stays, and so does
    /// 0x7021 with four. A secret needs its whole name with ':' or '=' behind it, so
    /// "mypassword=open" stays.
    /// </summary>
    [Theory]
    [InlineData("0x7025: 01 02 03 04 AB", "0x7025: [removed]")]
    [InlineData("0x7021: 01 02 03 04", "0x7021: 01 02 03 04")]
    [InlineData("0x7025: 01 02 03", "0x7025: 01 02 03")]
    [InlineData("0x70250: 01 02 03 04", "0x70250: 01 02 03 04")]
    [InlineData("0x123D 31-32-33-34-35-36\n0x7021 01-02-03-04", "0x123D [removed]\n0x7021 01-02-03-04")]
    [InlineData("Token: abc;next=1", "Token: [removed];next=1")]
    [InlineData("{\"password\": \"a b, c\", \"user\": \"linnet\"}", "{\"password\": [removed], \"user\": \"linnet\"}")]
    [InlineData("mypassword=open passport=1 pwd = 'x y' z", "mypassword=open passport=1 pwd = [removed] z")]
    [InlineData("a secret is kept", "a secret is kept")]
    public void WhatIsNobodysBusinessIsTakenOut(string text, string clean) => Assert.Equal(clean, ReportScrub.Scrub(text));

    [Fact]
    public void TextsThatCanNotBeCheckedGoWhole() => Assert.Equal(ReportScrub.Removed, ReportScrub.Scrub(new string('x', ReportScrub.MaxTextLength + 1)));

    [Fact]
    public void ALongFileGivesItsEndFromAWholeLineOn()
    {
        using var folder = new TempFolder();
        var path = folder.Write("log", [.. string.Concat(Enumerable.Range(0, 30).Select(static i => $"line {i:00} .\n")).Select(static c => (byte)c)]);
        Assert.Equal("[270 earlier bytes not sent]\nline 27 .\nline 28 .\nline 29 .\n", ReportScrub.ReadTail(path, 35));
        Assert.StartsWith("line 00", ReportScrub.ReadTail(path, 1000), StringComparison.Ordinal);
        Assert.Null(ReportScrub.ReadTail(path + "2", 35));

        var trace = new PacketTrace();
        Assert.Null(ReportScrub.TraceText(trace, 100));
        // These 200 bytes do not fit into a limit of 100, so only the newer packet is shown.
        trace.Record(PacketTrace.Direction.Out, 0x7021, encrypted: false, massive: false, new byte[200]);
        trace.Record(PacketTrace.Direction.Out, 0x7023, encrypted: false, massive: false, [7]);
        Assert.Matches("^\\[earlier packets not sent\\]\n.*0x7023.*: 07\n?$", ReportScrub.TraceText(trace, 100)!.ReplaceLineEndings("\n"));
    }
}
