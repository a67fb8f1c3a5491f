namespace ZyrMobile.Formats;

/// <summary>A map picture of the field: the whole world (0), a country's part or a fortress.</summary>
/// <param name="TexSizeX">Pixels of the file; <paramref name="PicAreaX"/> of them show something.</param>
/// <param name="DrawX">Pixels on the map.</param>
/// <param name="Left">Column of the region at the left edge; rows grow to the north.</param>
/// <param name="LtX">Where the picture begins within the region at its top left, in map units.</param>
/// <param name="FortWorldId">The fortress world that it shows, by its code.</param>
public sealed record WorldMapInfo(
    int Id, int Type, string Path, int TexSizeX, int TexSizeY, int PicAreaX, int PicAreaY, int DrawX, int DrawY,
    int Left, int Top, int Right, int Bottom, int LtX, int LtY, int RbX, int RbY, string FortWorldId, string StringCode);

/// <summary>One floor of a dungeon.</summary>
/// <param name="LayerLetter">F for storeys that are counted up.</param>
/// <param name="Code">The region id.</param>
/// <param name="Path">What the names of its tiles begin with.</param>
/// <param name="RegionId">The dungeon's number.</param>
public sealed record DungeonMapInfo(
    int Id, string Name, char LayerLetter, byte Layer, byte TotalLayers, int Code, int TexNumX, int TexNumY, int DrawX, int DrawY,
    int Left, int Top, int Right, int Bottom, float Scale, string Path, int RegionId);

/// <summary>A text or a picture on a map.</summary>
/// <param name="Text">A text's key or a picture's path.</param>
/// <param name="LinkOrArrow">Of a text 1 for an arrow to the left and 2 to the right; of a picture the map that it opens.</param>
/// <param name="X">Pixels: on the map of the world within the region, else on the map itself.</param>
/// <param name="Color">0xAARRGGBB.</param>
public sealed record WorldMapLocalInfo(
    int Id, byte Type, string Text, int LinkOrArrow, int MapId, int RegionX, int RegionY, int X, int Y,
    int Pic, int Size, uint Color, bool Shadow, bool Bold, bool Blur, string TooltipCode)
{
    internal const byte TextType = 1, PictureType = 2;

    public bool IsText => Type == TextType;
    public bool IsPicture => Type == PictureType;
}

/// <summary>Where on the field the regions of a dungeon are shown.</summary>
public sealed record WorldMapInstanceInfo(string CodeName, int Left, int Top, int Right, int Bottom, ushort MapRegion, float PosX, float PosY, float PosZ);

/// <summary>How the pictures of an area's monster zones are cut.</summary>
public sealed record WorldMapAreaInfo(
    string Area, int StartX, int StartY, int EndX, int EndY, int TileW, int TileH, int RegionsPerTileX, int RegionsPerTileY, int Id);

public sealed record WorldMapGuideTab(string Section, string Picture, string TextKey);

/// <summary>A place in the guide's list.</summary>
/// <param name="LinkKind">0 when the link is a map's number, 1 when it is that of a picture on a map.</param>
public sealed record WorldMapGuideArea(
    string CodeName, string StringName, string Area, bool IsMain, int OrderChina, int OrderEurope, int Order3, int LinkKind, int Link);

/// <param name="Colors">Of its zones in the pictures.</param>
public sealed record WorldMapGuideMonster(
    string Name, string MobCode, string Area, bool IsMain, int OrderChina, int OrderEurope, int Order3,
    int X, int Y, int RegionX, int RegionY, int PosX, int PosY, IReadOnlyList<uint> Colors);

/// <summary>Where a quest leads.</summary>
/// <param name="Kind">0 for the monsters of <paramref name="Entries"/>, else a place.</param>
public sealed record WorldMapGuideQuest(
    string Name, string QuestCode, int Kind, string Area, int X, int Y, int RegionX, int RegionY, int PosX, int PosY, IReadOnlyList<string> Entries);

/// <summary>Where an NPC stands, in its region.</summary>
public sealed record NpcPosition(uint NpcRefId, ushort Region, float X, float Y, float Z);

/// <summary>A place that one may return to.</summary>
/// <param name="Group">−1 for none.</param>
/// <param name="Active">1 for a point that the map shows; the others of its group are its choices.</param>
public sealed record OptionalTeleportRow(int Id, string NameKey, ushort Region, float X, float Y, float Z, int Column9, int Group, byte Active);
