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

    /// <summary>Rises with each change, also in their bags.</summary>
    public int Changes { get; private set; }

    public CosInfo? Get(uint uid) => all.Find(pet => pet.UniqueId == uid);
    public CosInfo? First(CosKind kind) => all.Find(pet => pet.Kind == kind);

    /// <summary>Takes up a pet and selects it. Of a known one only the looks are new.</summary>
    /// <returns>False when there are too many.</returns>
    public bool Add(CosInfo pet)
    {
        var known = Get(pet.UniqueId);
        if (pet.UniqueId == 0 || known == null && all.Count == Most)
            return false;
        if (known != null)
            known.Ref = pet.Ref;
        else
            all.Add(pet);
        Selected = known ?? pet;
        Changes++;
        return true;
    }

    public bool Select(uint uid)
    {
        if (Get(uid) is not { } pet)
            return false;
        if (pet != Selected)
            Changes++;
        Selected = pet;
        return true;
    }

    /// <summary>Selects the next one, after the last the first.</summary>
    public void SelectNext()
    {
        if (Selected is { } selected)
            Select(all[(all.IndexOf(selected) + 1) % all.Count].UniqueId);
    }

    public void Clear()
    {
        all.Clear();
        Selected = null;
        Changes++;
    }

    public void Apply(CosUpdate update)
    {
        if (Get(update.UniqueId) is not { } pet)
            return;
        if (update.Change == CosChange.Gone)
        {
            all.Remove(pet);
            if (Selected == pet)
                Selected = all.LastOrDefault();
        }
        else if (update.Change == CosChange.Inventory)
        {
            pet.InventorySize = update.InventorySize;
            foreach (var place in pet.Items.Keys.Where(place => place >= pet.InventorySize).ToList())
                pet.Items.Remove(place);
            foreach (var (place, item) in update.Items)
                pet.Items[place] = item;
        }
        Changes++;
    }

    /// <summary>Does in a pet's bag what the server has answered.</summary>
    /// <param name="bought">What the open shop sells in a place of a tab.</param>
    public void Apply(ItemAction answer, Func<byte, byte, ShopGood?> bought)
    {
        if (!answer.Success || Get(answer.CosUid) is not { } pet)
            return;
        switch (answer.Op)
        {
            case InventoryProtocol.OpMoveInCos when answer.To < pet.InventorySize:
                ItemSlots.Move(pet.Items, answer.From, answer.To, answer.Count);
                break;
            case SpecialtyTrade.OpBuy when bought(answer.Tab, answer.From) is { } good:
                foreach (var (place, piece, stack) in InventoryProtocol.BoughtPlacement(good.PieceKinds, answer.Slots, answer.Count, intoPet: true))
                    if (place < pet.InventorySize && good.PieceItem(piece) is { } item)
                    {
                        (item.Stack, item.Durability) = (stack, ShopGood.BoughtDurability(item));
                        pet.Items[place] = item;
                    }
                break;
            case SpecialtyTrade.OpSell when pet.Items.GetValueOrDefault(answer.From) is { } sold:
                if (sold.Ref is { Type.IsEtc: true } && answer.Count < sold.Stack)
                    sold.Stack -= answer.Count;
                else
                    pet.Items.Remove(answer.From);
                break;
            default:
                return;
        }
        Changes++;
    }
}
