using System.Numerics;
using static ZyrMobile.Net.ClientIdentification;

namespace ZyrMobile.Net;

/// <summary>What the bits of bad states mean, and how they are named. Lookups take one bit; others are unknown.</summary>
public static class AbnormalStates
{
    public const int Count = 32;

    /// <summary>States that come with a power, and those that come with a level.</summary>
    public const uint PowerMask = 0x3F, LevelMask = 0x17FEFC0;
    public const uint Fear = 0x200, TimeBomb = 0x1000000;

    const string Restriction = "PARAM_RESTRICTION", Weakly = "PARAM_WEAKLY", Cursing = "PARAM_CURSING", Etc = "PARAM_ETC";
    const string Message = "UIIT_MSG_STATE_SKILL_CURSING_";
    const int Minute = 60_000, Second = 1000;

    // By bit.
    static readonly (string Code, string Icon, string Series)[] All =
    [
        ("FZ", "s_freeze_icon", Restriction),
        ("FB", "s_frostbite_icon", Restriction),
        ("ES", "s_electricshock_icon", Weakly),
        ("BU", "s_burn_icon", Weakly),
        ("PS", "s_poisoning_icon", Weakly),
        ("ZB", "s_zombi_icon", Cursing),
        ("SLEEP", "s_sleep_icon", Restriction),
        ("ROOT", "s_root_icon", Restriction),
        ("SLOW", "s_blunting_icon", Restriction),
        ("FEAR", "s_fear_icon", Cursing),
        ("MYOPIA", "s_myopia_icon", Cursing),
        ("BLOOD", "s_bleeding_icon", Weakly),
        default,
        ("DN", "s_dark_icon", Weakly),
        ("STUN", "s_stun_icon", Etc),
        ("DISEASE", "s_disease_icon", Cursing),
        ("CHAOS", "s_confusion_icon", Cursing),
        ("CURSE_PD", "s_decay_icon", Weakly),
        ("CURSE_MD", "s_weakness_icon", Weakly),
        ("CURSE_STR", "s_powerless_icon", Weakly),
        ("CURSE_INT", "s_dissociation_icon", Weakly),
        ("CURSE_HP", "s_panic_icon", Cursing),
        ("CURSIE_MP", "s_combustion_icon", Cursing), // spelt so in the text files
        default,
        ("TIME_BOMB", "s_incubation_icon", Cursing),
    ];

    /// <summary>-1 unless it is one bit.</summary>
    public static int IndexOf(uint bit) => BitOperations.IsPow2(bit) ? BitOperations.Log2(bit) : -1;

    public static bool IsKnown(uint bit) => Code(bit) != null;

    public static string? Code(uint bit) => IndexOf(bit) is >= 0 and var index && index < All.Length ? All[index].Code : null;

    /// <summary>Path of the picture in the game files.</summary>
    public static string? Icon(uint bit) => IsKnown(bit) ? $@"icon\stateodd\{All[IndexOf(bit)].Icon}.ddj" : null;

    public static string? SeriesKey(uint bit) => IsKnown(bit) ? All[IndexOf(bit)].Series : null;
    public static string? NameKey(uint bit) => Key("PARAM_", bit);
    public static string? DescriptionKey(uint bit) => Key("DE_" + Message, bit);
    public static string? OnMessageKey(uint bit) => Key(Message, bit);
    public static string? OffMessageKey(uint bit) => Key(Message + "RELEASE_", bit);

    public static long Remaining(uint durationMs, double elapsedMs) => (long)Math.Max(0, durationMs - elapsedMs);

    /// <summary>Replaces the lines by those of a state's tip.</summary>
    public static void TooltipLines(in AbnormalState state, bool endless, long remainingMs, Func<string, string?>? texts, List<string> lines)
    {
        lines.Clear();
        if (Code(state.Bit) is not { } code)
            return;
        var name = Resolve(texts, NameKey(state.Bit)!, code);
        lines.Add(state.Level > 0 ? $"{name} {state.Level} {Resolve(texts, "UIIT_STT_GRADE", "Level")}" : name);
        lines.Add($"{Resolve(texts, SeriesKey(state.Bit)!, "")} {Resolve(texts, "UIIT_STT_MACROPOTION_ABNORMAL", "Abnormal status")}");
        lines.Add("");
        lines.Add(Resolve(texts, DescriptionKey(state.Bit)!, ""));
        if (state.Power > 0)
        {
            lines.Add("");
            lines.Add($"{Resolve(texts, "PARAM_POWER", "Effect")} {state.Power}");
        }
        if (!endless)
            lines.Add(RemainingText(state.DurationMs, remainingMs, texts));
    }

    /// <summary>States that last a minute or more always tell their minutes.</summary>
    public static string RemainingText(uint durationMs, long remainingMs, Func<string, string?>? texts)
    {
        var left = Math.Max(0, remainingMs);
        var label = Resolve(texts, "UIIT_STT_REMAIN_TIME", "Remaining time");
        var second = Resolve(texts, "PARAM_SECOND", "Second");
        return durationMs < Minute
            ? $"{label} {left / Second}{second}"
            : $"{label} {left / Minute}{Resolve(texts, "PARAM_MINUTE", "Minute")} {left % Minute / Second}{second}";
    }

    static string? Key(string start, uint bit) => Code(bit) is { } code ? start + code : null;
}

/// <summary>A bad state that the player is in, such as frost or poison.</summary>
/// <param name="Bit">The one bit that stands for it.</param>
/// <param name="DurationMs">0 when it isn't known.</param>
public readonly record struct AbnormalState(uint Bit, uint DurationMs, uint ElapsedMs, ushort Power, byte Level);
