using System.Collections;
using System.Diagnostics.CodeAnalysis;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.Rendering;

/// <summary>The bones of one rig by their exact names. A bone becomes a scene object when somebody asks for it.</summary>
/// <param name="names">In the rig's order; shared by all of a kind, as <paramref name="numbers"/>.</param>
sealed class ZyrBones(Rig rig, string[] names, AniBones numbers) : IReadOnlyDictionary<string, SceneObject>
{
    public Rig Rig => rig;
    public AniBones Numbers => numbers;
    public int Count => names.Length;
    public IEnumerable<string> Keys => names;
    public IEnumerable<SceneObject> Values => names.Select((name, number) => rig.Hang(number, name));

    public SceneObject this[string name] => TryGetValue(name, out var bone) ? bone : throw new KeyNotFoundException($"There is no bone \"{name}\"");

    /// <summary>The rig's number of a bone, or that of no bone.</summary>
    public int NumberOf(string name) => numbers.IndexOf(name) is >= 0 and var number ? number : Count;

    public bool ContainsKey(string name) => numbers.IndexOf(name) >= 0;

    public bool TryGetValue(string name, [MaybeNullWhen(false)] out SceneObject bone)
    {
        bone = numbers.IndexOf(name) is >= 0 and var number ? rig.Hang(number, name) : null;
        return bone != null;
    }

    /// <summary>Those of a copied model.</summary>
    public ZyrBones Rebind(CopyMap map) => new(map.Of(rig), names, numbers);

    public IEnumerator<KeyValuePair<string, SceneObject>> GetEnumerator() => Keys.Zip(Values, KeyValuePair.Create).GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
