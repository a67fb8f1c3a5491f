using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>A place that a member of my party or guild points to.</summary>
/// <param name="Type">See <see cref="WorldMapPingProtocol.TypeParty"/>.</param>
/// <param name="X">In its region, as the other two.</param>
/// <param name="Name">Who points.</param>
public readonly record struct WorldMapPing(byte Type, ushort Region, float X, float Y, float Z, string Name);

/// <summary>What the server allows.</summary>
/// <param name="AllowMembers">Each member of a party may point, not only its master.</param>
/// <param name="CooldownMs">How long the player has to wait.</param>
/// <param name="TimeoutMs">How long a ping shows.</param>
public readonly record struct WorldMapPingSettings(bool Party, bool Guild, bool AllowMembers, int CooldownMs, int TimeoutMs)
{
    public const string PartyKey = "USER_INTERFACE_WORLDMAP_PING_PARTY_FUNCTION", GuildKey = "USER_INTERFACE_WORLDMAP_PING_GUILD_FUNCTION",
        AllowMembersKey = "USER_INTERFACE_WORLDMAP_PING_PARTY_ALLOW_MEMBERS", CooldownKey = "USER_INTERFACE_WORLDMAP_PING_COOLDOWN",
        TimeoutKey = "USER_INTERFACE_WORLDMAP_PING_TIMEOUT";

    public static WorldMapPingSettings Defaults { get; } = new(false, false, false, WorldMapPingProtocol.DefaultCooldownMs, WorldMapPingProtocol.DefaultTimeoutMs);

    public bool AnyFunction => Party || Guild;

    public static WorldMapPingSettings From(ClientSettings? settings) => settings == null ? Defaults : new(settings.IsOn(PartyKey), settings.IsOn(GuildKey),
        settings.IsOn(AllowMembersKey), Ms(settings, CooldownKey, WorldMapPingProtocol.DefaultCooldownMs), Ms(settings, TimeoutKey, WorldMapPingProtocol.DefaultTimeoutMs));

    public static int Ms(ClientSettings settings, string key, int fallback) => settings.GetInt(key, fallback) is >= 0 and var ms ? ms : fallback;
}
