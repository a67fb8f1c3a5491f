/*
 * Checks the second passcode from key press to answer. Typed fills an Entry digit by digit, Submit
 * tells whether the entry is ready, and Request builds the packet or gives null. Changing a code
 * takes two steps on the same Entry: the old code first, then the new one twice. TryRead and
 * Answer handle what the server sends back, and the last cases cover links and the texts and
 * measures of the offline stall.
 */
using static ZyrMobile.Net.SecondaryPasscode;

namespace ZyrMobile.Tests.Core.Net;

public sealed class SecondaryPasscodeTests
{
    /// <summary>
    /// Goes through AddDigit like the keypad does, so digits beyond the full fields are dropped
    /// here too.
    /// </summary>
    static Entry Typed(int mode, string digits)
    {
        var entry = new Entry();
        foreach (var digit in digits)
            entry.AddDigit(mode, digit - '0');
        return entry;
    }

    [Fact]
    public void RequestsCarryWholeCodesOnly()
    {
        byte[] code = [6, 0, .. "012345"u8];
        // The code is typed twice but sent once, as a two-byte length and ASCII digits.
        Assert.Equal([0, .. code], Request(ModeCreate, Typed(ModeCreate, "012345012345"), check: false, atLogin: true).Bytes());
        // The seventh digit is ignored, and the last byte is the check flag.
        Assert.Equal([1, .. code, 1], Request(ModeUnlock, Typed(ModeUnlock, "0123456"), check: true, atLogin: true).Bytes());
        // Five digits are too few, and below, a whole code is not sent for unlocking outside the
        // login.
        Assert.Null(Request(ModeUnlock, Typed(ModeUnlock, "01234"), check: true, atLogin: true));
        Assert.Null(Request(ModeUnlock, Typed(ModeUnlock, "012345"), check: true, atLogin: false));

        var change = Typed(ModeChangeOld, "012345");
        Assert.Equal(SubmitResult.NextStep, Submit(ModeChangeOld, change));
        // Clears the typed fields but must keep the old code, which the packet below carries
        // before the new one.
        change.ClearFields();
        foreach (var digit in "999999999999")
            change.AddDigit(ModeChangeNew, digit - '0');
        Assert.Equal(SubmitResult.Send, Submit(ModeChangeNew, change));
        var packet = Request(ModeChangeNew, change, check: false, atLogin: false);
        Assert.Equal(0x74E8, packet!.Opcode);
        Assert.Equal([2, .. code, 6, 0, .. "999999"u8, 0], packet.Bytes());
        change.Wipe();
        // No digit may stay in memory, the old code included.
        Assert.All(change.First.Concat(change.Second).Concat(change.Old), digit => Assert.Equal(default, digit));
    }

    [Theory]
    [InlineData(ModeCreate, "12345", SubmitResult.Invalid)]
    [InlineData(ModeCreate, "1234561234", SubmitResult.Mismatch)]
    [InlineData(ModeCreate, "123456123456", SubmitResult.Send)]
    [InlineData(ModeUnlock, "123456", SubmitResult.Send)]
    [InlineData(ModeChangeNew, "123456123456", SubmitResult.BackToOld)]
    public void ASubmitNeedsWhatTheModeAsks(int mode, string digits, SubmitResult result) => Assert.Equal(result, Submit(mode, Typed(mode, digits)));

    [Fact]
    public void KeysTakeBackFromTheLastField()
    {
        // Six digits fill the first field and the seventh goes to the second. The first Backspace
        // empties the second field, the next one takes from the first.
        var entry = Typed(ModeChangeNew, "1234567");
        entry.Backspace(ModeChangeNew);
        entry.Backspace(ModeChangeNew);
        Assert.Equal((5, 0), (entry.FirstLength, entry.SecondLength));
        // The keypad has 7 8 9 on top; KeyBack is -1, at index 9.
        Assert.Equal(["7", "8", "9", "4", "5", "6", "1", "2", "3", "-1", "0", "-2"], Keys().Select(key => key.Value.ToString()));
        Assert.Equal(new(KeyBack, 8, 161, "interface\\2secret\\sec_num_x.ddj"), Keys()[9]);
        Assert.Equal("interface\\2secret\\sec_num_07.ddj", Keys()[0].Picture);
    }

    [Fact]
    public void ReadsWindowsAndAnswers()
    {
        Assert.True(TryRead(Received.Of(0xAABD, 0, 3), out var message) && message is { IsWindow: true, Mode: 3 });
        // Mode 4 does not exist, and the answer below lacks its last byte.
        Assert.False(TryRead(Received.Of(0xAABD, 0, 4), out _));
        Assert.False(TryRead(Received.Of(0xAABD, 1, 0, 2, 1), out _));
        Assert.True(TryRead(Received.Of(0xAABD, 1, 0, 2, 1, 5), out message));

        // The last two bytes, 1 and 5, are passed on with the wrong-code text.
        Assert.Equal(new(new(WrongKey, WrongText), ErrorArgb, 1, 5, ModeUnlock), Answer(message, ModeUnlock, true));
        Message Ok(byte code) => new(TypeAnswer, 0, 1, code, 0, 0);
        // At the login a new code must be entered right away, so the window stays; elsewhere it
        // closes.
        Assert.True(Answer(Ok(CodeCreated), 0, true) is { NextMode: ModeUnlock, Close: false });
        Assert.True(Answer(Ok(CodeCreated), 0, false).Close);
        Assert.True(Answer(Ok(CodeUnlocked), 1, true) is { Close: true, LoginAgain: true });
    }

    [Theory]
    [InlineData("https://a", true)]
    [InlineData("http://a.example/x?y", true)]
    [InlineData("https://", false)]
    [InlineData("https:///a", false)]
    [InlineData("ftp://a", false)]
    [InlineData("https://a b", false)]
    [InlineData("https://a\"", false)]
    public void OnlyPlainLinksAreOpened(string link, bool safe) => Assert.Equal(safe ? link : null, SafeLink(link));

    [Fact]
    public void AnOfflineStallExplainsItself()
    {
        Assert.True(OfflineStall.TryReadAnswer(Received.Of(0xAABE, 0, 0, 4), out var result));
        Assert.Equal("You have reached the offline stall limit for your IP address.", OfflineStall.AnswerText(result, key => key));
        Assert.False(OfflineStall.TryReadAnswer(Received.Of(0xAABE, 1, 0, 4), out _));
        // Only the first placeholder is filled.
        Assert.Equal("5 %d", OfflineStall.LoginEndingText("%d %d"));
        var box = OfflineStall.MeasureLoginBox(new string('x', 50));
        Assert.Equal((359, 183, 77, 93, 189), (box.Width, box.Height, box.TextY, box.YesX, box.NoX));
        Assert.Equal(204, OfflineStall.MeasureLoginBox(string.Concat(Enumerable.Repeat("x\n", 11))).TileHeight);
        // A title starting at 20 ends 4 before the button: 216 - 4 - 20 = 192. One of 100 fits and
        // keeps its width.
        Assert.Equal((216f, 192f, 100f), (OfflineStall.ButtonX(300), OfflineStall.TitleWidth(20, 300, 216), OfflineStall.TitleWidth(20, 100, 216)));
    }
}
