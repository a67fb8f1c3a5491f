using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game.Audio;

// What things sound like: picked up, put somewhere, used up, worn out and mended.
public sealed partial class ZyrSoundFeature
{
    const int WornEnd = InventoryProtocol.FirstBagSlot, LastSlot = 111;

    /// <summary>As the server told last: the bag learns of it later.</summary>
    readonly Dictionary<byte, uint> durabilities = [];

    void OnItemMoved(ItemAction answer)
    {
        const byte moved = 0, bought = 8;

        durabilities.Clear();
        // What is bought may fill several places.
        var to = answer.Op == bought && answer.Slots.Count > 0 ? answer.Slots[0] : answer.To;
        if (!answer.Success || answer.Op is not (moved or bought) || World.Inventory?.Get(to) is not { Ref: { } item } thing)
            return;
        if (answer.Op == moved && (answer.From > LastSlot || answer.To > LastSlot || answer.From < WornEnd && answer.To < WornEnd))
            return;
        // Suits never break.
        if (answer.Op == moved && answer.To < WornEnd && EquipStateRules.StateOf(thing) != EquipState.None && !JobSuitRules.IsSuit(item.Type))
            ZyrAudio.PlayUi(InterfaceSounds.NearlyBroken);
        PlayPut(item.Type);
    }

    /// <summary>An item comes to lie somewhere.</summary>
    internal static void PlayPut(TypeId type) =>
        ZyrAudio.Instance.PlayNamed(EffectSoundTable.Key(SoundWords.Item, InterfaceSounds.PutOn, SoundWords.None, SoundWords.ItemKind(type), SoundWords.None, SoundWords.None));

    /// <summary>Something is picked up, whatever it is.</summary>
    /// <param name="handle">As the motion of picking up names its sound.</param>
    internal static void PlayPickUp(string handle) =>
        ZyrAudio.Instance.PlayNamed(EffectSoundTable.Key(SoundWords.Item, handle, SoundWords.None, SoundWords.None, SoundWords.None, SoundWords.None));

    static void OnItemUsed(Packet packet)
    {
        if (InventoryProtocol.ReadUse(packet) is { Success: true } use && new TypeId(use.TypeId) is { IsEtc: true, T3: 1 or 2 })
            ZyrAudio.PlayUi(InterfaceSounds.Potion);
    }

    void OnDurability(Packet packet)
    {
        var (slot, now) = InventoryProtocol.ReadDurability(packet);
        if (slot > LastSlot)
            return;
        var before = durabilities.TryGetValue(slot, out var told) ? told : World.Inventory?.Get(slot)?.Durability ?? now;
        durabilities[slot] = now;
        ZyrAudio.PlayUi((now, slot < WornEnd) switch
        {
            _ when before < now => before == 0 ? InterfaceSounds.Restored : InterfaceSounds.Repaired,
            (EquipStateRules.WornDurability, true) => InterfaceSounds.NearlyBroken,
            (0, true) => InterfaceSounds.Broken,
            _ => null,
        });
    }
}
