using System.Numerics;
using System.Runtime.InteropServices;

namespace ZyrMobile.Engine.Drawing;

/// <summary>A bone at rest, on the one that it hangs from.</summary>
/// <param name="Parent">Its number; −1 hangs from the figure itself.</param>
public readonly record struct RigBone(int Parent, Vector3 Position, Quaternion Rotation);

/// <summary>How the bones of a kind of figure hang together and rest; all figures of it share one.</summary>
public sealed class RigPlan
{
    readonly RigBone[] bones;
    readonly Matrix4x4[] binds;
    // The same as the device wants places: four columns each.
    readonly Vector4[] bindColumns;

    /// <param name="bones">Parents before their children.</param>
    public RigPlan(params ReadOnlySpan<RigBone> bones)
    {
        this.bones = bones.ToArray();
        var places = new Matrix4x4[bones.Length];
        for (var i = 0; i < places.Length; i++)
        {
            var (parent, position, rotation) = bones[i];
            if (parent >= i)
                throw new ArgumentException($"Bone {i} comes before {parent}, from which it hangs", nameof(bones));
            var local = Space.Place(position, rotation, Vector3.One);
            places[i] = parent < 0 ? local : local * places[parent];
        }
        binds = Array.ConvertAll(places, static place => Space.Inverse(place));
        bindColumns = MemoryMarshal.Cast<Matrix4x4, Vector4>(Array.ConvertAll(binds, Matrix4x4.Transpose)).ToArray();
    }

    public ReadOnlySpan<RigBone> Bones => bones;

    /// <summary>Take a point from the resting figure to each bone.</summary>
    public ReadOnlySpan<Matrix4x4> Binds => binds;
    internal ReadOnlySpan<Vector4> BindColumns => bindColumns;
}
