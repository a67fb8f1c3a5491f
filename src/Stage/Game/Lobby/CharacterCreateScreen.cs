/*
 * Runs the screen on which a new character is made, from the layout file that fits its race. Show
 * sets context, root and race and then calls Build, which makes the panels, wires the buttons,
 * places everything and opens the scene; Update then drives it each frame. OK leads through the
 * checks of clothes, weapon and name to a question in a popup, and only its accept button sends
 * the request. Success starts a fade to dark, after which Created runs. The fields busy, popupOpen
 * and loading decide which taps count, and code after an await looks at Gone before it touches the
 * screen.
 */
using ZyrMobile.IO;
using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>
/// Where the player makes a new character: chooses looks, clothes and a weapon, and gives it a name. The land that its
/// race comes from turns slowly behind it. The game sets its hooks after <see cref="Show"/>.
/// </summary>
public sealed partial class CharacterCreateScreen : Component
{
    public const int ChinaRegion = 25256, EuropeRegion = 26959;

    /// <summary>How fast the character turns while a button is held, in degrees a second.</summary>
    public const float TurnSpeed = 150;

    public const float LeaveFadeSeconds = LobbyFader.UsualSeconds;
    public const int ExplainLineHeight = 15;

    const float PopupSeconds = 0.3f, FirstYaw = 0.390955f, SecondsPerRadian = 30;
    const int MaxLines = 10_000;

    // Controls of the layout by their numbers.
    const int Title = 3, Hint = 5, ViewPlace = 6, Custom = 7, Rotate = 8, Explain = 9, OkButton = 10, BackButton = 11, Dim = 12, Popup = 13,
        FadeCover = 14, Messages = 500;

    /// <summary>Where the camera stands in the race's region.</summary>
    public static readonly Vector3 ChinaEye = new(960.41888f, 50, 458.25977f), EuropeEye = new(335, 140, 1460);

    /// <summary>
    /// Full-screen layers by control number. Arrange stretches them anew at each change of size,
    /// where other controls only move.
    /// </summary>
    static readonly int[] stretched = [1, 2, Dim, FadeCover];
    /// <summary>
    /// Shared by all screens of this kind and kept between them, so the word list is read once
    /// until the client files are reloaded.
    /// </summary>
    static LobbyNameFilter? filter;

    readonly LobbyAgentWatch agentWatch = new();

    LobbyContext context = null!;
    LobbyLayout layout = null!;
    UiRect root = null!;
    string file = "", sectionName = "";
    int race;

    PcWindow main = null!;
    PcWindow? custom, explain, rotate, wcreate;
    LobbyMessageLog log = null!;
    PcEdit? name;
    Graphic? dim;
    PcHoldButton? turnLeft, turnRight;
    Vector3 eye;

    /// <summary>
    /// The first is true from the sending of a request until its answer, and after a success for
    /// good; the second follows the popup's target state, not its fade.
    /// </summary>
    bool busy, popupOpen;

    /// <summary>Seconds since the character was made; null before.</summary>
    float? leaving;

    /// <summary>
    /// A static constructor runs once, so there is one subscription however many screens are shown.
    /// Clearing the cache makes the next NameFilter call read the files again.
    /// </summary>
    static CharacterCreateScreen() => ClientFiles.Reloaded += static () => filter = null;

    public Action? Cancelled { get; set; }

    /// <summary>The server has made the character, and the screen is dark.</summary>
    public Action? Created { get; set; }

    /// <summary>Gets the text that tells the player so.</summary>
    public Action<string>? Disconnected { get; set; }

    public bool China => race == LobbyCreateCatalog.RaceChina;

    /// <param name="race">0 Chinese, else European.</param>
    public static CharacterCreateScreen Show(LobbyContext context, int race)
    {
        var root = ZyrUi.Fill(ZyrUi.Rect(context.Canvas, race == 0 ? "CPSCharacterCreateChina" : "CPSCharacterCreateEurope"));
        // The fields are set in the initializer because Build reads them at once: China picks the
        // layout file and the region, and the context gives the canvas.
        var screen = root.Owner.Add<CharacterCreateScreen>(screen => (screen.context, screen.root, screen.race) =
            (context, root, race == 0 ? LobbyCreateCatalog.RaceChina : LobbyCreateCatalog.RaceEurope));
        screen.Build();
        return screen;
    }

    /// <summary>What names of players may be, by the game files.</summary>
    public static LobbyNameFilter NameFilter(GameFileSystem? files) => filter ??= ForbiddenWords.Read(files, LobbyNameFilter.Parse, LobbyNameFilter.Default);

    /// <summary>The first lines of a text of the game files.</summary>
    public static IEnumerable<string> Lines(byte[]? bytes) => TextRows.Lines(bytes).Take(MaxLines);

    protected override void Update()
    {
        var seconds = Clock.UnscaledDelta;
        var login = context.Login();
        // Server pushes are polled only while neither this screen nor the login has a request
        // under way.
        if (!busy && login is not { LobbyBusy: true })
            LobbyPushes.Poll(context, log, pump: true, null);
        // A lost session ends the frame here: the handler may take the screen down, so nothing
        // after it may run.
        if (agentWatch.Dropped(login))
        {
            Handlers.Run(Disconnected, DisconnectText.ForPlayer(context.LayoutText(DisconnectText.NetOffKey)), "when the session was lost");
            return;
        }
        // Each frame adds its time to the count that BeginLeaving started at 0, and Leave decides
        // whether the end is reached.
        if (leaving is { } since)
            Leave(since + seconds);
        Look();
        StepShape(seconds);
        // Degrees a second times the frame's seconds keeps the speed equal at any frame rate: 150
        // × 0.02 s is 3 degrees. With both buttons held the two steps cancel out.
        if (turnLeft is { Held: true })
            view.Yaw -= TurnSpeed * seconds;
        if (turnRight is { Held: true })
            view.Yaw += TurnSpeed * seconds;
        StepLoading(seconds);
    }

    /// <summary>
    /// The order matters. The layout comes first, since BuildSection uses its scale; then the main
    /// section, since Control looks in its table; then the panels inside it, and only then the
    /// buttons, choices and places that need those panels.
    /// </summary>
    void Build()
    {
        layout = new(context.Canvas);
        (file, sectionName) = China ? ("pscharactercreatechina.txt", "CreateChina") : ("pscharactercreate_europe.txt", "CreateEurope");
        LobbyTapArea.Create(root, "Scene").Owner.Add<LobbyDrag>(drag => drag.Dragged = e => view.Yaw += e.Delta.X * LobbyModelView.DragDegrees);
        main = BuildSection(root, sectionName)!;
        ZyrUi.Fill(main.Root);
        if (Control(Dim) is { } shade)
            dim = LobbyControls.Black(shade, 1);
        if (Control(FadeCover) is { } cover)
            LobbyControls.Black(cover, 1);
        view = LobbyModelView.Create(main.Root, context.Stage?.Sun);
        if (Control(ViewPlace) is { } place)
        {
            // The view takes the place's index among its siblings, so it is drawn at the depth the
            // layout meant for it, between the controls behind and before it. The placeholder
            // itself is then hidden.
            view.Owner.Index = place.Owner.Index;
            place.Owner.ActiveSelf = false;
        }
        custom = BuildSection(Control(Custom), "Custom");
        explain = BuildSection(Control(Explain), "Explain");
        rotate = BuildSection(Control(Rotate), "Rotate");
        wcreate = BuildSection(Control(Popup), "WCreate");
        log = new(main["GDR_TEXT_MESSAGE"]);
        if (explain?.TextList("GDR_TEXT_EXPLAIN") is { } text)
            text.LineHeight = ExplainLineHeight;
        LobbyControls.Edit(custom?["GDR_EDIT_NAME"], LobbyProtocol.NameMaxLength, password: false);
        name = custom?.Edit("GDR_EDIT_NAME");
        LobbyControls.Paragraph(wcreate, "GDR_STATIC1", context.Text("UIO_NEWCHAR_MSG_CREATE", "Do you want to create a new character?"));
        BindButtons();
        BuildChoices();
        Arrange();
        // Arrange has run once by hand just before; from here on each change of size runs it
        // again.
        PcResizeWatch.On(root).Resized += Arrange;

        // Popup and shade start invisible without a fade, while the black cover goes from full to
        // clear, so that the screen opens out of the dark.
        Fader(Popup)?.Set(0);
        Fader(Dim)?.Set(0);
        Fader(FadeCover)?.FadeFromTo(1, 0, LeaveFadeSeconds, 0);
        BuildScene();
        ShowLoading();
    }

    /// <summary>
    /// A layout without the control gives null instead of a section. The callers therefore reach
    /// the panels with "?." and a missing panel only loses its own buttons.
    /// </summary>
    PcWindow? BuildSection(UiRect? control, string section) =>
        control == null ? null : PcLayoutBuilder.Build(control, context.Registry, file, section, context.LayoutText, layout.Scale, ground: false);

    /// <summary>Some layouts have these buttons beside the panel that the player chooses in, not in it.</summary>
    PcWindow Holder(string button) => custom?.Find(button) != null ? custom : main;

    /// <summary>
    /// Male, female and check are looked up through Holder, as their window differs between
    /// layouts. The accept and cancel buttons belong to the popup's own section.
    /// </summary>
    void BindButtons()
    {
        LobbyControls.Click(Holder("GDR_BTN_MALE"), "GDR_BTN_MALE", () => SetGender(LobbyCreateCatalog.Male));
        LobbyControls.Click(Holder("GDR_BTN_FEMALE"), "GDR_BTN_FEMALE", () => SetGender(LobbyCreateCatalog.Female));
        LobbyControls.Click(Holder("GDR_BTN_CHECK"), "GDR_BTN_CHECK", OnCheckName);
        LobbyControls.Click(main, "GDR_BTN_OK", OnConfirm);
        LobbyControls.Click(main, "GDR_BTN_BACK", OnCancel);
        LobbyControls.Click(wcreate, "GDR_BTN_WCREATE", OnCreate);
        LobbyControls.Click(wcreate, "GDR_BTN_WCANCEL", () => ShowPopup(false));
        LobbyControls.Click(rotate, "GDR_BTN_ZOOM", ToggleZoom);
        turnLeft = Hold("GDR_BTN_LROTATE");
        turnRight = Hold("GDR_BTN_RROTATE");

        // Takes the hold component that the button already has and adds one only if there is none,
        // so a button never gets two from here.
        PcHoldButton? Hold(string button) => rotate?[button]?.Owner is { } owner ? owner.Get<PcHoldButton>() ?? owner.Add<PcHoldButton>() : null;
    }

    /// <summary>Places everything for the screen's size.</summary>
    void Arrange()
    {
        // The sizes read on the next line come from this update; without it a resize would place
        // everything by the old canvas.
        layout.Update(context.Canvas);
        var (w, h, s, bottom, mid) = (layout.W, layout.H, layout.Scale, layout.BottomBarTop, layout.MidY);
        var section = context.Registry.Layout(file)?.Section(sectionName);
        foreach (var id in stretched)
            layout.Stretch(Control(id), section?.FindId(id));
        // Title and hint keep the place that the layout file gives them, only scaled. The pattern
        // needs a rectangle with at least two numbers and leaves the control where it is
        // otherwise.
        foreach (var id in (ReadOnlySpan<int>)[Title, Hint])
            if (section?.FindId(id)?.Rect is [var x, var y, ..])
                LobbyLayout.At(Control(id), s * x, s * y);
        // Distances are in layout units and grow with the scale, measured from the edge they
        // belong to. At a width of 1920 and a scale of 2, OK stands at 1920 − 418 = 1502 and Back
        // at 1920 − 210 = 1710.
        LobbyLayout.At(Control(OkButton), w - 209 * s, bottom + 27 * s);
        LobbyLayout.At(Control(BackButton), w - 105 * s, bottom + 27 * s);
        LobbyLayout.At(Control(Custom), 75 * s, mid - 155 * s);
        LobbyLayout.At(Control(Rotate), w - 165 * s, bottom - 69 * s);
        LobbyLayout.At(Control(Explain), w - (China ? 224 : 234) * s, bottom - (China ? 288 : 339) * s);
        var popup = LobbyLayout.SizeOf(Control(Popup));
        // Half of the space left over goes on each side: a popup 400 wide on a screen of 1920
        // starts at 760.
        LobbyLayout.At(Control(Popup), (w - popup.X) / 2, (h - popup.Y) / 2);
        if (Control(Messages) is { } messages)
        {
            messages.Size = PcLayoutBuilder.Snap(new(w / 2, 100 * s));
            LobbyLayout.At(messages, 26 * s, bottom + 29 * s);
        }
        ArrangeLoading();
    }

    /// <summary>
    /// Without a stage there is no scene and the eye stays unset, which does no harm as Look also
    /// needs the stage.
    /// </summary>
    void BuildScene()
    {
        if (context.Stage is not { } stage)
            return;
        var region = China ? ChinaRegion : EuropeRegion;
        stage.ClearProps();
        stage.Show(region, LobbyStage.Around(region, 1, 1, 1, 1), context.WorldHour, fadeHour: false);
        // The eye constants count from the region's corner, so the region's offset in the world is
        // added to them.
        eye = stage.RegionOffset(region) + (China ? ChinaEye : EuropeEye);
        Look();
    }

    /// <summary>
    /// The angle is taken from the clock, not summed up by frame, so it can't drift. It grows by
    /// one radian in 30 seconds, a full turn in about 188; the remainder keeps it below one turn.
    /// </summary>
    void Look() => context.Stage?.Look(eye, 0, (float)((Clock.Real / SecondsPerRadian + FirstYaw) % Math.Tau), 0, 0.1f);

    void OnConfirm()
    {
        if (busy || popupOpen || loading != null)
            return;
        // The refusal is a text key. The spoken fallback is chosen here: a European without a
        // chest piece is told of the protector, and every other refusal names the weapon.
        if (LobbySounds.CreateConfirmRefusal(!China, Chest, Weapon) is { } refusal)
        {
            log.Add(context.Text(refusal, !China && Chest == 0 ? "Select a Protector." : "Select a Weapon."));
            return;
        }
        // The name is checked before the question opens, and IsNameFine has then already told the
        // player what is wrong.
        if (!IsNameFine(out var typed))
            return;
        wcreate?.SetText("GDR_STA_WNAME", typed);
        ShowPopup(true);
    }

    /// <summary>
    /// The flag changes at once while the fades take 0.3 seconds, so a second tap on a popup that
    /// is fading out finds it closed. While it is open the shade takes the touches meant for the
    /// controls under it.
    /// </summary>
    void ShowPopup(bool on)
    {
        popupOpen = on;
        if (on)
            name?.Blur();
        Fader(Popup)?.FadeTo(on ? 1 : 0, PopupSeconds);
        Fader(Dim)?.FadeTo(on ? LobbyFader.Shade : 0, PopupSeconds);
        dim?.TakesTouches = on;
    }

    /// <summary>
    /// Trims the text, then checks its length before its words, and logs only the first fault. The
    /// trimmed text is handed out in either case, and is empty when there is no name field.
    /// </summary>
    bool IsNameFine(out string typed)
    {
        typed = name?.Text.Trim() ?? "";
        if (!LobbyProtocol.CheckNameLength(typed, out var lengthError))
            log.Add(context.Text(lengthError, $"The name must have {LobbyProtocol.NameMinLength} to {LobbyProtocol.NameMaxLength} letters."));
        else if (!NameFilter(context.Files).IsAllowed(typed))
            log.Add(context.Text("UIO_MSG_ERROR_CHARACTER_WRONGSTRING", "Invalid character name."));
        else
            return true;
        return false;
    }

    /// <summary>
    /// Switches the buttons that could start another request or leave during one, together with the
    /// name field. Buttons that a layout lacks are skipped.
    /// </summary>
    void SetBusy(bool now)
    {
        busy = now;
        foreach (var button in (ReadOnlySpan<Button?>)
            [main.Button("GDR_BTN_OK"), main.Button("GDR_BTN_BACK"), Holder("GDR_BTN_CHECK").Button("GDR_BTN_CHECK"), wcreate?.Button("GDR_BTN_WCREATE")])
            button?.Interactable = !now;
        if (now)
            name?.Blur();
        name?.Interactable = !now;
    }

    /// <summary>
    /// Nobody awaits this method, so it has to catch each failure of the request itself. The
    /// buttons come back after an answer and after a failure alike, unless the screen is gone.
    /// </summary>
    async void OnCheckName()
    {
        if (busy || !IsNameFine(out var typed) || context.Login() is not { } login)
            return;
        SetBusy(true);
        try
        {
            var answer = await login.CheckNameAsync(typed);
            if (!Gone)
                Tell(answer.Success ? context.Text("UIO_MSG_ERROR_ADMISSON", "Valid ID") : LobbyProtocol.ErrorText(answer.ErrorCode, context.LayoutText));
        }
        catch (Exception failure)
        {
            if (!Gone)
                Tell(CharacterSelectScreen.ConnectFailed(failure, context.LayoutText, login.Agent));
        }
        if (!Gone)
            SetBusy(false);
    }

    async void OnCreate()
    {
        // A second tap on the accept button ends here, since the first one has closed the popup.
        if (!popupOpen)
            return;
        ShowPopup(false);
        // The popup is closed by now even if nothing is sent. The name is read and checked again,
        // and a body of 0 means that there is no character to ask for.
        if (busy || !IsNameFine(out var typed) || context.Login() is not { } login || Body == 0)
            return;
        SetBusy(true);
        try
        {
            var answer = await login.CreateCharacterAsync(typed, Body, Shape, Chest, Legs, Boots, Weapon, loadList: false);
            if (Gone)
                return;
            if (answer.Success)
            {
                // Another one of that name may have had them, on another server or before.
                Preferences.Current.Delete(Quickslots.StarterBarKey + typed);
                // Returns without SetBusy(false) on purpose of the fade: busy stays true, so Back
                // and OK do nothing while the screen goes dark.
                BeginLeaving();
                return;
            }
            Tell(LobbyProtocol.ErrorText(answer.ErrorCode, context.LayoutText));
        }
        catch (Exception failure)
        {
            if (Gone)
                return;
            Tell(CharacterSelectScreen.ConnectFailed(failure, context.LayoutText, login.Agent));
        }
        SetBusy(false);
    }

    void BeginLeaving()
    {
        leaving = 0;
        Fader(FadeCover)?.FadeFromTo(0, 1, LeaveFadeSeconds, 0);
    }

    void Leave(float since)
    {
        leaving = since;
        // Both must be over, the time and the fade itself. A layout without the cover has no
        // fader, and then the time alone decides.
        if (since < LeaveFadeSeconds || Fader(FadeCover) is { Fading: true })
            return;
        // Cleared before the handler runs, so that a later Update can't report the same character
        // twice.
        leaving = null;
        Handlers.Run(Created, "when a character was made");
    }

    void OnCancel()
    {
        if (!busy)
            Handlers.Run(Cancelled, "when no character was made");
    }

    void Tell(string? text)
    {
        if (!string.IsNullOrEmpty(text))
            log.Add(text);
    }

    /// <summary>
    /// Gives null for a number that the layout doesn't have. It reads the main section, so it may
    /// be called only after Build has made that.
    /// </summary>
    UiRect? Control(int id) => main.ById.GetValueOrDefault(id);
    LobbyFader? Fader(int id) => LobbyFader.Of(Control(id));
}
