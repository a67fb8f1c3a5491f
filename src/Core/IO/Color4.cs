namespace ZyrMobile.IO;

/// <summary>A colour of four floats in the order in which game files store them.</summary>
public readonly record struct Color4(float R, float G, float B, float A);
