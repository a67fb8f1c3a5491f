/*
 * Turns the options into a block of bytes and back; reading and writing the disk is left to the
 * caller. The fields carry no names or offsets, so Save and TryLoad must go through them in the
 * same order and widths. Each version only adds bytes at the end, which lets the length tell the
 * version. TryLoad checks the header, fills a fresh set while forcing many values into range, and
 * only then copies it to the caller's.
 */
using System.Buffers.Binary;

namespace ZyrMobile.Data;

// The options as a file. Older ones end earlier; what they lack keeps its first setting.
public sealed partial class OptionSet
{
    /// <summary>Where the file stands in the data folder.</summary>
    public const string Folder = "Setting", FileName = "ZYROptionSet.dat";

    /// <summary>
    /// Version 2 adds two bytes, language and camera sensitivity; version 3 adds one, the frame
    /// limit. A new field needs a new size and version here, or TryLoad refuses what Save writes.
    /// </summary>
    const int FileSizeV1 = 273, FileSizeV2 = 275, FileSize = 276, Version = 3;
    /// <summary>
    /// Written little-endian, so the file begins with the letters ZYRP.
    /// </summary>
    const uint Magic = 'Z' | 'Y' << 8 | 'R' << 16 | 'P' << 24;
    const int SlowRate = 30, FastRate = 60;

    public static bool IsFileSize(long length) => length is FileSizeV1 or FileSizeV2 or FileSize;

    static int VersionOfSize(int length) => length switch { FileSize => Version, FileSizeV2 => 2, _ => 1 };

    public byte[] Save()
    {
        var file = new MemoryStream(FileSize);
        var writer = new BinaryWriter(file);
        writer.Write(Magic);
        writer.Write(Version);
        writer.Write(Profile);
        foreach (var profile in Video)
        {
            writer.Write(profile.Values);
            writer.Write(profile.UserValues);
            writer.Write(profile.Quality);
            writer.Write(profile.Brightness);
            writer.Write(profile.Width);
            writer.Write(profile.Height);
        }
        writer.Write(CameraView);
        writer.Write(MusicVolume);
        writer.Write(EffectVolume);
        writer.Write(EnvironmentVolume);
        writer.Write(MusicOff);
        writer.Write(EffectOff);
        writer.Write(EnvironmentOff);
        writer.Write(Game);
        foreach (var key in Keys)
            writer.Write(key);
        writer.Write(WheelMode);
        writer.Write(RenderQuality);
        // Stored as one of two rates: 30 or less becomes 30, anything above becomes 60. TryLoad
        // rounds the same way.
        writer.Write((byte)(FrameRate <= SlowRate ? SlowRate : FastRate));
        writer.Write(KnownLanguage(Language));
        writer.Write(Math.Min(CameraSensitivity, (byte)SensitivityMax));
        writer.Write((byte)ValidFpsLimit(FpsLimit));
        return file.ToArray();
    }

    /// <returns>False for anything but a whole file of options; the set then stays as it is.</returns>
    public static bool TryLoad(ReadOnlySpan<byte> bytes, OptionSet into)
    {
        ArgumentNullException.ThrowIfNull(into);
        // The size is tested first, so the eight header bytes are there to be read. The version
        // must also fit the size: 275 bytes marked as version 3 are refused.
        if (!IsFileSize(bytes.Length) || BinaryPrimitives.ReadUInt32LittleEndian(bytes) != Magic ||
            BinaryPrimitives.ReadInt32LittleEndian(bytes[4..]) != VersionOfSize(bytes.Length))
            return false;

        var reader = new BinaryReader(new MemoryStream(bytes[8..].ToArray()));
        // Only the lowest bit counts, so a stored 3 selects profile 1.
        var read = new OptionSet { Profile = (byte)(reader.ReadByte() & 1) };
        foreach (var profile in read.Video)
        {
            ReadValues(reader, profile.Values);
            ReadValues(reader, profile.UserValues);
            profile.Quality = AtMost(VideoProfile.UserPreset);
            profile.Brightness = AtMost(BrightnessCurves.Length - 1);
            (profile.Width, profile.Height) = (reader.ReadUInt32(), reader.ReadUInt32());
        }
        read.CameraView = AtMost(CameraQuarterView);
        (read.MusicVolume, read.EffectVolume, read.EnvironmentVolume) = (Volume(), Volume(), Volume());
        (read.MusicOff, read.EffectOff, read.EnvironmentOff) = (reader.ReadBoolean(), reader.ReadBoolean(), reader.ReadBoolean());
        for (var i = 0; i < GameCount; i++)
            read.Game[i] = (byte)(reader.ReadBoolean() ? 1 : 0);
        for (var i = 0; i < KeyCount; i++)
            read.Keys[i] = (byte)reader.ReadUInt32();
        read.WheelMode = (byte)(reader.ReadBoolean() ? 1 : 0);
        read.RenderQuality = AtMost(2);
        read.FrameRate = reader.ReadByte() <= SlowRate ? SlowRate : FastRate;
        // For a shorter file these keep what the new set started with, not what the caller's set
        // held.
        if (bytes.Length >= FileSizeV2)
            (read.Language, read.CameraSensitivity) = (KnownLanguage(reader.ReadByte()), AtMost(SensitivityMax));
        if (bytes.Length >= FileSize)
            read.FpsLimit = (byte)ValidFpsLimit(reader.ReadByte());
        into.CopyFrom(read);
        return true;

        // Each call takes the next byte, so the order of the calls is the order of the file.
        byte AtMost(int most) => (byte)Math.Min((int)reader.ReadByte(), most);
        int Volume() => Math.Clamp(reader.ReadInt32(), 0, VolumeMax);
    }

    static void ReadValues(BinaryReader reader, byte[] values)
    {
        // A number past the last choice becomes the last one: in a slot with two choices, 7 is
        // read as 1.
        for (var slot = 0; slot < values.Length; slot++)
            values[slot] = (byte)Math.Min((int)reader.ReadByte(), ChoiceCount(slot) - 1);
    }

    static byte KnownLanguage(byte language) => TextLanguage.IsKnown(language) ? language : TextLanguage.English;
}
