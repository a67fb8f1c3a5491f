/*
 * Writes gold with invariant thousands commas, so 1234567 becomes 1,234,567.
 */
using System.Globalization;

namespace ZyrMobile.Data;

/// <summary>How amounts of gold are written.</summary>
public static partial class GoldText
{
    public static string Format(long gold) => gold.ToString("N0", CultureInfo.InvariantCulture);
    /// <summary>
    /// Larger amounts are capped, since the cast would make them negative.
    /// </summary>
    public static string Format(ulong gold) => Format((long)Math.Min(gold, long.MaxValue));
}
