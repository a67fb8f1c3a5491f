namespace ZyrMobile.Stage.World;

/// <summary>
/// The lines over one head, which <see cref="ZyrNameplates"/> draws. Its name is the object's own. Whoever changes a
/// field calls <see cref="Changed"/>.
/// </summary>
public sealed class ZyrNameplate : Component
{
    public string? Guild { get; set; }
    public string? Stall { get; set; }
    public string? Speech { get; set; }
    public string? Title { get; set; }

    public Vector4 NameColor { get; set; } = Vector4.One;
    public Vector4 GuildColor { get; set; } = Vector4.One;
    public Vector4 SpeechColor { get; set; } = Vector4.One;
    /// <summary>Null for the usual one, as below.</summary>
    public Vector4? StallColor { get; set; }
    public Vector4? TitleColor { get; set; }

    /// <summary>Pictures beside the name, above it, and beside the guild.</summary>
    public string? LeftIcon { get; set; }
    public string? RightIcon { get; set; }
    public string? TopMark { get; set; }
    public string? GuildRightIcon { get; set; }

    /// <summary>The mark above is a party member's.</summary>
    public bool TopMarkPartyMember { get; set; }
    /// <summary>The icons show when the player's own name does.</summary>
    public bool IconsByOwnNameOption { get; set; }
    /// <summary>The guild shows when the options say so.</summary>
    public bool GuildByOption { get; set; } = true;

    public uint OwnerUid { get; set; }
    /// <summary>Which options rule it.</summary>
    public PlateKind Kind { get; set; }
    /// <summary>Shown and underlined at any distance.</summary>
    public bool Hovered { get; set; }

    /// <summary>Length of the countdown, 0 for none, and when it began.</summary>
    public byte BarSeconds { get; set; }
    public double BarStart { get; set; }

    /// <summary>Counts the changes.</summary>
    public int Version { get; private set; }

    public void Changed() => Version++;

    /// <summary>Where it stands in the world. Nothing hangs from it: a place of its own needn't be worked out.</summary>
    internal Vector3 Place => Transform.Parent is { } head ? head.ToWorld(Transform.LocalPosition) : Transform.LocalPosition;

    /// <summary>What <see cref="ZyrNameplates"/> shows of it now.</summary>
    internal NameplateView? View { get; set; }
    internal CapeChangeBar? Bar { get; set; }

    protected override void Enabled() => ZyrNameplates.Join(this);
    protected override void Disabled() => ZyrNameplates.Leave(this);
}
