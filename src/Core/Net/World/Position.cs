using System.Globalization;

namespace ZyrMobile.Net;

/// <summary>A place: inside a region of the field, or anywhere in a dungeon. Y is the height.</summary>
public readonly record struct Position(ushort Region, float X, float Y, float Z)
{
    public const ushort DungeonBit = 0x8000;

    public bool IsDungeon => (Region & DungeonBit) != 0;

    /// <summary>A place that the scene can show; the wire can carry others.</summary>
    public bool IsFinite => float.IsFinite(X) && float.IsFinite(Y) && float.IsFinite(Z);
    public int SectorX => Region & 0xFF;
    public int SectorY => Region >> 8 & 0x7F;

    public override string ToString() => string.Create(CultureInfo.InvariantCulture,
        $"{(IsDungeon ? $"dungeon {Region}" : $"region {Region} (sector {SectorX},{SectorY})")} x={X:0.0} y={Y:0.0} z={Z:0.0}");
}
