using ZyrMobile.Tests.Core.Net;

namespace ZyrMobile.Tests.Core.Hud;

/// <summary>What the server tells the player about himself.</summary>
public sealed class StateProtocolTests
{
    readonly List<AbnormalState> states = [];

    [Fact]
    public void StatesComeWithPowerOrLevel()
    {
        // Shock (bit 2), sleep (6), and a bit that stands for nothing (12).
        byte[] notice = [0x44, 0x10, 0, 0, 50, 0, 0, 0, 10, 0, 7, 1, 0xFF, 0xFF, 0xFF, 0xFF, 0, 0, 3, 1, 1, 0, 0, 0, 0, 0, 9, 9];
        Assert.True(StateProtocol.ReadStateInfo(Received.Of(StateProtocol.StateInfo, notice), out var bits, states));
        Assert.Equal(0x1044u, bits);
        Assert.Equal([new(4, 5000, 1000, 0x107, 0), new(0x40, uint.MaxValue, 0, 0, 3), new(0x1000, 100, 0, 0, 0)], states);

        Assert.False(StateProtocol.ReadStateInfo(Received.Of(StateProtocol.StateInfo, notice[..^1]), out bits, states));
        Assert.Equal((0u, 0), (bits, states.Count));
        Assert.True(StateProtocol.ReadStateInfo(Received.Of(StateProtocol.StateInfo, 0, 0, 0, 0), out _, states));
    }

    [Fact]
    public void VitalsTellTheLevelsOfStates()
    {
        byte[] notice = [7, 0, 0, 0, 1, 0, 13, 50, 0, 0, 0, 70, 0, 0x88, 0, 0, 0, 5];
        Assert.True(StateProtocol.ReadVitalsStates(Received.Of(0x3057, notice), out var uid, out var bits, states));
        Assert.Equal((7u, 0x88u), (uid, bits));
        Assert.Equal([new(0x80, 0, 0, 0, 5)], states);
        Assert.False(StateProtocol.ReadVitalsStates(Received.Of(0x3057, notice[..^1]), out _, out bits, states));
        Assert.False(StateProtocol.ReadVitalsStates(Received.Of(0x3057, 7, 0, 0, 0, 1, 0, 1, 50, 0, 0, 0), out _, out bits, states));
        Assert.Equal((0u, 0), (bits, states.Count));
    }

    [Fact]
    public void PointsRageAndKills()
    {
        Assert.True(StateProtocol.ReadPoints(Received.Of(0x304E, 3, 5, 1), out var kind, out var value, out var source));
        Assert.Equal((StateProtocol.PointsStat, 0x105, 0u), (kind, value, source));
        Assert.True(StateProtocol.ReadPoints(Received.Of(0x304E, 4, 5, 7, 0, 0, 0), out kind, out value, out source));
        Assert.Equal((StateProtocol.PointsVuve, 5, 7u), (kind, value, source));
        Assert.False(StateProtocol.ReadPoints(Received.Of(0x304E, 1, 5, 7, 0, 0, 0, 0, 0, 0, 0), out _, out _, out _));
        Assert.False(StateProtocol.ReadPoints(Received.Of(0x304E, 4, 5, 7, 0, 0), out _, out _, out _));

        Assert.Equal([1], StateProtocol.Berserk().Bytes());

        Assert.Equal([0x04030201u, 1, 0x201, null, null], new[] { StateProtocol.PkPenalty, StateProtocol.PkDaily, StateProtocol.PkTotal, (ushort)0x30CF }
            .Select(opcode => Received.Of(opcode, 1, 2, 3, 4)).Append(Received.Of(StateProtocol.PkPenalty, 1, 2, 3))
            .Select(packet => StateProtocol.ReadPk(packet, out var told) ? told : (uint?)null));
    }
}
