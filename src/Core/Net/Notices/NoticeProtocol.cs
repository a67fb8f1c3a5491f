using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>
/// Reads what the server announces. Each reader adds the lines that are to show, in their order; for a notice that was
/// cut short it adds none and answers false.
/// </summary>
public static partial class NoticeProtocol
{
    public const ushort UniqueNotify = BargainGoods.NoticeOpcode, ArenaUpdate = FreePvpProtocol.Arena, EventState = WeatherProtocol.EventState,
        GachaAnnounce = 0x3120, FortressWar = FortressBook.Opcode, GmPunishment = 0x3405, FlagWorld = FreePvpProtocol.FlagWorldBar, TalkNotice = 0x30EC,
        FortressManage = WorldMapFortress.ManageOpcode;

    public const int MaxTextBytes = 4096;

    /// <summary>Stands for a killer whom nobody knows.</summary>
    public const string Unknown = "???";

    public const string StallLookKey = "UIIT_MSG_ITEMB_STSTALL_CHAINGE", GuildIntroChangedKey = "UIIT_MSG_GUILD_INTRODUCE_CHANGE";

    /// <summary>A notice that somebody of the server has written, without its line breaks.</summary>
    public static bool ReadChatNotice(Packet packet, out string text)
    {
        text = "";
        if (packet.RemainingRead() == 0 || packet.ReadUInt8() != (byte)ChatType.Notice || !packet.TryReadPlayerText(MaxTextBytes, out var written, lines: true))
            return false;
        text = NoticeText.WithoutBreaks(written);
        return true;
    }

    /// <param name="key">Of the text that an NPC calls out.</param>
    public static bool ReadTalkNotice(Packet packet, out string key) => packet.TryReadText(MaxTextBytes, out key);

    /// <summary>Whether somebody has written the guild a new introduction.</summary>
    public static bool IsGuildIntroChanged(Packet packet)
    {
        const byte introduction = 26, done = 1;

        return packet.RemainingRead() >= 2 && packet.ReadUInt8() == introduction && packet.ReadUInt8() == done;
    }

    /// <summary>Whether an item of the type gives the player's stall another look.</summary>
    public static bool IsStallLookChange(TypeId type) => type is { Bionic: false, IsEtc: true, T3: 3, T4: 4 };

    /// <summary>What to do with the places that only open during the war for the flag.</summary>
    /// <param name="clear">All close.</param>
    /// <param name="openZone">This one opens, if they don't close.</param>
    public static bool ReadFlagWorldZone(Packet packet, out bool clear, out uint openZone)
    {
        (clear, openZone) = (false, 0);
        if (packet.RemainingRead() == 0)
            return false;
        var state = packet.ReadUInt8();
        clear = state == FlagWarStarts;
        if (clear || state != FlagWarNews || packet.RemainingRead() < 1 + sizeof(uint) || packet.ReadUInt8() != MasterKeyTaken)
            return clear;
        openZone = packet.ReadUInt32();
        return true;
    }

    /// <summary>Null when there is nothing to celebrate.</summary>
    /// <param name="country">Of the player's people.</param>
    public static string? JobLevelUpText(NoticeTexts texts, byte job, byte country, byte oldLevel, byte newLevel)
    {
        const byte european = 1;

        if (country > european || newLevel <= oldLevel || JobWord(job) is not { } word)
            return null;
        return texts.Fill($"UIIT_STT_JOB_LVUP_{word}_CLASS", texts.T($"UIIT_STT_CLASS_{(country == european ? "EU_" : "")}{word}_{newLevel}"));
    }

    /// <summary>How the keys of texts call a job; null for none.</summary>
    public static string? JobWord(byte job) => job switch
    {
        JobProtocol.Trader => "MERCHANT",
        JobProtocol.Thief => "THIEF",
        JobProtocol.Hunter => "HUNTER",
        _ => null,
    };

    /// <summary>Texts of several lines stand in quotes in the game's files.</summary>
    public static string Quoted(string? text) => text is ['"', ..] && text.Contains('\n') ? text.Length > 1 ? text[1..^1] : "" : text ?? "";

    // Half a notice would mislead: what was added before it ended goes again.
    internal static bool Guard(List<NoticeLine> lines, Action read)
    {
        var before = lines.Count;
        try
        {
            read();
            return true;
        }
        catch (EndOfStreamException)
        {
            lines.RemoveRange(before, lines.Count - before);
            return false;
        }
    }

    internal static string Str(Packet packet) => packet.TryReadText(MaxTextBytes, out var text) ? text : throw Ended();

    internal static string PlayerStr(Packet packet) => packet.TryReadPlayerText(MaxTextBytes, out var text) ? text : throw Ended();

    static EndOfStreamException Ended() => new("a notice without its whole text");

    internal static void Sys(List<NoticeLine> lines, string text, byte type = SystemLineKind.Plain) => lines.Add(NoticeLine.ToSystem(type, text));
    internal static void Bar(List<NoticeLine> lines, string text, NotifyKind kind = NotifyKind.Warning) => lines.Add(NoticeLine.ToBar(kind, text));

    internal static void Both(List<NoticeLine> lines, string text)
    {
        Sys(lines, text);
        Bar(lines, text);
    }
}
