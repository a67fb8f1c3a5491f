/*
 * Turns the settings' text rows into one typed ServerClientConfig, looking each key up through
 * GetString, GetInt, GetBool, Renamed or Find. A missing key leaves its switch off and its limit,
 * colour or fee at 0. GetBool takes only "1" or "true", in either case, as on; Renamed wants a
 * leading number of exactly 1 under the newer key, so PET_FILTER_ENABLE "0" switches the filter
 * off although the older key says "1". Nested GetInt calls behave alike: MAX_LEVEL without a
 * number gives 0 and SERVER_MAX_LEVEL is ignored. AutoUpFlags packs two switches as bits 1 and 2,
 * so both on give 3.
 */
using ZyrMobile.Net;

namespace ZyrMobile.Data;

public sealed partial class ClientSettings
{
    /// <summary>
    /// Stands in only when there is no SERVER_NAME row at all. GetString falls back on null, not on
    /// empty text, and the constructor stores a null value as empty text, so a row without a value
    /// hands an empty name to ServerClientConfig.Cut instead of this one. Because this fallback is
    /// never null, the result of GetString isn't either, which is what the null-forgiving mark in
    /// ToConfig relies on.
    /// </summary>
    const string DefaultServerName = "Kestrava Online";

    /// <summary>The switches and limits that the base features read.</summary>
    public ServerClientConfig ToConfig() => new()
    {
        ServerName = ServerClientConfig.Cut(GetString("SERVER_NAME", DefaultServerName)!),
        RequiredAlchemyBuffs = ServerClientConfig.Cut(GetString("CLIENT_USER_INTERFACE_MACRO_AUTO_ALCHEMY_REQUIRED_BUFFS", "")!),
        EnableLoadScreenByRegion = GetBool("CLIENT_CUSTOM_LOADINGSCREEN_BYREGION", false),
        EnableIgnoreCriticalColor = GetBool("CLIENT_CUSTOM_IGNORE_CRITICAL_COLOR", false),
        Enable3Jobs = GetBool("SERVER_OLD_3_JOB_SYSTEM", false),
        EnableMacroIcon = GetBool("CLIENT_USER_INTERFACE_MACRO_ICON", false),
        EnableFullJobSuit = GetBool("CLIENT_IZYR_NEW_FULL_JOB_SUIT", false),
        EnableMaxLevelBuff = GetBool("CLIENT_IZYR_MAX_LEVEL_BUFF", false),
        EnableDamageStyle = GetBool("CLIENT_IZYR_NEW_DAMAGE_STYLE", false),
        EnableAccountBoundTag = GetBool("CLIENT_CUSTOM_ACCOUNT_BOUND_TAG", false),
        EnableCharacterBoundTag = GetBool("CLIENT_CUSTOM_CHARACTER_BOUND_TAG", false),
        EnableCharacterInfoStyle = GetBool("SERVER_IZYR_CHARACTER_INFO_STYLE", false),
        ServerMaxLevel = GetInt("MAX_LEVEL", GetInt("SERVER_MAX_LEVEL", 0)),
        AutoUpFlags = (byte)(
            (Renamed("USER_INTERFACE_ENABLE_CHARACTER_EXTENSION_AUTO_STAT_POINTS", "CLIENT_USER_INTERFACE_AUTO_STATS") ? 1 : 0)
            | (Renamed("USER_INTERFACE_ENABLE_SKILL_EXTENSION_AUTO_UPDATE", "CLIENT_USER_INTERFACE_AUTO_MASTERY_SKILL") ? 2 : 0)),
        ChMasteryTotal = GetInt("CH_MASTERY_MAX_LEVEL", 0),
        EuMasteryTotal = GetInt("EU_MASTERY_MAX_LEVEL", 0),
        PetFilterMaxDegree = GetInt("PET_FILTER_MAX_DEGREE", GetInt("CLIENT_PET_FILTER_MAX_DEGREE", 0)),
        MonsterIgnoreColor = HexColor(Find("CLIENT_CUSTOM_MONSTER_IGNORE_DAMAGE_COLOR")),
        MonsterCriticalColor = HexColor(Find("CLIENT_CUSTOM_MONSTER_CRITICAL_DAMAGE_COLOR")),
        PlayerCriticalColor = HexColor(Find("CLIENT_CUSTOM_PLAYER_CRITICAL_DAMAGE_COLOR")),
        EnableMirelStall = Renamed("MIREL_STALL_ENABLE", "SERVER_MIREL_STALL"),
        EnableLoginStyle = GetBool("CLIENT_IZYR_LOGIN_STYLE", false),
        EnableDynamicItemDesc = GetBool("CLIENT_CUSTOM_DYNAMIC_ITEM_DESC", false),
        EnableChatTimestamp = GetBool("CLIENT_CUSTOM_CHAT_TIMESTAMP", false),
        EnableMacroAutoPotion = GetBool("CLIENT_USER_INTERFACE_MACRO_AUTO_POTION", false),
        EnableMacroAutoSkills = GetBool("CLIENT_USER_INTERFACE_MACRO_AUTO_SKILLS", false),
        EnableMacroAutoHunt = GetBool("CLIENT_USER_INTERFACE_MACRO_AUTO_HUNT", false),
        EnableMacroAutoAlchemy = GetBool("CLIENT_USER_INTERFACE_MACRO_AUTO_ALCHEMY", false),
        EnableMacroPetFilter = Renamed("PET_FILTER_ENABLE", "CLIENT_USER_INTERFACE_MACRO_PET_FILTER"),
        EnableEquipRecommendation = GetBool("CLIENT_CUSTOM_EQUIP_RECOMMENDATION", false),
        EnableChatJobTab = GetBool("CLIENT_CUSTOM_CHAT_JOB_TAB", false),
        NoAcademyTab = GetBool("CLIENT_OLDSCHOOL_NO_ACADEMY", false),
        UseIzyrAutoPotion = GetBool("CLIENT_USER_INTERFACE_USE_IZYR_AUTO_POTION", false),
        EnableWindowsChatNotifications = GetBool("CLIENT_USER_INTERFACE_WINDOWS_CHAT_NOTIFICATIONS", false),
        EnableInspectCharItems = GetBool("CLIENT_CUSTOM_INSPECT_CHAR_ITEMS", false),
        EnableFellowPetSystem = GetBool("SERVER_IZYR_FELLOW_PET", false),
        EnableOldMainPopup = Renamed("CLIENT_ENABLE_OLD_MAINPOPUP", "CLIENT_USER_INTERFACE_OLD_MAINPOPUP"),
        EnableMacroAutoScroll = GetBool("CLIENT_USER_INTERFACE_MACRO_AUTO_SCROLL", false),
        EnableMacroAutoParty = GetBool("CLIENT_USER_INTERFACE_MACRO_AUTO_PARTY", false),
        EnableStallNetwork = Renamed("STALLNETWORK_ENABLE", "SERVER_STALL_NETWORK_ENABLE"),
        StallNetworkFeePercent = FeePercent(Find("SERVER_STALL_NETWORK_FEE")),
    };
}
