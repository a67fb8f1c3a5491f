using ZyrMobile.Engine.Interface;

namespace ZyrMobile.Tests.Engine.Interface;

public sealed class TextEditTests
{
    // "[" and "]" mark the selection's ends, "|" the caret; the caret stands at the selection's later end.
    [Theory]
    [InlineData("ab|c", "x", "abx|c")]
    [InlineData("a[b]c", "x", "ax|c")]
    [InlineData("ab|", "1\r\n2\t3", "ab123|")]
    [InlineData("[abcdefgh]", "xy", "xy|")]
    [InlineData("abcdefgh|", "x", "abcdefgh|")]
    [InlineData("a[bc]d", "!", "a[bc]d")]
    [InlineData("a|", "👍", "a👍|")]
    [InlineData("abcdefg|", "👍", "abcdefg|")]
    public void TypingReplacesTheSelectionWithinTheRules(string before, string typed, string after)
    {
        var edit = Edit(before);
        edit.Limit = 8;
        edit.Check = static (text, _, c) => c == '!' || text.Length >= 8 ? '\0' : c;
        edit.Type(typed);
        Assert.Equal(after, Shown(edit));
    }

    [Theory]
    [InlineData("one two|", false, true, "one |")]
    [InlineData("one |two", true, true, "one |")]
    [InlineData("one |two", true, false, "one |wo")]
    [InlineData("a👍|b", false, false, "a|b")]
    [InlineData("e\u0301|", false, false, "|")]
    [InlineData("|a", false, false, "|a")]
    [InlineData("a[bc]d", true, false, "a|d")]
    public void ErasingTakesWholeCharactersAndWords(string before, bool forward, bool byWord, string after)
    {
        var edit = Edit(before);
        edit.Erase(forward, byWord);
        Assert.Equal(after, Shown(edit));
    }

    [Theory]
    [InlineData("a[bc]d", false, false, false, "a|bcd")]
    [InlineData("a[bc]d", true, false, false, "abc|d")]
    [InlineData("|one two", true, true, true, "[one ]two")]
    [InlineData("one two|", false, true, false, "one |two")]
    [InlineData("👍|", false, false, true, "[👍]")]
    public void StepsMoveOrSelect(string before, bool forward, bool byWord, bool select, string after)
    {
        var edit = Edit(before);
        edit.Step(forward, byWord, select);
        Assert.Equal(after, Shown(edit));
    }

    static TextEdit Edit(string marked)
    {
        var edit = new TextEdit { Text = marked.Replace("[", "").Replace("]", "").Replace("|", "") };
        if (marked.IndexOf('|') is var caret and >= 0)
            edit.MoveTo(caret);
        else
        {
            edit.MoveTo(marked.IndexOf('['));
            edit.MoveTo(marked.IndexOf(']') - 1, select: true);
        }
        return edit;
    }

    static string Shown(TextEdit edit) => edit.Start == edit.End
        ? edit.Text.Insert(edit.Caret, "|")
        : edit.Text.Insert(edit.End, "]").Insert(edit.Start, "[");
}
