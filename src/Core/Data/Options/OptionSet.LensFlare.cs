namespace ZyrMobile.Data;

public sealed partial class OptionSet
{
    /// <summary>
    /// Places, sizes and fading of the sun's lens flare: pictures along a line from the sun through the screen's centre.
    /// </summary>
    public static class LensFlare
    {
        public const int Count = 30, SunIndex = 2, Probes = 5;
        public const float AxisScale = 2.2f, AxisSmoothing = 0.5f, CentreDistance = 20;

        /// <summary>Below this nothing is drawn.</summary>
        public const float MinVisibility = 0.1f;

        const float SunProbeShare = 0.3f, SideProbeShare = 0.175f, SunRadius = 20_000, MinSunHeight = 700, ScreenBound = 1.1f;
        const float VisibilityRate = 10, MaxFrameSeconds = 3;

        // A desktop pixel is a unit of a screen of this size.
        const double Width = 1280, Height = 720;

        static ReadOnlySpan<byte> Pictures => [6, 5, 2, 6, 5, 6, 3, 6, 5, 6, 4, 5, 6, 4, 5, 6, 4, 5, 6, 4, 4, 5, 7, 4, 5, 6, 6, 5, 6, 4];

        static ReadOnlySpan<float> Sizes =>
            [30, 40, 150, 30, 40, 50, 300, 40, 30, 50, 0, 30, 40, 0, 40, 30, 0, 80, 40, 0, 0, 30, 120, 0, 40, 30, 30, 80, 40, 0];

        /// <summary>Corner 0 to 3 of a picture, from the lower left against the clock.</summary>
        public static void Corner(int c, out float x, out float y) => (x, y) = ((c & 3) is 1 or 2 ? 1 : -1, (c & 3) >= 2 ? 1 : -1);
        public static void CornerUv(int c, out float u, out float v) => (u, v) = ((c & 3) is 1 or 2 ? 1 : 0, (c & 3) >= 2 ? 1 : 0);

        /// <summary>The number of a piece's picture, 1 to 8.</summary>
        public static int Picture(int i) => Pictures[Clamp(i)] + 1;

        /// <summary>In desktop pixels; 0 is not drawn.</summary>
        public static float Size(int i) => Sizes[Clamp(i)];
        public static float HalfSize(int i) => Clamp(i) == SunIndex ? Size(i) * 2 : Size(i);

        /// <summary>Along the line: 0 is the sun.</summary>
        public static float Offset(int i) => (i - SunIndex) / 19f;

        public static int Alpha(int i) => Clamp(i) switch
        {
            < SunIndex => 10,
            SunIndex => 255,
            <= 10 => 20,
            _ => Math.Max(Count - i, 0),
        };

        public static byte AlphaByte(int i, float visibility) =>
            float.IsNaN(visibility) ? (byte)0 : (byte)Math.Clamp(Alpha(i) * visibility, 0, 255);

        /// <summary>Covers what is behind it; the others add their light.</summary>
        public static bool BlendsOver(int i) => Clamp(i) == SunIndex || Pictures[Clamp(i)] is 3 or 7;

        /// <param name="timeOfDay">0 to 1 from midnight.</param>
        public static void SunDirection(float timeOfDay, out float x, out float y, out float z)
        {
            var angle = float.IsFinite(timeOfDay) ? (timeOfDay - 0.25f) * MathF.Tau : MathF.PI / 2;
            (x, y, z) = (MathF.Cos(angle), MathF.Sin(angle), 0);
        }

        public static bool SunHighEnough(float timeOfDay)
        {
            SunDirection(timeOfDay, out _, out var y, out _);
            return y * SunRadius >= MinSunHeight;
        }

        /// <summary>Coordinates run from −1 to 1; a little past the edge still counts.</summary>
        public static bool OnScreen(float x, float y) => Math.Abs(x) <= ScreenBound && Math.Abs(y) <= ScreenBound;

        /// <summary>How far beside the sun one looks for things that hide it.</summary>
        public static float ProbeStep(float screenWidth) => screenWidth > 0 ? screenWidth / 1024 * 10 : 0;

        public static void ProbeOffset(int k, float step, out float dx, out float dz) => (dx, dz) = k switch
        {
            1 => (0, step),
            2 => (0, -step),
            3 => (step, 0),
            4 => (-step, 0),
            _ => (0f, 0f),
        };

        /// <summary>From what is seen of the sun and beside it; 1 for all.</summary>
        public static float Visibility(bool sun, bool zPlus, bool zMinus, bool xPlus, bool xMinus) =>
            Math.Min(1, (sun ? SunProbeShare : 0) + SideProbeShare * ((zPlus ? 1 : 0) + (zMinus ? 1 : 0) + (xPlus ? 1 : 0) + (xMinus ? 1 : 0)));

        public static float EaseVisibility(float shown, float measured, float frameSeconds)
        {
            (shown, measured, frameSeconds) = (Number(shown), Number(measured), Number(frameSeconds));
            var rate = Math.Clamp(frameSeconds, 0, MaxFrameSeconds) * VisibilityRate;
            return rate >= 1 ? measured : shown + (measured - shown) * rate;
        }

        /// <summary>Lets the line follow the sun softly.</summary>
        public static void StepAxis(ref float axisX, ref float axisY, float sunX, float sunY, float centreX, float centreY)
        {
            axisX += ((centreX - sunX) * AxisScale - axisX) * AxisSmoothing;
            axisY += ((centreY - sunY) * AxisScale - axisY) * AxisSmoothing;
        }

        /// <summary>Screen pixels of a desktop pixel.</summary>
        public static float PcPixelScale(float width, float height, float hudScale) =>
            Positive(width) && Positive(height) && Positive(hudScale) ? (float)(Math.Sqrt(width / Width * (height / Height)) * hudScale) : 1;

        static int Clamp(int i) => Math.Clamp(i, 0, Count - 1);
        static float Number(float value) => float.IsNaN(value) ? 0 : value;
        static bool Positive(float value) => value > 0 && float.IsFinite(value);
    }
}
