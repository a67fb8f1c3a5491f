namespace ZyrMobile.Formats;

/// <summary>The cells of a region that one terrain texture covers.</summary>
public sealed class TerrainPatchPlan
{
    public required string Key { get; init; }
    public required int TexId { get; init; }
    public required int ScaleIndex { get; init; }
    /// <summary>Laid over the base patches, fading toward the corners that have another texture.</summary>
    public required bool Blend { get; init; }
    public required int[] Cells { get; init; }
    /// <summary>Of a blend patch, per cell the corners that have its texture: bit 0 (x, z), 1 (x + 1, z), 2 (x, z + 1), 3 both.</summary>
    public required byte[] Corners { get; init; }
}
