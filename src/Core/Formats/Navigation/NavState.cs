namespace ZyrMobile.Formats;

/// <summary>A place on a walkable floor.</summary>
/// <param name="Region">The region, also of a dungeon; -1 for no place.</param>
/// <param name="Cell">Cell of the region's ground, or of the mesh of the object or room.</param>
/// <param name="Object">Handle of the object one stands on, in a dungeon the room; -1 on the ground.</param>
public record struct NavState(int Region, int Cell, int Object, float X, float Y, float Z)
{
    public static readonly NavState None = new(-1, -1, -1, 0, 0, 0);

    public readonly bool Valid => Region >= 0 && Cell >= 0;
}
