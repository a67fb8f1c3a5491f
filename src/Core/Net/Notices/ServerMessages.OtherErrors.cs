namespace ZyrMobile.Net;

// Why one can't log out, and why robbers, carts and traders are refused; and which type of refusal has which texts.
public static partial class ServerMessages
{
    const MessageDisplay N = MessageDisplay.None, S = MessageDisplay.SystemLine, W = MessageDisplay.Warning, WS = W | S;

    static readonly Dictionary<ushort, Entry> LogoutTexts = new()
    {
        [0x0801] = new(W, "UIIT_MSG_LOGOUT_ERR_CANT_LOGOUT_IN_BATTLE_STATE"),
        [0x0802] = new(WS, "UIIT_MSG_LOGOUT_ERR_CANT_LOGOUT_WHILE_TELEPORT_WORKING"),
    };

    static readonly Dictionary<ushort, Entry> NotifyTexts = new()
    {
        [0x0C01] = new(S, "UIIT_MSG_JSERR_ROBBER_CANT_ENTER_TOWN_WITH_CART"),
        [0x0C03] = new(S, "UIIT_MSG_JSERR_PREVIOUS_TELEPORT_WORKING"),
        [0x0C04] = new(WS, "UIIT_MSG_COS_CAN_NOT_ENTER_DUNGEON"),
        [0x0C08] = new(WS, "UIIT_MSG_SPECIALTY_ANNOUNCE_SELL_READY"),
        [0x0C09] = new(WS, "UIIT_MSG_SPECIALTY_ANNOUNCE_SELL_START"),
        [0x0C0A] = new(WS, "UIIT_MSG_SPECIALTY_ANNOUNCE_SELL_END"),
    };

    static readonly Dictionary<ushort, Entry> AcademyTexts =
        AcademyProtocol.Texts.ToDictionary(row => row.Key, row => new Entry(S, row.Value));

    readonly record struct Entry(MessageDisplay Display, string Key);

    static Dictionary<ushort, Entry>? Table(int type) => type switch
    {
        Item => ItemTexts,
        Party => PartyTexts,
        Skill => SkillTexts,
        Cos => CosTexts,
        Interaction => InteractionTexts,
        Logout => LogoutTexts,
        Guild => GuildTexts,
        Notify => NotifyTexts,
        Reinforce => ReinforceTexts,
        Friend => FriendTexts,
        Letter => LetterTexts,
        Action => ActionTexts,
        Academy => AcademyTexts,
        AvatarMagic => AvatarMagicTexts,
        PartySummon => PartySummonTexts,
        _ => null,
    };
}
