using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>The player's own character, as the server describes it on entering the world and after each teleport.</summary>
public sealed class MyCharacter
{
    /// <summary>The world that all share; others are instances.</summary>
    public const uint MainWorld = 0x10001;

    /// <summary>Packed date and time of sending.</summary>
    public uint ServerTime { get; set; }

    /// <summary>Seconds on the monotonic clock when <see cref="ServerTime"/> was read.</summary>
    public double ServerTimeAt { get; set; } = double.NaN;

    /// <summary>Seconds since the server told all this: what runs out has so much less time.</summary>
    public double SecondsSince => ServerClock.Monotonic() - ServerTimeAt is > 0 and var since ? since : 0;
    public uint RefObjId { get; set; }
    public uint WorldId { get; set; } = MainWorld;
    public byte Scale { get; set; }
    public byte Level { get; set; }
    public byte MaxLevel { get; set; }
    public ulong Exp { get; set; }
    public uint SkillExp { get; set; }
    public ulong Gold { get; set; }
    public uint SkillPoints { get; set; }
    public ushort StatPoints { get; set; }
    public byte VuveCount { get; set; }
    public uint GatheredExp { get; set; }
    public uint Hp { get; set; }
    public uint Mp { get; set; }
    public byte AutoInvestExp { get; set; }
    public byte DailyPk { get; set; }
    public ushort TotalPk { get; set; }
    public uint PkPenalty { get; set; }
    public byte VuveLevel { get; set; }
    public byte FreePvp { get; set; }
    public byte InventorySize { get; set; }
    public List<SlotItem> Inventory { get; } = [];
    public byte AvatarSize { get; set; }
    public List<SlotItem> Avatars { get; } = [];

    /// <summary>Levels by mastery id.</summary>
    public Dictionary<uint, byte> Masteries { get; } = [];
    public List<uint> Skills { get; } = [];
    public List<uint> CompletedQuests { get; } = [];
    public List<QuestProgress> ActiveQuests { get; } = [];
    public List<QuestMark> QuestMarks { get; } = [];
    public List<(uint, uint, uint)> CollectionSlots { get; } = [];
    public uint UniqueId { get; set; }
    public Position Position { get; set; }
    public ushort Angle { get; set; }
    public Movement? Movement { get; set; }
    public byte LifeState { get; set; }
    public byte State627 { get; set; }
    public byte MotionState { get; set; }
    public byte State1136 { get; set; }
    public byte BodyState => State1136;

    /// <summary>Speeds are in units a second.</summary>
    public float WalkSpeed { get; set; }
    public float RunSpeed { get; set; }
    public float VuveSpeed { get; set; }
    public byte BuffCount { get; set; }
    public List<Buff> Buffs { get; } = [];

    /// <summary>The buffs as received, when the game files don't know one of them.</summary>
    public byte[]? BuffBytes { get; set; }
    public string? Name { get; set; }
    public string? JobAlias { get; set; }
    public byte JobType { get; set; }
    public byte JobLevel { get; set; }
    public uint JobExp { get; set; }
    public uint JobContribution { get; set; }
    public uint JobReward { get; set; }
    public byte PvpState { get; set; }
    public byte TransportFlag { get; set; }
    public byte InCombat { get; set; }
    public uint TransportUniqueId { get; set; }
    public byte PkFlag { get; set; }
    public ulong GuideFlags { get; set; }
    public uint AccountJid { get; set; }
    public byte AccountFlags { get; set; }
    public bool IsGm => (AccountFlags & 1) != 0;
    public bool IsPcRoom => (AccountFlags & 2) != 0;
    public byte HotkeyVersion { get; set; } = 7;
    public int HotkeyCount => Hotkeys.Count;
    public List<Hotkey> Hotkeys { get; } = [];

    public AutoPotionSettings AutoPotion { get; set; } = AutoPotionSettings.Defaults;
    public List<string> BlockedWhispers { get; } = [];
    public List<uint> Events { get; } = [];

    /// <summary>What follows the last known field.</summary>
    public byte[]? Tail { get; set; }
    public int TrailingBytes => Tail?.Length ?? 0;
}

public readonly record struct SlotItem(byte Slot, ZyrItem Item);

public readonly record struct Hotkey(byte Slot, byte Type, uint Data);

/// <param name="Token">Tells this buff from others of its skill.</param>
/// <param name="Duration">Time left, for the player's own buffs.</param>
/// <param name="IsCreator">Whoever has the buff also cast it.</param>
public readonly record struct Buff(uint SkillId, uint Token, uint Duration, bool IsCreator);

/// <summary>Notices that the player's character has risen.</summary>
public sealed class LevelUpWatch
{
    MyCharacter? me;
    byte level;

    /// <summary>Whether he has risen since this was asked last.</summary>
    public bool Observed(MyCharacter? now)
    {
        // After a teleport he is described anew, and has not risen.
        var rose = now != null && now == me && now.Level > level;
        (me, level) = (now, now?.Level ?? 0);
        return rose;
    }
}
