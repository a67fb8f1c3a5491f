using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Brenx;

/// <summary>
/// What servers may add to one name plate beyond the game's own ("Brenx" is the name of those additions). Tell the
/// entity after a change.
/// </summary>
public sealed class BrenxPlate
{
    /// <summary>Shows the guild also of those in a job suit.</summary>
    public static bool GuildInJob { get; set; }
    /// <summary>Shows the icon of a job suit on the left.</summary>
    public static bool JobIconLeft { get; set; }
    /// <summary>Every name's colour passes through it.</summary>
    public static Func<ZyrEntity, Vector4, Vector4>? NameColorRule { get; set; }

    /// <summary>Its title takes the place of the game's, also an empty one.</summary>
    public bool HasTitle { get; set; }
    public string? Title { get; set; }
    public Vector4 TitleColor { get; set; } = Vector4.One;

    /// <summary>Pictures in place of the game's beside the name.</summary>
    public string? FirstIcon { get; set; }
    public string? SecondIcon { get; set; }

    /// <summary>The colour that its player chose for the name, 0 for none.</summary>
    public uint OwnColor { get; set; }
    public Vector4? StallColor { get; set; }
    /// <summary>Stands beside the name.</summary>
    public string? Tag { get; set; }
    public Vector4? GuildColor { get; set; }
    public bool GuildHidden { get; set; }

    public static uint ToArgb(Vector4 color)
    {
        var bytes = Vector4.Clamp(color, Vector4.Zero, Vector4.One) * 255 + new Vector4(0.5f);
        return (uint)bytes.W << 24 | (uint)bytes.X << 16 | (uint)bytes.Y << 8 | (uint)bytes.Z;
    }
}
