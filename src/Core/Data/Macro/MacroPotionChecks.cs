namespace ZyrMobile.Data;

/// <summary>How a pet is.</summary>
/// <param name="Hgp">How full it is.</param>
/// <param name="Abnormal">Its abnormal states.</param>
public readonly record struct MacroPotionPet(bool Present, uint UniqueId, uint Hp, uint MaxHp, int Hgp, uint Abnormal, bool InView);

/// <summary>How the player and his pets are.</summary>
public readonly record struct MacroPotionState(
    bool Alive, uint Hp, uint MaxHp, uint Mp, uint MaxMp, uint Abnormal, MacroPotionPet AttackPet, MacroPotionPet Transport);

/// <summary>A potion to drink now.</summary>
/// <param name="CosUid">The pet that gets it; 0 for the player.</param>
public readonly record struct MacroPotionUse(int Row, byte Slot, ushort TypeId, uint CosUid);

/// <summary>Which potions are there, and which are needed.</summary>
public static partial class MacroPotionChecks
{
    /// <summary>The place of an item in the list, or -1.</summary>
    public static int FirstSlotOf(IReadOnlyList<MacroBagItem>? bag, uint refObjId)
    {
        if (refObjId != 0)
            for (var i = 0; i < bag?.Count; i++)
                if (bag[i] is { Count: > 0, Ref: { } item } && item.Id == refObjId)
                    return i;
        return -1;
    }

    public static bool PetAlive(in MacroPotionPet pet) => pet is { Present: true, UniqueId: not 0, Hp: not 0 };

    public static bool Wants(MacroPotionRowInfo info, MacroPotionRow? row, in MacroPotionState state)
    {
        if (row is not { Enabled: true, RefObjId: not 0 })
            return false;
        var pet = PetOf(info.Kind, state);
        return info.Kind switch
        {
            MacroPotionKind.Hp or MacroPotionKind.VigorHp =>
                (state.Abnormal & MacroPotion.ZombieBit) == 0 && MacroPotion.Below(state.Hp, state.MaxHp, row.Percent),
            MacroPotionKind.Mp or MacroPotionKind.VigorMp => MacroPotion.Below(state.Mp, state.MaxMp, row.Percent),
            MacroPotionKind.Universal => (state.Abnormal & MacroPotion.UniversalMask) != 0,
            MacroPotionKind.Purification => (state.Abnormal & MacroPotion.PurificationMask) != 0,
            MacroPotionKind.AttackPetHp or MacroPotionKind.TransportHp => PetAlive(pet) && MacroPotion.Below(pet.Hp, pet.MaxHp, row.Percent),
            MacroPotionKind.AttackPetHgp => PetAlive(pet) && MacroPotion.HungerBelow(pet.Hgp, row.Percent),
            MacroPotionKind.AttackPetCure or MacroPotionKind.TransportCure => PetAlive(pet) && pet.InView && pet.Abnormal != 0,
            _ => false,
        };
    }

    /// <summary>Adds what is to be drunk now.</summary>
    /// <param name="cooling">Whether an item can't be used yet.</param>
    public static void Tick(
        MacroPotionSettings? settings, in MacroPotionState state, IReadOnlyList<MacroBagItem>? bag, Func<RefObject, bool>? cooling, List<MacroPotionUse>? uses,
        bool extension)
    {
        if (settings is not { Active: true } || uses == null || !state.Alive)
            return;
        for (var i = 0; i < MacroPotion.RowCount; i++)
        {
            var (info, row) = (MacroPotion.Rows[i], settings.Rows[i]);
            if (!extension && MacroPotion.IsExtensionRow(info.Id) || !Wants(info, row, state) || FirstSlotOf(bag, row.RefObjId) is not (>= 0 and var at))
                continue;
            var (slot, item, pet) = (bag![at].Slot, bag[at].Ref!, info.Pet ? PetOf(info.Kind, state).UniqueId : 0);
            if (cooling?.Invoke(item) != true && (pet != 0 || !info.Pet))
                uses.Add(new(i, slot, item.Type.Value, pet));
        }
    }

    static MacroPotionPet PetOf(MacroPotionKind kind, in MacroPotionState state) =>
        kind is MacroPotionKind.TransportHp or MacroPotionKind.TransportCure ? state.Transport : state.AttackPet;
}
