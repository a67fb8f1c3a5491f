namespace ZyrMobile.Data;

/// <summary>What goes together in a character's two hands.</summary>
public static class WeaponSetRules
{
    /// <summary>Where both are worn.</summary>
    public const byte WeaponSlot = 6, SecondSlot = 7;

    const int Bow = 6, Crossbow = 12, Arrows = 1, Bolts = 2;

    public static bool IsWeapon(TypeId type) => type is { IsEquipment: true, T3: 6 };
    public static bool IsShield(TypeId type) => type is { IsEquipment: true, T3: 4, T4: 1 or 2 };
    public static bool IsAmmo(TypeId type) => type is { IsEtc: true, T3: 4, T4: Arrows or Bolts };
    public static bool IsSecond(TypeId type) => IsShield(type) || IsAmmo(type);

    public static bool TwoHanded(RefObject? weapon) => weapon is { Item.TwoHanded: true } && IsWeapon(weapon.Type);

    /// <summary>A weapon takes one unless it needs both hands.</summary>
    public static bool TakesShield(RefObject? weapon) => weapon is { Item: not { TwoHanded: true } } && IsWeapon(weapon.Type);

    /// <summary>The kind of ammunition that a weapon shoots; 0 for none.</summary>
    public static int AmmoFor(TypeId weapon) => !IsWeapon(weapon) ? 0 : weapon.T4 switch { Bow => Arrows, Crossbow => Bolts, _ => 0 };

    public static bool Fits(RefObject? weapon, RefObject? second)
    {
        if (second == null)
            return weapon == null || IsWeapon(weapon.Type);
        if (IsShield(second.Type))
            return weapon == null || TakesShield(weapon);
        return IsAmmo(second.Type) && weapon != null && AmmoFor(weapon.Type) == second.Type.T4;
    }
}
