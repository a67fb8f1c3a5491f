using System.Numerics;
using KestravaSecurityApi;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Land;
using ZyrMobile.Tests.Core.Formats;

namespace ZyrMobile.Tests.Core.Movement;

public sealed class KeyWalkTests
{
    const float East = MathF.PI / 2, South = 0;

    readonly List<Packet> sent = [];
    readonly Walker me = new(new Meadow().World(), new(500, 0, 500)) { IsSteered = true };
    readonly KeyWalk keys;
    bool isGateOpen = true, isQuick = true;
    double now;

    public KeyWalkTests() => keys = new(() => me.Walk, () => isGateOpen, packet => { sent.Add(packet); return true; }, quickOn: () => isQuick);

    [Fact]
    public void TheStickWalksAtOnceAndTheServerConfirms()
    {
        Hold(East, 0.2f);
        var forward = Assert.Single(sent, static packet => packet.Opcode == MovementProtocol.MoveRequest);
        Assert.Equal([0, 1, 0, 0], forward.GetBytes());
        Assert.InRange(me.Position.X, 505, 512);
        Assert.True(keys.QuickEcho(me.Walk, true, new(500, 0, 500)));
        keys.MyDirectionWalk();

        // The body follows the stick, the server hears of it in steps.
        Hold(South, 3);
        Assert.InRange(me.Position.Z, 340, 370);
        Assert.Single(sent, static packet => packet.Opcode == MovementProtocol.MoveRequest);
        Assert.InRange(sent.Count(static packet => packet.Opcode == KeyWalkProtocol.TurnRequest), 1, 4);
        Assert.InRange(Vector3.Distance(me.Position, me.Walk.SyncedPosition), 0, 5);

        Hold(null, 0.02f);
        Assert.Equal(KeyWalkProtocol.StopRequest, sent.FindLast(static packet => packet.Opcode != KeyWalkProtocol.TurnRequest)!.Opcode);
        Assert.False(me.Walk.IsMoving);
        Assert.Empty(me.Snaps);
    }

    /// <summary>On a fast screen the mouse that turns the view rests in most frames.</summary>
    [Theory]
    [InlineData(1), InlineData(2)]
    public void OfAViewThatTurnsOnTheServerHearsAFewTimesASecond(int framesOfAMove)
    {
        Hold(East, 0.2f);
        Assert.True(keys.QuickEcho(me.Walk, true, new(500, 0, 500)));
        for (var frame = 0; frame < 60; frame++)
            Hold(East - frame / framesOfAMove * framesOfAMove * 0.01f, 0.02f);
        Assert.InRange(sent.Count(static packet => packet.Opcode == KeyWalkProtocol.TurnRequest), 5, 7);
    }

    [Fact]
    public void AfterATapAtTheSkyTheServerHearsWhereTheKeyLeads()
    {
        const float tapped = East + 0.6f, ahead = East + 0.2f;
        Hold(East, 0.2f);
        Assert.True(keys.QuickEcho(me.Walk, true, new(500, 0, 500)));
        Hold(ahead, 0.04f);
        keys.ClickOnNothing(Way.OfYaw(tapped));
        me.Walk.MoveInDirection(KeyWalkProtocol.AngleWord(tapped));
        keys.MyDirectionWalk();
        Hold(ahead, 1);
        Assert.Equal(KeyWalkProtocol.Turn(ahead).GetBytes(), sent[^1].GetBytes());
    }

    [Fact]
    public void NothingTakesATapAtTheSkyBackBeforeItsAnswer()
    {
        me.Walk.MoveInDirection(KeyWalkProtocol.AngleWord(East));
        keys.MyDirectionWalk();
        Hold(null, 0.3f);
        keys.ClickOnNothing(Way.OfYaw(South));
        Hold(null, 0.8f);
        Assert.Equal(KeyWalkProtocol.Forward(South).GetBytes(), sent[^1].GetBytes());
    }

    [Fact]
    public void WithoutAnAnswerHeIsPutBack()
    {
        Hold(East, 0.9f);
        Assert.InRange(me.Position.X, 540, 550);
        Hold(East, 0.15f);
        Assert.Equal(500, me.Position.X, 0);
        // Until he lets go he waits for the server.
        Hold(East, 1);
        Assert.Equal(500, me.Position.X, 0);
        Hold(null, 0.1f);
        Hold(East, 0.5f);
        Assert.InRange(me.Position.X, 515, 530);
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void WithoutAServerHeWalksAllTheSame(bool quick)
    {
        var offline = new KeyWalk(() => me.Walk, () => true, _ => throw new InvalidOperationException(), online: () => false, quickOn: () => quick);
        void Hold(bool held, float seconds) => me.Run(seconds, () => offline.Frame(held, East, 1 / 50f, now += 1 / 50f));
        Hold(true, 2);
        Assert.Equal(600, me.Position.X, 1f);
        Hold(false, 1);
        Assert.Equal((600f, false), (MathF.Round(me.Position.X), me.Walk.IsMoving));
    }

    [Fact]
    public void WhoRunsPastACornerIsNotPulledBackToIt()
    {
        var him = new Walker(new Meadow(new Placement(Names.MapObjects.Fence, new(505, 0, 440), East)).World(), new(480, 0, 498)) { IsSteered = true };
        // The server has him a little aside, where the fence still stands.
        him.Walk.ServerSource(new(480, 0, 495), true);
        var offline = new KeyWalk(() => him.Walk, () => true, static _ => true, online: static () => false);
        him.Run(4, () => offline.Frame(true, East, 1 / 50f, now += 1 / 50f));
        Assert.Empty(him.Snaps);
        Assert.Equal(680, him.Position.X, 1f);
    }

    [Fact]
    public void AClosedGateSendsNothing()
    {
        isGateOpen = false;
        Hold(East, 0.3f);
        Hold(null, 0.1f);
        Assert.Empty(sent);
        Assert.Equal(500, me.Position.X);
    }

    [Fact]
    public void WhoLetsGoWhileTheGateIsClosedStopsWhenItOpens()
    {
        Hold(East, 0.3f);
        isGateOpen = false;
        Hold(null, 0.3f);
        Assert.DoesNotContain(sent, static packet => packet.Opcode == KeyWalkProtocol.StopRequest);
        isGateOpen = true;
        Hold(null, 0.3f);
        Assert.Single(sent, static packet => packet.Opcode == KeyWalkProtocol.StopRequest);
        Assert.False(me.Walk.IsMoving);
    }

    [Fact]
    public void HeldStillTheStickAsksOnce()
    {
        isQuick = false;
        Hold(East, 0.4f);
        Assert.Single(sent);
        Hold(East + 0.05f, 0.05f);
        Assert.Single(sent, static packet => packet.Opcode == MovementProtocol.MoveRequest);
    }

    [Fact]
    public void TheStickPointsAsTheCameraLooks()
    {
        Assert.False(KeyWalk.TryStickYaw(new(0.19f, 0), Vector3.UnitZ, out _));
        Assert.False(KeyWalk.TryStickYaw(Vector2.UnitY, -Vector3.UnitY, out _));
        Assert.True(KeyWalk.TryStickYaw(new(0.2f, 0), new(0, -3, 1), out var yaw));
        Assert.Equal(East, yaw, 5);
        Assert.True(KeyWalk.TryStickYaw(Vector2.UnitY, Vector3.UnitX, out yaw));
        Assert.Equal(East, yaw, 5);
    }

    void Hold(float? yaw, float seconds) =>
        me.Run(seconds, () => keys.Frame(yaw != null, yaw ?? float.NaN, 1 / 50f, now += 1 / 50f));
}
