namespace ZyrMobile.Data;

/// <summary>A line of a quest text as windows show it.</summary>
/// <param name="Color">0xAARRGGBB.</param>
public readonly record struct QuestTextLine(string Text, uint Color, bool Bold);
