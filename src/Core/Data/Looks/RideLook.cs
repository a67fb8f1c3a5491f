namespace ZyrMobile.Data;

/// <summary>Riders put weapon and shield away.</summary>
public static class RideLook
{
    public const int WeaponSlot = 6, ShieldSlot = 7;

    public static bool HiddenWhileRiding(TypeId kind) => ItemSetTable.EquipSlot(kind) is WeaponSlot or ShieldSlot;

    /// <param name="typeOf">Null for an unknown item, which stays.</param>
    /// <param name="hidden">Gets what was put away.</param>
    public static List<uint> Visible(IEnumerable<uint>? equipment, Func<uint, TypeId?> typeOf, bool riding, List<uint>? hidden = null)
    {
        var visible = new List<uint>();
        foreach (var id in equipment ?? [])
            if (riding && typeOf(id) is { } type && HiddenWhileRiding(type))
                hidden?.Add(id);
            else
                visible.Add(id);
        return visible;
    }
}
