namespace ZyrMobile.Stage.World;

/// <summary>
/// Draws a body tilted. A tilt whose axes aren't square to each other needs two turns with a stretch between them: the
/// model then hangs from a pivot below its entity.
/// </summary>
public static class ZyrLeanFrame
{
    const string PivotName = "lean pivot";
    const float SameTurn = 0.999999f, SameSize = 1e-10f;

    /// <summary>Gives a rider the lean of his mount.</summary>
    public static void Copy(ZyrEntity from, ZyrEntity to)
    {
        if (!from.Model.Lives() || !to.Model.Lives())
            return;
        if (PivotOf(from) is { } tilted && tilted.Transform.LocalScale != Vector3.One)
            Place(NeedPivot(to).Transform, tilted.Transform.LocalRotation, tilted.Transform.LocalScale);
        else
            Level(to);
        Place(to.Model.Transform, from.Model.Transform.LocalRotation, to.Model.Transform.LocalScale);
    }

    /// <param name="straighten">He stands upright again.</param>
    public static void Release(ZyrEntity entity, bool straighten)
    {
        if (PivotOf(entity) is { } pivot)
        {
            entity.Model!.Owner.Attach(entity.Owner);
            pivot.Destroy();
        }
        if (straighten && entity.Model.Lives())
            Place(entity.Model.Transform, Quaternion.Identity, entity.Model.Transform.LocalScale);
    }

    /// <summary>Turns the model within its entity.</summary>
    internal static void SetRotation(ZyrEntity entity, Quaternion turn)
    {
        if (!entity.Model.Lives())
            return;
        Level(entity);
        Place(entity.Model.Transform, turn, entity.Model.Transform.LocalScale);
    }

    /// <summary>Gives the model these axes within its entity.</summary>
    internal static void SetAxes(ZyrEntity entity, Vector3 right, Vector3 up, Vector3 forward)
    {
        if (!entity.Model.Lives())
            return;
        if (!GroundLean.Split(right, up, forward, out var outer, out var scale, out var inner))
        {
            SetRotation(entity, GroundLean.Rotation(right, up, forward));
            return;
        }
        Place(NeedPivot(entity).Transform, outer, scale);
        Place(entity.Model.Transform, inner, entity.Model.Transform.LocalScale);
    }

    static SceneObject? PivotOf(ZyrEntity entity) =>
        entity.Model.Lives() && entity.Model.Owner.Parent is { Name: PivotName } pivot ? pivot : null;

    static SceneObject NeedPivot(ZyrEntity entity)
    {
        if (PivotOf(entity) is { } known)
            return known;
        // Another model may have left it behind.
        var pivot = entity.Owner.Children.FirstOrDefault(static child => child.Name == PivotName) ?? new SceneObject(PivotName, entity.Owner);
        entity.Model!.Owner.Attach(pivot);
        return pivot;
    }

    static void Level(ZyrEntity entity)
    {
        if (PivotOf(entity) is { } pivot)
            Place(pivot.Transform, Quaternion.Identity, Vector3.One);
    }

    // Nothing that stays as it is has to be drawn anew.
    static void Place(Transform place, Quaternion turn, Vector3 scale)
    {
        if (MathF.Abs(Quaternion.Dot(place.LocalRotation, turn)) <= SameTurn)
            place.LocalRotation = turn;
        if (Vector3.DistanceSquared(place.LocalScale, scale) > SameSize)
            place.LocalScale = scale;
    }
}
