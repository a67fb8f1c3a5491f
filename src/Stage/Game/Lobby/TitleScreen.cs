using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>
/// The game's front door: a piece of the world, and over it the windows in which the player chooses a server and logs
/// in. The game sets its hooks after <see cref="Show"/>.
/// </summary>
// Boxes above the title get its keys first.
[UpdateOrder(late: 1)]
public sealed partial class TitleScreen : Component, IFieldGroup
{
    public const string LastUserKey = "ZyrMobile.LastUser", RecentServerKey = "ZyrMobile.RecentServer";

    /// <summary>In desktop pixels: between logo and login window, and from the window's top to the buttons below it.</summary>
    public const int LogoGap = 24, ButtonsBelow = 165;

    internal const string LayoutFile = "pstitle.txt";

    // Controls of the layout by their numbers.
    const int TopBar = 1, BottomBar = 2, FlightTop = 3, FlightBottom = 4, Dusk = 5, SkipHint = 7, Logo = 8, LoginWindow = 9, ServerWindow = 10;
    const int EnterButton = 11, ExitButton = 12, Cover = 13, Unused = 14, ServerCancel = 55, ServerAccept = 56, UnityWindow = 70, Messages = 500;

    static readonly int[] stretched = [TopBar, BottomBar, FlightTop, FlightBottom, Dusk, SkipHint, Logo, Cover];
    static readonly int[] loginGroup = [Logo, LoginWindow, EnterButton, ExitButton], serverGroup = [ServerWindow, ServerAccept, ServerCancel];

    LobbyContext context = null!;
    LobbyLayout layout = null!;
    UiRect root = null!;
    PcWindow title = null!;
    PcWindow? login, server;
    UiRect? loginWindow;
    InputField? user, password;
    LobbyMessageLog log = null!;
    UiRect version = null!;
    int versionRows;
    bool wantsCursor;

    /// <summary>Where he typed when a box came.</summary>
    InputField? interrupted;
    UnityNotice? unity;
    Button? repair;

    public Action? LoggedIn { get; set; }

    /// <summary>Gets user, password and server of a login that succeeded, before <see cref="LoggedIn"/>.</summary>
    public Action<string, string, Shard>? Remember { get; set; }

    /// <summary>Opens the session with the gateway anew.</summary>
    public Func<Task>? ReconnectGateway { get; set; }

    /// <summary>The same in the region that the player has just chosen.</summary>
    public Func<Task>? SwitchRegion { get; set; }

    /// <summary>The latest try to reach the gateway.</summary>
    public Func<Task?>? GatewayTask { get; set; }

    /// <summary>Asked before a login that the player started.</summary>
    public Func<Task<LoginCheckMove>>? CheckServer { get; set; }

    /// <summary>With it the screen offers to repair the game files.</summary>
    public Action? RepairRequested
    {
        get;
        set
        {
            field = value;
            BuildRepair();
        }
    }

    /// <summary>A login is on its way, or a question of it is open: the session with the gateway must stay.</summary>
    public bool KeepsSession => IsBusy || imageCode != null || passcode.Lives() || stallBox != null;

    /// <summary>Nothing needs to hide the screen any more.</summary>
    public bool SceneStarted => !flies || revealed;
    public bool WindowsShown { get; private set; }

    /// <param name="flight">Play the opening flight before the windows show.</param>
    public static TitleScreen Show(LobbyContext context, bool flight)
    {
        var root = ZyrUi.Fill(ZyrUi.Rect(context.Canvas, "CPSTitle"));
        var screen = root.Owner.Add<TitleScreen>(screen => (screen.context, screen.root, screen.flies) = (context, root, flight));
        screen.Build();
        return screen;
    }

    /// <summary>A line for the player, below the windows.</summary>
    public void AddMessage(string? text)
    {
        if (!string.IsNullOrEmpty(text))
            log.Add(text);
    }

    protected override void Update()
    {
        var seconds = Clock.UnscaledDelta;
        cooldown -= seconds;
        StepScene(seconds);
        StepServers(seconds);
        unity?.Step();
        LobbyPushes.Poll(context, log, pump: false, null);
        if (WindowsShown)
            TellIdentification();
        MakeRoomForKeyboard(seconds);
    }

    protected override void LateUpdate()
    {
        if (IsBusy && ZyrNumPad.TakeBack())
            CancelLogin();
        // From one field to the other the key leads by itself. What a login asks for isn't typed behind its question.
        if (WindowsShown && !serversShown && !KeepsSession && user != null && password != null && Input.Pressed(Key.Tab))
            user.StartTyping();
        KeepCursor();
    }

    /// <summary>With a keyboard one types on at once. Without a cursor Tab leads to the name, where a password can be read.</summary>
    void KeepCursor()
    {
        if (!ZyrPlatform.IsDesktop)
            return;
        var typedIn = user is { IsTyping: true } ? user : password is { IsTyping: true } ? password : null;
        // A box over the title has the keyboard until it closes.
        if (context.MessageBox is ZyrMessageBox { IsOpen: true })
        {
            (wantsCursor, interrupted) = (true, typedIn ?? interrupted);
            user?.StopTyping();
            password?.StopTyping();
        }
        // Fields can't be typed in before they can be seen.
        else if (wantsCursor && !KeepsSession && !serversShown && user is { IsUsable: true })
        {
            // Whoever types already goes on: the rest of his name would end up in the password, and that in his name.
            if (typedIn == null)
                (interrupted ?? (user.Text == "" ? user : password))?.StartTyping(atEnd: interrupted != null);
            (wantsCursor, interrupted) = (false, null);
        }
    }

    protected override void Destroyed()
    {
        sceneSeen = true;
        imageCode?.Close(null);
    }

    void Build()
    {
        layout = new(context.Canvas);
        var scale = layout.Scale;
        LobbyTapArea.Create(root, "Scene").Tapped += _ => SkipFlight();
        title = PcLayoutBuilder.Build(root, context.Registry, LayoutFile, "Title", context.LayoutText, scale, ground: false);
        ZyrUi.Fill(title.Root);
        foreach (var id in (ReadOnlySpan<int>)[FlightTop, FlightBottom, Cover])
            if (ControlOf(id) is { } dark)
                LobbyControls.Black(dark, 1);
        Fader(Unused)?.Set(0);
        Fader(UnityWindow)?.Set(0);
        if (ControlOf(UnityWindow) is { } notice && LobbyUnity.IsUnityServer(context.ReadMedia(LobbyUnity.ServerFile)))
            unity = new(notice, context, LayoutFile, scale);

        BuildLogin(scale);
        BuildServers(scale);
        LobbyControls.Click(title, "GDR_BTN_OK", Connect);
        LobbyControls.Click(title, "GDR_BTN_CANCEL", Exit);
        LobbyControls.Click(title, "GDR_BTN_SACCEPT", AcceptServer);
        LobbyControls.Click(title, "GDR_BTN_SCANCEL", () => ShowServers(false));
        BuildMessages();
        BuildVersion(scale);
        BuildRegions();
        Arrange();
        PcResizeWatch.On(root).Resized += Arrange;

        foreach (var id in (ReadOnlySpan<int>)[.. loginGroup, .. serverGroup, Dusk])
            Fader(id)?.Set(0);
        SetUpScene();
        Fader(FlightTop)?.Set(flies ? 1 : 0);
        Fader(FlightBottom)?.Set(flies ? 1 : 0);
        Fader(SkipHint)?.Set(0);
        Fader(Cover)?.Set(1);
        if (!flies)
            ShowWindows(fade: false);
    }

    void BuildLogin(float scale)
    {
        loginWindow = title["GDR_STA_LOGINWINDOW"];
        if (loginWindow == null)
            return;
        login = PcLayoutBuilder.Build(loginWindow, context.Registry, LayoutFile, "Login", context.LayoutText, scale);
        foreach (var unused in (ReadOnlySpan<string>)["GDR_STA_CHANNELMESSAGE", "GDR_BTN_CHANNEL", "GDR_STA_CHANNEL", "GDR_STATIC4"])
            login.Show(unused, false);
        user = LobbyControls.Edit(login["GDR_EDIT_ID"], LobbyProtocol.LongestEntry, password: false);
        password = LobbyControls.Edit(login["GDR_EDIT_PASS"], LobbyProtocol.LongestEntry, password: true);
        user?.SetSilently(Preferences.Current.Get(LastUserKey, ""));
        user?.Submitted += _ => UserSubmitted();
        password?.Submitted += _ => Connect();
        LobbyControls.Click(login, "GDR_BTN_SERVER", () => ShowServers(true));
        SoftKeyboard.OwnLift(loginWindow);
    }

    void BuildMessages()
    {
        var place = title["GDR_TEXT_MESSAGE"];
        log = new(place);
        // The link of a blocked account lies behind the messages.
        place?.Owner.Get<Graphic>()?.TakesTouches = false;
        // A list that is a part of the bar moves with it.
        if (place != null && place == ControlOf(Messages))
            place.Owner.Attach(root.Owner);
    }

    void BuildVersion(float scale)
    {
        var rows = TitleVersion.Rows(TitleVersion.Text(context.Info?.Version ?? 0));
        versionRows = rows.Length;
        version = PcLayoutBuilder.Place(root, "Version", 0, 0, TitleVersion.Width, TitleVersion.RowHeight * Math.Max(1, versionRows), scale);
        for (var i = 0; i < rows.Length; i++)
            if (rows[i] != "")
                LobbyControls.Line(version, rows[i], Alignment.MiddleLeft, 0, TitleVersion.RowHeight * i, TitleVersion.Width, TitleVersion.RowHeight,
                    HudKit.Argb(TitleVersion.Argb), scale);
    }

    /// <summary>Copies the button that enters the game: the layout has none for repairs.</summary>
    void BuildRepair()
    {
        if (repair != null || RepairRequested == null || ControlOf(EnterButton) is not { } model)
            return;
        var copy = model.Owner.Copy(model.Owner.Parent);
        copy.Name = "GDR_BTN_REPAIR";
        repair = copy.Get<Button>();
        if (repair == null)
            return;
        ZyrUi.SetLabel(repair, "Repair");
        repair.Clicked += () =>
        {
            if (!IsBusy)
                RepairRequested?.Invoke();
        };
        LobbyFader.Of(copy)!.Set(Fader(EnterButton)?.Alpha ?? 0);
        Arrange();
    }

    /// <summary>Places everything for the screen's size. The layout's own places hold for what is stretched with the screen.</summary>
    void Arrange()
    {
        layout.Update(context.Canvas);
        var (w, h, s) = (layout.W, layout.H, layout.Scale);
        var section = context.Registry.Layout(LayoutFile)?.Section("Title");
        foreach (var id in stretched)
            layout.Stretch(ControlOf(id), section?.FindId(id));

        // Logo, login window and buttons stand in the middle between the bars.
        var logo = LobbyLayout.SizeOf(ControlOf(Logo));
        var button = LobbyLayout.SizeOf(ControlOf(EnterButton));
        var gap = LogoGap * s;
        var top = MathF.Round(layout.MidY - (gap + logo.Y + ButtonsBelow * s + button.Y) / 2 + gap + logo.Y);
        var left = w / 2 - 144 * s;
        Put(Logo, w / 2 - logo.X / 2, top - gap - logo.Y);
        Put(LoginWindow, left, top);
        Put(EnterButton, left + 44 * s, top + ButtonsBelow * s);
        Put(ExitButton, left + 153 * s, top + ButtonsBelow * s);

        var (serverLeft, serverTop) = (Math.Max(0, w / 2 - 120 * s), Math.Max(0, layout.MidY - 175 * s));
        Put(ServerWindow, serverLeft, serverTop);
        Put(ServerAccept, serverLeft + 21 * s, serverTop + 350 * s);
        Put(ServerCancel, serverLeft + 130 * s, serverTop + 350 * s);
        Put(UnityWindow, Math.Max(0, w / 2 - 463 * s), Math.Max(0, layout.MidY - 163 * s));

        if (ControlOf(Messages) is { } messages)
        {
            messages.Size = PcLayoutBuilder.Snap(new(w - 18 * s, 73 * s));
            LobbyLayout.At(messages, 9 * s, gap + layout.BottomBarTop);
        }
        LobbyLayout.At(version, TitleVersion.X * s, h - s * (TitleVersion.BottomOffset - TitleVersion.TopOffset(versionRows)));

        if (repair != null)
        {
            var rect = (UiRect)repair.Transform;
            var size = ControlOf(EnterButton) == null ? rect.Size : button;
            rect.Size = size;
            LobbyLayout.At(rect, w - 16 * s - size.X, Math.Max(8 * s, (layout.TopBarBottom - size.Y) / 2));
        }
        PlaceRegions(button);
        imageCode?.Center();
        CenterStallBox();

        FindKeptDown();

        void Put(int id, float x, float y) => LobbyLayout.At(ControlOf(id), x, y);
    }

    void ShowWindows(bool fade)
    {
        WindowsShown = true;
        var seconds = fade ? LobbyFader.UsualSeconds : 0;
        foreach (var id in (ReadOnlySpan<int>)[FlightTop, FlightBottom, SkipHint])
            Fade(id, 0, seconds);
        Fade(Dusk, 1, seconds);
        regions?.Fader.FadeTo(1, seconds);
        ServerName = Preferences.Current.Get(RecentServerKey, "");
        // What the gateway answered during the flight counts now.
        watched = null;
        ShowServers(ServerName == "", fade, quiet: true);
    }

    void Exit()
    {
        if (IsBusy)
            CancelLogin();
        else
            context.MessageBox?.Ask(context.Text("UIO_CTL_EXIT", "Exit") + "?", context.Text("UIIT_CTL_CONFIRM", "OK"),
                context.Text("UIO_COMMON_CTL_CANCEL", "Cancel"), static yes =>
                {
                    if (yes)
                        ZyrApp.Quit();
                });
    }

    void TellIdentification()
    {
        // It waits for what a running try says of the gateway: that takes the place of all lines, or clears them.
        if (GatewayTask?.Invoke() != watched || context.Login() is not { } session || !session.TryTakeIdentification(out var line))
            return;
        if (!line!.Success)
            ZyrDevConsole.Line($"identification: the HWID could not be read (code {line.Code})");
        else if (!line.Whole)
            ZyrDevConsole.Line("identification: 0xAA4E is shorter than bRenx's, the text is shown anyway");
        log.AddBelow(line.Message(context.LayoutText), line.Argb);
    }

    UiRect? ControlOf(int id) => title.ById.GetValueOrDefault(id);

    LobbyFader? Fader(int id) => LobbyFader.Of(ControlOf(id));

    void Fade(int id, float alpha, float seconds)
    {
        if (Fader(id) is not { } fader)
            return;
        if (seconds > 0)
            fader.FadeTo(alpha, seconds);
        else
            fader.Set(alpha);
    }
}
