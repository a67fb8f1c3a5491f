namespace ZyrMobile.Stage.Game;

/// <summary>A walk that finds its way by itself, to be taken up again.</summary>
/// <param name="Y">Not a number for any floor.</param>
/// <param name="Somebody">Whom it leads to.</param>
public sealed record LastWay(int Region, float X, float Y, float Z, string Name, AutoPathGoal? Somebody);

// A skill that the player uses for himself only delays his way.
public sealed partial class PlayerAutoPath
{
    /// <summary>Null while none is on its way.</summary>
    public LastWay? Way => Busy ? new(end.Region, end.X, endHeight, end.Z, Path.Target, goal) : delayed;

    /// <summary>Where that leads.</summary>
    public (int Region, float X, float Z)? Goal => Busy ? Path.Goal : delayed is { } way ? (way.Region, way.X, way.Z) : null;

    public void GoOn(LastWay way) => Go(way.Region, way.X, way.Z, way.Name, way.Y, way.Somebody);
}
