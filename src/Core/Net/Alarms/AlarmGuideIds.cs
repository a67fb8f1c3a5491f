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

    // What opens at a tap: the game's text for it, where it has one, and English.
    static readonly Dictionary<int, (string? Key, string English)> names = new()
    {
        [EventGuide] = (null, "Something new in the guide"),
        [QuestInfo] = ("UIIT_STT_QUEST", "Quests"),
        [Letter] = (null, "New letters"),
        [ServerEvent] = (null, "Event"),
        [OpenMarket] = ("UIIT_STT_OPEN_MARKET_ANNOUNCING_UI", "Market news"),
        [EventGuideSecond] = ("UIIT_STT_TC_MACHING_TITLE", "Guardian Matching"),
        [BrenxChest] = (null, "Item chest"),
        [BrenxStallNetwork] = ("UIIT_MENU_STALLNETWORK", "Stall network"),
        [FortressCounter] = ("BRENX_UI_FORTRESSBATTLELOG_CAPTION", "Fortress Kill Counter"),
        [BrenxAutoEquip] = (null, "Put on all your things"),
        [BrenxCalendar] = ("BRENX_UI_DAILY_CALENDAR_TAB_ATTENDANCE", "Calendar"),
        [BrenxQuickPartyJoin] = ("BRENX_UI_QUICK_PARTY_JOIN_TITLE", "Quick Party Join"),
    };

    /// <summary>What an icon says of itself; null for those that the server gives out, which only it can name.</summary>
    public static string? Name(int id, Func<string, string?>? text) =>
        names.TryGetValue(id, out var name) ? name.Key is { } key && text?.Invoke(key) is { Length: > 0 } known ? known : name.English : null;

    /// <summary>No other number gets an icon.</summary>
    public static bool IsKnown(int id) => id is EventGuide or QuestInfo or Letter or Reputation or ServerEvent or OpenMarket or EventGuideSecond or
        BrenxChest or BrenxStallNetwork or FortressCounter or BrenxAutoEquip or BrenxCalendar or BrenxQuickPartyJoin or
        (>= BrenxWebsiteLink and <= BrenxDiscordLink) || IsDynamic(id);

    public static bool IsDynamic(int id) => id is >= BrenxDynamicFirst and <= BrenxDynamicLast;
}
