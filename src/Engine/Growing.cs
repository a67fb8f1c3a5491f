namespace ZyrMobile.Engine;

/// <summary>Arrays that are filled anew again and again and keep the length that they once needed.</summary>
public static class Growing
{
    /// <summary>The next places of an array, to be written.</summary>
    /// <param name="used">How many are taken, these included.</param>
    public static Span<T> Take<T>(ref T[] array, ref int used, int count)
    {
        if (used + count > array.Length)
            Array.Resize(ref array, Math.Max(used + count, array.Length * 2));
        used += count;
        return array.AsSpan(used - count, count);
    }
}
