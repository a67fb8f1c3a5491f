using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

// What the server tells of the guild and its union.
public sealed partial class ZyrGuildFeature
{
    void HandleNotices()
    {
        On(GuildProtocol.InfoBegin, _ => info.Begin());
        On(GuildProtocol.InfoData, packet =>
        {
            if (!info.Add(packet))
                Log.Warning($"[ZyrMobile] guild data over {MaxInfoBytes} bytes refused");
        });
        On(GuildProtocol.InfoEnd, _ => OnInfo(info.End()));
        On(GuildProtocol.Update, OnUpdate);
        On(GuildProtocol.UnionInfo, packet => Follow(GuildProtocol.TryReadUnion(packet, Guild), packet, "union data"));
        On(UnionProtocol.CrestChanged, packet => Follow(UnionProtocol.TryApplyCrest(packet, Guild, out _, out _), packet, "crest change"));
        On(GuildProtocol.PositionChanged, packet =>
        {
            if (GuildProtocol.TryReadPositionChanged(packet, out var name, out var position) && Guild.Find(name) is { } member)
                member.SiegePosition = position;
            Changed(tags: false);
        });
        On(GuildProtocol.GrantNameChanged, packet =>
        {
            if (!GuildProtocol.TryReadGrantNameChanged(packet, out var name, out var title))
                return;
            if (Guild.Find(name) is { } member)
                member.GrantName = title;
            tags.SetTitle(name, title);
            Changed(tags: false);
        });
        On(GuildProtocol.PlayerGuild, packet =>
        {
            if (GuildProtocol.TryReadPlayerGuild(packet, out var uid, out _, out var guild, out var title) && guild.Length > 0)
                tags.Set(World.Find(uid), guild, title);
        });
        On(GuildProtocol.GuildLineCleared, packet =>
        {
            if (GuildProtocol.TryReadGuildLineCleared(packet, out var uid))
                tags.ClearLine(uid);
        });
    }

    void OnInfo(Packet? packet)
    {
        if (packet == null)
            return;
        if (!GuildProtocol.TryReadInfo(packet, Guild))
            Log.Warning($"[ZyrMobile] guild data cut short: \"{Guild.Name}\" with {Guild.Members.Count} members in {packet.GetBytes().Length} bytes");
        Changed();
        keeper.Rewrite();
    }

    void OnUpdate(Packet packet)
    {
        var understood = GuildProtocol.TryApplyUpdate(packet, Guild, MyName, news);
        Follow(understood, packet, "guild update", tags: news.LeftGuild || news.UnionChanged || GuildNameColors.RecoloursOnUpdate(packet.GetBytes()));
        for (var i = 0; i < news.Count; i++)
        {
            var line = news[i];
            var text = Fill(line.Key, line.Fallback, line.Arg1 ?? "", line.Arg2 ?? "");
            if (line.System)
                World.Notice(text);
            if (line.Bar is { } bar)
                World.Notify(bar, text);
        }
        if (news.LeftGuild)
        {
            window?.Close();
            keeper.CloseStorage();
        }
        keeper.Rewrite();
    }

    void Follow(bool understood, Packet packet, string what, bool tags = true)
    {
        if (!understood)
            Log.Warning($"[ZyrMobile] broken {what} (0x{packet.Opcode:X4})");
        Changed(tags);
    }
}
