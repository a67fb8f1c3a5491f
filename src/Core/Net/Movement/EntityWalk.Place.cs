using System.Numerics;
using ZyrMobile.Formats;

namespace ZyrMobile.Net;

// Where somebody is put, and what follows when the server tells his place.
partial class EntityWalk
{
    // Seconds between two looks at how far the places are apart.
    const double DriftCheck = 3;

    double nextDriftCheck = DriftCheck;

    /// <summary>His place on the navigation mesh.</summary>
    public bool TryNavHere(out NavState state)
    {
        var found = Ground != null && shownNav.Find(Ground.World, body.Position);
        state = found ? shownNav.State : NavState.None;
        return found;
    }

    /// <summary>Puts him there and stops him.</summary>
    public void Teleport(Vector3 position)
    {
        Put(position, isGrounded: false);
        StopBoth();
        SpeedFactor = 1;
        body.GaitChanged();
    }

    /// <summary>Takes back a walk that the server did not confirm.</summary>
    public void QuickRollback(Vector3 origin)
    {
        if (!body.Dead && Way.IsFinite(origin))
            Teleport(origin);
    }

    /// <summary>Puts him there; a walk goes on.</summary>
    /// <param name="fromNavigation">The height is the floor's already.</param>
    public void PlaceAt(Vector3 position, bool fromNavigation)
    {
        if (body.Dead || !Way.IsFinite(position))
            return;
        Put(position, fromNavigation);
        WalkOnFromHere();
    }

    /// <summary>The server tells where he is.</summary>
    /// <param name="fromWalk">He walks; else he was stopped there.</param>
    public void ServerSource(Vector3 position, bool fromWalk)
    {
        if (!Way.IsFinite(position))
            return;
        if (!hasSynced)
        {
            Teleport(position);
            return;
        }
        var isOnMesh = FindSynced();
        if (isOnMesh)
        {
            var (state, before, isOutOfReach) = (syncNav.State, synced, false);
            var taken = body.IsSteered
                ? MovementNav.TakeSourceTrusted(Ground!.World, ref state, position, fromWalk, StepFlags, out isOutOfReach)
                : MovementNav.TakeSource(Ground!.World, ref state, position, fromWalk, StepFlags);
            if (isOutOfReach)
                body.PutThere(before, position, taken);
            if (taken == MovementNav.Source.Ignored)
                return;
            isOnMesh = taken != MovementNav.Source.Unplaced;
            if (isOnMesh)
                SetSynced(state);
        }
        if (!isOnMesh)
            synced = position;
        if (!SnapToSynced(fromWalk ? "walk" : "stop") && WalkKind == WalkKind.Direction && !body.IsSteered)
            chase = new();
    }

    /// <summary>Looks now and then whether both places have drifted apart.</summary>
    /// <param name="realTime">Seconds.</param>
    void CheckDrift(double realTime)
    {
        if (realTime < nextDriftCheck)
            return;
        nextDriftCheck = realTime + DriftCheck;
        if (hasSynced && !body.IsRiding && !body.Floats)
            SnapToSynced("timer 11");
    }

    /// <param name="why">For whoever looks into jumps later.</param>
    bool SnapToSynced(string why)
    {
        var from = body.Position;
        if (!MovementSync.ShouldSnap(from, synced))
            return false;
        var isOnMesh = FindSynced();
        PutShown(synced, isOnMesh);
        if (isOnMesh)
            shownNav = syncNav;

        // One whom the stick only turned stays.
        var walksOn = WalkKind == WalkKind.Direction && body.IsSteered && (moving || syncMoving);
        body.Snapped(new(from, synced, why, isOnMesh, syncMoving, walksOn));
        if (walksOn)
            WalkOn(Way.OfYaw(body.Yaw), synced);
        else
            WalkOnFromHere();
        return true;
    }

    void WalkOnFromHere()
    {
        if (WalkKind == WalkKind.Point && !body.Dead)
            AimShown(shownEnd, turnsAtOnce: true);
        else if (WalkKind == WalkKind.Direction && !body.IsSteered)
        {
            EndChase();
            if (syncWay != default)
                WalkOn(syncWay, synced);
        }
    }

    void Put(Vector3 position, bool isGrounded)
    {
        PutShown(position, isGrounded);
        (synced, hasSynced) = (body.Position, true);
    }

    void PutShown(Vector3 position, bool isGrounded)
    {
        surface = null;
        body.Position = isGrounded ? position : OnGround(position);
        grounded = Ground?.Version;
    }

    Vector3 OnGround(Vector3 position) =>
        Ground != null && !body.Floats && Ground.HeightAt(position, position.Y) is var height && float.IsFinite(height)
            ? position with { Y = height }
            : position;

    // The server's place stands on the floor that it is over.
    bool FindSynced()
    {
        if (Ground == null || !hasSynced || body.Floats || !syncNav.Find(Ground.World, synced))
            return false;
        SetSynced(syncNav.State);
        return true;
    }

    void SetSynced(in NavState state)
    {
        syncNav.Set(Ground!.World, state);
        synced = NavPlace.PlaceOf(state);
    }

    int StepFlags => body.IsPlayers ? NavWorld.PlayerFlag : 0;
}
