using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>The server's own web pages, as its settings name them. Whatever is no whole web address counts as none.</summary>
public static class BrenxLinks
{
    public const int MaxMenuLink = 2048;

    /// <summary>For all other addresses of the server's extra features.</summary>
    public const int MaxWebLink = 511;

    const string Icons = @"interface\underbar\ub_new_icon_";

    /// <summary>A button of the menu.</summary>
    /// <param name="Setting">Holds the address.</param>
    public sealed record MenuButton(int Id, string Setting, string Icon);

    public static readonly IReadOnlyList<MenuButton> MenuButtons =
    [
        new(51, "USER_INTERFACE_ENABLE_WEBSITE_LINK", Icons + "website.ddj"),
        new(52, "USER_INTERFACE_ENABLE_FACEBOOK_LINK", Icons + "facebook.ddj"),
        new(53, "USER_INTERFACE_ENABLE_DISCORD_LINK", Icons + "discord.ddj"),
        new(54, "USER_INTERFACE_ENABLE_SOCIAL1_LINK", Icons + "social1.ddj"),
        new(55, "USER_INTERFACE_ENABLE_SOCIAL2_LINK", Icons + "social2.ddj"),
    ];

    /// <summary>Whether a text is an http or https address in plain signs, without blanks, quotes and backslashes.</summary>
    public static bool IsWebLink(string? text, int maxLength)
    {
        if (text is not { Length: > 0 } || text.Length > maxLength)
            return false;
        var host = text.StartsWith("https://", StringComparison.OrdinalIgnoreCase) ? 8 : text.StartsWith("http://", StringComparison.OrdinalIgnoreCase) ? 7 : text.Length;
        return host < text.Length && text[host] != '/' && text.All(static sign => sign is > ' ' and <= '~' and not ('"' or '\\'));
    }

    /// <summary>Null when the settings hold no such address.</summary>
    public static string? MenuLink(ClientSettings? settings, string? key) =>
        settings?.GetString(key, null)?.Trim(' ', '\t', '\r', '\n') is { } link && IsWebLink(link, MaxMenuLink) ? link : null;

    /// <summary>The address that a button of the menu opens.</summary>
    public static string? ButtonLink(ClientSettings? settings, int buttonId)
    {
        foreach (var button in MenuButtons)
            if (button.Id == buttonId)
                return MenuLink(settings, button.Setting);
        return null;
    }
}
