using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.Rendering;

/// <summary>A texture of the game files, shared by everyone who asked for its path.</summary>
/// <param name="IsCutout">Its alpha is a mask: pixels are there or not.</param>
public sealed record ZyrTexture(Texture Texture, bool IsCutout);
