namespace ZyrMobile.Stage.UI;

/// <summary>
/// A built window: its controls by their names and numbers in the layout. What isn't there, or not any more, reads as null.
/// The log names a control once that the layout lacks, unless it was asked for with <see cref="Find(string?)"/>, and one of
/// another kind than was asked for.
/// </summary>
public sealed class PcWindow
{
    public UiRect Root { get; set; } = null!;

    /// <summary>What the log calls it.</summary>
    public string? Name { get; set; }

    /// <summary>Units of a desktop pixel.</summary>
    public float Scale { get; set; }

    public Dictionary<string, UiRect> Controls { get; } = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Only the section's own controls, not the parts that these are made of.</summary>
    public Dictionary<int, UiRect> ById { get; } = [];

    /// <summary>A control that must be there.</summary>
    public UiRect? this[string? name]
    {
        get
        {
            if (name != null && !Controls.ContainsKey(name))
                LayoutGaps.Missing(Name ?? Root?.Owner.Name, name);
            return Find(name);
        }
    }

    /// <summary>A control that some layouts lack, or have in another kind.</summary>
    public UiRect? Find(string? name) => name != null && Controls.TryGetValue(name, out var control) && control.Owner.Lives() ? control : null;
    public T? Find<T>(string? name) where T : Component => Find(name)?.Owner.Get<T>();

    public T? Get<T>(string? name) where T : Component => LayoutGaps.As<T>(this[name]);
    public T? GetById<T>(int id) where T : Component => LayoutGaps.As<T>(Numbered(id));

    /// <summary>The scroll bar that the control is, or holds.</summary>
    public PcScrollBar? ScrollById(int id) => Numbered(id)?.Owner.GetBelow<PcScrollBar>(inactiveToo: true);
    public Button? ButtonById(int id) => GetById<Button>(id);
    public Button? Button(string? name) => Get<Button>(name);

    /// <summary>Shows a button, which the layout may start hidden, and connects it.</summary>
    public Button? Use(string name, Action clicked)
    {
        var button = Button(name);
        button?.Owner.ActiveSelf = true;
        button?.Clicked += clicked;
        return button;
    }

    public PcEdit? Edit(string? name) => Get<PcEdit>(name);
    public PcTextList? TextList(string? name) => Get<PcTextList>(name);
    public PcCheck? Check(string? name) => Get<PcCheck>(name);
    public PcSpin? Spin(string? name) => Get<PcSpin>(name);
    public PcCombo? Combo(string? name) => Get<PcCombo>(name);

    /// <summary>The first text on the control or in it, hidden ones included.</summary>
    public PcText? Text(string? name) => Below<PcText>(name);

    /// <summary>The scroll bar that the control is, or holds.</summary>
    public PcScrollBar? Scroll(string? name) => Below<PcScrollBar>(name);
    public PcScrollBar? Slider(string? name) => Scroll(name);

    public void Show(string? name, bool visible)
    {
        if (this[name] is { } control)
            control.Owner.ActiveSelf = visible;
    }

    /// <summary>Sets what a list, an edit box or a caption shows.</summary>
    public void SetText(string? name, string? text)
    {
        if (this[name]?.Owner is not { } control)
            return;
        if (control.Get<PcTextList>() is { } list)
            list.SetText(text, list.DefaultColor);
        else if (control.Get<PcEdit>() is { } edit)
            edit.Text = text ?? "";
        else if (Text(name) is { } label)
            label.Text = text ?? "";
    }

    /// <summary>Places the window in its parent, in desktop pixels from the top left.</summary>
    public void MoveTo(float x, float y) =>
        Root.Hang(new(0, 1), PcLayoutBuilder.Snap(new(x * Scale, -(y * Scale))), Root.SizeDelta);

    UiRect? Numbered(int id)
    {
        if (ById.TryGetValue(id, out var control))
            return control.Owner.Lives() ? control : null;
        LayoutGaps.Missing(Name ?? Root?.Owner.Name, $"number {id}");
        return null;
    }

    T? Below<T>(string? name) where T : Component
    {
        if (this[name] is not { } control)
            return null;
        var part = control.Owner.GetBelow<T>(inactiveToo: true);
        if (part == null)
            LayoutGaps.OtherKind(control, typeof(T).Name);
        return part;
    }
}
