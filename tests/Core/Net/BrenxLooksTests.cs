/*
 * Checks which looks are shown in place of the real ones: plain items for worn ones, suits for
 * cape effects, and other players' pets hidden. The rules are static and get item rows and the
 * player's relations as arguments, so the tests need no world around them.
 */
using static ZyrMobile.Net.BrenxLooks;

namespace ZyrMobile.Tests.Core.Net;

public sealed class BrenxLooksTests
{
    /// <summary>
    /// The cape effects are consecutive ids, and CapeColour counts from the first: Red is 0, Yellow
    /// 4, and neighbours on either side give -1.
    /// </summary>
    const uint Red = CapeEffectFirst, Gray = Red + 1, Yellow = Red + 4;
    const uint Sword = 7, PlainSword = 71, Ring = 8;

    [Fact]
    public void PlainItemsStandForWornOnesAndGlowAsThese()
    {
        var items = new Dictionary<uint, RefObject>
        {
            [Sword] = new() { Type = new(0, 0, 3, 1, 6, 2), Item = new() { ItemClass = 4 } },
            [Ring] = new() { Type = new(0, 0, 3, 1, 5, 1), Item = new() { ItemClass = 4 } },
            [PlainSword] = new(),
        };
        uint[] worn = [0, Ring, Sword, Sword];
        var shown = PlainEquipment(worn, items.GetValueOrDefault, male: true)!;
        // Places are kept one to one, with the empty 0 and the ring unchanged. PlusAt relies on
        // that: it finds 71 in the shown list and asks for the plus of item 7 at the same index.
        Assert.Equal([0, Ring, PlainSword, PlainSword], shown);
        Assert.Equal((5, 0), (PlusAt(PlainSword, shown, worn, static id => id == Sword ? (byte)5 : (byte)0), PlusAt(99, shown, worn, static _ => 9)));
        // Null means that nothing was replaced, either because no item has a plain form or, below,
        // because the plain item's row is missing.
        Assert.Null(PlainEquipment([Ring, PlainSword], items.GetValueOrDefault, male: true));
        items.Remove(PlainSword);
        Assert.Null(PlainEquipment(worn, items.GetValueOrDefault, male: true));
    }

    [Fact]
    public void CapesBecomeSuitsByTheRegionsMode()
    {
        Assert.Equal((-1, 0, 4, -1), (CapeColour(Red - 1), CapeColour(Red), CapeColour(Yellow), CapeColour(Yellow + 1)));
        // In mode 2 Yellow gives blue or red by the last argument, while Red gives no suit; Gray
        // has one in mode 5 but none in mode 6.
        Assert.Equal(new[] { null, "SYSTEM_BRENX_SUIT_BLUE", "SYSTEM_BRENX_SUIT_RED", null, "SYSTEM_BRENX_SUIT_GRAY", null },
            (string?[])[SuitSet(0, Yellow, true), SuitSet(2, Yellow, true), SuitSet(2, Yellow, false), SuitSet(2, Red, true), SuitSet(5, Gray, false), SuitSet(6, Gray, true)]);

        // Nothing in common; my party; my guild; a guild of my union; both without a guild.
        static string Allies(byte suits) => string.Concat(new[]
        {
            SuitAlly(suits, false, false, 1, 2, false), SuitAlly(suits, false, true, 1, 2, false), SuitAlly(suits, false, false, 1, 1, false),
            SuitAlly(suits, false, false, 1, 2, true), SuitAlly(suits, false, false, 0, 0, true),
        }.Select(static ally => ally ? 'x' : '-'));
        // One string per mode from 1 to 4, with an x for each ally. The last column stays empty
        // because guild 0 means no guild, so two players without one aren't allies.
        Assert.Equal(["-----", "-x---", "--x--", "--xx-"], new byte[] { 1, 2, 3, 4 }.Select(Allies));
        Assert.True(SuitAlly(1, me: true, false, 0, 0, false));
    }

    [Fact]
    public void OthersPetsCanBeHidden()
    {
        // Horse, transport, attack pet and pick-up pet.
        static string Hidden(bool mine, bool ridden, bool pets, bool trade) => string.Concat(Enumerable.Range(1, 4)
            .Select(kind => HideOthersRules.PetHidden(new(0, 1, 1, 2, 3, kind), mine, ridden, pets, trade) ? 'x' : '-'));
        // A ridden transport stays visible even with trade hidden, an unridden one doesn't, and
        // one's own pets are shown whatever is set.
        Assert.Equal(["--xx", "-x--", "----", "----"], [Hidden(false, true, true, true), Hidden(false, false, false, true), Hidden(false, true, false, true), Hidden(true, false, true, true)]);
    }
}
