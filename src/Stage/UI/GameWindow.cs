using ZyrMobile.Formats;

namespace ZyrMobile.Stage.UI;

/// <summary>
/// A window built from a layout file at its first opening. It stops clicks on its ground, and is
/// drawn again at most once a frame, while it shows, after something that it shows has changed.
/// </summary>
public abstract class GameWindow(WindowContext context) : IDisposable
{
    bool changed, hasFailed;
    long seen;

    protected WindowContext Context { get; } = context;

    /// <summary>The layout file and its section.</summary>
    protected virtual string LayoutFile => "";
    protected virtual string LayoutSection => "Create";

    /// <summary>What the player reads when the window can't be built, as without its layout file.</summary>
    protected virtual string CannotShow => "This window cannot be shown";

    /// <summary>The layout's own close button. Frames made by the kit have one that works by itself.</summary>
    protected virtual string? CloseButton => null;

    /// <summary>
    /// The shares of the screen that it takes at most when it opens, in the middle. Null where it has a place of its own, or
    /// stays where the player put it.
    /// </summary>
    protected virtual WindowFit? Centred => new(1, 1);

    /// <summary>Whether it asks something, or lies before the window that it belongs to: then Escape and Enter reach it first.</summary>
    protected virtual bool Asks => false;

    /// <summary>Sum of the change counters of what the window shows, and of pauses that hold its buttons back; it is drawn again when this differs.</summary>
    protected virtual long Revision => 0;

    /// <summary>The built window; null before it was first opened.</summary>
    protected PcWindow? Window { get; private set; }

    /// <summary>While it opens: it showed already, where the player has put it.</summary>
    protected bool WasOpen { get; private set; }

    public bool IsOpen => Window is { Root.Owner: { Gone: false, IsActive: true } };

    /// <summary>It hasn't been closed, though the whole interface may be hidden: what happens meanwhile is its business, too.</summary>
    public bool Stands => Window is { Root.Owner: { Gone: false, ActiveSelf: true } };

    public void Open()
    {
        WasOpen = IsOpen;
        if (Window?.Root.Owner.Gone != false && (hasFailed || !Prepare()))
        {
            // What failed once would fail, and be logged, at each opening.
            hasFailed = true;
            Context.Tell(CannotShow);
            return;
        }
        Window!.Root.Owner.ActiveSelf = true;
        if (!WasOpen && Centred is { } fit)
            PcWindowPlace.Centre(Window.Root, fit);
        else
            PcDragArea.KeepInside(Window.Root);
        PcWindowPlace.Front(Window.Root);
        Changed();
        Opened();
    }

    public void Close()
    {
        if (Window is not { Root.Owner: { Gone: false, ActiveSelf: true } })
            return;
        Window.Root.Owner.ActiveSelf = false;
        Closed();
    }

    /// <summary>The player wants to close it. Some windows wait for the server to agree.</summary>
    public virtual void CloseByPlayer() => Close();

    /// <summary>The player wants to close whatever is open here; false when it wasn't.</summary>
    public bool CloseIfOpen()
    {
        if (!IsOpen)
            return false;
        CloseByPlayer();
        return true;
    }

    public void Toggle()
    {
        if (IsOpen)
            Close();
        else
            Open();
    }

    /// <summary>Notes that the window has to be drawn again.</summary>
    public void Changed() => changed = true;

    public virtual void Dispose()
    {
        Close();
        Window?.Root.Owner.Destroy();
        Window = null;
    }

    /// <summary>Makes the window; those without a layout file make their frame here.</summary>
    protected virtual PcWindow Build() =>
        Context.Build(Context.Root, LayoutFile, LayoutSection);

    /// <summary>Connects the controls, once.</summary>
    protected virtual void Built(PcWindow window)
    {
    }

    /// <summary>Writes into the controls what is true now.</summary>
    protected virtual void Redraw(PcWindow window)
    {
    }

    protected virtual void Opened()
    {
    }

    protected virtual void Closed()
    {
    }

    /// <summary>Escape went to this window; false when it doesn't take it.</summary>
    protected virtual bool TakeEscape()
    {
        CloseByPlayer();
        return true;
    }

    /// <summary>Enter went to this window; false when it doesn't take it.</summary>
    protected virtual bool TakeEnter() => false;

    /// <summary>Lets no key and no click through for a moment: what the player pressed for has gone from there.</summary>
    protected void Guard() => Window?.Root.Owner.Get<OpenWindow>()?.Guard();

    bool Prepare()
    {
        PcWindow? made = null;
        try
        {
            if (LayoutFile != "" && Context.Layouts.Layout(LayoutFile) == null)
                throw new FileNotFoundException($"{LayoutFile} is missing or damaged");
            made = Build();
            if (made.Root.Owner.Name == PcLayoutBuilder.Nameless)
                made.Root.Owner.Name = GetType().Name;
            // Nobody sees it before it is whole.
            made.Root.Owner.ActiveSelf = false;
            PcLayoutBuilder.DragStrip(made);
            if ((made.Find(CloseButton) ?? made.Find("Close"))?.Owner.Get<Button>() is { } close)
                close.Clicked += CloseByPlayer;
            Built(made);
            if (made.Root.AnchoredPosition == default)
                PcWindowPlace.Centre(made.Root);
            made.Root.Owner.Add<Host>(host => host.Window = this);
            Window = made;
            return true;
        }
        catch (Exception failure)
        {
            Log.Error($"[ZyrMobile] {GetType().Name} could not be built", failure);
            made?.Root.Owner.Destroy();
            return false;
        }
    }

    void Refresh()
    {
        var revision = Revision;
        if (!changed && seen == revision)
            return;
        (changed, seen) = (false, revision);
        Redraw(Window!);
    }

    /// <summary>Stands for the window among the open ones.</summary>
    sealed class Host : OpenWindow, IWheel
    {
        public GameWindow Window { get; set; } = null!;

        protected internal override bool Asks => Window.Asks;
        protected internal override bool TakeEscape() => Window.TakeEscape();
        protected internal override bool TakeEnter() => Window.TakeEnter();
        protected internal override void End() => Window.Close();
        protected internal override void Redraw() => Window.Refresh();

        // Lists that take the wheel themselves come first.
        public void Wheel(PointerEvent e) => PcScrollBar.TurnBeside(Owner, e);
    }
}
