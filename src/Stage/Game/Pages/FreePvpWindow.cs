/*
 * Shows the team boxes for free fights and passes taps on as callbacks, without sending anything
 * itself. Build loads the layout and Built wires its controls, then registers the window as
 * companion of the popup's action page. Opened and Closed tell both the FreePvpState and the
 * popup. The ticks come from that state: Redraw copies them into the boxes, whatever the player
 * tapped last.
 */
using ZyrMobile.Formats;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The five teams that one can join for free fights. It stands beside the page of actions.</summary>
/// <param name="popup">Whose page that is.</param>
public sealed class FreePvpWindow(WindowContext context, FreePvpState state, ZyrMainPopup? popup) : GameWindow(context)
{
    const string File = "frpvp.2dt", ButtonUp = @"interface\frpvp\frpvp_button.ddj", ButtonDown = @"interface\frpvp\frpvp_button2.ddj";

    // Alone it stands so far from the screen's top right corner; desktop pixels.
    const int RightGap = 207, Top = 77;
    /// <summary>
    /// Control ids in the layout. The teams' boxes follow one another from FirstRadio, so team 1 is
    /// control 9 and team 3 is control 11.
    /// </summary>
    const int Panel = 2, CancelButton = 7, FoldButton = 8, FirstRadio = 9;

    // By team, the last for leaving.
    static readonly string[] tips =
        ["UIIT_STT_FRPVP_RED", "UIIT_STT_FRPVP_GRAY", "UIIT_STT_FRPVP_BLUE", "UIIT_STT_FRPVP_WHITE", "UIIT_STT_FRPVP_YELLOW", "UIIT_STT_FRPVP_CANCEL"];

    readonly PcCheck?[] radios = new PcCheck?[FreePvpProtocol.Teams];
    UiRect? panel;
    Button? fold;
    bool isFolded;

    /// <summary>The player tapped a team; whether it is ticked now.</summary>
    public Action<int, bool>? RadioTapped { get; set; }
    public Action? CancelTapped { get; set; }
    public Action? ClosedByHand { get; set; }

    /// <summary>
    /// Not centred, since GoHome places the window.
    /// </summary>
    protected override WindowFit? Centred => null;

    public override void CloseByPlayer()
    {
        base.CloseByPlayer();
        ClosedByHand?.Invoke();
    }

    public override void Dispose()
    {
        // Done before the base disposes of the window, while its root can still be named to the
        // popup.
        popup?.ClearPageCompanion(Window?.Root);
        base.Dispose();
    }

    protected override PcWindow Build()
    {
        // A missing layout stops the building here with an exception, unlike a missing control,
        // which is passed over later.
        var controls = CommunityUi.LoadNif(File) ?? throw new FileNotFoundException($"{File} is missing");
        var window = PcLayoutBuilder.BuildNif(Context.Root, controls, Context.Text, Context.Scale);
        window.Root.Owner.Name = "Free PvP";
        GoHome(window.Root);
        PcWindowPlace.MeasureVisible(window.Root);
        return window;
    }

    protected override void Built(PcWindow window)
    {
        panel = window.ById.GetValueOrDefault(Panel);
        // A click between the teams isn't the world's.
        if (panel != null)
            ZyrUi.Touchable(panel);
        fold = window.ButtonById(FoldButton);
        fold?.Clicked += () => Fold(!isFolded);
        window.ButtonById(CancelButton)?.Clicked += () => Handlers.Run(CancelTapped, "to leave a team");
        Explain(CancelButton, tips[^1]);
        for (var i = 0; i < radios.Length; i++)
        {
            // A copy for each turn of the loop: the handler below would otherwise see i as it
            // stands after the last turn. Teams count from 1, boxes from 0.
            var team = i + 1;
            radios[i] = window.ById.GetValueOrDefault(FirstRadio + i)?.Owner.Get<PcCheck>();
            radios[i]?.Changed += on =>
            {
                Handlers.Run(() => RadioTapped?.Invoke(team, on), "to join a team");
                Changed();
            };
            Explain(FirstRadio + i, tips[i]);
        }
        // The popup gets GoHome as the way to put the window back to its own place.
        popup?.SetPageCompanion(MainPopupPages.Action, window.Root, () => GoHome(window.Root));

        void Explain(int control, string text) => ControlTip.On(window.ById.GetValueOrDefault(control), () => Context.Text(text), Context.Scale, blockClick: true, beside: true);
    }

    protected override void Opened()
    {
        state.WindowCreated();
        // Each opening starts unfolded, however it was left.
        Fold(false);
        GoHome(Window!.Root);
        popup?.PageCompanionChanged(true);
    }

    protected override void Closed()
    {
        state.WindowDestroyed();
        popup?.PageCompanionChanged(false);
    }

    protected override void Redraw(PcWindow window)
    {
        for (var i = 0; i < radios.Length; i++)
        {
            // Without notice, or setting a tick would count as a tap and ask to join a team.
            radios[i]?.SetWithoutNotify(state.IsChecked(i + 1));
            radios[i]?.Interactable = state.RadiosEnabled;
        }
    }

    void Fold(bool on)
    {
        isFolded = on;
        // Only the panel is hidden; the window stays open and its state isn't told.
        panel?.Owner.ActiveSelf = !on;
        PcLayoutBuilder.ChangePicture(fold, on ? ButtonDown : ButtonUp, focusStays: false);
    }

    /// <summary>
    /// Measured from the top right corner, so both distances are negative: at scale 2 the offset is
    /// (-414, -154) before snapping.
    /// </summary>
    void GoHome(UiRect root) => root.Hang(Vector2.One, PcLayoutBuilder.Snap(new Vector2(-RightGap, -Top) * Context.Scale), root.Size);
}
