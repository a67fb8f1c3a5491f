namespace ZyrMobile.IO;

/// <summary>A line as it is seen, and where each of its characters stands there.</summary>
public sealed class VisualOrder
{
    // By written character, its place among the joined ones; by joined one, its place as it is seen.
    readonly int[] joined, seenAt;
    readonly bool[] readsRight;

    internal VisualOrder(string seen, int[] joined, int[] order, bool[] readsRight)
    {
        (Seen, this.joined, this.readsRight) = (seen, joined, readsRight);
        seenAt = new int[order.Length];
        for (var i = 0; i < order.Length; i++)
            seenAt[order[i]] = i;
    }

    public string Seen { get; }

    /// <summary>Where a written character stands.</summary>
    public int PlaceOf(int character) => seenAt[joined[character]];

    /// <summary>Where a caret before a written character stands, or after the last one.</summary>
    public int CaretAt(int place)
    {
        var atEnd = place >= joined.Length;
        var character = joined[atEnd ? ^1 : Math.Max(place, 0)];
        // A character of two units has its caret places around both.
        var first = seenAt[character];
        var isPair = char.IsSurrogate(Seen[first]);
        if (isPair && char.IsLowSurrogate(Seen[first]))
            first--;
        return readsRight[character] == atEnd ? first : first + (isPair ? 2 : 1);
    }

    /// <summary>The way back: the written place whose caret is nearest.</summary>
    public int PlaceAt(int caret)
    {
        var best = 0;
        for (var i = 1; i <= joined.Length; i++)
            if (Math.Abs(CaretAt(i) - caret) < Math.Abs(CaretAt(best) - caret))
                best = i;
        return best;
    }
}
