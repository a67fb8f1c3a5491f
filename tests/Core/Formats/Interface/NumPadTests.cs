/*
 * Checks NumPadInput, which changes a number by named keys within limits, by pressing keys on a
 * new pad and reading its value, and also covers odd limits and parsing.
 */
namespace ZyrMobile.Tests.Core.Formats;

public sealed class NumPadTests
{
    /// <summary>
    /// A number above the limit becomes the limit: 5 and 9 make 59, held at 50, and Back then
    /// leaves 5. In the long gold case the 2 no longer fits and is dropped, yet Press still returns
    /// true.
    /// </summary>
    [Theory]
    [InlineData(NumPadKind.Quantity, 0, 50, "5,9", 50)]
    [InlineData(NumPadKind.Quantity, 0, 50, "5,9,Back", 5)]
    [InlineData(NumPadKind.Quantity, 3, 500, "10,Max,Clear,50,7", 500)]
    [InlineData(NumPadKind.Gold, 999_000, 1_000_000, "+10k", 1_000_000)]
    [InlineData(NumPadKind.Gold, 99_999_999_999_999_999, long.MaxValue, "1,2", 999_999_999_999_999_991)]
    [InlineData(NumPadKind.Gold, NumPadInput.MaxValue - 5, long.MaxValue, "+1k", NumPadInput.MaxValue)]
    public void KeysChangeTheNumber(NumPadKind kind, long value, long most, string keys, long expected)
    {
        var pad = new NumPadInput(kind, value, 0, most);
        Assert.All(keys.Split(','), key => Assert.True(pad.Press(key)));
        Assert.Equal(expected, pad.Value);
    }

    [Fact]
    public void ForeignKeysDoNothing()
    {
        var pad = new NumPadInput(NumPadKind.Quantity, 7, 0, 100);
        // Key names are case-sensitive, +1k belongs to gold pads, and digits of other scripts are
        // refused.
        Assert.All(new[] { "+1k", "back", "", null, "٣" }, key => Assert.False(pad.Press(key)));
        Assert.Equal(7, pad.Value);
    }

    [Fact]
    public void LimitsHold()
    {
        var pad = new NumPadInput((NumPadKind)9, -3, 20, 10);
        // An unknown kind becomes Quantity, and a least above the most is lowered to it.
        Assert.Equal((NumPadKind.Quantity, 10L, 10L, 0L, 10L), (pad.Kind, pad.Least, pad.Most, pad.Value, pad.Result));
        pad.Value = 1234567;
        Assert.Equal(("1,234,567", "1234567"), (pad.Display, pad.Text));
        Assert.Equal([9, 999, NumPadInput.MaxValue], new[] { 0, 3, 40 }.Select(NumPadInput.Largest));

        var long19 = new string('1', 19);
        // The second argument is used when the text is too long, and is itself raised to 0.
        Assert.Equal([1500, 2000, 0], new[] { NumPadInput.Parse("1,500", 2), NumPadInput.Parse(long19, 2000), NumPadInput.Parse(long19, -1) });
    }
}
