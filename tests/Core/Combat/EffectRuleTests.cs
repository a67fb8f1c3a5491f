/*
 * Checks the tables and small rules that pick an effect for an item, a weapon's cut, a buff, a
 * body state, a hidden object or a scroll. Each test calls static rules with plain values, and
 * nothing is kept from one to the next. Where a rule finds nothing to show, the expected answer is
 * null, false or an angle of 0, not an exception.
 */
namespace ZyrMobile.Tests.Core.Combat;

/// <summary>Which effects belong to what happens.</summary>
public sealed class EffectRuleTests
{
    [Theory]
    [InlineData(1, 1, "SYSTEM_HPPOTION")]
    [InlineData(1, 9, "SYSTEM_COS_HGPPOTION")]
    [InlineData(1, 7, null)]
    [InlineData(2, 6, "PARAM_CURE_ALL")]
    [InlineData(2, 7, "STATUS_CURE_COS")]
    [InlineData(3, 25, "SYSTEM_RETURNSCROLL")]
    [InlineData(4, 1, null)]
    public void ItemsShowTheirUse(int t3, int t4, string? effect) => Assert.Equal(effect, SystemEffects.ForItem(new(0, 0, 3, 3, t3, t4)));

    [Theory]
    [InlineData("spear", 5, 1, 330, false)]
    [InlineData("SPEAR", 5, 3, 45, false)]
    [InlineData("spear", 2, 3, 0, true)]
    [InlineData("spear", 3, 0, 0, true)]
    [InlineData("sword", 17, 0, 225, false)]
    [InlineData("sword", 17, 5, 0, false)]
    [InlineData("sword", 3, 0, 0, false)]
    [InlineData("bow", 2, 0, 0, false)]
    [InlineData("sword", 2, int.MaxValue, 0, false)]
    public void EachWeaponCutsItsWay(string group, uint motion, int hit, float degrees, bool pierces)
    {
        // The group's name is matched without regard to case. An angle of 0 alone is ambiguous, so
        // the out flag tells a piercing thrust from a motion without a known cut. A hit number
        // past the known ones, even int.MaxValue, gives 0 and doesn't fail.
        Assert.Equal(degrees, SkillSlash.AngleDeg(SkillSlash.WeaponT4(group), motion, hit, out var pierce));
        Assert.Equal(pierces, pierce);
    }

    [Fact]
    public void BuffsStayOnTheirBearerAndOnWhoCastThem()
    {
        var row = new SkillEffectRow { Phase = SkillAniType.ActL, Effect = "glow.efp", ActType = SkillAttach.Loop };
        // The same row belongs to the bearer's body and not to the caster's, so the creator flag
        // must match whom the effect is drawn on.
        Assert.Equal((true, false, true), (BuffEffects.OnBody(row), BuffEffects.OnBody(row, creator: true), BuffEffects.Loops(row)));
        row.ActType = SkillAttach.Move1Target;
        Assert.False(BuffEffects.OnBody(row));
    }

    [Fact]
    public void StatesSlowAndColourABody()
    {
        // The result says whether the state touches the tempo at all. Switching it off must also
        // return true, with 1, or the body would stay slow.
        Assert.True(StateLooks.TimeScale(StateLooks.Slow, on: true, out var slow));
        Assert.True(StateLooks.TimeScale(StateLooks.Slow, on: false, out var usual));
        Assert.False(StateLooks.TimeScale(StateLooks.Burn, on: true, out _));
        Assert.Equal((0.75f, 1f), (slow, usual));

        Assert.True(StateLooks.StartsTint(StateLooks.Burn, berserk: false, actionMark: 0, out var from, out _));
        Assert.Equal(0xFF5050u, from);
        // An action mark of 2 keeps Burn from starting or ending a tint, but it doesn't hold back
        // the end of Dark.
        Assert.False(StateLooks.StartsTint(StateLooks.Burn, berserk: false, actionMark: 2, out _, out _));
        Assert.False(StateLooks.EndsTint(StateLooks.Burn, berserk: false, actionMark: 2));
        Assert.True(StateLooks.EndsTint(StateLooks.Dark, berserk: false, actionMark: 2));
        Assert.Equal("PARAM_BU", StateLooks.DecoSet(StateLooks.Burn));
        Assert.Null(StateLooks.DecoSet(3));
    }

    [Fact]
    public void HiddenObjectsShowToWhoDetectsThem()
    {
        // The mask 0b1001 has bits 0 and 3, and the array holds one detection level for each bit.
        var trap = new SkillStealth { HasHide = true, HideMask = 0b1001, HideLevel = 5 };
        Assert.False(SkillObjects.Drawn(seen: false, trap, mineHas: false, [9, 0, 0, 9]));
        // The 9 at index 0 doesn't help: index 3 has only 2, below the HideLevel of 5. With 9 at
        // index 3 the trap is drawn, even though index 0 has only 2.
        Assert.False(SkillObjects.Drawn(seen: false, trap, mineHas: true, [9, 0, 0, 2]));
        Assert.True(SkillObjects.Drawn(seen: false, trap, mineHas: true, [2, 0, 0, 9]));
        // What has been seen already is drawn without looking at the levels, so null is allowed
        // there.
        Assert.True(SkillObjects.Drawn(seen: true, trap, mineHas: false, null));
        Assert.False(SkillObjects.WatchesTraces(trap));
        Assert.True(SkillObjects.WatchesTraces(trap with { HideMask = 4 }));
    }

    [Fact]
    public void AScrollCountsDownUntilItsEnd()
    {
        // The first number alters the rule: with 1 a last type of 1 counts as a teleport scroll,
        // while with 0 it is 3 that counts and 2 that doesn't.
        Assert.True(DelayInfoProtocol.IsTeleportScroll(new(1, 0, 3, 3, 3, 1)));
        Assert.True(DelayInfoProtocol.IsTeleportScroll(new(0, 0, 3, 3, 3, 3)));
        Assert.False(DelayInfoProtocol.IsTeleportScroll(new(0, 0, 3, 3, 3, 2)));
        // A time of -3 falls back to 500 ms. The fill is held at 0 for a negative time, and a
        // total of 0 counts as full instead of dividing by zero.
        Assert.Equal((500, 2000), (DelayInfoProtocol.GaugeMs(-3), DelayInfoProtocol.GaugeMs(2000)));
        Assert.Equal((0.25f, 0f, 1f), (DelayInfoProtocol.Fill(250, 1000), DelayInfoProtocol.Fill(-5, 1000), DelayInfoProtocol.Fill(100, 0)));
        Assert.True(DelayInfoProtocol.EndsTeleportCast(new(7, 11, 0), 7));
        Assert.False(DelayInfoProtocol.EndsTeleportCast(new(7, 11, 1), 7));
        // A uid of 0 never ends a cast, even though both sides match.
        Assert.False(DelayInfoProtocol.EndsTeleportCast(new(0, 11, 0), 0));
        Assert.Empty(DelayInfoProtocol.Cancel().GetBytes());
    }
}
