namespace ZyrMobile.Net;

// The titles in the window of an exchange.
public static partial class ExchangeProtocol
{
    /// <summary>What stands over the things that somebody offers.</summary>
    public static string SideTitle(string? name, string? guild, byte jobState, Func<string, string?>? text)
    {
        if (JobSuitRules.InJob(jobState))
            return Fill(Text(text, "UIIT_STT_SOMEONESITEM", "[%s]'s goods"), JobSuitRules.NameMark + name, null);
        if (string.IsNullOrEmpty(guild))
            guild = Text(text, "UIIT_STT_WITH_OUT_GUILD", "Did not join any guild");
        return Fill(Text(text, "UIIT_STT_SOMEONESITEM_GUILD", "[%s - %s]'s item"), name, guild);
    }
}
