namespace ZyrMobile.Formats;

/// <summary>Why a plan has no full path.</summary>
public enum NavPlanFail
{
    None,
    /// <summary>The start is on no floor.</summary>
    StartOff,
    /// <summary>There is nothing to stand on around the goal.</summary>
    GoalOff,
    /// <summary>No way leads there.</summary>
    Unreachable,
    /// <summary>The search took too long.</summary>
    Budget,
    Cancelled,
}

/// <param name="Object">Handle of the object it lies on, -1 on the ground.</param>
public readonly record struct NavCorner(float X, float Y, float Z, int Object);

/// <summary>A planned way: straight legs from corner to corner, the start included.</summary>
public sealed class NavPath
{
    public List<NavCorner> Corners { get; internal set; } = [];
    public NavPlanFail Fail { get; internal set; }

    /// <summary>Places that the search looked on from, over all its attempts.</summary>
    public int Expanded { get; internal set; }
    public double Milliseconds { get; internal set; }
    /// <summary>Its goal lies on a small piece of land that no way leads to.</summary>
    public bool IsGoalShutOff { get; internal set; }
    /// <summary>The land that was searched.</summary>
    public float MinX { get; internal set; } = float.MaxValue;
    public float MaxX { get; internal set; } = float.MinValue;
    public float MinZ { get; internal set; } = float.MaxValue;
    public float MaxZ { get; internal set; } = float.MinValue;
    /// <summary>From the last corner straight to the goal; not a number without corners.</summary>
    public float Remaining { get; internal set; } = float.NaN;

    public bool Found => Fail == NavPlanFail.None && Corners.Count > 1;
    /// <summary>It leads as near to the goal as was found.</summary>
    public bool Partial => Fail is NavPlanFail.Unreachable or NavPlanFail.Budget && Corners.Count > 1;
}
