/*
 * Connects each kind of server announcement with the reader that words it. Most go through the
 * inherited Tell, which collects the reader's lines and shows them as banners or system lines.
 * Unique notices try the table from the client's files first and fall back to the built-in reader;
 * flag packets also open or clear the navigation's event zones. The table is loaded on first use,
 * and the gate for talk notices is reset on detaching.
 */
using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Shows what the server announces: on the banners, and among the system messages where one can read it again.</summary>
/// <param name="eventKnown">Whether the game files list an event.</param>
/// <param name="notifications">Shows those that the server's files word themselves.</param>
public sealed class ZyrNoticeFeature(Func<uint, bool> eventKnown, Func<ZyrTextNotificationFeature?> notifications) : NoticeFeature
{
    readonly TalkNoticeGate talkGate = new();
    UniqueNotifications? uniqueTable;

    /// <summary>
    /// Loads once. A failed load is kept as well, as the table parsed from null, so the file isn't
    /// tried again for each notice.
    /// </summary>
    UniqueNotifications UniqueTable => uniqueTable ??= LoadUniques();

    protected override void Attached()
    {
        On(NoticeProtocol.UniqueNotify, OnUniqueNotify);
        On(NoticeProtocol.ArenaUpdate, packet => Tell(packet, (packet, texts, lines) =>
            NoticeProtocol.ReadArena(packet, texts, lines, score => CombatPresenter.ShowArenaScore(World, score))));
        On(NoticeProtocol.EventState, packet => Tell(packet, (packet, texts, lines) => NoticeProtocol.ReadEventState(packet, texts, lines, eventKnown)));
        On(NoticeProtocol.GachaAnnounce, packet => Tell(packet, NoticeProtocol.ReadGacha));
        On(NoticeProtocol.GmPunishment, packet => Tell(packet, NoticeProtocol.ReadGmPunishment));
        Observe(NoticeProtocol.FortressWar, packet => Tell(packet, NoticeProtocol.ReadFortressWar));
        Observe(NoticeProtocol.FlagWorld, packet => Tell(packet, NoticeProtocol.ReadFlagWorld));
        Observe(NoticeProtocol.FlagWorld, OnFlagZone);
        Observe(NoticeProtocol.TalkNotice, OnTalkNotice);
        Observe(NoticeProtocol.FortressManage, packet =>
        {
            if (NoticeProtocol.IsGuildIntroChanged(packet))
                World.Warn(Texts.T(NoticeProtocol.GuildIntroChangedKey));
        });
        Observe(ChatProtocol.Receive, packet =>
        {
            if (NoticeProtocol.ReadChatNotice(packet, out var text))
                World.Notify(NotifyKind.Notice, text);
        });
    }

    protected override void Detached() => talkGate.Reset();

    void OnUniqueNotify(Packet packet)
    {
        // The table is only loaded once there is game data. When it reads the packet, the matter
        // ends here, even if notice is null and nothing is shown.
        if (World.Data is { } data && UniqueTable.Read(packet, data, out var notice))
        {
            if (notice is { } own)
                notifications()?.Show(own);
            return;
        }
        // The table may have read part of the packet before giving up, so the second reader starts
        // over.
        packet.SeekRead(0, SeekOrigin.Begin);
        ushort code = 0;
        // The reader sets code while Tell runs, so Tell has to stand before the test of code. A
        // code of 0 brings no server message.
        if (Tell(packet, (packet, texts, lines) => NoticeProtocol.ReadUniqueNotify(packet, texts, lines, out code)) && code != 0)
            World.ServerMessage(ServerMessages.Notify, code);
    }

    static void OnFlagZone(Packet packet)
    {
        if (!NoticeProtocol.ReadFlagWorldZone(packet, out var clear, out var zone))
            return;
        if (clear)
            ZyrNavigation.EventZones.FlagWorldClear();
        else
            ZyrNavigation.EventZones.FlagWorldOpen(zone);
    }

    void OnTalkNotice(Packet packet)
    {
        // The gate is asked only about a key that was really read, and is told whether an NPC
        // window is open at that moment.
        if (NoticeProtocol.ReadTalkNotice(packet, out var key) && talkGate.ShouldShow(key, World.NpcWindow is { IsOpen: true }))
            World.Notify(NotifyKind.Quest, Texts.T(key));
    }

    /// <summary>
    /// A file that can't be read or parsed is logged and costs only its own wordings: the caller
    /// gets a table all the same and never sees the exception.
    /// </summary>
    static UniqueNotifications LoadUniques()
    {
        try
        {
            return UniqueNotifications.Parse(ClientFiles.ReadMedia(UniqueNotifications.FileName));
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] {UniqueNotifications.FileName}: {failure.Message}");
            return UniqueNotifications.Parse(null);
        }
    }
}
