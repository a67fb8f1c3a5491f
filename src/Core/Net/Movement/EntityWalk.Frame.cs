using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Formats;

namespace ZyrMobile.Net;

// What a frame does: the server's place, the turn, the chase, the drawn walk, the ground.
partial class EntityWalk
{
    const float LongestFrame = 3;

    /// <summary>The drawn walk steps over the mesh; else it goes straight to where walls stop it.</summary>
    bool onMesh;
    int wallsVersion;
    object? surface;
    // The ground for which his height was taken; null to take it anew.
    int? grounded;

    // What rounding has kept from both walks: too little to be seen, so it may stay when he is put elsewhere.
    Vector3 syncLost, shownLost;

    float ShownSpeed => !body.IsKnockedDown ? Speed : body.IsRiding ? 0 : KnockdownRules.SlideSpeed;

    /// <param name="seconds">Of the frame.</param>
    /// <param name="realTime">Seconds.</param>
    public void Update(float seconds, double realTime)
    {
        seconds = seconds > 0 ? Math.Min(seconds, LongestFrame) : 0;
        CheckDrift(realTime);
        if (!body.IsRiding)
        {
            if (syncMoving)
                StepSynced(seconds);
            if (turnTo is { } yaw)
                StepTurn(yaw, seconds);
        }
        if (chase is { } running && moving)
            StepChase(running, seconds);
        if (moving)
            StepShown(seconds);
        if (!moving && Ground != null && !body.Floats && grounded != Ground.Version)
            PutShown(body.Position, isGrounded: false);
    }

    void StepSynced(float seconds)
    {
        // The server knows of no haste: only the drawn one has something to catch up with.
        var step = MovementNav.Step(Speed * seconds, WalkKind != WalkKind.Direction, Way.Left(synced, syncEnd, syncWay), out var ends);
        if (FindSynced())
        {
            var state = syncNav.State;
            var result = StepOnMesh(ref state, Way.Step(synced, syncWay * step, ref syncLost));
            if ((result & NavStep.Failed) == 0)
                SetSynced(state);
            ends |= (result & (NavStep.Failed | NavStep.Blocked)) != 0;
        }
        // Off the mesh only the drawn one meets walls: a walk without an end ends with his.
        else if (WalkKind == WalkKind.Direction && !moving)
            ends = true;
        else
            synced = Way.Step(synced, syncWay * step, ref syncLost);
        // The player may have passed the corner that stops it: it tries again until it is led round, or he would be pulled back.
        if (!ends || moving && WalkKind == WalkKind.Direction && body.IsSteered)
            return;
        syncMoving = false;
        // Whom a cast holds still has his way to a point before him.
        if (!moving && (WalkKind == WalkKind.Direction || !body.IsHeld))
            WalkKind = WalkKind.None;
    }

    void BeginTurn(float yaw)
    {
        turnTo = yaw;
        SetShownWay(Way.OfYaw(yaw));
    }

    void StepTurn(float yaw, float seconds)
    {
        body.Yaw = SkillFacing.WalkTurn(body.Yaw, yaw, MovementChase.FrameMs(seconds), out var done);
        if (done)
            turnTo = null;
        body.Turned();
    }

    void StepChase(Chase running, float seconds)
    {
        var leftMs = running.LeftMs;
        var step = MovementChase.Tick(ref leftMs, MovementChase.FrameMs(seconds), body.Position, synced, running.Unit, running.Cos);
        chase = running with { LeftMs = leftMs };
        switch (step)
        {
            case MovementChase.Step.Aim:
                var aim = MovementChase.Aim(body.Position, synced, syncWay, Speed);
                (chase, SpeedFactor) = (new(leftMs, aim.Unit, aim.Cos), aim.Factor);
                SteerShown(aim.Direction);
                break;
            case MovementChase.Step.Parallel:
                SteerShown(syncWay);
                break;
            case MovementChase.Step.ParallelEnd:
                SteerShown(syncWay);
                EndChase();
                break;
        }
    }

    void EndChase()
    {
        if (chase != null)
            (chase, SpeedFactor) = (null, 1);
    }

    void StepShown(float seconds)
    {
        var step = ShownSpeed * SpeedFactor * seconds;
        if (onMesh && Ground != null)
        {
            if (shownNav.Find(Ground.World, body.Position))
            {
                StepShownOnMesh(step);
                return;
            }
            onMesh = false;
            FindStop();
        }
        else if (Ground != null && wallsVersion != Ground.Version)
            FindStop();
        StepFreely(step);
    }

    // He steps from where the server has him, so that both keep to one floor and one side of a wall.
    void StepShownOnMesh(float step)
    {
        var from = body.Position;
        step = MovementNav.Step(step, WalkKind != WalkKind.Direction, Way.Left(from, shownEnd, shownWay), out var ends);
        var state = FindSynced() ? syncNav.State : shownNav.State;
        var to = Way.Step(from, shownWay with { Y = 0 } * step, ref shownLost);
        // Mostly he gets exactly there, and needs no way of his own.
        if (to.X == state.X && to.Z == state.Z)
            to.Y = state.Y;
        var result = StepOnMesh(ref state, to);
        // Whoever gets onto or off something is put a little behind its edge. Where that lies between both places, he would be put back there
        // in each frame: he goes on from where he is drawn.
        if ((result & (NavStep.Entered | NavStep.Exited)) != 0 && (result & (NavStep.Failed | NavStep.Blocked)) == 0
            && Way.FlatDistance(NavPlace.PlaceOf(state), to) > step)
        {
            var own = shownNav.State;
            var met = StepOnMesh(ref own, to);
            if ((met & (NavStep.Failed | NavStep.Blocked)) == 0)
                (state, result) = (own, met);
        }
        if ((result & NavStep.Failed) == 0)
        {
            shownNav.Set(Ground!.World, state);
            PutShown(NavPlace.PlaceOf(state), isGrounded: true);
        }
        if (ends || (result & (NavStep.Failed | NavStep.Blocked)) != 0)
            EndShown();
    }

    void StepFreely(float step)
    {
        var from = body.Position;
        var left = Way.FlatDistance(from, shownStop);
        var arrives = left <= step;
        var to = arrives ? shownStop : Way.Step(from, shownWay * step, ref shownLost);
        if (!arrives)
            to.Y = float.Lerp(from.Y, shownStop.Y, step / left);
        if (Ground != null)
        {
            if (Ground.TryWalkY(to, from.Y, ref surface, out var height))
                to.Y = height;
            grounded = Ground.Version;
        }
        body.Position = to;
        if (arrives)
            EndShown();
    }

    void EndShown()
    {
        StopShown();
        body.GaitChanged();
    }

    int StepOnMesh(ref NavState state, Vector3 target) => Ground!.World.Step(ref state, target.X, target.Y, target.Z, StepFlags);

    /// <param name="LeftMs">Until he aims anew; at once in the beginning.</param>
    /// <param name="Unit">From the drawn place to the server's when he aimed last.</param>
    /// <param name="Cos">Of the angle between that and the server's direction.</param>
    readonly record struct Chase(int LeftMs, Vector3 Unit, float Cos);
}
