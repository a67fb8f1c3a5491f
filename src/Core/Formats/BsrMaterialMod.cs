namespace ZyrMobile.Formats;

/// <summary>Changes how one or all materials of a model are drawn.</summary>
public sealed class BsrMaterialMod
{
    /// <summary>Index of the material in its set; -1 for all.</summary>
    public int MeshIndex { get; set; } = -1;
    public bool AlphaTest { get; set; }
    public bool Blend { get; set; }
    public bool NoDepthWrite { get; set; }
    public bool CullNone { get; set; }
    /// <summary>The texture factor swings between its bounds.</summary>
    public bool TFactorPulse { get; set; }
    public uint SrcBlend { get; set; }
    public uint DstBlend { get; set; }
    public byte ColorOp { get; set; }
    public byte ColorArg1 { get; set; }
    public byte ColorArg2 { get; set; }
    public byte AlphaOp { get; set; }
    public byte AlphaArg1 { get; set; }
    public byte AlphaArg2 { get; set; }
    public byte AlphaRef { get; set; }
    public byte TFactorMin { get; set; }
    public byte TFactorMax { get; set; }
    public float TFactorRate { get; set; }
    public bool HasDiffuse { get; set; }
    public float DiffuseR { get; set; }
    public float DiffuseG { get; set; }
    public float DiffuseB { get; set; }

    public bool AppliesTo(int index) => MeshIndex == -1 || MeshIndex == index;
}

/// <summary>Moves the texture of one or all materials.</summary>
public sealed class BsrTextureAnimation
{
    /// <summary>Index of the material in its set; -1 for all.</summary>
    public int MeshIndex { get; set; } = -1;
    public uint Mode { get; set; }
    /// <summary>A 4 × 4 transform of the texture, row by row.</summary>
    public float[] Velocity { get; set; } = new float[16];

    public bool AppliesTo(int index) => MeshIndex == -1 || MeshIndex == index;
}
