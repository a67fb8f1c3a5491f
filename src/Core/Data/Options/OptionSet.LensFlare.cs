namespace ZyrMobile.Data;

public sealed partial class OptionSet
{
    /// <summary>Places, sizes and fading of the sun's lens flare.</summary>
    public static partial class LensFlare
    {
        // A desktop pixel is a unit of a screen of this size.
        const double Width = 1280, Height = 720;

        /// <summary>Screen pixels of a desktop pixel.</summary>
        public static float PcPixelScale(float width, float height, float hudScale) =>
            width > 0 && height > 0 && hudScale > 0 && float.IsFinite(width * height * hudScale)
                ? (float)(Math.Sqrt(width / Width * (height / Height)) * hudScale)
                : 1;
    }
}
