using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>See-through structures on the spots where the player can put his up.</summary>
public sealed class FortressStructureGhosts : IDisposable
{
    public const int MaxGhosts = 64;
    public const float MaxRayDistance = 2000;
    public const string FallbackModel = @"res\mob\china\mangnyang.bsr";

    // Of a model without any picture.
    const float PlainHalf = 2;

    readonly List<Ghost> ghosts = [];
    readonly List<Renderer> found = [];
    SceneObject? holder;

    public int Count => ghosts.Count;
    public StructureSpot? First => ghosts.Count > 0 ? ghosts[0].Spot : null;

    public void Add(StructureSpot? spot, string? modelPath, Vector3 place)
    {
        if (spot == null || ghosts.Count >= MaxGhosts || (Build(modelPath) ?? Build(FallbackModel)) is not { } model)
            return;
        if (!holder.Lives())
            holder = new("_fortress_structure_ghosts");
        model.Owner.Attach(holder);
        model.Transform.SetLocal(place, Space.Turn(0, MapConstants.YawToStageDegrees(spot.Angle), 0), model.Transform.LocalScale);
        ZyrModelAlpha.Set(model, FortressStructureItems.GhostAlpha);
        ghosts.Add(new(spot, model.Owner, BoundsOf(model)));
    }

    /// <summary>The nearest spot that a ray meets.</summary>
    public StructureSpot? HitTest(in Ray ray)
    {
        StructureSpot? hit = null;
        var nearest = MaxRayDistance;
        foreach (var ghost in ghosts)
            if (ghost.Root.Lives() && ghost.Box.Distance(ray) is >= 0 and var distance && (distance < nearest || hit == null && distance <= nearest))
                (hit, nearest) = (ghost.Spot, distance);
        return hit;
    }

    public void KeepOnly(StructureSpot? spot) => Remove(ghost => !ReferenceEquals(ghost.Spot, spot));
    public void Clear() => Remove(static _ => true);

    public void Dispose()
    {
        Clear();
        if (holder.Lives())
            holder.Destroy();
        holder = null;
    }

    void Remove(Predicate<Ghost> goes)
    {
        foreach (var ghost in ghosts)
            if (goes(ghost) && ghost.Root.Lives())
                ghost.Root.Destroy();
        ghosts.RemoveAll(goes);
    }

    static ZyrModel? Build(string? path)
    {
        if (string.IsNullOrEmpty(path))
            return null;
        try
        {
            return ZyrActors.BuildShared(path);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] structure ghost {path}: {failure.Message}");
            return null;
        }
    }

    Bounds BoundsOf(ZyrModel model)
    {
        found.Clear();
        model.Owner.CollectBelow(found, inactiveToo: true);
        if (found.Count == 0)
            return new(model.Transform.Position + new Vector3(0, PlainHalf, 0), new(PlainHalf));
        var box = found[0].WorldBounds;
        foreach (var renderer in found)
            box = box.With(renderer.WorldBounds);
        return box;
    }

    /// <param name="Box">In the world, as it was when the ghost came.</param>
    sealed record Ghost(StructureSpot Spot, SceneObject Root, Bounds Box);
}
