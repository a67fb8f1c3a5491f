namespace ZyrMobile.Net;

/// <summary>The picture of each icon that calls the player to something, and the one that blinks over it.</summary>
public static class AlarmGuidePictures
{
    /// <summary>How long the glow of the server's own icons takes to come or go.</summary>
    public const int BrenxPeriodMs = 1000;

    const string Own = @"icon\etc\", Server = @"interface\ifcommon\tavix\";

    public static readonly (string Picture, string? Glow)
        EventGuide = Blinking(Own + "eventguide"), EventGuideSecond = Blinking(Own + "wintereventguide"),
        ServerEvent = Blinking(Own + "eventwinter"), OpenMarket = Blinking(Own + "sell_icon"),
        BrenxChest = Blinking(Server + "chest_guide"), BrenxStallNetwork = Blinking(Server + "stall_guide"),
        BrenxWebsiteLink = Blinking(Server + "website_guide"), BrenxFacebookLink = Blinking(Server + "facebook_guide"),
        BrenxSocial1Link = Blinking(Server + "social1_guide"), BrenxSocial2Link = Blinking(Server + "social2_guide"),
        BrenxDiscordLink = Blinking(Server + "discord_guide"), BrenxDynamic = Blinking(Server + "menu_guide"),
        BrenxAutoEquip = (Server + "auto_equip_guide_0.ddj", Server + "auto_equip_guide_0.ddj"),
        BrenxQuickPartyJoin = (Server + "party_join_guide_0.ddj", Server + "party_join_guide_0.ddj"),
        BrenxCalendar = (Server + "summer_event_calendar.ddj", null);

    static (string, string?) Blinking(string name) => (name + "_1.ddj", name + "_2.ddj");
}
