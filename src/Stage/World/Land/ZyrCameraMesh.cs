namespace ZyrMobile.Stage.World;

/// <summary>Marks a drawn mesh of an object behind which the camera doesn't go. Its blocker hangs below it.</summary>
public sealed class ZyrCameraMesh : Component
{
    public string Path { get; set; } = "";
    public Vector3 BoxMin { get; set; }
    public Vector3 BoxMax { get; set; }
    public bool HasBox { get; set; }

    protected override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        var other = (ZyrCameraMesh)source;
        (Path, BoxMin, BoxMax, HasBox) = (other.Path, other.BoxMin, other.BoxMax, other.HasBox);
    }
}
