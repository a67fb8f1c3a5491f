/*
 * Maps the refusal number of a fortress answer to the key of the game text that explains it.
 * ErrorKey is a plain switch without state, and several numbers may share one key, so a key
 * doesn't lead back to a single number. The result still has to be looked up as a text, and
 * callers must be ready for null: 0x283A, 0x283B, 0x283D and 0x283E have no arm, nor do the
 * refusals that FortressFacts numbers from 0x18D8 on.
 */
namespace ZyrMobile.Net;

// Why the people of a fortress refuse something.
public static partial class FortressNpc
{
    /// <summary>
    /// Beginnings of keys, to which ErrorKey adds the rest. Structure and Smith already end in a 0,
    /// so adding 1 gives a key that ends in ERROR_01; Common and Rest end in an underscore and take
    /// a word. Upgrade is a whole key by itself for 0x2835 and 0x2836, and 0x2834 makes it end in
    /// FAIL2. A change to one of these alters every key built on it.
    /// </summary>
    const string Structure = "UIIT_MSG_FORT_STRUCTURE_ACTION_ERROR_0", Smith = "UIIT_MSG_FORT_SMITH_PRODUCT_ERROR_0", Common = "UIIT_MSG_FORT_ETC_ERROR_",
        Upgrade = "UIIT_MSG_FORT_BATTLEAIDE_UPGRADE_FAIL", Rest = "UIIT_MSG_FORTRESS_ERR_";

    /// <summary>The text key of a refusal; null for one without a text.</summary>
    public static string? ErrorKey(ushort code) => code switch
    {
        2 => "UIIT_MSG_PARTYERR_UNKNOWN_ERROR",
        3 => "UIIT_MSG_STRGERR_INVALID_TARGET",
        4 => "UIIT_STT_ERR_COMMON_TOO_FAR",
        5 => "UIIT_MSG_PARTYERR_UNKNOWN_OPERATION",
        0x2806 => "UIIT_MSG_FORT_POSITION_GRANT_FAIL_05",
        0x2807 => Common + "ONLYGUILDMASTER_ACTION",
        0x2808 => "UIIT_MSG_FORT_MANAGER_TAX_ERROR_01",
        0x2809 => "UIIT_MSG_FORT_MANAGER_EMPLOY_DUPLICATE",
        0x280A => Smith + "1",
        0x280B => Common + "NOTJOINGUILD",
        0x280C => Common + "TOOLESSGUILDLV",
        0x280D => Common + "TOOLESSGUILDMB",
        0x280E => "UIIT_MSG_ERROR_GUILD_LEVEL_UP_GP_DEFICIT",
        0x280F => "UIIT_MSG_INTERACTION_FAIL_NOT_ENOUGH_MONEY",
        0x2810 => "UIIT_MSG_FORT_OFFICIAL_FORTWAR_APPLY_ERROR_03",
        0x2811 => Common + "ALREADYPOSSESSFORT",
        0x2812 => Common + "WRONGALLIANCE",
        0x2813 => "UIIT_MSG_FORT_OFFICIAL_FORTWAR_APPLY_ERROR_01",
        0x2814 => "UIIT_MSG_FORT_OFFICIAL_FORTWAR_APPLY_ERROR_02",
        0x2815 => "UIIT_MSG_FORT_MANAGER_TAX_ERROR_02",
        0x2816 => Smith + "2",
        0x2817 or 0x2833 => NotOwnerKey,
        0x2818 => Common + "WRONGACTION_FORTWAR",
        0x2819 => Smith + "3",
        0x281A => Smith + "4",
        0x281B => Smith + "5",
        0x281C => "UIIT_MSG_STRGERR_INVENTORY_FULL",
        0x281D => Smith + "6",
        (>= 0x281E and <= 0x2826) or 0x2831 or 0x2832 => Structure + "1",
        0x2827 or 0x2828 or 0x283C => Structure + "2",
        0x2829 => Structure + "3",
        0x282A => Structure + "4",
        0x282B => Structure + "5",
        >= 0x282C and <= 0x282F => Structure + "6",
        0x2830 => "UIIT_MSG_FORT_BATTLEAIDE_REPAIR_FAIL",
        0x2834 => Upgrade + "2",
        0x2835 or 0x2836 => Upgrade,
        0x2837 => Upgrade + "3",
        0x2838 => SameTaxKey,
        0x2839 => Upgrade + "4",
        0x283F => Rest + "OVER_MAX_GUILD_INTRODUCTION_LEN",
        0x2840 => Rest + "NOT_FOUND_BLESS_BUFF",
        0x2841 => Rest + "CANT_ENGAGE_BLESS_BUFF",
        0x2842 => Rest + "NOT_FOUND_DUNGEON",
        0x2843 => Rest + "CANT_CREATE_DUNGEON_BY_MAX_COUNT",
        0x2844 => Rest + "ALREADY_CREATED_DUNGEON",
        0x2845 => Rest + "FAILED_CREATE_DUNGEON",
        0x2846 => Rest + "FAILED_ENTRY_DUNGEON",
        0x2847 => Rest + "NOT_CREATED_DUNGEON",
        0x2848 => Rest + "IMPOSSIBLE_ENTRY_DUNGEON",
        0x2849 => Rest + "IMPOSSIBLE_ENTRY_DUNGEON_BY_FULL",
        0x284A => "UIIT_SKILL_USE_FAIL_TIMEDELAY_COOL_TIME",
        0x284B => Rest + "NOT_CREATED_TIME_DUNGEON",
        0x284C => "UIIT_MSG_GUILD_INTRODUCE_ERR",
        _ => null,
    };

    /// <summary>
    /// ErrorKey returns this for 0x2838, so a new value here also changes the text of that refusal.
    /// </summary>
    public const string SameTaxKey = "UIIT_MSG_FORT_MANAGER_TAX_ERROR_03";
}
