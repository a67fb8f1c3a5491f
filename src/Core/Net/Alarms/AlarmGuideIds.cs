namespace ZyrMobile.Net;

/// <summary>Numbers of the icons that call the player to something. "Brenx" marks those of the server's own features.</summary>
public static class AlarmGuideIds
{
    public const int EventGuide = 41, QuestInfo = 46, Letter = 55, Reputation = 165, ServerEvent = 179, OpenMarket = 198, EventGuideSecond = 30006;

    public const int BrenxChest = 31001, BrenxStallNetwork = 31002, FortressCounter = 31010, BrenxAutoEquip = 31011, BrenxCalendar = 31024,
        BrenxQuickPartyJoin = 31069, BrenxWebsiteLink = 31110, BrenxFacebookLink = 31111, BrenxSocial1Link = 31112, BrenxSocial2Link = 31113,
        BrenxDiscordLink = 31114;

    /// <summary>The server gives these out as it likes.</summary>
    public const int BrenxDynamicFirst = 59000, BrenxDynamicLast = 59999;

    /// <summary>Most icons at a time: those that the server gives out, and all.</summary>
    public const int MaxDynamic = 64, MaxIcons = 82;

    /// <summary>No other number gets an icon.</summary>
    public static bool IsKnown(int id) => id is EventGuide or QuestInfo or Letter or Reputation or ServerEvent or OpenMarket or EventGuideSecond or
        BrenxChest or BrenxStallNetwork or FortressCounter or BrenxAutoEquip or BrenxCalendar or BrenxQuickPartyJoin or
        (>= BrenxWebsiteLink and <= BrenxDiscordLink) || IsDynamic(id);

    public static bool IsDynamic(int id) => id is >= BrenxDynamicFirst and <= BrenxDynamicLast;
}
