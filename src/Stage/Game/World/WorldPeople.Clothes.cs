using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What they wear. Mine follows the answers about items, that of others what the server tells of them.
public sealed partial class WorldPeople
{
    /// <summary>Slots below this one are worn.</summary>
    const int WornSlots = InventoryProtocol.FirstBagSlot;

    /// <summary>Dresses me as the server has described me anew.</summary>
    public void DressMeAnew()
    {
        if (my.Figure is not { Gone: false } figure)
            return;
        ZyrModelChange.Forget(data, figure);
        var me = my.Character;
        if (me.RefObjId != 0 && data.GetObject(me.RefObjId) != null)
            figure.RefObjId = me.RefObjId;
        figure.BodyScale = me.Scale;
        ZyrOptimizeCloth.Undress(figure);
        ZyrOptimizeCloth.Pick(figure);
        DressMe();
    }

    /// <summary>Dresses me in what I wear now.</summary>
    public void DressMe()
    {
        if (my.Figure is not { Gone: false } figure)
            return;
        figure.Equipment.Clear();
        figure.Equipment.AddRange(models.Inventory.EquippedItemIds);
        figure.Avatars.Clear();
        figure.Avatars.AddRange(models.Inventory.WornAvatarIds);
        FillPluses(figure);
        Redress(figure);
    }

    /// <summary>Builds somebody's model anew from what he wears.</summary>
    public void Redress(ZyrEntity? entity)
    {
        if (!entity.Lives())
            return;
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.Redress);
        try
        {
            entity.ReplaceModel(ZyrActors.BuildCharacter(data, entity, skillLooks: true));
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] redress: {failure.Message}");
        }
    }

    void FillPluses(ZyrEntity mine)
    {
        mine.EquipmentPlus.Clear();
        for (byte slot = 0; slot < WornSlots; slot++)
            if (models.Inventory.Slots.GetValueOrDefault(slot) is { DisplayPlus: not 0 } item)
                mine.EquipmentPlus[item.RefItemId] = item.DisplayPlus;
    }

    /// <summary>A body that no skill lends him he chose by a scroll: he dresses in it as he likes, and may choose again.</summary>
    void KeepChosenBody(ZyrEntity entity)
    {
        if (ModelChange.IsPlayerModel(data.GetObject(entity.RefObjId)) && services.Buffs?.LendsBody(entity.UniqueId) != true)
            ZyrModelChange.Keep(data, entity);
    }

    void OnEquipChange(EquipChange change)
    {
        if (change.UniqueId == my.UniqueId || Find(change.UniqueId) is not { } entity)
            return;
        if (data.GetObject(change.RefItemId)?.Type is { IsEquipment: true, T3: 13 or 14 })
        {
            entity.Avatars.Remove(change.RefItemId);
            if (change.Equipped)
                entity.Avatars.Add(change.RefItemId);
        }
        else
        {
            if (change.Equipped)
                InventoryProtocol.PutOnWorn(entity.Equipment, change.RefItemId, data.GetObject);
            else
                InventoryProtocol.TakeOffWorn(entity.Equipment, change.Slot, data.GetObject);
            WornPlus.Changed(entity.EquipmentPlus, entity.Equipment, change.RefItemId, change.Equipped, change.Plus, data.GetObject);
        }
        KeepChosenBody(entity);
        // A model that is still being read takes up what is worn by then.
        if (IsModelAwaited(entity))
            return;
        Redress(entity);
        if (data.GetObject(change.RefItemId) is { } item && !ZyrSystemDeco.PlayItem(data, entity, item, change.Equipped ? ItemMoment.PutOn : ItemMoment.TakenOff))
            ZyrSetModels.PlayChange(data, entity, change.Equipped);
    }
}
