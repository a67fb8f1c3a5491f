namespace ZyrMobile.Net;

// What the passcode window looks like. Measures are in layout units.
public static partial class SecondaryPasscode
{
    /// <summary>Colours, 0xAARRGGBB, of hints, successes and failures.</summary>
    public const uint AlertArgb = 0xFFFFC864, OkArgb = 0xFF00FF00, ErrorArgb = 0xFFFF671D;
    public const int WindowWidth = 462, WindowHeight = 270;
    public const int ButtonWidth = 106, ButtonHeight = 24, ButtonX = 8, ResetX = 120;
    public const int AlertLineHeight = 14, AlertWidth = 218;
    public const int KeySize = 44;

    /// <summary>Values of the two keys that are no digits.</summary>
    public const int KeyBack = -1, KeyClear = -2;

    const int OneFieldY = 60, TwoFieldsY = 106, CheckHeight = 24, ButtonRowHeight = 32;

    static readonly int[] KeyColumns = [8, 62, 116], KeyRows = [8, 59, 110, 161];
    static readonly int[] KeyValues = [7, 8, 9, 4, 5, 6, 1, 2, 3, KeyBack, 0, KeyClear];

    public readonly record struct Rows(int CheckY, int ButtonY, int AlertY);

    /// <param name="Picture">Path of a game file.</param>
    public readonly record struct Key(int Value, int X, int Y, string Picture);

    public static Rows Layout(int mode)
    {
        var check = TwoFields(mode) ? TwoFieldsY : OneFieldY;
        var button = HasCheck(mode) ? check + CheckHeight : check;
        return new(check, button, button + ButtonRowHeight);
    }

    public static Key[] Keys() => [.. KeyValues.Select((value, i) => new Key(value, KeyColumns[i % 3], KeyRows[i / 3],
        $"interface\\2secret\\sec_num_{value switch { KeyBack => "x", KeyClear => "c", _ => $"0{value}" }}.ddj"))];

    /// <summary>Left and above the middle, but on the screen.</summary>
    public static void Place(float screenWidth, float screenHeight, out float x, out float y)
    {
        x = MathF.Max(0, MathF.Floor((screenWidth - WindowWidth) * 0.5f) - 200);
        y = MathF.Max(0, MathF.Floor((screenHeight - WindowHeight) * 0.5f) - 120);
    }
}
