namespace ZyrMobile.Data;

/// <summary>How somebody uses a skill with one kind of weapon.</summary>
public sealed class SkillAniSet
{
    /// <summary>Code of the skill, or of its group, in the row that began the set.</summary>
    public string Group { get; set; } = "";
    /// <summary>The family of motions that the weapon asks for.</summary>
    public string AniGroup { get; set; } = "";
    /// <summary>The first and the last line of the file that made the set, from 1.</summary>
    public int Line { get; set; }
    public int LastLine { get; set; }

    /// <summary>What the skill leaves on the ground, and its kind: see <see cref="SkillObjects"/>.</summary>
    public string? SkillObject { get; set; }
    public byte SkillObjectKind { get; set; }

    /// <summary>Shown when the bearer of a buff deals a hit, and when it takes one.</summary>
    public string? DamageEffect { get; set; }
    public string? DefenseEffect { get; set; }
    /// <summary>Of several buffs' looks on one entity the highest shows.</summary>
    public byte Priority { get; set; }
    /// <summary>1 hides the caster's weapon.</summary>
    public byte HideWeapon { get; set; }
    public bool AttackSkill { get; set; }
    /// <summary>Hits show blood.</summary>
    public bool Blood { get; set; } = true;
    /// <summary>Effects that a flying arrow carries.</summary>
    public string? ArrowTail { get; set; }
    public string? ArrowForce { get; set; }
    /// <summary>See <see cref="SkillWaist"/>.</summary>
    public byte Waist { get; set; }

    /// <summary>Picture of the ribbon that the weapon leaves, in the Particles archive; null without one.</summary>
    public string? TrailTexture { get; set; }
    public byte TrailLifeMs { get; set; }
    public byte TrailA { get; set; }
    public byte TrailR { get; set; }
    public byte TrailG { get; set; }
    public byte TrailB { get; set; }
    /// <summary>The ribbon is light that is added to the picture.</summary>
    public bool TrailAdditive { get; set; }

    /// <summary>Motions of a cast's three phases, then of those that act on somebody.</summary>
    public uint[] Ready { get; set; } = [];
    public uint[] Wait { get; set; } = [];
    public uint[] Shot { get; set; } = [];
    public uint[] ActReady { get; set; } = [];
    public uint[] ActWait { get; set; } = [];
    public uint[] ActShot { get; set; } = [];

    public uint[] Motions(int phase) => phase switch
    {
        SkillAniType.Ready => Ready,
        SkillAniType.Wait => Wait,
        SkillAniType.Shot => Shot,
        _ => [],
    };

    /// <summary>Takes a later row of the same skill: its settings win, its motions follow the ones there are.</summary>
    internal void Merge(SkillAniSet later)
    {
        (AniGroup, LastLine) = (later.AniGroup, later.LastLine);
        (SkillObject, SkillObjectKind) = (later.SkillObject, later.SkillObjectKind);
        (DamageEffect, DefenseEffect, Priority) = (later.DamageEffect, later.DefenseEffect, later.Priority);
        (HideWeapon, AttackSkill, Blood, Waist) = (later.HideWeapon, later.AttackSkill, later.Blood, later.Waist);
        (ArrowTail, ArrowForce) = (later.ArrowTail, later.ArrowForce);
        (TrailTexture, TrailLifeMs, TrailAdditive) = (later.TrailTexture, later.TrailLifeMs, later.TrailAdditive);
        (TrailA, TrailR, TrailG, TrailB) = (later.TrailA, later.TrailR, later.TrailG, later.TrailB);
        (Ready, Wait, Shot) = (Joined(Ready, later.Ready), Joined(Wait, later.Wait), Joined(Shot, later.Shot));
        (ActReady, ActWait, ActShot) = (Joined(ActReady, later.ActReady), Joined(ActWait, later.ActWait), Joined(ActShot, later.ActShot));

        static uint[] Joined(uint[] first, uint[] second) =>
            second.Length == 0 ? first : [.. first.Concat(second).Take(SkillEffects.MaxMotionsPerColumn)];
    }
}
