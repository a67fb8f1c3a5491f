/*
 * Checks the rules for bodies in a fight: knockdown, the buttons and offers for rising again, the
 * hawk's flight, the rage state, and the pulse of colours and sizes. Packet readers are fed bytes
 * through Received.Of and report short or foreign input by returning false. KnockdownState and
 * HawkMover keep state between calls, so the order of steps in their tests is part of what is
 * checked. MaterialPulse and ScaleRamp give back a new value from each step instead, which the
 * caller must keep.
 */
using System.Numerics;
using ZyrMobile.Effects;
using ZyrMobile.Tests.Core.Net;

namespace ZyrMobile.Tests.Core.Combat;

/// <summary>Who lies on the ground, how the dead rise, and how hawks fly.</summary>
public sealed class BodyRuleTests
{
    [Fact]
    public void WhoIsThrownLiesUntilHeHasRecovered()
    {
        var body = new KnockdownState();
        Assert.True(body.Enter(1500));
        // A second throw while he lies is refused and doesn't lengthen the first: the 9000 never
        // shows up in LeftMs.
        Assert.False(body.Enter(9000));
        // A NaN step is ignored. Had it been subtracted, LeftMs would be NaN and he would never
        // get up.
        Assert.False(body.Tick(300) || body.Tick(float.NaN));
        body.Leave();
        body.Tick(500);

        // Thrown again soon, he lies for the rest of the first time only.
        Assert.True(body.Enter(1500));
        // 1500 less the one step of 300 is 1200; the 500 that passed after Leave are not taken
        // off.
        Assert.Equal(1200, body.LeftMs, 0.01f);
        // Tick returns true just once, in the step that uses up the time.
        Assert.True(body.Tick(1200));
        Assert.False(body.Tick(1));
        // The largest value passes through unchanged, without overflowing.
        Assert.Equal(uint.MaxValue, KnockdownRules.GroundMs(uint.MaxValue));
        Assert.Equal((750f, 64u), (KnockdownRules.KnockbackStep(60), KnockdownRules.FlinchMotion(true)));
    }

    [Theory]
    [InlineData(255, 10, 255, 1, "UIIT_MSG_MSGBOX_REBIRTH_POINT_BUTTON", 2, "UIIT_MSG_MSGBOX_REBIRTH_STANDING_BUTTON")]
    [InlineData(2, 11, 255, 1, "UIIT_MSG_MSGBOX_REBIRTH_STANDING_BUTTON", 0, "UIIT_MSG_MSGBOX_REBIRTH_HELP_BUTTON")]
    [InlineData(2, 11, 3, 1, "UIIT_MSG_FLAGWAR_GO_TO_REVIVAL", 0, "UIIT_MSG_MSGBOX_REBIRTH_HELP_BUTTON")]
    public void TheDeadMayChoose(byte mode, int level, byte team, byte left, string leftKey, byte right, string rightKey)
    {
        // A button's byte and its label are chosen separately: the left byte is 1 in all three
        // cases while its label changes with mode and team.
        CombatProtocol.RebirthButtons(mode, level, out var l, out var lKey, out var r, out var rKey, team);
        Assert.Equal((left, leftKey, right, rightKey), (l, lKey, r, rKey));
    }

    [Fact]
    public void OffersOfANewLifeAreQuestionsOfTwoTypes()
    {
        // The offer is a type byte and a four-byte uid, lowest byte first. Type 4 is accepted;
        // type 8 is refused but still handed out. When the uid is missing, the type falls back to
        // 0.
        Assert.True(ResurrectProtocol.ReadOffer(Received.Of(0x3080, 4, 9, 0, 0, 0), out var type, out var caster));
        Assert.Equal((4, 9u), (type, caster));
        Assert.False(ResurrectProtocol.ReadOffer(Received.Of(0x3080, 8, 9, 0, 0, 0), out type, out _));
        Assert.Equal(8, type);
        Assert.False(ResurrectProtocol.ReadOffer(Received.Of(0x3080, 8), out type, out _));
        Assert.Equal(0, type);
    }

    [Fact]
    public void AHawkStrikesHoversAndComesBack()
    {
        // The last two bytes form the word 0x8005: its top bit becomes Killed and the rest is the
        // damage of 5.
        Assert.True(HawkProtocol.TryRead(Received.Of(0x30D1, 5, 0, 0, 0, 7, 0, 0, 0, 5, 0x80), out var token, out var target, out var word));
        Assert.Equal((5u, 7u), (token, target));
        Assert.Equal(new Hit { TargetUid = 7, Killed = true, DamageFlags = 1, Damage = 5 }, HawkProtocol.HitOf(target, word));
        Assert.False(HawkProtocol.TryRead(Received.Of(0x30D1, 5, 0, 0, 0), out _, out _, out _));

        var hawk = new HawkMover();
        var world = new HawkWorld { OwnerHeight = 20, TargetFound = true, Target = new(100, 0, 0), TargetHeight = 10 };
        // A step of no time already places the hawk, 1 above the owner's height of 20.
        hawk.Step(0, world);
        Assert.Equal(new(0, 21, 0), hawk.Position);
        hawk.Attack(target, word);
        // The first 500 ms leave it in flight. The second 500 bring it to x = 90, which is 10
        // short of the target at 100, and there it attacks.
        hawk.Step(500, world);
        Assert.Equal(HawkMover.Flying, hawk.State);
        hawk.Step(500, world);
        Assert.Equal((HawkMover.Attacking, new Vector3(90, 19, 0)), (hawk.State, hawk.Position));
        // The word is handed out by the first hit key only. The next key gets 0, so one attack
        // can't deal its damage twice.
        Assert.True(hawk.HitKey(true, out var dealt));
        Assert.Equal(word, dealt);
        hawk.HitKey(true, out dealt);
        Assert.Equal(0, dealt);
        hawk.AttackEnded();
        // The end of the attack doesn't send it home at once: it hovers for HoverMs first, and
        // 1000 ms later it is back and idle.
        hawk.Step(HawkMover.HoverMs, world);
        Assert.Equal(HawkMover.Returning, hawk.State);
        hawk.Step(1000, world);
        Assert.Equal(HawkMover.Idle, hawk.State);

        // Prey far away is reached at once; prey that is gone lets it turn back.
        hawk.Attack(target, 1);
        hawk.Step(10, world with { Target = new(800, 0, 0) });
        Assert.Equal(HawkMover.Attacking, hawk.State);
        hawk.Step(10, world with { TargetFound = false });
        Assert.Equal(HawkMover.Returning, hawk.State);
    }

    [Fact]
    public void RageIsToldWithItsLinkAndShowsByItsLevel()
    {
        // The fields are uid, kind, state and link, and only kind 4 is taken here. When the state
        // is 0 the link is told as 0, even though a 1 follows it in the packet.
        Assert.True(BerserkRules.ReadBodyState(Received.Of(0x30BF, 7, 0, 0, 0, 4, 1, 1), out var uid, out var state, out var link));
        Assert.Equal((7u, 1, 1), (uid, state, link));
        Assert.True(BerserkRules.ReadBodyState(Received.Of(0x30BF, 7, 0, 0, 0, 4, 0, 1), out _, out _, out link) && link == 0);
        Assert.False(BerserkRules.ReadBodyState(Received.Of(0x30BF, 7, 0, 0, 0, 1, 1), out _, out _, out _));
        Assert.False(BerserkRules.ReadBodyState(Received.Of(0x30BF, 7, 0, 0, 0), out _, out _, out _));
        Assert.Equal(["SYSTEM_CH_HWANMODE", "SYSTEM_CH_VUVE2MODE", "SYSTEM_CH_VUVE2LINKMODE"],
            [BerserkRules.StartSet(0, 0), BerserkRules.StartSet(2, 0), BerserkRules.StartSet(2, 1)]);
    }

    [Fact]
    public void ColoursSwingAndBodiesGrow()
    {
        var pulse = MaterialPulse.Start(0xFF000000, 0x0000FF00, 1000);
        var greens = new List<float>();
        for (var i = 0; i < 11; i++)
        {
            // Green runs from 0 to 0xFF, which is 1 in color.Y, so 250 of 1000 ms move it by a
            // quarter. The first colour is still the starting 0, since a step shows where the
            // pulse stood before it moved.
            pulse = pulse.Step(250, out var color);
            greens.Add(color.Y);
        }
        // The top shows twice, since what is left of a step there is lost.
        Assert.Equal([0, 0.25f, 0.5f, 0.75f, 1, 1, 0.75f, 0.5f, 0.25f, 0, 0.25f], greens);

        // Half of the 0.5 s is over, so the size is halfway between 1 and 2.
        var size = ScaleRamp.Idle(1).Go(2, 0.5f).Step(0.25f);
        Assert.Equal((1.5f, false), (size.Current, size.Done));
        // A time of 0 doesn't jump to the goal. Here it acts like one second: 0.5 of it leads from
        // 1.5 halfway to 1, which is 1.25.
        size = size.Go(1, 0).Step(0.5f);
        Assert.Equal(1.25f, size.Current);
        // Both calls step from the same unchanged size. 0.5 + 0.6 goes past the end, so the size
        // stops at exactly 1 and is done.
        Assert.Equal((1f, true), (size.Step(0.6f).Current, size.Step(0.6f).Done));
    }
}
