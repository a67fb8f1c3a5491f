using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>Which fortress each game world belongs to.</summary>
public sealed class FortressWorlds
{
    public static FortressWorlds Load(GameFileSystem? files) => new();

    /// <summary>0 for a world without one.</summary>
    public uint FortressOf(uint world) => 0;
}
