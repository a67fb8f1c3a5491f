using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace ZyrMobile.Engine.Drawing;

/// <summary>
/// A shader file, taken apart. GLSL 330 with a few lines of our own, each beginning with '#':
/// <code>
/// #keywords ZYR_UNLIT ZYR_ALPHATEST   variants, seen as #ifdef
/// #queue 3000                         where it is drawn unless the material says otherwise
/// #set _SrcBlend 5                    value of a property that a material doesn't set; textures: white, black, grey, clear
/// #object vec4 _ZyrPointPos 0 0 0 1   a property that each object may have its own value of; equal meshes still go out together
/// #pass 1                             a numbered pass begins; what stands before the first is for all
/// #scene 1                            the pass that draws objects of the scene, else 0
/// #vertex, #fragment                  what follows is for that stage only
/// #include "light.glsl"
/// </code>
/// </summary>
sealed partial class ShaderText
{
    /// <summary>Texels that hold an object's place; its own values follow, then the start of its bones.</summary>
    public const int PlaceTexels = 3;

    const int MostDepth = 8;

    static readonly string Folder = Path.Combine(AppContext.BaseDirectory, "Shaders");

    readonly List<string> files = [];
    readonly StringBuilder shared = new();
    readonly SortedDictionary<int, (StringBuilder Both, StringBuilder Vertex, StringBuilder Fragment)> passes = [];
    StringBuilder target;
    int pass = -1;

    /// <exception cref="FormatException">Names file and line.</exception>
    public ShaderText(string name)
    {
        target = shared;
        // "ZyrMobile/Model" is Model.glsl.
        Read(name[(name.LastIndexOf('/') + 1)..] + ".glsl", 0);
        if (passes.Count == 0)
            throw new FormatException($"{files[0]}: no #vertex and #fragment");
    }

    public List<string> Keywords { get; } = [];
    public Dictionary<string, float[]> Values { get; } = [];
    public Dictionary<string, string> Textures { get; } = [];
    public List<(string Name, string Type, float[] Value)> Objects { get; } = [];
    public int Queue { get; private set; } = 2000;
    public int ScenePass { get; private set; }
    public IEnumerable<int> Passes => passes.Keys;

    /// <summary>Texels of an object as the vertex stage finds them.</summary>
    public int TexelsOf(bool skinned) => PlaceTexels + Objects.Count + (skinned ? 1 : 0);

    /// <summary>The text for the device.</summary>
    public (string Vertex, string Fragment) Write(int pass, IEnumerable<string> keywords, bool skinned)
    {
        var start = new StringBuilder("#version 330 core\n");
        foreach (var keyword in keywords)
            start.Append("#define ").Append(keyword).Append(" 1\n");
        if (skinned)
            start.Append("#define SKINNED 1\n");
        start.Append("#define OBJECT_TEXELS ").Append(TexelsOf(skinned)).Append('\n');
        // The vertex stage finds an object's own values by its number and hands them on.
        StringBuilder inVertex = new("#define VERTEX 1\n"), handOn = new(), inFragment = new("#define FRAGMENT 1\n");
        for (var i = 0; i < Objects.Count; i++)
        {
            var (name, type, _) = Objects[i];
            var part = type switch { "float" => ".x", "vec2" => ".xy", "vec3" => ".xyz", _ => "" };
            inVertex.Append($"#define {name} (texelFetch(zTexels, zObject + {PlaceTexels + i}){part})\nflat out {type} zOwn{i};\n");
            handOn.Append($"zOwn{i} = {name}; ");
            inFragment.Append($"#define {name} zOwn{i}\nflat in {type} zOwn{i};\n");
        }
        var (both, vertex, fragment) = passes[pass];
        return ($"{start}{inVertex}#define main ownMain\n{shared}{both}{vertex}\n#undef main\nvoid main() {{ {handOn}ownMain(); }}\n",
            $"{start}{inFragment}{shared}{both}{fragment}");
    }

    /// <summary>Turns the driver's message into file, line and reason.</summary>
    public string Explain(string message)
    {
        var first = message.Split('\n', StringSplitOptions.RemoveEmptyEntries).FirstOrDefault(static line => Place().IsMatch(line)) ?? message;
        var place = Place().Match(first);
        return place.Success && int.Parse(place.Groups[1].Value) is var file && file < files.Count
            ? $"{files[file]}:{place.Groups[2].Value}: {first[(place.Index + place.Length)..].TrimStart(' ', ':', ')')}"
            : $"{files[0]}: {message.Trim()}";
    }

    // "0:12(5): error: ..." or "0(12) : error ..."
    [GeneratedRegex(@"\b(\d+)[:(](\d+)(\(\d+\))?")]
    private static partial Regex Place();

    void Read(string file, int depth)
    {
        if (depth > MostDepth)
            throw new FormatException($"{file}: includes go round in a circle");
        var path = Path.Combine(Folder, Path.GetFileName(file));
        if (!File.Exists(path))
            throw new FormatException($"{(files.Count > 0 ? files[^1] + ": " : "")}{file} is missing");
        var number = files.Count;
        files.Add(file);
        var lines = File.ReadAllLines(path);
        Mark(1);
        for (var i = 0; i < lines.Length; i++)
            if (lines[i].StartsWith("#include "))
            {
                Read(lines[i][9..].Trim().Trim('"'), depth + 1);
                Mark(i + 2);
            }
            else if (!Directive(lines[i], $"{file}:{i + 1}"))
                target.Append(lines[i]).Append('\n');
            else
                Mark(i + 2);

        void Mark(int line) => target.Append("#line ").Append(line).Append(' ').Append(number).Append('\n');
    }

    bool Directive(string line, string place)
    {
        if (!line.StartsWith('#'))
            return false;
        var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        try
        {
            return Directive(words);
        }
        catch (Exception failure) when (failure is IndexOutOfRangeException or FormatException or OverflowException)
        {
            throw new FormatException($"{place}: can't read \"{line.Trim()}\"", failure);
        }
    }

    bool Directive(string[] words)
    {
        switch (words[0])
        {
            case "#keywords":
                Keywords.AddRange(words[1..]);
                return true;
            case "#queue":
                Queue = Number(words[1]);
                return true;
            case "#scene":
                ScenePass = Number(words[1]);
                return true;
            case "#set" when char.IsLetter(words[2][0]):
                Textures[words[1]] = words[2];
                return true;
            case "#set":
                Values[words[1]] = Floats(words[2..]);
                return true;
            case "#object":
                Objects.Add((words[2], words[1], Floats(words[3..])));
                return true;
            case "#pass":
                pass = Number(words[1]);
                target = Pass().Both;
                return true;
            case "#vertex":
                target = Pass().Vertex;
                return true;
            case "#fragment":
                target = Pass().Fragment;
                return true;
            default:
                return false; // GLSL's own.
        }
    }

    (StringBuilder Both, StringBuilder Vertex, StringBuilder Fragment) Pass()
    {
        pass = Math.Max(pass, 0);
        if (!passes.TryGetValue(pass, out var parts))
            passes[pass] = parts = (new(), new(), new());
        return parts;
    }

    static int Number(string word) => int.Parse(word, CultureInfo.InvariantCulture);
    static float[] Floats(string[] words) => [.. words.Select(static word => float.Parse(word, CultureInfo.InvariantCulture))];
}
