namespace ZyrMobile.Data;

/// <summary>The item part of an item's reference row.</summary>
public sealed class ItemInfo
{
    public const int ParamCount = 20, DescCount = 8, RequirementCount = 4;
    /// <summary>Requirement type of <see cref="ReqLevelTypes"/>; types above 10 are mastery ids.</summary>
    public const int CharacterLevel = 1;

    readonly string?[] descriptions = new string?[DescCount];

    /// <summary>Most of its kind in one slot; below 1 means no limit.</summary>
    public int MaxStack { get; set; }
    public byte Rarity { get; set; }
    /// <summary>The rare kinds, which slots draw with an edge.</summary>
    public bool Sealed => Rarity is 2 or 6;
    public bool CanTrade { get; set; }
    /// <summary>Bit 7 lets the item into the personal storage.</summary>
    public byte CanBorrow { get; set; }
    /// <summary>0 is not usable from the bag; bits 0x81 ask first.</summary>
    public int CanUse { get; set; }

    /// <summary>0 female, 1 male, 2 both.</summary>
    public int Gender { get; set; }
    public int ReqStr { get; set; }
    public int ReqInt { get; set; }
    public int[] ReqLevelTypes { get; set; } = new int[RequirementCount];
    public int[] ReqLevels { get; set; } = new int[RequirementCount];
    public int ReqLevel => ReqLevels[0];

    /// <summary>The low byte gives the degree.</summary>
    public int ItemClass { get; set; }

    /// <summary>Of equipment: three classes make one.</summary>
    public int Degree => ((ItemClass & 0xFF) + 2) / 3;
    public int SetId { get; set; }
    /// <summary>Reach in world units.</summary>
    public int Range { get; set; }
    public bool TwoHanded { get; set; }
    /// <summary>The low byte is the most magic options the item may hold.</summary>
    public int MaxMagicOptions { get; set; }

    /// <summary>By <see cref="ItemStat"/>; null for items without fighting values.</summary>
    public ItemStatRange[]? Stats { get; set; }

    /// <summary>Items of one key cool down together; 0 for none.</summary>
    public byte CoolTimeKey { get; set; }
    public int CoolTimeMs { get; set; }
    public int[] Params { get; set; } = new int[ParamCount];

    public string? Desc1 { get => descriptions[0]; set => descriptions[0] = value; }
    public string? Desc2 { get => descriptions[1]; set => descriptions[1] = value; }
    public string? Desc3 { get => descriptions[2]; set => descriptions[2] = value; }
    public string? Desc4 { get => descriptions[3]; set => descriptions[3] = value; }
    public string? Desc5 { get => descriptions[4]; set => descriptions[4] = value; }
    public string? Desc6 { get => descriptions[5]; set => descriptions[5] = value; }
    public string? Desc7 { get => descriptions[6]; set => descriptions[6] = value; }
    public string? Desc8 { get => descriptions[7]; set => descriptions[7] = value; }

    /// <summary>Description 1 to 8.</summary>
    public string? Desc(int number) => number is >= 1 and <= DescCount ? descriptions[number - 1] : null;
}
