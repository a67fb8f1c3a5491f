namespace ZyrMobile.Data;

/// <summary>A button of an item box, in desktop pixels from the box's top left corner.</summary>
/// <param name="Key">Text key of its caption.</param>
/// <param name="Fallback">The caption when the key has no text.</param>
/// <param name="Ddj">The button's own picture, if it has one.</param>
/// <param name="Answer">What the box answers when the button is pressed.</param>
public readonly record struct BoxButton(int Id, int X, int Y, int Width, int Height, string Key, string Fallback, string? Ddj, int Answer);
