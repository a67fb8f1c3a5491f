using System.Globalization;

namespace ZyrMobile.Net;

/// <summary>The version label in the title screen's corner. Measures are in layout units.</summary>
public static class TitleVersion
{
    public const int X = 10, Width = 300, Height = 20, RowHeight = 14;

    /// <summary>From the screen's lower edge up to the label's band.</summary>
    public const int BottomOffset = 25;
    public const uint Argb = 0xFF00D8D8;

    /// <summary>The service's, as its publisher sets it.</summary>
    public static string Domain { get; set; } = "kestrava.example";
    public static string Powered => $"\nPowered by {Domain}\n";

    const uint FirstVersion = 1000;

    public static string Text(uint version)
    {
        var shown = unchecked(version + FirstVersion);
        return string.Create(CultureInfo.InvariantCulture, $"Ver {shown / 1000}.{shown % 1000:000}{Powered}");
    }

    public static string[] Rows(string? text) => string.IsNullOrEmpty(text) ? [] : text.Split('\n');

    /// <summary>Where the first row starts so that all sit in the middle of the band.</summary>
    public static int TopOffset(int rows) => (int)Math.Floor((Height - (double)RowHeight * Math.Max(0, rows)) / 2);
}
