using System.Numerics;

namespace ZyrMobile.Engine;

public enum TouchPhase { Began, Moved, Stationary, Ended }

/// <summary>A finger on the screen. Points are framebuffer pixels from the bottom left.</summary>
/// <param name="IsTaken">The system took it away: it ended, but meant nothing.</param>
public readonly record struct Touch(int Id, TouchPhase Phase, Vector2 Position, Vector2 Delta, bool IsTaken = false);
