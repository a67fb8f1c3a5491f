using System.Text.RegularExpressions;

namespace ZyrMobile.Net;

/// <summary>Why stalls and NPCs refuse something.</summary>
public static partial class TradeMessages
{
    // Which list a code is of.
    public const int Stall = 10, Npc = 13;

    /// <summary>What the player is told; null for codes about which he hears nothing.</summary>
    /// <param name="text">Gives the texts of keys.</param>
    public static string? Message(int list, ushort code, Func<string, string?> text)
    {
        if (Key(list, code) is not { } key)
            return null;
        // The texts have place holders for numbers that nobody sends.
        var told = Blanks().Replace(PlaceHolder().Replace(text(key) ?? "", ""), " ").Trim();
        return told.Length > 0 ? told : $"{(list == Stall ? "The stall refused" : "The NPC refused")} (code 0x{code:X4})";
    }

    public static string? Key(int list, ushort code) => list switch { Stall => StallKey(code), Npc => NpcKey(code), _ => null };

    static string? StallKey(ushort code) => code switch
    {
        0x0003 => "UIIT_STT_ERR_COMMON_INVALID_TARGET",
        0x0004 => "UIIT_STT_ERR_COMMON_TOO_FAR",
        0x0005 or 0x3C4C => "UIIT_STT_ERR_COMMON_INVALID_OPERATION",
        0x3C08 => "UIIT_MSG_FLEAMARKET_ERR_INVALID_PRICE",
        0x3C0C => "UIIT_MSG_FLEAMARKET_ERR_NOTHING_TO_SELL",
        0x3C0E => "UIIT_MSG_FLEAMARKET_ERR_MARKET_CLOSED",
        0x3C11 or 0x3C52 => "UIIT_MSG_FLEAMARKET_ERR_NOT_ENOUGH_GOLD",
        0x3C12 or 0x3C53 => "UIIT_MSG_FLEAMARKET_ERR_INVENTORY_FULL",
        0x3C15 => "UIIT_MSG_FLEAMARKET_ERR_HOST_LEFT",
        0x3C16 => "UIIT_MSG_FLEAMARKET_ERR_IM_BUSY",
        0x3C17 => "UIIT_MSG_FLEAMARKET_ERR_CLOSED_BY_HOST",
        0x3C18 => "UIIT_MSG_FLEAMARKET_ERR_MARKET_FULL",
        0x3C2B => "UIIT_MSG_FLEAMARKET_ERR_INVALID_HOST_STATE",
        0x3C2C => "UIIT_MSG_FLEAMARKET_ERR_CUSTOMER_BANNED",
        0x3C34 => "UIIT_MSG_FLEAMARKET_ERR_CANT_OPEN_MARKET_IN_RIDESTATE",
        0x3C38 => "UIIT_MSG_FLEAMARKET_ERR_NOT_ALLOWED_FMARKETNAME",
        0x3C39 => "UIIT_MSG_FLEAMARKET_ERR_CANT_OPEN_MARKET_MURDERER",
        0x3C3B => "UIIT_MSG_FREEMARKET_NOTUSE_JOB",
        0x3C41 or 0x3C42 or 0x3C43 => "UIIT_MSG_WARENETWORK_ERROR_FAIL",
        0x3C46 => "UIIT_MSG_WARENETWORK_SCAN_FAIL",
        0x3C49 or 0x3C4A => "UIIT_MSG_WARENETWORK_USE_CITY",
        0x3C4F or 0x3C50 or 0x3C51 => "UIIT_MSG_WARENETWORK_BUY_ERROR",
        0x3C55 => "UIIT_CTL_NASRUN_NOT_TRADE",
        _ => null,
    };

    static string? NpcKey(ushort code) => code switch
    {
        0x0000 => "UIIT_STT_ERR_COMMON_INVALID_TARGET",
        0x0004 => "UIIT_MSG_INTERACTION_FAIL_TOO_FAR",
        0x1C06 => "UIIT_MSG_INTERACTION_FAIL_I_DONT_HAVE_ANYTHING_FOR_YOU",
        0x1C07 => "UIIT_MSG_INTERACTION_FAIL_NOT_ENOUGH_MONEY",
        0x1C0B => "UIIT_MSG_INTERACTION_FAIL_IM_BUSY",
        0x1C10 => "UIIT_MSG_INTERACTION_FAIL_CANT_USE_TELEPORT_WITH_TRADECART",
        0x1C11 => "UIIT_MSG_INTERACTION_FAIL_CANNOT_BE_REPAIRED",
        0x1C12 => "UIIT_MSG_INTERACTION_FAIL_CANNOT_BE_REVIVED",
        0x1C13 => "UIIT_MSG_INTERACTION_FAIL_TOO_FAR_FROM_TRADECART",
        0x1C14 => "UIIT_MSG_INTERACTION_FAIL_TELESCROLL_ALREADY_WORKING",
        0x1C15 => "UIIT_MSG_INTERACTION_FAIL_OUT_OF_REQUIRED_LEVEL_FOR_TELEPORT",
        0x1C16 => "UIIT_MSG_INTERACTION_FAIL_MURDERER_CAN_USE_PORTAL_STRUCTURE",
        0x1C17 => "UIIT_MSG_INTERACTION_FAIL__REQUESTED_JOB_BLOCKED_BY_QUEST",
        0x1C18 => "UIIT_INTERACTION_FAIL_ONLY_ROBBER_CAN_TELEPORT_TO_THIEFDEN",
        0x1C1A => "UIIT_MSG_FORT_ENTRANCE_FORTRESS_FAIL_01",
        0x1C1B => "UIIT_MSG_FORT_PORTALSTONE_FAIL_04",
        0x1C1C => "UIIT_MSG_FORT_ENTRANCE_FORTRESS_FAIL_02",
        0x1C1D => "UIIT_MSG_FORT_NOT_POSSESS_FORTRESS_MEMBER",
        0x1C1E => "UIIT_MSG_FORT_ETC_ERR_CANT_ENTER_5MINBEFORE",
        0x1C20 => "UIIT_MSG_NEWBIE_RETURN_LV20_OVER",
        0x1C21 => "UIIT_MSG_NEWBIE_RETURN_ERROR",
        0x1C23 or 0x1C24 => "UIIT_MSG_QUEST_ROC_CANNOT_ENTRANCE",
        0x1C25 => "UIIT_MSG_INTERACTION_FAIL_OUT_OF_REQUIRED_NUMBER_FOR_TELEPORT",
        0x1C26 => "UIIT_MSG_EGYPT_MENU_ERROR_UNIONMEMBER",
        0x1C27 => "UIIT_MSG_EGYPT_TOMB_ENTRANCE_CONDITION_ERROR_01",
        0x1C28 => "UIIT_MSG_EGYPT_TOMB_ENTRANCE_CONDITION_ERROR_02",
        0x1C29 => "UIIT_MSG_INSTANCEDUNGEON_ERROR_MSG_01",
        0x1C2A => "UIIT_MSG_EGYPT_TOMB_ENTRANCE_CONDITION_ERROR_05",
        0x1C2B => "UIIT_MSG_FLAGWAR_GAME_JOB_NOT_ENTER",
        0x1C2C => "UIIT_MSG_EGYPT_SHRINE_ENTRANCE_CONDITION_ERROR_01",
        0x1C2D => "UIIT_MSG_EGYPT_SHRINE_ENTRANCE_CONDITION_ERROR_04",
        0x1C2E => "UIIT_MSG_EGYPT_SHRINE_ENTRANCE_CONDITION_ERROR_03",
        0x1C2F => "UIIT_MSG_EGYPT_SHRINE_ENTRANCE_CONDITION_ERROR_02",
        0x1C30 => "UIIT_MSG_INTERACTION_FAIL_CANT_USE_TELEPORT_WITH_RIDE",
        0x1C31 => "UIIT_MSG_INSTANCEDUNGEON_ERROR_MSG_02",
        0x1C32 => "UIIT_MGS_ERR_GOD_LIMIT_TIME",
        0x1C33 => "UIIT_MGS_ERR_GOD_TELEPORT_HOLE_NOT_PARTY",
        0x1C34 => "UIIT_MSG_PARTYMATCH_RECORD_ERROR_PARTYLEADER",
        0x1C35 => "UIIT_MGS_ERR_GOD_INS_WORLD",
        0x1C36 => "UIIT_MGS_ERR_GOD_DEADSTATE",
        0x1C37 => "UIIT_MGS_ERR_GOD_TELEPORT_HOLE_NOT_TOWN",
        0x1C38 => "UIIT_MGS_ERR_GOD_BATTLE_STATE",
        0x1C39 => "UIIT_MGS_ERR_GOD_GUILD",
        _ => null,
    };

    [GeneratedRegex(@"%[-+ #0]*\d*(\.\d+)?[a-zA-Z]", RegexOptions.CultureInvariant)]
    private static partial Regex PlaceHolder();

    [GeneratedRegex(@"\s{2,}")]
    private static partial Regex Blanks();
}
