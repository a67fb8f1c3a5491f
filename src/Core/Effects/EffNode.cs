using ZyrMobile.IO;

namespace ZyrMobile.Effects;

/// <summary>One sort of element in an effect file. Commands that the file leaves out are null.</summary>
public sealed class EffNode
{
    public string? Name { get; set; }
    /// <summary>Index of the node whose elements bear this one's; −1 for the root.</summary>
    public int Parent { get; set; } = -1;
    public uint LifeMs { get; set; }
    /// <summary>Share of its life that an element may lack.</summary>
    public float LifeSpread { get; set; }
    public bool MovesWithParent { get; set; }
    public bool EndsWithParent { get; set; }
    public EffBirths Births { get; set; }

    public EffectRender? Render { get; set; }
    public EffPlace? Place { get; set; }
    public EffStart? Start { get; set; }
    public EffDrift? Drift { get; set; }
    public EffCourse<Vec3>? Size { get; set; }
    public EffCourse<uint>? Color { get; set; }
    public EffTurn? Turn { get; set; }
}

/// <param name="FirstMs">Time since the parent's birth.</param>
/// <param name="EveryMs">0 when there is only one.</param>
/// <param name="Times">0 for as long as the parent lives.</param>
/// <param name="Count">Elements at each birth.</param>
public readonly record struct EffBirths(uint FirstMs, uint EveryMs, uint Times, uint Count);

public enum EffForm : uint
{
    Box = 0,
    Ball = 1,
    /// <summary>A disc that lies flat.</summary>
    Disc = 2,
}

/// <summary>Where elements are born around their parent.</summary>
/// <param name="Hollow">Part of the inside that stays empty, 0 to 1.</param>
public sealed record EffPlace(EffForm Form, Vec3 Middle, Vec3 HalfSize, float Hollow = 0);

/// <summary>Speed at birth, in units a second.</summary>
/// <param name="Direction">All 0: away from the middle of the birthplace.</param>
/// <param name="Stray">Degrees by which the direction may differ.</param>
/// <param name="FromParent">Share of the parent's speed that is added.</param>
public sealed record EffStart(Vec3 Direction, float Stray, float Least, float Greatest, float FromParent = 0);

/// <summary>What changes an element's way.</summary>
/// <param name="Pull">Units per second squared.</param>
/// <param name="Loss">Share of its speed that is lost in a second.</param>
/// <param name="Circling">Turns a second around the upright line through the parent's place.</param>
/// <param name="Sway">Speed to and fro.</param>
/// <param name="SwayRate">Times a second.</param>
public sealed record EffDrift(Vec3 Pull, float Loss = 0, float Circling = 0, Vec3 Sway = default, float SwayRate = 0);

/// <summary>A value that changes with an element's life.</summary>
/// <param name="Spread">Part by which elements may differ.</param>
public sealed record EffCourse<T>(float Spread, EffKey<T>[] Keys);

/// <param name="At">Moment of the life, 0 to 1.</param>
public readonly record struct EffKey<T>(float At, T Value);

/// <summary>Turns in degrees around x, y and z, at birth and in each second, and by how much they may differ.</summary>
public sealed record EffTurn(Vec3 Start, Vec3 StartSpread, Vec3 Rate, Vec3 RateSpread);
