namespace ZyrMobile.Data;

/// <summary>How worn out a piece of equipment is.</summary>
public enum EquipState : byte
{
    None, Worn, Broken,
}

/// <summary>Which equipment is about to break, and the warning pictures of its slots.</summary>
public static class EquipStateRules
{
    /// <summary>From here down, the player is warned that something will break.</summary>
    public const int WornDurability = 6;

    public const int Slots = 8;

    static readonly string[] Pictures =
    [
        "com_re_avatar01", "com_re_avatar04", "com_re_avatar03", "com_re_avatar02",
        "com_re_avatar05", "com_re_avatar06", "com_re_sword", "com_re_shield",
    ];

    /// <summary>Fills the states of slots 0 to 7.</summary>
    /// <returns>Whether any of them needs repair.</returns>
    public static bool Compute(Func<int, ZyrItem?> wornSlot, EquipState[] states)
    {
        if (states.Length < Slots)
            throw new ArgumentException($"needs {Slots} states", nameof(states));
        var any = false;
        for (var slot = 0; slot < Slots; slot++)
            any |= (states[slot] = StateOf(wornSlot(slot))) != EquipState.None;
        return any;
    }

    public static string? Picture(int slot, EquipState state) => slot is < 0 or >= Slots || state == EquipState.None
        ? null
        : $@"interface\ifcommon\{Pictures[slot]}_{(state == EquipState.Worn ? 'y' : 'r')}.ddj";

    // Accessories never wear out.
    public static EquipState StateOf(ZyrItem? item) => item is not { IsEmpty: false, Ref.Type: { IsEquipment: true, IsAccessory: false } }
        ? EquipState.None
        : item.Durability switch
        {
            0 => EquipState.Broken,
            <= WornDurability => EquipState.Worn,
            _ => EquipState.None,
        };
}
