using static ZyrMobile.Net.ClientIdentification;

namespace ZyrMobile.Data;

// The icon and the word for a monster's rarity in the target window.
public static partial class MonsterRarity
{
    public const string PartyTextKey = "UIIT_STT_PARTYMOB_TARGET";

    public static string TargetIcon(byte rarity) => @"interface\targetwindow\tw_icon_" + Kind(rarity) switch
    {
        Champion => "champion",
        Unique or Unique2 => "unique",
        Giant => "giant",
        Titan => "titan",
        Elite => "elite",
        _ => "normal",
    } + ".ddj";

    public static string TargetTextKey(byte rarity) => Kind(rarity) switch
    {
        Champion => "UIIT_STT_MOB_CHAMPION",
        Unique or Unique2 => "UIIT_STT_MOB_UNIQUE",
        Giant => "UIIT_STT_MOB_GIANT",
        Titan => "UIIT_STT_MOB_TITAN",
        Elite => "UIIT_STT_MOB_ELITE",
        Strong => "UIIT_STT_MOB_STRONG",
        _ => "UIIT_CTL_WARENETWORK_DETAIL_NORMAL",
    };
}

// Where they stand, in HUD units, and the words for games without the texts.
public static partial class HudRules
{
    const int RarityIconX = 85, RarityIconY = 54, RarityTextX = 105, RarityTextY = 56, RarityTextShift = 10, RarityIconStep = 20;

    public static string RarityFallback(int kind) => kind switch
    {
        MonsterRarity.Champion => "Champion",
        MonsterRarity.Unique or MonsterRarity.Unique2 => "Unique",
        MonsterRarity.Giant => "Giant",
        MonsterRarity.Titan => "Titan",
        MonsterRarity.Elite or MonsterRarity.Strong => "Elite",
        _ => "General",
    };

    /// <param name="rarity">As a monster's spawn says it.</param>
    public static string RarityWord(byte rarity, Func<string, string?>? texts)
    {
        var word = Resolve(texts, MonsterRarity.TargetTextKey(rarity), RarityFallback(MonsterRarity.Kind(rarity)));
        return MonsterRarity.IsPartyMonster(rarity) ? word + Resolve(texts, MonsterRarity.PartyTextKey, "(Party)") : word;
    }

    /// <summary>Where a rarity's icon and word stand: the long words of rare party monsters are centred.</summary>
    public static void RarityPlace(
        int kind, bool party, int textWidth, int windowWidth, bool iconShown, out int iconX, out int iconY, out int textX, out int textY)
    {
        (iconX, iconY, textX, textY) = (RarityIconX, RarityIconY, RarityTextX, RarityTextY);
        if (kind == MonsterRarity.Normal || !party)
            return;
        textX = windowWidth / 2 - textWidth / 2 + (iconShown ? RarityTextShift : 0);
        (iconX, iconY) = (textX - RarityIconStep, textY);
    }
}
