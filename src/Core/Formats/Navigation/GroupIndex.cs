namespace ZyrMobile.Formats;

/// <summary>Numbers grouped into buckets (edges by cell, triangles by square), each bucket in rising order.</summary>
readonly struct GroupIndex
{
    /// <param name="groupsOf">Calls back with each group of an item; it is asked twice.</param>
    public GroupIndex(int groups, int items, Action<int, Action<int>> groupsOf)
    {
        var starts = new int[groups + 1];
        Action<int> count = group => starts[group + 1]++;
        for (var item = 0; item < items; item++)
            groupsOf(item, count);
        for (var group = 0; group < groups; group++)
            starts[group + 1] += starts[group];

        var filled = starts[..groups];
        var grouped = new int[starts[groups]];
        var current = 0;
        Action<int> place = group => grouped[filled[group]++] = current;
        for (; current < items; current++)
            groupsOf(current, place);
        (Starts, Items) = (starts, grouped);
    }

    /// <summary>Group g's items run from its entry up to the next.</summary>
    public int[] Starts { get; }
    public int[] Items { get; }

    public ReadOnlySpan<int> this[int group] => Items.AsSpan(Starts[group]..Starts[group + 1]);
}
