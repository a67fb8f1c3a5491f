namespace ZyrMobile.Stage.World;

/// <summary>Leans a body with the ground below it.</summary>
public sealed class ZyrGroundLean : Component, IEntityPart
{
    GroundLeanFrame frame = new(0, false);
    readonly Func<Vector3, Vector3?> normalAt;
    ZyrEntity? entity;
    bool isRidden;
    int turnedInFrame = -1;

    public ZyrGroundLean() => normalAt = NormalAt;

    /// <summary>It draws the softened turns of the body, too.</summary>
    public bool DrawsTurns => Runs && !isRidden && frame.IsLeaning;
    /// <summary>The ground's slope is still changing for it.</summary>
    public bool Easing => frame.IsEasing;
    /// <summary>How the model is turned in its entity.</summary>
    public Quaternion Local { get; private set; } = Quaternion.Identity;

    /// <summary>It only reckons: the monster's ride turns the model.</summary>
    public bool IsDrawnByRide { get; set; }

    EntityStep IEntityPart.Step => EntityStep.Lean;

    /// <summary>Its walk turned it in this frame.</summary>
    public static void WalkTurned(ZyrEntity entity)
    {
        if (entity.Lean is { } lean)
            lean.turnedInFrame = Clock.Frame;
    }

    /// <param name="column80">How it leans, from its row in the object table.</param>
    /// <param name="ride">It is ridden.</param>
    public static ZyrGroundLean? Attach(ZyrEntity? entity, uint column80, bool ride)
    {
        if (column80 == 0 || !entity.Lives())
            return null;
        var lean = entity.Lean ?? entity.Owner.Add<ZyrGroundLean>();
        (lean.entity, lean.isRidden, lean.frame) = (entity, ride, new(column80, ride));
        entity.Lean = lean;
        entity.Join(lean);
        return lean;
    }

    void IEntityPart.Tick(ZyrEntity entity, float seconds)
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.GroundLean);
        if (entity.RidingOn != null && ZyrMonsterRide.Of(entity) is null or { RideType: MonsterRides.Saddle })
        {
            if (frame.IsLeaning)
                Straighten();
            frame.Rest();
            return;
        }
        var behind = Owner.Get<ZyrYawEase>()?.Behind ?? 0;
        frame.Update(seconds, entity.Position, entity.FacingAngle - float.DegreesToRadians(behind), turnedInFrame == Clock.Frame, behind != 0, normalAt);
        // A monster's mount stands straight as soon as its slope no longer changes.
        if (frame.IsLeaning && (!isRidden || frame.IsEasing))
            Draw(entity);
        else if (isRidden && !IsDrawnByRide)
            Straighten();
    }

    protected override void Destroyed()
    {
        if (!entity.Lives())
            return;
        entity.Leave(this);
        entity.Lean = null;
        Straighten();
    }

    void Draw(ZyrEntity entity)
    {
        var back = Quaternion.Conjugate(entity.Transform.Rotation);
        var right = Vector3.Transform(frame.Right, back);
        var up = Vector3.Transform(frame.Up, back);
        var forward = Vector3.Transform(frame.Forward, back);
        Local = GroundLean.Rotation(right, up, forward);
        if (IsDrawnByRide)
            return;
        if (isRidden || GroundLean.IsRotation(right, up, forward))
            ZyrLeanFrame.SetRotation(entity, Local);
        else
            ZyrLeanFrame.SetAxes(entity, right with { Y = 0 }, up, forward);
    }

    void Straighten()
    {
        Local = Quaternion.Identity;
        if (entity != null)
            ZyrLeanFrame.SetRotation(entity, Local);
    }

    Vector3? NormalAt(Vector3 place)
    {
        if (entity == null || !entity.TryNavHere(out var at))
            return null;
        ZyrTerrainGround? land = null;
        if (at.Object < 0)
            foreach (var ground in ZyrTerrainGround.Active)
                if (ground.RegionId == at.Region)
                    land = ground;
        return GroundLean.GroundNormal(ZyrNavigation.World, at, land?.Terrain, land?.X0 ?? 0, land?.Z0 ?? 0, place.Y, out var normal) ? normal : null;
    }
}
