using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>A sound of the surroundings: a loop without a least wait, else one that comes again after a while.</summary>
/// <param name="Min">Shortest and longest wait, in seconds.</param>
public readonly record struct EnvSound(string File, int Min, int Max)
{
    public bool Loops => Min == 0;
}

/// <summary>What is heard in a part of the world.</summary>
/// <param name="Music">A file of the Music archive.</param>
/// <param name="Blocks">The sounds of the day, then those of the night.</param>
public sealed record EnvSoundZone(string Name, string? Music, IReadOnlyList<IReadOnlyList<EnvSound>> Blocks);

/// <summary>Music and surroundings of all parts of the world.</summary>
public sealed partial class EnvSoundTable
{
    readonly Dictionary<string, EnvSoundZone> zones = new(StringComparer.Ordinal);

    public int Count => zones.Count;

    public static EnvSoundTable Load(GameFileSystem? files) => new();
    public EnvSoundZone? Zone(string? name) => name == null ? null : zones.GetValueOrDefault(name);
}
