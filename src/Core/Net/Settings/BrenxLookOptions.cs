using System.Text.RegularExpressions;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Older looks that a server may ask for. They belong to the running world; all are off without it.</summary>
public static partial class BrenxLookOptions
{
    // HUD units.
    const int GameBuffBoardX = 218, IzyrBuffBoardX = 240;
    const int LevelChars = 31, LineChars = 253, OldLineChars = 128;

    // Of the alchemy window, in desktop pixels.
    const int OldAlchemyCloseDown = 5;

    /// <summary>Colours of the lines that only the older tooltip has.</summary>
    public const uint OldRareColor = 0xFFFFD953, OldClassColor = 0xFF6CE675;

    /// <summary>Characters show in the window of those who wear a job suit.</summary>
    public static bool OldCharacterTarget { get; private set; }
    public static bool OldMonsterTarget { get; private set; }

    /// <summary>The buff board stands further away from the player's panel.</summary>
    public static bool IzyrBuffSpace { get; private set; }

    /// <summary>Shows how much of its health a monster has left.</summary>
    public static bool MonsterHpPercent { get; private set; }

    /// <summary>Free fights with capes can't be begun from the places of the weapon sets.</summary>
    public static bool OldPvpCape { get; private set; }

    /// <summary>Holds for the whole run, as the window's files do.</summary>
    public static bool OldAlchemyWindow => BrenxOldUiFiles.IsOn(OldUiSwitch.Alchemy);

    /// <summary>Tooltips of items end with their seal and set, and say nothing of advanced elixirs.</summary>
    public static bool OldItemTooltip { get; private set; }

    /// <summary>Tooltips of items don't say how good each of their values is.</summary>
    public static bool NoStatsPercent { get; private set; }

    public static int BuffBoardX => IzyrBuffSpace ? IzyrBuffBoardX : GameBuffBoardX;

    /// <summary>Takes over what the server's settings say; what they leave out stays.</summary>
    public static void Apply(ClientSettings? settings)
    {
        OldCharacterTarget = Row("CLIENT_ENABLE_OLD_CHARACTER_TARGET", OldCharacterTarget);
        OldMonsterTarget = Row("CLIENT_ENABLE_OLD_MONSTER_TARGET", OldMonsterTarget);
        IzyrBuffSpace = Row("CLIENT_ENABLE_IZYR_BUFF_SPACE", IzyrBuffSpace);
        MonsterHpPercent = Row("USER_INTERFACE_SHOW_UNIQUE_HP_PERCENTAGE", MonsterHpPercent);
        OldPvpCape = Row("CLIENT_ENABLE_OLD_PVP_CAPE", OldPvpCape);
        OldItemTooltip = Row("CLIENT_OLD_ITEM_TOOLTIP", OldItemTooltip);
        NoStatsPercent = Row("CLIENT_DISABLE_STATS_PERCENTAGE", NoStatsPercent);

        bool Row(string key, bool missing) => BrenxWorldSwitches.Row(settings, key, out var on) ? on : missing;
    }

    public static void Reset() => OldCharacterTarget = OldMonsterTarget = IzyrBuffSpace = MonsterHpPercent = OldPvpCape =
        OldItemTooltip = NoStatsPercent = false;

    /// <summary>Whether the action for fights with capes keeps its icon when its window opens or closes.</summary>
    public static bool PvpLookKept(byte look) => OldPvpCape && look is (FreePvpStep.Closed or FreePvpStep.Open);
    public static bool FreePvpActionDropped => OldPvpCape;
    public static bool ActionSlotHidden(uint actionId) => OldPvpCape && actionId == ActionProtocol.FreePvp;

    public static string AlchemySlotPicture => OldAlchemyWindow ? @"icon\alchemy_slot_nothing.ddj" : @"interface\skill\skl_mastery_nothing.ddj";
    public static string AlchemyCloseButton => OldAlchemyWindow ? @"interface\alchemy\alcm_windowclose.ddj" : @"interface\ifcommon\com_windowclose.ddj";

    /// <summary>How much lower the close button stands.</summary>
    public static int AlchemyCloseDown => OldAlchemyWindow ? OldAlchemyCloseDown : 0;

    /// <summary>Key of the line about an item's seal in the older tooltip; null for none.</summary>
    /// <param name="itemClass">Three of them make a degree.</param>
    public static string? OldRareKey(byte rarity, int itemClass)
    {
        const int classWithOwnSeal = 31;
        if (rarity is not (2 or 6) || itemClass < 1)
            return null;
        return ((itemClass - 1) % 3) switch
        {
            0 => itemClass == classWithOwnSeal ? "PARAM_RARE_FIRST2" : "PARAM_RARE_FIRST",
            1 => "PARAM_RARE_SECOND",
            _ => "PARAM_RARE_THIRD",
        };
    }

    /// <summary>Whether the older tooltip names the set of such an item.</summary>
    public static bool OldClassLine(byte rarity) => rarity > 2;

    public static string OldLine(string? text) => Cut(text ?? "", OldLineChars);

    /// <summary>A line without parts such as " (+15%)".</summary>
    public static string StripPercent(string? line) => line == null ? "" : PercentPart().Replace(line, "");

    /// <param name="jobState">4 for no job.</param>
    public static bool JobWindowFor(byte jobState, bool oldCharacterTarget) => oldCharacterTarget || JobSuitRules.InJob(jobState);
    public static bool JobWindowFillsJob(byte jobState) => jobState is >= 1 and <= 3;

    public static OldMonsterFrame OldMonsterFrameFor(byte rarity) => rarity != 0 ? OldMonsterFrame.Special : OldMonsterFrame.Normal;

    /// <param name="mark">1 for a party monster.</param>
    public static bool OldMonsterLayoutApplies(byte rarity, byte mark) =>
        rarity is 1 or MonsterRarity.Unique or MonsterRarity.Giant or MonsterRarity.Titan or MonsterRarity.Elite or MonsterRarity.Unique2
        || rarity == 0 && mark != 1;

    public static bool OldMonsterNameApplies(byte rarity) => rarity == 0;

    /// <summary>A name with the level behind it; null when the format isn't one for a number.</summary>
    public static string? OldMonsterName(string? name, string? levelFormat, int level)
    {
        if (!IsLevelFormat(levelFormat))
            return null;
        return Cut($"{name} {Cut(GameTextFormat.Fill(levelFormat!.Replace("% ", "%"), [level]), LevelChars)}", LineChars);
    }

    /// <summary>Whether a text has exactly one place for a number and none for anything else.</summary>
    public static bool IsLevelFormat(string? format)
    {
        var places = 0;
        for (var i = 0; i < format?.Length; i++)
        {
            if (format[i] != '%')
                continue;
            i++;
            if (i < format.Length && format[i] == '%')
                continue;
            while (i < format.Length && (format[i] is '-' or '+' or ' ' || char.IsAsciiDigit(format[i])))
                i++;
            if (i >= format.Length || format[i] is not ('d' or 'i' or 'u'))
                return false;
            places++;
        }
        return places == 1;
    }

    static string Cut(string text, int most) => text.Length > most ? text[..most] : text;

    [GeneratedRegex(@" \(\+-?[0-9]+%\)")]
    private static partial Regex PercentPart();
}

/// <summary>The older frame of a monster in the target window: sizes in layout units, and its part of the picture from the top.</summary>
public readonly record struct OldMonsterFrame(int BarWidth, int Height, bool RarityShown, bool LevelShown, float U0, float V0, float U1, float V1)
{
    public const int BarHeight = 4, Width = 236;

    public static readonly OldMonsterFrame
        Special = new(208, 78, true, false, 0.723632f, 0.730468f, 0.954101f, 0.882812f),
        Normal = new(198, 51, false, false, 0.723632f, 0.626953f, 0.953125f, 0.724609f);
}
