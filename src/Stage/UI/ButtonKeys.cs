namespace ZyrMobile.Stage.UI;

/// <summary>The arrow keys up and down choose one of some buttons, which then looks pressed, and Enter presses it. Meanwhile they do nothing else.</summary>
public sealed class ButtonKeys : Component
{
    static int open;

    Button? chosen;

    /// <summary>In their order; those that can't be used now are passed over.</summary>
    public List<Button> Buttons { get; set; } = [];

    /// <summary>Arrow keys belong to buttons now, and nobody walks by them.</summary>
    public static bool HoldArrows => open > 0;

    /// <summary>Presses the chosen button; false when there is none.</summary>
    public bool Press()
    {
        if (chosen is not { IsUsable: true } button)
            return false;
        button.Click();
        return true;
    }

    /// <summary>Chooses the next one that can be used.</summary>
    public void Step(int by)
    {
        var at = chosen == null ? by > 0 ? -1 : Buttons.Count : Buttons.IndexOf(chosen);
        for (var i = 0; i < Buttons.Count; i++)
        {
            at = (at + by + Buttons.Count) % Buttons.Count;
            if (!Buttons[at].IsUsable)
                continue;
            Choose(Buttons[at]);
            return;
        }
    }

    protected override void Enabled() => open++;

    protected override void Disabled()
    {
        open--;
        Choose(null);
    }

    protected override void Update()
    {
        if (chosen is { IsUsable: false })
            Choose(null);
        if (ZyrPlatform.IsDesktop && !SoftKeyboardLift.AnyBoxTyping && (Input.Pressed(Key.Down) ? 1 : 0) - (Input.Pressed(Key.Up) ? 1 : 0) is not 0 and var by)
            Step(by);
    }

    void Choose(Button? next)
    {
        if (chosen.Lives())
            chosen!.StaysPressed = false;
        chosen = next;
        next?.StaysPressed = true;
    }
}
