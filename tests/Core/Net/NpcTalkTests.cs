/*
 * Checks the reply to selecting an NPC or gate, and the lines, prices and refusals that follow
 * from it. ReadTalkOptions fills a TalkSelection supplied by the caller, and which fields it
 * expects depends on the kind of target and its fortress. The remaining tests call NpcTalk and
 * GateTeleportRules directly with literal values and share no state.
 */
namespace ZyrMobile.Tests.Core.Net;

/// <summary>What NPCs and gates offer, and what their ways cost.</summary>
public sealed class NpcTalkTests
{
    [Fact]
    public void TheAnswerToASelectionIsReadWhole()
    {
        // One object serves all the reads, so values from an earlier answer must not survive a
        // failed one.
        var told = new TalkSelection();
        // Health, three services, no war of flags, a rest of the arena, taxes, and how far the safe trades are.
        byte[] merchant = [1, 9, 0, 0, 0, 1, 100, 0, 0, 0, 3, 1, 12, 33, 0, 5, 0, 10, 0, 0, 3, 1];
        Assert.True(Read(merchant, SelectKind.Npc, fortress: 2));
        Assert.Equal((9u, 100u, (ushort)5, (short)10, 3, 1), (told.UniqueId, told.Hp, told.Arena, told.TaxRate, told.TradeAllowed, told.TradeDone));
        Assert.Equal([1, 12, 33], told.Modes);
        // Each shorter prefix of the 22 bytes is tried. Only 19 is accepted, where all three trade
        // bytes are absent; 20 and 21 stop in the middle of them.
        for (var length = 0; length < merchant.Length; length++)
        {
            // Only traders hear of safe trades, and nobody says whether one is one.
            Assert.Equal(length == merchant.Length - 3, Read(merchant[..length], SelectKind.Npc, fortress: 2));
            // A failed read leaves the id at 0, so the caller does not act on the previous target.
            Assert.Equal(length == merchant.Length - 3, told.UniqueId != 0);
        }

        // A destination that begins with 1 carries a name and one that begins with 2 carries four
        // numbers; whatever an entry lacks stays empty or zero.
        Assert.True(Read([1, 9, 0, 0, 0, 3, 1, 28, 2, 1, 2, 0, (byte)'a', (byte)'b', 2, 1, 0, 2, 0, 0, 0, 3, 0, 0, 0, 4, 0, 0, 0], SelectKind.Gate, code: GateTeleportRules.TombGateCodeName));
        Assert.Equal((3, new GateDestination(1, "ab", 0, 0, 0, 0), new GateDestination(2, "", 1, 2, 3, 4)), (told.TombGateValue, told.Destinations[0], told.Destinations[1]));
        Assert.False(Read([1, 9, 0, 0, 0, 65, .. new byte[65]], SelectKind.Player));

        bool Read(byte[] answer, SelectKind kind, uint fortress = 0, string? code = null) =>
            NpcProtocol.ReadTalkOptions(Received.Of(0xB045, answer), kind, code, fortress, null, told);
    }

    /// <summary>
    /// A line depends on the whole set, not on one service: 1 gives a line beside 2 but none beside
    /// 3 or 15. Repeats count once, and the lines have an order of their own.
    /// </summary>
    [Theory]
    [InlineData("2,2,3", "4,3,46")]
    [InlineData("1,3", "3,46")]
    [InlineData("1,2", "4,1")]
    [InlineData("20,21,22", "225,227,226")]
    [InlineData("15,1", "18")]
    [InlineData("28,30,7,8", "9,10,43")]
    public void ServicesBecomeLines(string modes, string lines)
    {
        var options = new List<byte>();
        NpcTalk.DialogOptions([.. modes.Split(',').Select(byte.Parse)], options);
        Assert.Equal(lines, string.Join(',', options));
    }

    /// <summary>
    /// The tax is added when buying and taken off when selling, and a negative rate turns this
    /// round. 100 at 29 percent must come to 128, not 129, so exact integer arithmetic would break
    /// this case. Results too large for a ulong stop at its maximum.
    /// </summary>
    [Theory]
    [InlineData(1000, 10, true, 1100)]
    [InlineData(1000, 10, false, 900)]
    [InlineData(1000, -10, true, 900)]
    [InlineData(100, 29, true, 128)]
    [InlineData(7, 100, false, 0)]
    [InlineData(ulong.MaxValue - 5, 50, true, ulong.MaxValue)]
    public void TaxesChangePrices(ulong price, short rate, bool buying, ulong taxed) => Assert.Equal(taxed, NpcTalk.TaxedPrice(price, rate, buying));

    [Fact]
    public void WhatLinesSayMayNameThingsInAnyOrder()
    {
        // Values go to places by type, the number to "%d" and the name to "%s", so a translation
        // may swap them.
        Assert.Equal("50 gold to Far Hill", NpcTalk.TeleportLine("Far Hill", 50, static _ => "%d gold to %s"));
        // A free trip has a fixed sentence; the throwing lookup proves that no text is asked for.
        Assert.Equal("Teleport to [Far Hill]area.", NpcTalk.TeleportLine("Far Hill", 0, static _ => throw new InvalidOperationException()));
        Assert.Equal("The current tax rate of X is -5%.", NpcTalk.TaxLine("X", -5, null));
    }

    [Fact]
    public void TheTombOpensItsWaysOneAfterTheOther()
    {
        // With a value of 2, rows 1 and 2 are open and row 3 is still shut.
        Assert.Equal([true, true, false], new[] { 1, 2, 3 }.Select(static row => GateTeleportRules.RowEnabled(true, 2, row, 0)));
        // A fee opens later rows too, but not while the value is 0. Gates other than the tomb have
        // no such order.
        Assert.True(GateTeleportRules.RowEnabled(true, 2, 9, fee: 100) && !GateTeleportRules.RowEnabled(true, 0, 1, fee: 100) && GateTeleportRules.RowEnabled(false, 0, 9, 0));
        // A different fortress is refused first, then one that cannot be entered yet. With the
        // first flag false neither check applies, and 0 means no refusal.
        Assert.Equal([GateTeleportRules.OtherFortressCode, GateTeleportRules.NotYetEnterableCode, 0, 0],
            [GateTeleportRules.FortressRefusal(2, true, 3, true, true), GateTeleportRules.FortressRefusal(2, true, 2, true, false),
                GateTeleportRules.FortressRefusal(2, true, 2, true, true), GateTeleportRules.FortressRefusal(2, false, 3, true, false)]);
    }
}
