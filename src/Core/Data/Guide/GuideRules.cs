using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>What the guide shows to whom.</summary>
public static class GuideRules
{
    public const ushort EventGuideResponse = 0xB0EA;

    /// <summary>Of the quests before this one, one is enough.</summary>
    public const string BagQuestKeptWhenOnePrerequisiteDone = "QSP_KT_EXINVENTORY_3";

    /// <summary>The guide names quests this many levels ahead, but for the ones below.</summary>
    const int LevelsAhead = 10;
    const string OwnLevelPrefix = "QSP";
    const byte Success = 1;

    public static readonly IReadOnlyList<string> OwnLevelQuests =
    [
        "QNO_TRADE_CH_SPECIAL2_1", "QNO_TRADE_WC_SPECIAL2_1", "QNO_TRADE_TK_SPECIAL_1", "QNO_TRADE_RM_SPECIAL_1", "QNO_TRADE_AM_SPECIAL_1",
        "QNO_CH_VUVE_1_1", "QNO_EU_VUVE_1_1", "QNO_CH_VUVE_2_1", "QNO_EU_VUVE_2_1",
    ];

    // Pages that differ for the two peoples, by what the menu calls them.
    static readonly Dictionary<string, string[]> pagesByCountry = new(StringComparer.Ordinal)
    {
        ["ZYR_GGW_MENU_EVE_WELCOME"] = ["ZYR_GGW_EVE_WELCOME", "ZYR_GGW_EVE_WELCOME_EUROPE"],
        ["ZYR_GGW_MENU_EVE_JOBCHOICE"] = ["ZYR_GGW_EVE_JOBCHOICE", "ZYR_GGW_EVE_JOBCHOICE_EUROPE"],
        ["ZYR_GGW_MENU_EVE_BANDIT"] = ["ZYR_GGW_EVE_BANDIT", "ZYR_GGW_EVE_BANDIT_EUROPE"],
        ["ZYR_GGW_MENU_EVE_ACTION"] = ["ZYR_GGW_EVE_ACTION_CHINA", "ZYR_GGW_EVE_ACTION_EUROPE"],
    };

    /// <summary>The key of a row's page.</summary>
    public static string? PageKey(GameGuideRow? row, int country) =>
        country is 0 or 1 && row?.MenuKey is { } menu && pagesByCountry.TryGetValue(menu, out var pages) ? pages[country] : row?.TextKey;

    /// <summary>Whether the player has the page that a moment of play unlocks.</summary>
    /// <param name="id">The row of the guide.</param>
    public static bool EventUnlocked(ulong mask, uint id) =>
        id is > GameGuideData.EventBase and < GameGuideData.QuestBase && EventGuideAlarm.PageUnlocked(mask, (int)(id - GameGuideData.EventBase));

    /// <param name="bits">The pages that the server unlocks.</param>
    public static bool ReadEventGuideResponse(Packet? packet, out ulong bits, out ushort error)
    {
        (bits, error) = (0, 0);
        if (packet is null || packet.RemainingRead() < 1)
            return false;
        if (packet.ReadUInt8() == Success)
        {
            if (packet.RemainingRead() < sizeof(ulong))
                return false;
            bits = packet.ReadUInt64();
            return true;
        }
        if (packet.RemainingRead() >= sizeof(ushort))
            error = packet.ReadUInt16();
        return false;
    }

    /// <summary>Quests that the player may take soon or has, done ones too.</summary>
    public static List<QuestInfo> QuestCandidates(IReadOnlyList<QuestInfo>? quests, byte myLevel, IReadOnlyCollection<uint> completed, IReadOnlyCollection<uint> active)
    {
        var byId = new Dictionary<uint, QuestInfo>();
        var taken = new List<QuestInfo>();
        var takenIds = new HashSet<uint>();
        foreach (var quest in quests ?? [])
        {
            byId.TryAdd(quest.Id, quest);
            var ahead = quest.CodeName.StartsWith(OwnLevelPrefix, StringComparison.Ordinal) || OwnLevelQuests.Contains(quest.CodeName) ? 0 : LevelsAhead;
            if (quest.Level <= myLevel + ahead)
            {
                taken.Add(quest);
                takenIds.Add(quest.Id);
            }
        }
        foreach (var id in active)
            if (byId.TryGetValue(id, out var quest) && takenIds.Add(id))
                taken.Add(quest);
        taken.RemoveAll(quest => quest.Prerequisites is { Count: > 0 } before && !(quest.CodeName == BagQuestKeptWhenOnePrerequisiteDone
            ? before.Any(completed.Contains) : before.All(completed.Contains)));
        return taken;
    }

    public static uint QuestColor(byte questLevel, byte myLevel, bool done) =>
        done ? GuideMenu.QuestDone
        : questLevel == myLevel || questLevel == 0 && myLevel == 1 ? GuideMenu.QuestAtMyLevel
        : myLevel < questLevel ? GuideMenu.QuestAbove : GuideMenu.QuestBelow;

    /// <summary>Cuts a text that is too wide; the dots come on top of the width.</summary>
    public static string Ellipsize(string? text, float maxWidth, Func<char, float>? advance)
    {
        if (string.IsNullOrEmpty(text) || advance == null)
            return text ?? "";
        var width = 0f;
        for (var i = 0; i < text.Length; i++)
        {
            width += advance(text[i]) is >= 0 and < float.PositiveInfinity and var wide ? wide : 0;
            if (width > maxWidth)
                return text[..(i > 0 && char.IsHighSurrogate(text[i - 1]) ? i - 1 : i)] + "...";
        }
        return text;
    }
}
