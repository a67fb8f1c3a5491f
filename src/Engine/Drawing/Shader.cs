using System.Numerics;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Engine.Drawing;

/// <summary>
/// A program for materials, read from the file of its name. A missing or broken one is logged once and draws
/// with a stand-in.
/// </summary>
public sealed class Shader
{
    const string StandIn = "StandIn";

    static readonly Dictionary<string, Shader> Known = [];
    /// <summary>
    /// Numbers of the keywords that SetKeyword has switched on; KeywordsOf adds them to a
    /// material's own.
    /// </summary>
    static readonly HashSet<int> OnEverywhere = [];

    readonly ShaderText? text;
    readonly List<(int Pass, ulong Keywords, bool Skinned, ShaderVariant Variant)> variants = [];
    /// <summary>
    /// The position of a keyword here is its bit in a mask and matches text.Keywords, on which Make
    /// relies. A mask has room for 64.
    /// </summary>
    readonly int[] keywords;
    /// <summary>
    /// Null until IsSupported is first asked. The answer outlasts the clearing of the variants.
    /// </summary>
    bool? works;

    /// <summary>
    /// The programs belong to the device that stops, so they are dropped while the shaders stay
    /// known. The next call of Variant builds them anew.
    /// </summary>
    static Shader() => Gpu.Stopping += static () =>
    {
        foreach (var shader in Known.Values)
            shader.variants.Clear();
    };

    Shader(string name)
    {
        Name = name;
        // Get adds the shader only after this constructor, so the first gets 0, the next 1, and so
        // on.
        Number = Known.Count;
        try
        {
            text = new(name);
        }
        catch (Exception failure) when (failure is FormatException or IOException or UnauthorizedAccessException)
        {
            Log.Error($"Shader \"{name}\": {failure.Message}");
            works = false;
        }
        keywords = [.. text?.Keywords.Select(static word => ((PropertyName)word).Number) ?? []];
    }

    public string Name { get; }

    /// <summary>Values for all materials that have none of their own.</summary>
    public static PropertyBlock Globals { get; } = new();

    /// <summary>False when it is missing or the device refuses it; a stand-in is drawn then.</summary>
    public bool IsSupported => works ??= text != null && Variant(text.ScenePass, 0, false).Text == text;

    /// <summary>Where its materials are drawn unless they say otherwise.</summary>
    public int Queue => text?.Queue ?? 2000;

    public static Shader Get(string name)
    {
        if (!Known.TryGetValue(name, out var shader))
            Known[name] = shader = new(name);
        return shader;
    }

    /// <summary>Switches a keyword for all materials.</summary>
    public static void SetKeyword(PropertyName keyword, bool on)
    {
        // Add and Remove return true only if the set changed, so switching a keyword to what it
        // already is leaves the version alone.
        if (on ? OnEverywhere.Add(keyword.Number) : OnEverywhere.Remove(keyword.Number))
            KeywordVersion++;
    }

    internal static int KeywordVersion { get; private set; }

    internal int Number { get; }
    internal int ScenePass => text?.ScenePass ?? 0;

    /// <summary>Whether a material's value of that name changes anything.</summary>
    public bool Has(PropertyName name)
    {
        if (text == null)
            return false;
        // Properties of objects are asked for apart because ShaderText.Write makes them macros,
        // not inputs of the program. The variant is the one without keywords: an input that exists
        // only under a keyword and has no #set line isn't found.
        var word = name.ToString();
        return text.Values.ContainsKey(word) || text.Textures.ContainsKey(word) || text.Objects.Exists(o => o.Name == word) ||
            Variant(text.ScenePass, 0, false).Uses(name.Number);
    }

    /// <summary>
    /// Gives the first number only. There is one, since a #set line without a value fails while the
    /// file is read.
    /// </summary>
    internal float Default(string name, float otherwise) =>
        text != null && text.Values.TryGetValue(name, out var value) ? value[0] : otherwise;

    internal ulong KeywordsOf(HashSet<int> own)
    {
        ulong mask = 0;
        // With keywords A, B, C, B on in the material and C on everywhere, bits 1 and 2 are set:
        // the mask is 6.
        for (var i = 0; i < keywords.Length; i++)
            if (own.Contains(keywords[i]) || OnEverywhere.Contains(keywords[i]))
                mask |= 1ul << i;
        return mask;
    }

    internal ShaderVariant Variant(int pass, ulong mask, bool skinned)
    {
        foreach (var known in variants)
            if (known.Pass == pass && known.Keywords == mask && known.Skinned == skinned)
                return known.Variant;
        var made = Make(pass, mask, skinned);
        variants.Add((pass, mask, skinned, made));
        return made;
    }

    ShaderVariant Make(int pass, ulong mask, bool skinned)
    {
        if (text != null)
            try
            {
                if (!text.Passes.Contains(pass))
                    throw new FormatException($"there is no pass {pass}");
                return new(text, pass, text.Keywords.Where((_, i) => (mask >> i & 1) != 0), skinned);
            }
            catch (FormatException failure)
            {
                Log.Error($"Shader \"{Name}\": {failure.Message}");
            }
        return Name == StandIn
            ? throw new InvalidOperationException("Not even the stand-in shader works")
            : Get(StandIn).Variant(0, 0, skinned);
    }
}

/// <summary>A shader's program for one pass and one set of keywords.</summary>
sealed class ShaderVariant
{
    readonly GpuProgram program;
    readonly Input[] values;
    readonly Input[] textures;
    readonly Input first;

    public ShaderVariant(ShaderText text, int pass, IEnumerable<string> keywords, bool skinned)
    {
        Text = text;
        // Three for the place, one for each object property and one more when skinned: two
        // properties on a skinned mesh make 6.
        Texels = text.TexelsOf(skinned);
        IsSkinned = skinned;
        Objects = [.. text.Objects.Select(static o => (((PropertyName)o.Name).Number, Floats(o.Type), Padded(o.Value)))];
        var (vertex, fragment) = text.Write(pass, keywords, skinned);
        try
        {
            program = new(vertex, fragment);
        }
        catch (FormatException failure)
        {
            // The driver counts in the assembled text; Explain turns that into file and line.
            throw new FormatException(text.Explain(failure.Message), failure);
        }
        program.SetBlock("View", ViewBlock.Number);
        // Use must not treat these three as material properties, so they are left out. StartOf
        // needs Text and program, which are set by now, and reads the program's values before any
        // material has changed them.
        var inputs = program.Values.Where(static v => v.Name is not ("zTexels" or "zBones" or "zFirst"))
            .Select(v => new Input(v, ((PropertyName)v.Name).Number, StartOf(v), text.Textures.GetValueOrDefault(v.Name, "white"))).ToArray();
        values = [.. inputs.Where(static i => i.Value.Kind != GpuValueKind.Texture)];
        textures = [.. inputs.Where(static i => i.Value.Kind == GpuValueKind.Texture)];
        first = program.Values.Where(static v => v.Name == "zFirst").Select(static v => new Input(v, 0, [], "")).FirstOrDefault();
    }

    public ShaderText Text { get; }

    /// <summary>Texels that each object takes.</summary>
    public int Texels { get; }
    public bool IsSkinned { get; }

    /// <summary>The properties that each object brings along, and what they are without.</summary>
    public (int Name, int Floats, Vector4 Otherwise)[] Objects { get; }

    /// <summary>Whether it reads a value for all objects from the block, which then can't share a draw with others.</summary>
    public bool Reads(PropertyBlock block)
    {
        // The block remembers the answer for the last variant that asked, at one version of its
        // contents. Another variant or version makes it search again.
        if (block.AskedBy == (this, block.Version))
            return block.IsRead;
        (block.AskedBy, block.IsRead) = ((this, block.Version), false);
        foreach (var name in block.Names)
            block.IsRead |= Uses(name);
        return block.IsRead;
    }

    public bool Uses(int name)
    {
        foreach (ref readonly var input in values.AsSpan())
            if (input.Name == name)
                return true;
        foreach (ref readonly var input in textures.AsSpan())
            if (input.Name == name)
                return true;
        return false;
    }

    /// <summary>Makes it current with the values of a material, those of the block first.</summary>
    public void Use(PropertyBlock material, PropertyBlock? block)
    {
        program.Use();
        foreach (ref readonly var input in values.AsSpan())
        {
            // An empty span means that the name isn't set there, and the next source is asked.
            var value = block == null ? default : block.Get(input.Name);
            if (value.IsEmpty)
                value = material.Get(input.Name);
            if (value.IsEmpty)
                value = Shader.Globals.Get(input.Name);
            program.Set(input.Value, value.IsEmpty ? input.Otherwise : value);
        }
        foreach (ref readonly var input in textures.AsSpan())
        {
            var texture = block?.GetTexture(input.Name) ?? material.GetTexture(input.Name) ?? Shader.Globals.GetTexture(input.Name);
            (texture ?? Plain(input.Texture)).Device.Bind(input.Value.Start);
        }
    }

    /// <summary>Tells where the values of the objects to draw begin.</summary>
    public void SetFirst(int texel)
    {
        // The name is null when the program has no zFirst; there is nothing to tell it then.
        if (first.Value.Name != null)
            program.Set(first.Value, texel);
    }

    static int Floats(string type) => type switch { "float" => 1, "vec2" => 2, "vec3" => 3, _ => 4 };

    /// <summary>
    /// Missing numbers become 0 and those after the fourth are dropped: "0.5" gives (0.5, 0, 0, 0).
    /// </summary>
    static Vector4 Padded(float[] value)
    {
        Vector4 all = default;
        for (var i = 0; i < Math.Min(4, value.Length); i++)
            all[i] = value[i];
        return all;
    }

    static Texture Plain(string name) => name switch
    {
        "black" => Texture.Black,
        "grey" => Texture.Grey,
        "clear" => Texture.Clear,
        _ => Texture.White,
    };

    /// <summary>
    /// A #set line wins over the value that the program itself starts with.
    /// </summary>
    float[] StartOf(in GpuValue value) => value.Kind == GpuValueKind.Texture
        ? []
        : Text.Values.TryGetValue(value.Name, out var start) ? start : program.Read(value).ToArray();

    readonly record struct Input(GpuValue Value, int Name, float[] Otherwise, string Texture);
}
