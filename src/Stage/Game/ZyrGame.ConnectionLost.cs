using ZyrMobile.Stage.Game.Macro;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.Game.SystemMenu;

namespace ZyrMobile.Stage.Game;

// What happens when the connection is lost: the game logs in again by itself, or shows the title.
public sealed partial class ZyrGame
{
    public const string ReloginBack = "Back to login";
    public const string ReloginStartLine = "Connection lost. Logging in again as {0}…";
    public const string ReloginLine = "Connection lost. Logging in again as {0}… (try {1})";
    public const string ReloginNetworkLine = "Connection lost. Waiting for the internet connection…";
    public const string ReloginServerLine = "Connection lost. Cannot connect to the server: waiting for the connection…";
    public const string ReloginNoServer = "Cannot connect to the server. Please check the internet connection and try again.";
    public const string ReloginTimedOut = "Could not log in again in time.";
    public const string ReloginImageCode = "Please log in again: the server asks for the image code.";
    public const string ReloginPasscode = "Please log in again: the server asks for the secondary passcode.";
    public const string ReloginBudgetLine = "The connection dropped too often: please log in again.";

    static readonly TimeSpan WaitStep = TimeSpan.FromMilliseconds(500);

    /// <summary>Counts real seconds: those of <see cref="clock"/> are longer where frames are slow.</summary>
    readonly ReloginBudget reloginBudget = new();

    /// <summary>Whom to log in again, once the player has logged in by hand in this run of the program.</summary>
    Relogin? remembered;

    /// <summary>The run that may act; any other one ends at its next step.</summary>
    ReloginRun? reloginRun;

    bool IsLive(ReloginRun run) => !Gone && reloginRun == run;

    /// <summary>After a lost connection the game logs in again by itself; else the title comes.</summary>
    /// <param name="reason">For the player; null when leaving was his choice.</param>
    void GoOnAfterWorld(string? reason, bool socketEnded)
    {
        var ran = ZyrMacroFeature.TakeLastRunning();
        var kind = ReloginRules.Classify(reason, socketEnded, ZyrBrenxNoticesFeature.SecondsSinceKickNotice);
        if (kind == LeaveKind.ServerSentOut)
            Log.Info("[ZyrMobile] relogin: the server sent the player out (its kick notice came first): the title");
        var who = remembered;
        remembered = null;
        var wanted = ReloginRules.ShouldRelogin(kind) && who is { Character.Length: > 0 };
        var newLanguage = ZyrOptions.Current.Language != TextLanguage.Current;
        if (wanted && !newLanguage && reloginBudget.TryTake(Clock.Real))
        {
            who!.Resume = ran;
            StartLoginAgain(who, reason);
        }
        else if (newLanguage)
            ReloadTexts(reason);
        else
            ReturnToTitle(reason, wanted ? ReloginBudgetLine : null);
    }

    void LobbyDropped(string line)
    {
        var who = remembered;
        remembered = null;
        if (who == null)
            ReturnToTitle(line);
        else if (!reloginBudget.TryTake(Clock.Real))
            ReturnToTitle(line, ReloginBudgetLine);
        else
        {
            ClearScreen();
            StartLoginAgain(who.ToCharacters(), line);
        }
    }

    void StartLoginAgain(Relogin who, string? dropReason)
    {
        var run = reloginRun = new(who, dropReason, clock);
        Log.Info($"[ZyrMobile] relogin: the session ended ({dropReason}); logging in again as " +
            $"{(who.Character != "" ? who.Character : "(the character select)")} on region {who.Region} " +
            $"({reloginBudget.Count} of {ReloginRules.MaxRelogins} in {ReloginRules.BudgetSeconds / 60} min; macro {who.Resume})");
        ShowReloginLine(run, string.Format(ReloginStartLine, who.Name));
        LogInAgain(run);
    }

    void ShowReloginLine(ReloginRun run, string line)
    {
        if (IsLive(run))
            (ZyrLoadingScreen.Current ?? ZyrLoadingScreen.Show(canvas, 0, 0))?.ShowRelogin(line, () => StopRelogin(run, null));
    }

    async void LogInAgain(ReloginRun run)
    {
        while (await WaitForRegion(run))
        {
            var (outcome, why) = await TryLogin(run);
            if (!IsLive(run) || outcome == ReloginOutcome.LoggedIn || !await MayTryAgain(run, outcome, why))
                return;
        }
    }

    /// <returns>False when the run has ended.</returns>
    async Task<bool> WaitForRegion(ReloginRun run)
    {
        var (since, probedAt) = (clock, double.NegativeInfinity);
        var (refused, told) = (false, false);
        while (IsLive(run))
        {
            // A phone stops a paused program; a minimised desktop program goes on.
            if (!NoNetwork && (!paused || ZyrPlatform.IsDesktop) && clock - probedAt >= ReconnectSchedule.EverySeconds)
            {
                probedAt = clock;
                var answers = await ZyrRegions.Answers(info, run.Who.Region);
                if (!IsLive(run))
                    return false;
                if (answers != false)
                {
                    run.NetworkWaited += clock - since;
                    return true;
                }
                refused = true;
                Log.Info($"[ZyrMobile] relogin: region {run.Who.Region} does not take a connect, waiting");
            }
            if (!told)
                ShowReloginLine(run, NoNetwork ? ReloginNetworkLine : ReloginServerLine);
            told = true;
            if (clock - since >= ReloginRules.NetworkWaitSeconds)
            {
                StopRelogin(run, refused && !NoNetwork ? ReloginNoServer : LoginErrors.NoInternet);
                return false;
            }
            await Task.Delay(WaitStep);
        }
        return false;
    }

    /// <summary>One try, up to the character select or the way into the world.</summary>
    async Task<(ReloginOutcome Outcome, string? Why)> TryLogin(ReloginRun run)
    {
        var (who, number) = (run.Who, run.Window.Begin());
        ShowReloginLine(run, string.Format(ReloginLine, who.Name, number));
        var session = ConnectGateway(keepList: false, who.Region, AppStepTimeout);
        var trying = login!;
        try
        {
            await session;
            if (!IsLive(run))
                return default;
            ShardFarm.ChosenShardTagged = who.Shard.Tagged;
            var codes = 0;
            var result = await trying.LoginAsync(who.User, who.Password, who.Shard.Id, _ =>
                ImageCode.AnswerItself(trying.Settings) && codes++ == 0
                    ? Task.FromResult<string?>("")
                    : throw new ReloginNeedsPlayerException(ReloginImageCode));
            if (!IsLive(run))
                return default;

            var passcode = trying.LastLoginPasscodeMode >= 0;
            var outcome = ReloginRules.OfLogin(result, passcode, trying.LastLoginOfflineStall);
            if (outcome == ReloginOutcome.LoggedIn)
            {
                Log.Info($"[ZyrMobile] relogin: logged in (try {number})");
                return GoOn(run, trying);
            }
            return (outcome, outcome != ReloginOutcome.NeedsPlayer ? trying.DescribeLast(result, GameText)
                : passcode ? ReloginPasscode : null);
        }
        catch (Exception failure)
        {
            if (!IsLive(run))
                return default;
            var outcome = ReloginRules.OfFailure(failure, sessionLost: !trying.GatewayConnected && trying.Agent is not { IsConnected: true });
            Log.Info($"[ZyrMobile] relogin: try {number} failed: {failure.GetType().Name} {failure.Message} -> {outcome}");
            return (outcome, failure is ReloginNeedsPlayerException ? failure.Message : LoginErrors.Plain(failure, NoNetwork, GameText));
        }
    }

    /// <summary>A text of the game files; there may be no lobby to ask.</summary>
    string? GameText(string key) => load is { Task.IsCompletedSuccessfully: true } ? load.Task.Result.Names?.Get(key) : null;

    (ReloginOutcome Outcome, string? Why) GoOn(ReloginRun run, ZyrLogin session)
    {
        var who = run.Who;
        if (who.Character == "")
        {
            EndRelogin(run);
            ZyrLoadingScreen.CloseCurrent();
            remembered = who;
            try
            {
                if (EnsureLobby())
                    ShowSelect(askList: false);
            }
            catch (Exception failure)
            {
                Log.Error("[ZyrMobile] relogin: the characters can't be shown", failure);
                ReturnToTitle(run.DropReason, LoginErrors.Other);
            }
            return (ReloginOutcome.LoggedIn, null);
        }
        if (session.Characters?.Characters.Exists(character => character.Name == who.Character) != true)
            return (ReloginOutcome.Refused, $"The character {who.Character} is not on the account");

        remembered = who;
        ZyrMacroFeature.PendingResume = who.Resume;
        EnterWorld(who.Character, failed: failure => EntryFailed(run, failure), began: () => EndRelogin(run));
        return (ReloginOutcome.LoggedIn, null);
    }

    async void EntryFailed(ReloginRun run, Exception failure)
    {
        ZyrMacroFeature.PendingResume = default;
        if (!IsLive(run))
            return;
        var outcome = ReloginRules.OfFailure(failure, sessionLost: login?.Agent is not { IsConnected: true });
        Log.Info($"[ZyrMobile] relogin: entering the world failed: {failure.Message} -> {outcome}");
        ShowReloginLine(run, string.Format(ReloginStartLine, run.Who.Name));
        if (await MayTryAgain(run, outcome, LoginErrors.Plain(failure, NoNetwork)))
            LogInAgain(run);
    }

    /// <summary>Waits until the next try is due.</summary>
    /// <returns>False when there is none.</returns>
    async Task<bool> MayTryAgain(ReloginRun run, ReloginOutcome outcome, string? why)
    {
        var step = run.Window.Decide(outcome, clock - run.NetworkWaited, Random.Shared.NextDouble());
        if (!step.Retry)
        {
            StopRelogin(run, !step.TimedOut ? why : string.IsNullOrEmpty(why) ? ReloginTimedOut : $"{ReloginTimedOut}\n{why}");
            return false;
        }
        Log.Info(FormattableString.Invariant($"[ZyrMobile] relogin: {outcome}, trying again in {step.WaitSeconds:0.0} s"));
        await Task.Delay(TimeSpan.FromSeconds(step.WaitSeconds));
        return IsLive(run);
    }

    void EndRelogin(ReloginRun run)
    {
        if (!IsLive(run))
            return;
        reloginRun = null;
        ZyrLoadingScreen.Current?.HideRelogin();
    }

    /// <summary>Hands over to the player, at the title.</summary>
    /// <param name="why">Null when the player gave up.</param>
    void StopRelogin(ReloginRun run, string? why)
    {
        if (!IsLive(run))
            return;
        Log.Info($"[ZyrMobile] relogin stopped: {(string.IsNullOrEmpty(why) ? $"({ReloginBack})" : why)}");
        (reloginRun, remembered) = (null, null);
        ZyrMacroFeature.PendingResume = default;
        ZyrLoadingScreen.CloseCurrent();
        ReturnToTitle(run.DropReason, why);
    }

    /// <summary>A login as the player typed it. It lives in memory only and never shows in a log.</summary>
    sealed class Relogin(string user, string password, Shard shard, int region)
    {
        public string User { get; } = user;
        public string Password { get; } = password;
        public Shard Shard { get; } = shard;
        public int Region { get; } = region;

        /// <summary>Who enters the world again; empty to end at the character select.</summary>
        public string Character { get; set; } = "";
        public MacroResume Resume { get; set; }

        public string Name => Character != "" ? Character : User;

        /// <summary>The same login, which ends at the character select.</summary>
        public Relogin ToCharacters() => new(User, Password, Shard, Region);
    }

    /// <summary>All tries after one lost connection.</summary>
    sealed class ReloginRun(Relogin who, string? dropReason, double now)
    {
        public Relogin Who { get; } = who;
        public string? DropReason { get; } = dropReason;

        public ReloginWindow Window { get; } = new(now);

        /// <summary>Seconds without a network or a region that takes connections; they don't count as tries.</summary>
        public double NetworkWaited { get; set; }
    }
}

// The world notices it first.
public sealed partial class ZyrWorld
{
    /// <summary>The line to the game server was lost. Leaving closes it too, which doesn't count.</summary>
    public bool Disconnected { get; private set; }

    /// <summary>He wants to go, and the server may be faster.</summary>
    bool leavesSoon;

    /// <summary>The game logs in again by itself.</summary>
    void LoseLine()
    {
        if (leavesSoon || ZyrSystemFeature.IsLeaving)
        {
            Leave(null);
            return;
        }
        DisconnectReport.Keep(agent!);
        Disconnected = true;
        Leave(DisconnectText.ForPlayer(services.Text(DisconnectText.NetOffKey, "")));
    }
}
