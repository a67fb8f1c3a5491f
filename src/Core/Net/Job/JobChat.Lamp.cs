namespace ZyrMobile.Net;

// The little lamp on the chat's tab. Jobs are 1 trader, 2 thief, 3 hunter.
public static partial class JobChat
{
    public const int LampWidth = 4, LampHeight = 8;

    const uint Opaque = 0xFF000000;

    public static string LampTexture(byte job) =>
        $@"interface\chattingwnd\chat_lamp_{job switch { 1 => "job_trader", 2 => "job_thief", 3 => "job_hunter", _ => "all" }}.ddj";

    /// <summary>The lamp for files that lack its picture: 0xAARRGGBB, the upper row first.</summary>
    public static uint[] LampPixels(byte job)
    {
        var (stripe, body) = job switch { 1 => (0xDFED, 0xBAE6), 2 => (0xE21F, 0xB8D7), 3 => (0xA33F, 0x8259), _ => (0xFFFF, 0xEB5A) };
        var pixels = new uint[LampWidth * LampHeight];
        // The last row and column stay clear.
        for (var y = 0; y < LampHeight - 1; y++)
            for (var x = 0; x < LampWidth - 1; x++)
                pixels[y * LampWidth + x] = Argb1555((ushort)(x == 1 && y is >= 1 and <= 5 ? stripe : body)) | Opaque;
        return pixels;
    }

    public static uint Argb1555(ushort value)
    {
        return (value & 0x8000) != 0 ? Opaque | Rgb() : Rgb();

        uint Rgb() => Channel(10) << 16 | Channel(5) << 8 | Channel(0);

        // The upper bits are repeated below, so that the brightest is 255.
        uint Channel(int shift)
        {
            var five = (uint)(value >> shift & 31);
            return five * 8 + five / 4;
        }
    }
}
