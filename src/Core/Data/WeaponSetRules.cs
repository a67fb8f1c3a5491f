namespace ZyrMobile.Data;

/// <summary>What goes together in a character's two hands.</summary>
public static class WeaponSetRules
{
    const int Weapon = 6;

    /// <summary>A weapon takes one unless it needs both hands.</summary>
    public static bool TakesShield(RefObject? weapon) => weapon is { Type: { IsEquipment: true, T3: Weapon }, Item: not { TwoHanded: true } };
}
