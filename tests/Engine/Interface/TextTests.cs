using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;

namespace ZyrMobile.Tests.Engine.Interface;

[Collection("engine")]
public sealed class TextTests
{
    readonly TextGenerator text = new();
    readonly TextStyle style = new(Font.Default, 20) { Wrap = true };

    [Theory]
    // Words stay whole, spaces hang over, words that are too long are cut, but not in a number; ideographs may part anywhere but before a full stop.
    [InlineData("aa bb cc", 3.5, "aa |bb |cc")]
    [InlineData("aa   bb", 2.5, "aa   |bb")]
    [InlineData("bbbbbb bbb", 4.5, "bbbb|bb |bbb")]
    [InlineData("bbb120b", 5, "bbb|120b")]
    [InlineData("a\n\nb\n", 9, "a\n|\n|b\n|")]
    [InlineData("", 9, "")]
    public void LinesBreakWhereReadersExpectIt(string what, float letters, string lines)
    {
        var width = "abc".Max(c => Font.Default.Advance(c, 20)) * letters;
        text.Layout(what, style, new(0, 0, width, 100));
        Assert.Equal(lines.Split('|'), Lines(what));
    }

    [Fact]
    public void IdeographsPartButNotBeforeAFullStop()
    {
        const string what = "中文中文。中";
        text.Layout(what, style, new(0, 0, Font.Default.Advance('中', 20) * 4.5f, 100));
        Assert.Equal(["中文中", "文。中"], Lines(what));
    }

    [Fact]
    public void PlacesAreInUnitsAndOnWholePixels()
    {
        var scaled = style with { Scale = 1.25f, Alignment = Alignment.LowerRight, Wrap = false };
        text.Layout("ab\nabc", scaled, new(-50, -50, 100, 100));
        var advance = Font.Default.Advance('c', 25) / 1.25f;
        var last = text.Character(5);
        Assert.Equal(50, last.X + last.Advance, 1e-3f);
        Assert.Equal(advance, last.Advance, 1e-4f);
        Assert.Equal((3, -50 + 24f, 24f), (text.Line(1).Start, text.Line(1).Top, text.Line(1).Height));
        Assert.Equal(-50 + 48, text.Line(0).Top, 1e-3f);
        Assert.Equal(5, text.IndexAt(new(last.X + 1, -40)));
        Assert.Equal(6, text.IndexAt(new(60, -60)));
    }

    [Fact]
    public void OnlyKnownMarksAreReadAndTakeNoPlace()
    {
        var rich = style with { RichText = true, Wrap = false };
        text.Layout("<b>a</b><color=#FF0000>b</color>", rich, default);
        Assert.Equal(Font.Default.Advance('a', 20, bold: true) + Font.Default.Advance('b', 20), text.Extent.X);
        Assert.Equal(0, text.Character(0).Advance);
        text.Layout("<i>a<b", rich, default);
        Assert.Equal("<i>a<b".Sum(c => Font.Default.Advance(c, 20)), text.Extent.X);
    }

    [Fact]
    public void AnyTextCanBeLaidOut()
    {
        foreach (var what in (string[])["\ud800", "a\udc00\ud800b", "\0\u0001\t\r\u200f", "👍🏽", "\uffff\ufffe", new('x', 1_000_000), new('\n', 1_000_000)])
        {
            text.Layout(what, style with { RichText = true, SmallestSize = 4 }, new(0, 0, 50, 50));
            text.Layout(what, style, new(0, 0, float.NaN, -5));
            Assert.InRange(text.CharacterCount, 1, TextGenerator.MostCharacters);
        }
        Assert.Null(Font.Load([1, 2, 3], "broken"));
        Assert.Null(Font.Load("/no/such/font.ttf"));
    }

    [Fact]
    public void AFontDrawsOneCharacterAsAnother()
    {
        var mapped = Font.Default.Mapped(static c => c == 0xad ? 'W' : c);
        Assert.Equal(0, Font.Default.Advance(0xad, 20));
        Assert.Equal(Font.Default.Advance('W', 20), mapped.Advance(0xad, 20));
    }

    [Fact]
    public void WhatIsWrittenIsTheTextAndMakesNoString()
    {
        Scene.Begin();
        var label = UiRect.New("label").Owner.Add<Label>(static label => label.Text = "Rowan");
        label.Write($"{12} / {34}");
        Assert.Equal(("12 / 34", 7), (label.Text, label.Laid.CharacterCount));
        label.Text = "5";
        label.Write("67");
        Assert.Equal((2, "67"), (label.Laid.CharacterCount, label.Text));

        Assert.Equal(0, Allocations.InSteadyRounds(Count));

        void Count(int most)
        {
            for (var i = 0; i < most; i++)
            {
                label.Write($"{1000 + i:N0}");
                _ = label.Laid;
            }
        }
    }

    [Fact]
    public void TextShrinksUntilItFits()
    {
        var area = new Area(0, 0, 60, 20);
        text.Layout("Wide words", style with { SmallestSize = 5, Wrap = false }, area);
        Assert.InRange(text.Size, 5, 15);
        Assert.True(text.Extent.X <= 60.1f);
        text.Layout("a\nb\nc", style with { CutsHeight = true }, new(0, 0, 60, 50));
        Assert.Equal(2, text.LineCount);
    }

    List<string> Lines(string what)
    {
        var lines = new List<string>();
        for (var i = 0; i < text.LineCount; i++)
            lines.Add(what[text.Line(i).Start..(i + 1 < text.LineCount ? text.Line(i + 1).Start : what.Length)]);
        return lines;
    }
}
