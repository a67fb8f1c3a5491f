using System.Numerics;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Engine.Drawing;

/// <summary>
/// A shader with values. Blend, cull and depth are values too: `_SrcBlend`, `_DstBlend`, `_Cull`, `_ZTest`, `_ZWrite`,
/// `_OffsetFactor`, `_OffsetUnits`, in the codes of <see cref="GpuDrawState"/>.
/// </summary>
public sealed class Material : DrawingObject
{
    static readonly PropertyName Source = "_SrcBlend", Target = "_DstBlend", Cull = "_Cull", DepthTest = "_ZTest",
        DepthWrite = "_ZWrite", OffsetFactor = "_OffsetFactor", OffsetUnits = "_OffsetUnits";

    readonly HashSet<int> keywords = [];
    int ownVersion, stateVersion = -1, keywordVersion = -1, keywordsOfAll = -1;
    int? queue;
    GpuDrawState state;
    ulong mask;

    public Material(string shader, string name = "") : this(Shader.Get(shader), name) { }

    public Material(Shader shader, string name = "") : base(name)
    {
        Shader = shader;
        Values = new(this);
    }

    public Shader Shader { get; }

    /// <summary>All values, for those that the methods here don't cover.</summary>
    public PropertyBlock Values { get; }

    /// <summary>
    /// When it is drawn: 1000 sky, 2000 opaque, 2450 cut out, 3000 blended. Null leaves it to the shader.
    /// </summary>
    public int? Queue
    {
        get => queue;
        set
        {
            if (queue == value)
                return;
            queue = value;
            ownVersion++;
            Changed(0);
        }
    }

    public void Set(PropertyName name, float value) => Values.Set(name, value);
    public void Set(PropertyName name, Vector4 value) => Values.Set(name, value);
    public void Set(PropertyName name, in Matrix4x4 value) => Values.Set(name, value);
    public void Set(PropertyName name, Texture? texture) => Values.Set(name, texture);

    /// <summary>Whether the shader has a use for that property.</summary>
    public bool Has(PropertyName name) => Shader.Has(name);

    public float GetFloat(PropertyName name) =>
        Values.Get(name) is [var value, ..] ? value : Shader.Default(name.ToString(), 0);

    public Texture? GetTexture(PropertyName name) => Values.GetTexture(name);

    public void SetKeyword(PropertyName keyword, bool on = true)
    {
        if (on ? keywords.Add(keyword.Number) : keywords.Remove(keyword.Number))
            ownVersion++;
    }

    public bool IsKeywordOn(PropertyName keyword) => keywords.Contains(keyword.Number);

    /// <summary>A material of its own with the same values.</summary>
    public Material Copy(string? name = null)
    {
        var copy = new Material(Shader, name ?? Name) { queue = queue };
        copy.Values.CopyFrom(Values);
        copy.keywords.UnionWith(keywords);
        return copy;
    }

    /// <summary>Counts up when a material in use may belong elsewhere in the order of drawing.</summary>
    internal static int OrderVersion { get; private set; }
    internal bool IsUsed { get; set; }

    internal int QueueNow => queue ?? Shader.Queue;

    /// <summary>Changes whenever anything about it may have.</summary>
    internal int Version => ownVersion + Values.Version;

    internal ref readonly GpuDrawState State
    {
        get
        {
            if (stateVersion == Values.Version)
                return ref state;
            stateVersion = Values.Version;
            state = new((byte)Value(Source, 1), (byte)Value(Target, 0), (byte)Value(Cull, 2), (byte)Value(DepthTest, 4),
                Value(DepthWrite, 1) != 0, Value(OffsetFactor, 0), Value(OffsetUnits, 0));
            return ref state;
        }
    }

    internal ShaderVariant Variant(int pass, bool skinned)
    {
        if (keywordVersion != ownVersion || keywordsOfAll != Shader.KeywordVersion)
        {
            (keywordVersion, keywordsOfAll) = (ownVersion, Shader.KeywordVersion);
            mask = Shader.KeywordsOf(keywords);
        }
        return Shader.Variant(pass, mask, skinned);
    }

    /// <param name="name">The value that changed, 0 for any.</param>
    internal void Changed(int name)
    {
        if (IsUsed && (name == 0 || name == Source.Number || name == Target.Number))
            OrderVersion++;
    }

    protected override bool IsOnDevice => false;

    protected override void Free() => Values.Clear();

    float Value(PropertyName name, float otherwise) =>
        Values.Get(name) is [var value, ..] ? value : Shader.Default(name.ToString(), otherwise);
}
