namespace ZyrMobile.Formats;

// The longest and largest number that can be typed.
public sealed partial class NumPadInput
{
    public const int MaxDigits = 18;
    public const long MaxValue = 999_999_999_999_999_999;
}
