using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>
/// What is true of the player's affairs during one stay in the world. The server's answers change it; features bring them in,
/// and whoever shows or asks something of it needs none of them.
/// </summary>
/// <param name="clock">Seconds, for what runs out.</param>
public sealed class WorldModels(MyCharacter me, Func<double> clock)
{
    // The server doesn't tell of the fortresses again when the player only changes his character.
    static FortressBook fortresses = new();

    /// <summary>Somebody logs in, perhaps to another server.</summary>
    public static void ForgetServer() => fortresses = new();

    public Inventory Inventory { get; } = new(me);
    public Party Party { get; } = new();
    public Guild Guild { get; } = new();
    public Academy Academy { get; } = new();
    public FortressBook Fortresses => fortresses;

    /// <summary>Which fortress a world belongs to, once the table is read.</summary>
    public FortressWorlds FortressWorlds { get; set; } = new();

    /// <summary>The wars of the player's guild.</summary>
    public GuildWarBook GuildWars { get; } = new(clock);

    /// <summary>The player's pets and vehicles.</summary>
    public CosRoster Pets { get; } = new();

    /// <summary>What a keeper stores for him.</summary>
    public Storage Storage { get; } = new();

    /// <summary>His own stall, or the one that he visits.</summary>
    public Stall Stall { get; } = new();

    // The two sides of an exchange.
    public ExchangeSide MyOffer { get; } = new();
    public ExchangeSide PartnersOffer { get; } = new();
}
