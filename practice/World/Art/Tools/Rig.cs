using System.Numerics;
using ZyrMobile.Formats;
using ZyrMobile.IO;

namespace ZyrMobile.Practice.Art;

/// <summary>
/// A skeleton at rest. Each bone's x axis runs along it, because the game makes figures stouter by widening bones across
/// that axis.
/// </summary>
public sealed class Rig
{
    /// <summary>Left and right, as bones are named.</summary>
    public static readonly string[] Sides = ["L", "R"];

    readonly List<Joint> joints = [];
    readonly Dictionary<string, int> numbers = [];

    public int Count => joints.Count;
    public IReadOnlyList<string> Names => [.. joints.Select(joint => joint.Name)];
    public Joint this[int bone] => joints[bone];
    public int this[string name] => numbers[name];

    /// <param name="along">Where the bone points; the way from its parent when left out.</param>
    public int Add(string name, string? parent, Vector3 place, Vector3? along = null)
    {
        var above = parent == null ? -1 : this[parent];
        var x = Vector3.Normalize(along ?? (above < 0 ? Vector3.UnitY : place - joints[above].Place));
        var front = Math.Abs(x.Z) > 0.9f ? Vector3.UnitY : -Vector3.UnitZ;
        var y = Vector3.Normalize(front - x * Vector3.Dot(front, x));
        var z = Vector3.Cross(x, y);
        var rest = Quaternion.CreateFromRotationMatrix(new(
            x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1));
        numbers.Add(name, joints.Count);
        joints.Add(new(name, above, place, rest));
        return joints.Count - 1;
    }

    public List<BskBone> Bones() => [.. joints.Select((joint, i) => new BskBone
    {
        Name = joint.Name,
        ParentName = joint.Parent < 0 ? "" : joints[joint.Parent].Name,
        Rotation = LocalTurn(i, Quaternion.Identity, Quaternion.Identity),
        Translation = Stored(LocalPlace(i)),
    })];

    /// <summary>The stored turn of a bone that, like its parent, was turned from rest.</summary>
    public Quaternion LocalTurn(int bone, Quaternion turn, Quaternion parentTurn)
    {
        var joint = joints[bone];
        var own = turn * joint.Rest;
        return Quaternion.Normalize(joint.Parent < 0
            ? own
            : Quaternion.Inverse(parentTurn * joints[joint.Parent].Rest) * own);
    }

    public Vector3 LocalPlace(int bone)
    {
        var joint = joints[bone];
        return joint.Parent < 0
            ? joint.Place
            : Vector3.Transform(joint.Place - joints[joint.Parent].Place, Quaternion.Inverse(joints[joint.Parent].Rest));
    }

    /// <summary>
    /// Pulls of a limb or trunk: each point follows the bone beside it, and both bones near a joint.
    /// </summary>
    /// <param name="blend">Distance from a joint over which one bone hands over to the next.</param>
    public Func<Vector3, Pull> Chain(float blend, params string[] names)
    {
        var bones = Array.ConvertAll(names, name => this[name]);
        return place =>
        {
            for (var i = bones.Length - 1; i > 0; i--)
            {
                var joint = joints[bones[i]].Place;
                var before = Vector3.Normalize(joint - joints[bones[i - 1]].Place);
                var after = i + 1 < bones.Length ? Vector3.Normalize(joints[bones[i + 1]].Place - joint) : before;
                var past = Vector3.Dot(place - joint, Vector3.Normalize(before + after)) / blend;
                if (past >= 1)
                    return Pull.To(bones[i]);
                if (past > -1)
                    return new(bones[i], bones[i - 1], Brush.Smooth(-1, 1, past));
            }
            return Pull.To(bones[0]);
        };
    }

    public static Vec3 Stored(Vector3 v) => new(v.X, v.Y, v.Z);

    /// <param name="Rest">Turn of the bone in the model at rest.</param>
    public readonly record struct Joint(string Name, int Parent, Vector3 Place, Quaternion Rest);
}
