namespace ZyrMobile.Data;

/// <summary>How the banners in the middle of the screen look.</summary>
public static partial class NotifyWindow
{
    /// <param name="Y">From the top of the HUD to the banner's, in desktop pixels.</param>
    /// <param name="Edge">Picture of the upper and lower frame.</param>
    /// <param name="Side">Picture of the left and right frame.</param>
    public readonly record struct Style(float Y, byte Red, byte Green, byte Blue, string Edge, string Side, string Corner)
    {
        /// <param name="name">Of the game's pictures for such a frame.</param>
        public Style(float y, byte red, byte green, byte blue, string name)
            : this(y, red, green, blue, Picture(name, "edge"), Picture(name, "edge2"), Picture(name, "corner"))
        {
        }

        static string Picture(string name, string part) => $@"interface\ifcommon\com_{name}_{part}.ddj";
    }
}
