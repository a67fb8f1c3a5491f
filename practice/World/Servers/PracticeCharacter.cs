using ZyrMobile.Practice.Land;

namespace ZyrMobile.Practice.Servers;

public sealed class PracticeCharacter(uint id, string name, uint body)
{
    const int DeleteMinutes = 7 * 24 * 60;

    /// <summary>Its number among all that walk the world.</summary>
    public uint Id => id;
    public uint Body => body;
    public string Name { get; set; } = name;
    public string? GuildToRename { get; set; }

    /// <summary>Height in the low half, width in the high half; 2 is the middle of both.</summary>
    public byte Scale { get; init; } = 0x22;
    public byte Level { get; init; } = 1;
    public ushort Strength { get; init; } = 20;
    public ushort Intellect { get; init; } = 20;

    /// <summary>Worn things by slot.</summary>
    public Dictionary<byte, uint> Worn { get; init; } = [];

    /// <summary>Where he is; it begins on the village's square.</summary>
    public Walk Walk { get; init; } = new(Vale.Square.X, Vale.Square.Y);
    public bool Sits { get; set; }
    public DateTime? DeletedAt { get; set; }

    public uint Health => Strength * 10u;
    public uint Mana => Intellect * 10u;
    public uint MinutesLeft => (uint)Math.Max(0, DeleteMinutes - (int)(DateTime.UtcNow - (DeletedAt ?? DateTime.UtcNow)).TotalMinutes);

    /// <param name="clothes">The first of the three pieces.</param>
    public static Dictionary<byte, uint> Dressed(uint clothes, uint weapon) => new()
    {
        [PracticeServers.SlotChest] = clothes,
        [PracticeServers.SlotLegs] = clothes + 1,
        [PracticeServers.SlotFeet] = clothes + 2,
        [PracticeServers.SlotWeapon] = weapon,
    };
}
