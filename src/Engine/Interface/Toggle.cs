namespace ZyrMobile.Engine.Interface;

/// <summary>Something that is on or off; a tap changes it.</summary>
public class Toggle : Control, ITap
{
    bool isOn;
    Graphic? mark;
    ToggleGroup? group;

    /// <summary>Told after every change but the silent ones.</summary>
    public event Action<bool>? Changed;

    public bool IsOn { get => isOn; set => Set(value, silently: false); }

    public void SetSilently(bool on) => Set(on, silently: true);

    /// <summary>Shown while it is on.</summary>
    public Graphic? Mark
    {
        get => mark;
        set
        {
            mark = value;
            ShowMark();
        }
    }

    /// <summary>At most one member of a group is on.</summary>
    public ToggleGroup? Group
    {
        get => group;
        set
        {
            if (group == value)
                return;
            group?.Members.Remove(this);
            group = value;
            group?.Members.Add(this);
            if (isOn)
                group?.SwitchOffOthers(this, silently: true);
        }
    }

    public void Tap(PointerEvent e)
    {
        if (IsUsable)
            IsOn = !isOn;
    }

    protected override void Destroyed()
    {
        Changed = null;
        Group = null;
    }

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        var from = (Toggle)source;
        (isOn, mark) = (from.isOn, map.Of(from.mark));
        Group = map.Of(from.group);
    }

    internal void Set(bool on, bool silently)
    {
        if (isOn == on || !on && group is { Owner.IsActive: true } && group.OnlyOn(this))
            return;
        isOn = on;
        ShowMark();
        if (on)
            group?.SwitchOffOthers(this, silently);
        if (silently)
            return;
        try
        {
            Changed?.Invoke(on);
        }
        catch (Exception failure)
        {
            Log.Error($"The toggle \"{Owner.Name}\" failed", failure);
        }
    }

    void ShowMark()
    {
        if (mark != null)
            mark.IsEnabled = isOn;
    }
}

/// <summary>Toggles of which at most one is on; the player can't switch it off.</summary>
public sealed class ToggleGroup : Component
{
    internal List<Toggle> Members { get; } = [];

    internal bool OnlyOn(Toggle toggle) => !Members.Exists(other => other != toggle && other.IsOn);

    internal void SwitchOffOthers(Toggle toggle, bool silently)
    {
        for (var i = Members.Count - 1; i >= 0; i--)
            if (i < Members.Count && Members[i] != toggle && Members[i].IsOn)
                Members[i].Set(false, silently);
    }
}
