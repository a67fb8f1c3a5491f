namespace ZyrMobile.Data;

/// <summary>What fortress items ask about the player. Null is unknown.</summary>
public sealed class FortressState
{
    /// <summary>What the player may do in his guild's fortress, one bit each.</summary>
    public int? MemberAuthority { get; set; }
    public bool? InFortressRegion { get; set; }
    public bool? MyFortressWarRunning { get; set; }
    public bool? MyGuildDefends { get; set; }
}
