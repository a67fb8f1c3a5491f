/*
 * Checks each spawned entity's object row and, when GroundLean accepts its type, attaches a
 * ZyrGroundLean with the row's tilt; entities without a row are left alone.
 */
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Lets creatures with long bodies lean with the ground.</summary>
public sealed class ZyrGroundLeanFeature : WorldFeature
{
    protected override void Attached() => Listen(() => World.Spawned += OnSpawned, () => World.Spawned -= OnSpawned);

    void OnSpawned(ZyrEntity entity)
    {
        if (World.Data?.GetObject(entity.RefObjId) is { } row && GroundLean.Leans(row.Type))
            ZyrGroundLean.Attach(entity, row.GroundTilt, ride: false);
    }
}
