namespace ZyrMobile.Stage.Game.Macro;

/// <summary>The settings that the player is changing.</summary>
sealed class MacroEdited
{
    public MacroPotionSettings Potion { get; set; } = new();
    public MacroSkillSettings Skills { get; set; } = new();
    public MacroPartyBuffs Party { get; set; } = new();
    public MacroHuntSettings Hunt { get; set; } = new();
}

/// <summary>One page of the bot's settings.</summary>
abstract class MacroPage(MacroUi ui)
{
    protected MacroUi Ui { get; } = ui;
    public UiRect Root => Ui.Root;

    /// <summary>What its tab says.</summary>
    public abstract string Label { get; }

    /// <summary>Stand above the page; one without a description has the room for itself.</summary>
    public abstract string Heading { get; }
    public virtual string? Description => null;

    /// <summary>Changes when the page has to be drawn again.</summary>
    public virtual long Revision => 0;

    /// <summary>The page has to be drawn again.</summary>
    public event Action? Stale;

    /// <summary>The player has changed something that others follow at once.</summary>
    public event Action? Edited;

    /// <summary>Writes the settings into the controls.</summary>
    public abstract void Redraw();

    public virtual void Opened()
    {
    }

    public virtual void Closed()
    {
    }

    /// <summary>Once a frame while it shows.</summary>
    public virtual void Tick()
    {
    }

    /// <summary>An item was let go over the window.</summary>
    public virtual void Drop(ZyrItem item, Vector2 screen)
    {
    }

    public virtual void Dispose()
    {
    }

    protected void Redo() => Stale?.Invoke();

    protected void Changed()
    {
        Edited?.Invoke();
        Redo();
    }
}
