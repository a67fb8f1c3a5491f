using System.Globalization;

namespace ZyrMobile.Formats;

/// <summary>The number that a player types on the game's number pad, and what its keys do.</summary>
public sealed partial class NumPadInput
{
    static readonly long[] QuantitySteps = [10, 50, 100], GoldSteps = [1_000, 10_000, 100_000];
    static readonly string[] QuantityLabels = ["10", "50", "100"], GoldLabels = ["+1k", "+10k", "+100k"];

    public NumPadInput(NumPadKind kind, long value, long least, long most)
    {
        Kind = kind == NumPadKind.Gold ? kind : NumPadKind.Quantity;
        Most = Math.Clamp(most, 0, MaxValue);
        Least = Math.Clamp(least, 0, Most);
        Value = Math.Clamp(value, 0, Most);
    }

    public NumPadKind Kind { get; }
    public long Least { get; }
    public long Most { get; }
    public long Value { get; set; }

    /// <summary>What the player gets on confirming.</summary>
    public long Result => Math.Max(Least, Value);

    public string Text => Value.ToString(CultureInfo.InvariantCulture);
    public string Display => Group(Value);

    public static string Group(long value) => value.ToString("N0", CultureInfo.InvariantCulture);

    public static long[] Steps(NumPadKind kind) => [.. kind == NumPadKind.Gold ? GoldSteps : QuantitySteps];
    public static string[] StepLabels(NumPadKind kind) => [.. LabelsOf(kind)];

    /// <summary>The number in a typed text, whatever stands between its digits; <paramref name="most"/> when it is too long.</summary>
    public static long Parse(string? text, long most)
    {
        long value = 0;
        var digits = 0;
        foreach (var c in text ?? "")
        {
            if (!char.IsAsciiDigit(c))
                continue;
            if (++digits > MaxDigits)
                return Math.Clamp(most, 0, MaxValue);
            value = value * 10 + (c - '0');
        }
        return value;
    }

    /// <summary>The largest number of so many digits.</summary>
    public static long Largest(int digits)
    {
        long value = 9;
        for (var i = 1; i < Math.Min(digits, MaxDigits); i++)
            value = value * 10 + 9;
        return value;
    }

    /// <summary>Does what the key with this label does; false for a label that the pad doesn't have.</summary>
    public bool Press(string? key)
    {
        switch (key)
        {
            case "Back":
                Back();
                return true;
            case "Clear":
                Clear();
                return true;
            case "Max":
                Max();
                return true;
            case [>= '0' and <= '9' and var digit]:
                Digit(digit - '0');
                return true;
        }
        var step = Array.IndexOf(LabelsOf(Kind), key);
        if (step < 0)
            return false;
        Add((Kind == NumPadKind.Gold ? GoldSteps : QuantitySteps)[step]);
        return true;
    }

    public void Digit(int digit)
    {
        if (digit is >= 0 and <= 9 && Value <= MaxValue / 10)
            Value = Math.Clamp(Value * 10 + digit, 0, Most);
    }

    public void Add(long amount)
    {
        if (amount >= 1)
            Value = Math.Clamp(Value > MaxValue - Math.Min(amount, MaxValue) ? MaxValue : Value + amount, 0, Most);
    }

    public void Back() => Value /= 10;
    public void Clear() => Value = 0;
    public void Max() => Value = Most;

    static string[] LabelsOf(NumPadKind kind) => kind == NumPadKind.Gold ? GoldLabels : QuantityLabels;
}
