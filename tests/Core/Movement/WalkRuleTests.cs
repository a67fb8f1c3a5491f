using System.Numerics;
using ZyrMobile.Practice;
using ZyrMobile.Tests.Core.Formats;
using ZyrMobile.Tests.Core.Net;

namespace ZyrMobile.Tests.Core.Movement;

public sealed class WalkRuleTests
{
    [Fact]
    public void TheDrawnWalkHurriesToArriveTogether()
    {
        Assert.Equal([3, 2, 1, 3], new[] { (0f, 10f), (5, 10), (10, 5), (1, 10) }.Select(static left => MovementSync.SpeedFactor(left.Item1, left.Item2)));
        Assert.Equal((false, true), (MovementSync.ShouldSnap(default, new(50, 0, 0)), MovementSync.ShouldSnap(default, new(0, 50.1f, 0))));

        Assert.Equal((1.5f, true), (MovementNav.Step(2, true, 1.5f, out var ends), ends));
        Assert.Equal((2f, false), (MovementNav.Step(2, false, 1.5f, out ends), ends));
        Assert.Equal((0f, false), (MovementNav.Step(float.NaN, true, 5, out ends), ends));
        Assert.Equal([16, 18, 3000, 0], new[] { 0.0165f, 0.0175f, 5, -1 }.Select(MovementChase.FrameMs));
    }

    [Fact]
    public void APlaceThatNoWayLeadsToHoldsOnlyAfterAStop()
    {
        // A fence stands between them.
        var world = new Meadow(new Practice.Land.Placement(Names.MapObjects.Fence, new(400, 0, 400), MathF.PI / 2)).World();
        Vector3 behind = new(430, 0, 400), outside = new(-500, 3, 0);
        NavState At(float x) => world.Locate(x, 0, 400, out var state) ? state : throw new InvalidOperationException();

        var synced = At(370);
        Assert.Equal(MovementNav.Source.Placed, MovementNav.TakeSource(world, ref synced, behind, false, 0));
        Assert.Equal(behind.X, synced.X);
        Assert.Equal(MovementNav.Source.Unplaced, MovementNav.TakeSource(world, ref synced, outside, false, 0));
        Assert.Equal((false, -500f, 3f), (synced.Valid, synced.X, synced.Y));

        // Too far for a step: ignored while he is near, believed when the player's own place is far off.
        synced = NavState.None with { X = 420, Z = 400 };
        Assert.Equal(MovementNav.Source.Ignored, MovementNav.TakeSourceTrusted(world, ref synced, behind, true, 0, out var trusted));
        Assert.False(trusted);
        synced.X = 300;
        Assert.Equal(MovementNav.Source.Placed, MovementNav.TakeSourceTrusted(world, ref synced, behind, true, 0, out trusted));
        Assert.True(trusted && synced.Valid);

        // The fence holds him back: near the place he stays before it, else he would never get there.
        synced = At(370);
        Assert.Equal(MovementNav.Source.Walked, MovementNav.TakeSourceTrusted(world, ref synced, behind, true, 0, out trusted));
        Assert.True(!trusted && synced.X < 400);
        Assert.Equal(MovementNav.Source.Placed, MovementNav.TakeSourceTrusted(world, ref synced, behind with { X = 480 }, true, 0, out trusted));
        Assert.Equal((true, 480f), (trusted, synced.X));
    }

    [Fact]
    public void TapsGoOutWhenTheyChangeTheWay()
    {
        Vector3 end = new(500, 0, 0);
        bool Goes(bool walking, float x, float z) => MovementSync.ClickGoesOut(default, walking, end, new(x, 0, z));
        Assert.Equal([false, true, true, false, true], new[] { Goes(false, 4.9f, 0), Goes(false, 5, 0), Goes(true, 90, 0), Goes(true, 300, 10), Goes(true, 300, 40) });
        Assert.False(MovementSync.PostponedDue(default, true, end, new(400, 0, 10)));
        Assert.True(MovementSync.PostponedDue(default, false, end, end) && MovementSync.PostponedDue(new(401, 0, 0), true, end, end));
        Assert.Equal(0, MovementSync.FlatAngle(end, end, default));
    }

    [Fact]
    public void ATapWaitsForTheGate()
    {
        var gate = new MoveGate();
        gate.ActionSent();
        gate.SkillAt(new(1, 2, 3), 77);
        gate.Tick(200);
        gate.Tick(-50);
        Assert.False(gate.TryTakeClick(MotionBits.None, out var point));
        gate.Tick(400);
        Assert.Equal(0, gate.CooldownLeftMs);
        Assert.False(gate.TryTakeClick(MotionBits.Sitting, out _));
        Assert.True(gate.TryTakeClick(MotionBits.IdleAction | MotionBits.Help, out point));
        Assert.Equal((new Vector3(1, 2, 3), 77u, 0u), (point, gate.TakeSkill(), gate.TakeSkill()));

        // A tap that was dropped takes its skill along.
        gate.SkillAt(point, 78);
        gate.DropClick();
        Assert.Equal((false, 0u), (gate.ClickPending, gate.TakeSkill()));
    }

    [Fact]
    public void AnswersAreMeasuredByTheirDestination()
    {
        var meter = new MoveRttMeter();
        for (var i = 0; i < 17; i++)
            meter.Sent(1, i, 0, 0);
        Assert.False(meter.Answered(1, 0, 0, 1)); // Pushed out by the others.
        Assert.True(meter.Answered(1, 5, 0, 0.01));
        Assert.Equal(0.02f, meter.Rtt);
        Assert.False(meter.Answered(1, 4, 0, 1)); // Asked before the one that was answered.
        Assert.True(meter.Answered(1, 6, 0, 2.5));
        Assert.Equal(0.416f, meter.Rtt, 3);
        Assert.False(meter.Answered(1, 7, 0, 5));
        meter.Clear();
        Assert.False(meter.Answered(1, 8, 0, 2));
    }

    [Fact]
    public void QuickWalksEndWithoutAnAnswer()
    {
        Assert.Equal([1, 1.5, 6, 1], new[] { (true, 0.1), (true, 0.5), (true, 10), (false, 0.5) }.Select(static each => QuickWalk.Timeout(each.Item1, each.Item2)));
        var quick = new QuickWalk();
        Assert.True(quick.Started(10, Vector3.UnitX, 1) && quick.Started(10.9, Vector3.UnitY, 1));
        Assert.False(quick.RollbackDue(10.9, out _));
        Assert.True(quick.RollbackDue(11, out var origin));
        Assert.Equal(Vector3.UnitX, origin);
        Assert.False(quick.Started(12, default, 1));
        quick.Released();
        Assert.True(quick.Started(12, default, 1) && quick.Echo(true, default, new(40, 0, 0)) && quick.Active);
        Assert.False(quick.RollbackDue(99, out _));
        Assert.False(quick.Echo(true, default, default) || quick.Active);
    }

    [Fact]
    public void TurnsTakeTheShorterWay()
    {
        Assert.Equal([0, MathF.PI / 2, MathF.PI, 3 * MathF.PI / 2], new[] { (0f, -1f), (1, 0), (0, 1), (-1, 0) }
            .Select(static way => SkillFacing.TryAngleOf(way.Item1, way.Item2, out var yaw) ? yaw : float.NaN));
        Assert.False(SkillFacing.TryAngleOf(0, 0, out _));
        Assert.Equal(0.9f, SkillFacing.Turn(1, 0.5f, 0.1f), 5);
        Assert.Equal(0.5f, SkillFacing.Turn(1, 0.5f, 0.6f));
        Assert.Equal(0.0168f, SkillFacing.Turn(6.2f, 0.2f, 0.1f), 3);
        Assert.Equal(6.2f - 0.0942f, SkillFacing.WalkTurn(6.2f, 5, 10, out var done), 3);
        Assert.False(done);
        Assert.Equal(0.1f, SkillFacing.WalkTurn(6.2f, 0.1f, 100, out done));
        Assert.True(done);
        Assert.Equal((MathF.PI, MathF.PI), (OriginTurn.Shortest(0, MathF.PI), OriginTurn.Shortest(0, -MathF.PI)));
        Assert.Equal(358, OriginTurn.EaseDegrees(350, 10, 0.05f), 3);
    }

    [Fact]
    public void MotionsFollowTheServersNotices()
    {
        bool Allowed(MotionBits states) => MotionRules.EmotionAllowed(states);
        Assert.True(Allowed(MotionBits.Standing) && Allowed(MotionBits.Standing | MotionBits.Help));
        Assert.False(Allowed(MotionBits.None) || Allowed(MotionBits.Standing | MotionBits.Moving) || Allowed(MotionBits.Standing | MotionBits.Attack));

        TypeId fox = new(0, 1, 1, 2, 3, 4), wolf = new(0, 1, 1, 2, 1, 1);
        Assert.True(MotionRules.Route(false, false, wolf, 5, out _) && MotionRules.Route(false, true, fox, 2, out _));
        Assert.False(MotionRules.Route(false, true, fox, 1, out var shown));
        Assert.Equal(0, shown);
        Assert.False(MotionRules.Route(true, false, default, 5, out shown));
        Assert.Equal(5, shown);

        Assert.True(MotionRules.TryReadEmotion(Received.Of(MotionRules.Emotion, 1, 2, 0, 0, 9), out var emotion));
        Assert.Equal(new(0x201, 9), emotion);
        Assert.False(MotionRules.TryReadPickUp(Received.Of(MotionRules.PickUp, 1, 2, 0, 0), out _, out _));
        Assert.True(SkillSpeed.TryRead(Received.Of(SkillSpeed.Opcode, 7, 0, 0, 0, 0, 0, 0x48, 0x43), out var uid, out var percent));
        Assert.Equal((7u, 200f, 0.5f, 20f, 1f), (uid, percent, SkillSpeed.FromPercent(percent), SkillSpeed.FromPercent(1), SkillSpeed.FromPercent(-5)));
        Assert.False(SkillSpeed.TryRead(Received.Of(SkillSpeed.Opcode, 7, 0, 0, 0, 0, 0, 0x48), out _, out _));
    }
}
