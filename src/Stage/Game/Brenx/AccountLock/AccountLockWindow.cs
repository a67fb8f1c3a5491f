using KestravaSecurityApi;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;
using Mode = ZyrMobile.Net.AccountLockProtocol.Mode;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Where the player makes, types and changes the password that locks his account. What he types is forgotten when it was
/// sent and when the window closes. One that the server opened stays until the server is content.
/// </summary>
public sealed class AccountLockWindow(WindowContext context, ZyrAccountLockFeature feature) : GameWindow(context)
{
    const int Width = 360, Height = 256;
    const string Common = @"interface\ifcommon\", ButtonDdj = Common + "com_mid_button02.ddj";

    static readonly Vector4 instructionColor = new(1, 200 / 255f, 100 / 255f, 1), captionColor = new(230 / 255f, 218 / 255f, 161 / 255f, 1);
    static readonly Dictionary<Mode, Page> pages = new()
    {
        [Mode.Create] = new(("TITLE_CREATE", "Create account lock password"), ("PASSWORD_LABEL", "Enter password"), ("CONFIRM_PASSWORD_LABEL", "Confirm password"), ("CREATE_BUTTON", "Create"),
            ("INSTR_CREATE_1", "Set a password to protect your account from theft."), ("INSTR_CREATE_2", "Use letters or numbers. Keep it secret.")),
        [Mode.Unlock] = new(("TITLE_UNLOCK", "Unlock your account"), ("PASSWORD_LABEL", "Enter password"), null, ("UNLOCK_BUTTON", "Unlock"),
            ("INSTR_UNLOCK_1", "Enter your account lock password to unlock trading, stalls and item use."), null),
        [Mode.Idle] = new(("CAPTION_TEXT", "Account Lock"), null, null, null,
            ("INSTR_IDLE_1", "Lock blocks trading, stalls and item moves. Use Change to update your password."), null),
        [Mode.ChangeCurrent] = new(("TITLE_CHANGE", "Change your password"), ("CURRENT_PASSWORD_LABEL", "Current password"), null, ("NEXT_BUTTON", "Next"),
            ("INSTR_CHANGE_CUR_1", "Enter your current password to continue."), null),
        [Mode.ChangeNew] = new(("TITLE_CHANGE", "Change your password"), ("NEW_PASSWORD_LABEL", "New password"), ("CONFIRM_NEW_PASSWORD_LABEL", "Confirm new password"), ("APPLY_BUTTON", "Apply"),
            ("INSTR_CHANGE_NEW_1", "Enter a new password."), ("INSTR_CHANGE_NEW_2", "Use letters or numbers. Keep it secret.")),
    };

    readonly List<UiRect> idleOnly = [];
    PcText title = null!, instructions = null!, status = null!, mainText = null!;
    Field first = null!, second = null!;
    Button main = null!, close = null!;
    Mode? shown;

    // Steps of a change: the present password, then the new one.
    int changeStep;
    string current = "";

    protected override WindowFit? Centred => WindowPlacement.BrenxFit;

    protected override PcWindow Build()
    {
        var scale = Context.Scale;
        var frame = PcLayoutBuilder.MainFrame(Context.Root, "CIFPAccountLock", @"interface\messagebox\msgbox2_window_", Width, Height, "", scale);
        frame.Root.Owner.Add<KeepsTyping>();
        (title, close) = (frame.Text("Title")!, frame.Button("Close")!);
        var content = PcLayoutBuilder.Place(frame.Root, "Content", 0, 0, Width, Height, scale);
        BrenxTitleUi.Tile(content, "Tile", Common + @"bg_tile\com_bg_tile_b.ddj", 16, 40, 328, 200, scale);
        instructions = BrenxTitleUi.Text(content, "", Alignment.UpperLeft, 20, 44, 320, 48, instructionColor, scale);
        instructions.Wrap = true;
        idleOnly.Add(BrenxTitleUi.Text(content, Say(("STATUS_LABEL", "Status:")), Alignment.UpperLeft, 20, 100, 80, 16, captionColor, scale).Rect);
        status = BrenxTitleUi.Text(content, "", Alignment.UpperLeft, 102, 100, 238, 16, Vector4.One, scale);
        idleOnly.Add(status.Rect);
        first = new(content, "Field 1", 100, scale, () => Confirm(second));
        second = new(content, "Field 2", 148, scale, () => Confirm(first));
        main = BrenxTitleUi.TextButton(content, "Main", ButtonDdj, 130, 206, 100, 24, "", scale, () => Confirm(second));
        mainText = main.Owner.GetBelow<PcText>(inactiveToo: true)!;
        idleOnly.Add(Rect(BrenxTitleUi.TextButton(content, "Lock", ButtonDdj, 66, 140, 100, 24, Say(("LOCK_BUTTON", "Lock")), scale, () => Request(AccountLockProtocol.Lock()))));
        idleOnly.Add(Rect(BrenxTitleUi.TextButton(content, "Change", ButtonDdj, 180, 140, 110, 24, Say(("CHANGE_BUTTON", "Change Password")), scale, () => Step(1))));
        PcLayoutBuilder.OverFrame(frame, content);
        return frame;

        static UiRect Rect(Button button) => (UiRect)button.Transform;
    }

    public override void CloseByPlayer()
    {
        if (!feature.State.Forced)
            Close();
        else
            // It stays, but Escape gives him the game's keys.
            UiInput.Select(null);
    }

    // Its page begins anew, with the cursor in it.
    protected override void Opened() => shown = null;

    protected override void Closed()
    {
        Step(0);
        first.Clear();
        second.Clear();
    }

    protected override void Redraw(PcWindow window)
    {
        var state = feature.State;
        if (!state.Created || state.Locked)
            Step(0);
        var mode = AccountLockProtocol.ModeFor(state, changeStep);
        var page = pages[mode];
        title.Text = Say(page.Title);
        instructions.Text = page.More is { } more ? $"{Say(page.Instruction)}\n{Say(more)}" : Say(page.Instruction);
        status.Text = Say(state.Locked ? ("STATUS_LOCKED", "Locked") : ("STATUS_UNLOCKED", "Unlocked"));
        mainText.Text = page.Button is { } button ? Say(button) : "";
        foreach (var part in idleOnly)
            part.Owner.ActiveSelf = mode == Mode.Idle;
        main.Owner.ActiveSelf = mode != Mode.Idle;
        close.Owner.ActiveSelf = !state.Forced;
        first.Show(page.First is { } one ? Say(one) : null, state);
        second.Show(page.Second is { } two ? Say(two) : null, state);
        if (shown == mode)
            return;
        shown = mode;
        first.Clear();
        second.Clear();
        // Nothing that a packet asks takes the typing away.
        if (!SoftKeyboardLift.AnyBoxTyping)
            first.Focus();
    }

    /// <param name="other">Where he types on when the two passwords differ.</param>
    void Confirm(Field other)
    {
        // A password that no field takes would be said aloud after its second Enter.
        first.Focus();
        var state = feature.State;
        var mode = AccountLockProtocol.ModeFor(state, changeStep);
        var typed = first.Text;
        if (mode == Mode.Idle)
            return;
        if (!AccountLockProtocol.IsValidPassword(typed, state))
            feature.ShowError(Context.Say(AccountLockProtocol.PasswordErrorKey(state, out var fallback), fallback));
        else if (mode is Mode.Create or Mode.ChangeNew && typed != second.Text)
        {
            other.Focus();
            feature.ShowError(Context.Say(AccountLockProtocol.NoMatchKey, AccountLockProtocol.NoMatchText));
        }
        else if (mode == Mode.ChangeCurrent)
        {
            Step(2);
            current = typed;
        }
        else if (mode != Mode.ChangeNew)
            Request(AccountLockProtocol.Password(mode == Mode.Create ? AccountLockProtocol.ActionCreate : AccountLockProtocol.ActionUnlock, typed, state));
        else if (Request(AccountLockProtocol.ChangePassword(current, typed, state)))
            Step(0);
    }

    /// <summary>What was typed stays when nothing went out.</summary>
    bool Request(Packet? packet)
    {
        if (!feature.TrySend(packet))
            return false;
        first.Clear();
        second.Clear();
        return true;
    }

    void Step(int step)
    {
        if (changeStep != step)
            Changed();
        (changeStep, current) = (step, "");
    }

    string Say((string Key, string English) text) => Context.Say("BRENX_UI_ACCOUNTLOCK_" + text.Key, text.English);

    /// <summary>What a page says, by the ends of keys and in English.</summary>
    sealed record Page((string, string) Title, (string, string)? First, (string, string)? Second, (string, string)? Button, (string, string) Instruction, (string, string)? More);

    /// <summary>A place for a password, with its caption above.</summary>
    sealed class Field
    {
        readonly PcText caption;
        readonly UiRect box;
        readonly PcEdit edit;

        public Field(UiRect content, string name, int y, float scale, Action confirmed)
        {
            caption = BrenxTitleUi.Text(content, "", Alignment.UpperLeft, 20, y, 320, 16, captionColor, scale);
            box = PcLayoutBuilder.Place(content, name, 20, y + 18, 320, 24, scale);
            BrenxTitleUi.Frame(box, "Square", Common + "com_blacksquare_", 0, 0, 320, 24, scale);
            BrenxTitleUi.Tile(box, "Tile", Common + @"bg_tile\com_bg_tile_e.ddj", 4, 4, 312, 16, scale);
            edit = PcLayoutBuilder.AddEdit(box, "Edit", 4, 2, 312, 18, scale, AccountLockProtocol.MaxPassword, password: true);
            edit.Submitted += _ =>
            {
                if (ZyrNumPad.TakeSubmit())
                    confirmed();
            };
        }

        public string Text => edit.Text;

        /// <param name="text">Null where nothing is asked.</param>
        public void Show(string? text, AccountLockProtocol.State state)
        {
            caption.Text = text ?? "";
            box.Owner.ActiveSelf = text != null;
            (edit.Numeric, edit.Limit) = (state.Numeric, Math.Clamp(state.Max, (byte)1, AccountLockProtocol.MaxPassword));
        }

        public void Clear() => edit.Text = "";

        public void Focus() => edit.Focus();
    }
}
