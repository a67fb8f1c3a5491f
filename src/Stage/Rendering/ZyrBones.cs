using System.Collections;
using System.Diagnostics.CodeAnalysis;
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.Rendering;

/// <summary>The bones of one rig by their exact names. A bone becomes a scene object when somebody asks for it.</summary>
/// <param name="numbers">In the rig's order; shared by all of a kind.</param>
sealed class ZyrBones(Rig rig, OrderedDictionary<string, int> numbers) : IReadOnlyDictionary<string, SceneObject>
{
    public Rig Rig => rig;
    public int Count => numbers.Count;
    public IEnumerable<string> Keys => numbers.Keys;
    public IEnumerable<SceneObject> Values => numbers.Select(bone => rig.Hang(bone.Value, bone.Key));

    public SceneObject this[string name] => rig.Hang(numbers[name], name);

    /// <summary>The rig's number of a bone, or that of no bone.</summary>
    public int NumberOf(string name) => numbers.TryGetValue(name, out var number) ? number : Count;

    public bool ContainsKey(string name) => numbers.ContainsKey(name);

    public bool TryGetValue(string name, [MaybeNullWhen(false)] out SceneObject bone)
    {
        bone = numbers.TryGetValue(name, out var number) ? rig.Hang(number, name) : null;
        return bone != null;
    }

    /// <summary>Those of a copied model.</summary>
    public ZyrBones Rebind(CopyMap map) => new(map.Of(rig), numbers);

    public IEnumerator<KeyValuePair<string, SceneObject>> GetEnumerator() => Keys.Zip(Values, KeyValuePair.Create).GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
