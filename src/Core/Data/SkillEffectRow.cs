namespace ZyrMobile.Data;

/// <summary>Something that a skill shows or lets hear at a moment of its use.</summary>
public sealed class SkillEffectRow
{
    /// <summary>An effect file or a model file; at most one of them.</summary>
    public string? Effect { get; set; }
    public string? Model { get; set; }
    public string? SoundBegin { get; set; }
    public string? SoundEnd { get; set; }
}
