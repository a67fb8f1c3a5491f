namespace ZyrMobile.Stage.UI;

/// <summary>How much of the screen the on-screen keyboard covers.</summary>
public static class SoftKeyboard
{
    /// <summary>Space in units between the keyboard and the text that is typed.</summary>
    public const float GapUnits = 12;

    public static bool Supported => EngineHost.Options.Phone;

    /// <summary>Pixels from the screen's bottom; 0 while the keyboard is hidden.</summary>
    public static float HeightPx => Supported ? Math.Clamp(Measure(), 0, Canvas.ScreenSize.Y) : 0;

    /// <summary>Asks the system; scenes and tests put a keyboard of their own here.</summary>
    public static Func<float> Measure { get; set; } = static () => EngineHost.Current?.Window.KeyboardHeight ?? 0;

    /// <summary>The same in the units of a canvas.</summary>
    public static float HeightIn(Canvas? canvas) => canvas == null ? 0 : HeightPx / canvas.Topmost.Scale;

    /// <summary>Marks a screen that makes room for the keyboard itself.</summary>
    public static void OwnLift(UiRect? root)
    {
        if (root != null && root.Owner.Get<SoftKeyboardOwnLift>() == null)
            root.Owner.Add<SoftKeyboardOwnLift>();
    }
}

/// <summary>Fields below this object are left to their screen when the keyboard shows.</summary>
public sealed class SoftKeyboardOwnLift : Component;
