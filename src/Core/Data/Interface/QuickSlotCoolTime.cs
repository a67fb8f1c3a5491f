using ZyrMobile.Formats;

namespace ZyrMobile.Data;

/// <summary>The drawn part of a digit's picture, in pixels.</summary>
public readonly record struct InkBox(int Left, int Top, int Width, int Height)
{
    public bool IsEmpty => Width < 1 || Height < 1;

    public override string ToString() => $"{Left},{Top} {Width}x{Height}";
}

/// <summary>How the digits of the numbers over cooling slots look, and where they stand. A slot is 32 units wide.</summary>
public static partial class QuickSlotCoolTime
{
    public const string DigitPicture = @"effect\icon\cool_time_{0}.ddj";
    public const int DigitWidth = 8, DigitHeight = 12, SlotSize = 32, DigitTop = 6, MaxDigits = 3, InkGap = 2;

    /// <summary>Writes the last digits that fit, the highest first.</summary>
    public static int Digits(int number, Span<int> digits)
    {
        number = Math.Max(number, 0);
        var count = 1;
        for (var rest = number / 10; rest > 0; rest /= 10)
            count++;
        count = Math.Min(count, digits.Length);
        for (var i = count - 1; i >= 0; i--, number /= 10)
            digits[i] = number % 10;
        return count;
    }

    /// <summary>The left edge of a digit in a run whose middle is 0.</summary>
    public static int DigitLeft(int index, int count) => DigitWidth * index - DigitWidth / 2 * count;

    public static InkBox Ink(RgbaImage? image)
    {
        if (image is not { Rgba: { } pixels, Width: > 0, Height: > 0 } || pixels.LongLength < (long)image.Width * image.Height * 4)
            return default;
        int left = image.Width, top = image.Height, right = 0, bottom = 0;
        for (var y = 0; y < image.Height; y++)
            for (var x = 0; x < image.Width; x++)
                if (pixels[(y * image.Width + x) * 4 + 3] != 0)
                    (left, top, right, bottom) = (Math.Min(left, x), Math.Min(top, y), Math.Max(right, x + 1), y + 1);
        return right == 0 ? default : new(left, top, right - left, bottom - top);
    }

    public static InkBox InkOf(int digit, ReadOnlySpan<InkBox> inks) =>
        (uint)digit < (uint)inks.Length && !inks[digit].IsEmpty ? inks[digit] : new(0, 0, DigitWidth, DigitHeight);

    /// <summary>Sets digits side by side by what is drawn of them, around 0.</summary>
    /// <param name="cellLeft">Takes the left edges of their pictures.</param>
    /// <returns>The middle of the rows that are drawn in.</returns>
    public static float CentredRun(ReadOnlySpan<int> digits, int count, ReadOnlySpan<InkBox> inks, Span<float> cellLeft)
    {
        count = Math.Min(count, Math.Min(digits.Length, cellLeft.Length));
        if (count < 1)
            return 0;
        int width = InkGap * (count - 1), top = int.MaxValue, bottom = int.MinValue;
        for (var i = 0; i < count; i++)
        {
            var box = InkOf(digits[i], inks);
            width += box.Width;
            (top, bottom) = (Math.Min(top, box.Top), Math.Max(bottom, box.Top + box.Height));
        }
        var x = -width / 2f;
        for (var i = 0; i < count; i++)
        {
            var box = InkOf(digits[i], inks);
            cellLeft[i] = x - box.Left;
            x += box.Width + InkGap;
        }
        return (top + bottom) / 2f;
    }
}
