namespace ZyrMobile.Data;

/// <summary>Names of the groups in which models keep their motions.</summary>
public static partial class SkillAnimations
{
    public const string DefaultGroup = "default", CartGroup = "cart";

    /// <summary>The motions that a weapon asks for.</summary>
    /// <param name="weapon">The fourth level of its type.</param>
    public static string? WeaponGroup(int weapon, bool european) => weapon switch
    {
        2 or 3 => "sword",
        4 or 5 => "spear",
        6 or 12 => "bow",
        7 => "onehand_sword",
        8 => "twohand_sword",
        9 => "dual_axe",
        10 or 15 => "onehand_staff",
        11 => "twohand_staff",
        13 => "dagger",
        14 => "harf",
        16 => european ? "onehand_sword" : "sword",
        _ => null,
    };
}
