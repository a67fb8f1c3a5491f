/*
 * Carries the values for one kind of character as settable properties and checks none of them;
 * Code and Type start as empty strings, the nullable texts as null and the numbers at 0.
 */
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>How a kind of character shows hits, deaths and riders.</summary>
public sealed class CharacterEffectInfo
{
    public string Code { get; set; } = "";
    public string Type { get; set; } = "";
    public float Size { get; set; }
    public string? DieModel { get; set; }
    public string? DieEffect { get; set; }
    public bool DeadFlash { get; set; }
    public Vec3 DamagePos { get; set; }
    public string? BloodEffect { get; set; }
    public int RangedOffset { get; set; }
    public int EnvironmentFlags { get; set; }
    public string? Music { get; set; }
    public byte RideType { get; set; }
    public string? Ride { get; set; }
}
