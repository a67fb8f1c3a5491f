using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Trade;

/// <summary>A box over everything in which the player types amounts. It is built anew whenever it asks; sizes are desktop pixels.</summary>
public abstract class TypingBox
{
    const float LeastScale = 0.01f;
    const ulong MostTyped = NumPadInput.MaxValue;

    static readonly Func<string, string?> none = static _ => null;

    readonly UiRect parent;
    readonly InterfaceRegistry layouts;
    readonly Func<string, string?> text;
    readonly float scale;
    readonly string frame;
    readonly BoxTexts texts;
    readonly List<ZyrNumPad> pads = [];
    UiRect? root, box;

    /// <param name="frame">The common path of the frame's pictures.</param>
    private protected TypingBox(UiRect parent, InterfaceRegistry layouts, Func<string, string?>? text, float scale, string frame = FramedBox.FramePictures)
    {
        (this.parent, this.layouts, this.text, this.scale, this.frame) = (parent, layouts, text ?? none, Math.Max(scale, LeastScale), frame);
        texts = new(text);
    }

    /// <summary>Makes one that stands over an open box.</summary>
    private protected TypingBox(TypingBox below) : this(below.root!, below.layouts, below.text, below.scale, below.frame)
    {
    }

    public bool IsOpen => root is { Owner: { Gone: false, ActiveSelf: true } };

    /// <summary>The framed box, while it is open.</summary>
    private protected UiRect Framed => box!;

    /// <summary>Whether Enter confirms, too; otherwise only the button does.</summary>
    private protected virtual bool EnterConfirms => true;

    /// <summary>Whether the frame has a close button.</summary>
    private protected virtual bool HasClose => false;

    /// <summary>Closes without an answer.</summary>
    public void Close()
    {
        foreach (var pad in pads)
            pad.Close();
        pads.Clear();
        root?.Owner.Destroy();
        (root, box) = (null, null);
        Forget();
    }

    /// <summary>Takes what was typed.</summary>
    public abstract void Confirm();

    /// <summary>Escape was pressed.</summary>
    private protected virtual void Escaped() => Close();

    /// <summary>Forgets the question that was asked.</summary>
    private protected abstract void Forget();

    private protected string Say(string? key, string fallback) => key == null ? fallback : texts.Of(key, fallback);

    /// <summary>Shows a framed box.</summary>
    /// <param name="build">Makes what stands in it.</param>
    /// <param name="fromCentre">Where its centre lies, to the right of and above that of the screen.</param>
    /// <returns>False when it could not be built; then nothing shows.</returns>
    private protected bool Show(string name, float width, float height, string title, Action build, Vector2 fromCentre = default)
    {
        try
        {
            root = ZyrUi.Fill(ZyrUi.Rect(parent, name));
            box = ZyrUi.Centered(ZyrUi.Rect(root, "CIFMessageBox"), 0, 0);
            var framed = new BoxFrame(box, layouts, scale, frame);
            framed.Resize(width, height);
            framed.Title.Text = title;
            build();
            if (HasClose)
                PcLayoutBuilder.AddClose(box, width, scale).Clicked += Close;
            Fit();
            box.AnchoredPosition = PcLayoutBuilder.Snap(fromCentre * scale * box.LocalScale.X);
            PcResizeWatch.On(root).Resized += Fit;
            root.Owner.Add<Host>(host => host.Box = this);
            return true;
        }
        catch (Exception failure)
        {
            Log.Error($"[ZyrMobile] the box \"{name}\" could not be shown", failure);
            Close();
            return false;
        }
    }

    /// <summary>Builds a section of a layout file into the box.</summary>
    private protected PcWindow Section(string file, string section, float y = 0)
    {
        var built = PcLayoutBuilder.Build(box!, layouts, file, section, text, scale);
        built.MoveTo(0, y);
        return built;
    }

    /// <summary>Makes a field for an amount: digits only, with the number pad on phones.</summary>
    /// <param name="clean">Gives what should stand there in place of what was typed.</param>
    private protected void Take(PcEdit? edit, int limit, NumPadKind pad, ulong least, ulong most, bool maxKey, Func<string, string> clean)
    {
        if (edit == null)
            return;
        (edit.Numeric, edit.Limit) = (true, limit);
        edit.Changed += typed =>
        {
            if (clean(typed) is var wanted && wanted != typed)
                edit.Text = wanted;
        };
        edit.Submitted += _ =>
        {
            if (ZyrNumPad.TakeSubmit() && (EnterConfirms || EngineHost.Options.Phone))
                Confirm();
        };
        if (ZyrNumPad.Attach(edit, root, text, scale, pad, (long)least, () => (long)Math.Min(most, MostTyped), maxKey) is { } attached)
            pads.Add(attached);
    }

    /// <summary>Shows a value that the player doesn't change, whatever kind of control the layout has for it.</summary>
    private protected void Tell(PcWindow window, string name, string shown)
    {
        const int inset = 4;
        if (window.Find<PcEdit>(name) is { } edit)
            (edit.Text, edit.Interactable) = (shown, false);
        else if (window.Find(name)?.Owner is { } control && (control.Get<PcTextList>() ?? (Component?)control.GetBelow<PcText>(inactiveToo: true)) != null)
            window.SetText(name, shown);
        else if (window.Find(name) is { } place)
            PcLayoutBuilder.AddText(place, shown, inset, 0, place.Size.X / scale - 2 * inset, place.Size.Y / scale, Alignment.MiddleLeft, Vector4.One, scale);
    }

    /// <summary>Shows a picture over a control, if there are both.</summary>
    private protected static void ShowIcon(UiRect? control, string? path)
    {
        if (control != null)
            PageKit.Show(PageKit.Picture(control, "Icon"), path);
    }

    private protected static string? IconOf(ZyrItem? item) => IconFile.Of(item?.Ref?.IconPath);

    private protected static void OnClick(PcWindow window, string button, Action pressed, string? label = null)
    {
        if (window.Button(button) is not { } found)
            return;
        found.Clicked += () => Handlers.Run(pressed, $"after a press on {button}");
        if (label != null)
            ZyrUi.SetLabel(found, label);
    }

    void Fit()
    {
        if (box == null || root == null)
            return;
        box.LocalScale = new(MessageBoxLayout.FitScale(box.Size.X, box.Size.Y, root.Size.X, root.Size.Y));
        PcDragArea.KeepInside(box);
    }

    /// <summary>Gives the box the keys.</summary>
    sealed class Host : CoverBox
    {
        public TypingBox Box { get; set; } = null!;

        protected internal override UiRect? ShownRect => Box.box;

        protected internal override bool WantsEnter => true;

        // It covers everything, so no key may pass.
        protected internal override bool TakeEnter()
        {
            if (Box.EnterConfirms)
                Box.Confirm();
            return true;
        }

        protected internal override bool TakeEscape()
        {
            Box.Escaped();
            return true;
        }
    }
}
