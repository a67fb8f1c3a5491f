using ZyrMobile.Net;

namespace ZyrMobile.Data;

public enum MacroPotionKind { Hp, Mp, VigorHp, VigorMp, Universal, Purification, AttackPetHp, TransportHp, AttackPetHgp, AttackPetCure, TransportCure }

/// <summary>One row of the bot's potions.</summary>
/// <param name="Id">Its key in the saved settings.</param>
/// <param name="HasSlider">It is drunk below a percentage.</param>
/// <param name="T3">Type levels of the items that fit, as is <paramref name="T4"/>.</param>
public sealed record MacroPotionRowInfo(int Id, string Name, MacroPotionKind Kind, bool HasSlider, bool Pet, byte T3, byte T4)
{
    public bool Accepts(TypeId t) => t.IsEtc && t.T3 == T3 && t.T4 == T4;
}

/// <summary>The rows of potions that the bot can drink for the player and his pets.</summary>
public static class MacroPotion
{
    public const int RowCount = 11, MinPercent = 1, MaxPercent = 100, FullHgp = CosInfo.FullHgp;

    /// <summary>The first ones are the player's own.</summary>
    public const int CharacterRows = 6;

    /// <summary>Between two looks at what is needed.</summary>
    public const float TickSeconds = 0.35f;

    // Abnormal states: who is a zombie is hurt by healing.
    public const uint UniversalMask = 63, ZombieBit = 32, PurificationMask = 25_145_280;

    public const string CharacterText = "Set the % of the HP/MP gauge to the desired level to use potions automatically when the gauge reaches that level.  Uncheck any checkbox for the parameter for which you wish to disable the trigger.";
    public const string PetText = "Set the % of the HP/Hunger gauge to the desired level to use potions automatically when the gauge reaches that level.  Uncheck any checkbox for the parameter for which you wish to disable the trigger.";
    public const string AutoDetectText = "Auto-detect enabled potions.";

    const int FirstId = 103, VigorHpId = 105, VigorMpId = 106, UniversalId = 107;

    /// <summary>The pet's hunger must be this much farther down, in percent.</summary>
    const float HungerSlack = 2;

    public static IReadOnlyList<MacroPotionRowInfo> Rows { get; } =
    [
        new(FirstId, "HP", MacroPotionKind.Hp, true, false, 1, 1),
        new(104, "MP", MacroPotionKind.Mp, true, false, 1, 2),
        new(VigorHpId, "Vigor (HP)", MacroPotionKind.VigorHp, true, false, 1, 3),
        new(VigorMpId, "Vigor (MP)", MacroPotionKind.VigorMp, true, false, 1, 3),
        new(UniversalId, "Universal Pill", MacroPotionKind.Universal, false, false, 2, 6),
        new(108, "Purification Pill", MacroPotionKind.Purification, false, false, 2, 1),
        new(109, "Atk. HP", MacroPotionKind.AttackPetHp, true, true, 1, 4),
        new(110, "Trans. HP", MacroPotionKind.TransportHp, true, true, 1, 4),
        new(111, "Atk. HGP", MacroPotionKind.AttackPetHgp, true, true, 1, 9),
        new(112, "Attack Pet Abnormal State", MacroPotionKind.AttackPetCure, false, true, 2, 7),
        new(113, "Transport Abnormal State", MacroPotionKind.TransportCure, false, true, 2, 7),
    ];

    /// <summary>A row's place, or -1.</summary>
    public static int IndexOf(int id) => id - FirstId is >= 0 and < RowCount and var index ? index : -1;

    /// <summary>Only some servers have these rows.</summary>
    public static bool IsExtensionRow(int id) => id is VigorHpId or VigorMpId or > UniversalId;

    public static int ClampPercent(int p) => Math.Clamp(p, MinPercent, MaxPercent);
    public static bool Below(uint current, uint maximum, int percent) => maximum != 0 && (float)current / maximum * 100 < percent;
    public static bool HungerBelow(int hgp, int percent) => (float)hgp / FullHgp * 100 + HungerSlack < percent;
}
