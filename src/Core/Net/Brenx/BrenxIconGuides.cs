using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Which of the server's own icons call the player to something.</summary>
public static class BrenxIconGuides
{
    public const string StallIconSetting = "USER_INTERFACE_ENABLE_STALLNETWORK_ICON";

    /// <summary>An icon that opens a web page.</summary>
    /// <param name="ButtonId">The button of the menu that opens the same.</param>
    /// <param name="IconSetting">Shows the icon.</param>
    public sealed record LinkGuide(int Id, string IconSetting, int ButtonId, string Picture, string? Glow);

    public static readonly IReadOnlyList<LinkGuide> LinkGuides =
    [
        Of(AlarmGuideIds.BrenxWebsiteLink, "USER_INTERFACE_ENABLE_WEBSITE_ICON", 51, AlarmGuidePictures.BrenxWebsiteLink),
        Of(AlarmGuideIds.BrenxFacebookLink, "USER_INTERFACE_ENABLE_FACEBOOK_ICON", 52, AlarmGuidePictures.BrenxFacebookLink),
        Of(AlarmGuideIds.BrenxSocial1Link, "USER_INTERFACE_ENABLE_SOCIAL1_ICON", 54, AlarmGuidePictures.BrenxSocial1Link),
        Of(AlarmGuideIds.BrenxSocial2Link, "USER_INTERFACE_ENABLE_SOCIAL2_ICON", 55, AlarmGuidePictures.BrenxSocial2Link),
        Of(AlarmGuideIds.BrenxDiscordLink, "USER_INTERFACE_ENABLE_DISCORD_ICON", 53, AlarmGuidePictures.BrenxDiscordLink),
    ];

    /// <summary>Fills the list with the icons that the settings show. One that leads nowhere calls nobody.</summary>
    /// <returns>How many there are.</returns>
    public static int LinkGuidesShown(ClientSettings? settings, List<LinkGuide> list)
    {
        ArgumentNullException.ThrowIfNull(list);
        list.Clear();
        foreach (var guide in LinkGuides)
            if (BrenxSwitches.Flag(settings, guide.IconSetting, false) && LinkGuideLink(settings, guide.Id) != null)
                list.Add(guide);
        return list.Count;
    }

    /// <summary>The address that an icon opens; null without one.</summary>
    public static string? LinkGuideLink(ClientSettings? settings, int guideId)
    {
        foreach (var guide in LinkGuides)
            if (guide.Id == guideId)
                return BrenxLinks.ButtonLink(settings, guide.ButtonId);
        return null;
    }

    public static bool StallGuideShown(ClientSettings? settings, ServerClientConfig? config) =>
        config is { EnableStallNetwork: true } && BrenxSwitches.Flag(settings, StallIconSetting, false);

    static LinkGuide Of(int id, string setting, int button, (string Picture, string? Glow) pictures) => new(id, setting, button, pictures.Picture, pictures.Glow);
}
