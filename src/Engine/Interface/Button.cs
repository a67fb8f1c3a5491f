namespace ZyrMobile.Engine.Interface;

/// <summary>Does something when tapped.</summary>
public class Button : Control, ITap
{
    public event Action? Clicked;

    /// <summary>The player tapped a button that can be used; comes before what it does.</summary>
    public static event Action<Button>? Tapped;

    public void Tap(PointerEvent e)
    {
        if (IsUsable)
            Tapped?.Invoke(this);
        Click();
    }

    /// <summary>Runs what a tap would; nothing while the button can't be used.</summary>
    public void Click()
    {
        if (!IsUsable)
            return;
        try
        {
            Clicked?.Invoke();
        }
        catch (Exception failure)
        {
            Log.Error($"The button \"{Owner.Name}\" failed", failure);
        }
    }

    protected override void Destroyed() => Clicked = null;
}
