namespace ZyrMobile.Net;

// Of whom the player is warned before he gives him something.
public static partial class ExchangeProtocol
{
    public const string PartnerNotKnownKey = "UIIT_MSG_EXCHANGE_DECEPTION_COMPARE", PartnerAliasKey = "UIIT_MSG_EXCHANGE_NAME_WARNING";
    public const string PartnerNotKnown = "Opponent user is not listed in your Guild/Union/Friend", PartnerAlias = "Opponent user's name is a fictitious name.";

    public const uint PartnerWarningColor = 0xFFFF4A4A;

    /// <summary>A word of caution about a partner whom the player may not know; null for friends and guild.</summary>
    public static string? PartnerWarningKey(byte partnerJobState, bool friend, bool guildMember, bool unionGuild) =>
        JobSuitRules.InJob(partnerJobState) ? PartnerAliasKey : friend || guildMember || unionGuild ? null : PartnerNotKnownKey;
}
