namespace ZyrMobile.Net;

// Why the server refuses something among friends and letters.
public static partial class ServerMessages
{
    static readonly Dictionary<ushort, Entry> FriendTexts = new()
    {
        [0x6408] = new(W, "UIIT_MSG_FRIENDERR_FULLLIST"),
        [0x6409] = new(W, "UIIT_MSG_FRIENDERR_ALREADYFRIEND"),
        [0x640A] = new(W, "UIIT_MSG_FRIEND_SYSCANCEL"),
        [0x640B] = new(W, "UIIT_MSG_FRIENDERR_REFUSAL"),
        [0x640D] = new(W, "UIIT_MSG_FRIENDERR_UNKNOWNUSER"),
        [0x640E] = new(W, "UIIT_MSG_FRIEND_SYSPROGRESS"),
        [0x640F] = new(W, "UIIT_MSG_FRIENDERR_TARGETLISTFULL"),
    };

    static readonly Dictionary<ushort, Entry> LetterTexts = new()
    {
        [0x640D] = new(W, "UIIT_MSG_MLEAVEERR_USERNOTEXIST"),
        [0x6410] = new(W, "UIIT_MSG_LETTERERR_SENDERR"),
        [0x6414] = new(W, "UIIT_MSG_LETTERERR_FULLLETTERBOX"),
        [0x6415] = new(N, ""),
        [0x6416] = new(N, ""),
    };
}
