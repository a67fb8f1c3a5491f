/*
 * Checks how interface layout text becomes sections and controls, and how InterfaceRegistry finds,
 * loads and remembers layouts. The InterfaceLayout tests hand it text or bytes directly, covering
 * bracketed rows, nested blocks, conditions and encodings. The registry tests supply a reader over
 * texts in memory, so they can record what is read and make a read fail. The last one also listens
 * to a static event and has to take its handler off again.
 */
using System.Text;

namespace ZyrMobile.Tests.Core.Formats;

public sealed class LayoutTests
{
    /// <summary>
    /// A is defined and B is not; the condition cases below depend on both.
    /// </summary>
    static readonly HashSet<string> Defines = ["A"];

    static InterfaceLayout Parse(string text) => InterfaceLayout.Parse(text, Defines);

    [Fact]
    public void RowsBecomeControls()
    {
        // The closing bracket is left off so that the text below can end the row at once or add
        // further fields. One rectangle stands in quotes, and the caption holds a comma and outer
        // spaces: it must stay one field and be trimmed.
        const string Row = """
            [GDR_OK, 7, CIFButton, 0, 0, {10, 20, 30, 40}, "{1, 2, 3, 4}", 64, " Yes, please ", 1, 2, 3, 255, 10, 20, 30, "interface\\ok.ddj"
            """;
        var layout = Parse("""

            #ifdef B
            Section = "Other"
            #endif
            #SECTION :  Main
            // a remark
            ROW]
            ROW, {{0, 0.25}, {x, 0.5}, 1, {1, NaN}}, 18, 19]
            [SHORT, 1, CIFStatic, 0, 0, {0,0,0,0}, {0,0,0,0}, 0, "", 0, 0, 0, 0, 0, 0, 0]
            #section
            """.Replace("ROW", Row));

        // Other lies under the undefined B and vanishes; the bare #section gets the name Create.
        Assert.Equal(["Main", "Create"], layout.Sections.Select(section => section.Name));
        var (plain, cropped) = (layout.Sections[0].Controls[0], layout.Sections[0].Controls[1]);
        Assert.Equal(2, layout.Sections[0].Controls.Count);
        Assert.Equal("GDR_OK:CIFButton", plain.ToString());
        Assert.Equal((7, 1, 2, 3, true, false), (plain.Id, plain.HAlign, plain.VAlign, plain.FontIndex, plain.StartsHidden, plain.IsAnimated));
        Assert.Equal([10, 20, 30, 40], plain.Rect);
        Assert.Equal([1, 2, 3, 4], plain.ClientRect);
        Assert.Equal([255, 10, 20, 30], plain.FontColor);
        Assert.Equal([255, 255, 255, 255], plain.Color);
        Assert.Equal(("Yes, please", @"interface\ok.ddj", null), (plain.Text, plain.Ddj, plain.SubSection));
        Assert.False(plain.HasUvCrop);
        Assert.True(cropped.HasUvCrop);
        // The x, the NaN and the missing partner of the bare 1 are all read as 1.
        Assert.Equal([0, 0.25f, 1, 0.5f, 1, 1, 1, 1], cropped.Uv);

        // Two rows share this name: the first one wins, and case does not matter.
        Assert.Same(plain, layout.Find("gdr_ok"));
        Assert.Same(plain, layout.Section("MAIN")!.FindId(7));
        // SHORT has 16 fields, one fewer than the plain row, and so makes no control.
        Assert.Null(layout.Find("SHORT"));
    }

    [Fact]
    public void BlocksBecomeControls()
    {
        // ASTRAY stands before any section and the second closing brace closes nothing; neither
        // may disturb the result. GDR_EMPTY has no block but still counts as a control.
        var layout = Parse("""
            ASTRAY : CIFStatic
            Section = Create , CIFWindow,2
            {
                GDR_NAME : CIFStatic
                {
                    rect = 1,x,3
                    Rect=4,x,6
                    Text = "say "hi" twice"
                    DDJ="a\\b\c.ddj"
                    Note= plain
                    SubSection = ""
                    {
                        ID = 5
                    }
                }
                ID = 9
                GDR_EMPTY : CIFFrame
            }
            }
            Section
            """);

        // The name is trimmed but the arguments keep their leading space. Unlike a bare #section,
        // a bare Section has an empty name.
        Assert.Equal([("Create", " CIFWindow,2"), ("", "")], layout.Sections.Select(section => (section.Name, section.Arguments)));
        var control = layout.Sections[0].Controls[0];
        Assert.Equal(["GDR_NAME:CIFStatic", "GDR_EMPTY:CIFFrame"], layout.Sections[0].Controls.Select(each => each.ToString()));
        // The later rect replaces the earlier one, and the x and the missing fourth number become
        // 0.
        Assert.Equal([4, 0, 6, 0], control.Rect);
        // Only the outer quotes are removed from a text. The Id stays 0 because ID = 5 sits in a
        // nameless inner block and ID = 9 belongs to the section.
        Assert.Equal(("say \"hi\" twice", @"a\b\c.ddj", " plain", 0), (control.Text, control.Ddj, control.Get("NOTE"), control.Id));
        Assert.Null(control.SubSection);
    }

    /// <summary>
    /// A bar stands for a line end with stray blanks around it. In the second case the outer
    /// condition is false, so the inner #else must not bring y back. The third ignores an unmatched
    /// #endif and #else, and takes #elsewhere as #else. In the fourth, symbols are case-sensitive,
    /// and without a symbol #ifdef is false and #ifndef true.
    /// </summary>
    [Theory]
    [InlineData("#ifdef A|#ifdef B|x|#else|y|#endif|#endif|z", "y,z")]
    [InlineData("#ifdef B|#ifdef A|x|#else|y|#endif|#endif|z", "z")]
    [InlineData("#endif|#else|x|#IFNDEF A//remark|y|#elsewhere|z", "x,z")]
    [InlineData("#ifdef a|x|#endif done|#ifdef|y|#endif|#ifndef|z", "z")]
    public void ConditionsChooseLines(string text, string expected) =>
        Assert.Equal(expected.Split(','), InterfaceLayout.Preprocess(text.Replace("|", " \r\n\t"), Defines));

    [Fact]
    public void LayoutsAreReadInTheirEncodings()
    {
        const string Text = "Section = \uAC00\n{\n}";
        byte[] utf16 = [0xFF, 0xFE, .. Encoding.Unicode.GetBytes(Text)];
        byte[] korean = [.. "Section = "u8, 0xB0, 0xA1, .. "\n{\n}"u8];
        Assert.NotNull(InterfaceLayout.Parse(utf16, null).Section("\uAC00"));
        Assert.NotNull(InterfaceLayout.Parse(korean, null).Section("\uAC00"));
        // Without its two-byte mark the same UTF-16 text is not recognised, and no section is
        // found.
        Assert.Empty(InterfaceLayout.Parse(utf16[2..], null).Sections);
        Assert.Empty(InterfaceLayout.Parse([], null).Sections);
    }

    [Fact]
    public void TheRegistryListsWindowsAndKeepsLayouts()
    {
        var files = new Dictionary<string, string>
        {
            [@"config\define.txt"] = "NEW_BAG yes // the larger one\r\n//OLD\r\n",
            [@"resinfo\ginterface.txt"] = """
                #section : Game
                #ifdef NEW_BAG
                [GDR_BAG, 40, CIFBag, 0, 0, {1, 2, 3, 4}, {0,0,0,0}, 64, "", 0, 0, 0, 0, 0, 0, 0, ""]
                #endif
                [GDR_MAP, 41, CIFMap, 0, 0, {5, 6, 7, 8}, {0,0,0,0}, 0, "", 0, 0, 0, 0, 0, 0, 0, ""]
                """,
            [@"resinfo\ifbag.txt"] = "#section",
        };
        var reads = new List<string>();
        // The reader gives null for a missing file and throws for a locked one; the registry has
        // to turn both into a null layout.
        var registry = new InterfaceRegistry(path =>
        {
            reads.Add(path);
            return path.Contains("locked") ? throw new IOException("in use") : files.TryGetValue(path, out var text) ? Encoding.ASCII.GetBytes(text) : null;
        });

        // Only the bag shows a layout file, since there is an ifbag.txt but no ifmap.txt yet.
        Assert.Equal(["GDR_BAG:CIFBag 1,2,3,4 → ifbag.txt", "GDR_MAP:CIFMap 5,6,7,8"], registry.Windows.Select(window => window.ToString()));
        var bag = registry.Window("cifbag")!;
        Assert.Equal((40, "Game", true), (bag.Id, bag.Section, bag.StartsHidden));
        Assert.Same(registry.LayoutOfClass("CIFBag"), registry.Layout("IFBAG.TXT"));

        Assert.Null(registry.Layout("locked.txt"));
        // The file appears too late: its absence was remembered when the windows were listed, so
        // the next lookup still gives null.
        files[@"resinfo\ifmap.txt"] = "#section";
        Assert.Null(registry.Layout("IFmap.txt"));
        Assert.Null(registry.Layout("Locked.txt"));
        // No path is read twice, even when its case differs; failed reads count as well.
        Assert.Equal(reads.Distinct(StringComparer.OrdinalIgnoreCase), reads);
        // FileOf drops the C and lowers the rest, but needs a capital CIF with something after it.
        Assert.Equal([null, null, "ifa.txt"], new[] { "CIF", "cifBag", "CIFA" }.Select(InterfaceRegistry.FileOf));
    }

    [Fact]
    public void AnEndlessLayoutIsCutAndReported()
    {
        // One row more than the limit, so LAST is the first to be cut and the one the report has
        // to name.
        var text = "#section\n" + string.Concat(Enumerable.Repeat("[A,,,,,,,,,,,,,,,,]\n", InterfaceLayout.MaxControls)) + "[LAST,,,,,,,,,,,,,,,,]";
        var reports = new List<string>();
        void Report(string line) => reports.Add(line);
        // The event is static and may carry reports on other layouts, hence the filter on long.txt
        // below.
        InterfaceRegistry.Damaged += Report;
        var layout = new InterfaceRegistry(path => path == @"resinfo\long.txt" ? Encoding.ASCII.GetBytes(text) : null).Layout("long.txt")!;
        InterfaceRegistry.Damaged -= Report;
        Assert.Equal(InterfaceLayout.MaxControls, layout.Sections[0].Controls.Count);
        Assert.Contains("\"LAST\"", Assert.Single(reports, line => line.Contains("long.txt")));
    }
}
