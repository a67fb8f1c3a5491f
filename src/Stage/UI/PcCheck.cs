namespace ZyrMobile.Stage.UI;

/// <summary>A box that can be ticked.</summary>
public sealed class PcCheck : Component
{
    PcCheckGroup? group;

    /// <summary>Told the new state after every change but the silent ones.</summary>
    public event Action<bool>? Changed;

    public Toggle Toggle { get; private set; } = null!;
    public PcText? Label { get; private set; }

    public bool On { get => Toggle.IsOn; set => Toggle.IsOn = value; }
    public bool Interactable { get => Toggle.Interactable; set => Toggle.Interactable = value; }

    /// <summary>At most one member of a group is ticked.</summary>
    public PcCheckGroup? Group
    {
        get => group;
        set
        {
            if (group == value)
                return;
            group?.Remove(this);
            group = value;
            value?.Add(this);
        }
    }

    /// <param name="offDdj">The empty box.</param>
    /// <param name="onDdj">The mark that lies over it while it is ticked.</param>
    /// <returns>The rectangle's check box, made when it has none.</returns>
    public static PcCheck? Create(UiRect? rect, string? offDdj, string? onDdj, float scale)
    {
        if (rect == null)
            return null;
        if (rect.Owner.Get<PcCheck>() is { } known)
            return known;
        var box = rect.Owner.Get<Graphic>();
        if (box is null or SpritePicture { Sprite: null })
        {
            var off = ZyrUiTextures.Sprite(offDdj);
            var picture = box as SpritePicture ?? rect.Owner.Add<SpritePicture>(picture => picture.Color = off == null ? default : Vector4.One);
            if (off != null)
                (picture.Sprite, picture.Color) = (off, Vector4.One);
            box = picture;
        }
        box.TakesTouches = true;
        var toggle = rect.Owner.Get<Toggle>() ?? rect.Owner.Add<Toggle>();
        (toggle.Transition, toggle.Target) = (Transition.None, box);
        toggle.SetSilently(false);
        toggle.Mark = PcLayoutBuilder.AddPicture(rect, "On", onDdj, 0, 0, 0, 0, scale);
        return rect.Owner.Add<PcCheck>(check =>
        {
            check.Toggle = toggle;
            toggle.Changed += check.OnChanged;
        });
    }

    public void SetWithoutNotify(bool on) => Toggle.SetSilently(on);

    /// <summary>The text beside the box; a second call changes it.</summary>
    public PcText AddLabel(string? text, Vector4 color, float scale)
    {
        Label ??= PcLayoutBuilder.AddText((UiRect)Transform, "", 40, 8, 91, 12, Alignment.MiddleLeft, color, scale);
        Label.Text = text ?? "";
        return Label;
    }

    /// <summary>Stretches the mark over the whole box.</summary>
    public void FitMark() => Toggle.Mark?.Rect.Fill();

    protected override void Destroyed()
    {
        Changed = null;
        Toggle.Changed -= OnChanged;
        Group = null;
    }

    void OnChanged(bool on) => Handlers.Run(Changed, on, "when a check box changed");
}

/// <summary>Check boxes of which at most one is ticked, and then stays so until another is.</summary>
public sealed class PcCheckGroup
{
    readonly List<PcCheck> members = [];
    ToggleGroup? toggles;

    public IReadOnlyList<PcCheck> Members => members;

    public PcCheck? Selected => members.Find(static member => member.On);

    internal void Add(PcCheck check)
    {
        if (!toggles.Lives())
            toggles = ZyrUi.Rect(((UiRect)check.Transform).ParentRect ?? (UiRect)check.Transform, "Radio group").Owner.Add<ToggleGroup>();
        members.Add(check);
        check.Toggle.Group = toggles;
    }

    internal void Remove(PcCheck check)
    {
        members.Remove(check);
        if (check.Toggle.Group == toggles)
            check.Toggle.Group = null;
    }
}
