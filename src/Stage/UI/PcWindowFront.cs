namespace ZyrMobile.Stage.UI;

/// <summary>Brings a window to the front when it is pressed, and tells when it comes or goes.</summary>
public sealed class PcWindowFront : Component, IPointerDown
{
    /// <summary>Told whenever a window is shown or hidden.</summary>
    public static event Action? ShownOrHidden;

    public void PointerDown(PointerEvent e)
    {
        if (e.CanTap)
            Raise(Owner);
    }

    /// <summary>Draws a window above the others, with what explains something in it, but below the questions that wait for an answer.</summary>
    internal static void Raise(SceneObject window)
    {
        window.Index = int.MaxValue;
        window.Get<BubbleOwner>()?.Raise();
        OpenWindows.KeepQuestionsAbove(window);
    }

    protected override void Enabled() => Tell();
    protected override void Disabled() => Tell();
    protected override void Destroyed() => PcWindowPlace.ForgetAll(Owner.Id);

    internal static void Tell() => Handlers.Run(ShownOrHidden, "when a window came or went");
}

/// <summary>Tells the same about windows that keep their place in the order.</summary>
public sealed class PcWindowShownWatch : Component
{
    protected override void Enabled() => PcWindowFront.Tell();
    protected override void Disabled() => PcWindowFront.Tell();
}
