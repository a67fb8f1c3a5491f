namespace ZyrMobile.Net;

/// <summary>
/// Orders names as the table does in which waypoint files and lists of commands have always been kept: by buckets that
/// grow in number with the names.
/// </summary>
public sealed class VcHashShape
{
    const uint FnvStart = 0x811C9DC5, FnvPrime = 16777619;
    const int NamesPerBucket = 4;

    int vector = 9;

    public int Mask { get; private set; } = 1;
    public int MaxIdx { get; private set; } = 1;

    /// <summary>To be called before each name, with how many there are.</summary>
    public void BeforeInsert(int size)
    {
        if (MaxIdx > size / NamesPerBucket)
            return;
        if (vector - 1 <= MaxIdx)
        {
            Mask = 2 * vector - 3;
            vector = 2 * vector - 1;
        }
        else if (Mask < MaxIdx)
            Mask = 2 * Mask + 1;
        MaxIdx++;
    }

    public static uint Fnv(string? key)
    {
        var hash = FnvStart;
        foreach (var c in key ?? "")
            hash = hash * FnvPrime ^ c;
        return hash;
    }

    public int Bucket(string? key) => Fold(Scramble((int)Fnv(key)));

    /// <returns>Indices of the names in their order.</returns>
    public List<int> Order(IReadOnlyList<string> keys) =>
        [.. Enumerable.Range(0, keys.Count).OrderBy(i => Bucket(keys[i])).ThenBy(i => keys[i], StringComparer.Ordinal)];

    // One step of the minimal standard generator by Park and Miller, in Schrage's form, which fits into 32 bits.
    static int Scramble(int h)
    {
        const int quotient = 127773, factor = 16807, rest = 2836;
        var value = factor * (h % quotient) - rest * (h / quotient);
        return value < 0 ? value + int.MaxValue : value;
    }

    int Fold(int x)
    {
        var bucket = x & Mask;
        return bucket >= MaxIdx ? bucket - (Mask >> 1) - 1 : bucket;
    }
}
