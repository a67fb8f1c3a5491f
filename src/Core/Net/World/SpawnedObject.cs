using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Something that appears around the player, as the server describes it. What was not sent keeps its default.</summary>
public sealed class SpawnedObject
{
    public SpawnKind Kind { get; init; }
    public uint RefObjId { get; init; }
    public RefObject? Ref { get; init; }
    public uint UniqueId { get; init; }
    public Position Position { get; init; }
    public ushort Angle { get; init; }
    public Movement? Movement { get; init; }
    public string CodeName => Ref?.CodeName ?? "";

    public byte LifeState { get; set; }
    public byte MotionState { get; set; }
    public byte BodyState { get; set; }
    public float WalkSpeed { get; set; }
    public float RunSpeed { get; set; }
    public float SkillSpeedPercent { get; set; } = 100;
    public List<Buff> Buffs { get; } = [];

    public string? Name { get; set; }
    public uint ShownHp { get; set; }
    public int Form { get; set; }
    public byte Scale { get; set; }
    public List<uint> Equipment { get; } = [];
    /// <summary>Plus levels by item id.</summary>
    public Dictionary<uint, byte> EquipmentPlus { get; } = [];
    public List<uint> Avatars { get; } = [];
    public ModelChange.Target? ModelChange { get; set; }

    /// <summary>1 trader, 2 thief, 3 hunter.</summary>
    public byte JobType { get; set; }
    public byte JobLevel { get; set; }
    /// <summary>The job suit that is worn; 4 for none.</summary>
    public byte JobState { get; set; } = 4;
    public byte VuveLevel { get; set; }
    public byte PvpCape { get; set; }
    public byte MarkFlags { get; set; }
    public byte PvpState { get; set; }
    public byte PkFlag { get; set; }
    public byte ChangeSeconds { get; set; }
    public byte InteractMode { get; set; }
    public byte MonsterMark { get; set; }
    public byte Appearance { get; set; }
    public byte Rarity { get; set; }

    public string? GuildName { get; set; }
    public string? GuildGrantName { get; set; }
    public uint GuildId { get; set; }
    public byte GuildWarFlag { get; set; } = 1;
    public byte SiegePost { get; set; }
    public string? StallName { get; set; }
    public uint StallDecoration { get; set; }
    public uint RideUniqueId { get; set; }

    // Drops
    public byte Plus { get; set; }
    public uint Amount { get; set; }
    public uint OwnerJid { get; set; }
    public uint DropperUid { get; set; }
    /// <summary>It came alone, not in a group.</summary>
    public bool Single { get; set; }

    // Pets and guards
    public string? OwnerName { get; set; }
    public uint OwnerUniqueId { get; set; }
    public byte OwnerJobState { get; set; } = 4;

    // Gates and structures
    public uint EventZoneId { get; set; }
    public byte RuntimeState { get; set; }
    public byte RuntimeRestricted { get; set; }
    public byte RuntimeKind { get; set; }
    public uint RuntimeOwnerParty { get; set; }
    public uint RuntimeItemId { get; set; }
    public string? RuntimeOwnerName { get; set; }
    public uint StructureZone { get; set; }
    public ushort StructureState { get; set; }
}
