/*
 * Checks how requests and answers about summons, arenas and the way back are turned to and from
 * bytes, and how the summon window rests after a call. The readers get packets built by
 * Received.Of, whole or cut short, and must refuse a cut one without leaving half a result. The
 * window state gets its time from the caller, so no test has to wait.
 */
namespace ZyrMobile.Tests.Core.Net;

public class NpcTravelTests
{
    [Fact]
    public void RequestsHaveTheirBytes()
    {
        Assert.Equal([7, 0, 0, 0, 5, 3], NpcTravelProtocol.ReverseReturn(7, toDeath: true).Bytes());
        Assert.Equal([7, 0, 0, 0, 9, 0, 0, 0, 1], NpcTravelProtocol.AnswerSummon(7, 9, yes: true).Bytes());
        Assert.Equal([1, 2, 4, 8, 0, 0, 0, 9, 0, 0, 0], NpcTravelProtocol.ArenaJoinGuild(4, [8, 9]).Bytes());
        Assert.Equal([2], NpcTravelProtocol.ArenaCancelRequest().Bytes());
    }

    [Fact]
    public void TheListOfThoseWhoCanComeIsWholeOrNone()
    {
        List<SummonRow> rows = [];
        // After the success byte and the count, each row takes eight bytes: a four byte id, two
        // single bytes and a two byte number, low byte first, so 5, 1 is 261.
        byte[] list = [1, 2, 7, 0, 0, 0, 2, 30, 5, 1, 8, 0, 0, 0, 3, 40, 0, 0];
        Assert.True(NpcTravelProtocol.ReadSummonList(Received.Of(NpcTravelProtocol.SummonListResponse, list), rows, out var accepted, out _));
        Assert.True(accepted);
        Assert.Equal([new(7, 2, 30, 261), new(8, 3, 40, 0)], rows);
        // The list still holds two rows from the call before; a failed read has to empty it, or
        // old rows would pass for new ones.
        Assert.False(NpcTravelProtocol.ReadSummonList(Received.Of(NpcTravelProtocol.SummonListResponse, list[..^1]), rows, out _, out _));
        Assert.Empty(rows);
        // A refusal is a packet read well: the result is true, accepted is false, and 5, 1 gives
        // the error 261.
        Assert.True(NpcTravelProtocol.ReadSummonList(Received.Of(NpcTravelProtocol.SummonListResponse, 2, 5, 1), rows, out accepted, out var error));
        Assert.Equal((false, 261), (accepted, error));
        Assert.False(NpcTravelProtocol.ReadSummonList(Received.Of(NpcTravelProtocol.SummonListResponse, 2, 5), rows, out _, out _));
    }

    [Fact]
    public void ACallNamesWhoCalls()
    {
        // The eight bytes between the id and the name's length are passed over. Cut to 13 bytes,
        // the packet ends in the middle of that length.
        byte[] ask = [7, 0, 0, 0, 1, 1, 1, 1, 2, 2, 2, 2, 3, 0, (byte)'A', (byte)'d', (byte)'a'];
        Assert.Equal(new SummonAskInfo(7, "Ada"), NpcTravelProtocol.ReadSummonAsk(Received.Of(NpcTravelProtocol.SummonAsk, ask)));
        Assert.Null(NpcTravelProtocol.ReadSummonAsk(Received.Of(NpcTravelProtocol.SummonAsk, ask[..^1])));
        Assert.Null(NpcTravelProtocol.ReadSummonAsk(Received.Of(NpcTravelProtocol.SummonAsk, ask[..13])));
    }

    /// <summary>
    /// The word 0x0062 splits into a kind and the rule bits 0x60. For 0x0025 both parts are still
    /// handed out, though nothing is offered.
    /// </summary>
    [Theory]
    [InlineData(0x8000, true, NpcTravelProtocol.ArenaCancel, 0)]
    [InlineData(0x0062, true, NpcTravelProtocol.ArenaGuild, 0x60)]
    [InlineData(0x0020, true, NpcTravelProtocol.ArenaRandom, 0x20)]
    [InlineData(0x0025, false, 5, 0x20)]
    [InlineData(0, false, 0, 0)]
    public void AnArenaIsOfferedByItsBits(int word, bool offered, byte kind, byte rules)
    {
        var selection = new TalkSelection { HasArena = true, Arena = (ushort)word, HasFlagWar = true, FlagWar = 1 };
        Assert.True(NpcTravelProtocol.FlagWarOffer(selection));
        Assert.False(NpcTravelProtocol.ShowsArena(selection, out _, out _));
        // The same selection changes sides with this mode: before it the flag war is offered,
        // after it only the arena can be.
        selection.Modes.Add(NpcProtocol.ModeArena);
        Assert.Null(NpcTravelProtocol.FlagWarOffer(selection));
        Assert.Equal((offered, kind, rules), (NpcTravelProtocol.ShowsArena(selection, out var found, out var bits), found, bits));
    }

    [Fact]
    public void APlaceOfTheListRestsAfterACall()
    {
        var state = new SummonWindowState();
        SummonRow[] rows = [new(7, 2, 1, 0), new(8, 2, 1, 0), new(9, 3, 1, 0)];
        state.SetRows(rows);
        Assert.True(state.Pick(0, now: 100) && state.ButtonEnabled);
        Assert.Equal(7u, state.Summon(100));
        Assert.Null(state.Summon(101));
        state.Pick(1, 102);
        Assert.True(state.ButtonEnabled);
        state.Pick(2, 102);
        Assert.True(state.ImpossibleTipShown && !state.ButtonEnabled);

        // Somebody else stands there now.
        state.SetRows([rows[1], rows[0]]);
        state.Pick(0, 110);
        // The rest belongs to the place, not to who stands there: place 0 was used at 100 and
        // stays shut until 120, though 8 has taken it from 7.
        Assert.False(state.ButtonEnabled);
        Assert.False(state.Tick(119));
        Assert.True(state.Tick(120) && state.ButtonEnabled);
        Assert.False(state.Pick(5, 120));
    }
}
