using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>The names that interface files can ask for in their conditions: one a line, case counts.</summary>
public static class InterfaceDefines
{
    public static HashSet<string> Parse(byte[]? data)
    {
        var names = new HashSet<string>(StringComparer.Ordinal);
        var text = ZyrText.Latin1.GetString(data ?? []).AsSpan();
        foreach (var range in text.Split('\n'))
        {
            var line = text[range];
            var comment = line.IndexOf("//");
            var name = (comment < 0 ? line : line[..comment]).Trim();
            var end = 0;
            while (end < name.Length && !char.IsWhiteSpace(name[end]))
                end++;
            if (end > 0)
                names.Add(name[..end].ToString());
        }
        return names;
    }
}
