using static ZyrMobile.Net.ClientIdentification;

namespace ZyrMobile.Data;

// What the target window says of a target. Places are HUD units.
public static partial class HudRules
{
    const int RarityIconX = 85, RarityIconY = 54, RarityTextX = 105, RarityTextY = 56, RarityTextShift = 10, RarityIconStep = 20;

    /// <summary>Pictures and colours by <see cref="LevelClass"/>, from far weaker to far stronger.</summary>
    public static readonly IReadOnlyList<string> LevelGems =
        ["tw_gem_weak2.ddj", "tw_gem_weak1.ddj", "tw_gem_normal.ddj", "tw_gem_strong1.ddj", "tw_gem_strong2.ddj"];
    public static readonly IReadOnlyList<uint> LevelColors = [0xFF87D2FF, 0xFFA5E0CE, 0xFFFFFFFF, 0xFFFFB387, 0xFFFF8787];

    /// <summary>How strong a target is for the player, 0 to 4.</summary>
    public static int LevelClass(int targetLevel, int myLevel) => (targetLevel - myLevel) switch
    {
        < -6 => 0,
        < -3 => 1,
        < 1 => 2,
        <= 5 => 3,
        _ => 4,
    };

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
