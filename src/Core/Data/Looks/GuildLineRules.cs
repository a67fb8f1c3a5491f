using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>What the line with the guild says at a name. Its colour stands in <see cref="GuildNameColors"/>, its place in <see cref="NameplateRules"/>.</summary>
public static class GuildLineRules
{
    /// <summary>Letters of a name, which a server may send at any length.</summary>
    const int MostLetters = 32;

    /// <summary>The text of a post in a fortress war; null when nothing changes.</summary>
    public static string? PostKey(byte post) => post == GuildProtocol.PositionNone ? "" : GuildProtocol.PositionKey(post);

    /// <param name="fortress">The fortress that his guild holds, 0 for none.</param>
    public static bool ShowsPost(bool warHere, uint fortress, string? post) => !string.IsNullOrEmpty(post) && (warHere || fortress != 0);

    /// <param name="grant">His name in the guild.</param>
    public static string? Text(string? guild, string? grant, string? post)
    {
        if (string.IsNullOrEmpty(guild))
            return null;
        (guild, grant) = (Cut(guild), Cut(grant));
        var role = string.IsNullOrEmpty(post) ? "" : $"({post})";
        return string.IsNullOrEmpty(grant) ? role == "" ? $"[{guild}]" : $"[{guild} * {role}]" : $"[{guild} * {grant}{role}]";
    }

    static string? Cut(string? name) => name?.Length > MostLetters ? name[..MostLetters] + "…" : name;
}
