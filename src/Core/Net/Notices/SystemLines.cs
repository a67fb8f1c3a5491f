using System.Globalization;
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>
/// What the server tells beside its great news, a part for each subject. Readers add lines as those of
/// <see cref="NoticeProtocol"/> do, and answer false for what is no such notice or was cut short.
/// </summary>
public static partial class SystemLines
{
    public const string WorldFile = "gameworlddata.txt", EventFile = "eventdata.txt";

    const int MostRows = 4096, MostRunningEvents = 255;
    const uint AnnouncedEvent = 1;

    /// <summary>What the account has left.</summary>
    public static bool ReadBillingNotice(Packet packet, NoticeTexts texts, List<NoticeLine> lines)
    {
        if (!LobbyUnity.TryReadNotice(packet, out var notice))
            return false;
        NoticeProtocol.Sys(lines, LobbyUnity.NoticeText(notice, texts.Text));
        return true;
    }

    /// <summary>Tells of an event that was on before the player came.</summary>
    /// <param name="known">Whether the game files list it.</param>
    public static string? RunningEvents(IEnumerable<uint> events, Func<uint, bool> known, NoticeTexts texts) =>
        events.Take(MostRunningEvents).Contains(AnnouncedEvent) && known(AnnouncedEvent) ? texts.T("UIIT_MSG_EVENT_START") : null;

    /// <summary>The code names of worlds by their numbers.</summary>
    public static Dictionary<ushort, string> ParseWorldCodes(IEnumerable<string> lines)
    {
        Dictionary<ushort, string> codes = [];
        foreach (var line in lines.Take(MostRows))
            if (line.Split('\t', 3) is [var id, var code, ..] && ushort.TryParse(id, CultureInfo.InvariantCulture, out var number))
                codes.TryAdd(number, code.Trim());
        return codes;
    }

    /// <summary>The events that the game files list.</summary>
    public static HashSet<uint> ParseEvents(IEnumerable<string> lines)
    {
        HashSet<uint> events = [];
        foreach (var line in lines.Take(MostRows))
            if (uint.TryParse(line.Split('\t', 2)[0], CultureInfo.InvariantCulture, out var id))
                events.Add(id);
        return events;
    }
}
