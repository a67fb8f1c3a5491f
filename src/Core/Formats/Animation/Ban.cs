/*
 * Turns the bytes of an animation clip into a BanAnimation in one forward pass: signature, header,
 * keyframe times, then one track per bone. Fields are read in stored order, so moving a read
 * shifts all that follow it.
 */
using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>Reads animation clips (.ban).</summary>
public static class Ban
{
    /// <summary>Clips of the older version are read but never played.</summary>
    public const string OldSignature = "QVDVBAN 0101", Signature = "QVDVBAN 0102";

    internal const uint CyclicBit = 1;

    public static BanAnimation Parse(byte[] bytes) => Parse(bytes, bytes.Length);

    public static BanAnimation Parse(byte[] bytes, int length)
    {
        var reader = new ZyrBinaryReader(bytes, length);
        var version = reader.CheckSignature("QVDVBAN");
        // Both versions share the layout below; the version only decides PcLoads.
        if (version is not (Signature or OldSignature))
            throw new NotSupportedException($"Unsupported QVDVBAN version \"{version}\"");

        var clip = new BanAnimation
        {
            PcLoads = version == Signature,
            Name = reader.String(),
            DurationMs = reader.U32(),
            Fps = reader.U32(),
            IsCyclic = (reader.U32() & CyclicBit) != 0,
        };
        clip.KeyframeTimes = reader.Values<uint>(reader.CountU32(4));
        for (var left = reader.CountU32(8); left > 0; left--)
        {
            var name = reader.String();
            // A keyframe takes 28 bytes: four rotation floats and three translation floats. The
            // track stores all its rotations first, then all its translations.
            var count = reader.CountU32(28);
            clip.Bones.Add(new()
            {
                BoneName = name,
                KeyframeCount = count,
                Rotations = reader.Values<float>(count * 4),
                Translations = reader.Values<float>(count * 3),
            });
        }
        return clip;
    }
}
