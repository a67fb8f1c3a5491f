using KestravaSecurityApi;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Brenx;

/// <summary>
/// Where the player creates, types or changes the second code of an account. The digits are tapped, never typed. It
/// knows no connection: its opener sends the requests.
/// </summary>
public sealed class ZyrPasscodeWindow : Component
{
    const string FrameDdj = @"interface\achievements\mframe_wnd_", GameFrameDdj = @"interface\frame\mframe_wnd_";
    const string WindowTile = @"interface\ifcommon\bg_tile\com_bg_tile_d.ddj", PageFrame = @"interface\inventory\int_window_";
    const string Square = @"interface\ifcommon\com_blacksquare_", FieldTile = @"interface\ifcommon\bg_tile\com_bg_tile_a.ddj";
    const string ButtonDdj = @"interface\ifcommon\com_mid_button02.ddj";
    const string CheckDdj = @"interface\ifcommon\com_checkbutton.ddj", CheckOnDdj = @"interface\ifcommon\com_checkbutton_on.ddj";
    const int LabelX = 8, LabelHeight = 16, CheckSide = 16, CheckTextX = 28, CheckTextWidth = 210;
    const float LeastScale = 0.01f;

    readonly SecondaryPasscode.Entry entry = new();
    float scale;
    bool atLogin, isChecked, isBusy;
    Func<string, string?>? text;
    Func<ClientSettings?>? settings;
    Func<Packet, Task<SecondaryPasscode.Message?>>? send;
    Action<string, uint>? message;
    Action? loginAgain, closed;

    PcWindow frame = null!;
    Field first = null!, second = null!;
    UiRect check = null!;
    PcText checkText = null!;
    Picture? tick;
    Button submit = null!, reset = null!;
    PcText submitText = null!, resetText = null!;
    PcTextList hints = null!;

    /// <summary>0 create, 1 unlock, 2 and 3 the old and the new code of a change.</summary>
    public byte Mode { get; private set; }
    public bool ResetEnabled => SecondaryPasscode.ResetEnabled(settings?.Invoke());

    /// <param name="atLogin">The gateway asks, not the character lobby.</param>
    /// <param name="text">Gives the texts of keys.</param>
    /// <param name="send">Gives the server's answer, or null when none came.</param>
    /// <param name="message">Gets a line for the player with its colour, 0xAARRGGBB.</param>
    /// <param name="loginAgain">Called once the account is unlocked; at the login only.</param>
    /// <returns>Null without a parent or a way to send.</returns>
    public static ZyrPasscodeWindow? Open(UiRect? parent, float scale, bool atLogin, byte mode, Func<string, string?>? text,
        Func<ClientSettings?>? settings, Func<Packet, Task<SecondaryPasscode.Message?>>? send, Action<string, uint>? message,
        Action? loginAgain, Action? closed)
    {
        if (parent == null || send == null)
            return null;
        var holder = ZyrUi.Rect(parent, "Secondary Passcode holder");
        holder.Hang(new(0, 1), default, default);
        var window = holder.Owner.Add<ZyrPasscodeWindow>();
        (window.scale, window.atLogin) = (scale > LeastScale ? scale : 1, atLogin);
        (window.text, window.settings, window.send, window.message) = (text, settings, send, message);
        (window.loginAgain, window.closed) = (loginAgain, closed);
        window.Build(holder);
        window.SetMode(mode <= SecondaryPasscode.ModeChangeNew ? mode : SecondaryPasscode.ModeUnlock);
        SecondaryPasscode.Place(parent.Size.X / window.scale, parent.Size.Y / window.scale, out var x, out var y);
        window.frame.MoveTo(x, y);
        return window;
    }

    public void Close()
    {
        entry.Wipe();
        var told = closed;
        closed = loginAgain = null;
        if (!Gone)
            Owner.Destroy();
        Handlers.Run(told, "when the passcode window closed");
    }

    protected override void Destroyed()
    {
        entry.Wipe();
        (send, message, loginAgain, closed) = (null, null, null, null);
    }

    void Build(UiRect holder)
    {
        const int width = SecondaryPasscode.WindowWidth, height = SecondaryPasscode.WindowHeight;
        var frameDdj = ZyrUiTextures.Get(FrameDdj + "left_up.ddj") != null ? FrameDdj : GameFrameDdj;
        frame = PcLayoutBuilder.MainFrame(holder, "Secondary Passcode", frameDdj, width, height,
            Say(new(SecondaryPasscode.CaptionKey, SecondaryPasscode.CaptionText)), scale);
        frame.Use("Close", Close);
        var content = PcLayoutBuilder.Place(frame.Root, "Content", 0, 0, width, height, scale);
        PcLayoutBuilder.OverFrame(frame, content);
        BrenxTitleUi.Tile(content, "Tile", WindowTile, 33, 61, 399, 181, scale);

        var main = Page(content, "Main", 16, 250);
        first = new(this, main, 10, 28);
        second = new(this, main, 56, 74);
        hints = PcLayoutBuilder.AddTextList(main, "Alert", LabelX, 0, SecondaryPasscode.AlertWidth, SecondaryPasscode.AlertLineHeight, scale,
            Alignment.UpperLeft, SecondaryPasscode.AlertLineHeight);
        hints.DrawAllRows = true;
        (submit, submitText) = LabelledButton(main, "Submit", Submit);
        (reset, resetText) = LabelledButton(main, "Reset", OpenResetPage);
        var box = PcLayoutBuilder.PictureButton(main, "Check", CheckDdj, LabelX, 0, CheckSide, CheckSide, scale);
        check = (UiRect)box.Transform;
        tick = PcLayoutBuilder.AddPicture(check, "On", CheckOnDdj, 0, 0, CheckSide, CheckSide, scale);
        box.Clicked += () => Check(!isChecked);
        checkText = Line(main, CheckTextX, 0, CheckTextWidth, LabelHeight, Alignment.MiddleLeft);

        var pad = Page(content, "NumPad", 276, 170);
        foreach (var key in SecondaryPasscode.Keys())
            AddKey(pad, key);
        ZyrEnterKey.On(Owner)!.Back = Close;
    }

    UiRect Page(UiRect content, string name, float x, float width)
    {
        const float y = 44, height = 212, inset = 16;
        var page = PcLayoutBuilder.Place(content, name, x, y, width, height, scale);
        BrenxTitleUi.Tile(page, "Tile", PcLayoutBuilder.GroundTile, inset, inset, width - 2 * inset, height - 2 * inset, scale);
        PcLayoutBuilder.Frame8(PcLayoutBuilder.Place(page, "Frame", 0, 0, width, height, scale), PageFrame, scale);
        return page;
    }

    void AddKey(UiRect pad, SecondaryPasscode.Key key)
    {
        const int side = SecondaryPasscode.KeySize;
        var button = PcLayoutBuilder.PictureButton(pad, $"Key {key.Value}", key.Picture, key.X, key.Y, side, side, scale);
        button.Clicked += () => Press(key.Value);
        if (ZyrUiTextures.Get(key.Picture) == null)
            Line((UiRect)button.Transform, 0, 0, side, side, Alignment.MiddleCenter).Text = key.Value switch
            {
                SecondaryPasscode.KeyClear => "c",
                SecondaryPasscode.KeyBack => "x",
                _ => $"{key.Value}",
            };
    }

    void SetMode(int mode)
    {
        if (mode is < SecondaryPasscode.ModeCreate or > SecondaryPasscode.ModeChangeNew)
            return;
        Mode = (byte)mode;
        entry.ClearFields();
        var asksTwice = SecondaryPasscode.TwoFields(mode);
        first.Label.Text = Say(SecondaryPasscode.Label1(mode));
        second.Label.Text = Say(SecondaryPasscode.Label2(mode));
        second.Show(asksTwice);
        ShowStars();

        hints.Clear();
        foreach (var line in SecondaryPasscode.Alert(mode))
            if (!line.IsEmpty)
                hints.AddLine(Say(line), HudKit.Argb(SecondaryPasscode.AlertArgb));
        submitText.Text = Say(SecondaryPasscode.SubmitButton(mode));
        var hasCheck = SecondaryPasscode.HasCheck(mode);
        check.Owner.ActiveSelf = checkText.Owner.ActiveSelf = hasCheck;
        checkText.Text = Say(SecondaryPasscode.CheckText(mode));
        Check(SecondaryPasscode.CheckStartsOn(mode));
        reset.Owner.ActiveSelf = SecondaryPasscode.ShowsReset(mode, ResetEnabled);
        resetText.Text = Say(new(SecondaryPasscode.ResetKey, SecondaryPasscode.ResetText));

        var rows = SecondaryPasscode.Layout(mode);
        PcLayoutBuilder.Move(check, LabelX, rows.CheckY, CheckSide, CheckSide, scale);
        PcLayoutBuilder.Move(checkText.Rect.ParentRect, CheckTextX, rows.CheckY, CheckTextWidth, LabelHeight, scale);
        PcLayoutBuilder.Move((UiRect)submit.Transform, SecondaryPasscode.ButtonX, rows.ButtonY, SecondaryPasscode.ButtonWidth, SecondaryPasscode.ButtonHeight, scale);
        PcLayoutBuilder.Move((UiRect)reset.Transform, SecondaryPasscode.ResetX, rows.ButtonY, SecondaryPasscode.ButtonWidth, SecondaryPasscode.ButtonHeight, scale);
        PcLayoutBuilder.Move((UiRect)hints.Transform, LabelX, rows.AlertY, SecondaryPasscode.AlertWidth,
            SecondaryPasscode.AlertLineHeight * Math.Max(1, hints.RowCount), scale);
    }

    void ShowStars()
    {
        first.Stars.Text = SecondaryPasscode.Entry.Stars(entry.FirstLength);
        second.Stars.Text = SecondaryPasscode.Entry.Stars(entry.SecondLength);
    }

    void Check(bool on)
    {
        isChecked = on;
        tick?.IsEnabled = on;
    }

    void Press(int key)
    {
        if (isBusy)
            return;
        if (key == SecondaryPasscode.KeyClear)
            entry.Clear(Mode);
        else if (key == SecondaryPasscode.KeyBack)
            entry.Backspace(Mode);
        else
            entry.AddDigit(Mode, key);
        ShowStars();
    }

    async void Submit()
    {
        if (isBusy)
            return;
        switch (SecondaryPasscode.Submit(Mode, entry))
        {
            case SecondaryPasscode.SubmitResult.Invalid:
                Tell(new(SecondaryPasscode.InvalidKey, SecondaryPasscode.InvalidText), SecondaryPasscode.ErrorArgb);
                SetMode(Mode);
                return;
            case SecondaryPasscode.SubmitResult.Mismatch:
                Tell(new(SecondaryPasscode.MismatchKey, SecondaryPasscode.MismatchText), SecondaryPasscode.ErrorArgb);
                SetMode(Mode);
                return;
            case SecondaryPasscode.SubmitResult.NextStep:
                SetMode(SecondaryPasscode.ModeChangeNew);
                return;
            case SecondaryPasscode.SubmitResult.BackToOld:
                SetMode(SecondaryPasscode.ModeChangeOld);
                return;
        }
        if (SecondaryPasscode.Request(Mode, entry, isChecked, atLogin) is not { } request)
            return;
        SetBusy(true);
        SecondaryPasscode.Message? answer = null;
        try
        {
            answer = await send!(request);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] passcode request: {failure.GetType().Name}");
        }
        if (Gone)
            return;
        SetBusy(false);
        if (answer is { } come)
            Take(come);
    }

    void SetBusy(bool busy)
    {
        isBusy = busy;
        submit.Interactable = !busy;
    }

    void Take(SecondaryPasscode.Message answer)
    {
        if (answer.IsWindow)
        {
            entry.WipeOld();
            SetMode(answer.Mode);
            return;
        }
        var outcome = SecondaryPasscode.Answer(answer, Mode, atLogin);
        Tell(outcome.Message, outcome.Argb, outcome.A, outcome.B);
        if (outcome.WipeOld)
            entry.WipeOld();
        if (!outcome.Close)
        {
            SetMode(outcome.NextMode);
            return;
        }
        var again = outcome.LoginAgain ? loginAgain : null;
        Close();
        Handlers.Run(again, "to log in again");
    }

    void OpenResetPage()
    {
        if (SecondaryPasscode.ResetLink(settings?.Invoke()) is { } link)
            Device.OpenLink(link);
    }

    void Tell(SecondaryPasscode.Line line, uint argb, int a = 0, int b = 0)
    {
        if (!line.IsEmpty)
            Handlers.Run(() => message?.Invoke(LobbyText.Format(Say(line), a, b), argb), "to show a message");
    }

    string Say(SecondaryPasscode.Line line) => line.IsEmpty ? "" : ClientIdentification.Resolve(text, line.Key!, line.English ?? "");

    (Button, PcText) LabelledButton(UiRect parent, string name, Action clicked)
    {
        const int width = SecondaryPasscode.ButtonWidth, height = SecondaryPasscode.ButtonHeight;
        var button = PcLayoutBuilder.PictureButton(parent, name, ButtonDdj, 0, 0, width, height, scale);
        button.Clicked += clicked;
        return (button, Line((UiRect)button.Transform, 0, 0, width, height, Alignment.MiddleCenter));
    }

    PcText Line(UiRect parent, float x, float y, float width, float height, Alignment alignment) =>
        BrenxTitleUi.Text(parent, "", alignment, x, y, width, height, Vector4.One, scale);

    /// <summary>A code with its caption; it shows a star for each digit.</summary>
    sealed class Field
    {
        readonly UiRect place;

        public Field(ZyrPasscodeWindow window, UiRect page, float labelY, float y)
        {
            const int width = SecondaryPasscode.AlertWidth;
            Label = window.Line(page, LabelX, labelY, width, LabelHeight, Alignment.UpperLeft);
            place = PcLayoutBuilder.Place(page, "Field", 0, 0, 250, 212, window.scale);
            PcLayoutBuilder.Frame8(PcLayoutBuilder.Place(place, "Square", LabelX, y, width, 24, window.scale), Square, window.scale);
            BrenxTitleUi.Tile(place, "Tile", FieldTile, 10, y + 2, 214, 20, window.scale);
            Stars = window.Line(place, 12, y, CheckTextWidth, 24, Alignment.MiddleLeft);
        }

        public PcText Label { get; }
        public PcText Stars { get; }

        public void Show(bool show) => place.Owner.ActiveSelf = Label.Owner.ActiveSelf = show;
    }
}
