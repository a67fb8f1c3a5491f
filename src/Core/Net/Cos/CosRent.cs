using System.Globalization;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>A timed job as a scroll's tooltip tells of it.</summary>
public readonly record struct CosJobEntry(byte Category, uint JobId, long KeepMs, uint Extra, byte Flag);

/// <summary>Scrolls whose pet serves for a time only, from its first summoning on.</summary>
public static class CosRent
{
    /// <summary>How often rented scrolls are counted down.</summary>
    public const double TickSeconds = 1;

    public const string HeadingKey = "UIIT_STT_COSNEWUI_RENTTIME", BeforeSummonKey = "UIIT_STT_COSNEWUI_ITEM_BEFORESUM",
        ExpiredKey = "UIIT_STT_COSNEWUI_ITEM_EXPIRERENT", InventoryKey = "UIIT_STT_COS_INVENTORY", SkillKey = "UIIT_PAG_SKILL";

    const uint Gold = 0xFFEFDAA4, White = 0xFFFFFFFF;
    const byte NotSummoned = 1, Runs = 2, RunsToo = 3, Expired = 4;
    const byte SkillJob = 0, InventoryJob = 5;
    const int Never = -1, DayMinutes = 24 * 60;

    /// <summary>Whether a scroll's time runs.</summary>
    public static bool Counts(ZyrItem? item) => item is { CosState: Runs or RunsToo } && IsRented(item);

    /// <summary>Counts down.</summary>
    /// <param name="now">Seconds.</param>
    /// <returns>Milliseconds left; -1 when its time doesn't run.</returns>
    public static long Tick(ZyrItem? item, double now)
    {
        if (!Counts(item))
            return -1;
        var left = ItemSlotRules.UseTimeLeft(item, now);
        if (left == 0)
            item!.CosState = Expired;
        return left;
    }

    /// <summary>How long a pet still serves: days, hours and minutes.</summary>
    public static string Text(long ms, Func<string, string?>? text)
    {
        var left = TimeSpan.FromMilliseconds(Math.Max(0, ms));
        return $"{D(left.Days)}{Day(text)} {D(left.Hours)}{T(text, "PARAM_HOUR", "Hour")} {D(left.Minutes)}{T(text, "PARAM_MINUTE", "Minute")}";
    }

    /// <summary>The same of the pet that a scroll has called; null when it serves for good.</summary>
    /// <param name="now">Seconds.</param>
    public static string? LeftText(ZyrItem? scroll, double now, Func<string, string?>? text) =>
        Counts(scroll) ? Text(ItemSlotRules.UseTimeLeft(scroll, now), text) : scroll is { CosState: Expired } && IsRented(scroll) ? Text(0, text) : null;

    /// <summary>What a scroll tells of its time once its pet has been out.</summary>
    /// <param name="pet">The pet's kind.</param>
    public static (string? Title, string? Text) TooltipLines(ZyrItem? scroll, RefObject? pet, Func<string, string?>? text)
    {
        if (scroll?.Ref?.Item is not { } info || pet == null || !AbilityPetSight.IsAbilityPet(pet.Type) || info.Params[0] == Never)
            return default;
        return scroll.CosState switch
        {
            Runs or RunsToo => (Heading(text), Text(scroll.UseTimeLeftMs, text)),
            Expired => (null, T(text, ExpiredKey, "The pet's rental period has expired.")),
            NotSummoned => (null, BeforeSummon(text)),
            _ => default,
        };
    }

    /// <summary>The jobs in a scroll. A later one takes the place of the skill, or of its like.</summary>
    public static List<CosJobEntry> Jobs(ZyrItem? scroll)
    {
        var entries = new List<CosJobEntry>();
        foreach (var job in scroll?.CosJobs ?? [])
        {
            var (extra, flag) = job.Category == InventoryJob ? (job.Extra, job.ExtraFlag) : default;
            var entry = new CosJobEntry(job.Category, job.JobId, job.KeepSeconds * 1000L, extra, flag);
            var at = entries.FindIndex(known => known.JobId == entry.JobId || known.Category == SkillJob);
            if (at < 0)
                entries.Add(entry);
            else
                entries[at] = entry;
        }
        return entries;
    }

    public static List<TooltipLine> JobLines(ZyrItem? scroll, Func<string, string?>? text)
    {
        var lines = new List<TooltipLine>();
        if (scroll is not { CosState: Runs or RunsToo })
            return lines;
        foreach (var job in Jobs(scroll))
        {
            var name = job switch
            {
                { Category: InventoryJob, Flag: 1 } => T(text, InventoryKey, "Inventory"),
                { Category: SkillJob } => T(text, SkillKey, "Skill"),
                _ => null,
            };
            if (name == null)
                continue;
            lines.Add(new(name, Gold, true));
            lines.Add(new(JobTime(job.KeepMs, text) ?? name, White));
        }
        return lines;
    }

    public static string? JobTime(long ms, Func<string, string?>? text) => CosTimedJobs.RowTime(ms / 1000, text);

    /// <summary>What a scroll tells of its time whose pet has never been out.</summary>
    /// <param name="sortLine">What it tells else; empty for nothing.</param>
    public static List<TooltipLine> UnsummonedLines(ZyrItem? scroll, string? sortLine, Func<string, string?>? text)
    {
        var lines = new List<TooltipLine>();
        if (!IsRented(scroll))
            return lines;
        if (scroll!.CosState == NotSummoned)
        {
            lines.Add(new(BeforeSummon(text), White, true));
            lines.Add(new(Heading(text), Gold, true));
            sortLine = D((uint)scroll.Ref!.Item!.Params[0] / DayMinutes) + Day(text);
        }
        if (!string.IsNullOrEmpty(sortLine))
            lines.Add(new(sortLine, White));
        return lines;
    }

    /// <summary>A text of the game, or the English one.</summary>
    public static string T(Func<string, string?>? text, string key, string fallback) => text?.Invoke(key) is { Length: > 0 } found ? found : fallback;
    public static string D(long value) => value.ToString(CultureInfo.InvariantCulture);

    // Its first parameter is for how many minutes.
    static bool IsRented(ZyrItem? item) => item?.Ref is { Item: { } info } row && ItemTargetRules.IsCosScroll(row.Type) && info.Params[0] != Never;

    static string Heading(Func<string, string?>? text) => T(text, HeadingKey, "Rental period");
    static string BeforeSummon(Func<string, string?>? text) => T(text, BeforeSummonKey, "Rental period is applied when first summoned.");
    static string Day(Func<string, string?>? text) => T(text, "PARAM_DAY", "Day");
}
