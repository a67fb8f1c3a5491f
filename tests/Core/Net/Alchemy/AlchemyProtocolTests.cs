/*
 * Checks the packets of the alchemy windows in both directions: requests to fuse, take apart, make
 * or socket items, the answers to them, and updates of single items in the bag. It also covers the
 * lines told after an attempt, the question before a risky one, and the signing of elixir
 * requests. Expected bytes are written out in full, so a change in field order or width shows up
 * here. Item records and the sword, elixir and helm come from the shared Workshop helpers, where a
 * bag's first item lies in slot 13.
 */
using static ZyrMobile.Tests.Core.Net.Alchemy.Workshop;

namespace ZyrMobile.Tests.Core.Net.Alchemy;

public sealed class AlchemyProtocolTests
{
    // No rent, the id, plus 6, variance, durability, one option, no bindings.
    static readonly byte[] SwordRecord = [0, 0, 0, 0, (byte)Sword, 0, 0, 0, 6, 9, 0, 0, 0, 0, 0, 0, 0, 60, 0, 0, 0, 1, 1, 0, 0, 0, 5, 0, 0, 0, 1, 0, 2, 0];

    [Fact]
    public void RequestsNamePlacesOfTheBag()
    {
        // The bytes are 2, the kind, the number of slots and the slots. Kind 4 goes with 0x7151
        // and kind 3 with 0x7150, so the mixed pair below is refused.
        Assert.Equal([2, 4, 2, 13, 14], AlchemyProtocol.Fuse(0x7151, 4, [13, 14]).Bytes());
        Assert.Null(AlchemyProtocol.Fuse(0x7150, 4, [13]));
        // Slot 12 lies before the bag, and the next line has more slots than a request may name.
        Assert.Null(AlchemyProtocol.Fuse(0x7150, 3, [12]));
        Assert.Null(AlchemyProtocol.Fuse(0x7150, 3, [13, 14, 15, 16, 17, 18]));
        Assert.Equal([1], AlchemyProtocol.Cancel(0x7150).Bytes());
        Assert.Equal([2, 1, 1, 20], AlchemyProtocol.Disjoint([20]).Bytes());
        Assert.Equal([2, 2, 1, 20], AlchemyProtocol.Manufacture([20]).Bytes());
        Assert.Equal([1, 20], AlchemyProtocol.Dismantle([20]).Bytes());
        Assert.Equal([3, 8, 14, 2], SocketProtocol.Punch(14, 2).Bytes());
        Assert.Equal([4, 10, 14, 0], SocketProtocol.Remove(14, 0).Bytes());
        Assert.Equal([2, 9, 14, 15, 1], SocketProtocol.Insert(14, 15, 1).Bytes());
        Assert.Equal([1, 9], SocketProtocol.Cancel().Bytes());
        Assert.Null(SocketProtocol.Insert(14, 12, 1));
        // A third hole index is out of range, though 2 is allowed above.
        Assert.Null(SocketProtocol.Punch(14, 3));
    }

    [Fact]
    public void AnswersAreRead()
    {
        var better = AlchemyProtocol.ReadAnswer(Received.Of(0xB150, [1, 2, 1, 14, .. SwordRecord]), Game, stones: false);
        Assert.Equal((AlchemyAnswerKind.Result, true, 14, 6, 5u), (better.Kind, better.Success, better.Slot, better.Item!.Plus, better.Item.MagParams[0].Value));
        // After a failed elixir a byte tells whether the item is destroyed, and with 1 no item
        // record follows.
        var broken = AlchemyProtocol.ReadAnswer(Received.Of(0xB150, 1, 2, 0, 14, 1), Game, stones: false);
        Assert.Equal((true, null), (broken.Destroyed, broken.Item));
        // Stones never destroy: the item follows at once.
        Assert.Equal(Sword, AlchemyProtocol.ReadAnswer(Received.Of(0xB151, [1, 2, 0, 14, .. SwordRecord]), Game, stones: true).Item!.RefItemId);
        Assert.Equal(AlchemyAnswerKind.Cancelled, AlchemyProtocol.ReadAnswer(Received.Of(0xB150, 1, 1), Game, stones: false).Kind);
        // Error codes are little-endian, so 0x26, 0x54 is 0x5426.
        Assert.Equal("UIIT_MSG_REINFORCERR_ALREADY_DONE", AlchemyProtocol.ErrorKey(AlchemyProtocol.ReadAnswer(Received.Of(0xB150, 2, 0x26, 0x54), Game, stones: false).ErrorCode));
        Assert.Throws<FormatException>(() => AlchemyProtocol.ReadAnswer(Received.Of(0xB150, [1, 2, 1, 12, .. SwordRecord]), Game, stones: false));

        Assert.Equal(new(AlchemyTabAnswerKind.Success, 5), AlchemyProtocol.ReadDecompAnswer(Received.Of(0xB155, 1, 2, 7, 5, 0, 0, 0)));
        Assert.Equal(new(AlchemyTabAnswerKind.Cancelled), AlchemyProtocol.ReadDecompAnswer(Received.Of(0x3156, 1, 1)));
        Assert.Equal("UIIT_STT_NASRUN_NOT_BREAK", AlchemyProtocol.TabErrorKey(AlchemyProtocol.ReadDismantleAnswer(Received.Of(0xB157, 2, 0x17, 0x58)).ErrorCode));

        var socket = SocketProtocol.ReadAnswer(Received.Of(0xB16A, [1, 3, 14, .. SwordRecord]), Game);
        Assert.Equal((3, 14, Sword), (socket.Action, socket.Slot, socket.Item!.RefItemId));
        // Socket errors carry the action before the code, here 4 and then 0x6C11.
        Assert.Equal("UIIT_STT_SOCKETERR_THIS_HOLE_IS_EMPTY", SocketProtocol.ErrorKey(SocketProtocol.ReadAnswer(Received.Of(0xB16A, 2, 4, 0x11, 0x6C), Game).ErrorCode));
    }

    [Fact]
    public void FailuresTellWhatWasLost()
    {
        // Each answer below is compared with this item at plus 7. The first number of a line is
        // the new value and the second is old minus new: from 7 to 4 gives 4 and 3, and durability
        // rising from 0 to 9 gives 9 and -9.
        var before = Item(Sword);
        before.Plus = 7;
        Assert.Equal(["UIIT_MSG_REINFORCERR_FAIL_RESULT_OPTLV_ZERO 0 0"], Lines(new() { Kind = AlchemyAnswerKind.Result, Item = Item(Sword) }));
        var weaker = Item(Sword);
        (weaker.Plus, weaker.Durability) = (4, 9);
        Assert.Equal(["UIIT_MSG_REINFORCERR_FAIL_RESULT_OPTLV_DOWN 4 3", "UIIT_MSG_REINFORCERR_FAILDOWN_DURABILITY 9 -9"], Lines(new() { Kind = AlchemyAnswerKind.Result, Item = weaker }));
        Assert.Equal(["UIIT_MSG_REINFORCERR_BREAKDOWN 0 0"], Lines(new() { Kind = AlchemyAnswerKind.Result, Destroyed = true }));
        Assert.Equal(["UIIT_MSG_REINFORCERR_SUCCESS 4 0"], Lines(new() { Kind = AlchemyAnswerKind.Result, Success = true, Item = weaker }));
        // The same error code is told differently for stones and elixirs.
        Assert.Equal(["UIIT_MSG_REINFORCERR_FAIL 0 0"], Lines(new() { Kind = AlchemyAnswerKind.Error, ErrorCode = 0x5423 }, stones: true));
        Assert.Equal(["UIIT_MSG_ENCHANT_FAILED 0 0"], Lines(new() { Kind = AlchemyAnswerKind.Error, ErrorCode = 0x5423 }));

        IEnumerable<string> Lines(AlchemyAnswer answer, bool stones = false) =>
            AlchemyProtocol.AnswerLines(answer, stones, before, static item => (int)item.Durability).Select(static line => $"{line.Key} {line.A} {line.B}");
    }

    [Fact]
    public void AnItemUpdateChangesOnlyWhatItNames()
    {
        var sword = Item(Sword);
        sword.Plus = 5;
        // The binding adds 2 to the plus that is shown. The server sends the shown value, so the 9
        // below has to be stored as 7.
        sword.Bindings.Add(new(ItemBinding.AdvancedElixir, 0, 0, 2));
        var bag = Bag(sword, Item(Elixir, 3));
        var effects = new List<ItemSlotEffect>();
        bag.Effect += (_, effect) => effects.Add(effect);

        // Another look, the plus as it is shown, and one option.
        Assert.True(Apply(13, 0x23, (byte)Helm, 0, 0, 0, 9, 1, 1, 0, 0, 0, 4, 0, 0, 0));
        Assert.Equal((Helm, 7, 9, new MagParam(1, 4)), (sword.Ref!.Id, sword.Plus, sword.DisplayPlus, Assert.Single(sword.MagParams)));
        Assert.Equal([ItemSlotEffect.Transgender], effects);
        Apply(14, 0x08, 2, 0);
        Assert.Equal(2, bag.Get(14)!.Stack);
        // A stack of 0 takes the item out of the bag, and an update for the empty slot then
        // returns false.
        Apply(14, 0x08, 0, 0);
        Assert.Null(bag.Get(14));
        Assert.False(Apply(14, 0x08, 1, 0));
        Assert.Throws<FormatException>(() => Apply(13, 0x20, 65));

        bool Apply(params byte[] bytes) => AlchemyProtocol.ApplyItemUpdate(bag, AlchemyProtocol.ReadItemUpdate(Received.Of(0x3040, bytes)), Game);
    }

    [Fact]
    public void RequestsAreSignedWithTheServersValue()
    {
        var secret = new AlchemySecret();
        var request = AlchemyProtocol.Fuse(0x7150, 3, [13, 14])!;
        // Before a value has come from the server, signing hands back the same packet.
        Assert.Same(request, secret.Sign(request));
        // Asking again is held back for 3,000 ms unless it is forced by the last argument.
        Assert.Equal([true, false, true, true], [secret.MayAsk(0, false), secret.MayAsk(2_999, false), secret.MayAsk(3_000, false), secret.MayAsk(3_001, true)]);
        Assert.False(secret.Take(Received.Of(0xAAC2, 2, 7, 0, 0, 0), 0));
        Assert.True(secret.Take(Received.Of(0xAAC2, 1, 7, 0, 0, 0), 10));
        // The value was taken at 10, so it goes stale one hour later, at 3,600,010.
        Assert.Equal((false, true), (secret.Stale(3_600_009), secret.Stale(3_600_010)));

        byte[] first = secret.Sign(request).Bytes(), second = secret.Sign(request).Bytes();
        // Five bytes of request, then a four-byte tag, a counter and the signature. The counter
        // rises with each signing and is part of what is signed, so two equal requests get
        // different signatures.
        Assert.Equal(17, first.Length);
        Assert.Equal(request.Bytes(), first[..5]);
        Assert.Equal(BitConverter.ToUInt32(first, 9) + 1, BitConverter.ToUInt32(second, 9));
        Assert.Equal(AlchemySign.Sign(7, BitConverter.ToUInt32(first, 9), request.Bytes()), BitConverter.ToUInt32(first, 13));
        Assert.NotEqual(BitConverter.ToUInt32(first, 13), BitConverter.ToUInt32(second, 13));
        // Servers reckon the same: with another tag or number they refuse every elixir.
        Assert.Equal((0x47495341u, 0x1E58FFA9u), (BitConverter.ToUInt32(first, 5), AlchemySign.Sign(7, 1, [2, 3, 1, 13])));
        var stone = AlchemyProtocol.Fuse(0x7151, 4, [13])!;
        // Stone requests go out unsigned, even when the value is there.
        Assert.Same(stone, secret.Sign(stone));
    }

    [Fact]
    public void AnItemThatMayBreakIsWarnedOf()
    {
        var sword = Item(Sword);
        sword.Plus = 4;
        Assert.False(AlchemySettings.NeedsConfirm(sword, Item(Elixir), Rules.OptionName, out _));
        sword.Plus = 5;
        Assert.True(AlchemySettings.NeedsConfirm(sword, Item(Elixir), Rules.OptionName, out var next));
        // The name contains %d on purpose: it must come through as text and not be filled in with
        // the level.
        Assert.Equal(["Enchanting [Blade 100%d] to (+6) without Immortal might result in item destroyal upon failure.", "Do you want to proceed?"],
            AlchemySettings.ConfirmLines("Blade 100%d", next, null));
        sword.MagParams.Add(new(3, 1));
        // Option 3 on the sword makes the question needless.
        Assert.False(AlchemySettings.NeedsConfirm(sword, Item(Elixir), Rules.OptionName, out _));
    }
}
