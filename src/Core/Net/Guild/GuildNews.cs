/*
 * Collects the lines a player is told after one guild change, together with flags that say whether
 * he left his guild or his union changed. GuildProtocol.TryApplyUpdate calls Reset and then the
 * named methods below, which pass a text key, a fallback and arguments through Say or straight to
 * Add. Callers read the lines by index up to Count, or only the newest through Key, Fallback, Arg1
 * and Arg2. One object can serve change after change, so its content has to be used before the
 * next Reset.
 */
using System.Globalization;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What the player is told after a change of his guild. One record serves all changes.</summary>
public sealed class GuildNews
{
    public const int MaxLines = 64;

    /// <param name="System">Shown as a notice.</param>
    /// <param name="Bar">Shown in the middle of the screen too.</param>
    public readonly record struct Line(string Key, string Fallback, string? Arg1, string? Arg2, bool System, NotifyKind? Bar);

    readonly Line[] lines = new Line[MaxLines];
    /// <summary>
    /// Kept apart from the array, so that the newest line is there even when the array is full.
    /// After Reset it is default, its strings are null, and the properties below turn them into "".
    /// </summary>
    Line last;

    public int Count { get; private set; }

    /// <summary>The last line, also one for which there was no room.</summary>
    public string Key => last.Key ?? "";
    public string Fallback => last.Fallback ?? "";
    public string Arg1 => last.Arg1 ?? "";
    public string Arg2 => last.Arg2 ?? "";

    public bool LeftGuild { get; set; }
    public bool UnionChanged { get; set; }

    public Line this[int index] => index >= 0 && index < Count ? lines[index] : throw new ArgumentOutOfRangeException(nameof(index));

    /// <summary>
    /// Only Count goes back to 0; old entries stay in the array, out of reach because the indexer
    /// refuses any index from Count on.
    /// </summary>
    public void Reset()
    {
        (Count, last) = (0, default);
        LeftGuild = UnionChanged = false;
    }

    internal void Disbanded(string guild) => Add("UIIT_MSG_GUILD_BREAK_RESULT", "[%s]guild has been disbanded.", guild, null, system: true, NotifyKind.Notice);
    internal void ILeft(string guild) => Say("UIIT_MSG_GUILD_EXIT_RESULT", "Have left [%s]guild.", guild);
    internal void Expelled(string member) => Say("UIIT_MSG_GUILD_EXPULSION_RESULT", "[%s]has been banned from the guild", member);
    internal void Joined(string member) => Say("UIIT_MSG_GUILD_JOIN_RESULT", "[%s]has joined your guild.", member);
    internal void LoggedOn(string member) => Say("UIIT_MSG_GUILD_CONNECT", "Guild member [%s]has logged on.", member);
    internal void LoggedOff(string member) => Say("UIIT_MSG_GUILD_DISCONNECT", "Guild member [%s]has logged off.", member);
    /// <summary>
    /// The argument is text although the fallback has %d, because Line carries strings only.
    /// </summary>
    internal void LevelUp(byte level) =>
        Say("UIIT_MSG_GUILD_LEVEL_UP_RESULT", "Guild level has been increased to %d.", level.ToString(CultureInfo.InvariantCulture));

    /// <summary>The master's notice, when the player comes.</summary>
    internal void Notice(string title) => Say("UIIT_MSG_GUILD_CONNECT_NOTICE", "\"Guild post \"\"%s\"\"\"", title);
    internal void NoticeChanged() =>
        Add("UIIT_MSG_GUILD_COMMON_KNOW_REMIND_UPDATE", "Guild notice has been refreshed.", null, null, system: false, NotifyKind.Warning);

    internal void WarRefused(string guild) =>
        Add("UIIT_MSG_GUILDWAR_WARREFUSAL", "[%s]guild refused to participate in the war.", guild, null, system: true, NotifyKind.Warning);
    internal void UnionJoined(string guild) => Say("UIIT_MSG_GUILD_ALLY_JOIN_RESULT", "An alliance with [%s]guild has been formed.", guild);
    internal void UnionLeft(string guild) => Say("UIIT_MSG_GUILD_ALLY_EXIT_RESULT", "[%s]guild has left the alliance.", guild);
    internal void UnionExpelled(string guild) =>
        Say("UIIT_MSG_GUILD_RESPECT_ALLY_EXPEL_RESULT", "[%s]guild has been banned from the guild alliance.", guild);
    internal void UnionBroken() => Say("UIIT_MSG_QUESTION_GUILD_RESPECT_ALLY_BREAKUP", "Guild alliance has been broken.");

    public void Say(string key, string fallback, string? arg = null) => Add(key, fallback, arg, null, system: true, bar: null);

    /// <summary>
    /// Past MaxLines a line is not stored, but still becomes the last one: after 65 calls Count is
    /// 64 and Key is that of the 65th.
    /// </summary>
    public void Add(string key, string fallback, string? arg1, string? arg2, bool system, NotifyKind? bar)
    {
        last = new(key, fallback, arg1, arg2, system, bar);
        if (Count < MaxLines)
            lines[Count++] = last;
    }
}
