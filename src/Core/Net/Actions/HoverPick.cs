namespace ZyrMobile.Net;

/// <summary>What the pointer does over something.</summary>
/// <param name="Cursor">Number of its picture, or <see cref="HoverCursorRules.Keep"/>.</param>
/// <param name="Hovers">The thing may be marked as the one under the pointer.</param>
public readonly record struct HoverPick(int Cursor, bool Hovers);
