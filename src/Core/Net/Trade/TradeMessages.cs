/*
 * Turns the refusal codes of stalls and NPCs into a sentence for the player. Message asks Key for
 * a text key, and Key takes stall codes from the switch in StallKey and NPC codes from
 * ServerMessages. The key then goes through the caller's text lookup and ServerMessages.Finish,
 * and a plain sentence with the code stands in when no words come out of that. The second class
 * part holds a table that ties trade codes to entries with text keys. Nothing here keeps state
 * between calls.
 */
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
        // A code without a key ends here, before any text is looked up, so null means that the
        // player is told nothing. That differs from a key whose text is missing, which still gives
        // a sentence.
        if (Key(list, code) is not { } key)
            return null;
        // Null and an empty string both count as no text, and then the player sees the bare code,
        // padded to four hex digits. A stall's 0x0003 without a text becomes "The stall refused
        // (code 0x0003)".
        return ServerMessages.Finish(text(key)) is { Length: > 0 } told ? told : $"{(list == Stall ? "The stall refused" : "The NPC refused")} (code 0x{code:X4})";
    }

    /// <summary>
    /// The list decides whose codes these are, because the same number may mean something else in
    /// the other one. Any list besides these two gives null, and so Message stays silent. Both
    /// constants must differ, or the second case could not be reached and the switch would not
    /// compile.
    /// </summary>
    public static string? Key(int list, ushort code) => list switch { Stall => StallKey(code), Npc => ServerMessages.Key(Npc, code), _ => null };

    /// <summary>
    /// Codes that are not listed give null, which silences Message instead of showing the fallback
    /// with the number. A new code therefore needs a line here even if its text may be missing.
    /// Several codes may share a key, as 0x3C11 and 0x3C52 do for lack of gold.
    /// </summary>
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

// Why exchanges, shops and the item mall refuse something. The server counts that among what it says about items.
public static partial class ServerMessages
{
    /// <summary>
    /// Keyed by the server's code. These are index assignments, so a code entered twice would not
    /// fail: the later line would silently replace the earlier one. Different codes may lead to the
    /// same text, as 0x181F and 0x1820 do.
    /// </summary>
    static readonly Dictionary<ushort, Entry> TradeTexts = new()
    {
        [0x180F] = new(WS, "UIIT_MSG_STRGERR_NOT_ENOUGH_GOLD"),
        [0x181F] = new(WS, "UIIT_MSG_STRGERR_CANNOT_DEAL_NORMALCY"),
        [0x1820] = new(WS, "UIIT_MSG_STRGERR_CANNOT_DEAL_NORMALCY"),
        [0x1821] = new(WS, "UIIT_MSG_STRGERR_TRADE_BAY_FULL"),
        [0x1822] = new(WS, "UIIT_MSG_STRGERR_INVENTORY_FULL_DEAL_CANCEL"),
        [0x1823] = new(S, "UIIT_MSG_STRGERR_DEAL_FAIL_NON_ITEM"),
        [0x1828] = new(S, "UIIT_MSG_STRGERR_TRADING_DENIED"),
        [0x182B] = new(S, "UIIT_MSG_STRGERR_EXCHANGE_CANCEL"),
        [0x182C] = new(S, "UIIT_MSG_STRGERR_TRADING_CANCELED_BY_USER"),
        [0x1836] = new(S, "UIIT_MSG_STRGERR_NOT_ENOUGH_OPPONENT_INV_SPACE"),
        [0x183A] = new(WS, "UIIT_MSG_STRGERR_CANNOT_BE_TRADED"),
        [0x183B] = new(WS, "UIIT_MSG_STRGERR_CANNOT_DEAL_AT_SHOP"),
        [0x183F] = new(WS, "UIIT_MSG_STRGERR_CANT_SELL_EQUIPED_ITEM"),
        [0x1845] = new(S, "UIIT_MSG_STRGERR_DEALER_DONT_TREAT_THIS_ITEM"),
        [0x184A] = new(S, "UIIT_MSG_NOT_ENOUGH_COIN"),
        [0x184D] = new(S, "UIIT_MGS_ARENA_NOT_ENOUGH_COIN"),
        [0x184E] = new(S, "UIIT_MSG_SPECIALTY_ERR_NOTTRADE"),
        [0x1850] = new(S, "UIIT_MSG_STRGERR_YOU_CANT_DEAL_SPECIALTY"),
        [0x1860] = new(S, "UIIT_MSG_STRGERR_ONLY_TRADER_CAN_BUY_SPECIALTY"),
        [0x1861] = new(WS, "UIIT_MSG_STRGERR_DONT_HAVE_ANY_TRADECART_TO_PICK_SPECIALTY"),
        [0x1862] = new(S, "UIIT_MSG_STRGERR_YOUR_CARAVAN_ISNT_OWNER_OF_THIS_SPECIALTY"),
        [0x1863] = new(S, "UIIT_MSG_STRGERR_YOU_ARENT_BUYER_OF_THIS_SPECIALTY"),
        [0x1865] = new(S, "UIIT_MSG_STRGERR_CANT_DEAL_SPECIALTY_SINCE_TOO_FAR_FROM_CART"),
        [0x1866] = new(S, "UIIT_MSG_STRGERR_ALL_JOB_ACTIVATION_PROHIBITED"),
        [0x1867] = new(S, "UIIT_MSG_STRGERR_CAN_ACTIVATE_ROBBER_ONLY"),
        [0x1868] = new(S, "UIIT_MSG_STRGERR_DEALER_DONT_TREAT_STOLEN_ITEM"),
        [0x1880] = new(WS, "UIIT_MSG_STRGERR_NOT_ENOUGH_MIREL_TO_BUY_ITEM"),
        [0x1881] = new(S, "UIIT_MSG_STRGERR_NOT_ENOUGH_MIREL_TO_GIFT"),
        [0x188E] = new(S, "UIIT_STT_MAGIC_CUBE_STORE_SELL_ERROR"),
        [0x1893] = new(S, "UIIT_MSG_STRGERR_MAX_TRADING_LIMIT_EXCEEDED"),
        [0x18AA] = new(WS, "UIIT_MSG_MIRELMALL_SOLDOUT_ITEM"),
        [0x18AF] = new(S, "UIIT_MSG_SPECIALTY_ERR_NOTSELL"),
        [0x18B0] = new(S, "UIIT_MSG_SPECIALTY_ERR_QUEST_NOTCOMPLETE"),
        [0x18B6] = new(WS, "UIIT_MSG_COSPETERR_CANT_TRADE"),
        [0x18B7] = new(WS, "UIIT_MSG_COSPETERR_CANT_SELL_ACTIVATED_COSITEM"),
        [0x18C4] = new(S, "UIIT_MSG_GUILD_STORE_BUY_LIMIT"),
        [0x18C5] = new(S, "UIIT_MSG_GUILD_LACK_GP"),
        [0x18CF] = new(WS, "UIIT_MSG_MIRELMALL_SOLDOUT_ITEM"),
        [0x18D1] = new(S, "UIIT_MSG_SPECIALTY_ERR_TRADESHOP"),
        [0x18D3] = new(S, "UIIT_MSG_ERROR_RE_BUY_OBJECT_CANT"),
        [0x18D4] = new(S, "UIIT_MSG_TC_LACK_HONOR_POINT"),
        [0x18DB] = new(S, "UIIT_MSG_GUILD_STORE_BUY_LIMIT"),
    };
}
