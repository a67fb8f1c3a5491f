/*
 * Reads news of the arena, the fortress wars and the flag war, and turns it into banner and system
 * lines. A leading byte tells the kind of news and so decides which fields follow; these must be
 * read in the order in which they were sent. Fixed news comes from tables of text keys, while news
 * with names or numbers has its own case. The readers of NoticeProtocol, and ReadStructureState
 * once it has matched its kind, do their work within Guard and return its result; ReadConquest
 * checks lengths itself and returns a text.
 */
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// News of the arena, of the wars for fortresses and of the one for the flag.
public static partial class NoticeProtocol
{
    // Of the war for the flag.
    const byte FlagWarStarts = 4, FlagWarNews = 255, FlagTakenByUs = 9, MasterKeyTaken = 11, FlagBrought = 16;

    /// <summary>
    /// Keyed by the packet's first byte. The same number means something else in the second byte: 9
    /// here is the end of the game, but there it is FlagTakenByUs.
    /// </summary>
    static readonly Dictionary<byte, string> flagWarStates = new()
    {
        [2] = "UIIT_MSG_FLAGWAR_STANDBY_10",
        [13] = "UIIT_MSG_FLAGWAR_STANDBY_5",
        [14] = "UIIT_MSG_FLAGWAR_STANDBY_1",
        [FlagWarStarts] = "UIIT_MSG_FLAGWAR_GAME_START",
        [9] = "UIIT_MSG_FLAGWAR_GAME_END",
    };

    /// <summary>
    /// Keyed by the second byte, which is read only after a first byte of FlagWarNews. News that
    /// carries a player's name, and the two refusals, are absent because ReadFlagWorld has cases
    /// for them.
    /// </summary>
    static readonly Dictionary<byte, string> flagWarNews = new()
    {
        [4] = "UIIT_MSG_FLAGWAR_GAME_START_NOT_ENTER",
        [5] = "UIIT_MSG_FLAGWAR_GAME_JOIN_LEVEL_ERORR",
        [6] = "UIIT_MSG_FLAGWAR_GAME_CANCEL",
        [8] = "UIIT_MSG_FLAGWAR_FLAGZONE_CANNOT_ENTER",
        [10] = "UIIT_MSG_FLAGWAR_PICKUP_FLAG_OTHERTEAM",
        [15] = "UIIT_MSG_FLAGWAR_FLAG_DROP",
        [17] = "UIIT_MSG_FLAGWAR_GAME_WIN",
        [18] = "UIIT_MSG_FLAGWAR_PLAYER_FLAG_PICKUP",
        [19] = "UIIT_MSG_FLAGWAR_PLAYER_FLAG_PICKUP",
        [22] = "UIIT_MSG_FLAGWAR_GAME_LOSE",
        [23] = "UIIT_MSG_FLAGWAR_GAME_DRAW",
    };

    // Minutes stand in some of them.
    static readonly Dictionary<byte, (string Key, int Minutes)> fortressNews = new()
    {
        [1] = ("UIIT_MSG_FORT_WAR_BEFOREBEGIN", 30),
        [2] = ("UIIT_MSG_FORT_WAR_BEGIN", 0),
        [3] = ("UIIT_MSG_FORT_WAR_BEFOREEND", 30),
        [4] = ("UIIT_MSG_FORT_WAR_BEFOREEND", 20),
        [5] = ("UIIT_MSG_FORT_WAR_BEFOREEND", 10),
        [9] = ("UIIT_MSG_FORT_WAR_BEFOREEND", 1),
        [6] = ("UIIT_MSG_FORT_WAR_END", 0),
        [19] = (RewardKey, 0),
        [21] = ("UIIT_MSG_FORTRESS_DUNGEON_CREATE_COMPLATE_MSG", 0),
        [22] = ("UIIT_MSG_FORTRESS_DUNGEON_CLOSE_COMPLATE_MSG", 0),
    };

    /// <summary>
    /// The order matters: the packet counts ranks from 1, so rank 1 is the first entry and rank 6
    /// the last.
    /// </summary>
    static readonly string[] ranks =
    [
        "SN_SKILL_ASSAULTING_SOILDER", "SN_SKILL_ELITE_ASSAULTING_SOILDER", "SN_SKILL_CENTURION", "SN_SKILL_ASSAULTING_LEADER",
        "SN_SKILL_ELITE_IMPERIAL_GUARD", "SN_SKILL_COMBAT_COMMANDER",
    ];

    /// <summary>
    /// Shared by two kinds of fortress news: 19, through the table, and 20, when a zero byte
    /// follows it.
    /// </summary>
    const string RewardKey = "UIIT_STT_FORT_REWARD_MESSAGE_MASTER";

    /// <summary>Invitations to the arena, how far it is, and what it tells the player himself.</summary>
    /// <param name="score">Gets the points that the player has just won.</param>
    public static bool ReadArena(Packet packet, NoticeTexts texts, List<NoticeLine> lines, Action<uint>? score = null) => Guard(lines, () =>
    {
        // A kind without a case adds no line. Only 255 has a second kind byte, and only there is
        // the score callback passed on.
        switch (packet.ReadUInt8())
        {
            case 0 or 1 or 2:
                Invite("UIIT_MGS_ARENA_JOIN_GUIDANCE_DISPLAY");
                Bar(lines, Q("UIIT_MGS_ARENA_JOIN_GUIDANCE_DISPLAY_NOTIFY"), NotifyKind.Notice);
                Sys(lines, Q("UIIT_MGS_ARENA_JOIN_GUIDANCE"));
                break;
            case 15:
                Invite("UIIT_MGS_ARENA_JOIN_ING2");
                Sys(lines, Q("UIIT_MGS_ARENA_JOIN_GUIDANCE"));
                break;
            case 3:
                Sys(lines, Q("UIIT_MGS_ARENA_JOIN_WINDOW_COMPLETION"));
                break;
            case 5:
                Sys(lines, Q("UIIT_MGS_ARENA_END"));
                break;
            case 8:
                Sys(lines, Q("UIIT_MGS_ARENA_START"));
                break;
            case 11 or 12:
                Sys(lines, Q("UIIT_MGS_ARENA_JOIN_ING"));
                break;
            case 13:
                StartsIn(5);
                break;
            case 14:
                StartsIn(1);
                break;
            case 255:
                ArenaMessages.Body(packet.ReadUInt8(), packet, texts, lines, score);
                break;
        }

        void Invite(string key)
        {
            // The arena's byte comes before the 16 bits of rules, and the tuple reads them in that
            // order. Each rule found in them gets a line of its own, with the same arena name.
            var (arena, rules) = (ArenaMessages.ArenaName(texts, packet.ReadUInt8()), packet.ReadUInt16());
            foreach (var rule in ArenaRule.Of(rules))
                Sys(lines, AlchemyProtocol.Format(Q(key), arena, texts.T(rule.NameKey)));
        }

        void StartsIn(int minutes)
        {
            Sys(lines, AlchemyProtocol.Format(Q("UIIT_MGS_ARENA_START_ALARM"), minutes));
            Sys(lines, texts.T("UIIT_MSG_ARENA_GAME_ENTERD_ERORR"));
        }

        string Q(string key) => Quoted(texts.T(key));
    });

    public static bool ReadFortressWar(Packet packet, NoticeTexts texts, List<NoticeLine> lines) => Guard(lines, () =>
    {
        const byte structureSpared = 10, warApplied = 12, applicationCancelled = 13, rankGranted = 14, rewards = 20;

        var kind = packet.ReadUInt8();
        // The table and the switch below share no kind, so a packet is told by one of them at
        // most. The minutes are passed for each table entry, as 0 where the text has no use for
        // them.
        if (fortressNews.TryGetValue(kind, out var news))
            Both(lines, texts.Fill(news.Key, news.Minutes));
        switch (kind)
        {
            case structureSpared:
                Bar(lines, texts.Fill("UIIT_MSG_FORT_STRUCTURE_STATUS_CANCEL"));
                break;
            case warApplied:
                Bar(lines, texts.Fill("UIIT_MSG_FORT_OFFICIAL_WARAPPLY_COMPLETE", Quoted(texts.FortressName(packet.ReadUInt32()))));
                break;
            case applicationCancelled:
                // The fortress must be read before the flag byte that chooses between the texts
                // for a union and for a war.
                var (fortress, union) = (Quoted(texts.FortressName(packet.ReadUInt32())), packet.ReadUInt8() != 0);
                Bar(lines, texts.Fill(union ? "UIIT_MSG_FORT_OFFICIAL_UNIONAPPLY_CANCEL" : "UIIT_MSG_FORT_OFFICIAL_WARAPPLY_CANCEL", fortress));
                break;
            case rankGranted:
                // A name is in the packet only when this byte is 0. Otherwise the player himself
                // is meant, and the rank follows at once.
                var who = packet.ReadUInt8() != 0 ? texts.MyName : PlayerStr(packet);
                var rank = packet.ReadUInt8();
                // A rank of 0 or above 6 leaves the title empty, but the grant is still told;
                // without a name nothing is.
                if (!string.IsNullOrEmpty(who))
                    Both(lines, texts.Fill("UIIT_MSG_FORT_BATTLERANK_GRANT", who, rank > 0 && rank <= ranks.Length ? texts.Fill(ranks[rank - 1]) : ""));
                break;
            // The condition reads a byte, which happens only for this kind. A value other than 0
            // tells nothing.
            case rewards when packet.ReadUInt8() == 0:
                Both(lines, texts.Fill(RewardKey));
                break;
        }
    });

    public static bool ReadFlagWorld(Packet packet, NoticeTexts texts, List<NoticeLine> lines) => Guard(lines, () =>
    {
        const byte refused = 20, refusedToo = 21;

        var state = packet.ReadUInt8();
        if (state != FlagWarNews)
        {
            // A state that the table lacks looks up a null key; Tell adds nothing if the text
            // comes out empty.
            Tell(texts.T(flagWarStates.GetValueOrDefault(state)));
            return;
        }
        switch (packet.ReadUInt8())
        {
            case FlagTakenByUs:
                Tell(texts.Fill("UIIT_MSG_FLAGWAR_PICKUP_FLAG_OURTEAM", PlayerStr(packet)));
                break;
            case MasterKeyTaken:
                // This value isn't used, but it must be read to reach the team and the name behind
                // it.
                packet.ReadUInt32();
                var (takers, taker) = (packet.ReadUInt8(), PlayerStr(packet));
                // Only the takers' own team is told about the key, whereas a flag that was brought
                // is told to both sides in different words.
                if (takers == texts.MyTeam)
                    Tell(texts.Fill("UIIT_MSG_FLAGWAR_PICKUP_MASTERKEY", taker));
                break;
            case FlagBrought:
                var (team, bringer) = (packet.ReadUInt8(), PlayerStr(packet));
                Tell(team == texts.MyTeam ? texts.Fill("UIIT_MSG_FLAGWAR_FLAG_MISSION_CLEAR", bringer) : texts.T("UIIT_MSG_FLAGWAR_FLAG_MISSION_FAIL"));
                break;
            // Refusals go to the system lines alone, without the banner that Tell would add.
            case refused or refusedToo:
                Sys(lines, texts.T("UIIT_MSG_FLAGWAR_GAME_ENTERD_ERORR"));
                break;
            case var news:
                Tell(texts.T(flagWarNews.GetValueOrDefault(news)));
                break;
        }

        void Tell(string text)
        {
            if (text.Length == 0)
                return;
            // The texts mark a line break with a backslash and an n as two characters. The banner
            // gets a space instead; the system line gets the text as it is.
            Bar(lines, text.Replace(@"\n", " "), NotifyKind.Quest);
            Sys(lines, text);
        }
    });
}

// What falls in a fortress war.
public static partial class SystemLines
{
    /// <summary>A structure of a fortress falls.</summary>
    /// <param name="structureOn">What stands on a place of the fortress; null for nothing known.</param>
    public static bool ReadStructureState(Packet packet, NoticeTexts texts, List<NoticeLine> lines, Func<uint, RefObject?> structureOn)
    {
        const byte structureState = 11;
        const ushort inRuins = 1;

        // An empty packet or another kind gives false before Guard is entered. The kind byte has
        // been consumed by then if there was one.
        return packet.RemainingRead() > 0 && packet.ReadUInt8() == structureState && NoticeProtocol.Guard(lines, () =>
        {
            packet.ReadUInt64();
            var (zone, state) = (packet.ReadUInt32(), packet.ReadUInt16());
            if (structureOn(zone) is not { } structure)
                return;
            // Only a headquarters has a guild's name behind the state, so the name may be read
            // only after the structure's type is known.
            var isHeadquarters = structure.Type is { Bionic: true, T1: 1, T2: 2, T3: 5, T4: 5 };
            var guild = isHeadquarters ? NoticeProtocol.Str(packet) : "";
            var name = texts.T(structure.NameStrId);
            // A headquarters has fallen at state 0, other structures when the lowest bit is set: 3
            // counts as ruins, 2 does not.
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

        // Kind and fortress take 1 + 4 bytes. Checking for both first lets a shorter packet give
        // null without being read.
        if (packet.RemainingRead() < 1 + sizeof(uint) || packet.ReadUInt8() != conquered)
            return null;
        var fortress = packet.ReadUInt32();
        return packet.TryReadText(NoticeProtocol.MaxTextBytes, out var guild)
            ? texts.Fill("UIIT_MSG_FORT_WAR_CONQUER", guild, texts.FortressName(fortress))
            : null;
    }
}
