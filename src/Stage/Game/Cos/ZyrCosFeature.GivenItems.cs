namespace ZyrMobile.Stage.Game;

// What the player gives his pets, and what he puts on that drives them away.
public sealed partial class ZyrCosFeature
{
    const ushort NotHungry = 0x18B3;
    const int CapeSlot = 8;

    /// <summary>Uses an item of the bag on the selected pet; false when it isn't for pets.</summary>
    public bool UseItemOnSelected(byte slot, TypeId type)
    {
        if (!CosProtocol.ItemNeedsCos(type))
            return false;
        if (Selected is not { } pet)
            World.SystemLine(World.Text("UIIT_MSG_COSPETERR_CANT_USEITEM", "There is no pet to use the item on."), SystemLineKind.Game);
        else if (pet.Kind is CosKind.PickPet or CosKind.Mercenary)
            World.SystemLine(World.Text("UIIT_MSG_COSPETERR_CANT_USE_WRONGOBJECT", "The item cannot be used on this pet."), SystemLineKind.Game);
        else if (CosProtocol.IsFood(type) && pet.Kind == CosKind.AttackPet && pet.Full)
            World.ServerMessage(ServerMessages.Item, NotHungry);
        else
            World.Send(CosProtocol.UseItemOn(slot, type, pet.UniqueId));
        return true;
    }

    /// <summary>The player puts something on from his bag.</summary>
    /// <param name="gender">The player's.</param>
    public void OnEquipmentDrop(ZyrItem item, int gender)
    {
        if (item.Ref is not { } row || World.Inventory is not { } bag || !CosProtocol.CapeUnsummonsPet(row.Type, row.Item?.Gender ?? -1, gender,
            Roster.First(CosKind.AttackPet) != null, Roster.First(CosKind.Mercenary) != null, bag.Get(CapeSlot) == null))
            return;
        var text = World.Text("UIIT_MSG_COSPETERR_UNSUMMON_FREEBATTLE", "When wearing PvP Suit, growth pets are automatically unsummoned.");
        World.SystemLine(text, SystemLineKind.Game);
        World.Warn(text);
    }
}
