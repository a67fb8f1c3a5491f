/*
 * Turns an item's parameters into the lines that a gate and the item's tooltip show, and reads how
 * long a group of dungeons stays closed. Build and ItemLines share LevelLine and GradeLine, which
 * go through Fill: it takes the text of a key from T, or the built-in English one if there is
 * none, and puts the value in. TryReadReentry hands out seconds while ReentryTooltip takes
 * milliseconds, so a caller has to convert between them.
 */
using System.Globalization;
using KestravaSecurityApi;

namespace ZyrMobile.Data;

// The items that open such gates, and how long one has to wait before the next visit.
public static partial class DimensionGate
{
    public const ushort StateOpcode = Net.ItemReuseDelays.WarpState;

    // Among an item's parameters.
    const int GradeAt = 0, LowestAt = 2, HighestAt = 3, PlayersAt = 4;
    public const byte ReentryKind = 12;
    const int BestGrade = 4, SecondMs = 1000;
    const string SecondKey = "PARAM_SECOND";

    public static bool IsHoleItem(TypeId type) => type is { Bionic: false, T1: 3, T2: 3, T3: 12, T4: 7 };

    /// <summary>What a gate tells of itself.</summary>
    /// <param name="item">The one that opened it.</param>
    public static Texts Build(byte restricted, byte kind, uint itemId, ItemInfo? item, string? leaderName, Func<string, string?>? text) => new(itemId,
        restricted == 1 && kind == KindOwnerParty ? Fill(text, "UIIT_STT_GOD_PARTY_MASTER", "Party master : %s", leaderName ?? "") : "",
        itemId != 0 && item != null ? LevelLine(item, text) : "", itemId != 0 && item != null ? GradeLine(item, text) : "");

    /// <summary>The lines of such an item's tooltip.</summary>
    /// <param name="leftMs">Until it can be used again; below 1 when it can be.</param>
    public static List<string> ItemLines(ItemInfo item, Func<string, string?>? text, long leftMs)
    {
        // Needs Params to reach at least place 4.
        List<string> lines = [LevelLine(item, text), GradeLine(item, text), Fill(text, "UIIT_STT_PARTY_SUMMON", "Number of Players Allowed: 1-%d", item.Params[PlayersAt])];
        // A wait that is running goes before the item's full cooldown, and no line is added when
        // neither is above 0. The division drops fractions, so 1999 ms shows as 1.
        if ((leftMs > 0 ? leftMs : item.CoolTimeMs) is > 0 and var wait)
            lines.Add(string.Create(CultureInfo.InvariantCulture,
                $"{T(text, "UIIT_STT_ITEM_FORMAT_COOLTIME", "Cooldown Time")} {wait / SecondMs}{T(text, SecondKey, "Second")}"));
        return lines;
    }

    /// <summary>Whether the server says how long a group of dungeons stays closed.</summary>
    public static bool TryReadReentry(Packet packet, out uint group, out int seconds)
    {
        const int length = 9;
        (group, seconds) = (0, 0);
        // The 9 bytes are one for the kind and four for each number; checking them first keeps the
        // reads within the packet. A packet of another kind has already lost its first byte when
        // this returns false.
        if (packet.RemainingRead() < length || packet.ReadUInt8() != ReentryKind)
            return false;
        (group, seconds) = (packet.ReadUInt32(), packet.ReadInt32());
        return seconds > 0;
    }

    public static string ReentryTooltip(GroupWorldConfig.Group? group, long msLeft, Func<string, string?>? text)
    {
        var left = TimeSpan.FromMilliseconds(Math.Max(0, msLeft));
        // Days are folded into the hours: 90,061,000 ms shows 25 hours, 1 minute and 1 second.
        return string.Create(CultureInfo.InvariantCulture, $"{Own(group?.SubjectKey)}\n \n{Own(group?.ExplanationKey)}\n \n{T(text, "UIIT_STT_REMAIN_TIME", "Remain time")}: " +
            $"{(long)left.TotalHours}{T(text, "PARAM_HOUR", "Hour")} {left.Minutes}{T(text, "PARAM_MINUTE", "Minute")} {left.Seconds}{T(text, SecondKey, "Second")}");

        string Own(string? key) => T(text, key ?? "", key ?? "");
    }

    static string LevelLine(ItemInfo item, Func<string, string?>? text) => Fill(text, "UIIT_STT_GOD_LV_EXTENT", "Level : %s", Levels(item));

    /// <summary>
    /// Grade 3 asks for UIIT_STT_GOD_CLASS_3 and falls back to three stars; a grade outside 1 to 4
    /// shows the level range.
    /// </summary>
    static string GradeLine(ItemInfo item, Func<string, string?>? text) => Fill(text, "UIIT_STT_GOD_CLASS", "Grade : %s",
        item.Params[GradeAt] is >= 1 and <= BestGrade and var grade
            ? T(text, string.Create(CultureInfo.InvariantCulture, $"UIIT_STT_GOD_CLASS_{grade}"), new('☆', grade))
            : Levels(item));

    static string Levels(ItemInfo item) => string.Create(CultureInfo.InvariantCulture, $"{item.Params[LowestAt]} - {item.Params[HighestAt]}");

    static string Fill(Func<string, string?>? text, string key, string fallback, object value) => GameTextFormat.Fill(T(text, key, fallback), [value]);
}
