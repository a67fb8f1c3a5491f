using ZyrMobile.Formats;

namespace ZyrMobile.Data;

/// <summary>A fortress's flag or building that stands on the map although no region lists it.</summary>
/// <param name="Path">Of its model.</param>
/// <param name="X">Within its region, like <paramref name="Z"/>.</param>
/// <param name="FortressId">0 when no fortress has its code name.</param>
public readonly record struct ForceAddObject(
    string Path, byte RegionX, byte RegionY, float X, float Y, float Z, float Yaw, byte Type, byte Side, uint FortressId)
{
    public const byte TypeFlag = 0, TypeStructure = 1;

    const int Destroyed = 1, Burning = 2;
    const uint BurningMotion = 61;

    public ushort Region => (ushort)(RegionX | RegionY << 8);
    public uint Key => FortressId | (uint)Side << 16 | (uint)Type << 24;
    public ushort Zone => (ushort)FortressId;

    /// <summary>Its block in the region, counted row by row.</summary>
    public int Block => BlockAlong(X) + MapConstants.BlocksPerSide * BlockAlong(Z);

    /// <summary>Whether a building shows in its fortress's state, and the motion that it plays.</summary>
    public static bool StructureShown(int zoneState, out uint motion)
    {
        motion = (zoneState & Burning) != 0 ? BurningMotion : 0;
        return (zoneState & Destroyed) == 0;
    }

    static int BlockAlong(float place) => (int)Math.Clamp(place / MapConstants.BlockSize, 0, MapConstants.BlocksPerSide - 1);
}
