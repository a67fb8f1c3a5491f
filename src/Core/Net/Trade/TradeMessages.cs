namespace ZyrMobile.Net;

/// <summary>Why stalls and NPCs refuse something.</summary>
public static class TradeMessages
{
    // Which list a code is of.
    public const int Stall = 10, Npc = ServerMessages.Interaction;

    /// <summary>What the player is told; null for codes about which he hears nothing.</summary>
    /// <param name="text">Gives the texts of keys.</param>
    public static string? Message(int list, ushort code, Func<string, string?> text)
    {
        if (Key(list, code) is not { } key)
            return null;
        return ServerMessages.Finish(text(key)) is { Length: > 0 } told ? told : $"{(list == Stall ? "The stall refused" : "The NPC refused")} (code 0x{code:X4})";
    }

    public static string? Key(int list, ushort code) => list switch { Stall => StallKey(code), Npc => ServerMessages.Key(Npc, code), _ => null };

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
}
