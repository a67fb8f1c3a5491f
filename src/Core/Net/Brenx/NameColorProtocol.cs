using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Colours (0xAARRGGBB, 0 for none) and tags that a server gives to single players, and colours of guilds.</summary>
public static class NameColorProtocol
{
    public const ushort NameColor = 0xAA18, StallColor = 0xAA40, NameTag = 0xAA44, GuildList = 0xAA3B, GuildSet = 0xAA3C, GuildErase = 0xAA3D;

    public const int MaxUsers = 4096, MaxGuilds = 4096, MaxTagBytes = 128;

    /// <summary>Longest name with its tag.</summary>
    public const int MaxTagText = 128;

    /// <summary>Id of a title whose text comes with it.</summary>
    public const uint WrittenTag = 1;

    /// <summary>A player or guild with its colour.</summary>
    public static bool TryReadColor(Packet packet, out uint id, out uint color)
    {
        (id, color) = (0, 0);
        if (packet.RemainingRead() < 2 * sizeof(uint))
            return false;
        (id, color) = (packet.ReadUInt32(), packet.ReadUInt32());
        return true;
    }

    public static bool TryReadTag(Packet packet, out uint id, out uint titleId, out string written)
    {
        written = "";
        return TryReadColor(packet, out id, out titleId) && packet.TryReadText(MaxTagBytes, out written);
    }

    /// <summary>False, with an empty list, for too many guilds or too few bytes.</summary>
    public static bool TryReadGuildList(Packet packet, List<(uint Guild, uint Color)> guilds)
    {
        guilds.Clear();
        if (packet.RemainingRead() < sizeof(uint) || packet.ReadUInt32() is var count && (count > MaxGuilds || packet.RemainingRead() < count * 2 * sizeof(uint)))
            return false;
        for (var i = 0; i < count; i++)
            guilds.Add((packet.ReadUInt32(), packet.ReadUInt32()));
        return true;
    }

    public static bool TryReadGuildErase(Packet packet, out uint guild)
    {
        guild = packet.RemainingRead() < sizeof(uint) ? 0 : packet.ReadUInt32();
        return guild != 0;
    }

    /// <summary>What a tag says; null without one.</summary>
    /// <param name="titles">Gives the text of a title.</param>
    public static string? TagText(uint titleId, string? written, Func<uint, string?> titles) => titleId switch
    {
        0 => null,
        WrittenTag => string.IsNullOrEmpty(written) ? "Custom Title" : written,
        _ => titles(titleId) is { Length: > 0 } title ? title : $"Title {titleId} not found",
    };

    /// <summary>A name behind its tag.</summary>
    public static string Tagged(string? tag, string? name)
    {
        if (string.IsNullOrEmpty(tag))
            return name ?? "";
        var text = $"<{tag}> {name}";
        return text.Length > MaxTagText ? text[..MaxTagText] : text;
    }
}
