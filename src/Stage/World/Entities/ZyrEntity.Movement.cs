using System.Globalization;

namespace ZyrMobile.Stage.World;

/// <summary>How it walks: the server's walk, and the drawn one that follows it.</summary>
public sealed partial class ZyrEntity
{
    readonly EntityWalk walk;

    /// <summary>Set by the world: the walk of what the player controls was corrected.</summary>
    public static Action<ZyrEntity>? ControlledDirectionSnapped { get; set; }

    public bool IsMoving => walk.IsMoving;
    /// <summary>It walks rather than runs.</summary>
    public bool Walking => walk.Walking;
    /// <summary>Whether it walks to a point or in a direction.</summary>
    public WalkKind WalkKind => walk.WalkKind;
    /// <summary>The end of the drawn walk; where it stands when it does.</summary>
    public Vector3 Destination => walk.Destination;
    /// <summary>Direction of the drawn walk.</summary>
    public Vector3 ShownWay => walk.ShownWay;

    /// <summary>Units a second.</summary>
    public float WalkSpeed
    {
        get => walk.WalkSpeed;
        set => walk.WalkSpeed = value;
    }

    public float RunSpeed
    {
        get => walk.RunSpeed;
        set => walk.RunSpeed = value;
    }

    public float Speed => walk.Speed;
    /// <summary>Haste to catch up with the server's place.</summary>
    public float SpeedFactor => walk.SpeedFactor;
    /// <summary>A pet that follows its run speed.</summary>
    public bool PacedByRun { get; set; }

    /// <summary>Walks there; one who stands within 5 units stays.</summary>
    public void MoveTo(Vector3 destination) => Walk.MoveTo(destination);

    /// <summary>Walks there without such tests, as one who is knocked back.</summary>
    public void WalkTo(Vector3 destination) => Walk.WalkTo(destination);

    /// <summary>A scene's walk, however short.</summary>
    public void ScriptMoveTo(Vector3 destination) => Walk.ScriptMoveTo(destination);

    /// <summary>Walks on until told otherwise.</summary>
    public void MoveInDirection(ushort word, Vector3? source = null) => Walk.MoveInDirection(word, source);

    /// <summary>The server stopped it there.</summary>
    public void ServerStop(Vector3 position, ushort word) => Walk.ServerStop(position, word);

    /// <summary>Stops where it stands.</summary>
    public void StopInPlace() => walk.StopInPlace();

    /// <summary>Turns only the drawn walk, for a tap that is held back.</summary>
    public void RetargetShown(Vector3 destination) => Walk.RetargetShown(destination);

    /// <summary>A tap that was held back has to go out now.</summary>
    public bool PostponedMoveDue() => walk.PostponedMoveDue();

    public void KeyTurnDown() => walk.KeyTurnDown();
    public void KeyFaceShown(float yaw) => Walk.KeyFaceShown(yaw);
    public void KeyFaceSynced(float yaw) => walk.KeyFaceSynced(yaw);
    public void KeySyncedWay(Vector3 way) => walk.KeySyncedWay(way);
    public void KeyFactor(float factor) => walk.KeyFactor(factor);
    public void QuickRollback(Vector3 origin) => Walk.QuickRollback(origin);

    bool IWalkBody.IsRiding => RidingOn != null;
    bool IWalkBody.IsKnockedDown => IsDown;
    bool IWalkBody.IsHeld => CastHold;
    bool IWalkBody.IsSteered => RidingOn == null && IsPlayers;
    bool IWalkBody.IsPlayers => IsPlayers;
    bool IWalkBody.Floats => Kind is SpawnKind.Portal or SpawnKind.EventObject;

    void IWalkBody.WalkBegan()
    {
        DropAction();
        LeaveIdleAction(interrupted: true);
        LeaveEmotion();
        RefreshBase();
    }

    void IWalkBody.GaitChanged() => RefreshBase();
    void IWalkBody.Turned() => ZyrGroundLean.WalkTurned(this);

    void IWalkBody.Snapped(in WalkJump jump)
    {
        if (IsPlayers)
        {
            var gap = jump.From - jump.To;
            Log.Info(string.Create(CultureInfo.InvariantCulture, $"[ZyrMobile] snap me: walk {(int)WalkKind} {Moves(IsMoving)}, synced {Moves(jump.SyncMoving)}{(CastHold ? ", cast hold" : "")}, from {jump.Why}, frame {Clock.UnscaledDelta * 1000:F0} ms, speed {Speed * SpeedFactor:F1}, nav {(jump.OnMesh ? "cell" : "none")}, gap {gap.Length():F1} (x {gap.X:F1} y {gap.Y:F1} z {gap.Z:F1}); shown {Told(jump.From)} → synced {Told(jump.To)}"));
        }
        if (jump.WalksOn)
            ControlledDirectionSnapped?.Invoke(this);

        static string Moves(bool moves) => moves ? "moving" : "still";
    }

    void IWalkBody.PutThere(Vector3 from, Vector3 told, MovementNav.Source how) => Log.Info(string.Create(CultureInfo.InvariantCulture,
        $"[ZyrMobile] my 0xB021 source unreachable by the navmesh: placed on it ({how}), synced {Told(from)} → {Told(told)}, shown {Told(Position)}"));

    /// <summary>A place as logs write it.</summary>
    internal static string Told(Vector3 at) => $"({at.X:F1}, {at.Y:F1}, {at.Z:F1})";

    /// <summary>Leans it with the ground, if it does that.</summary>
    internal ZyrGroundLean? Lean { get; set; }

    /// <summary>The player's character, or what carries it.</summary>
    bool IsPlayers => IsMe || Rider is { IsMe: true };

    /// <summary>The walk, on the land that there is now.</summary>
    EntityWalk Walk
    {
        get
        {
            if (ground?.Probe != GroundProbe)
                ground = GroundProbe == null ? null : new(GroundProbe);
            walk.Ground = ground;
            return walk;
        }
    }

    void TickWalk(float seconds)
    {
        var isPaced = PacedByRun && !Dead;
        var pace = CosPace.Pace(SpeedFactor, RunSpeed);
        if (isPaced)
            WalkSpeed = pace;
        Walk.Update(seconds, Clock.UnscaledTime);
        if (!isPaced)
            return;
        if (CosPace.Gait(pace, running: !Walking) != 0)
            walk.SetWalking(!Walking);
        SetTimeScale(CosPace.Clock(pace, IsMoving, IsFrostbitten));
    }
}
