namespace ZyrMobile.Effects;

/// <summary>Where skills put their effects: the bone columns of their rows.</summary>
public static class EffectBones
{
    /// <summary>The point is raised by the character's height.</summary>
    public const int AtHeight = 1;
    /// <summary>The effect turns with the character.</summary>
    public const int TurnsWithBase = 2;
    /// <summary>The effect hangs on the bone itself.</summary>
    public const int OnBone = 4;

    const float UnitsPerSize = 20;

    public static void ParseRow(
        string? start, string? target, out string? startBone, out int startFlags, out string? targetBone, out int targetFlags)
    {
        (startBone, startFlags) = Parse(start);
        (targetBone, targetFlags) = Parse(target);
        if (target?.StartsWith('*') != true)
            return;
        (startBone, targetBone, targetFlags) = (null, null, AtHeight);
        startFlags |= TurnsWithBase;
    }

    /// <summary>How far <see cref="AtHeight"/> raises a point.</summary>
    public static float HeightOf(float size, float scale) =>
        float.IsFinite(size) && float.IsFinite(scale) ? Math.Clamp(size, 0, 1000) * 0.5f * Math.Clamp(scale, 0, 100) * UnitsPerSize : 0;

    static (string? Bone, int Flags) Parse(string? column) => column switch
    {
        null or "" or "none" or "0" => (null, 0),
        "*" => (null, AtHeight | TurnsWithBase),
        ['@', _, ..] => (column[1..], 0),
        ['#', _, ..] => (column[1..], TurnsWithBase | OnBone),
        _ => (column, TurnsWithBase),
    };
}
