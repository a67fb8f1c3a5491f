using System.Numerics;
using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>Reads skeletons (.bsk).</summary>
public static class Bsk
{
    public const string Signature = "QVDVBSK 0100";

    const float MaxTranslation = 1e5f, MinRotation = 1e-6f;

    public static List<BskBone> Parse(byte[] bytes) => Parse(bytes, bytes.Length);

    public static List<BskBone> Parse(byte[] bytes, int length)
    {
        var reader = new ZyrBinaryReader(bytes, length);
        reader.CheckSignature(Signature);
        var count = reader.CountU32(36);
        var bones = new List<BskBone>(count);
        for (var i = 0; i < count; i++)
            bones.Add(new()
            {
                Name = reader.String(),
                ParentName = reader.String(),
                Rotation = new(reader.F32(), reader.F32(), reader.F32(), reader.F32()),
                Translation = reader.Vec3(),
            });
        CutLoops(bones);
        return bones;
    }

    /// <summary>Where the bone sits on its parent; the parent's own place when the stored one makes no sense.</summary>
    public static Vec3 BindTranslation(BskBone bone)
    {
        var (x, y, z) = bone.Translation;
        return MathF.Abs(x) <= MaxTranslation && MathF.Abs(y) <= MaxTranslation && MathF.Abs(z) <= MaxTranslation
            ? bone.Translation
            : default;
    }

    /// <summary>How the bone is turned on its parent; not at all when the stored turn makes no sense.</summary>
    public static Quaternion BindRotation(BskBone bone)
    {
        var length = bone.Rotation.LengthSquared();
        return float.IsFinite(length) && length >= MinRotation ? bone.Rotation : Quaternion.Identity;
    }

    /// <summary>A bone that would be its own ancestor becomes a root.</summary>
    static void CutLoops(List<BskBone> bones)
    {
        // The last bone of a name is the one that children find.
        var numbers = new Dictionary<string, int>(bones.Count);
        for (var i = 0; i < bones.Count; i++)
            numbers[bones[i].Name] = i;

        var walk = new int[bones.Count];
        for (var start = 0; start < bones.Count; start++)
            for (var bone = start; walk[bone] == 0;)
            {
                walk[bone] = start + 1;
                if (bones[bone].ParentName.Length == 0 || !numbers.TryGetValue(bones[bone].ParentName, out bone))
                    break;
                if (walk[bone] == start + 1)
                {
                    bones[bone].ParentName = "";
                    break;
                }
            }
    }
}

public sealed class BskBone
{
    public string Name { get; set; } = "";
    /// <summary>Empty for a root.</summary>
    public string ParentName { get; set; } = "";
    /// <summary>Turn to the parent, as stored; see <see cref="Bsk.BindRotation"/>.</summary>
    public Quaternion Rotation { get; set; } = Quaternion.Identity;
    /// <summary>Place on the parent, as stored; see <see cref="Bsk.BindTranslation"/>.</summary>
    public Vec3 Translation { get; set; }
}
