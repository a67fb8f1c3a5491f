namespace ZyrMobile.Practice.Servers;

/// <summary>A structure of a fortress.</summary>
/// <param name="zone">The place where it stands.</param>
public sealed class Fortification(uint id, uint body, uint zone) : Creature(id, body)
{
    public uint Zone => zone;
    public uint Strength { get; init; }

    /// <summary>What falls down lies about so far.</summary>
    public override float HalfWidth => 14;

    /// <summary>Bits as the game knows them.</summary>
    public ushort State => IsDead ? (ushort)1 : (ushort)0;
}

/// <summary>Stands guard for the guild that holds a fortress.</summary>
public sealed class Sentry(uint id, uint body, uint guildId, string guild) : Creature(id, body)
{
    public uint GuildId => guildId;
    public string Guild => guild;
    public override (int Least, int Most) Blow => (4, 9);
}
