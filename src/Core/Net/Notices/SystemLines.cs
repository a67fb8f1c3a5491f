using System.Globalization;
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>
/// What the server tells beside its great news: safe trade, academies, structures of fortresses, tombs, points. Readers add
/// lines as those of <see cref="NoticeProtocol"/> do, and answer false for what is no such notice or was cut short.
/// </summary>
public static partial class SystemLines
{
    public const ushort SafeTrade = 0x34D5, AcademyBuffTime = 0x3C82, AcademyBuff = 0xB483;

    public const string WorldFile = "gameworlddata.txt", EventFile = "eventdata.txt";

    const int MostRows = 4096, MostRunningEvents = 255;
    const uint AnnouncedEvent = 1;

    /// <param name="hasBegun">The NPC who runs it has told that the player's safe trade is under way, and how far.</param>
    public static bool ReadSafeTrade(Packet packet, NoticeTexts texts, List<NoticeLine> lines, bool hasBegun) => NoticeProtocol.Guard(lines, () =>
    {
        const byte refused = 0, state = 1, tooMany = 65, progress = 80;

        switch (packet.ReadUInt8())
        {
            case refused when packet.ReadUInt8() == tooMany:
                NoticeProtocol.Sys(lines, texts.T("UIIT_MSG_SAFETRADE_NUMBER_ERR_LIMIT"));
                break;
            case state:
                var (kind, done, allowed) = (packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt8());
                if (kind == progress && !hasBegun)
                    NoticeProtocol.Bar(lines, texts.Fill("UIIT_MSG_SAFETRADE_PROGRESS", done, allowed));
                break;
        }
    });

    /// <summary>Whether the player is on a safe trade now; null when that doesn't change.</summary>
    public static bool? SafeTradeRuns(Packet packet) => packet.RemainingRead() == 0 ? null : packet.ReadUInt8() switch
    {
        1 => true,
        0 when packet.RemainingRead() > 0 => false,
        _ => null,
    };

    public static bool ReadAcademyBuffTime(Packet packet, NoticeTexts texts, List<NoticeLine> lines) => NoticeProtocol.Guard(lines, () =>
    {
        const byte savedTimeOver = 7;

        if (packet.ReadUInt8() == savedTimeOver)
            NoticeProtocol.Sys(lines, texts.T("UIIT_CTL_TC_SAVE_BUFF_TIME_OVER"));
    });

    /// <summary>Who in the player's academy got a buff from his guardian.</summary>
    public static bool ReadAcademyBuff(Packet packet, NoticeTexts texts, List<NoticeLine> lines, Academy? academy) => NoticeProtocol.Guard(lines, () =>
    {
        const byte given = 0, refused = 2;

        switch (packet.ReadUInt8())
        {
            case given:
                for (var left = packet.ReadUInt8(); left > 0; left--)
                {
                    packet.ReadUInt32();
                    var member = packet.ReadUInt32();
                    packet.ReadUInt32();
                    if (academy is { Exists: true } && academy.Find(member) is { } who && who.Name != academy.GuardianName)
                        NoticeProtocol.Sys(lines, texts.Fill("UIIT_MSG_TC_RECIEVE_BUFF", who.Name));
                }
                break;
            case refused:
                NoticeProtocol.Sys(lines, texts.T("UIIT_MSG_TC_PASS_ERROR"));
                break;
        }
    });

    /// <summary>A structure of a fortress falls.</summary>
    /// <param name="structureOn">What stands on a place of the fortress; null for nothing known.</param>
    public static bool ReadStructureState(Packet packet, NoticeTexts texts, List<NoticeLine> lines, Func<uint, RefObject?> structureOn)
    {
        const byte structureState = 11;
        const ushort inRuins = 1;

        return packet.RemainingRead() > 0 && packet.ReadUInt8() == structureState && NoticeProtocol.Guard(lines, () =>
        {
            packet.ReadUInt64();
            var (zone, state) = (packet.ReadUInt32(), packet.ReadUInt16());
            if (structureOn(zone) is not { } structure)
                return;
            var isHeadquarters = structure.Type is { Bionic: true, T1: 1, T2: 2, T3: 5, T4: 5 };
            var guild = isHeadquarters ? NoticeProtocol.Str(packet) : "";
            var name = texts.T(structure.NameStrId);
            if (isHeadquarters && state == 0)
                NoticeProtocol.Both(lines, texts.Fill("UIIT_MSG_FORT_CAMP_STATUS_DESTROY", guild, name));
            else if ((state & inRuins) != 0)
                NoticeProtocol.Both(lines, texts.Fill("UIIT_MSG_FORT_STRUCTURE_STATUS_DESTROY", name));
        });
    }

    /// <summary>Who has taken a fortress; null when the notice tells something else.</summary>
    public static string? ReadConquest(Packet packet, NoticeTexts texts)
    {
        const byte conquered = 8;

        if (packet.RemainingRead() < 1 + sizeof(uint) || packet.ReadUInt8() != conquered)
            return null;
        var fortress = packet.ReadUInt32();
        return packet.TryReadText(NoticeProtocol.MaxTextBytes, out var guild)
            ? texts.Fill("UIIT_MSG_FORT_WAR_CONQUER", guild, texts.FortressName(fortress))
            : null;
    }

    /// <summary>The player may not enter a tomb of this difficulty.</summary>
    /// <param name="worldCode">The code name of a world by its number.</param>
    public static bool ReadTombRefusal(Packet packet, NoticeTexts texts, List<NoticeLine> lines, Func<ushort, string?> worldCode) =>
        packet.RemainingRead() >= 2 * sizeof(ushort) && packet.ReadUInt16() == NoticeProtocol.TombRefuses && NoticeProtocol.Guard(lines, () =>
        {
            var zone = worldCode(packet.ReadUInt16()) switch
            {
                "INS_PHARAOH_NOVICE" => "SN_ZONE_21836_10",
                "INS_PHARAOH_EXPERT" => "SN_ZONE_21836_11",
                "INS_PHARAOH_MASTER" => "SN_ZONE_21836_12",
                _ => null,
            };
            if (zone != null)
                NoticeProtocol.Sys(lines, texts.Fill("UIIT_MSG_EGYPT_TOMB_ENTRANCE_CONDITION_ERROR_04", texts.T(zone)));
        });

    /// <summary>The player has points for tombs again.</summary>
    public static bool ReadApPoints(Packet packet, NoticeTexts texts, List<NoticeLine> lines)
    {
        const byte tombPoints = 16;

        if (packet.RemainingRead() < 1 + sizeof(uint) || packet.ReadUInt8() != tombPoints)
            return false;
        NoticeProtocol.Sys(lines, texts.Fill("UIIT_STT_EGYPT_AP_POINT_RECOVER_RESULT", packet.ReadUInt32()));
        return true;
    }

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
