using System.Buffers;
using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>
/// A parsed layout file: sections of controls, written either as bracketed rows below "#section" lines
/// or as blocks in braces. Lines that make no sense are passed over. Never changed after the parse, so
/// any thread may read it.
/// </summary>
public sealed class InterfaceLayout
{
    /// <summary>The most controls kept of one file; real ones have a few hundred.</summary>
    public const int MaxControls = 65_536;

    const int Korean = 949; // code page

    int controls;

    public List<IfSection> Sections { get; } = [];

    /// <summary>The first control that had no room, if a file was that long.</summary>
    public string? FirstLeftOut { get; private set; }

    public static InterfaceLayout Parse(byte[] data, IReadOnlySet<string>? defines)
    {
        ArgumentNullException.ThrowIfNull(data);
        var isUtf16 = data is [0xFF, 0xFE, ..];
        var encoding = isUtf16 ? System.Text.Encoding.Unicode : ZyrText.CodePage(Korean);
        var bytes = isUtf16 ? data.AsSpan(2) : data;
        var buffer = ArrayPool<char>.Shared.Rent(Math.Max(1, encoding.GetMaxCharCount(bytes.Length)));
        try
        {
            return Parse(buffer.AsSpan(0, encoding.GetChars(bytes, buffer)), defines);
        }
        finally
        {
            ArrayPool<char>.Shared.Return(buffer);
        }
    }

    public static InterfaceLayout Parse(string text, IReadOnlySet<string>? defines)
    {
        ArgumentNullException.ThrowIfNull(text);
        return Parse(text.AsSpan(), defines);
    }

    public IfSection? Section(string? name) =>
        Sections.Find(section => section.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    public IfControl? Find(string? name)
    {
        foreach (var section in Sections)
            if (section.Find(name) is { } control)
                return control;
        return null;
    }

    /// <summary>The lines that the conditions leave, for a look at a file.</summary>
    public static List<string> Preprocess(string text, IReadOnlySet<string>? defines)
    {
        ArgumentNullException.ThrowIfNull(text);
        var lines = new List<string>();
        foreach (var line in new ActiveLines(text, defines))
            lines.Add(line.ToString());
        return lines;
    }

    internal IfSection AddSection(string name, string arguments = "")
    {
        var section = new IfSection { Name = name, Arguments = arguments };
        Sections.Add(section);
        return section;
    }

    internal void Add(IfSection section, IfControl control)
    {
        if (controls == MaxControls)
        {
            FirstLeftOut ??= control.Name;
            return;
        }
        controls++;
        section.Controls.Add(control);
    }

    static InterfaceLayout Parse(ReadOnlySpan<char> text, IReadOnlySet<string>? defines)
    {
        var layout = new InterfaceLayout();
        var lines = new ActiveLines(text, defines);
        if (IsInRows(lines))
            LayoutRows.Read(lines, layout);
        else
            LayoutBlocks.Read(lines, layout);
        return layout;
    }

    static bool IsInRows(ActiveLines lines)
    {
        foreach (var line in lines)
            if (!line.IsEmpty)
                return line.StartsWith(LayoutRows.Head, StringComparison.OrdinalIgnoreCase);
        return false;
    }
}
