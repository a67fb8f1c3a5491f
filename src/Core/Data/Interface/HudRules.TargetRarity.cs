using static ZyrMobile.Net.ClientIdentification;

namespace ZyrMobile.Data;

// The word of a monster's rarity in the target window. Places are HUD units.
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
