namespace ZyrMobile.Net;

// Why the server refuses something about pets and transports.
public static partial class ServerMessages
{
    static readonly Dictionary<ushort, Entry> CosTexts = new()
    {
        [0x18A6] = new(WS, "UIIT_MSG_COSPETERR_CANT_PETRE_DEADPET"),
        [0x18B4] = new(WS, "UIIT_MSG_COSPETERR_CANT_PICKITEM1"),
        [0x18B5] = new(WS, "UIIT_MSG_COSPETERR_CANT_PICKITEM2"),
        [0x3022] = new(WS, "UIIT_MSG_SKILL_USE_FAIL_CANT_ATTACK_PARTY_MEMBER"),
        [0x4406] = new(S, "UIIT_MSG_COSERR_YOU_DONT_HAVE_ACTIVE_COS_OBJ"),
        [0x4407] = new(S, "UIIT_MSG_COSERR_YOU_CANT_CONTROL_THIS_OBJ"),
        [0x4408] = new(WS, "UIIT_MSG_COSERR_TOO_FAR_FROM_TRADECART"),
        [0x4409] = new(WS, "UIIT_MSG_COSERR_CANT_SELL_RIDING_COS"),
        [0x440A] = new(WS, "UIIT_MSG_COSERR_CANT_SELL_REQUESTED_COS"),
        [0x440B] = new(WS, "UIIT_MSG_COSERR_CANT_SELL_COS_HAVE_ITEMS"),
        [0x440D] = new(WS, "UIIT_MSG_COSPETERR_CANT_PETRE_BATTLE"),
        [0x440E] = new(WS, "UIIT_MSG_COSPETERR_PETNAME_NOTPUT"),
        [0x440F] = new(WS, "UIIT_MSG_COSPETERR_PETNAME_SUMENESS"),
        [0x4411] = new(WS, "UIIT_MSG_COSPETERR_CANT_DEACTIVATE_IN_DEADSTATE"),
        [0x4420] = new(WS, "UIIT_MGS_ERR_FRPVP_DURING_CHANGE"),
    };
}
