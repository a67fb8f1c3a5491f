using KestravaSecurityApi;

namespace ZyrMobile.Tests.Core.Data;

public sealed class FortressStructureTests
{
    readonly WorldMapFortress fortress = new();

    [Fact]
    public void TheServerTellsWhatStandsInAFortress()
    {
        // A list of two structures, the second with a name.
        byte[] list = [15, 1, 0, 0, 0, 2, .. Structure(7, hp: 90), 0, .. Structure(8, hp: 100), 1, 2, 0, (byte)'a', (byte)'b'];
        Assert.False(Read(list[..^10]));
        Assert.Equal(0, fortress.StructureCount);
        Assert.True(Read(list));
        Assert.Equal((90u, 100u, WorldMapFortress.PictureDamaged), (fortress.StateOf(7).Hp, fortress.StateOf(7).MaxHp, Picture(7)));
        Assert.Equal(WorldMapFortress.PictureIcon, Picture(8));

        // The next one leaves the second out, and the first has lost strength.
        Assert.True(Read([15, 1, 0, 0, 0, 1, .. Structure(7, hp: 40), 0]));
        Assert.Equal((0u, 100u), (fortress.StateOf(8).Hp, fortress.StateOf(8).PrevHp));
        Assert.Equal((true, false), (WorldMapFortress.Blinks(fortress.StateOf(7)), WorldMapFortress.Blinks(fortress.StateOf(8))));

        // Single notices: only ruins change the picture.
        Assert.False(Read([11, 0, 0, 0, 0, 0, 0, 0, 0, 7, 0, 0, 0, 2, 0]));
        Assert.True(Read([11, 0, 0, 0, 0, 0, 0, 0, 0, 7, 0, 0, 0, 3, 0]));
        Assert.Equal(0u, fortress.StateOf(7).Hp);

        // What somebody builds is no news of the fight.
        var news = fortress.StrengthNews;
        fortress.ReadFortressManage(Packet(WorldMapFortress.ManageOpcode, [11, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0]));
        Assert.Equal(news, fortress.StrengthNews);

        // It is repaired; a refusal changes nothing.
        Assert.True(fortress.ReadFortressManage(Packet(WorldMapFortress.ManageOpcode, [12, 1, 0, 0, 0, 0, 7, 0, 0, 0, 60, 0, 0, 0])));
        Assert.False(fortress.ReadFortressManage(Packet(WorldMapFortress.ManageOpcode, [12, 2, 0, 0, 0, 0, 7, 0, 0, 0, 70, 0, 0, 0])));
        Assert.Equal(60u, fortress.StateOf(7).Hp);
    }

    int Picture(uint zone) => WorldMapFortress.PictureOf(fortress.StateOf(zone).Hp, fortress.StateOf(zone).MaxHp);

    bool Read(byte[] body) => fortress.ReadFortress(Packet(WorldMapFortress.FortressOpcode, body), static _ => 100);

    static byte[] Structure(byte zone, byte hp) => [zone, 0, 0, 0, 50, 0, 0, 0, hp, 0, 0, 0, 0, 0];

    static Packet Packet(ushort opcode, byte[] body)
    {
        var packet = new Packet(opcode, false, false, body);
        packet.Lock();
        return packet;
    }
}
