namespace ZyrMobile.Engine.Interface;

/// <summary>How a text is laid out; a label gives its own with <see cref="Label.Style"/>.</summary>
public readonly record struct TextStyle(Font Font, int Size)
{
    public bool Bold { get; init; }
    public bool Italic { get; init; }

    /// <summary>Whether &lt;color=#RRGGBB&gt; and &lt;b&gt; are read as marks.</summary>
    public bool RichText { get; init; }

    public Alignment Alignment { get; init; }

    /// <summary>Lines end at the area's right edge; otherwise they run past it.</summary>
    public bool Wrap { get; init; }

    /// <summary>Lines below the area are left out.</summary>
    public bool CutsHeight { get; init; }

    /// <summary>Distance of the lines as a multiple of their height.</summary>
    public float LineSpacing { get; init; } = 1;

    /// <summary>When above 0, the text shrinks down to this size until it fits the area.</summary>
    public int SmallestSize { get; init; }

    /// <summary>Screen pixels of a unit: characters are measured as they will be drawn.</summary>
    public float Scale { get; init; } = 1;

    /// <summary>Size of the letters in screen pixels.</summary>
    public int Pixels => (int)Math.Clamp(Size * Scale, 1, Font.LargestPixels);
}

/// <summary>A laid out line: its first character, its top edge and its height.</summary>
public readonly record struct TextLine(int Start, float Top, float Height);

/// <summary>Where a character starts and how far the pen moves on after it.</summary>
public readonly record struct TextCharacter(float X, float Advance);
