using KestravaSecurityApi;

namespace ZyrMobile.Stage.World;

/// <summary>Walks the player's character, or what it rides, by stick, keys and by itself.</summary>
public sealed class ZyrKeyWalk
{
    readonly Func<IKeyWalkMover?> controlled;
    readonly KeyWalk walk;
    ZyrYawEase? ease;

    /// <param name="controlled">Who walks now.</param>
    /// <param name="gateOpen">Whether he may.</param>
    /// <param name="cancel">Ends a running action.</param>
    /// <param name="pushCancel">The same when the stick is pushed; true when there was one to end.</param>
    /// <param name="quickOn">Whether walks begin before the server has answered.</param>
    /// <param name="quickTimeout">Seconds until such a walk is taken back.</param>
    public ZyrKeyWalk(Func<IKeyWalkMover?> controlled, Func<bool> gateOpen, Func<Packet, bool> send, Action? cancel = null,
        Func<bool>? pushCancel = null, Func<bool>? online = null, Func<bool>? quickOn = null, Func<double>? quickTimeout = null)
    {
        this.controlled = controlled;
        walk = new(controlled, gateOpen, send, cancel, pushCancel, online, quickOn, quickTimeout)
        {
            CastFaces = mover => mover is ZyrEntity entity && CastFaces?.Invoke(entity) == true,
        };
    }

    public StickWalk Walk => walk.Walk;

    /// <summary>A cast turns him, so that the stick doesn't.</summary>
    public Func<ZyrEntity, bool>? CastFaces { get; set; }

    /// <param name="seconds">0 ends walking by itself.</param>
    public void Frame(Vector2 stick, SceneObject? camera, float seconds)
    {
        if (!camera.Lives())
        {
            walk.Reset();
            EaseTurns(null, false);
            return;
        }
        var held = KeyWalk.TryStickYaw(stick, camera.Transform.Forward, out var yaw);
        EaseTurns(controlled() as ZyrEntity, held);
        walk.Frame(held, yaw, seconds, Clock.Real);
    }

    /// <summary>A tap at the sky walks that way.</summary>
    public void ClickOnNothing(Vector3 rayDirection) => walk.ClickOnNothing(rayDirection);

    /// <summary>The server tells that the player walks; true when he does already.</summary>
    public bool QuickEcho(IKeyWalkMover? mover, bool byAngleWithSource, Vector3 source) => walk.QuickEcho(mover, byAngleWithSource, source);

    public void MyDirectionWalk() => walk.MyDirectionWalk();
    public void Snapped() => walk.Snapped();
    public void QuickStopped() => walk.QuickStopped();

    void EaseTurns(ZyrEntity? entity, bool on)
    {
        if (ease.Lives() && ease.Owner != entity?.Owner)
            ease.Release();
        ease = !entity.Lives() ? null : ease.Lives() && ease.Owner == entity.Owner ? ease : entity.Owner.Get<ZyrYawEase>() ?? entity.Owner.Add<ZyrYawEase>();
        if (ease != null)
            ease.Easing = on;
    }
}
