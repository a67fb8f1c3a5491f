namespace ZyrMobile.Engine.Interface;

/// <summary>Does something when tapped.</summary>
public class Button : Control, ITap
{
    public event Action? Clicked;

    public void Tap(PointerEvent e)
    {
        if (e.Button == 0)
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
