using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The small boxes of the guild's window. Each is built when it is first asked for.</summary>
public sealed class GuildDialogs(WindowContext context, ZyrGuildFeature feature)
{
    NoticeWriteBox? notice;
    GuildLevelUpBox? levelUp;
    GuildPointsBox? points;
    GuildPositionBox? position;

    public void OpenNoticeWrite(string title, string text) => (notice ??= new(context, "Guild notice", (GuildProtocol.NoticeTitleLimit, GuildProtocol.NoticeTextLimit), feature.SetNotice)).Open(title, text);

    /// <returns>False without a guild.</returns>
    public bool OpenLevelUp(uint npcUid)
    {
        if (!feature.Guild.Exists)
            return false;
        (levelUp ??= new(context, feature)).Open(npcUid);
        return levelUp.IsOpen;
    }

    public void OpenPointUp()
    {
        if (feature.Guild.Exists)
            (points ??= new(context, feature)).Open();
    }

    public void OpenPosition(GuildMember member) => (position ??= new(context, feature)).Open(member.Id);

    public void CloseAll()
    {
        foreach (var box in (ReadOnlySpan<GameWindow?>)[notice, levelUp, points, position])
            box?.Close();
    }

    public void Destroy()
    {
        foreach (var box in (ReadOnlySpan<GameWindow?>)[notice, levelUp, points, position])
            box?.Dispose();
        (notice, levelUp, points, position) = (null, null, null, null);
    }
}
