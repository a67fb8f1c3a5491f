namespace ZyrMobile.Formats;

/// <summary>One object placed on the map, as a region's object file lists it.</summary>
/// <param name="ObjectId">Key of the object list, which names its model.</param>
/// <param name="X">Local to the object's own region, like <paramref name="Z"/>.</param>
/// <param name="Yaw">Radians, as game files turn.</param>
/// <param name="Uid">Unique within its own region.</param>
/// <param name="Lod">The group through which the object was first read.</param>
/// <param name="Blocks">The blocks of the listing region that show the object from afar, a bit each.</param>
/// <param name="SmallBlocks">The blocks that show it only when near.</param>
public readonly record struct MapObject(
    int ObjectId, float X, float Y, float Z, ushort IsStatic, float Yaw, ushort Uid, int Lod, ushort Region,
    ulong Blocks, ulong SmallBlocks)
{
    /// <summary>The same in every region file that lists the object.</summary>
    public int Key => Region << 16 | Uid;
}
