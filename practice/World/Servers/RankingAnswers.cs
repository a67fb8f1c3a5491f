/*
 * Answers ranking requests from made-up people and guilds plus one real figure, the number of
 * beasts a player has slain. The Slain event of the fights raises that number in a dictionary, and
 * the ranking page, the point totals and the hunt score read it from there. AddTo has to run
 * first, since it hooks up both requests and the event; Welcome then tells a client which rankings
 * and kinds of points there are. CountWar stands apart: it keeps no state and sends fixed siege
 * figures.
 */
using KestravaSecurityApi;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// Ranks the people of the valley, counts game points, and the scores of the hunt: each wolf counts for whoever slays it, a
/// boar for the league of hunters. In a siege it counts kills.
/// </summary>
sealed class RankingAnswers(Village village, Fights fights, ServerSwitches switches) : ISubject
{
    const int PageRows = 20, People = 50;
    const uint HuntPoints = 1, DancePoints = 2, PointsForBeast = 10, PointsForDance = 25;

    static readonly TimeSpan scoreShows = TimeSpan.FromSeconds(30);
    static readonly string[] firstNames = ["Alder", "Briar", "Clover", "Dale", "Elm", "Fern", "Garth", "Hazel", "Ivy", "Jory"];
    static readonly string[] lastNames = ["Ash", "Brook", "Hill", "Marsh", "Wood"];
    /// <summary>
    /// The guild ranking leaves out the last entry by counting one row less than the length, while
    /// the pages of people go through all four. A new guild therefore belongs before the last
    /// entry.
    /// </summary>
    static readonly string[] guilds = ["Lanterns", "Millers", "Brook Watch", ""];

    readonly Dictionary<PracticeCharacter, uint> slain = [];
    /// <summary>
    /// Number of the latest hunt score, by which a delayed closing knows whether another score has
    /// begun since.
    /// </summary>
    int hunts;

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(RankingPackets.RankRequest, (client, who, request) => client.Send(Page(who, request.ReadUInt32(), request.ReadUInt8())));
        server.OnPlayer(RankingPackets.PointsRequest, (client, who, _) =>
        {
            var points = new Packet(RankingPackets.Points);
            // After the count of kinds come pairs of id and points. Three beasts slain give 30 for
            // hunting; dancing stays at 25.
            points.WriteUInt32Array<uint>([2, HuntPoints, Slain(who) * PointsForBeast, DancePoints, PointsForDance]);
            client.Send(points);
        });
        fights.Slain += (who, beast) =>
        {
            // The count goes up before the score is sent, because Score reads it again. It also
            // grows when no score is shown, so the ranking stays complete.
            slain[who] = Slain(who) + 1;
            if (switches.Pack && village.ClientOf(who) is { } client)
                Score(client, who, league: beast.Body == Names.Objects.Boar);
        };
    }

    public void Welcome(ServerClient client, PracticeCharacter who)
    {
        var list = new Packet(RankingPackets.RankList);
        list.WriteUInt8(3);
        list.WriteUInt32Array<uint>([RankingFiles.Players, RankingFiles.Guilds, RankingFiles.Hunters, RankingFiles.Players]);
        client.Send(list);

        var types = new Packet(RankingPackets.PointTypes);
        types.WriteUInt32(2);
        // The second limit is five times the first: 200 and 1000 for hunting, 50 and 250 for
        // dancing.
        foreach (var (id, name, day) in new[] { (HuntPoints, "Hunting", 200u), (DancePoints, "Dancing", 50u) })
        {
            types.WriteUInt32(id);
            types.WriteAscii(name);
            types.WriteUInt32Array<uint>([day, 5 * day]);
        }
        client.Send(types);
    }

    Packet Page(PracticeCharacter who, uint ranking, int page)
    {
        var rows = ranking == RankingFiles.Guilds ? guilds.Length - 1 : People;
        var packet = new Packet(RankingPackets.RankPageOpcode);
        // Rounds up, so 50 people make three pages and three guilds make one.
        packet.WriteUInt32Array<uint>([ranking, (uint)page, (uint)((rows + PageRows - 1) / PageRows)]);
        // The last page is short and a page beyond the end is empty: page 2 shows 50 - 40 = 10
        // rows, page 3 would give -10 and is held at 0.
        var shown = Math.Clamp(rows - page * PageRows, 0, PageRows);
        packet.WriteUInt8(shown);
        // Ten first names and five last names give each of the 50 places its own name. Points fall
        // by 137 a place, from 8863 to 2150, and so stay above zero.
        for (var place = page * PageRows + 1; place <= page * PageRows + shown; place++)
            Row(place, $"{firstNames[place % 10]} {lastNames[place / 10 % 5]}", guilds[place % guilds.Length], 9000 - place * 137);
        packet.WriteUInt8(ranking == RankingFiles.Guilds ? 0 : 1);
        // His own row follows the page under place 51, whatever his points. For guilds it must be
        // left out, as Row would look up a guild by that place and run past the array.
        if (ranking != RankingFiles.Guilds)
            Row(People + 1, who.Name, who.Guild?.Name ?? "", (int)(Slain(who) * PointsForBeast + PointsForDance));
        return packet;

        void Row(int place, string name, string guild, int points)
        {
            string[] cells = ranking == RankingFiles.Players ? [name, guild, $"{points}"] : ranking == RankingFiles.Guilds ? [guilds[place - 1], $"{points}"] : [name, $"{points}"];
            packet.WriteInt64(place);
            packet.WriteUInt8(cells.Length);
            packet.WriteAsciiArray<string>(cells);
        }
    }

    void Score(ServerClient client, PracticeCharacter who, bool league)
    {
        var number = ++hunts;
        var (show, data) = league ? (BattleLogPackets.LeagueShow, BattleLogPackets.LeagueData) : (BattleLogPackets.SoloShow, BattleLogPackets.SoloData);
        var begin = new Packet(show);
        begin.WriteUInt8(1);
        if (!league)
        {
            begin.WriteAscii("Morning Hunt");
            begin.WriteAscii("");
        }
        client.Send(begin);
        var score = new Packet(data);
        if (league)
            score.WriteUInt32Array<uint>([12 + Slain(who), 9]);
        // The three others have 7, 5 and 3 points. The sort is stable and he is appended last, so
        // on a tie he stands behind: with 5 slain he is third.
        var hunters = Enumerable.Range(0, 3).Select(static i => (Side: (byte)(i == 1 ? BattleLogPackets.ThiefType : 1), Name: $"{firstNames[i]} {lastNames[i]}", Points: (uint)(7 - 2 * i)))
            .Append((Side: (byte)1, who.Name, Points: Slain(who))).OrderByDescending(static each => each.Points).ToList();
        score.WriteUInt8(hunters.Count);
        foreach (var (side, name, points) in hunters)
            Row(side, name, points);
        score.WriteUInt32(hunters.FindIndex(each => each.Name == who.Name) + 1);
        Row(1, who.Name, Slain(who));
        client.Send(score);
        ServerTime.After(scoreShows, () =>
        {
            // Sends the opening packet's opcode with 0 in place of 1, unless a newer score has
            // started and must stay visible.
            if (hunts == number)
                client.Send(show, 0);
        });

        void Row(byte side, string name, uint points)
        {
            // Only the league layout has a side byte before the name; both layouts share the rest.
            if (league)
                score.WriteUInt8(side);
            score.WriteAscii(name);
            score.WriteUInt32(points);
        }
    }

    public static void CountWar(ServerClient client)
    {
        var kills = new Packet(FortressCounterPackets.KillCounter);
        for (var tab = 0; tab < FortressCounterPackets.Tabs; tab++)
        {
            kills.WriteUInt8(3);
            for (var i = 0; i < 3; i++)
            {
                // Each tab gets the same three rows with 9, 7 and 5 in front; only the names
                // differ, and the players' tab adds a guild to each.
                kills.WriteAscii(tab == FortressCounterPackets.Guilds ? guilds[i] : $"{firstNames[i]} {lastNames[i]}");
                if (tab == FortressCounterPackets.Players)
                    kills.WriteAscii(guilds[i]);
                kills.WriteUInt32Array<uint>([(uint)(9 - 2 * i), (uint)i]);
            }
            kills.WriteUInt32Array<uint>([7, 1, 2]);
        }
        client.Send(kills);
        var harm = new Packet(FortressCounterPackets.HeartCounter);
        harm.WriteUInt8(2);
        foreach (var (name, damage) in new[] { ("Alder Ash", 1_234_567u), ("Briar Brook", 45_600u) })
        {
            harm.WriteAscii(name);
            harm.WriteUInt32(damage);
        }
        client.Send(harm);
    }

    uint Slain(PracticeCharacter who) => slain.GetValueOrDefault(who);
}
