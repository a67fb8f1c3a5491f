namespace ZyrMobile.Formats;

/// <summary>One terrain texture of the tile list.</summary>
/// <param name="File">Below the folder "tile2d".</param>
/// <param name="Grass">What grows on it; none for bare ground.</param>
public readonly record struct TileInfo(int SoundMaterial, string Category, string File, TileGrass[]? Grass);

/// <summary>A kind of ground plant and the share of cells that carry it.</summary>
public readonly record struct TileGrass(int ObjectId, int Percent);
