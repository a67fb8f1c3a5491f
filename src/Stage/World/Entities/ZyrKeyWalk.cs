using KestravaSecurityApi;

namespace ZyrMobile.Stage.World;

/// <summary>Walks the player's character, or what it rides, by the stick and where the camera looks.</summary>
public sealed class ZyrKeyWalk(
    Func<IKeyWalkMover?> controlled, Func<bool> gateOpen, Func<Packet, bool> send, Action? cancel = null,
    Func<bool>? pushCancel = null, Func<bool>? online = null, Func<bool>? quickOn = null, Func<double>? quickTimeout = null)
    : KeyWalk(controlled, gateOpen, send, cancel, pushCancel, online, quickOn, quickTimeout)
{
    ZyrYawEase? ease;

    /// <param name="seconds">0 ends walking by itself.</param>
    public void Frame(Vector2 stick, SceneObject? camera, float seconds)
    {
        if (!camera.Lives())
        {
            Reset();
            EaseTurns(null, false);
            return;
        }
        var held = TryStickYaw(stick, camera.Transform.Forward, out var yaw);
        EaseTurns(Controlled as ZyrEntity, held);
        Frame(held, yaw, seconds, Clock.Real);
    }

    void EaseTurns(ZyrEntity? entity, bool on)
    {
        if (ease.Lives() && ease.Owner != entity?.Owner)
            ease.Release();
        ease = !entity.Lives() ? null : ease.Lives() && ease.Owner == entity.Owner ? ease : entity.Owner.Get<ZyrYawEase>() ?? entity.Owner.Add<ZyrYawEase>();
        if (ease != null)
            ease.Easing = on;
    }
}
