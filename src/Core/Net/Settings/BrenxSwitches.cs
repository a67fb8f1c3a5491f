/*
 * Looks up a row by its key on each call and keeps no result, so the answer follows whatever
 * settings the caller hands in. Switches go through Flag and numbers through Int, while
 * PartyDefaults parses its own text. Null settings are accepted throughout and give the same
 * answer as a missing row. A number outside its range is replaced by the default, not moved to the
 * nearest bound. Current is only held here; the readers don't consult it, so callers must pass it
 * themselves.
 */
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Typed readers of the feature pack's settings, each with its default and bounds.</summary>
public static class BrenxSwitches
{
    public const string InventorySort = "USER_INTERFACE_ENABLE_INVENTORY_EXTENSION_AUTO_SORT";
    public const string InventoryOrder = "USER_INTERFACE_ENABLE_INVENTORY_EXTENSION_AUTO_ORDER";
    public const string StorageSort = "USER_INTERFACE_ENABLE_STORAGE_EXTENSION_AUTO_SORT";
    public const string StorageOrder = "USER_INTERFACE_ENABLE_STORAGE_EXTENSION_AUTO_ORDER";
    public const string GuildStorageSort = "USER_INTERFACE_ENABLE_GUILD_STORAGE_EXTENSION_AUTO_SORT";
    public const string GuildStorageOrder = "USER_INTERFACE_ENABLE_GUILD_STORAGE_EXTENSION_AUTO_ORDER";
    public const string PetSort = "USER_INTERFACE_ENABLE_PETINVENTORY_EXTENSION_AUTO_SORT";
    public const string PetOrder = "USER_INTERFACE_ENABLE_PETINVENTORY_EXTENSION_AUTO_ORDER";
    public const string PetMove = "USER_INTERFACE_ENABLE_PETINVENTORY_EXTENSION_AUTO_MOVE";

    /// <summary>A switch and the gold limit it sets.</summary>
    public const string ExchangeGoldRow = "EXCHANGE_MAX_GOLD_LIMIT_4B", StallGoldRow = "STALL_MAX_GOLD_LIMIT_500B";
    /// <summary>
    /// Both limits are beyond the range of int, and the second beyond uint too, so sums and
    /// comparisons with them must stay in long.
    /// </summary>
    public const long ExchangeGoldBrenx = 4_000_000_000, StallGoldBrenx = 500_000_000_000;

    public const string MacroJobErrorKey = "UIIT_STT_ZYR_MACRO_JOB_ERROR";
    public const string MacroJobErrorText = "The macro cannot be used in job mode.";
    public const string MacroMinLevelKey = "UIIT_STT_ZYR_MACRO_MINLEVEL_ERROR";
    public const string MacroMinLevelText = "Your level is too low to use the auto hunt.";
    public const string ItemConfigFile = RefObjectTable.TextDataDir + @"tavix\refitemconfig.txt";
    public const string NoAdvancedKey = "UIIT_STT_SOCKET_TIP_UPPER_NOADVANCED";
    public const string NoAdvancedText = "Unable to use Advanced elixir.";

    /// <summary>
    /// RaceRestriction compares these with the number in the row and returns it unchanged, so they
    /// must keep the values that servers send.
    /// </summary>
    public const int RaceChoice = 0, RaceChinaOnly = 1, RaceEuropeOnly = 2;

    /// <summary>
    /// The 7 covers the lowest three bits and serves both as the mask for a valid row and as the
    /// answer for a bad one.
    /// </summary>
    const int AllPartyModes = 7, MaxPartyDigits = 3;
    const int DefaultSocketDegree = 11, DefaultPillCooldownMs = 20_000, MaxPillCooldownMs = 3_600_000;

    /// <summary>The settings of the world now running, for windows that are built without access to it.</summary>
    public static ClientSettings? Current { get; set; }

    /// <summary>
    /// The fallback counts only when the row is absent; a row that is present goes to IsTrue,
    /// whatever it holds. Only the ends are trimmed here, whereas BrenxWorldSwitches.IsOn also
    /// drops blanks and tabs inside the value.
    /// </summary>
    public static bool Flag(ClientSettings? settings, string? key, bool missing) =>
        settings?.GetString(key, null) is { } value ? ClientSettings.IsTrue(value.AsSpan().Trim(" \t\r\n")) : missing;

    /// <summary>
    /// Stricter than a test for nonzero: a 2 gives false.
    /// </summary>
    public static bool IsOne(ClientSettings? settings, string? key) => Int(settings, key, 0) == 1;

    public static bool ExtensionButton(ClientSettings? settings, string? key) => Flag(settings, key, false);

    public static bool ItemPointsShown(ClientSettings? settings) =>
        Flag(settings, "USER_INTERFACE_ENABLE_INVENTORY_EXTENSION_ITEM_POINTS", true);

    /// <summary>Lowest degree of an item that may take sockets.</summary>
    public static int SocketMinimumDegree(ClientSettings? settings) =>
        Int(settings, "SOCKETS_MINIMUM_REQUIRED_DEGREE", DefaultSocketDegree) is >= 0 and <= sbyte.MaxValue and var degree
            ? degree
            : DefaultSocketDegree;

    /// <summary>The mode flags of a new party.</summary>
    public static int PartyDefaults(ClientSettings? settings)
    {
        var text = settings?.GetString("PARTY_DEFAULT_SETTINGS", null);
        // The digit check keeps out signs and blanks that TryParse would accept. So "12" gives 12
        // & 7 = 4 and "0" gives no flags, but "256" overflows a byte and gives 7.
        return text is { Length: > 0 and <= MaxPartyDigits } && text.All(char.IsAsciiDigit) && byte.TryParse(text, out var flags)
            ? flags & AllPartyModes
            : AllPartyModes;
    }

    public static bool MacroJobModeOff(ClientSettings? settings) => Flag(settings, "LIVE_VARIABLE_ZYRMACRO_DISABLE_JOBMODE", false);

    public static bool InJobSuit(int jobState) => jobState is >= 1 and <= 3;

    public static bool MacroRefusedInJob(ClientSettings? settings, int jobState) => MacroJobModeOff(settings) && InJobSuit(jobState);

    /// <summary>
    /// Zero or a negative number sets no limit. With a minimum of 20, level 19 is refused and level
    /// 20 passes.
    /// </summary>
    public static bool AutoHuntRefusedByLevel(ClientSettings? settings, int level) =>
        Int(settings, "ZYRMACRO_AUTOHUNT_MIN_LEVEL", 0) is > 0 and var least && level < least;

    public static bool AutoPotionExtension(ClientSettings? settings) => Flag(settings, "USER_INTERFACE_AUTO_POTION_ENABLE_EXTENSION", true);

    public static bool AcademyEstablishmentDisabled(ClientSettings? settings) => Flag(settings, "ACADEMY_DISABLE_ESTABLISHMENT", false);

    /// <summary>
    /// Zero is valid and means no wait; -1 or anything above an hour gives 20 seconds.
    /// </summary>
    public static int PurificationPillCooldownMs(ClientSettings? settings) =>
        Int(settings, "CLIENT_PURIFICATION_PILL_COOLDOWN", DefaultPillCooldownMs) is >= 0 and <= MaxPillCooldownMs and var ms
            ? ms
            : DefaultPillCooldownMs;

    /// <summary>
    /// The row can only lower the count: zero, negative and larger numbers all end at
    /// MostPerAccount.
    /// </summary>
    public static int MaxCharacters(ClientSettings? settings) =>
        Int(settings, "MAX_CHARACTER_COUNT_PER_ACCOUNT", 0) is >= 1 and < CharacterListResult.MostPerAccount and var count
            ? count
            : CharacterListResult.MostPerAccount;

    public static int RaceRestriction(ClientSettings? settings) =>
        Int(settings, "RACE_RESTRICTION", RaceChoice) is (RaceChinaOnly or RaceEuropeOnly) and var race ? race : RaceChoice;

    public static bool AutoSelectDisabled(ClientSettings? settings) => Flag(settings, "CLIENT_DISABLE_AUTO_SELECT_FEATURE", false);

    public static bool SkillButtonOpensCollection(ClientSettings? settings) =>
        Flag(settings, "CLIENT_UNDERBAR_PATCH_SKILLS_TO_COLLECTION", false);

    /// <summary>
    /// The second fallback is for null settings, where GetInt isn't called at all.
    /// </summary>
    static int Int(ClientSettings? settings, string? key, int fallback) => settings?.GetInt(key, fallback) ?? fallback;
}
