using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>One of the sounds that a key may play.</summary>
public sealed class EffectSoundEntry
{
    /// <summary>In the Data archive; null for silence.</summary>
    public string? File { get; init; }

    /// <summary>0 to 1.</summary>
    public float Volume { get; init; } = 1;

    /// <summary>For how many plays of its key it rests after its own.</summary>
    public short Skip { get; init; }
    public short Countdown { get; set; }
}

/// <summary>The sounds of blows, steps, skills and the interface, by keys of six words.</summary>
public sealed partial class EffectSoundTable
{
    readonly Dictionary<string, List<EffectSoundEntry>> rows = new(StringComparer.Ordinal);

    public static EffectSoundTable Load(GameFileSystem? files) => new();

    /// <summary>Joins the words of a key; "-" stands for one that doesn't apply.</summary>
    public static string Key(string what, string handle, string skill, string event1, string event2, string event3) =>
        $"{what}:{handle}:{skill}:{event1}:{event2}:{event3}";

    public bool Has(string? key) => key != null && rows.ContainsKey(key);

    /// <summary>A sound whose turn it is.</summary>
    public EffectSoundEntry? Pick(string? key, Random random) => null;
}
