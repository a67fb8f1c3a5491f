namespace ZyrMobile.Stage.Game;

// The title that a guild's master gives a member.
public sealed partial class ZyrGuildFeature
{
    const int TitleQuestion = 23;
    const ushort BadTitle = 0x4C4D;

    public void AskGrantName(GuildMember member)
    {
        var (id, name) = (member.Id, member.Name);
        World.AskText(Fill("UIIT_MSG_GUILD_NAME_GRANT_INPUT", "Enter the title to address [%s]", name), member.GrantName,
            GuildProtocol.GrantNameLimit + 1, numeric: false, typed =>
            {
                if (typed?.Trim() is not { } title)
                    return;
                if (title.Length is 0 or > GuildProtocol.GrantNameLimit || !IsAllowedGrantName(title))
                {
                    SayError(BadTitle);
                    return;
                }
                World.AskNumbered(TitleQuestion, Fill("UIIT_MSG_GUILD_QUESTION_NAME_GRANT", "Will you address [%s]as [%s]?", name, title), yes =>
                {
                    if (yes)
                        Send(GuildProtocol.SetGrantName(id, title));
                });
            });
    }

    /// <summary>A title may have letters, digits, '_' and '-'.</summary>
    public static bool IsAllowedGrantName(string title) => title.All(static c => char.IsAsciiLetterOrDigit(c) || c is '_' or '-');
}
