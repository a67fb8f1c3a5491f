namespace ZyrMobile.Data;

/// <summary>The line with the guild below a name.</summary>
public static class GuildLineRules
{
    /// <summary>The text of a post in a fortress war; null when nothing changes.</summary>
    public static string? PostKey(byte post) => post switch
    {
        0 => "",
        1 => "UIIT_STT_FORT_GUILD_COMMANDER",
        2 => "UIIT_STT_FORT_GUILD_SUBCOMMANDER",
        4 => "UIIT_STT_FORT_GUILD_BATTLEMANAGER",
        8 => "UIIT_STT_FORT_GUILD_PRODUCTMANAGER",
        16 => "UIIT_STT_FORT_GUILD_TRAINERMANAGER",
        32 => "UIIT_STT_FORT_GUILD_ENGINEER",
        _ => null,
    };

    /// <param name="fortress">The fortress that his guild holds, 0 for none.</param>
    public static bool ShowsPost(bool warHere, uint fortress, string? post) => !string.IsNullOrEmpty(post) && (warHere || fortress != 0);

    /// <param name="grant">His name in the guild.</param>
    public static string? Text(string? guild, string? grant, string? post)
    {
        if (string.IsNullOrEmpty(guild))
            return null;
        var role = string.IsNullOrEmpty(post) ? "" : $"({post})";
        return string.IsNullOrEmpty(grant) ? role == "" ? $"[{guild}]" : $"[{guild} * {role}]" : $"[{guild} * {grant}{role}]";
    }
}
