/*
 * Checks the arithmetic that places message boxes, input boxes, tooltips and slot bubbles, along
 * with the Enter key and gold texts. Show turns a whole MessageBoxPlan into one string, so that a
 * single comparison covers its numbers. Most tests call functions that depend on their arguments
 * alone. TooltipWidth is different: it keeps widths in static state, so its test applies settings
 * in a fixed order and resets them afterwards.
 */
using static ZyrMobile.Formats.MessageBoxEnter;
using static ZyrMobile.Formats.MessageBoxShape;

namespace ZyrMobile.Tests.Core.Formats;

public sealed class MessageBoxTests
{
    static string Show(MessageBoxPlan plan) =>
        $"{plan.Width}x{plan.Height} text {plan.TextX},{plan.TextY} {plan.TextWidth} {plan.Rows}x{plan.RowHeight} buttons {string.Join(',', plan.ButtonX)} at {plan.ButtonY}";

    /// <summary>
    /// The text width is held between 300 and 600 and the box is 60 wider: 1000 becomes 600 and the
    /// box 660. Zero rows count as one, and the buttons sit 37 above the lower edge, as in 151 - 37
    /// = 114.
    /// </summary>
    [Theory]
    [InlineData(0, 0, false, "360x151 text 30,65 300 1x23 buttons 142 at 114")]
    [InlineData(1000, 3, true, "660x191 text 30,65 600 3x23 buttons 249,335 at 154")]
    [InlineData(301, 1, false, "361x151 text 30,65 301 1x23 buttons 142 at 114")]
    public void NoticesGrowWithTheirText(int widest, int rows, bool two, string plan) =>
        Assert.Equal(plan, Show(MessageBoxLayout.Note(widest, rows, two)));

    [Fact]
    public void QuestionsGrowDownwards()
    {
        // One row asked for still gives two. Each further row adds 18, so five rows make 144 + 3 *
        // 18 = 198.
        Assert.Equal("308x144 text 0,52 308 2x18 buttons 72,152 at 99", Show(MessageBoxLayout.Question(1, true)));
        var five = MessageBoxLayout.Question(5, false);
        Assert.Equal("308x198 text 0,52 308 5x18 buttons 112 at 153", Show(five));
        // A limit of 0 leaves one row, and box and button both move up by 4 * 18 = 72. A limit
        // that changes nothing returns the same plan.
        Assert.Equal("308x126 text 0,52 308 1x18 buttons 112 at 81", Show(MessageBoxLayout.LimitRows(five, 0)));
        Assert.Same(five, MessageBoxLayout.LimitRows(five, 9));
        // One row needs 151 and each further row 23, so 300 has room for 1 + 6 rows. Too little or
        // infinite height gives one.
        Assert.Equal([7, 1, 1], new[] { 300, 10, float.PositiveInfinity }.Select(height => MessageBoxLayout.RowsThatFit(MessageBoxLayout.Note(0, 1, false), height)));
    }

    /// <summary>
    /// The room is 100 by 1000: width 400 gives 100 / 400 = 0.25. The scale never falls below 0.1
    /// or rises above 1, and a zero width leaves it at 1.
    /// </summary>
    [Theory]
    [InlineData(400, 200, 0.25f)]
    [InlineData(4000, 200, 0.1f)]
    [InlineData(0, 200, 1)]
    [InlineData(50, 50, 1)]
    public void BoxesShrinkToFit(float width, float height, float scale) =>
        Assert.Equal(scale, MessageBoxLayout.FitScale(width, height, 100, 1000));

    /// <summary>
    /// The answer depends on the shape first: type 9 swallows Enter for StoreMoney but not for
    /// TaxLevy, and MakeItem passes it on although OK is shown.
    /// </summary>
    [Theory]
    [InlineData(Inif, true, false, 3, 0, Cancel)]
    [InlineData(Inif, true, true, 0, 0, Ok)]
    [InlineData(Inif, false, true, 0, 0, Third)]
    [InlineData(Simple, false, true, 0, 0, Swallow)]
    [InlineData(StoreMoney, true, false, 0, 9, Swallow)]
    [InlineData(StoreMoney, true, false, 0, 8, Ok)]
    [InlineData(TaxLevy, true, false, 0, 9, Ok)]
    [InlineData(MakeItem, true, false, 0, 0, PassOn)]
    [InlineData(InsertCouponNumber, true, false, 0, 0, PassOn)]
    public void EnterPressesAButton(MessageBoxShape shape, bool okShown, bool thirdShown, int kind, int type, MessageBoxEnter expected) =>
        Assert.Equal(expected, MessageBoxKeys.Enter(shape, okShown, thirdShown, kind, type));

    [Fact]
    public void InputBoxesGrowWithTheirPrompt()
    {
        Assert.Same(InputBoxLayout.Narrow, InputBoxLayout.ForLimit(40));
        Assert.Same(InputBoxLayout.Wide, InputBoxLayout.ForLimit(41));
        var three = InputBoxLayout.Narrow.WithPromptRows(3);
        // Two more rows move everything below the prompt by 2 * 14 = 28, for example the frame
        // from 68 to 96.
        Assert.Equal((172, 96, 100, 98, 132, 47), (three.Height, three.FrameY, three.TileY, three.EditY, three.ButtonY, three.PromptY));
        // Setting these five values back must give a record equal to Narrow, which shows that
        // nothing else has changed.
        Assert.Equal(InputBoxLayout.Narrow, three.WithPromptRows(0) with { Height = 144, FrameY = 68, TileY = 72, EditY = 70, ButtonY = 104 });
    }

    [Fact]
    public void GoldIsGroupedAndColoured()
    {
        Assert.Equal(["0", "999", "1,000", "-1,234,567"], new[] { 0, 999, 1000, -1234567 }.Select(gold => GoldText.Format(gold)));
        // Amounts above long.MaxValue are shown as long.MaxValue.
        Assert.Equal("9,223,372,036,854,775,807", GoldText.Format(ulong.MaxValue));
        // The values stand on both sides of the steps. The sign does not count, and long.MinValue,
        // which has no positive counterpart, must still get the highest colour.
        Assert.Equal([0xFFFFFFFF, 0xFFFFFA85, 0xFFFFD348, 0xFF95DEFF, 0xFF8BFFE5, 0xFF8BFFE5],
            new[] { 9_999, 10_000, 100_000, 99_999_999_999, 100_000_000_000, long.MinValue }.Select(GoldText.Color));
    }

    [Fact]
    public void TooltipsFollowTheServersWidths()
    {
        static ClientSettings Settings(string item) => new([new(TooltipWidth.ItemRow, item)]);
        TooltipWidth.ApplyBrenx(Settings(" 300px"));
        TooltipWidth.ApplyBrenx(Settings("1500"));
        TooltipWidth.ApplyBrenx(Settings("50"));
        // 300 is taken despite the blank and the unit; 1500 and 50 are out of range and leave it
        // as it was.
        Assert.Equal((300, 200), (TooltipWidth.ItemWrapPx, TooltipWidth.BuffWrapPx));
        TooltipWidth.ResetBrenx();
        Assert.Equal(200, TooltipWidth.ItemWrapPx);

        // The wrap width cuts 250 to 200, but a minimum of 300 outweighs it; NaN counts as no
        // minimum.
        Assert.Equal([152, 200, 300], new[] { TooltipWidth.Box(150.2f, 200, 0), TooltipWidth.Box(250, 200, float.NaN), TooltipWidth.Box(250, 200, 300) });
        Assert.Equal([0, 14, 36], new[] { 0, 1, 2 }.Select(TooltipWidth.TextHeight));
    }

    [Fact]
    public void BubblesStayOnTheScreen()
    {
        static (float, float) Place(float x, float y) => SlotBubblePlace.FrameTopLeft(x, y, 32, 200, 60, 1280, 720);
        // To the right the bubble would end at 1200 + 32 + 200 = 1432, beyond 1280, so it goes to
        // the left with a gap of 16.
        Assert.Equal((984, 100), Place(1200, 100));
        Assert.Equal((132, 637), Place(100, 680));
        Assert.Equal((5, 6, 66), SlotBubblePlace.SecondBubbleRect(5, 9, 20, 8, 6, 30));
        Assert.False(SlotBubblePlace.RowsBeside(900, 0, 720));
        Assert.True(SlotBubblePlace.RowsBeside(900, 3, 720));
        // The panel goes left at 400 - 100 = 300; from 50 it would start below 0, so it moves to
        // 560 on the other side.
        Assert.Equal([300, 560], new[] { SlotBubblePlace.RowsPanelLeft(400, 560, 100, 0), SlotBubblePlace.RowsPanelLeft(50, 560, 100, 0) });
    }
}
