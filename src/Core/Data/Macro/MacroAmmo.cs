/*
 * Tells whether the held weapon needs ammunition and where some is: State checks the second hand
 * first, then the bag, and Missing asks State about the hand alone.
 */
namespace ZyrMobile.Data;

public enum MacroAmmoState : byte { NotNeeded, Equipped, InBag, None }

/// <summary>Arrows and bolts.</summary>
public static class MacroAmmo
{
    /// <summary>Seconds between two moves out of the bag.</summary>
    public const float MoveEvery = 5;

    const int Bolts = 2;

    /// <param name="second">What the second hand holds.</param>
    /// <param name="bagSlot">Where some lies in the bag.</param>
    public static MacroAmmoState State(TypeId? weapon, TypeId? second, int secondCount, IReadOnlyList<MacroBagItem>? bag, out byte bagSlot)
    {
        bagSlot = 0;
        // No weapon, or an ammunition kind of 0, means that none is needed.
        if (weapon is not { } held || WeaponSetRules.AmmoFor(held) is not (not 0 and var need))
            return MacroAmmoState.NotNeeded;
        if (secondCount > 0 && Fits(second, need))
            return MacroAmmoState.Equipped;
        // A null bag makes the comparison false, so the loop is skipped.
        for (var i = 0; i < bag?.Count; i++)
            if (bag[i] is { Count: > 0, Ref: { } item } && Fits(item.Type, need))
            {
                bagSlot = bag[i].Slot;
                return MacroAmmoState.InBag;
            }
        return MacroAmmoState.None;
    }

    /// <summary>
    /// Without a bag the answer is never InBag, so ammunition lying there still counts as missing.
    /// </summary>
    public static bool Missing(TypeId? weapon, TypeId? second, int secondCount) =>
        State(weapon, second, secondCount, null, out _) is MacroAmmoState.InBag or MacroAmmoState.None;

    public static bool Fits(TypeId? t, int need) => t is { } type && WeaponSetRules.IsAmmo(type) && type.T4 == need;

    /// <summary>
    /// No weapon also gives the arrows text.
    /// </summary>
    public static string NoneLeftLine(TypeId? weapon) => weapon is { } held && WeaponSetRules.AmmoFor(held) == Bolts ? "No bolts left" : "No arrows left";
}
