namespace ZyrMobile.Net;

/// <summary>Where something walks to, or else which way it faces.</summary>
public struct Movement
{
    public bool HasDestination { get; set; }
    public byte WalkFlag { get; set; }
    public ushort DestRegion { get; set; }
    public int DestX { get; set; }
    public int DestY { get; set; }
    public int DestZ { get; set; }
    public byte AngleSource { get; set; }

    /// <summary>65536 is a full turn.</summary>
    public ushort Angle { get; set; }
}
