/*
 * Checks how text rows of several groups merge into one table and which language's column is used.
 * The chosen language is static state, so the class joins a collection whose tests don't run in
 * parallel and sets English again at the end.
 */
namespace ZyrMobile.Tests.Core.Files;

[Collection(nameof(ShownLanguage))]
public sealed class TextTableTests
{
    [Fact]
    public void TextsFallBackToTheNearestLanguage()
    {
        static string Text(string key, string english, string korean = "0", string service = " 1 ") => string.Join('\t', service, key, korean, "", "", "0", "", "", english);
        TextTable table;
        try
        {
            TextLanguage.Current = TextLanguage.Korean;
            // C has another service value, and the blank key, the short row and the null are
            // skipped as well, leaving A, B and LONG. B has "0" in Korean, which means no text, so
            // English is used.
            table = TextTable.ParseGroups(
                (TextFiles.Quest, [Text("A", "a", "ㄱ"), Text("B", "b"), Text("b", "later"), Text("C", "c", service: "2"), Text(" ", "d"), "1\tE", null]),
                (TextFiles.Help, [Text("A", " 0", " 0"), Text("LONG", new string('x', 20_000))]));
            TextLanguage.Current = 12;
            Assert.Equal((TextLanguage.English, false), (TextLanguage.Current, ZyrText.Tcvn3PlayerText));
        }
        finally
        {
            TextLanguage.Current = TextLanguage.English;
        }
        // Keys ignore case and the later row wins, across groups too. " 0" with its space is a
        // real text.
        Assert.Equal((3, " 0", "later"), (table.Count, table.Get("a"), table.Get("B")));
        // A now belongs to the Help group, so Quest counts B alone.
        Assert.Equal((null, "later", 1), (table.Get("B", TextFiles.Help), table.Get("b", TextFiles.All), table.CountOf(TextFiles.Quest)));
        Assert.Equal(TextTable.MaxTextLength, table.Get("LONG")!.Length);
    }
}
