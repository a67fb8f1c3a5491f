using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A question with lines, pictures and buttons of its own; one at a time.</summary>
public sealed class PcItemBox : IDisposable
{
    // Desktop pixels that broken lines keep from the frame.
    const int Side = 20;

    const int MaxText = 512;
    const string PlainButton = "com_button.ddj";

    readonly WindowContext context;
    readonly IDisposable? listed;
    UiRect? root;
    BoxFrame? frame;
    Action<int>? answered;
    int? onlyAnswer;
    Func<int, bool>? hold;
    Vector2 size, fromCentre;
    bool disposed;

    public PcItemBox(WindowContext context)
    {
        this.context = context;
        listed = ZyrQuestionBoxes.Add(() =>
        {
            if (NumberedBoxes.IsListed(Box))
                Vanish();
        });
    }

    public bool IsOpen => Box != 0;

    /// <summary>The shown question's number; 0 for none.</summary>
    public int Box { get; private set; }

    /// <summary>Tells one question from the next; null for none.</summary>
    public object? Question => root;

    /// <summary>Hidden while something else has to be answered.</summary>
    public bool Held { get; private set; }

    /// <summary>Asks. Every way out but <see cref="Vanish"/> gives an answer, once; 0 when the question can't be shown.</summary>
    /// <param name="fromCentreX">From the screen's centre to the box's top left, in desktop pixels.</param>
    /// <param name="enabled">Which buttons can be pressed.</param>
    /// <param name="hold">True for an answer that keeps the box, hidden.</param>
    public bool Show(
        int box, string? title, int width, int height, int fromCentreX, int fromCentreY, IReadOnlyList<BoxLine> lines,
        IReadOnlyList<BoxButton> buttons, Func<BoxButton, bool>? enabled, Action<int>? answer, Func<int, bool>? hold = null)
    {
        if (box == 0 || IsOpen || disposed || context.Root.Owner.Gone)
        {
            Handlers.Run(answer, 0, "to take an answer");
            return false;
        }
        (Box, answered, this.hold, size, fromCentre) = (box, answer, hold, new(width, height), new(fromCentreX, fromCentreY));
        try
        {
            Build(title);
            foreach (var line in lines)
                Add(line, Below(line, lines, buttons));
            onlyAnswer = buttons is [var only] ? only.Answer : null;
            foreach (var button in buttons)
                Add(button, enabled?.Invoke(button) != false);
            Place();
            PcResizeWatch.On(root!).Resized += Place;
            root!.Owner.Add<Host>(host => host.ItemBox = this);
            return true;
        }
        catch (Exception failure)
        {
            Log.Error($"[ZyrMobile] item box {box} could not be shown", failure);
            Answer(0);
            return false;
        }
    }

    /// <summary>A game text without marks.</summary>
    public string Text(string? key, string? fallback) =>
        UiText.PlainMessage((key == null ? null : Handlers.Ask(context.Text, key, null, $"to give the text {key}")) is { Length: > 0 } found && found != key ? found : fallback, MaxText);

    public void Close() => Answer(0);

    public void Answer(int answer)
    {
        var tell = answered;
        Vanish();
        Handlers.Run(tell, answer, "to take an answer");
    }

    public void Conceal()
    {
        if (IsOpen)
            SetHeld(true);
    }

    public void Reveal()
    {
        if (!IsOpen)
            return;
        SetHeld(false);
        Place();
    }

    /// <summary>Goes without an answer.</summary>
    public void Vanish()
    {
        var ended = root;
        (answered, hold, Box, Held, root) = (null, null, 0, false, null);
        ended?.Owner.Destroy();
        frame = null;
    }

    /// <summary>Where the player left it, for the next box.</summary>
    public bool PlaceFromCentre(out int x, out int y)
    {
        (x, y) = (0, 0);
        if (frame?.Box is not { } box)
            return false;
        var corner = (box.AnchoredPosition - Half * box.LocalScale.X) / (context.Scale * box.LocalScale.X);
        (x, y) = ((int)MathF.Round(corner.X), (int)MathF.Round(-corner.Y));
        return true;
    }

    public void Dispose()
    {
        disposed = true;
        listed?.Dispose();
        Close();
    }

    /// <summary>From the box's top left corner to its centre.</summary>
    Vector2 Half => new Vector2(size.X, -size.Y) / 2 * context.Scale;

    void Press(int answer)
    {
        if (!IsOpen || Held)
            return;
        if (hold == null)
        {
            Answer(answer);
            return;
        }
        var asked = root;
        SetHeld(true);
        var keeps = Handlers.Ask(hold, answer, false, "to say whether a question stays");
        // It may have been answered meanwhile, and another one be asked.
        if (!keeps && root == asked)
            Answer(answer);
    }

    void SetHeld(bool held)
    {
        Held = held;
        root!.Owner.ActiveSelf = !held;
    }

    void Build(string? title)
    {
        root = ZyrUi.Fill(ZyrUi.Rect(context.Root, "Bag item box"));
        frame = new(ZyrUi.Centered(ZyrUi.Rect(root, "CIFMessageBox"), 0, 0), context.Layouts, context.Scale);
        frame.Resize(size.X, size.Y);
        frame.Title.Text = UiText.PlainMessage(title, BoxTexts.MaxLength);
    }

    /// <summary>Where the next thing below a line begins.</summary>
    float Below(BoxLine line, IReadOnlyList<BoxLine> lines, IReadOnlyList<BoxButton> buttons) => lines.Select(static other => other.Y)
        .Concat(buttons.Select(static button => button.Y)).Where(y => y > line.Y).Append((int)size.Y).Min();

    void Add(BoxLine line, float below)
    {
        if (line.Ddj != null)
            PcLayoutBuilder.AddPicture(frame!.Box, "Picture", line.Ddj, line.X, line.Y, line.Width, line.Height, context.Scale);
        var height = Math.Max(line.Height - line.PadTop - line.PadBottom, 1);
        var label = PcLayoutBuilder.AddText(frame!.Box, line.Text, line.X + line.PadLeft, line.Y + line.PadTop, Math.Max(line.Width - line.PadLeft - line.PadRight, 1),
            height, (Alignment)line.Align, line.Color, context.Scale);
        label.RichText = line.IsRich;
        // What costs something says so at its end.
        label.Wrap = height >= 2 * MessageBoxLayout.LineHeight;
        if (label.Wrap || label.PreferredWidth <= label.Rect.Size.X || below - line.Y - line.PadTop < 2 * UiText.FontPixels(0))
            return;
        // Other languages need more words.
        var (left, right, top) = (Math.Max(line.X + line.PadLeft, Side), Math.Min(line.X + line.Width - line.PadRight, size.X - Side), line.Y + line.PadTop);
        PcLayoutBuilder.Place(label.Rect.ParentRect!, left, top, new(right - left, below - top), context.Scale);
        (label.Wrap, label.Alignment) = (true, (Alignment)(line.Align % 3));
    }

    void Add(BoxButton button, bool enabled)
    {
        var (label, box) = (Text(button.Key, button.Fallback), frame!.Box);
        Button made;
        if (button.Ddj == null || button.Ddj.EndsWith(PlainButton, StringComparison.OrdinalIgnoreCase))
            made = PcLayoutBuilder.TextButton(box, label, button.X, button.Y, button.Width, button.Height, context.Scale, null);
        else
        {
            made = PcLayoutBuilder.PictureButton(box, "", button.Ddj, button.X, button.Y, button.Width, button.Height, context.Scale);
            PcLayoutBuilder.AddText((UiRect)made.Transform, label, 0, 0, button.Width, button.Height, Alignment.MiddleCenter, Vector4.One, context.Scale);
        }
        made.Owner.Name = $"Button #{button.Id}";
        made.Owner.GetBelow<PcText>(inactiveToo: true)?.Color = BoxFrame.Pale;
        made.Interactable = enabled;
        made.Clicked += () => Press(button.Answer);
    }

    void Place()
    {
        if (frame?.Box is not { } box)
            return;
        var fit = MessageBoxLayout.FitScale(box.Size.X, box.Size.Y, root!.Size.X, root.Size.Y);
        box.LocalScale = new(fit);
        box.AnchoredPosition = PcLayoutBuilder.Snap((new Vector2(fromCentre.X, -fromCentre.Y) * context.Scale + Half) * fit);
        PcDragArea.KeepInside(box);
    }

    /// <summary>Gives the box the keys.</summary>
    sealed class Host : CoverBox
    {
        public PcItemBox ItemBox { get; set; } = null!;

        protected internal override UiRect? ShownRect => ItemBox.frame?.Box;

        protected internal override bool WantsEnter => true;

        protected internal override bool TakeEnter()
        {
            if (ItemBox.onlyAnswer is { } answer)
                ItemBox.Press(answer);
            return true;
        }

        protected internal override bool TakeEscape()
        {
            ItemBox.Close();
            return true;
        }

        // Whoever destroys the interface ends the question, too.
        protected override void Destroyed()
        {
            if (ItemBox.root?.Owner == Owner)
                ItemBox.Close();
        }
    }
}
