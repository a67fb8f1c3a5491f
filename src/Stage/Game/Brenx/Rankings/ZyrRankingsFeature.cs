using KestravaSecurityApi;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Who is the best at what, the points that the game gives the player, and the scores of events while they run.</summary>
public sealed class ZyrRankingsFeature : WorldFeature
{
    const int OfTeams = 2;

    // Where the player was when the scores were shown last: those for all, of the league and of the teams.
    readonly int[] regions = new int[OfTeams + 1];

    GamePointsBook points = new();
    RankingTables? tables;
    RankingWindow? rankingWindow;
    GamePointsWindow? pointsWindow;
    SoloBattleLog? solo;
    SideBattleLog? league;

    /// <summary>The arena draws the scores of teams beside its own.</summary>
    public Action<bool>? ShowTeamLog { get; set; }
    public Action<BattleLogData>? SetTeamLog { get; set; }

    /// <summary>Whether these go on: the arena ends them, too.</summary>
    public Func<bool>? TeamLogOn { get; set; }

    public RankingBook Book { get; private set; } = new(static () => RankingTables.Parse(null, null, null));

    public bool IsOn => World.Ui?.Layout(RankingWindow.File) != null;
    public bool PointsOn => World.Ui?.Layout(GamePointsWindow.File) != null;

    public void Open()
    {
        if (IsOn)
            Ranking()?.Toggle();
    }

    public void OpenPoints()
    {
        if (PointsOn)
            (pointsWindow ??= Context() is { } context ? new(context, points) : null)?.Toggle();
    }

    protected override void Attached()
    {
        Keep(BrenxMenu.Register(BrenxMenu.Rankings, Open, () => IsOn));
        (Book, points) = (new(() => tables ??= ReadTables()), new());
        On(RankingPackets.RankList, packet =>
        {
            if (!RankingPackets.TryReadRankList(packet, out var ids, out var shown))
                return;
            if (Book.SetRanks(ids, shown) is { Count: > 0 } unknown)
                Log.Warning($"[ZyrMobile] rankings: no refranking.txt row for rank {string.Join(", ", unknown)}");
            // The new offer has emptied the list that the player reads.
            if (rankingWindow is { Stands: true })
                rankingWindow.AskPage();
        });
        On(RankingPackets.RankPageOpcode, packet =>
        {
            if (RankingPackets.TryReadPage(packet, out var page))
                Book.SetPage(page);
        });
        On(RankingPackets.PointTypes, packet =>
        {
            if (!RankingPackets.TryReadPointTypes(packet, out var types))
                return;
            points.SetTypes(types);
            // They come without the points that the player reads.
            if (pointsWindow is { Stands: true })
                World.Send(RankingPackets.PointsRequestPacket());
        });
        On(RankingPackets.Points, packet =>
        {
            if (RankingPackets.TryReadPoints(packet, out var told, out var total))
                points.SetPoints(told, total);
        });
        On(BattleLogPackets.SoloShow, OnSoloShow);
        On(BattleLogPackets.SoloData, packet =>
        {
            if (BattleLogPackets.TryReadSolo(packet, out var data))
                Solo()?.Set(data);
        });
        On(BattleLogPackets.LeagueShow, OnLeagueShow);
        On(BattleLogPackets.LeagueData, packet =>
        {
            if (BattleLogPackets.TryReadSide(packet, out var data))
                League()?.Set(data);
        });
        On(BattleLogPackets.TeamShow, packet =>
        {
            if (!BattleLogPackets.TryReadSideShow(packet, out var show))
                return;
            ShowTeamLog?.Invoke(show);
            regions[OfTeams] = show ? MyRegion() : 0;
        });
        On(BattleLogPackets.TeamData, packet =>
        {
            if (BattleLogPackets.TryReadSide(packet, out var data))
                SetTeamLog?.Invoke(data);
        });
        Listen(() => World.Teleported += OnTeleported, () => World.Teleported -= OnTeleported);
    }

    protected override void Detached()
    {
        rankingWindow?.Dispose();
        pointsWindow?.Dispose();
        solo?.Dispose();
        league?.Dispose();
        (rankingWindow, pointsWindow, solo, league, tables) = (null, null, null, null, null);
    }

    RankingWindow? Ranking() => rankingWindow ??= Context() is { } context ? new(context, this) : null;
    SoloBattleLog? Solo() => solo ??= Context() is { } context ? new(context) : null;
    SideBattleLog? League() => league ??= Context() is { } context ? new(context) : null;

    WindowContext? Context() => World.Windows(key => BrenxUi.Text(World, key, RankingPackets.English(key)));

    void OnSoloShow(Packet packet)
    {
        if (!BattleLogPackets.TryReadSoloShow(packet, out var show, out var nameTitle, out var pointsTitle))
            return;
        if (!show)
        {
            solo?.Hide();
            return;
        }
        Solo()?.Show(nameTitle, pointsTitle);
        regions[0] = MyRegion();
    }

    void OnLeagueShow(Packet packet)
    {
        if (!BattleLogPackets.TryReadSideShow(packet, out var show))
            return;
        if (!show)
        {
            league?.Hide();
            return;
        }
        League()?.Show();
        regions[1] = MyRegion();
    }

    // An event has its own region: whoever leaves it has left the event.
    void OnTeleported()
    {
        var region = MyRegion();
        if (region == 0)
            return;
        if (region != regions[0])
            solo?.Hide();
        if (region != regions[1])
            league?.Hide();
        if (TeamLogOn?.Invoke() != true)
            return;
        ShowTeamLog?.Invoke(region == regions[OfTeams]);
        if (region != regions[OfTeams])
            regions[OfTeams] = 0;
    }

    int MyRegion() => World.Me is not { } me ? 0 :
        World.Player is not { } player || WorldMapData.IsDungeonRegion(me.Position.Region) ? me.Position.Region : World.RegionOf(player.Position, out _);

    static RankingTables ReadTables() => ClientFiles.Table("refranking*.txt", static () => RankingTables.Parse(
        ClientFiles.ReadMedia(RankingTables.RankFile), ClientFiles.ReadMedia(RankingTables.ColumnFile), ClientFiles.ReadMedia(RankingTables.ConfigFile)),
        static () => RankingTables.Parse(null, null, null));
}
