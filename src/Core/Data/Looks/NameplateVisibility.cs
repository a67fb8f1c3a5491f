namespace ZyrMobile.Data;

/// <summary>Which lines over heads show.</summary>
public static class NameplateVisibility
{
    /// <summary>Units; farther plates show only under the pointer.</summary>
    public const float DrawDistance = 300;

    /// <param name="sameGuild">He belongs to the player's guild, whose names have an option of their own.</param>
    public static bool PlayerName(bool isMe, bool ownOption, bool otherOption, bool guildOption, bool sameGuild) =>
        isMe ? ownOption : otherOption || guildOption && sameGuild;

    public static bool MonsterName(bool monsterOption, bool ridden) => monsterOption && !ridden;

    /// <summary>The line above a name: a guild, or a pet's owner.</summary>
    public static bool UpperLine(bool isCos, bool nameShown, bool byGuildOption, bool guildOption) =>
        isCos ? nameShown : guildOption || !byGuildOption;

    public static bool Drawn(bool hovered, float distance) => hovered || distance < DrawDistance;
}
