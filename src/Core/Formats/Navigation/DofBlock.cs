using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>One room of a dungeon.</summary>
public sealed class DofBlock
{
    /// <summary>Its model, which also brings the floor to walk on.</summary>
    public string Path { get; set; } = "";
    /// <summary>Names the exit that leads out of an entrance room.</summary>
    public string Name { get; set; } = "";
    public uint Flags { get; set; }
    public Vec3 Position { get; set; }
    /// <summary>Radians.</summary>
    public float Yaw { get; set; }
    public bool IsEntrance { get; set; }
    public Vec3 BoundsMin { get; set; }
    public Vec3 BoundsMax { get; set; }

    /// <summary>0xAARRGGBB, like the fog.</summary>
    public uint AmbientColor { get; set; }
    public uint FogColor { get; set; }
    public float FogNear { get; set; }
    public float FogFar { get; set; }
    public float FogIntensity { get; set; }
    public bool HeightFog { get; set; }
    public float HeightFogCenter { get; set; }
    public float HeightFogStart { get; set; }
    public float HeightFogRange { get; set; }
    public float HeightFogStrength { get; set; }

    /// <summary>The draught that moves cloth; 0 for none.</summary>
    public byte FlowMode { get; set; }
    public Vec3 FlowVector { get; set; }
    public Vec3 FlowSecond { get; set; }
    public uint FlowPeriodMs { get; set; }

    public uint RoomIndex { get; set; }
    public uint FloorIndex { get; set; }
    /// <summary>Blocks whose doorways meet this one's.</summary>
    public List<uint> Connections { get; } = [];
    /// <summary>Blocks that are seen from here.</summary>
    public List<uint> VisibleRooms { get; } = [];
    public List<DofEntry> Entries { get; } = [];
    public List<DofLight> Lights { get; } = [];
}
