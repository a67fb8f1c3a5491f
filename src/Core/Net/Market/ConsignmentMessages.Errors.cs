/*
 * Turns the market's refusal codes into what the player reads. Keys maps a code to a text key, and
 * Text looks that key up through the caller's function. The named pairs of key and English text
 * stand apart from the codes, for checks that the client makes itself. Several codes share one
 * key, so a key can't be traced back to a single code.
 */
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Why the market refuses something.</summary>
public static class ConsignmentMessages
{
    public const uint Color = SystemMessageRules.ColorSystem;

    /// <summary>For goods that cost money outside the game.</summary>
    public const ushort CashItem = 0x700A;

    /// <summary>What the player is told before the server is asked at all.</summary>
    public static readonly (string Key, string English)
        AlchemyOpen = ("UIIT_STT_OPEN_MARKET_SELL_IMPOSSIBLE", "Close the alchemy window first."),
        NoRoom = ("UIIT_STT_OPEN_MARKET_ADD_ENTERD_ERROR", "There is no room for more goods."),
        NotAgreed = ("UIIT_STT_OPEN_MARKET_CHECKBOX_ERROR", "Agree to the terms first."),
        NothingChosen = ("UIIT_STT_OPEN_MARKET_FIND_ERROR", "Choose what you are looking for."),
        PageBefore = ("UIIT_STT_OPEN_MARKET_ENTER_PAGE_ERROR", "Fill the pages before it first.");

    /// <summary>Text keys by code. Of those with an empty one the player hears nothing.</summary>
    public static readonly IReadOnlyDictionary<ushort, string> Keys = new Dictionary<ushort, string>
    {
        [0x7007] = "UIIT_STT_OPEN_MARKET_ENTER_PAGE_ERROR",
        [0x7008] = "UIIT_STT_OPEN_MARKET_ENTER_ERROR",
        [CashItem] = "UIIT_STT_OPEN_MARKET_SELL_IMPOSSIBLE",
        [0x700B] = "UIIT_STT_OPEN_MARKET_SELL_IMPOSSIBLE",
        [0x700D] = "UIIT_MSG_GUILD_LACK_GOLD",
        [0x700E] = ServerMessages.BagFullKey,
        [0x700F] = "",
        [0x7010] = "",
        [0x7017] = "",
        [0x7018] = "",
        [0x7019] = "UIIT_STT_OPEN_MARKET_BUYING_ERROR",
        [0x701A] = "UIIT_STT_OPEN_MARKET_BUYING_ERROR",
        [0x701B] = "UIIT_STT_OPEN_MARKET_FIND_ERROR",
        [0x701C] = "UIIT_STT_OPEN_MARKET_COST_OVER_ERROR",
        [0x701D] = "UIIT_STT_OPEN_MARKET_TEXT_ERROR",
        [0x701E] = "UIIT_STT_OPEN_MARKET_RECEIPTED_ITEM_ERROR",
        [0x701F] = "UIIT_STT_OPEN_MARKET_CANCEL_ITEM_ERROR",
        [0x7020] = "UIIT_STT_OPEN_MARKET_CANCEL_ITEM_ERROR",
        [0x7021] = "UIIT_STT_OPEN_MARKET_MIN_TEXT_ERROR",
        [0x7022] = "UIIT_STT_OPEN_MARKET_ENTERD_PET_ERROR",
    };

    /// <summary>
    /// Null means that the code isn't in the table, an empty string that it is known but kept
    /// quiet: 0x700F gives "", a code without a row gives null. Text turns both into null, and a
    /// blank text as well, so a caller that must tell the two apart has to ask here.
    /// </summary>
    public static string? Key(ushort code) => Keys.GetValueOrDefault(code);

    /// <summary>Null for what isn't told.</summary>
    public static string? Text(ushort code, Func<string, string?>? text) =>
        Key(code) is { Length: > 0 } key && ExchangeProtocol.Text(text, key, "") is var told && !string.IsNullOrWhiteSpace(told) ? told : null;
}
