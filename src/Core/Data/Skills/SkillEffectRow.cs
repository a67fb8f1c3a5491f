using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>Something that a skill shows or lets hear at a moment of its use.</summary>
public sealed class SkillEffectRow
{
    /// <summary>Line of the file, from 1.</summary>
    public int Line { get; set; }
    /// <summary>The word for <see cref="Phase"/>: see <see cref="SkillAniType"/>.</summary>
    public string AniType { get; set; } = "";
    public int Phase { get; set; } = -1;
    /// <summary>0 is the start of the phase, k the k-th hit of its motion.</summary>
    public int HitIndex { get; set; }
    public int StartEvent => HitIndex;
    /// <summary>The moment carries the damage of the cast.</summary>
    public bool DamageEvent { get; set; }
    public bool HasResultMask { get; set; }
    /// <summary>See <see cref="SkillScaleMode"/>.</summary>
    public byte ScaleMode { get; set; }

    /// <summary>Tag of what the row makes, of what it takes over, and of what it ends; 0 for none.</summary>
    public byte Id { get; set; }
    public byte Trade { get; set; }
    public byte Kill { get; set; }

    public float RotateDeg { get; set; }
    /// <summary>0 to 2: in which of three ranges the rotation was written.</summary>
    public byte RotateMode { get; set; }
    /// <summary>See <see cref="SkillScriptFlags"/>; the values below belong to it.</summary>
    public int Script { get; set; }
    public float RutDeg { get; set; }
    public float EffectScale { get; set; } = 1;
    /// <summary>A tint from one colour to another (0xAARRGGBB).</summary>
    public uint MatFrom { get; set; }
    public uint MatTo { get; set; }
    public uint MatMs { get; set; }
    public float CharScale { get; set; } = 1;
    public float CharScaleSeconds { get; set; }

    /// <summary>The word for <see cref="ActType"/>: see <see cref="SkillAttach"/>.</summary>
    public string Attach { get; set; } = "";
    public int ActType { get; set; } = -1;
    public int CreateCount { get; set; } = 1;

    public bool Moving { get; set; }
    public string Movement { get; set; } = "";
    public float Speed { get; set; }
    public float SpeedMax { get; set; }
    public float Param0 { get; set; }
    public float DelayMs { get; set; }
    public bool ActOption { get; set; }
    public float OptionAngleDeg { get; set; }
    public float OptionDistance { get; set; }
    public float OptionSpacing { get; set; }
    public float ArcAngleMin { get; set; }
    public float ArcAngleMax { get; set; }

    /// <summary>An effect, a model or a sound file; at most one of them.</summary>
    public string? Effect { get; set; }
    public string? Model { get; set; }
    public string? SoundResource { get; set; }
    /// <summary>The caster's own weapon is what moves.</summary>
    public bool Weapon { get; set; }
    /// <summary>Places on the caster and on the target.</summary>
    public string? StartBone { get; set; }
    public string? TargetBone { get; set; }
    public Vec3 StartOffset { get; set; }
    public Vec3 TargetOffset { get; set; }
    public string? SoundBegin { get; set; }
    public string? SoundEnd { get; set; }
    public int FadeInMs { get; set; }
    public int FadeOutMs { get; set; }

    /// <summary>What the row makes travels to the target.</summary>
    public bool Flies => SkillAttach.IsMoving(ActType) || ActType == SkillAttach.Target && Speed > 0 || ActType < 0 && Moving;
}
