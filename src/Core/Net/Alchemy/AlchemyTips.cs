/*
 * Hands out text keys, not finished texts, by fixed name, tab number or strengthening place; null
 * means there is no key, as for a material or powder place that isn't open.
 */
namespace ZyrMobile.Net;

/// <summary>Keys of what the alchemy window explains.</summary>
public static class AlchemyTips
{
    public const string StrengtheningButton = "UIIT_STT_ALCHEMYBOX_TIP_STRENGTHENING_BUTTON",
        SocketSideButton = "UIIT_STT_SOCKET_TAP", AlchemySideButton = "SN_TAB_ALCHEMY",
        SocketMakeButton = "UIIT_STT_SOCKET_BUTTON_SOCKET_MAKE", SocketRemoveButton = "UIIT_STT_SOCKET_BUTTON_SOCKET_REMOVE";

    /// <summary>
    /// The position is the tab's number, so the first three must keep the order of the tabs in
    /// AlchemyTabFlow.
    /// </summary>
    static readonly string[] TabKeys =
    [
        "UIIT_CTL_ALCHEMYBOX_TAP_DISJOINTING", "UIIT_CTL_ALCHEMYBOX_TAP_DISMANTLING", "UIIT_CTL_ALCHEMYBOX_TAP_MANUFACTURING", "UIIT_CTL_ALCHEMYBOX_TAP_STRENGTHENING",
    ];

    /// <summary>
    /// The cast turns a negative number into a huge one, so one comparison covers both ends: -1
    /// becomes 4294967295 and gives null, as 4 does.
    /// </summary>
    public static string? TabKey(int tab) => (uint)tab < (uint)TabKeys.Length ? TabKeys[tab] : null;

    /// <param name="open">Whether the place takes an item now.</param>
    public static string? StrengtheningSlot(int slot, bool open) => slot switch
    {
        ReinforceRules.EquipmentSlot => "UIIT_STT_ALCHEMYBOX_TIP_STRENGTHENING_EQUIPMENT_SLOT",
        ReinforceRules.MaterialSlot when open => "UIIT_STT_ALCHEMYBOX_TIP_STRENGTHENING_ITEM_SLOT",
        ReinforceRules.PowderSlot when open => "UIIT_STT_ALCHEMYBOX_TIP_STRENGTHENING_ITEM_SLOT2",
        _ => null,
    };
}
