namespace ZyrMobile.Data;

/// <summary>How the mark of a blow lies: each weapon cuts another way with each of its attacks.</summary>
public static class SkillSlash
{
    public const string PierceFile = @"hiteffect\hit_1_pierce_critical.efp";

    const int Sword = 2, Blade = 3, Spear = 4, Glaive = 5, OneHanded = 7, TwoHanded = 8, Axes = 9;

    public static readonly ushort[] Degrees =
        [0, 45, 305, 90, 325, 55, 155, 270, 0, 25, 270, 270, 330, 0, 45, 30, 74, 406, 270, 45, 225, 30, 330];

    /// <summary>The weapon that asks for a family of motions, as a fourth type level; 0 for any other.</summary>
    public static int WeaponT4(string? animationGroup) => animationGroup?.ToLowerInvariant() switch
    {
        "sword" => Sword,
        "spear" => Spear,
        "onehand_sword" => OneHanded,
        "twohand_sword" => TwoHanded,
        "dual_axe" => Axes,
        _ => 0,
    };

    /// <param name="shotMotion">The motion of the attack.</param>
    /// <param name="pierce">The blow goes in, and shows <see cref="PierceFile"/>.</param>
    /// <returns>Degrees; from 360 on, the mark lies along another axis.</returns>
    public static float AngleDeg(int weaponT4, uint shotMotion, int hitIndex, out bool pierce)
    {
        var attack = shotMotion switch { 2 => 0, 5 => 1, 16 => 2, 17 => 3, _ => -1 };
        int first = (weaponT4, attack) switch
        {
            (Sword or Blade, >= 0) => 14 + 2 * attack,
            (Spear or Glaive, >= 0) => 10 + attack,
            (OneHanded, 0 or 1) => 8 + attack,
            (TwoHanded, >= 0 and <= 2) => 4 + attack,
            (Axes, 0 or 1) => 2 * attack,
            _ => -1,
        };
        var index = first < 0 ? -1 : (long)first + Math.Max(hitIndex, 0);
        var angle = index >= 0 && index < Degrees.Length ? Degrees[index] : 0;
        pierce = weaponT4 is Spear or Glaive && angle == 0;
        return angle;
    }
}
