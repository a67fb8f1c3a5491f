/*
 * Builds the tooltip of a fortress structure from a FortressStructureTipInput, as lines whose
 * number depends on who is looking. StructureTooltip adds lines from top to bottom and returns
 * early once the viewer may see no more: outsiders get the name, the owner's side gets condition,
 * rank, durability and defence, and only the owning guild gets the next level's demands. The local
 * helpers write to the same list, so the order of calls is the order on screen.
 */
using System.Globalization;
using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>What is told of a structure on the map of its fortress.</summary>
public sealed record FortressStructureTipInput
{
    /// <summary>Text keys of its name and of what is special about it.</summary>
    public string NameKey { get; init; } = "";
    public string FeatureKey { get; init; } = "";
    public string FeatureParams { get; init; } = "";

    public uint MaxHp { get; init; }
    public uint Hp { get; init; }
    public uint Defense { get; init; }
    public byte Level { get; init; }
    public bool Headquarters { get; init; }

    /// <summary>Whose headquarters it is.</summary>
    public string HeadquartersGuild { get; init; } = "";

    // Of the next level.
    public bool HasNext { get; init; }
    /// <summary>
    /// Shown only to the owning guild and only when HasNext is set.
    /// </summary>
    public int NextReqLevel { get; init; }
    public uint UpgradeGold { get; init; }
    public uint UpgradeGp { get; init; }

    /// <summary>Until it is reached.</summary>
    public uint Minutes { get; init; }
}

/// <summary>Explains the structures on the map of a fortress.</summary>
public static class FortressMapRules
{
    public const string DiamondDdj = @"interface\ifcommon\com_diamond.ddj";

    const int MinutesOfHour = 60;

    /// <param name="ownerSide">The player's guild or union holds the fortress: others learn only the name.</param>
    /// <param name="isOwner">His guild itself, which decides about upgrades.</param>
    public static List<TooltipLine> StructureTooltip(FortressStructureTipInput tip, bool ownerSide, bool isOwner, string myGuild, Func<string, string?> text)
    {
        var lines = new List<TooltipLine>();
        var name = Say(tip.NameKey);
        if (!ownerSide)
        {
            Add(name);
            // HeadquartersGuild is empty by default, so without the length check a player with no
            // guild would match a headquarters that names none.
            if (!tip.Headquarters || myGuild.Length == 0 || myGuild != tip.HeadquartersGuild)
                return lines;
            Add("");
            Pair("UIIT_STT_FORT_HEADQUARTERS_GUILD", tip.HeadquartersGuild);
            Pair("UIIT_STT_FORT_BATTLEAIDE_DEFENSE", D(tip.Defense));
            Pair("PARAM_DUR", $"{D(tip.Hp)}/{D(tip.MaxHp)}");
            return lines;
        }
        // A structure with no next level has the text for the highest level joined to its name.
        Add(tip.HasNext ? name : name + Say(FortressStructureRules.MaxKey));
        if (tip.Headquarters)
            return lines;
        Add("");
        Pair("UIIT_MSG_GUILD_CONDITION", FortressStructureRules.StatusKey(tip.Hp, tip.MaxHp, tip.Level, tip.Defense) is { } status ? Say(status) : "");
        Pair("UIIT_STT_FORT_BATTLEAIDE_UPGRADE", FortressText.Format(Say(FortressStructureRules.RankKey), tip.Level));
        Pair("PARAM_DUR", $"{D(tip.Hp)}/{D(tip.MaxHp)}");
        Pair("UIIT_STT_FORT_BATTLEAIDE_DEFENSE", D(tip.Defense));
        Add("");
        // The feature block needs both its key and its parameters; with one missing, its heading
        // is left out too.
        if (tip.FeatureKey.Length > 0 && tip.FeatureParams.Length > 0)
        {
            Add(Say("UIIT_STT_FORT_BATTLEAIDE_FEATURE"));
            Add(Say(tip.FeatureKey));
            Add("");
            Add(tip.FeatureParams);
        }
        if (!isOwner || !tip.HasNext)
            return lines;
        lines.Add(new(Say("PARAM_CONDITION_OF_NEXT_LEVEL"), FortressMapTooltip.White, false, DiamondDdj));
        Add($"{Say("PARAM_REQ_LV")} {tip.NextReqLevel.ToString(CultureInfo.InvariantCulture)}");
        // A cost of 0 gets no line.
        if (tip.UpgradeGold != 0)
            Add($"{Say("UIIT_STT_FORT_BATTLEAIDE_UPGRADE_GOLD")} {D(tip.UpgradeGold)} {Say("UIIT_STT_GOLD")}");
        if (tip.UpgradeGp != 0)
            Add($"{Say("UIIT_STT_FORT_BATTLEAIDE_UPGRADE_GP")} {D(tip.UpgradeGp)} {Say("UIIT_STT_GUILD_POINT_GP")}");
        if (tip.Minutes != 0)
        {
            Add("");
            // Whole hours and the rest: 135 minutes give 2 and 15.
            Add(FortressText.Format(Say("UIIT_STT_FORT_BATTLEAIDE_UPGRADE_TIME"), tip.Minutes / MinutesOfHour, tip.Minutes % MinutesOfHour));
        }
        return lines;

        void Add(string line) => lines.Add(new(line, FortressMapTooltip.White));
        void Pair(string key, string value) => Add($"{Say(key)} : {value}");
        // A key without a text shows as itself, and an empty key gives an empty line.
        string Say(string key) => key.Length == 0 ? "" : text(key) ?? key;
        static string D(uint value) => value.ToString(CultureInfo.InvariantCulture);
    }
}
