using System.Numerics;

namespace ZyrMobile.Net;

/// <summary>
/// Turns the stick into walking by direction, as the server knows it from keys: a request to walk on, turns
/// while he walks, and one to stop. The body follows the stick at once; the server's place of it is led after it.
/// </summary>
public sealed class StickWalk(IKeyWalkHost host)
{
    const float LongestFrame = 3;
    const float RepeatDelay = 0.5f, RepeatInterval = 1 / 30f;
    // Turns below this are the stick's noise.
    const float Noise = 0.001f;
    // Between two turns that the server is told, unless he turns sharply. More seldom it would have him elsewhere; without a limit each move of a mouse would be told.
    const float TurnSeconds = 0.2f;
    // A request to walk on is not sent again so soon for nearly the same angle.
    const float HoldSeconds = 0.5f, HoldAngle = MovementSync.TurnLimit;

    readonly IKeyWalkHost host = host ?? throw new ArgumentNullException(nameof(host));

    /// <summary>The key that the stick stands for now, which repeats while it is held.</summary>
    Key key;
    float repeatLeft;
    /// <summary>He let go while no request could be sent: without one he would run on for ever.</summary>
    bool owesStop;
    /// <summary>The body follows the stick.</summary>
    bool turning;
    /// <summary>The server is still to be told of a turn.</summary>
    bool owesTurn;

    float stickAngle, lastTurn, turnAge;
    // Of the last request to walk on, since he holds the stick.
    float? forwardAngle;
    float forwardAge;

    // Leads the server's place after the drawn one, and aims anew whenever the time is up.
    bool catching;
    float? aimAgainMs;
    Vector3 unit;
    float cos;

    enum Key { None, Forward, Turn }

    IKeyWalkMover Mover => host.Mover;

    /// <param name="stickHeld">It is pushed past its dead zone.</param>
    /// <param name="angle">Its yaw in the world; not a number for none.</param>
    public void Frame(bool stickHeld, float angle, float seconds)
    {
        seconds = seconds > 0 && float.IsFinite(seconds) ? Math.Min(seconds, LongestFrame) : 0;
        forwardAge += seconds;
        turnAge += seconds;
        if (stickHeld && float.IsFinite(angle))
            Push(angle, seconds);
        else
        {
            Repeat(seconds);
            if (key != Key.None)
                Release();
            else if (owesStop && host.GateOpen)
                StopLate();
        }

        if ((aimAgainMs -= seconds * 1000) <= 0)
            aimAgainMs = CatchUp() ? KeyWalkCatchUp.TimerMs : null;
        if (turning)
            Face(stickAngle);
        if (owesTurn && turnAge >= TurnSeconds && Mover.WalkKind == WalkKind.Direction)
        {
            owesTurn = false;
            Turn(Mover.SyncedAngle, fine: true);
        }
        Steer();
    }

    /// <summary>A tap at the sky walks that way.</summary>
    public void ClickOnNothing(float angle)
    {
        if (!float.IsFinite(angle) || Mover.IsMoving && Mover.WalkKind != WalkKind.Point
            && MathF.Abs(OriginTurn.Shortest(Mover.FacingAngle, angle)) <= HoldAngle)
            return;
        owesStop = false;
        // Until the answer he walks as before, and no turn may tell that. But a held key leads him back, and the server has to hear of it.
        if (host.GateOpen && key != Key.None)
            lastTurn = angle;
        if (host.GateOpen)
            host.Send(KeyWalkProtocol.Forward(angle));
        StartTimer();
    }

    /// <summary>He was put where the server has him.</summary>
    public void Snapped()
    {
        StopCatchingUp();
        Turn(Mover.FacingAngle, fine: true);
    }

    /// <summary>The server lets him walk on, or he does so already.</summary>
    public void MyDirectionWalk()
    {
        if (CatchUp())
            StartTimer();
        else
            aimAgainMs = null;
    }

    /// <summary>A tap on the ground takes over.</summary>
    public void ClickedGround() => catching = owesStop = false;

    /// <summary>Lets go of everything without a request.</summary>
    public void Reset()
    {
        owesStop = owesTurn = turning = false;
        (key, forwardAngle, lastTurn) = (Key.None, null, 0);
        StopCatchingUp();
    }

    void Push(float angle, float seconds)
    {
        stickAngle = angle;
        owesStop = false;
        Repeat(seconds);
        if (key == Key.None)
        {
            Hold(Key.Forward);
            if (Press(isPush: true) && Mover.WalkKind != WalkKind.Point)
            {
                Face(angle);
                return;
            }
        }
        FollowStick(angle);
    }

    void FollowStick(float angle)
    {
        var isTurn = Mover.WalkKind != WalkKind.Point && MathF.Abs(OriginTurn.Shortest(Mover.FacingAngle, angle)) > Noise;
        if (isTurn == (key == Key.Turn))
            return;
        if (!isTurn)
            EndTurn();
        Hold(isTurn ? Key.Turn : Key.Forward);
        Press(isPush: false);
    }

    void Release()
    {
        var turned = key == Key.Turn;
        (key, forwardAngle) = (Key.None, null);
        owesStop = !host.GateOpen;
        if (!owesStop)
            host.Send(KeyWalkProtocol.Stop(Mover.FacingAngle));
        StopCatchingUp();
        if (turned)
            EndTurn();
        owesTurn = false; // the stop told it
    }

    void StopLate()
    {
        owesStop = false;
        if (Mover.IsMoving && Mover.WalkKind == WalkKind.Direction)
            host.Send(KeyWalkProtocol.Stop(Mover.FacingAngle));
    }

    void EndTurn()
    {
        turning = false;
        var facing = Mover.FacingAngle;
        Turn(facing, fine: true);
        host.FaceShown(facing);
        Mover.KeyFaceSynced(facing);
    }

    void Hold(Key next) => (key, repeatLeft) = (next, RepeatDelay);

    // Once a frame at most, however long it took.
    void Repeat(float seconds)
    {
        if (key == Key.None || (repeatLeft -= seconds) > 0)
            return;
        while (repeatLeft <= 0)
            repeatLeft += RepeatInterval;
        Press(isPush: false);
    }

    /// <summary>Presses the key that is held.</summary>
    /// <returns>Whether a request to walk on went out.</returns>
    bool Press(bool isPush)
    {
        if (!isPush || !host.CancelOnPush())
            host.CancelAttack();
        if (key == Key.Forward)
        {
            var walks = WalkOn(out var sent);
            if (walks && CatchUp())
                StartTimer();
            return sent;
        }
        if (Mover.WalkKind == WalkKind.Point)
            return false;
        if (!catching)
            Turn(Mover.FacingAngle, fine: false);
        turning = true;
        Mover.KeyTurnDown();
        return false;
    }

    /// <returns>Whether he walks in a direction, or will.</returns>
    bool WalkOn(out bool sent)
    {
        sent = false;
        if (Mover.IsMoving && Mover.WalkKind == WalkKind.Direction)
            return true;
        var isHeldBack = forwardAngle is { } before && forwardAge < HoldSeconds && MathF.Abs(OriginTurn.Shortest(before, stickAngle)) <= HoldAngle;
        if (isHeldBack || !host.GateOpen)
            return false;
        lastTurn = stickAngle; // before the request, which may turn him again
        host.Send(KeyWalkProtocol.Forward(stickAngle));
        (forwardAngle, forwardAge) = (stickAngle, 0);
        return sent = true;
    }

    void Turn(float angle, bool fine)
    {
        if (!host.GateOpen || !KeyWalkProtocol.TurnGoesOut(lastTurn, angle, fine))
            return;
        owesTurn = turnAge < TurnSeconds && MathF.Abs(OriginTurn.Shortest(lastTurn, angle)) < KeyWalkProtocol.CoarseTurn;
        if (owesTurn)
            return;
        (lastTurn, turnAge) = (angle, 0);
        host.Send(KeyWalkProtocol.Turn(angle));
    }

    void Face(float angle)
    {
        host.FaceShown(angle);
        if (!catching)
            Mover.KeyFaceSynced(angle);
    }

    bool CatchUp()
    {
        catching = false;
        if (Mover.WalkKind != WalkKind.Direction)
            return false;
        var aim = KeyWalkCatchUp.Aim(Mover.Position, Mover.SyncedPosition, Mover.ShownWay, Mover.Speed);
        Mover.KeyFactor(aim.Factor);
        Mover.KeySyncedWay(aim.SyncWay);
        Turn(Mover.SyncedAngle, fine: true);
        (unit, cos) = (aim.Unit, aim.Cos);
        return catching = aim.Active;
    }

    void StartTimer() => aimAgainMs ??= KeyWalkCatchUp.TimerMs;

    void StopCatchingUp() => (catching, aimAgainMs) = (false, null);

    // Keeps both places together while he walks in a direction.
    void Steer()
    {
        if (Mover.WalkKind != WalkKind.Direction || !Mover.IsMoving)
            return;
        if (catching)
        {
            var step = KeyWalkCatchUp.Tick(Mover.Position, Mover.SyncedPosition, unit, cos);
            if (step != KeyWalkCatchUp.Step.None)
            {
                Mover.KeyFaceSynced(Mover.FacingAngle);
                Turn(Mover.FacingAngle, fine: true);
            }
            if (step != KeyWalkCatchUp.Step.CaughtNear)
                return;
            Mover.KeyFactor(1);
            StopCatchingUp();
        }
        else if (Vector3.DistanceSquared(Mover.Position, Mover.SyncedPosition) > KeyWalkCatchUp.NearSquared && CatchUp())
        {
            StartTimer();
            return;
        }
        if (turning)
            Turn(Mover.FacingAngle, fine: true);
    }
}
