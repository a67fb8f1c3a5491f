namespace ZyrMobile.Formats;

/// <summary>Bits of a step's result; 0 is a walk that simply arrived.</summary>
public static class NavStep
{
    /// <summary>Something stopped the walk short of its target.</summary>
    public const int Blocked = 1;
    /// <summary>It came to an edge shared with a neighbouring object.</summary>
    public const int Linked = 2;
    /// <summary>It went from the ground onto an object.</summary>
    public const int Entered = 4;
    /// <summary>It crossed an edge marked as an entrance.</summary>
    public const int Entrance = 8;
    /// <summary>It left an object.</summary>
    public const int Exited = 16;
    /// <summary>There is no valid end; the walker stays where it was.</summary>
    public const int Failed = 0x10000000;

    /// <summary>The walk ended at the border of a region that isn't loaded.</summary>
    internal const int AtLoadedEdge = 0xFFFF;
}
