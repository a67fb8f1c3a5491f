using ZyrMobile.Formats;

namespace ZyrMobile.Stage.UI;

/// <summary>
/// Asks or tells the player one thing at a time, above everything else; what comes meanwhile waits. Every request is
/// answered once: what can't be shown counts as declined.
/// </summary>
public sealed class ZyrMessageBox : IMessageBox, IDisposable
{
    public const int MaxQueued = 8;

    /// <summary>So long other players wait for an answer, in seconds.</summary>
    const double OffersLast = 30;

    const int MostWidth = 4096, MaxRefusals = 16;
    const float LeastScale = 0.01f;

    readonly UiRect? hudRoot;
    readonly InterfaceRegistry? ui;
    readonly Func<string, string?>? text;
    readonly float scale;
    readonly IDisposable? listed;
    readonly List<MessageBoxRequest> waiting = [];
    MessageBoxRequest? shown;
    MessageBoxView? view;
    ZyrMessageBoxHost? host;
    int refusals;
    bool disposed, isAnswering;

    /// <param name="hudRoot">What the box covers while it shows.</param>
    /// <param name="text">Gives the texts of keys.</param>
    /// <param name="scale">Units of a desktop pixel.</param>
    public ZyrMessageBox(UiRect? hudRoot, InterfaceRegistry? ui, Func<string, string?>? text, float scale)
    {
        (this.hudRoot, this.ui, this.text, this.scale) = (hudRoot, ui, text, Math.Max(scale, LeastScale));
        listed = ZyrQuestionBoxes.Add(CloseNumbered);
    }

    /// <summary>Says that a typed letter can't be sent to the server; without it any letter is taken.</summary>
    public Action? Unsendable { get; init; }

    public bool IsOpen => shown != null;

    /// <summary>Makes the box before anything is asked: whoever can't have it learns that at once.</summary>
    public void Prepare() => view ??= Build();

    /// <summary>The box while it shows.</summary>
    public UiRect? ShownBox => shown == null ? null : view?.Box;

    public void Ask(string text, string? yes, string? no, Action<bool>? answer) => Ask(null, text, yes, no, answer);

    public void Ask(string? title, string? text, string? yes, string? no, Action<bool>? answer) => Take(Question(title, text, yes, no, answer));

    /// <param name="tail">One more line in a colour of its own.</param>
    public void Ask(string? title, string? text, string? tail, Vector4 tailColor, string? yes, string? no, Action<bool>? answer)
    {
        var question = Question(title, text, yes, no, answer);
        Take(string.IsNullOrEmpty(tail) ? question : question with { Lines = [.. question.Lines, (tail, tailColor)] });
    }

    /// <summary>Asks in a box of another width (309 to 4096 desktop pixels), with text and buttons moved right.</summary>
    public void AskWide(string? title, string? text, int width, int textShift, int buttonShift, Action<bool>? answer) =>
        Take(Wide(Question(title, text, null, null, answer), width, textShift, buttonShift));

    /// <summary>Asks something that nobody asks any more after the player was teleported or revived.</summary>
    public void AskNumbered(string? title, string? text, string? yes, string? no, Action<bool>? answer) => AskNumbered(0, title, text, yes, no, answer);

    /// <param name="box">A number above 0 is asked once at a time; more of it are dropped without an answer.</param>
    public void AskNumbered(int box, string? title, string? text, string? yes, string? no, Action<bool>? answer) =>
        Take(Question(title, text, yes, no, answer) with { Number = box });

    public void AskWideNumbered(string? title, string? text, int width, int textShift, int buttonShift, Action<bool>? answer) =>
        AskWideNumbered(0, title, text, width, textShift, buttonShift, answer);

    public void AskWideNumbered(int box, string? title, string? text, int width, int textShift, int buttonShift, Action<bool>? answer) =>
        Take(Wide(Question(title, text, null, null, answer), width, textShift, buttonShift) with { Number = box });

    /// <summary>Shows a question's box with nothing to choose.</summary>
    /// <param name="closed">Runs however the box ends.</param>
    public void AskConfirm(string? title, string? text, Action? closed) =>
        Take(Question(title, text, null, null, null) with { HasOneButton = true, Closed = closed });

    /// <summary>Asks in lines that each have a colour.</summary>
    public void AskSimple(string? title, IEnumerable<(string? Text, Vector4 Color)> lines, Action<bool>? answer) =>
        Take(new(MessageBoxShape.Simple) { Title = title, Lines = [.. lines.Select(static line => (line.Text, (Vector4?)line.Color))], Answer = answer });

    public void AskSimpleArgb(string? title, IEnumerable<(string? Text, uint Argb)> lines, Action<bool>? answer) =>
        AskSimple(title, lines.Select(static line => (line.Text, ZyrUi.Argb(line.Argb))), answer);

    public void Notify(string text, Action? closed) => Notify(null, text, closed);
    public void Notify(string? title, string? text, Action? closed) => NotifyWithButton(title, text, null, closed, cancelOnly: false);

    /// <param name="cancelOnly">The button breaks something off; Enter doesn't press it.</param>
    public void NotifyWithButton(string? title, string? text, string? button, Action? closed, bool cancelOnly) =>
        Take(new(MessageBoxShape.Simple) { Title = title, Lines = [(text, null)], HasOneButton = true, Yes = button, Closed = closed, OnlyCancels = cancelOnly });

    public void AskText(string text, string? initial, string? ok, Action<string?>? done, int limit, bool numeric) =>
        AskText(null, text, initial, ok, done, limit, numeric);

    public void AskText(string? title, string? text, string? initial, string? ok, Action<string?>? done, int limit, bool numeric) =>
        Take(Input(title, text, initial, ok, done, limit) with { Numeric = numeric });

    /// <param name="kind">The number pad that phones show for it.</param>
    /// <param name="least">The least and the most that the pad gives.</param>
    public void AskNumber(string? title, string? text, string? initial, string? ok, Action<string?>? done, int limit, NumPadKind kind, long least, long most) =>
        Take(Input(title, text, initial, ok, done, limit) with { Numeric = true, Pad = kind, Least = least, Most = Math.Max(0, most) });

    /// <summary>Whether the question of a number above 0 shows or waits.</summary>
    public bool HasNumbered(int box) => box > 0 && (shown?.Number == box || waiting.Exists(request => request.Number == box));

    public void CloseQuestion() => Finish(false);

    /// <summary>Takes a notice away, shown or waiting, without telling its owner.</summary>
    /// <returns>Whether there was one.</returns>
    public bool CloseNote(Action? closed) =>
        closed != null && Drop(request => request is { Shape: MessageBoxShape.Simple, HasOneButton: true } && request.Closed == closed);

    /// <summary>Takes a question in coloured lines away without an answer.</summary>
    public bool CloseSimple(Action<bool>? answer) =>
        answer != null && Drop(request => request is { Shape: MessageBoxShape.Simple, HasOneButton: false } && request.Answer == answer);

    /// <summary>Whoever asks the same again leaves the box as it stands: one that began anew each time could never be answered.</summary>
    /// <returns>False when something else shows.</returns>
    public bool AskAgain(int box, string text, Action<bool>? answer)
    {
        if (shown is not { Lines: [var (line, _), ..] } || shown.Number != box || line != text || view!.Root.Owner.Veiled)
            return false;
        shown = shown with { Answer = answer };
        // Enter may be for the chat: it still waits until nobody asks.
        host!.SeenSince = Clock.UnscaledTime;
        return true;
    }

    /// <summary>Takes the question of a number above 0 away without an answer: for whoever asks the next one instead.</summary>
    public void CloseNumbered(int box) => Drop(request => box > 0 && request.Number == box);

    /// <summary>Takes all numbered questions away without an answer.</summary>
    public void CloseNumbered()
    {
        waiting.RemoveAll(static request => request.Number != null);
        if (shown?.Number != null)
            HideShown();
        ShowNext();
    }

    public void Dispose()
    {
        if (disposed)
            return;
        disposed = true;
        listed?.Dispose();
        Finish(false);
        MessageBoxRequest[] left = [.. waiting];
        waiting.Clear();
        foreach (var request in left)
            Refuse(request);
        view?.Root.Owner.Destroy();
        view = null;
    }

    static MessageBoxRequest Question(string? title, string? text, string? yes, string? no, Action<bool>? answer) =>
        new(MessageBoxShape.Inif) { Title = title, Lines = [(text, null)], Yes = yes, No = no, Answer = answer };

    static MessageBoxRequest Wide(MessageBoxRequest question, int width, int textShift, int buttonShift) =>
        width is > MessageBoxLayout.QuestionWidth and <= MostWidth
            ? question with { Width = width, TextShift = textShift, ButtonShift = buttonShift }
            : question;

    static MessageBoxRequest Input(string? title, string? text, string? initial, string? ok, Action<string?>? done, int limit) =>
        new(MessageBoxShape.InsertMsg)
        {
            Title = title, Lines = [(text, null)], Initial = initial, Yes = ok, Done = done,
            Limit = limit < 1 ? InputBoxLayout.Narrow.DefaultLimit : Math.Min(limit, UiText.MaxInputLength),
        };

    void Take(MessageBoxRequest request)
    {
        DropLapsed();
        if (request.Number is { } box && HasNumbered(box))
            return;
        if (disposed || hudRoot is not { Owner.Gone: false } || shown != null && waiting.Count >= MaxQueued)
            Refuse(request);
        else if (shown != null)
        {
            waiting.Add(request);
            // Hidden with the interface, it would keep this one from being seen in time.
            if (view!.Root.Owner.Veiled)
            {
                view.Root.Owner.ActiveSelf = true;
                host!.Guard();
            }
        }
        else
            Show(request);
    }

    void Show(MessageBoxRequest request)
    {
        try
        {
            view ??= Build();
            shown = request;
            // The last one may have closed while it was hidden.
            host!.SeenSince = null;
            view.Show(request);
            // It may have waited behind another one; what only tells something is no question.
            host.SeenSince = request is { IsByServer: true, HasOneButton: false } ? Clock.UnscaledTime : null;
            // The second click or Enter of quick hands must not answer what came in place of the first question, unread.
            if (request.IsByServer || isAnswering)
                host.Guard();
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] a message box could not be shown", failure);
            if (shown != null)
                HideShown();
            Refuse(request);
            ShowNext();
        }
    }

    MessageBoxView Build()
    {
        var root = ZyrUi.Fill(ZyrUi.Rect(hudRoot!, "Message box"));
        try
        {
            var built = new MessageBoxView(root, ui, text, scale, Finish, Submitted, Unsendable);
            host = root.Owner.Add<ZyrMessageBoxHost>(host => host.MessageBox = this);
            return built;
        }
        catch
        {
            root.Owner.Destroy();
            throw;
        }
    }

    void Finish(bool yes)
    {
        if (shown is not { } ended)
            return;
        var typed = yes && ended.Shape == MessageBoxShape.InsertMsg ? view!.Typed : null;
        // An answer may ask the next thing, which then comes before those that wait.
        HideShown();
        isAnswering = true;
        ended.End(yes, typed);
        ShowNext();
        isAnswering = false;
    }

    void HideShown()
    {
        shown = null;
        view!.Hide();
    }

    // What others asked of somebody who is away would fill the queue, and cover his game one by one when he is back.
    void DropLapsed() => waiting.RemoveAll(static request => request is { IsByServer: true, Number: not null } && Clock.Real - request.AskedAt > OffersLast);

    void ShowNext()
    {
        DropLapsed();
        if (shown != null || disposed || waiting.Count == 0)
            return;
        var next = waiting[0];
        waiting.RemoveAt(0);
        Show(next);
    }

    bool Drop(Predicate<MessageBoxRequest> wanted)
    {
        if (shown != null && wanted(shown))
        {
            HideShown();
            ShowNext();
            return true;
        }
        var at = waiting.FindIndex(wanted);
        if (at >= 0)
            waiting.RemoveAt(at);
        return at >= 0;
    }

    // Who asks again whenever he is refused must not do so for ever.
    void Refuse(MessageBoxRequest request)
    {
        if (refusals == MaxRefusals)
            return;
        refusals++;
        request.End(false, null);
        refusals--;
    }

    void Submitted()
    {
        if (shown?.Shape == MessageBoxShape.InsertMsg && ZyrNumPad.TakeSubmit())
            Finish(true);
    }

    void Enter()
    {
        if (shown is not { } request)
            return;
        var hasYes = request.Shape != MessageBoxShape.Inif || !request.HasOneButton;
        var key = MessageBoxKeys.Enter(request.Shape, hasYes && !request.OnlyCancels, !hasYes, request.Number ?? 0, 0);
        if (key is MessageBoxEnter.Ok or MessageBoxEnter.Third)
            Finish(true);
        else if (key == MessageBoxEnter.Cancel)
            Finish(false);
    }

    /// <summary>Gives the box the keys.</summary>
    sealed class ZyrMessageBoxHost : CoverBox
    {
        public ZyrMessageBox MessageBox { get; set; } = null!;

        protected internal override UiRect? ShownRect => MessageBox.view?.Box;

        protected internal override bool WantsEnter => true;

        // It covers everything, so no key may pass.
        protected internal override bool TakeEnter()
        {
            MessageBox.Enter();
            return true;
        }

        protected internal override bool TakeEscape()
        {
            MessageBox.Finish(false);
            return true;
        }

        // Whoever destroys the interface ends the box, too.
        protected override void Destroyed() => MessageBox.Dispose();
    }
}
