namespace ZyrMobile.Data;

/// <summary>One set of video options. Its values stand in the places that <see cref="OptionSet"/> names.</summary>
public sealed class VideoProfile
{
    public const int Slots = 16;

    /// <summary>The quality that stands for the player's own choices; those below it are presets.</summary>
    public const int UserPreset = 4;

    // Shadows, sight of scenery and of characters, water: reflection and detail, metal, lights, textures: filtering and
    // detail, lens flare, glow, cloth, effects.
    internal static readonly byte[][] Presets =
    [
        /* low */ [0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1],
        /* middle */ [1, 2, 2, 0, 1, 1, 1, 1, 1, 1, 1, 1, 2],
        /* high */ [2, 4, 4, 1, 2, 1, 1, 1, 2, 1, 1, 1, 2],
        /* war */ [0, 2, 4, 0, 0, 0, 0, 0, 1, 0, 0, 0, 1],
    ];

    public byte[] Values { get; } = new byte[Slots];

    /// <summary>The player's own choices, which come back after a preset.</summary>
    public byte[] UserValues { get; } = new byte[Slots];

    /// <summary>The preset: 0 low to 2 high, 3 for wars, 4 the player's own.</summary>
    public byte Quality { get; set; }

    /// <summary>0 very dark to 4 very light.</summary>
    public byte Brightness { get; set; } = OptionSet.DefaultBrightness;

    /// <summary>Kept in the file for others that read it.</summary>
    public uint Width { get; set; }
    public uint Height { get; set; }

    public void CopyFrom(VideoProfile? other)
    {
        if (other == null)
            return;
        other.Values.CopyTo(Values, 0);
        other.UserValues.CopyTo(UserValues, 0);
        (Quality, Brightness, Width, Height) = (other.Quality, other.Brightness, other.Width, other.Height);
    }
}
