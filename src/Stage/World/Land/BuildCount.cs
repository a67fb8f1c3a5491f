namespace ZyrMobile.Stage.World;

/// <summary>How far the building of a region has come, for loading screens.</summary>
public sealed class BuildCount
{
    public int Done { get; set; }
    public int Total { get; set; }

    public float Fraction => Total < 1 ? 1 : Math.Min(1, (float)Done / Total);
}
