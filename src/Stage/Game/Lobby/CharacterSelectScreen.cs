using System.Globalization;
using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>
/// Where the player chooses who enters the world. The account's characters stand in a piece of the world, a page at
/// a time; the camera flies to the one that is chosen. The game sets its hooks after <see cref="Show"/>.
/// </summary>
// Boxes above the screen get its keys first.
[UpdateOrder(late: 1)]
public sealed partial class CharacterSelectScreen : Component
{
    /// <summary>Seconds after which the scene shows even if parts of it are still missing.</summary>
    public const float MaxStageWait = 12;
    public const int MaxBuiltCharacters = LobbyProtocol.MaxCharacters;

    const string LayoutFile = "pscharacterselect.txt";

    const int PerPage = LobbyPages.PageSize, NoticeLineHeight = 23;

    // Controls of the layout by their numbers.
    const int OverviewTitle = 3, RegionTitle = 4, ChinaCard = 9, EuropeCard = 11;
    const int CreateButton = 12, BackButton = 13, StartButton = 14, DeleteButton = 15, OverviewButton = 16, CancelRegionButton = 17;
    const int InfoCard = 18, Dim = 19, Warning = 20, Cover = 21, RestoreButton = 25, RemainBox = 26;
    const int LoadingChina = 22, LoadingFrame = 23, LoadingGauge = 24, LoadingText = 27, LoadingEurope = 28;
    const int Messages = 500, MergedMark = 501, Notice = 900, RenameBox = 920, DuplicateBox = 940;

    static readonly int[] stretched = [1, 2, OverviewTitle, RegionTitle, Dim, Cover, LoadingChina, LoadingFrame, LoadingGauge, LoadingText, LoadingEurope];
    static readonly int[] hiddenAtFirst =
    [
        RegionTitle, ChinaCard, 10, EuropeCard, StartButton, DeleteButton, OverviewButton, CancelRegionButton, InfoCard, Dim, Warning,
        LoadingChina, LoadingFrame, LoadingGauge, RestoreButton, RemainBox, LoadingText, LoadingEurope, LobbyPages.PreviousId, LobbyPages.NextId,
        LobbyPages.PageLabelId, MergedMark, Notice, RenameBox, DuplicateBox, .. LobbyPages.ChangeLabelIds,
    ];

    /// <summary>What can't be tapped while the screen is at work. Leaving always works but during a request.</summary>
    static readonly int[] lockedButtons =
        [CreateButton, StartButton, DeleteButton, OverviewButton, CancelRegionButton, RestoreButton, LobbyPages.PreviousId, LobbyPages.NextId];

    readonly LobbyAgentWatch agentWatch = new();
    readonly Action<LobbyPush> takePush;

    LobbyContext context = null!;
    LobbyLayout layout = null!;
    UiRect root = null!;
    PcWindow select = null!;
    PcWindow? info, warning, remain, china, europe, notify, rename, duplicate;
    Graphic? dim;
    LobbyMessageLog log = null!;
    LobbySelectScene scene = LobbySelectScene.Game;
    Mode mode;

    /// <summary>Index among the characters, −1 for none.</summary>
    int selected = -1;
    int page, locks;

    /// <summary>A request or a change of screens is under way.</summary>
    bool busy;
    bool entering;
    bool isMerged, noticeOpen;

    enum Mode { Entering, Overview, Zooming, Selected, Returning, ToRegion, Region, FromRegion, Leaving }

    public CharacterSelectScreen() => takePush = OnPush;

    public Action? BackToTitle { get; set; }

    /// <summary>Gets the race: 0 Chinese, 1 European.</summary>
    public Action<int>? CreateRequested { get; set; }

    /// <summary>Gets the character's name.</summary>
    public Action<string>? StartRequested { get; set; }

    /// <summary>Gets the text that tells the player so; once.</summary>
    public Action<string>? Disconnected { get; set; }

    /// <summary>All characters can be seen and chosen.</summary>
    public bool ShowsOverview => mode == Mode.Overview;

    /// <summary>One of the races can be chosen.</summary>
    public bool ShowsRaces => mode == Mode.Region;

    /// <summary>Whom the camera has come to.</summary>
    public string? ChosenName => mode == Mode.Selected ? Chosen?.Name : null;

    /// <summary>The list came, and everybody on it has a body.</summary>
    public bool CharactersStand => locks == 0 && actors.TrueForAll(static actor => actor.Model != null);

    LobbyCharacter? Chosen => (uint)selected < (uint)actors.Count ? actors[selected].Character : null;
    ZyrLogin? Login => context.Login();

    /// <param name="askList">Ask the server for the characters; else those of the login are shown.</param>
    public static CharacterSelectScreen Show(LobbyContext context, bool askList)
    {
        var root = ZyrUi.Fill(ZyrUi.Rect(context.Canvas, "CPSCharacterSelect"));
        var screen = root.Owner.Add<CharacterSelectScreen>(screen => (screen.context, screen.root) = (context, root));
        screen.Build(askList);
        return screen;
    }

    protected override void Update()
    {
        var seconds = Clock.UnscaledDelta;
        StepFlight(seconds);
        StepActors(seconds);
        StepDeleteClock(seconds);
        StepRename();
        var login = Login;
        if (!busy && !entering && login is not { LobbyBusy: true })
            LobbyPushes.Poll(context, log, pump: true, takePush);
        if (!entering && agentWatch.Dropped(login))
            KitEvents.Run(Disconnected, DisconnectText.ForPlayer(context.LayoutText(DisconnectText.NetOffKey)), "when the session was lost");
    }

    protected override void LateUpdate()
    {
        if (passcode.Lives())
            return;
        if (ZyrNumPad.TakeBack())
            GoBack();
        else if (Input.Pressed(Key.Tab))
            ChooseNext(Input.Held(Key.Shift) ? -1 : 1);
        else if (ZyrNumPad.TakeEnter())
            GoOn();
    }

    protected override void Destroyed()
    {
        ReleaseActors();
        passcode = null;
    }

    void Build(bool askList)
    {
        scene = LobbySelectScene.For(Login?.Settings);
        layout = new(context.Canvas);
        LobbyTapArea.Create(root, "Scene").Tapped += OnSceneTapped;
        names = ZyrUi.Fill(ZyrUi.Rect(root, "Names"));
        select = BuildSection(root, "Select")!;
        ZyrUi.Fill(select.Root);
        if (Control(Dim) is { } shade)
            dim = LobbyControls.Black(shade, 1);
        if (Control(Cover) is { } cover)
            LobbyControls.Black(cover, 1).TakesTouches = true;
        info = BuildSection(Control(InfoCard), "Info");
        warning = BuildSection(Control(Warning), "Warning");
        remain = BuildSection(Control(RemainBox), "Remain");
        china = BuildSection(Control(ChinaCard), "China");
        europe = BuildSection(Control(EuropeCard), "Europe");
        isMerged = LobbyUnity.IsUnityServer(context.ReadMedia(LobbyUnity.ServerFile));
        if (isMerged)
            BuildNotice();
        rename = BuildSection(Control(RenameBox), "ChangeName");
        duplicate = BuildSection(Control(DuplicateBox), "NameDuplicate");
        log = new(select["GDR_TEXT_MESSAGE"]);
        BuildTexts();
        BindButtons();
        Arrange();
        PcResizeWatch.On(root).Resized += Arrange;

        foreach (var id in hiddenAtFirst)
            Set(id, 0);
        Set(Messages, 1);
        Set(MergedMark, isMerged ? 1 : 0);
        Set(Cover, 1);
        BuildScene();
        Enter();
        if (askList)
            AskList();
        else
            BuildCharacters();
        if (isMerged)
            ShowNotice(true);
    }

    PcWindow? BuildSection(UiRect? control, string section) =>
        control == null ? null : PcLayoutBuilder.Build(control, context.Registry, LayoutFile, section, context.LayoutText, layout.Scale, ground: false);

    void BuildTexts()
    {
        foreach (var (window, name, key) in new[]
        {
            (china, "GDR_TEXT_CHINA", "UIO_NEWCHAR_CTL_CHINESE_TT"), (europe, "GDR_TEXT_EUROPE", "UIO_NEWCHAR_CTL_EUROPEAN_TT"),
        })
        {
            if (window?.TextList(name) is { } list)
                (list.LineHeight, list.DrawAllRows) = (IdolTextLineHeight, true);
            LobbyControls.Paragraph(window, name, context.LayoutText(key));
        }
        if (rename?.TextList("GDR_TEXT_CHANGENAME") is { } explanation)
            explanation.LineHeight = RenameTextLineHeight;
        if (rename?.Edit("GDR_EDIT_AFTERNAME") is { } newName)
            newName.Limit = LobbyUnity.NameLimit;
        rename?.Edit("GDR_EDIT_BEFORENAME")?.Interactable = false;
    }

    void BindButtons()
    {
        Click(CreateButton, OnCreate);
        Click(BackButton, OnBack);
        Click(StartButton, OnStart);
        Click(DeleteButton, OnDelete);
        Click(RestoreButton, OnRestore);
        Click(OverviewButton, OnBackToOverview);
        Click(CancelRegionButton, OnCancelRegion);
        Click(LobbyPages.PreviousId, () => TurnPage(-1));
        Click(LobbyPages.NextId, () => TurnPage(1));
        LobbyControls.Click(warning, "GDR_BTN_WACCEPT", OnWarningAccept);
        LobbyControls.Click(warning, "GDR_BTN_WCANCEL", CancelWarning);
        LobbyControls.Click(rename, "GDR_BTN_CNCHECK", OnRenameCheck);
        LobbyControls.Click(rename, "GDR_BTN_CNACCEPT", OnRenameAccept);
        LobbyControls.Click(rename, "GDR_BTN_CNCANCEL", OnRenameCancel);
        rename?.Edit("GDR_EDIT_AFTERNAME")?.Submitted += _ => OnRenameAccept();
        LobbyControls.Click(duplicate, "GDR_BTN_NDOK", () => ShowDuplicate(null));
        AddTap(ChinaCard, () => ChooseIdol(IdolOfChina));
        AddTap(EuropeCard, () => ChooseIdol(IdolOfEurope));

        void Click(int id, Action action) => select.ButtonById(id)?.Clicked += action;

        void AddTap(int card, Action action)
        {
            if (Control(card) is { } rect)
                LobbyTapArea.Create(rect, "Tap").Tapped += _ => action();
        }
    }

    void BuildNotice()
    {
        notify = BuildSection(Control(Notice), "ServerUnity");
        LobbyControls.Click(notify, "GDR_BTN_SUACCEPT", () => ShowNotice(false));
        if (notify?["GDR_PML_SUINFO"] is not { } place)
            return;
        foreach (var own in place.Owner.Children)
            own.ActiveSelf = false;
        var text = PcTextList.Create(place, 0, Alignment.UpperLeft, layout.Scale, NoticeLineHeight)!;
        text.SetText(context.LayoutText("UIIT_STT_UNITY_SERVER_COMMON_CONTENT"), Vector4.One);
        notify.Scroll("GDR_VSC_SUINFO")?.Bind(text);
    }

    /// <summary>Places everything for the screen's size. The layout's own places hold for what is stretched with the screen.</summary>
    void Arrange()
    {
        layout.Update(context.Canvas);
        var (w, h, s) = (layout.W, layout.H, layout.Scale);
        var section = context.Registry.Layout(LayoutFile)?.Section("Select");
        foreach (var id in stretched)
            layout.Stretch(Control(id), section?.FindId(id));

        var (x, y) = (w - 209 * s, layout.BottomBarTop + 27 * s);
        foreach (var (id, column) in new[]
        {
            (StartButton, -1), (CreateButton, 0), (DeleteButton, 0), (RestoreButton, 0), (BackButton, 1), (OverviewButton, 1), (CancelRegionButton, 1),
        })
            LobbyLayout.At(Control(id), x + column * 104 * s, y);
        LobbyLayout.At(Control(InfoCard), w - 271 * s, layout.TopBarBottom + 41 * s);
        LobbyLayout.At(Control(RemainBox), (w - SizeOf(RemainBox).X) / 2, layout.BottomBarTop - 102 * s);
        if (Control(Messages) is { } messages)
        {
            messages.Size = PcLayoutBuilder.Snap(new(w / 2, 100 * s));
            LobbyLayout.At(messages, 26 * s, layout.BottomBarTop + 29 * s);
        }
        foreach (var id in (ReadOnlySpan<int>)[Warning, Notice, RenameBox])
            LobbyLayout.At(Control(id), (w - SizeOf(id).X) / 2, (h - SizeOf(id).Y) / 2);
        var box = SizeOf(DuplicateBox);
        LobbyLayout.At(Control(DuplicateBox), 50 * s + (w - box.X) / 2, (h - box.Y) / 2 - 50 * s);
        LobbyLayout.At(Control(MergedMark), w - 701 * s, 36 * s);

        var arrow = SizeOf(LobbyPages.PreviousId);
        LobbyLayout.At(Control(LobbyPages.PreviousId), 10 * s, (h - arrow.Y) / 2);
        LobbyLayout.At(Control(LobbyPages.NextId), w - arrow.X - 10 * s, (h - arrow.Y) / 2);
        // Large controls leave it less room in the bar.
        var pageText = Math.Min(MathF.Floor(29 * s + arrow.Y), layout.TopBarBottom - SizeOf(LobbyPages.PageLabelId).Y);
        LobbyLayout.At(Control(LobbyPages.PageLabelId), MathF.Floor((w - arrow.X) / 2), pageText);
        if (labelsPlaced && mode == Mode.Overview)
            PlaceChangeLabels();
        PlaceIdolCards();

        Vector2 SizeOf(int id) => LobbyLayout.SizeOf(Control(id));
    }

    void Enter()
    {
        Fade(CreateButton, 1);
        Fade(BackButton, 1);
        Lock();
        mode = Mode.Entering;
        Fly(scene.EntryKeys, () =>
        {
            Unlock();
            ShowOverview();
        });
    }

    void ShowOverview()
    {
        mode = Mode.Overview;
        PlaceChangeLabels();
        SetOverviewButtons(true);
    }

    /// <summary>Whoever locks the buttons unlocks them again.</summary>
    void Lock()
    {
        locks++;
        RefreshButtons();
    }

    void Unlock()
    {
        locks--;
        RefreshButtons();
    }

    void SetBusy(bool now)
    {
        busy = now;
        RefreshButtons();
    }

    void RefreshButtons()
    {
        var free = !busy && !entering;
        foreach (var id in lockedButtons)
            select.ButtonById(id)?.Interactable = free && locks == 0;
        select.ButtonById(BackButton)?.Interactable = free;
        warning?.Button("GDR_BTN_WACCEPT")?.Interactable = free && locks == 0;
        warning?.Button("GDR_BTN_WCANCEL")?.Interactable = free;
    }

    void SetOverviewButtons(bool on, bool keepPageText = false)
    {
        Fade(CreateButton, on ? 1 : 0);
        Fade(BackButton, on ? 1 : 0);
        if (PasscodeEnabled)
        {
            SetButtonText(StartButton, context.Text(SecondaryPasscode.MainButtonKey, SecondaryPasscode.MainButtonText));
            Fade(StartButton, on ? 1 : 0);
        }
        if (on)
        {
            ShowPageControls();
            return;
        }
        Fade(LobbyPages.PreviousId, 0);
        Fade(LobbyPages.NextId, 0);
        foreach (var label in LobbyPages.ChangeLabelIds)
            Fade(label, 0);
        if (!keepPageText)
            Fade(LobbyPages.PageLabelId, 0);
    }

    void ShowPageControls()
    {
        var pages = LobbyPages.PageCount(actors.Count);
        Fade(LobbyPages.PreviousId, LobbyPages.ShowsPrevious(page) ? 1 : 0);
        Fade(LobbyPages.NextId, LobbyPages.ShowsNext(page, pages) ? 1 : 0);
        var isLong = LobbyPages.ShowsPageText(actors.Count);
        if (isLong)
            select.SetText("GDR_STA_NAMEPAGE", LobbyPages.PageText(page, pages));
        Fade(LobbyPages.PageLabelId, isLong ? 1 : 0);
        for (var slot = 0; slot < PerPage; slot++)
        {
            var index = page * PerPage + slot;
            Fade(LobbyPages.ChangeLabelIds[slot], index < actors.Count && LobbyPages.ShowsChangeLabel(actors[index].Character.Name) ? 1 : 0);
        }
    }

    void TurnPage(int by)
    {
        if (mode != Mode.Overview || busy)
            return;
        GoToPage(by < 0 ? LobbyPages.Previous(page) : LobbyPages.Next(page, LobbyPages.PageCount(actors.Count)));
        PlaceChangeLabels();
        ShowPageControls();
    }

    void GoToPage(int next)
    {
        if (next == page)
            return;
        page = next;
        foreach (var actor in actors)
            Reappear(actor);
        ShowPage();
    }

    void ShowCard(bool on)
    {
        var character = on ? Chosen : null;
        if (on && PasscodeEnabled)
            SetButtonText(StartButton, context.Text("UIO_SELCHAR_CTL_START", "Start"));
        Fade(InfoCard, on ? 1 : 0);
        Fade(OverviewButton, on ? 1 : 0);
        foreach (var id in (ReadOnlySpan<int>)[StartButton, DeleteButton])
            Fade(id, character is { IsDeleting: false } ? 1 : 0);
        foreach (var id in (ReadOnlySpan<int>)[RestoreButton, RemainBox])
            Fade(id, character is { IsDeleting: true } ? 1 : 0);
        if (character == null)
            return;
        info?.SetText("GDR_STA_NAME", character.Name);
        LobbyControls.Gauge(info?["GDR_GAU_HP"], LobbyProtocol.VitalGauge(character.Hp, character.Strength));
        LobbyControls.Gauge(info?["GDR_GAU_MP"], LobbyProtocol.VitalGauge(character.Mp, character.Intellect));
        info?.SetText("GDR_STA_EXP",
            LobbyProtocol.ExpPercent(context.Data?.Levels, character.Level, character.Exp).ToString(LobbyProtocol.ExpFormat, CultureInfo.InvariantCulture) + "%");
        info?.SetText("GDR_STA_SP", $"{character.StatPoints}");
        info?.SetText("GDR_STA_LEVEL", $"{character.Level}");
        if (!character.IsDeleting)
            return;
        ShowRemaining();
        log.Add(context.Text("UIO_STT_CHAR_DEL_WAITING", "The character's deletion is reserved."));
    }

    void ShowNotice(bool on)
    {
        if (notify == null || on == noticeOpen)
            return;
        Fade(Notice, on ? 1 : 0);
        noticeOpen = on;
        ShowDim(on, wasOpen: !on);
    }

    /// <summary>Darkens the scene behind a box that opens, or lights it again.</summary>
    void ShowDim(bool on, bool wasOpen)
    {
        if (LobbySounds.PopupSound(wasOpen, on) is { } sound)
            ZyrAudio.PlayUi(sound);
        LobbyFader.Of(Control(Dim))?.FadeTo(on ? LobbyFader.Shade : 0, LobbyFader.UsualSeconds);
        dim?.TakesTouches = warningOpen || renameOpen || noticeOpen;
    }

    void OnBack()
    {
        if (busy || entering || mode is not (Mode.Entering or Mode.Overview))
            return;
        SetBusy(true);
        Hand(BackToTitle);
    }

    void OnBackToOverview()
    {
        if (!busy && !entering && mode is Mode.Zooming or Mode.Selected)
            ReturnToOverview();
    }

    /// <summary>Lets the game go on with another screen; this one stays usable if that fails.</summary>
    void Hand(Action? next)
    {
        try
        {
            next?.Invoke();
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] the characters' screen could not be left", failure);
            SetBusy(false);
            if (mode == Mode.Leaving)
            {
                foreach (var id in (ReadOnlySpan<int>)[LoadingChina, LoadingEurope, LoadingFrame, LoadingText, LoadingGauge])
                    Set(id, 0);
                LookOverview();
                ShowOverview();
            }
        }
    }

    /// <summary>What Escape does here: one step back, and at last to the title.</summary>
    void GoBack()
    {
        if (busy || entering)
            return;
        if (duplicateOpen)
            ShowDuplicate(null);
        else if (renameOpen)
            OnRenameCancel();
        else if (warningOpen)
            ShowWarning(false);
        else if (noticeOpen)
            ShowNotice(false);
        else if (mode is Mode.Zooming or Mode.Selected)
            OnBackToOverview();
        else if (mode is Mode.ToRegion or Mode.Region)
            OnCancelRegion();
        else
            OnBack();
    }

    /// <summary>What Enter does: the step that the open box or the lit button offers.</summary>
    void GoOn()
    {
        if (busy || entering)
            return;
        if (duplicateOpen)
            ShowDuplicate(null);
        else if (renameOpen)
            OnRenameAccept();
        else if (warningOpen)
            OnWarningAccept();
        else if (noticeOpen)
            ShowNotice(false);
        else if (mode == Mode.Region && chosenIdol != NoIdol)
            ChooseIdol(chosenIdol);
        else if (mode is Mode.Zooming or Mode.Selected)
            OnStart();
        else if (mode == Mode.Overview && actors.Count > 0)
            ChooseNext(1);
        else if (mode == Mode.Overview)
            OnCreate();
    }

    /// <summary>Goes on to the next character, from page to page, or to the other race.</summary>
    void ChooseNext(int by)
    {
        if (RenameWaits)
            rename!.Edit("GDR_EDIT_AFTERNAME")?.Focus();
        if (busy || entering || duplicateOpen || renameOpen || warningOpen || noticeOpen)
            return;
        if (mode == Mode.Region)
            ChooseIdol(chosenIdol == IdolOfChina ? IdolOfEurope : IdolOfChina);
        var count = actors.Count;
        if (mode is not (Mode.Overview or Mode.Zooming or Mode.Selected) || count == 0)
            return;
        var next = selected >= 0 ? (selected + by + count) % count
            : by > 0 ? page * PerPage
            : Math.Min(count, (page + 1) * PerPage) - 1;
        if (next == selected)
            return;
        log.Clear();
        GoToPage(next / PerPage);
        Select(next);
    }

    /// <summary>Asks the server for the characters, unless there is nobody to ask.</summary>
    async void AskList()
    {
        if (Login is not { Agent.IsConnected: true } login)
        {
            BuildCharacters();
            return;
        }
        Lock();
        var isLate = false;
        try
        {
            await login.RefreshCharactersAsync();
            if (!Gone)
                BuildCharacters();
        }
        catch (Exception failure)
        {
            isLate = failure is TimeoutException;
            if (Gone)
                return;
            // Those who were there before a new list was announced are still there.
            actors.ForEach(FadeIn);
            ShowFailure(failure);
        }
        if (Gone)
            return;
        Unlock();
        // A slow server is asked again; one that has fallen silent loses the line.
        if (isLate)
            AskList();
    }

    void OnPush(LobbyPush push)
    {
        if (!LobbyUnity.TryReadRelist(push.ToPacket(), out var success, out var code))
            return;
        if (!success)
        {
            ShowRefusal(code);
            return;
        }
        if (mode is Mode.Zooming or Mode.Selected)
            ReturnToOverview();
        foreach (var actor in actors)
            actor.Alpha.Set(0, 1);
        AskList();
    }

    UiRect? Control(int id) => select.ById.GetValueOrDefault(id);

    void Fade(int id, float alpha, float seconds = LobbyFader.UsualSeconds)
    {
        // What shows already doesn't blink, and a button that comes and goes does so smoothly.
        if (LobbyFader.Of(Control(id)) is not { } fader)
            return;
        // Layouts hide some from the beginning.
        if (alpha > 0 && !fader.Owner.ActiveSelf)
            fader.FadeFromTo(0, alpha, seconds, 0);
        else if (fader.Fading || fader.Alpha != alpha)
            fader.FadeTo(alpha, seconds);
    }

    void Set(int id, float alpha) => LobbyFader.Of(Control(id))?.Set(alpha);

    void SetButtonText(int id, string text)
    {
        if (select.ButtonById(id) is { } button)
            ZyrUi.SetLabel(button, text);
    }
}
