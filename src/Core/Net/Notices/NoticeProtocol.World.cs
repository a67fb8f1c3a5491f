/*
 * Reads news of the world: monsters, badges, teleports, shrines, tombs, events and prizes.
 * ReadUniqueNotify looks its 16-bit kind up in a table of fixed texts first, then goes through the
 * kinds that carry fields, and hands an unrecognised kind back through code so that the caller can
 * look for a text elsewhere. ReadEventState and ReadGacha each read a packet of their own. Names
 * of monsters and prizes depend on the ObjectNameKey lookup in the texts; without a name, no line
 * is added.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Net;

// News of the world: what opens and closes, events and prizes.
public static partial class NoticeProtocol
{
    // What a notice of the world tells first.
    const ushort MonsterAppeared = 3077, MonsterKilled = 3078, BadgeWon = 3079, FlightAnger = 3092, FlightLeaves = 3093, NamedText = 3094,
        ShrineOpens = 3095, ShrineIsFor = 3096, ShrineSilent = 3097, TombCloses = 3098, PlacedText = 3100;
    /// <summary>
    /// Recognised by ReadUniqueNotify, but it adds no line there and leaves code at 0.
    /// </summary>
    internal const ushort TombRefuses = 3099;

    static readonly Dictionary<ushort, string> plainWorldNews = new()
    {
        [3088] = "UIIT_TQ_F4_TELEPORT_OPEN",
        [3089] = "UIIT_TQ_F4_TELEPORT_CLOSE",
        [3090] = "UIIT_MSG_QUEST_ROC_APPEAR",
        [3091] = "UIIT_MSG_QUEST_ROC_DISAPPEAR",
    };

    /// <summary>
    /// Endings of text keys. The packet counts badges from 1, so badge 1 is BLUEDRAGON; 0 and
    /// numbers above 4 are passed over.
    /// </summary>
    static readonly string[] badges = ["BLUEDRAGON", "PHOENIX", "WHITETIGER", "TURTLE"];

    /// <param name="code">What the notice tells when it is nothing of the above; <see cref="ServerMessages.Notify"/> has texts for some.</param>
    public static bool ReadUniqueNotify(Packet packet, NoticeTexts texts, List<NoticeLine> lines, out ushort code)
    {
        // A lambda can't assign an out parameter, so the kind travels through this local. It stays
        // 0 for each kind that is handled here.
        ushort unknown = 0;
        var isWhole = Guard(lines, () =>
        {
            var kind = packet.ReadUInt16();
            if (plainWorldNews.TryGetValue(kind, out var key))
            {
                Both(lines, texts.T(key));
                return;
            }
            switch (kind)
            {
                case MonsterAppeared:
                    AddMonster(packet.ReadUInt32(), killer: null);
                    break;
                case MonsterKilled:
                    AddMonster(packet.ReadUInt32(), PlayerStr(packet));
                    break;
                case BadgeWon:
                    var (badge, winner) = (packet.ReadUInt8(), PlayerStr(packet));
                    if (badge > 0 && badge <= badges.Length)
                        Bar(lines, texts.Fill("UIIT_MSG_EVENT_051021_BADGEGAIN_" + badges[badge - 1], winner));
                    break;
                case FlightAnger:
                    var times = packet.ReadUInt8();
                    // The count has two special values: 255 means once more and 0 the start. Any
                    // other number is put into the general text.
                    Both(lines, times == byte.MaxValue
                        ? texts.Fill("UIIT_MSG_QUEST_ROC_BERSERKER_AGAIN")
                        : texts.Fill(times == 0 ? "UIIT_MSG_QUEST_ROC_BERSERKER_START" : "UIIT_MSG_QUEST_ROC_BERSERKER", times));
                    break;
                case FlightLeaves:
                    Both(lines, texts.Fill("UIIT_MSG_QUEST_ROC_BYEBYE", packet.ReadUInt8()));
                    break;
                case NamedText:
                    Both(lines, texts.T(Str(packet)));
                    break;
                case ShrineOpens:
                    // Both bytes are read before the shrine is checked; an unknown shrine has a
                    // null name and gets no line.
                    var (shrine, minutes) = (ShrineName(packet.ReadUInt8(), texts), packet.ReadUInt8());
                    if (shrine != null)
                        Both(lines, texts.Fill("UIIT_MSG_EGYPT_SHRINE_ENTRANCE_ALARM", shrine, minutes));
                    break;
                case ShrineIsFor:
                    Both(lines, ShrineCompany(packet.ReadUInt8(), packet.ReadUInt8(), texts));
                    break;
                case TombCloses:
                    Both(lines, texts.Fill("UIIT_MSG_EGYPT_DUNGEON_DESTROY_ALARM", packet.ReadUInt8()));
                    break;
                case PlacedText:
                    AddPlaced(packet.ReadUInt8(), texts.T(Str(packet)));
                    break;
                // These are listed, though they say nothing, so that they don't reach the default
                // and get reported as unknown.
                case ShrineSilent or TombRefuses:
                    break;
                default:
                    unknown = kind;
                    break;
            }
        });
        code = unknown;
        return isWhole;

        void AddMonster(uint id, string? killer)
        {
            // The lookup may be absent and may find nothing; both end without a line. A null
            // killer means that the monster has appeared.
            if (texts.ObjectNameKey?.Invoke(id) is { Length: > 0 } name)
                Both(lines, killer == null ? Appears(name, texts) : Dies(name, killer, texts));
        }

        void AddPlaced(byte place, string text)
        {
            // 1 puts the text on the banner and 2 among the system lines; other places show
            // nothing.
            if (place == 1)
                Bar(lines, text);
            else if (place == 2)
                Sys(lines, text);
        }
    }

    /// <param name="known">Whether the game files list an event.</param>
    public static bool ReadEventState(Packet packet, NoticeTexts texts, List<NoticeLine> lines, Func<uint, bool> known)
    {
        const uint announced = 1;

        if (!WeatherProtocol.TryReadEvent(packet, out var id, out var state))
            return false;
        // Only event 1 is told, and only with state 0 or 1. Whatever else could be read still
        // returns true, since the result tells whether the packet was readable.
        if (id == announced && state <= 1 && known(id))
            Both(lines, texts.T(state == 1 ? "UIIT_MSG_EVENT_START" : "UIIT_MSG_EVENT_END"));
        return true;
    }

    /// <summary>Somebody has won a prize.</summary>
    public static bool ReadGacha(Packet packet, NoticeTexts texts, List<NoticeLine> lines) => Guard(lines, () =>
    {
        var (prize, number) = (packet.ReadUInt32(), packet.ReadUInt16());
        // The lookup gives the key of a name, not the name, so it goes through T before it is put
        // into the text.
        if (texts.ObjectNameKey?.Invoke(prize) is { Length: > 0 } name)
            Bar(lines, texts.Fill("UIIT_MSG_GACHA_ANNOUNCE", texts.T(name), number));
    });

    /// <summary>
    /// Two names are joined by ]/[ so that a text with brackets around its place shows each name in
    /// its own pair, as in [A]/[B].
    /// </summary>
    static string? ShrineName(byte shrine, NoticeTexts texts) => shrine switch
    {
        0 => $"{texts.T("SN_ZONE_21837_2")}]/[{texts.T("SN_ZONE_21836_2")}",
        1 => texts.T("SN_ZONE_21836_4"),
        2 => $"{texts.T("SN_ZONE_21835_3")}]/[{texts.T("SN_ZONE_21835_5")}",
        _ => null,
    };

    static string ShrineCompany(byte shrine, byte company, NoticeTexts texts)
    {
        var everybody = texts.T("UIIT_STT_EGYPT_SHRINE_ENTRANCE_UNION_ALL");
        var name = ShrineName(shrine, texts) ?? "";
        // Shrine 1 has its own text for company 0; at the other shrines the same number gives the
        // word for an empty one.
        if ((shrine, company) == (1, 0))
            return texts.Fill("UIIT_MSG_EGYPT_SHRINE_ENTRANCE_UNION_ALARM_04", everybody, name);
        return texts.Fill("UIIT_MSG_EGYPT_SHRINE_ENTRANCE_UNION_ALARM_01", company switch
        {
            0 => texts.T("UIIT_STT_EGYPT_SHRINE_ENTRANCE_UNION_EMPTY"),
            1 => $"{texts.T("UIIT_PAG_COMPANY_MERCHANT")} / {texts.T("UIIT_PAG_COMPANY_HENTER")}",
            2 => texts.T("UIIT_PAG_COMPANY_THIEF"),
            3 => everybody,
            _ => "",
        }, name);
    }
}
