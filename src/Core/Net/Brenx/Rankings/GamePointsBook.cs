namespace ZyrMobile.Net;

/// <summary>The points that the player has earned, by their kinds.</summary>
public sealed class GamePointsBook
{
    /// <summary>Counts changes.</summary>
    public int Version { get; private set; }
    public IReadOnlyList<GamePointType> Types { get; private set; } = [];

    /// <summary>Of all kinds, unknown ones too.</summary>
    public uint Total { get; private set; }

    public void SetTypes(IReadOnlyList<GamePointType> types)
    {
        Types = types;
        Version++;
    }

    public void SetPoints(IReadOnlyList<(uint TypeId, uint Points)> points, uint total)
    {
        foreach (var (id, earned) in points)
            foreach (var type in Types)
                if (type.TypeId == id)
                {
                    type.Points = earned;
                    break;
                }
        Total = total;
        Version++;
    }
}
