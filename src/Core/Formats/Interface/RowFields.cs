namespace ZyrMobile.Formats;

/// <summary>
/// The trimmed fields of one row of a layout file. Commas separate them, except between quotes or
/// braces; quotes outside braces are dropped. Reused from row to row.
/// </summary>
sealed class RowFields
{
    readonly List<(int Start, int End)> fields = [];
    char[] text = new char[256];

    public int Count => fields.Count;

    public Span<char> this[int field] => Between(field, field);

    /// <summary>Several fields with the commas between them.</summary>
    public Span<char> Between(int first, int last) => text.AsSpan(fields[first].Start..fields[last].End);

    public void Split(ReadOnlySpan<char> row)
    {
        if (text.Length <= row.Length)
            text = new char[Math.Max(row.Length + 1, text.Length * 2)];
        fields.Clear();
        int start = 0, at = 0, depth = 0;
        var quoted = false;
        foreach (var each in row)
        {
            if (each == '"')
            {
                quoted = !quoted;
                if (depth == 0)
                    continue;
            }
            else if (!quoted)
            {
                if (each == ',' && depth == 0)
                {
                    at = End(start, at);
                    text[at++] = ',';
                    start = at;
                    continue;
                }
                if (each == '{')
                    depth++;
                else if (each == '}')
                    depth = Math.Max(0, depth - 1);
            }
            if (at > start || !char.IsWhiteSpace(each))
                text[at++] = each;
        }
        End(start, at);
    }

    int End(int start, int end)
    {
        while (end > start && char.IsWhiteSpace(text[end - 1]))
            end--;
        fields.Add((start, end));
        return end;
    }
}
