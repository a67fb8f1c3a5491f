namespace ZyrMobile.Net;

/// <summary>What quick places hold, and how they are saved.</summary>
public static partial class HotkeyProtocol
{
    public const ushort SaveRequest = 0x7158;

    /// <summary>Places of the bars; those of the weapon sets follow.</summary>
    public const int MaxSlots = 51;
    public const byte ListVersion = 7;
    public const int BarKeys = 11;

    /// <summary>
    /// Kinds of entries. An item of the bag is known by its place from the first of the bag on, a worn one by its place,
    /// anything else by its id.
    /// </summary>
    public const byte KindEmpty = 0, KindInventory = 70, KindEquipment = 71, KindSkill = 73, KindAction = 74, KindAvatar = 78;

    /// <summary>The top 8 bits of an action; its id is in the others.</summary>
    public const byte GroupControl = 100, GroupCreated = 101, GroupSummoned = 102, GroupEmotion = 103;
}
