using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>What the arena tells one player: whether he got in, what he won, who has the flag.</summary>
public static class ArenaMessages
{
    const int EndGuidanceSeconds = 10;

    static readonly string[] arenas = ["UIIT_STT_ARENA_RANDOMMATCH", "UIIT_STT_ARENA_PARTY", "UIIT_STT_ARENA_GUILD", "UIIT_STT_ARENA_JOB"];

    // Those that name nobody and nothing.
    static readonly Dictionary<byte, string> plain = new()
    {
        [2] = "UIIT_MGS_ARENA_ALREADY_JOIN_ERR",
        [3] = "UIIT_MGS_ARENA_UNKNOWN_USER",
        [4] = "UIIT_MGS_ARENA_CANT_PARTICIPATE_RIGHT_NOW",
        [5] = "UIIT_MSG_FLAGWAR_GAME_JOIN_LEVEL_ERORR",
        [6] = "UIIT_MSG_FLAGWAR_GAME_CANCEL",
        [8] = "UIIT_MGS_ARENA_ENTRANCE_FAIL",
        [9] = "UIIT_MSG_ARENA_GAME_ENTERD_ERORR",
        [11] = "UIIT_MGS_ARENA_CANT_PARTICIPATE_ENTRANCE_CONDITION_PARTY",
        [12] = "UIIT_MGS_ARENA_CANT_PARTICIPATE_ENTRANCE_CONDITION_GUILD",
        [13] = "UIIT_MGS_ARENA_CANT_PARTICIPATE_ENTRANCE_CONDITION",
        [129] = "UIIT_MSG_FLAGWAR_PICKUP_FLAG_OTHERTEAM",
        [131] = "UIIT_MSG_FLAGWAR_FLAG_DROP",
        [133] = "UIIT_MSG_FLAGWAR_PLAYER_FLAG_PICKUP",
        [134] = "UIIT_MGS_ARENA_FLAGWAR_PLAYER_PUTDOWN_FLAG",
        [135] = "UIIT_MGS_ARENA_FLAGWAR_ERR_CANT_PICKING_FLAG_IN_SAFEZONE",
        [137] = "UIIT_MGS_ARENA_ERR_FLAG_PICKUP",
        [242] = "UIIT_MSG_ARENA_REWARD_MESSAGE_ERR",
    };

    /// <summary>Empty for an arena that nobody knows.</summary>
    public static string ArenaName(NoticeTexts texts, byte arena) => ArenaNameKey(arena) is { } key ? Text(texts, key) : "";
    public static string? ArenaNameKey(byte arena) => arena < arenas.Length ? arenas[arena] : null;

    /// <summary>Adds the lines of a message; the packet stands after its number. Scores and ranks have none.</summary>
    /// <param name="score">Gets the points that the player has just won.</param>
    public static void Body(byte message, Packet packet, NoticeTexts texts, List<NoticeLine> lines, Action<uint>? score)
    {
        const byte registration = 0, cancelled = 2, points = 64, flagTaken = 128, flagBrought = 132, ends = 241;

        if (plain.TryGetValue(message, out var key))
        {
            NoticeProtocol.Sys(lines, Text(texts, key));
            return;
        }
        switch (message)
        {
            case registration:
                Tell(packet.ReadUInt8() == cancelled ? "UIIT_MGS_ARENA_CANCEL_DISPLAY" : "UIIT_MGS_ARENA_JOIN_WINDOW_COMPLETION_DISPLAY",
                    ArenaName(texts, packet.ReadUInt8()));
                break;
            case points:
                var won = packet.ReadUInt32();
                score?.Invoke(won);
                Tell("UIIT_MGS_ARENA_SCORE_ACQUISITION", won);
                break;
            case flagTaken:
                Tell("UIIT_MSG_FLAGWAR_PICKUP_FLAG_OURTEAM", NoticeProtocol.Str(packet));
                break;
            case flagBrought:
                Tell("UIIT_MGS_ARENA_FLAGWAR_INSTALLED_DISPLAY",
                    Text(texts, packet.ReadUInt8() != 0 ? "UIIT_MGS_ARENA_FLAGWAR_BLUE" : "UIIT_MGS_ARENA_FLAGWAR_RED"), NoticeProtocol.Str(packet));
                break;
            case ends:
                Tell("UIIT_MGS_ARENA_END_GUIDANCE", EndGuidanceSeconds);
                break;
        }

        void Tell(string key, params object?[] values) => NoticeProtocol.Sys(lines, AlchemyProtocol.Format(Text(texts, key), values));
    }

    static string Text(NoticeTexts texts, string key) => NoticeProtocol.Quoted(texts.T(key));
}
