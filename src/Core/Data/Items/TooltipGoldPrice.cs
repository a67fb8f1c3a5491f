using System.Globalization;

namespace ZyrMobile.Data;

/// <summary>Writes the gold prices of tooltips with separated digits, coloured by their size.</summary>
public static class TooltipGoldPrice
{
    // Least price of each colour, the highest first.
    static readonly (ulong Least, uint Color)[] Colors =
    [
        (10_000_000_000, 0xFFFF6262),
        (1_000_000_000, 0xFFFFA64A),
        (100_000_000, 0xFFFFE65B),
        (10_000_000, 0xFF62F5B1),
        (1_000_000, 0xFF6CB6FF),
        (0, 0xFFFFFFFF),
    ];

    // Other things that count as money.
    static readonly string[] Currencies = ["Silk", "Point", "Honor", "Token", "Coin"];

    /// <summary>A line that names a gold price comes back as one; any other keeps its text and colour.</summary>
    public static TooltipLine Apply(string line, int color, Func<string, string?>? text)
    {
        string price = Word("UIIT_STT_PRICE", "Price"), gold = Word("UIIT_STT_GOLD", "Gold");
        var digits = string.Concat(line.Where(char.IsAsciiDigit));
        if (!Names(price, "Price") && !Names(gold, "Gold") || digits == "" || Currencies.Any(word => line.Contains(word, StringComparison.OrdinalIgnoreCase)) ||
            !ulong.TryParse(digits, CultureInfo.InvariantCulture, out var amount))
            return new(line, (uint)color);
        return new($"{price} : {amount.ToString("N0", CultureInfo.InvariantCulture)} {gold}", ColorOf(amount));

        string Word(string key, string english) => text?.Invoke(key) is { Length: > 0 } word ? word : english;
        bool Names(string word, string english) => line.Contains(word, StringComparison.OrdinalIgnoreCase) || line.Contains(english, StringComparison.OrdinalIgnoreCase);
    }

    public static List<TooltipLine> ApplyAll(IEnumerable<string> lines, Func<string, string?>? text) => [.. lines.Select(line => Apply(line, -1, text))];

    static uint ColorOf(ulong price) => Array.Find(Colors, each => price >= each.Least).Color;
}
