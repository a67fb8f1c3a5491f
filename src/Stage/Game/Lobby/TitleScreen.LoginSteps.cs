using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Brenx;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

// Logging in, and the questions that can come up on the way. After each wait the screen may be gone, or the player may
// have given the login up: then nothing more is shown.
public sealed partial class TitleScreen
{
    public const uint OfflineLoginTextArgb = 0xFFEFDAA4;

    LoginRun run;
    bool imageCodeRefused;
    float cooldown;
    ImageCodeBox? imageCode;
    ZyrPasscodeWindow? passcode;
    UiRect? stallBox;
    BlockDetailLink? blockDetail;

    enum LoginRun
    {
        None,
        Running,

        /// <summary>By the player; what it still waits for ends without a word.</summary>
        GivenUp,
    }

    bool IsBusy => run != LoginRun.None;

    /// <summary>The screen is gone, or the player gave the login up.</summary>
    bool IsOver => Gone || run == LoginRun.GivenUp;

    /// <summary>Asks the player what a picture shows; the answer is empty where the server doesn't want to know.</summary>
    public Task<string?> AskImageCode(ImageCodeChallenge challenge, ClientSettings? settings)
    {
        if (!imageCodeRefused && ImageCode.AnswerItself(settings))
            return Task.FromResult<string?>("");
        imageCode?.Close(null);
        imageCode = new(root, context, layout.Scale, challenge);
        return imageCode.Answer;
    }

    /// <summary>Says that an offline stall keeps the account, and offers to end it.</summary>
    public void ShowOfflineStallDialog()
    {
        stallBox?.Owner.Destroy();
        stallBox = OfflineStallBox.Build(root, context, layout.Scale, AnswerOfflineStall);
        CenterStallBox();
    }

    /// <summary>Ends the stall or leaves it; the player then logs in again by hand.</summary>
    public void AnswerOfflineStall(bool yes)
    {
        stallBox?.Owner.Destroy();
        stallBox = null;
        if (!yes)
            return;
        if (context.Login()?.EndOfflineStall() == true)
        {
            log.Add(OfflineStall.LoginEndingText(OfflineStall.Resolve(context.LayoutText, OfflineStall.LoginWaitKey, OfflineStall.LoginWaitText)),
                OfflineLoginTextArgb);
            return;
        }
        ZyrDevConsole.Line("offline stall: the refused gateway session is gone, 0x123A not sent");
        log.Add(LoginErrors.Other);
    }

    void UserSubmitted()
    {
        if (password is { Text: "" })
            password.StartTyping();
        else
            Connect();
    }

    void Connect()
    {
        // Enter has ended the typing, also where nothing follows.
        wantsCursor = true;
        // Enter in a field may come while a box covers the screen.
        if (IsBusy || cooldown > 0 || !WindowsShown || context.MessageBox is ZyrMessageBox { IsOpen: true })
            return;
        var (name, code, chosen) = (user?.Text.Trim() ?? "", password?.Text ?? "", ServerName);
        if (name != "" && code != "" && chosen != "")
            LogIn(name, code, chosen, checkServer: true);
    }

    async void LogIn(string name, string code, string chosen, bool checkServer)
    {
        if (IsBusy)
            return;
        (run, cooldown) = (LoginRun.Running, ConnectCooldown);
        ShowBusy();
        log.Add(context.Text("UIO_MSG_ERROR_CITATION", "Requesting user confirmation…"));
        // It has taken the place of what was said of the gateway.
        gatewayError = null;
        try
        {
            await LogInSteps(name, code, chosen, checkServer);
        }
        catch (Exception failure)
        {
            LoginFailed(failure);
        }
        if (Gone)
            return;
        run = LoginRun.None;
        ShowBusy();
        CloseImageCode();
    }

    async Task LogInSteps(string name, string code, string chosen, bool checkServer)
    {
        if (checkServer && CheckServer?.Invoke() is { } check)
        {
            var move = await check;
            if (IsOver)
                return;
            if (move == LoginCheckMove.ShowBox)
                return;
            if (move == LoginCheckMove.ReconnectFirst)
                Reconnect();
        }

        var attempt = GatewayTask?.Invoke();
        if (attempt == null || attempt is { IsCompleted: true, IsCompletedSuccessfully: false } && context.Login() is not { GatewayReady: true })
        {
            Reconnect();
            attempt = GatewayTask?.Invoke();
        }
        if (attempt is { IsCompleted: false })
            await attempt;
        if (IsOver)
            return;
        if (context.Login() is not { } session || FindShard(chosen) is not { } shard)
        {
            if (context.Login()?.Shards != null)
            {
                run = LoginRun.None;
                ShowServers(true);
            }
            return;
        }

        ShardFarm.ChosenShardTagged = shard.Tagged;
        imageCodeRefused = false;
        var result = await session.LoginAsync(name, code, shard.Id, challenge => AskImageCode(challenge, session.Settings), ImageCodeFailed, loadList: false);
        if (IsOver)
            return;
        password?.SetSilently("");
        if (result.Success)
            LoginSucceeded(name, code, shard);
        else
            LoginRefused(session, result, name, code, chosen);
    }

    void LoginSucceeded(string name, string code, Shard shard)
    {
        Remember?.Invoke(name, code, shard);
        Preferences.Current.Set(LastUserKey, name);
        KeepServer(shard.Name);
        LoggedIn?.Invoke();
    }

    void LoginRefused(ZyrLogin session, LoginResult result, string name, string code, string chosen)
    {
        if (session.LastLoginOfflineStall)
        {
            ShowOfflineStallDialog();
            return;
        }
        if (session.LastLoginPasscodeMode >= 0)
        {
            ShowPasscode(session, (byte)session.LastLoginPasscodeMode, name, code, chosen);
            return;
        }
        log.Add(session.DescribeLast(result, context.LayoutText));
        if (result is { ErrorCode: (byte)LoginRefusal.Blocked, BlockKind: (byte)BlockKind.WithReason } && LoginBlock.HasDetail(result.BlockReason)
            && title["GDR_STA_SCREENDOWN"] is { } below)
            (blockDetail ??= new(below, title["GDR_TEXT_MESSAGE"]?.Owner.Get<PcTextList>(), layout.Scale)).Show(result.BlockReason);
    }

    void LoginFailed(Exception failure)
    {
        if (Gone)
            return;
        ZyrDevConsole.Line($"login: {failure.Message}");
        if (run == LoginRun.GivenUp)
            return;
        log.Add(LoginErrors.Plain(failure, ZyrGame.NoNetwork, context.LayoutText));
        password?.SetSilently("");
        Reconnect();
    }

    void CancelLogin()
    {
        if (run != LoginRun.Running)
            return;
        run = LoginRun.GivenUp;
        ZyrDevConsole.Line("login: given up by the player");
        CloseImageCode();
        ClosePasscode();
        // Ends the steps that still wait for the old session.
        Reconnect();
    }

    /// <summary>Shows which buttons can be used now.</summary>
    void ShowBusy()
    {
        if (title.Button("GDR_BTN_OK") is { } enter)
            enter.Interactable = !IsBusy;
        if (login?.Button("GDR_BTN_SERVER") is { } servers)
            servers.Interactable = !IsBusy;
    }

    void CloseImageCode()
    {
        imageCode?.Close(null);
        imageCode = null;
    }

    void ImageCodeFailed(uint limit, uint used)
    {
        imageCodeRefused = true;
        log.Add(LoginErrors.WrongImageCode(used, limit, context.LayoutText));
    }

    void ShowPasscode(ZyrLogin session, byte mode, string name, string code, string chosen)
    {
        ClosePasscode();
        passcode = ZyrPasscodeWindow.Open(root, layout.Scale, atLogin: true, mode, context.LayoutText, () => context.Login()?.Settings,
            request => SendPasscode(session, request), log.Add,
            loginAgain: () =>
            {
                if (!Gone)
                    LogIn(name, code, chosen, checkServer: false);
            },
            closed: () => passcode = null);
    }

    async Task<SecondaryPasscode.Message?> SendPasscode(ZyrLogin session, Packet request)
    {
        try
        {
            return await session.GatewayPasscodeAsync(request);
        }
        catch (InvalidOperationException busy) when (busy is not ObjectDisposedException)
        {
            return null; // The answer to an earlier request is still to come.
        }
        catch (Exception failure)
        {
            if (Gone)
                return null;
            ZyrDevConsole.Line($"passcode: {failure.GetType().Name} {failure.Message}");
            ClosePasscode();
            log.Add(LoginErrors.Plain(failure, ZyrGame.NoNetwork, context.LayoutText));
            Reconnect();
            return null;
        }
    }

    void ClosePasscode()
    {
        var open = passcode;
        passcode = null;
        open?.Close();
    }

    void CenterStallBox()
    {
        if (stallBox == null)
            return;
        var middle = login?["GDR_EDIT_ID"]?.ParentRect?.AreaIn(root).Center ?? root.Area.Center;
        var area = root.Area;
        LobbyLayout.At(stallBox, middle.X - area.Left - stallBox.Size.X / 2, area.Top - middle.Y - stallBox.Size.Y / 2);
    }
}
