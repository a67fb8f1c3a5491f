/*
 * Builds the wording for what a stone changed: one table for the stats of an item, one for its
 * magic options. The half of the class with Messages walks WhiteStats in table order and asks each
 * row whether its stat changed and how to write old and new. Options are looked up by name
 * instead, and a name without a row produces no line. Rows hold patterns, not finished text: Fill
 * later replaces the braced keys and "#", while Format fills the "%d" places.
 */
using System.Globalization;
using ZyrMobile.Data;
using static ZyrMobile.Data.ItemStat;

namespace ZyrMobile.Net;

// How each stat and option is written. Texts in braces are keys of the game's texts, "#" is the value.
public static partial class StoneOutcomeText
{
    /// <summary>
    /// Shared by two rows each, one for weapons and one for what protects, so both read alike to
    /// the player.
    /// </summary>
    const string Physical = "{PARAM_PHYSICAL_SPECIALIZE}", Magical = "{PARAM_MAGICAL_SPECIALIZE}";

    // From which to which value; players know some lines with fewer blanks.
    const string Numbers = "%d -> %d", Percents = "%d %% -> %d %%", NarrowPercents = "%d %%-> %d %%", TightPercents = "%d%% -> %d%%";

    /// <summary>
    /// The order here is the order of the assimilation lines. Each Stone must stay unique, since
    /// the stone's own row is found again by that name and the first match wins.
    /// </summary>
    static readonly WhiteStat[] WhiteStats =
    [
        new(DurabilityStone, "{PARAM_DUR}", Durability),
        new("NATTR_PA", "{PARAM_PA}", PhyAttackMin, PhyAttackMax),
        new("NATTR_PASTR", Physical, PhyReinforceMin, PhyReinforceMax, Form.Percent, Weapon: true),
        new("NATTR_MA", "{PARAM_MA}", MagAttackMin, MagAttackMax),
        new("NATTR_MAINT", Magical, MagReinforceMin, MagReinforceMax, Form.Percent, Weapon: true),
        new("NATTR_CRITICAL", "{PARAM_CRITICAL}", Critical),
        new("NATTR_HR", "{PARAM_HR}", AttackRate),
        new("NATTR_PD", "{PARAM_PD}", PhyDefense, Form: Form.Decimal),
        new("NATTR_PDSTR", Physical, PhyReinforceMin, Form: Form.Decimal, Weapon: false),
        new("NATTR_MD", "{PARAM_MD}", MagDefense, Form: Form.Decimal),
        new("NATTR_MDINT", Magical, MagReinforceMin, Form: Form.Decimal, Weapon: false),
        new("NATTR_ER", "{PARAM_ER}", Parry),
        new("NATTR_BR", "{PARAM_BLOCKING}", Block),
        new("NATTR_PAR", "{PARAM_PR}", PhyAbsorb, Form: Form.Decimal),
        new("NATTR_MAR", "{PARAM_MR}", MagAbsorb, Form: Form.Decimal),
    ];

    /// <summary>
    /// Old options are looked up with a trailing "_SET" cut off, new ones by the stone's full name,
    /// so MATTR_LUCK_SET is reached through the stone alone. Assimilates matters just for old
    /// options: false words the change as a plain change.
    /// </summary>
    static readonly Dictionary<string, OptionText> Options = new()
    {
        ["MATTR_STR"] = Raised("PARAM_STR"),
        ["MATTR_INT"] = Raised("PARAM_INT"),
        ["MATTR_HP"] = Raised("PARAM_HP"),
        ["MATTR_MP"] = Raised("PARAM_MP"),
        [DurabilityOption] = new("{PARAM_DUR} {PARAM_INCREASE}", "{PARAM_DUR} #% {PARAM_INCREASE}", Percents),
        ["MATTR_HR"] = new("{PARAM_HR} {PARAM_INCREASE}", "{PARAM_HR} #% {PARAM_INCREASE}", Percents),
        ["MATTR_ER"] = new("{PARAM_ER} {PARAM_INCREASE}", "{PARAM_ER} #% {PARAM_INCREASE}", Percents) { OwnChange = TightPercents },
        ["MATTR_CRITICAL"] = new("{PARAM_CRITICAL} {PARAM_INCREASE}", "{PARAM_CRITICAL} # {PARAM_INCREASE}"),
        ["MATTR_BLOCKRATE"] = new("{PARAM_BLOCKING} {PARAM_INCREASE}", "{PARAM_BLOCKING} # {PARAM_INCREASE}"),
        ["MATTR_EVADE_BLOCK"] = new("{PARAM_IGNORE_BLOCKING}", "{PARAM_IGNORE_BLOCKING} #"),
        ["MATTR_EVADE_CRITICAL"] = new("{PARAM_EVADE_CRITICAL}", "{PARAM_EVADE_CRITICAL} #"),
        ["MATTR_REGENHPMP"] = new("{PARAM_HEAL_HP}/{PARAM_HEAL_MP} {PARAM_INCREASE}", "{PARAM_HEAL_HP}/{PARAM_HEAL_MP} # % {PARAM_INCREASE}", Percents),
        ["MATTR_RESIST_FROSTBITE"] = Less("{PARAM_FZ},{PARAM_FB}") with { OwnChange = NarrowPercents },
        ["MATTR_RESIST_ESHOCK"] = Less("{PARAM_ES}"),
        ["MATTR_RESIST_BURN"] = Less("{PARAM_BU}"),
        ["MATTR_RESIST_POISON"] = Less("{PARAM_PS}"),
        ["MATTR_RESIST_ZOMBIE"] = Less("{PARAM_ZB}"),
        ["MATTR_RESIST_STUN"] = Rarer("{PARAM_STUN}") with { Change = NarrowPercents, OwnChange = Percents },
        ["MATTR_RESIST_CSMP"] = Rarer("{PARAM_CURSIE_MP}"),
        ["MATTR_RESIST_DISEASE"] = Rarer("{PARAM_DISEASE}"),
        ["MATTR_RESIST_SLEEP"] = Rarer("{PARAM_SLEEP}"),
        ["MATTR_RESIST_FEAR"] = Rarer("{PARAM_FEAR}"),
        ["MATTR_ATHANASIA"] = new("{PARAM_ATHANASIA}"),
        ["MATTR_SOLID"] = new("{PARAM_SOLID}"),
        ["MATTR_LUCK"] = new("{PARAM_LUCK}") { Assimilates = false },
        ["MATTR_LUCK_SET"] = new("{PARAM_LUCK}") { Assimilates = false },
        ["MATTR_ASTRAL"] = new("{PARAM_ASTRAL}") { Assimilates = false },
        ["MATTR_NASRUN_HPNA"] = new("{PARAM_NASRUN_HPNA}", Change: Percents),
        ["MATTR_NASRUN_MPNA"] = new("{PARAM_NASRUN_MPNA}", Change: Percents),
        ["MATTR_NASRUN_UMDU"] = new("{PARAM_NASRUN_UMDU}", "#% {PARAM_NASRUN_UMDU}", Percents),
        [Prevention] = new("{" + PreventionStat + "}"),
    };

    /// <summary>
    /// Decides both how a number is written and how finely two are compared, so a new form needs a
    /// look at Number and Compared.
    /// </summary>
    enum Form { Whole, Decimal, Percent }

    /// <summary>
    /// Takes a bare key and adds the braces: PARAM_STR becomes "{PARAM_STR}" and "{PARAM_STR} #
    /// {PARAM_INCREASE}".
    /// </summary>
    static OptionText Raised(string key) => new($"{{{key}}}", $"{{{key}}} # {{PARAM_INCREASE}}");
    /// <summary>
    /// Unlike Raised, the state comes with its braces, so that it can join several keys, as
    /// "{PARAM_FZ},{PARAM_FB}" does.
    /// </summary>
    static OptionText Less(string state) => new(state + "{PARAM_HOUR} {PARAM_DECREASE}", state + "{PARAM_HOUR} #% {PARAM_DECREASE}", Percents);
    static OptionText Rarer(string state) => new(state + " {UIIT_STT_PROBABILITY} {PARAM_DECREASE}", state + " {UIIT_STT_PROBABILITY} # % {PARAM_DECREASE}", Percents);

    /// <summary>
    /// Takes numbers as well as texts that are already written; the invariant culture keeps the
    /// device's language out of the numbers.
    /// </summary>
    static string FromTo(object from, object to) => string.Create(CultureInfo.InvariantCulture, $"{from} -> {to}");

    /// <param name="Added">How a new option is written; null for its name alone.</param>
    /// <param name="Change">How the old and the new value are written when a stone for something else changed it.</param>
    sealed record OptionText(string Name, string? Added = null, string Change = Numbers)
    {
        /// <summary>Whether only a stone for something else changes it.</summary>
        public bool Assimilates { get; init; } = true;

        /// <summary>How they are written after its own stone, where that differs.</summary>
        public string? OwnChange { get; init; }

        /// <summary>
        /// With 5 and 10, MATTR_ER gives "5% -&gt; 10%" after its own stone and "5 % -&gt; 10 %"
        /// after another.
        /// </summary>
        public string Values(uint old, uint now, bool ownStone) => AlchemyProtocol.Format(ownStone ? OwnChange ?? Change : Change, (int)old, (int)now);
    }

    /// <param name="Weapon">Weapons and what protects share some stats, but have stones of their own; null for no difference.</param>
    sealed record WhiteStat(string Stone, string Name, ItemStat Least, ItemStat? Most = null, Form Form = Form.Whole, bool? Weapon = null)
    {
        /// <summary>
        /// A move of either end of a range is enough: 100 ~ 120 to 100 ~ 125 counts. The stone's
        /// own stat isn't asked, as its line is told even when nothing moved.
        /// </summary>
        public bool Changed(ItemStats? old, ItemStats? now) =>
            Compared(old, Least) != Compared(now, Least) || Most is { } most && Compared(old, most) != Compared(now, most);

        /// <summary>
        /// Missing stats are written as 0, not left out.
        /// </summary>
        public string Values(ItemStats? old, ItemStats? now) => FromTo(Written(old), Written(now));

        /// <summary>
        /// A range reads "(100 ~ 120)", a single stat just "100".
        /// </summary>
        string Written(ItemStats? stats) => Most is { } most ? $"({Number(stats, Least)} ~ {Number(stats, most)})" : Number(stats, Least);

        /// <summary>
        /// Whole cuts the fraction off, so 57.9 is written "57". Percent values are taken as
        /// percentages already: 12.34 becomes "12.3 %", with no factor of 100.
        /// </summary>
        string Number(ItemStats? stats, ItemStat stat) => Form switch
        {
            Form.Whole => ((int)Value(stats, stat)).ToString(CultureInfo.InvariantCulture),
            Form.Decimal => Value(stats, stat).ToString("0.0", CultureInfo.InvariantCulture),
            _ => Value(stats, stat).ToString("0.0", CultureInfo.InvariantCulture) + " %",
        };

        // What magic options add to a rate doesn't count as a change of it.
        float Compared(ItemStats? stats, ItemStat stat)
        {
            // Just the comparison uses the base rates; the written numbers come from Value.
            var value = stats == null ? 0 : stat switch { AttackRate => stats.AttackRateBase, Parry => stats.ParryBase, _ => Value(stats, stat) };
            // Cut like the written number, or 57.2 to 57.9 would be told as "57 -> 57".
            return Form == Form.Whole ? (int)value : value;
        }

        /// <summary>
        /// A row for the other kind of item reads 0 before and after, so it never counts as
        /// changed. That keeps NATTR_PASTR and NATTR_PDSTR, which both read PhyReinforceMin, from
        /// telling the same change twice.
        /// </summary>
        float Value(ItemStats? stats, ItemStat stat) => stats != null && (Weapon is not { } weapon || weapon == (stats.Kind == ItemStats.Weapon)) ? stats[stat] : 0;
    }
}
