using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// The four places for potions and other items.
public sealed partial class CombatPanel
{
    readonly ItemSlot[] items = new ItemSlot[QuickItems.Count];

    public void ShowItem(int index, Texture? icon, int count, RefObject? item)
    {
        if (index < 0 || index >= items.Length)
            return;
        var slot = items[index];
        slot.Item = icon == null ? null : item;
        if (slot.Item == null)
            slot.CoolTime?.Hide();
        else if (!slot.BadgeLocked)
            slot.BadgeLocked = Handlers.Ask(On.BadgeLock, slot.Item, false, "to judge an item's degree");
        ShowIcon(slot.Icon, slot.Plus, icon);
        var isThere = icon != null && count > 0;
        PcSlot.ShowCount(slot.Digits, isThere ? count : -1, scale);
        PcSlot.ShowBadge(slot.Badge, isThere && !slot.BadgeLocked ? ItemSlotRules.DegreeBadge(item) : 0);
    }

    /// <summary>Has the marks of locked items decided anew.</summary>
    public void ResetBadgeLocks()
    {
        foreach (var slot in items)
            slot.BadgeLocked = false;
    }

    /// <summary>The item's place at a point of the screen, or −1.</summary>
    public int ItemSlotAt(Vector2 screen) => Array.FindIndex(items, slot => Covers(slot.Rect, screen));

    ItemSlot MakeItemSlot(int index)
    {
        var rect = SlotFrame($"Item{index}", "item_slot");
        MakeTouchable(rect, () => On.UseItem(index), round: false);
        var icon = ZyrUi.Fill(ZyrUi.Rect(rect, "Icon")).Owner.Add<Picture>(static icon => (icon.TakesTouches, icon.IsEnabled) = (false, false));
        var slot = new ItemSlot(rect, icon, Sign(rect, "Plus", HudSprites.Get("slot_plus")), PcCoolTime.Over(icon.Rect, CoolTimeLook.Dark),
            PcSlot.MakeDigits(rect, scale), PcSlot.MakeBadge(rect, scale));
        LetCarry(rect, icon, index, ItemSlotAt, () => On.ClearItem(index), over => On.SwapItems(index, over));
        return slot;
    }

    void TickItem(ItemSlot slot)
    {
        if (slot.Item == null)
            return;
        if (On.ItemDelay(slot.Item) is var (fraction, leftMs))
            slot.CoolTime?.Show(fraction, leftMs);
        else
            slot.CoolTime?.Hide();
    }

    bool DropItem(int slot, byte kind, uint data) =>
        kind == HotkeyProtocol.KindInventory && data <= InventoryProtocol.LastBagIndex && On.ItemDropped(slot, (byte)(data + InventoryProtocol.FirstBagSlot));

    sealed record ItemSlot(UiRect Rect, Picture Icon, SpritePicture Plus, PcCoolTime? CoolTime, Picture[] Digits, Picture Badge)
    {
        public RefObject? Item { get; set; }
        public bool BadgeLocked { get; set; }
    }
}

public sealed partial class Quickslots
{
    bool DropQuickItem(int index, byte bagSlot)
    {
        if (!bag.IsBagSlot(bagSlot) || bag.Get(bagSlot) is not { Ref: not null } item)
            return false;
        SaveIf(sets.PutItem(WeaponSetLayout.PotionSlot(index), bagSlot, item.RefItemId));
        return true;
    }

    void SwapQuickItems(int a, int b)
    {
        var (first, second) = (WeaponSetLayout.PotionSlot(a), WeaponSetLayout.PotionSlot(b));
        if (first < 0 || second < 0 || first == second)
            return;
        var (kind, value) = (sets.KindAt(first), sets.DataAt(first));
        SaveIf(sets.Put(first, sets.KindAt(second), sets.DataAt(second)) | sets.Put(second, kind, value));
    }

    void UseQuickItem(int index)
    {
        var place = WeaponSetLayout.PotionSlot(index);
        if (sets.RefAt(place) == 0)
            return;
        if (FindQuickItem(place) is >= 0 and var slot)
            services.MainPopup?.UseFromBar((byte)slot);
        else
            services.Notice(services.Text("UIIT_MSG_STRGERR_CANNOT_BE_USED", "This item cannot be used"));
    }
}
