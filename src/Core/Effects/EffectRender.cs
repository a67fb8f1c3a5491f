namespace ZyrMobile.Effects;

public enum EffectRenderKind
{
    None = 0,
    Plate = 1,
    Mesh = 2,
    /// <summary>A band through the elements of one parent.</summary>
    LinkDPipe = 3,
    /// <summary>The same, smoothed.</summary>
    LinkPipe = 4,
    /// <summary>A ribbon that lies as its elements do.</summary>
    LinkObject = 5,
}

/// <summary>What the elements of a node look like.</summary>
public sealed class EffectRender
{
    public const string NoView = "ViewNone", Billboard = "ViewBillboard", UprightBillboard = "ViewYBillboard", SpeedBillboard = "ViewVBillboard";

    public EffectRenderKind Kind { get; set; }
    /// <summary>Paths in the Particles archive.</summary>
    public string? MeshPath { get; set; }
    public string Texture { get; set; } = "";
    public string ViewMode { get; set; } = NoView;
    public EffResource Resource { get; set; }
    /// <summary>Pictures of the texture that follow each other; null when it is one picture.</summary>
    public EffTextureSlide? TextureSlide { get; set; }
}

/// <summary>How texture, colour and background are combined, in the numbers of texture stages and blends.</summary>
public readonly record struct EffResource(
    uint Cull, uint SrcBlend, uint DstBlend,
    uint ColorOp, uint ColorArg1, uint ColorArg2, uint AlphaOp, uint AlphaArg1, uint AlphaArg2);

/// <param name="PictureMs">How long each picture is shown; 0 for one step.</param>
public sealed record EffTextureSlide(uint Columns, uint Rows, uint PictureMs, bool Repeats);
