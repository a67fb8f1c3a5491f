namespace ZyrMobile.Effects;

/// <summary>The lasting effects of creatures and things that simply stand there.</summary>
public static class AmbientEffects
{
    public const string Prefix = "EFFECT_AM_";

    /// <summary>They belong to no skill, begin with their loop and stay.</summary>
    public const bool Creator = false, StartList = false, EndAtOnce = false;

    public static string? SetName(string? code) => string.IsNullOrWhiteSpace(code) ? null : Prefix + code.Trim();
}
