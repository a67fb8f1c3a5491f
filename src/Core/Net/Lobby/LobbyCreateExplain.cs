/*
 * Builds the pair of text keys, title and explanation, for whatever the player is choosing on the
 * creation screen. For selects a name list by race and, for figures, by gender, takes the name at
 * the one-based index and wraps it in the prefixes that the kind of choice needs. The lists' order
 * therefore ties each index to its text: moving an entry shows the wrong explanation. It makes
 * keys only and does not check that a text exists for them.
 */
namespace ZyrMobile.Net;

/// <summary>Finds the texts on what the player is choosing for a new character.</summary>
public static class LobbyCreateExplain
{
    public const int None = -1, Figure = 0, Height = 1, Volume = 2, Armour = 3, Weapon = 4;
    public const string Prefix = "UIO_NEWCHAR_";

    // In the order of the choices.
    public static readonly IReadOnlyList<string>
        ChinaWomen =
        [
            "FEMALE_ADVENTURER", "FEMALE_ASSASSIN", "FEMALE_BOGY", "FEMALE_FIGHTER", "FEMALE_FOX", "FEMALE_KANGSI", "FEMALE_KISAENG",
            "FEMALE_MERCHANT", "FEMALE_NECROMANCERB", "FEMALE_NECROMANCERW", "FEMALE_NOBLEGIRL", "FEMALE_SCHOLAR", "FEMALE_WARRIOR",
        ],
        ChinaMen =
        [
            "MAN_ADVENTURER", "MAN_BOGY", "MAN_FIGHTER", "MAN_MERCHANT", "MAN_MONK", "MAN_MONKEY", "MAN_NECROMANCER", "MAN_NOBLEBOY",
            "MAN_PERFORMER", "MAN_PRIEST", "MAN_SCHOLAR", "MAN_TATTOO", "MAN_WARRIOR",
        ],
        EuropeWomen =
        [
            "EU_FEMALE_NOBLE", "EU_FEMALE_WITCH", "EU_FEMALE_SUMMONER", "EU_FEMALE_MERCHANT", "EU_FEMALE_ORACLE", "EU_FEMALE_CRUSADER",
            "EU_FEMALE_AMAZONESS", "EU_FEMALE_KNIGHT", "EU_FEMALE_ADVENTURER", "EU_FEMALE_GLADIATOR", "EU_FEMALE_ANGEL",
            "EU_FEMALE_SUCCUBUS", "EU_FEMALE_DEVIL",
        ],
        EuropeMen =
        [
            "EU_MAN_NOBLE", "EU_MAN_EXORCIST", "EU_MAN_NECROMANCER", "EU_MAN_MERCHANT", "EU_MAN_PRIEST", "EU_MAN_KNIGHT", "EU_MAN_WARRIOR",
            "EU_MAN_GLADIATOR", "EU_MAN_BARBARIAN", "EU_MAN_ADVENTURER", "EU_MAN_ANGEL", "EU_MAN_DEVIL", "EU_MAN_WEREWOLF",
        ],
        ChinaArmours = ["HEAVY_ARMOR", "LIGHT_ARMOR", "CLOTHES"],
        ChinaWeapons = ["SWORD", "BLADE", "SPEAR", "TBLADE", "BOW"],
        EuropeArmours = ["EU_HEAVY_ARMOR", "EU_LIGHT_ARMOR", "EU_ROBE"],
        EuropeWeapons =
        [
            "DAGGER", "ONEHANDSWORD", "TWOHANDSWORD", "DUELAXE", "CROSSBOW", "DARKSTAFF", "TWOHANDSTAFF", "HARP", "ONEHANDSTAFF",
        ];

    /// <summary>
    /// Both are set or both are null, since default is the only value made without them.
    /// </summary>
    public readonly record struct Keys(string? Title, string? Text);

    /// <param name="gender">0 female, else male.</param>
    /// <param name="what">What is being chosen, one of the constants above.</param>
    /// <param name="index">The choice, from 1; 0 for none yet.</param>
    public static bool For(int race, int gender, int what, int index, out Keys keys)
    {
        var europe = race == LobbyCreateCatalog.RaceEurope;
        // Figures put the suffix last, the rest put EXPLANATION_ before the name: a European
        // woman's figure 1 gives UIO_NEWCHAR_EU_FEMALE_NOBLE and the same with _EXPLANATION.
        // European armour names carry EU_ already, while weapon names get it in the title only, so
        // weapon 2 gives STT_EU_ONEHANDSWORD and EXPLANATION_ONEHANDSWORD after the prefix. The
        // arms for 0 must stand before the general ones to give the text for no choice yet.
        keys = (what, index) switch
        {
            (Figure, _) when Name((europe, gender != 0) switch
            {
                (true, true) => EuropeMen,
                (true, false) => EuropeWomen,
                (false, true) => ChinaMen,
                (false, false) => ChinaWomen,
            }) is { } name => new(Prefix + name, $"{Prefix}{name}_EXPLANATION"),
            (Height, _) => Of("STT_HEIGHT", "HEIGHT"),
            (Volume, _) => Of("STT_VOLUME", "VOLUME"),
            (Armour, 0) => Of("STT_PROTECTOR", "ARMOR_SELECT"),
            (Armour, _) when Name(europe ? EuropeArmours : ChinaArmours) is { } name => Of("STT_" + name, name),
            (Weapon, 0) => Of("STT_WEAPON", "ARMY_SELECT"),
            (Weapon, _) when Name(europe ? EuropeWeapons : ChinaWeapons) is { } name => Of((europe ? "STT_EU_" : "STT_") + name, name),
            _ => default,
        };
        return keys.Title != null;

        // Null for 0, a negative index or one past the end; the arm's guard then fails and the
        // switch falls through to default, so For returns false.
        string? Name(IReadOnlyList<string> names) => index >= 1 && index <= names.Count ? names[index - 1] : null;
        static Keys Of(string title, string text) => new(Prefix + title, $"{Prefix}EXPLANATION_{text}");
    }
}
