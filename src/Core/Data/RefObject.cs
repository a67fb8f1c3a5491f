namespace ZyrMobile.Data;

/// <summary>One row of the object tables: a kind of character, monster, NPC, pet, item or structure.</summary>
public sealed partial class RefObject
{
    public uint Id { get; set; }
    public string CodeName { get; set; } = "";
    public bool InService { get; set; }
    public TypeId Type { get; set; }
    /// <summary>0 Eastern, 1 European, 3 both.</summary>
    public byte Country { get; set; }
    public byte Rarity { get; set; }
    public bool CanSell { get; set; }
    public uint SellPrice { get; set; }
    public int KeepingFee { get; set; }
    public int MaxContain { get; set; }

    public string? ModelPath { get; set; }
    public string[]? Models { get; set; }
    public string? DropModelPath { get; set; }
    /// <summary>Below the "icon\" folder of the Media archive.</summary>
    public string? IconPath { get; set; }
    public string NameStrId { get; set; } = "";
    public ushort VisualParam { get; set; }
    /// <summary>The row whose files this one inherits.</summary>
    public string? OriginCodeName { get; set; }
    public int ScalePercent { get; set; } = 100;
    public float WalkSpeed { get; set; }
    public float RunSpeed { get; set; }
    public int BcHeight { get; set; }
    public int BcRadius { get; set; }

    /// <summary>Region of the object's fixed place, 0 for none.</summary>
    public short PlaceRegion { get; set; }
    public float PlaceX { get; set; }
    public float PlaceY { get; set; }
    public float PlaceZ { get; set; }

    public uint GroundTilt { get; set; }
    public byte Level { get; set; }
    /// <summary>0 female, 1 male, -1 not given.</summary>
    public int Gender { get; set; } = -1;
    public uint MaxHp { get; set; }
    public uint MaxMp { get; set; }
    public byte InventorySize { get; set; }
    public uint PhyDef { get; set; }
    public uint MagDef { get; set; }
    public uint ParryRatio { get; set; }
    public uint HitRatio { get; set; }
    /// <summary>Ten skill ids, 0 where there is none.</summary>
    public uint[]? DefaultSkills { get; set; }
    /// <summary>How long a knocked-down creature needs to get up.</summary>
    public uint KoRecoverMs { get; set; }
    public byte TextureType { get; set; }
    public uint HgpMinutes { get; set; }

    public ItemInfo? Item { get; set; }

    public string? FortressCodeName { get; set; }
    public uint FortressId { get; set; }
    public string? FortressNameStrId { get; set; }
    public string? FortressGateCodeName { get; set; }
    public uint FortressGateId { get; set; }

    public override string ToString() => $"{Id} {CodeName}";
}
