using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>The pets and vehicles that the player has out, in the order in which they came. One of them is selected.</summary>
public sealed class CosRoster
{
    public const int Most = 8;

    readonly List<CosInfo> all = new(Most);

    public IReadOnlyList<CosInfo> All => all;
    public int Count => all.Count;
    public CosInfo? Selected { get; private set; }
    public uint SelectedUid => Selected?.UniqueId ?? 0;

    /// <summary>Rises with each change, also in their bags.</summary>
    public int Changes { get; private set; }

    public CosInfo? Get(uint uid) => all.Find(pet => pet.UniqueId == uid);
    public CosInfo? First(CosKind kind) => all.Find(pet => pet.Kind == kind);

    /// <summary>Takes up a pet and selects it; one with the same id gives way to it.</summary>
    /// <returns>False when there are too many.</returns>
    public bool Add(CosInfo? pet)
    {
        if (pet is not { UniqueId: not 0 })
            return false;
        var at = all.FindIndex(known => known.UniqueId == pet.UniqueId);
        if (at >= 0)
            all[at] = pet;
        else if (all.Count < Most)
            all.Add(pet);
        else
            return false;
        Selected = pet;
        Changes++;
        return true;
    }

    /// <summary>Whoever writes into a pet's record calls it.</summary>
    public void NotifyChanged() => Changes++;

    public bool Select(uint uid)
    {
        if (Get(uid) is not { } pet)
            return false;
        if (pet != Selected)
            Changes++;
        Selected = pet;
        return true;
    }

    /// <summary>Selects the next one, after the last the first; false when there is no other.</summary>
    public bool SelectNext() => all.Count > 1 && Selected is { } selected && Select(all[(all.IndexOf(selected) + 1) % all.Count].UniqueId);

    /// <summary>If it was selected, the last of the others is now.</summary>
    public bool Remove(uint uid)
    {
        if (Get(uid) is not { } pet)
            return false;
        all.Remove(pet);
        if (Selected == pet)
            Selected = all.LastOrDefault();
        Changes++;
        return true;
    }

    public void Clear()
    {
        all.Clear();
        Selected = null;
        Changes++;
    }

    /// <returns>Whether it changed anything.</returns>
    public bool Apply(CosUpdate? update, GameData? data)
    {
        if (update is not { Understood: true } || Get(update.UniqueId) is not { } pet)
            return false;
        switch (update.Type)
        {
            case CosChange.Gone:
                return Remove(pet.UniqueId);
            case CosChange.Inventory:
                pet.InventorySize = update.InventorySize;
                RemoveFrom(pet.Items, pet.InventorySize);
                foreach (var (place, item) in update.Items)
                    pet.Items[place] = item;
                break;
            case CosChange.Exp:
                AddExp(pet, update.ExpChange, data?.Levels);
                break;
            case CosChange.Hgp:
                CosProtocol.ApplyHgp(pet, update.Hgp, data);
                break;
            case CosChange.Name:
                pet.Name = update.Name;
                break;
            case CosChange.Reference:
                Become(pet, update.RefObjId, data);
                break;
            default:
                return false;
        }
        Changes++;
        return true;
    }

    /// <summary>Does in a pet's bag, and in the player's, what the server has answered.</summary>
    /// <param name="bought">What the open shop sells in a place of a tab.</param>
    public bool Apply(ItemAction action, Inventory? bag, Func<byte, byte, ShopGood?> bought)
    {
        if (!action.Success || Get(action.CosUid) is not { } pet || !Do(action, pet, bag, bought))
            return false;
        Changes++;
        return true;
    }

    /// <summary>Takes away what lies past the end of a bag.</summary>
    public static void RemoveFrom(Dictionary<byte, ZyrItem> items, byte size)
    {
        for (int place = size; place <= byte.MaxValue && items.Count > 0; place++)
            items.Remove((byte)place);
    }

    /// <summary>A loss never costs a level; a gain may bring several.</summary>
    public static void AddExp(CosInfo pet, long change, LevelTable? levels)
    {
        if (change == 0)
            return;
        pet.Exp = (long)Int128.Clamp((Int128)pet.Exp + change, 0, long.MaxValue);
        if (change < 0 || levels == null)
            return;
        while (pet.Level < byte.MaxValue && levels.ExpToNext(pet.Level) is > 0 and var needed && needed <= pet.Exp)
        {
            pet.Exp -= needed;
            pet.Level++;
        }
        pet.ExpToNext = levels.ExpToNext(pet.Level);
    }

    /// <summary>Joins it to a stack of its kind or swaps the two; false when nothing lies there.</summary>
    public static bool Transfer(Dictionary<byte, ZyrItem> from, byte fromSlot, Dictionary<byte, ZyrItem> to, byte toSlot)
    {
        if (!from.ContainsKey(fromSlot))
            return false;
        ItemSlots.Transfer(from, fromSlot, to, toSlot);
        return true;
    }

    // A pet that grows up.
    static void Become(CosInfo pet, uint refObjId, GameData? data)
    {
        pet.RefObjId = refObjId;
        if (data?.Characters?.Get(refObjId) is { } row)
        {
            (pet.Ref, pet.Hp, pet.Mp) = (row, row.MaxHp, row.MaxMp);
            if (pet.Kind == CosKind.AttackPet)
                pet.Hgp = CosInfo.FullHgp;
        }
        CosProtocol.Compute(pet, data);
    }

    static bool Do(ItemAction action, CosInfo pet, Inventory? bag, Func<byte, byte, ShopGood?> bought)
    {
        switch (action.Op)
        {
            case InventoryProtocol.OpMoveInCos when action.To < pet.InventorySize && pet.Items.ContainsKey(action.From):
                ItemSlots.Move(pet.Items, action.From, action.To, action.Count);
                return true;
            case InventoryProtocol.OpPetPickUp when action.Item is { IsEmpty: false } found && action.To < pet.InventorySize:
                pet.Items[action.To] = found;
                return true;
            case InventoryProtocol.OpPetDrop:
                return pet.Items.Remove(action.From);
            case SpecialtyTrade.OpBuy when bought(action.Tab, action.From) is { Item: not null } good:
                foreach (var (place, piece, stack) in InventoryProtocol.BoughtPlacement(good.PieceKinds, action.Slots, action.Count, intoPet: true))
                    if (place < pet.InventorySize && good.PieceItem(piece) is { } item)
                    {
                        (item.Stack, item.Durability) = (stack, ShopGood.BoughtDurability(item));
                        pet.Items[place] = item;
                    }
                return true;
            case SpecialtyTrade.OpSell when pet.Items.GetValueOrDefault(action.From) is { } sold:
                if (sold.Ref is { Type.IsEtc: true } && action.Count < sold.Stack)
                    sold.Stack -= action.Count;
                else
                    pet.Items.Remove(action.From);
                return true;
            case InventoryProtocol.OpPetGives when bag?.IsBagSlot(action.To) == true:
                return Transfer(pet.Items, action.From, bag.Slots, action.To);
            case InventoryProtocol.OpPetTakes when bag != null && action.To < pet.InventorySize:
                return Transfer(bag.Slots, action.From, pet.Items, action.To);
            default:
                return false;
        }
    }
}
