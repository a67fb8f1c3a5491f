using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Options;

/// <summary>A page of the option window. It changes the player's copy of the options and shows what that says.</summary>
/// <param name="root">The page's control in the layout.</param>
abstract class OptionPage(OptionWindow window, UiRect root)
{
    bool isFilling;

    public UiRect Root { get; } = root;

    protected OptionWindow Window { get; } = window;
    protected OptionSet Edited => Window.Edited;
    protected float Scale => Window.Scale;

    /// <summary>Shows what the edited options say; what controls tell meanwhile changes nothing.</summary>
    public void Fill()
    {
        isFilling = true;
        try
        {
            Show();
        }
        finally
        {
            isFilling = false;
        }
    }

    /// <summary>Begins at the top.</summary>
    public virtual void Reset()
    {
    }

    /// <summary>Hands over this page's options alone.</summary>
    public abstract void Copy(OptionSet from, OptionSet to);

    /// <summary>Gives the page its first settings.</summary>
    public abstract void Default();

    protected abstract void Show();

    /// <summary>Takes in what the player did with a control of this page.</summary>
    protected void Take(Action change)
    {
        if (!isFilling)
            change();
    }

    protected UiRect? Part(int id) => CommunityUi.Child(Root, id);

    protected PcCombo? Combo(UiRect? control, Action<int> chosen)
    {
        var combo = CommunityUi.Get<PcCombo>(control);
        if (combo != null)
            combo.Changed += value => Take(() => chosen(value));
        return combo;
    }

    protected PcCheck? Check(UiRect? control, Action<bool> ticked)
    {
        var check = CommunityUi.Get<PcCheck>(control);
        if (check != null)
            check.Changed += on => Take(() => ticked(on));
        return check;
    }

    protected PcScrollBar? Slider(UiRect? control, Action<int> moved)
    {
        var slider = CommunityUi.Get<PcScrollBar>(control);
        if (slider == null)
            return null;
        slider.SetRange(0, 100, 1, keepValue: false);
        slider.ValueChanged += value => Take(() => moved(value));
        return slider;
    }

    /// <summary>Tabs of a page, by their numbers in the layout.</summary>
    protected UiRect?[] Tabs(Action<int> open, params ReadOnlySpan<int> ids)
    {
        var tabs = new UiRect?[ids.Length];
        for (var i = 0; i < tabs.Length; i++)
        {
            var page = i;
            tabs[i] = Part(ids[i]);
            if (CommunityUi.Get<Button>(tabs[i]) is { } button)
                button.Clicked += () => open(page);
        }
        return tabs;
    }

    protected static void ShowTab(UiRect?[] tabs, int open, string offPicture)
    {
        for (var i = 0; i < tabs.Length; i++)
            CommunityUi.SetTab(tabs[i], offPicture, i == open);
    }

    protected static void Label(UiRect? control, string? text, Alignment align = Alignment.MiddleLeft)
    {
        if (CommunityUi.Label(control, align) is { } label)
            label.Text = text ?? "";
    }
}

/// <summary>Slots of a page in two columns, through which a list of entries is scrolled by pairs.</summary>
sealed class OptionRows
{
    readonly PcScrollBar? bar;
    readonly Action changed;

    public OptionRows(UiRect? holder, string slotClass, UiRect? bar, Action changed)
    {
        const float sameRow = 0.5f;
        this.changed = changed;
        Slots =
        [
            .. CommunityUi.ChildrenOfClass(holder, slotClass)
                .OrderByDescending(static slot => MathF.Round(slot.AnchoredPosition.Y / sameRow))
                .ThenBy(static slot => slot.AnchoredPosition.X),
        ];
        this.bar = CommunityUi.Get<PcScrollBar>(bar);
        if (this.bar == null)
            return;
        this.bar.ValueChanged += _ => this.changed();
        if (holder != null)
            this.bar.TakeWheel(holder);
    }

    public IReadOnlyList<UiRect> Slots { get; }

    public void Reset() => bar?.SetValueWithoutNotify(0);

    /// <summary>The entry that a slot shows now.</summary>
    public int EntryOf(int slot) => slot + 2 * (bar?.Value ?? 0);

    /// <summary>Shows the slots that have an entry.</summary>
    public void Fit(int entries)
    {
        var below = Math.Max(0, (entries + 1) / 2 - Math.Max(1, Slots.Count / 2));
        bar?.SetRange(0, below, 1, keepValue: true);
        bar?.Owner.ActiveSelf = below > 0;
        for (var i = 0; i < Slots.Count; i++)
            Slots[i].Owner.ActiveSelf = EntryOf(i) < entries;
    }
}
