using System.Numerics;

namespace ZyrMobile.Engine;

public enum InputKind { PointerDown, PointerMove, PointerUp, Wheel, Key, Text, Composing }

/// <summary>
/// One thing that the player did. A slow frame has whole clicks and words: whoever acts on them takes them in this order,
/// at their places and times. Pointer -1 is the mouse, others are touches.
/// </summary>
/// <param name="Delta">Pixels that the pointer came since it was told last.</param>
/// <param name="IsTaken">The system ended a press, not the player: it taps nothing.</param>
/// <param name="IsUsed">The interface had it, even if that is gone by now: it means nothing to the world.</param>
/// <param name="At">When it happened, on <see cref="Clock.UnscaledTime"/>.</param>
public readonly record struct InputEvent(
    InputKind Kind, int Pointer = Input.MousePointer, int Button = 0, Vector2 Point = default, KeyPress Key = default, string Text = "",
    Vector2 Delta = default, bool IsTaken = false, bool IsUsed = false, double At = 0)
{
    /// <summary>A finger or the left button went down.</summary>
    public bool IsPress => Kind == InputKind.PointerDown && Button == Input.LeftButton;
}
