/*
 * Checks the rules a region sets for what players see: the packet that carries them, who counts as
 * being on the player's side, and which plain items and suits stand in for equipment. The side
 * rules are asked for the modes 0 to 6 in one go through OfModes, so each expected list reads as
 * one value per mode. The item and suit cases compare lists in the order of the calls.
 */
namespace ZyrMobile.Tests.Core.Net;

public sealed class RegionViewTests
{
    [Fact]
    public void ThePacketHasItsRulesInOrder()
    {
        // The first four bytes are two numbers of two bytes, low byte first: 0x61A8 = 25000 and 1.
        // The others are single bytes; 9 stands before 8 so that a swapped order would show.
        byte[] rules = [0xA8, 0x61, 1, 0, 2, 0, 3, 4, 5, 6, 7, 9, 8, 10];
        // The optional tail needs four bytes. With three it is ignored and the last value stays 0;
        // with four, below, it is 1 + 2 * 256 = 513. The rules themselves must be complete.
        Assert.True(RegionViewProtocol.Read(Received.Of(RegionViewProtocol.Opcode, [.. rules, 1, 2, 0]), out var view));
        Assert.Equal(new RegionViewProtocol.View(25000, 1, 2, 0, 3, 4, 5, 6, 7, 9, 8, 10, 0), view);
        Assert.Equal((3, 0, true), (view.NamesMode, view.CameraMode, view.MacroBlocked));
        Assert.True(RegionViewProtocol.Read(Received.Of(RegionViewProtocol.Opcode, [.. rules, 1, 2, 0, 0]), out view));
        Assert.Equal(513u, view.AfkHideMs);
        Assert.False(RegionViewProtocol.Read(Received.Of(RegionViewProtocol.Opcode, rules[1..]), out _));
    }

    [Fact]
    public void SidesDecideWhoIsHidden()
    {
        // The modes none, solo, party, guild, union, same cape and an unknown one, for somebody who has nothing in common with me.
        static IEnumerable<T> OfModes<T>(Func<byte, T> ask) => Enumerable.Range(0, 7).Select(mode => ask((byte)mode));
        const byte red = RegionViewProtocol.CapeRed, yellow = RegionViewProtocol.CapeYellow;
        // The modes none and unknown leave everybody on my side. Two yellow capes do not count as
        // the same side, two red ones below do.
        Assert.Equal([true, false, false, false, false, false, true], OfModes(static mode => RegionViewProtocol.OnMySide(mode, false, false, false, yellow, yellow)));
        // The union flag is false, yet union mode says yes, because sharing a guild is enough.
        // Solo says no even to party members.
        Assert.Equal([true, false, true, true, true, true, true], OfModes(static mode => RegionViewProtocol.OnMySide(mode, true, true, false, red, red)));
        // Only the union flag is set, so besides none and unknown only mode 4 says yes, even
        // though the owner was not found.
        Assert.Equal([true, false, false, false, true, false, true], OfModes(static mode => HideOthersRules.PetOwnerOnMySide(mode, false, false, true, ownerFound: false, 0, 0)));
        Assert.Equal([false, true, true, true, true, false, false], OfModes(static mode => HideOthersRules.WhisperRefused(mode, false, false, false, false)));
        // With the flags set the cape and the unknown mode refuse too; only none lets the whisper
        // through.
        Assert.Equal([false, true, true, true, true, true, true], OfModes(static mode => HideOthersRules.WhisperRefused(mode, true, true, true, true)));
        // For something that is no player, solo is the only mode that refuses.
        Assert.Equal([false, true, false, false, false, false, false], OfModes(static mode => HideOthersRules.TargetMenuRefused(mode, isPlayer: false, onMySide: false)));
        Assert.Equal([false, true, true, true, true, false, false], OfModes(static mode => HideOthersRules.GuardLabelHidden(mode, false, false, true, true)));
    }

    [Fact]
    public void PlainThingsStandForEquipment()
    {
        // 0 means that no plain item exists: the third case differs from the first only in its 3
        // instead of 4, the last only in its 7 instead of 1.
        Assert.Equal([791u, 1547u, 0u, 12139u, 11545u, 71u, 11185u, 0u],
        [
            RegionViewProtocol.PlainItem(3, 1, 1, 1, 4, male: true), RegionViewProtocol.PlainItem(3, 1, 3, 1, 4, male: false), RegionViewProtocol.PlainItem(3, 1, 1, 1, 3, male: true),
            RegionViewProtocol.PlainItem(3, 1, 9, 1, 4, male: true), RegionViewProtocol.PlainItem(3, 1, 4, 2, 4, male: true), RegionViewProtocol.PlainItem(3, 1, 6, 2, 4, male: true),
            RegionViewProtocol.PlainItem(3, 1, 6, 15, 4, male: true), RegionViewProtocol.PlainItem(3, 1, 1, 7, 4, male: true),
        ]);
        // For 4 and 5 the flag alone turns suit 1 into suit 2.
        Assert.Equal([0, 1, 2, 2, 1], new[]
        {
            RegionViewProtocol.SuitFor(1, 1, true), RegionViewProtocol.SuitFor(4, 5, true), RegionViewProtocol.SuitFor(4, 5, false),
            RegionViewProtocol.SuitFor(5, 1, true), RegionViewProtocol.SuitFor(5, 3, false),
        }.Select(static suit => (int)suit));
    }
}
