/*
 * Runs the character select screen: it builds the window from its layout file, hands one context
 * and one SelectWork to the helpers that do the tasks, and drives them each frame. Show sets
 * context and root, then Build makes the helpers in the order in which they need each other, hides
 * what starts hidden and fills in the characters. From then on Update steps camera and actors,
 * takes server pushes and looks for a lost session. Button taps arrive through BindButtons, and
 * Arrange places the controls again whenever the size changes.
 */
using ZyrMobile.Stage.UI;
using static ZyrMobile.Stage.Game.Lobby.SelectIds;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>
/// Where the player chooses who enters the world. The account's characters stand in a piece of the world, a page at
/// a time; the camera flies to the one that is chosen. The game sets its hooks after <see cref="Show"/>.
/// </summary>
public sealed partial class CharacterSelectScreen : Component
{
    /// <summary>Seconds after which the scene shows even if parts of it are still missing.</summary>
    public const float MaxStageWait = 12;
    public const int MaxBuiltCharacters = LobbyProtocol.MaxCharacters;
    public const int IdolTextLineHeight = 16, RenameTextLineHeight = 15;
    public const float IdolCardFadeSeconds = 1 / 3f, IdolCardMinX = 5;

    internal const string LayoutFile = "pscharacterselect.txt";

    const int PerPage = LobbyPages.PageSize, NoticeLineHeight = 23;
    const float LabelBelowFeet = 30;

    static readonly int[] stretched = [1, 2, OverviewTitle, RegionTitle, Dim, Cover, LoadingChina, LoadingFrame, LoadingGauge, LoadingText, LoadingEurope];
    static readonly int[] hiddenAtFirst =
    [
        RegionTitle, ChinaCard, 10, EuropeCard, StartButton, DeleteButton, OverviewButton, CancelRegionButton, InfoCard, Dim, Warning,
        LoadingChina, LoadingFrame, LoadingGauge, RestoreButton, RemainBox, LoadingText, LoadingEurope, LobbyPages.PreviousId, LobbyPages.NextId,
        LobbyPages.PageLabelId, MergedMark, MergedNotice, RenameBox, DuplicateBox, .. LobbyPages.ChangeLabelIds,
    ];

    /// <summary>What can't be tapped while the screen is at work. Leaving always works but during a request.</summary>
    static readonly int[] lockedButtons =
        [CreateButton, StartButton, DeleteButton, OverviewButton, CancelRegionButton, RestoreButton, LobbyPages.PreviousId, LobbyPages.NextId];

    readonly LobbyAgentWatch agentWatch = new();
    /// <summary>
    /// Kept so that Update hands Poll the same delegate each frame instead of making a new one.
    /// </summary>
    readonly Action<LobbyPush> takePush;
    readonly SelectWork work = new();

    /// <summary>
    /// Show sets context and root; Build sets the other null! fields. Nothing may use them before
    /// that.
    /// </summary>
    LobbyContext context = null!;
    LobbyLayout layout = null!;
    UiRect root = null!;
    PcWindow select = null!;
    PcWindow? info;
    LobbyMessageLog log = null!;
    LobbySelectScene scene = LobbySelectScene.Game;

    // Its tasks.
    SelectControls controls = null!;
    SelectMessages messages = null!;
    SelectFlight flight = null!;
    SelectActors actors = null!;
    SelectRaces races = null!;
    SelectDeletion deletion = null!;
    SelectRename rename = null!;
    SelectPasscode passcode = null!;

    float stageWait;
    /// <summary>
    /// waitsForStage only ever goes from true to false. labelsPlaced tells Arrange that the change
    /// labels are in use and have to move with the screen.
    /// </summary>
    bool waitsForStage = true, noticeOpen, labelsPlaced;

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
    public bool CharactersStand => !work.IsLocked && actors.All.All(static actor => actor.Model != null);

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
        // The camera's flight stands still until the stage is ready or the wait is over; the
        // actors below are stepped regardless.
        if (IsStageThere(seconds))
            flight.Step(seconds);
        if (mode == Mode.Overview)
            actors.Hover();
        actors.Step(seconds);
        if (deletion.Step(seconds) && mode == Mode.Selected)
            deletion.ShowRemaining(Chosen);
        // Read once, so that the poll and the watch look at the same login even if another
        // replaces it.
        var login = Login;
        // No pushes are polled during a request. The pattern also holds for a null login, so Poll
        // is called without one too.
        if (work.IsFree && login is not { LobbyBusy: true })
            LobbyPushes.Poll(context, log, pump: true, takePush);
        // The order matters: Dropped reports a loss only once, so it isn't asked while Entering. A
        // session lost in that time is still found in the first frame after it.
        if (!work.Entering && agentWatch.Dropped(login))
            Handlers.Run(Disconnected, DisconnectText.ForPlayer(context.LayoutText(DisconnectText.NetOffKey)), "when the session was lost");
    }

    /// <summary>
    /// actors is still null if the screen goes before Build has made it.
    /// </summary>
    protected override void Destroyed() => actors?.Leave();

    void Build(bool askList)
    {
        scene = LobbySelectScene.For(Login?.Settings);
        layout = new(context.Canvas);
        LobbyTapArea.Create(root, "Scene").Tapped += OnSceneTapped;
        var names = ZyrUi.Fill(ZyrUi.Rect(root, "Names"));
        select = PcLayoutBuilder.Build(root, context.Registry, LayoutFile, "Select", context.LayoutText, layout.Scale, ground: false);
        ZyrUi.Fill(select.Root);
        controls = new(context, select, layout, LayoutFile);
        controls.MakeShade();
        // Black turns touches off, so they are turned on again here: the cover has to hold taps
        // back while it is up.
        if (controls[Cover] is { } cover)
            LobbyControls.Black(cover, 1).TakesTouches = true;
        log = new(select["GDR_TEXT_MESSAGE"]);
        flight = new(context, scene);
        // AllNamed also decides below whether the notice is built and whether the merged mark
        // shows.
        actors = new(context, scene, flight, layout, names) { AllNamed = LobbyUnity.IsUnityServer(context.ReadMedia(LobbyUnity.ServerFile)) };
        races = new(scene, flight, controls);
        info = controls.Section(InfoCard, "Info");
        var nameBox = controls.Section(DuplicateBox, "NameDuplicate");
        messages = new(context, controls, log, nameBox);
        deletion = new(context, controls, work, messages, ApplyNewList);
        // The first callback only goes back to the overview; the second also asks the server for
        // the list again.
        rename = new(context, controls, work, messages, ReturnToOverview, () =>
        {
            ReturnToOverview();
            AskList();
        });
        passcode = new(context, root, layout, work, messages);
        LobbyControls.Click(nameBox, "GDR_BTN_NDOK", () => messages.TellName(null));
        BuildRaceCards();
        if (actors.AllNamed)
            BuildNotice();
        // Comes before Enter and AskList, because a change of work raised earlier would not reach
        // the buttons.
        BindButtons();
        // Needs controls and races, which it places. The change labels are skipped here, as
        // labelsPlaced is still false.
        Arrange();
        PcResizeWatch.On(root).Resized += Arrange;

        // Hides first and shows the exceptions after: MergedMark is on the list too, so setting it
        // before the loop would be undone.
        foreach (var id in hiddenAtFirst)
            controls.Set(id, 0);
        controls.Set(Messages, 1);
        controls.Set(MergedMark, actors.AllNamed ? 1 : 0);
        controls.Set(Cover, 1);
        // Without a stage there is no place and there are no race figures; IsStageThere then lifts
        // the cover in the first frame.
        if (context.Stage is { } stage)
        {
            flight.ShowPlace(stage);
            stage.SweepAfter(races.Build(stage, () => Gone));
        }
        Enter();
        if (askList)
            AskList();
        else
            BuildCharacters();
        // Has to follow the loop that hides MergedNotice. Opened earlier, the notice would be
        // hidden while noticeOpen stayed true, and ShowNotice(true) would then do nothing.
        if (actors.AllNamed)
            ShowNotice(true);
    }

    void BuildRaceCards()
    {
        foreach (var (id, section, name, key) in new[]
        {
            (ChinaCard, "China", "GDR_TEXT_CHINA", "UIO_NEWCHAR_CTL_CHINESE_TT"), (EuropeCard, "Europe", "GDR_TEXT_EUROPE", "UIO_NEWCHAR_CTL_EUROPEAN_TT"),
        })
        {
            var card = controls.Section(id, section);
            // Set before Paragraph, which writes into this same list when the control has one.
            if (card?.TextList(name) is { } list)
                (list.LineHeight, list.DrawAllRows) = (IdolTextLineHeight, true);
            LobbyControls.Paragraph(card, name, context.LayoutText(key));
            if (controls[id] is { } rect)
                LobbyTapArea.Create(rect, "Tap").Tapped += _ => ChooseRace(id == ChinaCard ? SelectRaces.China : SelectRaces.Europe);
        }
    }

    void BindButtons()
    {
        controls.Click(CreateButton, OnCreate);
        controls.Click(BackButton, OnBack);
        controls.Click(StartButton, OnStart);
        controls.Click(DeleteButton, OnDelete);
        controls.Click(RestoreButton, OnRestore);
        controls.Click(OverviewButton, OnBackToOverview);
        controls.Click(CancelRegionButton, OnCancelRegion);
        controls.Click(LobbyPages.PreviousId, () => TurnPage(-1));
        controls.Click(LobbyPages.NextId, () => TurnPage(1));
        // The buttons are updated only here, so SelectWork has to raise Changed whenever IsFree or
        // IsLocked changes. A lock without a request leaves BackButton usable.
        work.Changed += () =>
        {
            foreach (var id in lockedButtons)
                controls.Allow(id, work.IsFree && !work.IsLocked);
            controls.Allow(BackButton, work.IsFree);
        };
    }

    void BuildNotice()
    {
        var notice = controls.Section(MergedNotice, "ServerUnity");
        LobbyControls.Click(notice, "GDR_BTN_SUACCEPT", () => ShowNotice(false));
        if (notice?["GDR_PML_SUINFO"] is not { } place)
            return;
        // The layout's own content is switched off so that it doesn't show through the list made
        // next.
        foreach (var own in place.Owner.Children)
            own.ActiveSelf = false;
        var text = PcTextList.Create(place, 0, Alignment.UpperLeft, layout.Scale, NoticeLineHeight)!;
        text.SetText(context.LayoutText("UIIT_STT_UNITY_SERVER_COMMON_CONTENT"), Vector4.One);
        notice.Scroll("GDR_VSC_SUINFO")?.Bind(text);
    }

    void ShowNotice(bool on)
    {
        // Without the control noticeOpen stays false, so the screen never counts a notice as open
        // that nobody could close.
        if (controls[MergedNotice] == null || on == noticeOpen)
            return;
        noticeOpen = on;
        controls.ShowBox(MergedNotice, on);
    }

    /// <summary>Places everything for the screen's size. The layout's own places hold for what is stretched with the screen.</summary>
    void Arrange()
    {
        // Comes first, since all places below are worked out from the new W, H, Scale and bar
        // edges.
        layout.Update(context.Canvas);
        var (w, h, s) = (layout.W, layout.H, layout.Scale);
        var section = context.Registry.Layout(LayoutFile)?.Section("Select");
        foreach (var id in stretched)
            layout.Stretch(controls[id], section?.FindId(id));

        // On a canvas of 1280 × 720 at scale 1, x is 1280 - 209 = 1071 and y is 0.6 × 1030 + 27 =
        // 645. Columns -1, 0 and 1 then start at 967, 1071 and 1175.
        var (x, y) = (w - 209 * s, layout.BottomBarTop + 27 * s);
        // Buttons of one column share one place, so no two of them should show at the same time.
        foreach (var (id, column) in new[]
        {
            (StartButton, -1), (CreateButton, 0), (DeleteButton, 0), (RestoreButton, 0), (BackButton, 1), (OverviewButton, 1), (CancelRegionButton, 1),
        })
            LobbyLayout.At(controls[id], x + column * 104 * s, y);
        LobbyLayout.At(controls[InfoCard], w - 271 * s, layout.TopBarBottom + 41 * s);
        LobbyLayout.At(controls[RemainBox], (w - controls.SizeOf(RemainBox).X) / 2, layout.BottomBarTop - 102 * s);
        if (controls[Messages] is { } lines)
        {
            // Sized before it is placed, because At keeps the size that the control has.
            lines.Size = PcLayoutBuilder.Snap(new(w / 2, 100 * s));
            LobbyLayout.At(lines, 26 * s, layout.BottomBarTop + 29 * s);
        }
        foreach (var id in (ReadOnlySpan<int>)[Warning, MergedNotice, RenameBox])
            LobbyLayout.At(controls[id], (w - controls.SizeOf(id).X) / 2, (h - controls.SizeOf(id).Y) / 2);
        // Stands 50 scaled units right of the middle and 50 above it; y counts downwards from the
        // top.
        var box = controls.SizeOf(DuplicateBox);
        LobbyLayout.At(controls[DuplicateBox], 50 * s + (w - box.X) / 2, (h - box.Y) / 2 - 50 * s);
        LobbyLayout.At(controls[MergedMark], w - 701 * s, 36 * s);

        // The size of the one arrow serves for both arrows and for the page label.
        var arrow = controls.SizeOf(LobbyPages.PreviousId);
        LobbyLayout.At(controls[LobbyPages.PreviousId], 10 * s, (h - arrow.Y) / 2);
        LobbyLayout.At(controls[LobbyPages.NextId], w - arrow.X - 10 * s, (h - arrow.Y) / 2);
        LobbyLayout.At(controls[LobbyPages.PageLabelId], MathF.Floor((w - arrow.X) / 2), 29 * s + MathF.Floor(arrow.Y));
        if (labelsPlaced && mode == Mode.Overview)
            PlaceChangeLabels();
        races.PlaceCards();
    }

    /// <summary>Marks the characters below whose feet a name has to change.</summary>
    void PlaceChangeLabels()
    {
        // Without the first label there is no width to centre by, and without characters no row to
        // stand on.
        if (controls[LobbyPages.ChangeLabelIds[0]] is not { } first || actors.Count == 0)
            return;
        labelsPlaced = true;
        var count = LobbyPages.PlacedLabels(actors.Page, actors.Count);
        // The first character gives the height for the whole row, so the labels stand in a
        // straight line. If that point can't be projected, no label moves, but labelsPlaced is set
        // and the next Arrange tries again.
        if (count == 0 || !flight.Project(flight.PointOf(actors.All[0].Place), out var row))
            return;
        // Slot 2 of page 1 is character PerPage + 2. The check against Count covers a last page
        // that isn't full. Half the label's width is taken off to centre it below the character.
        for (var slot = 0; slot < count; slot++)
            if (actors.Page * PerPage + slot is var index && index < actors.Count && flight.Project(flight.PointOf(actors.All[index].Place), out var at))
                LobbyLayout.At(controls[LobbyPages.ChangeLabelIds[slot]], (int)at.X - (int)first.Size.X / 2, (int)row.Y + LabelBelowFeet * layout.Scale);
    }

    /// <summary>Keeps the cover up until the scene can be seen.</summary>
    bool IsStageThere(float seconds)
    {
        if (!waitsForStage)
            return true;
        stageWait += seconds;
        // A null stage doesn't match the pattern, so only one that exists and isn't ready is
        // waited for, up to MaxStageWait.
        if (context.Stage is { Ready: false } && stageWait <= MaxStageWait)
            return false;
        // Settled for good: a stage that stops being ready later doesn't bring the cover back.
        waitsForStage = false;
        // Starts at Shade, so the cover drops from 1 to about 0.5 at once and fades out from
        // there. At the end the fader switches it off, and taps get through.
        LobbyFader.Of(controls[Cover])?.FadeFromTo(LobbyFader.Shade, 0, LobbyFader.UsualSeconds, 0);
        return true;
    }
}
