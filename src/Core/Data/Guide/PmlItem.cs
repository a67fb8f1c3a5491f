namespace ZyrMobile.Data;

public enum PmlItemKind : byte { Text, Image }

/// <summary>A piece of a marked text at its place, in desktop pixels from the content's top left.</summary>
/// <param name="Color">0xAARRGGBB.</param>
/// <param name="Image">A picture's path in the Media archive.</param>
public readonly record struct PmlItem(PmlItemKind Kind, int X, int Y, int Width, int Height, string? Text, uint Color, bool Bold, string? Image);

/// <summary>Gives a picture's own size; false when there is no such picture.</summary>
public delegate bool PmlImageSize(string mediaPath, out int width, out int height);
