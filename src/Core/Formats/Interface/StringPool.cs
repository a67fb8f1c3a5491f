namespace ZyrMobile.Formats;

/// <summary>Gives equal texts of one file the same string: keys, classes and many values repeat in every control.</summary>
sealed class StringPool
{
    readonly HashSet<string>.AlternateLookup<ReadOnlySpan<char>> known =
        new HashSet<string>(StringComparer.Ordinal).GetAlternateLookup<ReadOnlySpan<char>>();

    public string Of(ReadOnlySpan<char> text)
    {
        if (text.IsEmpty)
            return "";
        if (known.TryGetValue(text, out var found))
            return found;
        found = text.ToString();
        known.Set.Add(found);
        return found;
    }

    /// <summary>The text with every doubled backslash made single.</summary>
    public string Unescaped(ReadOnlySpan<char> text) =>
        Of(text.Contains(@"\\", StringComparison.Ordinal) ? text.ToString().Replace(@"\\", @"\") : text);
}
