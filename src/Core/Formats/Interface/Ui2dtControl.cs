namespace ZyrMobile.Formats;

/// <summary>One control of a control file. Controls form a tree by <see cref="ParentId"/>.</summary>
public sealed class Ui2dtControl
{
    public string Class { get; set; } = "";

    /// <summary>The picture's path in the Media archive; one that ends in "_" names a set of frame pieces.</summary>
    public string Picture { get; set; } = "";

    public string Picture2 { get; set; } = "";
    public string TextKey { get; set; } = "";
    public int KindCode { get; set; }
    public int Id { get; set; }
    public int ParentId { get; set; }
    public int Param844 { get; set; }

    /// <summary>0x00RRGGBB.</summary>
    public uint TextColor { get; set; }

    // In desktop pixels.
    public int X { get; set; }
    public int Y { get; set; }
    public int Width { get; set; }
    public int Height { get; set; }

    /// <summary>u and v of the picture's left top, right top, right bottom and left bottom corners; v runs down.</summary>
    public float[] Uv { get; set; } = new float[8];

    public int Param908 { get; set; }
    public int Param912 { get; set; }
    public byte FontIndex { get; set; }

    /// <summary>Height of a text list's row in desktop pixels, 0 when the file gives none.</summary>
    public int LineHeight { get; set; }

    /// <summary>Bits 8 to 15: horizontal, bits 16 to 23: vertical place of the caption (0 start, 1 middle, 2 end).</summary>
    public uint Flags { get; set; }

    /// <summary>The control's place in its file.</summary>
    public int Index { get; set; }

    public Ui2dtKind Kind => (Ui2dtKind)KindCode;

    public Ui2dtControl Clone()
    {
        var copy = (Ui2dtControl)MemberwiseClone();
        copy.Uv = [.. Uv];
        return copy;
    }

    public override string ToString() =>
        $"{Index} {Kind} #{Id}<{ParentId} {X},{Y} {Width}x{Height} {(Class == "" ? "" : Class + " ")}{Picture}{Picture2} {TextKey}";
}
