namespace ZyrMobile.Stage.UI;

/// <summary>
/// A window built from a layout file at its first opening. It stops clicks on its ground, remembers its place, and is
/// drawn again at most once a frame, while it shows, after something that it shows has changed.
/// </summary>
public abstract class GameWindow(WindowContext context) : IDisposable
{
    bool changed;
    long seen;

    protected WindowContext Context { get; } = context;

    /// <summary>The layout file and its section.</summary>
    protected abstract string LayoutFile { get; }
    protected virtual string LayoutSection => "Create";

    /// <summary>The built window; null before it was first opened.</summary>
    protected PcWindow? Window { get; private set; }

    public bool IsOpen => Window is { Root.Owner: { Gone: false, IsActive: true } };

    public void Open()
    {
        if (Window == null)
        {
            Window = PcLayoutBuilder.Build(Context.Root, Context.Layouts, LayoutFile, LayoutSection, Context.Text, Context.Scale);
            Built(Window);
        }
        Window.Root.Owner.ActiveSelf = true;
        Changed();
        Opened();
    }

    public void Close()
    {
        if (!IsOpen)
            return;
        Window!.Root.Owner.ActiveSelf = false;
        Closed();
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

    /// <summary>Draws what changed; called once a frame.</summary>
    internal void Refresh()
    {
        if (!IsOpen || (!changed && seen == Revision))
            return;
        (changed, seen) = (false, Revision);
        Redraw(Window!);
    }

    public virtual void Dispose()
    {
        Close();
        Window?.Root.Owner.Destroy();
        Window = null;
    }

    /// <summary>Sum of the change counters of what the window shows; it is drawn again when this differs.</summary>
    protected virtual long Revision => 0;

    /// <summary>Connects the controls, once.</summary>
    protected abstract void Built(PcWindow window);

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
        Close();
        return true;
    }

    /// <summary>Enter went to this window; false when it doesn't take it.</summary>
    protected virtual bool TakeEnter() => false;
}
