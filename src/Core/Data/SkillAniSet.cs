namespace ZyrMobile.Data;

/// <summary>How somebody uses a skill with one kind of weapon.</summary>
public sealed class SkillAniSet
{
    /// <summary>Picture of the ribbon that the weapon leaves, in the Particles archive; null without one.</summary>
    public string? TrailTexture { get; set; }
    public byte TrailLifeMs { get; set; }
    public byte TrailA { get; set; }
    public byte TrailR { get; set; }
    public byte TrailG { get; set; }
    public byte TrailB { get; set; }
    /// <summary>The ribbon is light that is added to the picture.</summary>
    public bool TrailAdditive { get; set; }
}
