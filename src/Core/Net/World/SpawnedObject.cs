using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Something that appeared around the player, as the server described it then. What its kind doesn't have keeps its default.</summary>
public sealed class SpawnedObject
{
    public SpawnKind Kind { get; set; }

    /// <summary>The skill's id for a skill object.</summary>
    public uint RefObjId { get; set; }

    /// <summary>Null for a skill object.</summary>
    public RefObject? Ref { get; set; }
    public uint UniqueId { get; set; }
    public Position Position { get; set; }

    /// <summary>65535 is a full turn.</summary>
    public ushort Angle { get; set; }
    public Movement? Movement { get; set; }
    public string CodeName => Ref is { CodeName: { Length: > 0 } code } ? code : $"#{RefObjId}";

    // Creatures
    public byte LifeState { get; set; }
    public byte MotionState { get; set; }
    public byte BodyState { get; set; }

    /// <summary>Speeds are in units a second.</summary>
    public float WalkSpeed { get; set; }
    public float RunSpeed { get; set; }
    public float SkillSpeedPercent { get; set; } = 100;
    public List<Buff> Buffs { get; } = [];

    /// <summary>Also of some drops.</summary>
    public string? Name { get; set; }
    public uint ShownHp { get; set; }

    /// <summary>Which of its row's models it shows.</summary>
    public int Form { get; set; }

    // Players
    /// <summary>Height and girth.</summary>
    public byte Scale { get; set; }
    public List<uint> Equipment { get; } = [];

    /// <summary>By item id; worn items without a plus are left out.</summary>
    public Dictionary<uint, byte> EquipmentPlus { get; } = [];
    public List<uint> Avatars { get; } = [];
    public ModelChange.Target? ModelChange { get; set; }
    public byte JobType { get; set; }
    public byte JobLevel { get; set; }
    public byte JobState { get; set; } = JobSuitRules.None;
    public byte VuveLevel { get; set; }
    public byte PvpCape { get; set; }
    public byte MarkFlags { get; set; }
    public byte PvpState { get; set; }
    public byte PkFlag { get; set; }
    public byte ChangeSeconds { get; set; }
    public byte InteractMode { get; set; }
    public string? GuildName { get; set; }
    public string? GuildGrantName { get; set; }
    public uint GuildId { get; set; }
    public byte GuildWarFlag { get; set; } = 1;

    /// <summary>Post in a fortress war.</summary>
    public byte SiegePost { get; set; }
    public string? StallName { get; set; }
    public uint StallDecoration { get; set; }
    public uint RideUniqueId { get; set; }

    /// <summary>How it came here; only of those that come alone.</summary>
    public byte Source { get; set; }

    // Monsters
    public byte MonsterMark { get; set; }
    public byte Appearance { get; set; }

    /// <summary>Also of drops.</summary>
    public byte Rarity { get; set; }

    // Drops
    public byte Plus { get; set; }
    public uint Amount { get; set; }

    /// <summary>Account that may take it, 0 for everybody.</summary>
    public uint OwnerJid { get; set; }

    /// <summary>0 when nobody in sight dropped it.</summary>
    public uint DropperUid { get; set; }

    /// <summary>It appeared just now, not with everything else around.</summary>
    public bool Single { get; set; }

    // Pets, guards and structures
    public string? OwnerName { get; set; }
    public uint OwnerUniqueId { get; set; }
    public byte OwnerJobState { get; set; } = JobSuitRules.None;
    public uint StructureZone { get; set; }
    public ushort StructureState { get; set; }

    // Gates and event objects
    public uint EventZoneId { get; set; }
    public byte RuntimeState { get; set; }
    public byte RuntimeRestricted { get; set; }
    public byte RuntimeKind { get; set; }
    public uint RuntimeOwnerParty { get; set; }
    public string? RuntimeOwnerName { get; set; }
    public uint RuntimeItemId { get; set; }
}
