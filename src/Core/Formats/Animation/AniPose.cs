using System.Numerics;
using System.Runtime.CompilerServices;

namespace ZyrMobile.Formats;

/// <summary>
/// Turns the motions of a mixer into the places of a model's bones. One-shots take a bone up to their full weight, loops
/// fill what is left; a bone is never drawn towards its resting place by weights that don't add up to 1.
/// </summary>
public sealed class AniPose
{
    const int LeastRoom = 128;

    // What lies in it is only read until the next mix: a crowd works in one place, which stays at hand.
    [ThreadStatic]
    static Bone[]? room;

    readonly AniBones names;
    readonly Bone[] bones;
    BanAnimation? lastClip;
    (int Bone, BanBoneTrack Track)[] lastTracks = [];
    Keys last;

    public AniPose(IReadOnlyList<string> boneNames)
        : this(new AniBones(boneNames))
    {
    }

    /// <param name="names">Shared by all models of one skeleton.</param>
    public AniPose(AniBones names)
    {
        this.names = names;
        if (room == null || room.Length < names.Count)
            room = new Bone[Math.Max(names.Count, LeastRoom)];
        bones = room;
    }

    public int Count => names.Count;

    /// <summary>Whether this one's last mix placed the bone; the others rest. Ask before anybody else is mixed.</summary>
    public bool Posed(int bone) => bones[bone].Locked > 0;
    public Quaternion Rotation(int bone) => bones[bone].LockedRotation;
    public Vector3 Position(int bone) => bones[bone].LockedPosition;

    public int IndexOf(string bone) => names.IndexOf(bone);

    public void Mix(AniMixer mixer)
    {
        last = default;
        foreach (ref var bone in bones.AsSpan(0, names.Count))
            bone.Locked = bone.Layer = 0;
        if (mixer.Count == 1)
        {
            // A motion alone holds the model whatever its weight.
            Write(mixer.OneShots.Count == 1 ? mixer.OneShots[0] : mixer.Loops[0]);
            return;
        }
        MixLayer(mixer.OneShots);
        MixLayer(mixer.Loops);
    }

    void Write(AniMotion motion)
    {
        if (!Locate(motion, out var keys))
            return;
        foreach (var (index, track) in TracksOf(motion.Clip))
        {
            ref var bone = ref bones[index];
            if (Sample(track, keys, out var rotation, out var position))
                (bone.LockedRotation, bone.LockedPosition, bone.Locked) = (rotation, position, 1);
        }
    }

    void MixLayer(IReadOnlyList<AniMotion> motions)
    {
        var any = false;
        for (var i = 0; i < motions.Count; i++)
            any |= Accumulate(motions[i]);
        if (!any)
            return;
        foreach (ref var bone in bones.AsSpan(0, names.Count))
            bone.Lock();
    }

    bool Accumulate(AniMotion motion)
    {
        if (!Locate(motion, out var keys) || !(motion.Weight > 0))
            return false;
        var any = false;
        foreach (var (index, track) in TracksOf(motion.Clip))
        {
            ref var bone = ref bones[index];
            if (bone.Locked >= 1 || !Sample(track, keys, out var rotation, out var position))
                continue;
            any = true;
            var share = motion.Weight / (motion.Weight + bone.Layer);
            (bone.LayerRotation, bone.LayerPosition) = bone.Layer <= 0
                ? (rotation, position)
                : (Slerp(bone.LayerRotation, rotation, share), Vector3.Lerp(bone.LayerPosition, position, share));
            bone.Layer += motion.Weight;
        }
        return any;
    }

    bool Locate(AniMotion motion, out Keys keys)
    {
        var clip = motion.Clip;
        if (clip.Locate(clip.SampleTime(motion.SampleMs, motion.Loop), out var key0, out var key1, out var fraction))
        {
            keys = last = new(key0, key1, fraction, true);
            return true;
        }
        // Past its last keyframe a one-shot lets go; a loop stays with what was shown last.
        keys = last;
        if (!motion.Loop || clip.KeyframeTimes.Length == 0)
            return false;
        if (!last.Valid)
        {
            var latest = Array.IndexOf(clip.KeyframeTimes, clip.KeyframeTimes.Max());
            keys = new(latest, latest, 0, true);
        }
        return true;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static bool Sample(BanBoneTrack track, in Keys keys, out Quaternion rotation, out Vector3 position)
    {
        var (key0, key1) = (keys.Key0, keys.Key1);
        if ((uint)key0 >= track.KeyframeCount || (uint)key1 >= track.KeyframeCount
            || track.Rotations.Length < track.KeyframeCount * 4 || track.Translations.Length < track.KeyframeCount * 3)
        {
            (rotation, position) = (Quaternion.Identity, Vector3.Zero);
            return false;
        }
        rotation = Unsafe.As<float, Quaternion>(ref track.Rotations[key0 * 4]);
        position = Unsafe.As<float, Vector3>(ref track.Translations[key0 * 3]);
        if (key0 != key1 && keys.Fraction > 0)
        {
            rotation = Slerp(rotation, Unsafe.As<float, Quaternion>(ref track.Rotations[key1 * 4]), keys.Fraction);
            position = Vector3.Lerp(position, Unsafe.As<float, Vector3>(ref track.Translations[key1 * 3]), keys.Fraction);
        }
        return rotation.LengthSquared() > 0 && float.IsFinite(rotation.LengthSquared() + position.LengthSquared());
    }

    (int Bone, BanBoneTrack Track)[] TracksOf(BanAnimation clip)
    {
        if (clip != lastClip)
            (lastClip, lastTracks) = (clip, names.TracksOf(clip));
        return lastTracks;
    }

    /// <summary>
    /// The way between two turns at an even pace, over the shorter arc. A straight line, with its pace corrected by a
    /// polynomial, is within a thousandth of a degree and needs no angle functions.
    /// </summary>
    /// <param name="t">0 to 1.</param>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal static Quaternion Slerp(Quaternion from, Quaternion to, float t)
    {
        var dot = Quaternion.Dot(from, to);
        var d = Math.Min(Math.Abs(dot), 1);
        var a = 1.0904f + d * (-3.2452f + d * (3.55645f - d * 1.43519f));
        var b = 0.848013f + d * (-1.06021f + d * 0.215638f);
        var k = a * (t - 0.5f) * (t - 0.5f) + b;
        var even = t + t * (t - 0.5f) * (t - 1) * k;
        var sum = from.AsVector4() * (1 - even) + to.AsVector4() * (dot < 0 ? -even : even);
        return (sum / sum.Length()).AsQuaternion();
    }

    readonly record struct Keys(int Key0, int Key1, float Fraction, bool Valid);

    struct Bone
    {
        public Quaternion LockedRotation, LayerRotation;
        public Vector3 LockedPosition, LayerPosition;
        /// <summary>Weight taken by the layers so far, 0 to 1; weight gathered in the present one.</summary>
        public float Locked, Layer;

        public void Lock()
        {
            var share = Math.Min(Layer, 1 - Locked);
            if (Layer > 0 && share > 0)
            {
                if (Locked <= 0)
                    (LockedRotation, LockedPosition, Locked) = (LayerRotation, LayerPosition, share);
                else
                {
                    Locked += share;
                    var part = share / Locked;
                    LockedRotation = Slerp(LockedRotation, LayerRotation, part);
                    LockedPosition = Vector3.Lerp(LockedPosition, LayerPosition, part);
                }
            }
            Layer = 0;
        }
    }
}
