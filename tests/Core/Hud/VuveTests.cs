using System.Numerics;
using ZyrMobile.Tests.Core.Net;

namespace ZyrMobile.Tests.Core.Hud;

/// <summary>Berserk points, the orbs that bring them, and how long the rage lasts.</summary>
public sealed class VuveTests
{
    [Fact]
    public void GreaterGainsSendMoreOrbs()
    {
        Assert.Equal([4, 9, 10, 3, 2, 1, 1, 1], new[] { 1, 63.9f, 1000, 0.9f, 0.7f, 0.3f, 0, float.NaN }.Select(VuveKinds.Orbs));
        Assert.Equal((0, 5, 4, 1), (VuveKinds.ExpOrbs(500, 0), VuveKinds.PetExpOrbs(5, 2), VuveKinds.SkillExpOrbs(100), VuveKinds.ExpOrbs(1, long.MaxValue)));
    }

    [Fact]
    public void PointsShowWhenTheirOrbsArrive()
    {
        var counter = new VuveCounter();
        counter.Load(1);
        (counter.Target, counter.Pending) = (4, 3);
        Assert.Equal((-1, 2, 4), (counter.Arrive(0), counter.Arrive(1), counter.Arrive(2)));

        counter.Load(5);
        Assert.Equal(BerserkTime.Change.None, BerserkTime.Classify(0, counter, true));
        counter.Show(3);
        Assert.Equal(BerserkTime.Change.Show, BerserkTime.Classify(0, counter, true));
        counter.Load(2);
        Assert.Equal((BerserkTime.Change.Show, BerserkTime.Change.Fly), (BerserkTime.Classify(3, counter, false), BerserkTime.Classify(3, counter, true)));
    }

    [Theory]
    [InlineData(1, 16)]
    [InlineData(77, 33)]
    [InlineData(4000, 700)]
    public void EachOrbLeavesUpwardsAndLandsOnItsTarget(uint seed, uint frameMs)
    {
        var random = new MsvcRand(seed);
        Vector3 from = new(0, 10, 100), to = new(5, 0, 0);
        var orb = VuveOrbMotion.Launch(from, to, ref random);
        Assert.True(orb.Velocity.Y > 0 && Vector3.Dot(orb.Velocity, from - to) > 0 && orb.Velocity.Length() is >= 49.9f and <= 74.1f);

        var passed = 0u;
        while (orb.Step(frameMs))
        {
            passed += frameMs;
            if (passed < orb.DelayMs)
                Assert.Equal(from, orb.Position);
            Assert.True(passed <= orb.DelayMs + 3500 + frameMs, "it never lands");
            // The target moves, as a panel or a walking character does.
            orb.Target.X += 0.1f;
        }
        Assert.Equal(to.Y, orb.Position.Y);
        Assert.InRange(orb.Position.X, to.X, orb.Target.X);
    }

    [Fact]
    public void StonesAndEffectsProlongTheRage()
    {
        Assert.Equal((12_000, 21_000), (BerserkTime.StepMs(0, 0), BerserkTime.StepMs(30, 15)));
        var stone = new SkillInfo { CodeName = "SKILL_ITEM_ETC_SOCKET_STONE_VUVE_E_02", Params = [1, 2, 15] };
        var other = new SkillInfo { CodeName = "SKILL_ITEM_ETC_SOCKET_STONE_STR", Params = [1, 2, 99] };
        var ring = new ZyrItem { RefItemId = 5 };
        ring.Bindings.AddRange([new(ItemBinding.Socket, 0, 0x10007, 1), new(ItemBinding.Socket, 1, 8, 1), new(ItemBinding.Socket, 2, 7, 0)]);
        Dictionary<byte, ZyrItem> worn = new() { [12] = ring, [13] = ring };
        Assert.Equal(15u, BerserkTime.StoneSeconds(worn, id => id switch { 7 => stone, 8 => other, _ => null }));

        Assert.True(BerserkTime.ReadEffect(Received.Of(BerserkTime.ItemEffect, 9, 9, 9, 9, 5, 0, 0, 0, 0x74, 0x68, 0x70, 0, 30, 0, 0, 0, 1, 0, 0, 0),
            out var item, out var code, out var value, out var time));
        Assert.Equal((5u, BerserkTime.VuveTimeCode, 30u, 1), (item, code, value, time));
        Assert.True(BerserkTime.ReadEffectEnd(Received.Of(BerserkTime.ItemEffectEnd, 9, 9, 9, 9, 5, 0, 0, 0, 0x74, 0x68, 0x70, 0), out item, out code));
        Assert.Equal((5u, BerserkTime.VuveTimeCode), (item, code));
        Assert.False(BerserkTime.ReadEffectEnd(Received.Of(BerserkTime.ItemEffectEnd, 9, 9, 9, 9, 5), out _, out _));
    }
}
