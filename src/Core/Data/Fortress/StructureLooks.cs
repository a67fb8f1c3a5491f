namespace ZyrMobile.Data;

/// <summary>An effect that shows how damaged a structure is.</summary>
/// <param name="X">From the structure, as <paramref name="Y"/> and <paramref name="Z"/>.</param>
public sealed record StructureLooksEffect(string Path, float X, float Y, float Z, bool Loop, StructureLooksEmit Emit);

/// <summary>When an effect of a stage shows.</summary>
public enum StructureLooksEmit
{
    Always,
    /// <summary>Only when the damage grew to this stage.</summary>
    Damaged,
    /// <summary>Only when it was repaired to this stage.</summary>
    Repaired,
}

/// <summary>How a structure looks whole, damaged and in ruins.</summary>
public sealed class StructureLooks
{
    public const int ModelStages = 3, EffectStages = 6;

    /// <summary>Null for the structure's own model.</summary>
    public string?[] Models { get; } = new string?[ModelStages];

    /// <summary>Heard when the damage reaches the stage, while the camera shakes for those above 0.</summary>
    public string?[] Sounds { get; } = new string?[ModelStages];
    public int[] Shakes { get; } = new int[ModelStages];
    public List<StructureLooksEffect>[] Effects { get; } = [[], [], [], [], [], []];
}

/// <summary>What changes about a structure's look.</summary>
public sealed class StructureLooksStep
{
    public bool ModelChanged { get; set; }

    /// <summary>Null for the structure's own model.</summary>
    public string? ModelPath { get; set; }
    public string? Sound { get; set; }
    public bool Shake { get; set; }

    /// <summary>Those in <see cref="Play"/> take the place of all that showed.</summary>
    public bool EffectsCleared { get; set; }
    public List<StructureLooksEffect> Play { get; } = [];
}

/// <summary>How a structure looked last, by which its next look is chosen.</summary>
public sealed class StructureLooksState
{
    public const int ShakeAmplitude = 50, ShakeLengthMs = 500, ShakeStepMs = 20;

    /// <summary>From this part of its strength down, a structure looks damaged.</summary>
    public const float DamagedAt = 0.6f;

    const int None = -1, Damaged = 1, Ruins = 2, LastEffects = StructureLooks.EffectStages - 1;
    const ushort InRuins = 1;

    static readonly StructureLooksStep nothing = new();

    public int Model { get; private set; } = None;
    public int Effect { get; private set; } = None;

    public static int ModelStageOf(uint hp, uint max, ushort state) =>
        IsRuined(max, state) ? Ruins : hp < max && Part(hp, max) <= DamagedAt ? Damaged : 0;

    /// <summary>−1 for a whole one.</summary>
    public static int EffectStageOf(uint hp, uint max, ushort state) =>
        IsRuined(max, state) ? LastEffects : hp >= max ? None : (int)(LastEffects - LastEffects * Part(hp, max));

    /// <summary>The changes since the last look. The first one is quiet.</summary>
    public StructureLooksStep Step(StructureLooks looks, uint hp, uint max, ushort state)
    {
        var (model, effect) = (ModelStageOf(hp, max, state), EffectStageOf(hp, max, state));
        if (model == Model && effect == Effect)
            return nothing;
        var step = new StructureLooksStep { EffectsCleared = true };
        if (model != Model)
        {
            (step.ModelChanged, step.ModelPath) = (true, looks.Models[model]);
            if (Model >= 0 && Model < model)
                (step.Sound, step.Shake) = (looks.Sounds[model], looks.Shakes[model] > 0);
            Model = model;
        }
        if (effect >= 0)
        {
            // Nobody saw how something got its first effects.
            StructureLooksEmit? how = Effect < 0 ? null : effect < Effect ? StructureLooksEmit.Repaired : StructureLooksEmit.Damaged;
            foreach (var each in looks.Effects[effect])
                if (each.Emit == StructureLooksEmit.Always || each.Emit == how)
                    step.Play.Add(each);
        }
        Effect = effect;
        return step;
    }

    static bool IsRuined(uint max, ushort state) => max == 0 || (state & InRuins) != 0;
    static float Part(uint hp, uint max) => (float)((double)hp / max);
}
