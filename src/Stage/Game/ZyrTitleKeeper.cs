using ZyrMobile.Engine.Platform;
using ZyrMobile.Stage.Game.Lobby;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Keeps a working session with the gateway behind the title, so that the player can log in at once: it watches the
/// network and the region's servers, connects again by itself and tells the player while there is nothing to connect to.
/// </summary>
/// <param name="title">The title that shows now.</param>
/// <param name="reconnect">Opens a new session.</param>
/// <param name="clock">Seconds.</param>
public sealed partial class ZyrTitleKeeper(Func<TitleScreen?> title, Func<Task> reconnect, Func<double> clock)
{
    readonly ReconnectSchedule schedule = new();
    readonly ServerCheck check = new();

    /// <summary>When the next session is due; null while the running one works.</summary>
    double? nextTryAt;
    Reachability? network;
    float offlineFor;
    bool lineShown;

    Notice? notice;
    Probe? probe;

    /// <summary>What the player's "Try again" has started.</summary>
    Task? playersTry;
    bool playersProbe;
    double choosesUntil = double.NegativeInfinity;

    /// <summary>The region that <see cref="check"/> knows of.</summary>
    int checkedRegion = -1;

    internal Func<Reachability> Reach { get; init; } = static () => Device.Reachability;

    /// <summary>Called every frame that no other login runs in.</summary>
    /// <param name="box">Where notices show; without one there are none.</param>
    public void Tick(float delta, GatewaySession session, ZyrMessageBox? box)
    {
        if (title() is not { } screen)
        {
            CloseNotice();
            check.Reset();
            Forget();
            lineShown = false;
            return;
        }
        var before = network;
        network = Reach();
        if (network == Reachability.None)
        {
            check.Offline();
            Forget();
            if (notice is { IsServer: true })
                CloseNotice();
            if (offlineFor < OfflineNoticeSeconds)
                offlineFor += delta;
            else
                Show(screen, session, box, isServer: false);
            return;
        }
        offlineFor = 0;
        var busy = IsBusy(screen, session);
        if (before == Reachability.None)
        {
            Log.Info($"[ZyrMobile] title: the network is back{(busy ? " (the session is busy, no reconnect)" : ", connecting again")}");
            CloseNotice();
            schedule.Reset();
            NetworkChanged();
            nextTryAt = null;
            if (!busy)
                Reconnect();
            return;
        }
        if (before != null && before != network)
        {
            Log.Info($"[ZyrMobile] title: the network changed ({before} -> {network}), checking the server at once");
            NetworkChanged();
        }
        if (busy)
            nextTryAt = null;
        else if (!CheckServer(screen, session, box))
            KeepSession(screen, session);
    }

    /// <summary>The program is back from a pause: whatever it knew is old.</summary>
    public void Resumed()
    {
        schedule.Reset();
        nextTryAt = null;
        check.ProbeNow();
    }

    /// <summary>Makes sure that a login which the player asks for has a server to go to.</summary>
    public async Task<LoginCheckMove> BeforeLogin(GatewaySession session)
    {
        if (session.Login is not { } login)
            return LoginCheckMove.Go;
        var region = ZyrRegions.SavedIndex(login.Info);
        if (probe is not { IsStale: false } running || running.Region != region)
            running = StartProbe(login, region);
        running.IsForLogin = true;
        var answers = await running.Answer;
        if (probe == running)
            probe = null;
        playersProbe = false;
        if (answers is not { } taken || title() == null)
            return LoginCheckMove.Go;

        var now = clock();
        var move = check.BeforeLogin(taken, now, session.StartedAt, SinceHeard(login) is >= 0 and var silent ? now - silent : double.NegativeInfinity);
        if (move == LoginCheckMove.ReconnectFirst)
        {
            Log.Info("[ZyrMobile] title: Connect: the region answers but the session may be dead, a new session first");
            CloseNotice();
            schedule.Reset();
            nextTryAt = null;
        }
        else if (move == LoginCheckMove.ShowBox)
        {
            Log.Info("[ZyrMobile] title: Connect: the region does not take a connect, the box shows");
            choosesUntil = double.NegativeInfinity;
        }
        return move;
    }

    /// <returns>True when it has opened a new session.</returns>
    bool CheckServer(TitleScreen screen, GatewaySession session, ZyrMessageBox? box)
    {
        var login = session.Login!;
        var region = ZyrRegions.SavedIndex(login.Info);
        if (region != checkedRegion)
        {
            checkedRegion = region;
            check.Offline();
        }
        if (probe is { IsForLogin: false, Answer.IsCompleted: true } ended)
        {
            probe = null;
            if (!ended.IsStale && ended.Region == region && ended.Answer.Result is { } answers && Heed(answers))
                return true;
        }
        if (!screen.WindowsShown)
            return false;
        if (check.Down && !playersProbe && (clock() >= choosesUntil || !ZyrRegions.Shown(login.Info)))
            Show(screen, session, box, isServer: true);
        if (probe == null && check.Due(clock()))
            StartProbe(login, region);
        return false;
    }

    bool Heed(bool answers)
    {
        var asked = playersProbe ? " (Try again)" : "";
        playersProbe = false;
        switch (check.Ended(answers, clock()))
        {
            case ServerCheckMove.ShowBox when notice == null:
                Log.Info($"[ZyrMobile] title: the server does not take a connect{asked}");
                return false;
            case ServerCheckMove.CloseAndReconnect:
                Log.Info($"[ZyrMobile] title: the server answers again{asked}, a new session");
                CloseNotice();
                schedule.Reset();
                Reconnect();
                return true;
            default:
                return false;
        }
    }

    void KeepSession(TitleScreen screen, GatewaySession session)
    {
        var (login, now) = (session.Login!, clock());
        var state = GatewayHealth.Judge(session.Attempt != null, session.Attempt?.IsCompleted == true, session.Attempt is { IsCompleted: true, IsCompletedSuccessfully: false },
            versionRefused: false, login.GatewayConnected, now - session.StartedAt, SinceHeard(login));
        if (state != GatewayState.Broken)
        {
            if (state == GatewayState.Working)
            {
                schedule.Reset();
                lineShown = false;
            }
            nextTryAt = null;
            return;
        }
        if (nextTryAt == null)
        {
            var wait = schedule.Next(Random.Shared.NextDouble());
            nextTryAt = now + wait;
            Log.Info(FormattableString.Invariant(
                $"[ZyrMobile] title: the gateway session is not working; connecting again in {wait:0.0} s (try {schedule.Tries})"));
            // Gateways hang up on whoever doesn't log in for a while: only a try that failed is news.
            if (session.Attempt is not { IsCompletedSuccessfully: true } && !lineShown)
            {
                screen.AddTrouble(ServerCheck.NotAnsweringLine(ZyrRegions.SavedIndex(login.Info) is >= 0 and var region ? login.Info.Divisions[region].Name : null));
                lineShown = true;
            }
        }
        if (nextTryAt <= now)
            Reconnect();
    }

    Task Reconnect()
    {
        nextTryAt = null;
        return reconnect();
    }

    Probe StartProbe(ZyrLogin login, int region)
    {
        check.Started(clock());
        return probe = new(ZyrRegions.Answers(login.Info, region), region);
    }

    void NetworkChanged()
    {
        check.ProbeNow();
        ZyrRegions.ProbeAgain();
        MakeStale();
    }

    void Forget()
    {
        nextTryAt = null;
        playersProbe = false;
        if (probe != null)
            probe.IsStale = true;
    }

    void MakeStale()
    {
        if (probe is { IsForLogin: false })
            probe.IsStale = true;
    }

    /// <summary>The session is in use, or no other one would be any better.</summary>
    static bool IsBusy(TitleScreen screen, GatewaySession session) =>
        session.Login == null || screen.KeepsSession || session.Attempt is { IsFaulted: true } failed && failed.Exception!.GetBaseException() is ZyrPatchException;

    /// <summary>Negative when the gateway was never heard.</summary>
    static double SinceHeard(ZyrLogin login) =>
        login.GatewayLastHeardTicks is >= 1 and var heard ? Math.Max(0, TimeSpan.FromTicks(ZyrConnection.Now - heard).TotalSeconds) : -1;

    /// <summary>A running question whether a region takes connections.</summary>
    sealed class Probe(Task<bool?> answer, int region)
    {
        public Task<bool?> Answer { get; } = answer;
        public int Region { get; } = region;
        public bool IsForLogin { get; set; }

        /// <summary>Whatever it answers is about another moment.</summary>
        public bool IsStale { get; set; }
    }
}

/// <summary>The latest try to open a session with the gateway.</summary>
/// <param name="StartedAt">Seconds on the keeper's clock.</param>
public readonly record struct GatewaySession(ZyrLogin? Login, Task? Attempt, double StartedAt);
