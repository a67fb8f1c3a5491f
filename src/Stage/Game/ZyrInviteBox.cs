using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Shows what another player offers, one offer at a time. The game goes on behind it, and a new offer replaces the old one.
/// What each offer says stands with its feature.
/// </summary>
public sealed partial class ZyrInviteBox : IDisposable
{
    public const int KindResurrection = 4, KindParty = 6, KindTrade = 7;

    /// <summary>After this time, an offer of a party or a new life is gone.</summary>
    public const double AnswerSeconds = 30;

    // Numbers of the layout's controls.
    const int Line1 = 1, Line2 = 2, Line3 = 3, Line5 = 8, Yes = 200, No = 201;

    /// <summary>How far right of and below another box this one stands, in desktop pixels.</summary>
    const int StackOffset = 20;

    const string Section = "MsgBoxINIF", BlackBox = @"interface\messagebox\msgbox_blackbox.ddj";
    const float LeastScale = 0.01f;

    static readonly int[] reset = [Line1, Line2, Line3, Line5, Yes, No], hidden = [Line3, 4, 9, 202];

    readonly UiRect? hud;
    readonly InterfaceRegistry? ui;
    readonly BoxTexts texts;
    readonly Func<string, string?>? text;
    readonly float scale;
    BoxFrame? frame;
    PcWindow window = null!;
    PcText experience = null!, items = null!;
    Action<bool>? answer;
    double closeAt = double.NaN;
    IDisposable? listed;

    public ZyrInviteBox(UiRect? hud, InterfaceRegistry? ui, Func<string, string?>? text, float scale) =>
        (this.hud, this.ui, this.text, texts, this.scale) = (hud, ui, text, new(text), Math.Max(scale, LeastScale));

    /// <summary>What shows; 0 for nothing.</summary>
    public int Kind { get; private set; }

    /// <summary>Gives a box of another sort that this one must not cover.</summary>
    public Func<UiRect?>? Beneath { get; set; }

    /// <summary>Hides the box without an answer if it shows that kind.</summary>
    public void Close(int kind)
    {
        if (kind == Kind)
            Hide();
    }

    public void Dispose()
    {
        Hide();
        listed?.Dispose();
        frame?.Box.Owner.Destroy();
        (frame, listed) = (null, null);
    }

    /// <summary>Empties the box for another offer; false where there can't be one.</summary>
    bool Prepare(int kind, int width, int height)
    {
        Hide();
        if (frame?.Box.Owner.Gone != false && !Build())
            return false;
        Kind = kind;
        frame!.Resize(width, height);
        frame.Title.Text = texts.Of("UIIT_STT_CONFIRM_BOX", "Confirmation window");
        var layout = ui!.Layout(BoxFrame.LayoutFile)?.Section(Section);
        foreach (var id in reset)
            if (layout?.FindId(id) is { Rect: var at } control)
            {
                PcLayoutBuilder.Move(window.ById.GetValueOrDefault(id), at[0], at[1], at[2], at[3], scale);
                if (id >= Yes || LabelOf(id) is not { } label)
                    continue;
                label.Color = BoxFrame.ColorOf(control);
                Say(id, "");
            }
        Say(Yes, texts.Of("UIIT_STT_ACCEPT", "Accept"));
        Say(No, texts.Of("UIIT_STT_REFUSE", "Refuse"));
        foreach (var id in hidden)
            if (window.ById.TryGetValue(id, out var control))
                control.Owner.ActiveSelf = false;
        experience.Rect.ParentRect!.Owner.ActiveSelf = items.Rect.ParentRect!.Owner.ActiveSelf = false;
        return true;
    }

    bool Build()
    {
        if (hud is not { Owner.Gone: false } || ui == null)
            return false;
        var root = PcLayoutBuilder.Place(hud, "Invitation box", 0, 0, 0, 0, scale);
        try
        {
            frame = new(root, ui, scale);
            window = PcLayoutBuilder.Build(root, ui, BoxFrame.LayoutFile, Section, text, scale);
            if (window.ButtonById(Yes) is not { } yes || window.ButtonById(No) is not { } no)
                throw new FormatException($"{BoxFrame.LayoutFile} has no buttons {Yes} and {No} in {Section}");
            yes.Clicked += () => Answer(true);
            no.Clicked += () => Answer(false);
            experience = MakeBlackBox("Party exp box", 44);
            items = MakeBlackBox("Party item box", 156);
            root.Owner.Add<ZyrInviteBoxHost>(host => host.Invitations = this);
            root.Owner.ActiveSelf = false;
            listed?.Dispose();
            listed = ZyrQuestionBoxes.Add(Hide);
            return true;
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] the invitation box could not be built", failure);
            root.Owner.Destroy();
            frame = null;
            return false;
        }
    }

    PcText MakeBlackBox(string name, int x)
    {
        const int Y = 93, Width = 100, Height = 24, Side = 3, Top = 7, Bottom = 6;
        var picture = PcLayoutBuilder.AddPicture(frame!.Box, name, BlackBox, x, Y, 0, 0, scale);
        var box = picture?.Rect ?? PcLayoutBuilder.Place(frame.Box, name, x, Y, Width, Height, scale);
        return PcLayoutBuilder.Caption(box, "", PcLayoutBuilder.FontSize(scale), Alignment.UpperCenter, Vector4.One,
            new(Side * scale, Bottom * scale, Side * scale, Top * scale));
    }

    void Show(Action<bool>? answer)
    {
        this.answer = answer;
        closeAt = Clock.UnscaledTime + (Kind == KindTrade ? ExchangeProtocol.AnswerSeconds : AnswerSeconds);
        var box = frame!.Box;
        box.Owner.ActiveSelf = true;
        PcWindowPlace.Centre(box);
        box.Owner.Index = int.MaxValue;
        if (Handlers.Ask(Beneath, null, "to name the box below an invitation") is not { Owner.IsActive: true } below)
            return;
        // Boxes that cover each other show their title strips.
        var corner = below.AreaIn(hud!);
        box.AnchoredPosition = new Vector2(corner.Left - hud!.Area.Left, corner.Top - hud.Area.Top) + new Vector2(StackOffset, -StackOffset) * scale;
        PcDragArea.KeepInside(box);
    }

    void Answer(bool yes)
    {
        var taken = answer;
        Hide();
        Handlers.Run(taken, yes, "to take the answer to an invitation");
    }

    void Hide()
    {
        (answer, Kind, closeAt) = (null, 0, double.NaN);
        if (frame != null)
            frame.Box.Owner.ActiveSelf = false;
    }

    void Enter()
    {
        var key = MessageBoxKeys.Enter(MessageBoxShape.Inif, window.ButtonById(Yes) is { Runs: true }, false, Kind, 0);
        if (key is MessageBoxEnter.Ok or MessageBoxEnter.Cancel)
            Answer(key == MessageBoxEnter.Ok);
    }

    void Step()
    {
        if (Clock.UnscaledTime >= closeAt)
            Hide();
    }

    PcText? LabelOf(int id) => window.ById.GetValueOrDefault(id)?.Owner.GetBelow<PcText>(inactiveToo: true);

    void Say(int id, string shown)
    {
        if (LabelOf(id) is not { } label)
            return;
        label.Text = shown;
        window.ById[id].Owner.ActiveSelf = true;
    }

    void Put(int id, int x, int y, string? shown = null)
    {
        if (window.ById.TryGetValue(id, out var control))
            control.AnchoredPosition = PcLayoutBuilder.Snap(new(x * scale, -y * scale));
        if (shown != null)
            Say(id, shown);
    }

    /// <summary>Watches the time and takes the keys.</summary>
    sealed class ZyrInviteBoxHost : OpenWindow
    {
        public ZyrInviteBox Invitations { get; set; } = null!;

        protected internal override bool WantsEnter => true;

        protected override void Update() => Invitations.Step();

        protected internal override bool TakeEnter()
        {
            Invitations.Enter();
            return true;
        }

        protected internal override bool TakeEscape()
        {
            Invitations.Answer(false);
            return true;
        }

        protected internal override void End() => Invitations.Hide();

        protected override void Destroyed()
        {
            if (Invitations.frame?.Box.Owner == Owner)
                Invitations.Dispose();
        }
    }
}
