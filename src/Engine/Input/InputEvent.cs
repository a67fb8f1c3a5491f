using System.Numerics;

namespace ZyrMobile.Engine;

public enum InputKind { PointerDown, PointerMove, PointerUp, Wheel, Key, Text, Composing }

/// <summary>
/// One thing that the player did, for those who need the exact order (the interface). Pointer -1 is the mouse,
/// others are touches.
/// </summary>
/// <param name="IsTaken">The system ended a touch, not the player: it taps nothing.</param>
public readonly record struct InputEvent(
    InputKind Kind, int Pointer = Input.MousePointer, int Button = 0, Vector2 Point = default, KeyPress Key = default, string Text = "",
    bool IsTaken = false);
