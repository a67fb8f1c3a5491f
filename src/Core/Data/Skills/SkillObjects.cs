using System.Numerics;

namespace ZyrMobile.Data;

/// <summary>What a skill leaves on the ground: a model, an effect, a sound or a picture, told by the file's ending.</summary>
public static class SkillObjects
{
    public const byte None = 0, Bsr = 1, Efp = 2, Wav = 3, Ddj = 4, Unknown = 255;

    /// <summary>How far above the ground an effect stands.</summary>
    public const float EffectLift = 10;

    /// <summary>How often a hidden object is looked for by a trace.</summary>
    public const float TraceCheckSeconds = 1;

    /// <summary>The kind, in a hide mask, of objects that traces find.</summary>
    public const uint TracedKindBit = 4;

    public static string? Parse(ReadOnlySpan<char> cell, out byte kind)
    {
        cell = cell.Trim();
        kind = cell is "none" ? None : Unknown;
        if (cell is "none" || cell.Length < 3)
            return null;
        kind = cell[^3..] switch
        {
            "bsr" => Bsr,
            "efp" => Efp,
            "wav" => Wav,
            "ddj" => Ddj,
            _ => Unknown,
        };
        return cell.ToString();
    }

    /// <summary>Whoever traces it sees it from then on.</summary>
    public static bool WatchesTraces(in SkillStealth skill) => skill.HasHide && (skill.HideMask & TracedKindBit) != 0;

    /// <summary>Whether the player sees an object.</summary>
    /// <param name="seen">He has found it before.</param>
    /// <param name="mineHas">He detects something.</param>
    /// <param name="myLevels">How well, by kind.</param>
    public static bool Drawn(bool seen, in SkillStealth skill, bool mineHas, uint[]? myLevels)
    {
        if (seen || !skill.HasHide)
            return true;
        if (!mineHas || myLevels == null)
            return false;
        // Of several kinds the highest decides.
        if (skill.HideMask == 0 || skill.HideLevel == 0)
            return true;
        var kind = BitOperations.Log2(skill.HideMask);
        return kind < myLevels.Length && myLevels[kind] >= skill.HideLevel;
    }
}
