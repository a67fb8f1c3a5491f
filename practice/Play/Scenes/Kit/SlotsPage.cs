/*
 * Shows item slots in their different states, cool-downs over skill icons, and a grid filled by a
 * callback. Build makes everything, with Add placing each slot by the number already in the list
 * and Item inventing the item for it. Step then replays effects on the last slots and moves the
 * cool-downs on by the clock, so the order in which Build adds things matters to it.
 */
using ZyrMobile.Data;
using ZyrMobile.Net;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Practice.Play.Scenes.Kit;

/// <summary>Item slots in all their states, cool-downs, and a grid of items.</summary>
public sealed class SlotsPage : KitPage
{
    const float CoolSeconds = 75;

    readonly List<PcSlot> slots = [];
    readonly List<PcCoolTime> cools = [];
    ZyrItemGrid grid = null!;

    public override string Name => "slots";
    public override IReadOnlyList<int> Pictures => [30, 45];

    protected override void Build()
    {
        var window = Window("Item slots", 10, 10, 330, 300);
        Add(window, "Plain", Item("sword"));
        Add(window, "Count", Item("arrows", 250));
        Add(window, "Empty", null);
        Add(window, "Chosen", Item("shield")).Selected = true;
        Add(window, "Rare", Item("bow", rarity: 2));
        Add(window, "Locked", Item("staff")).Locked = true;
        Add(window, "Exchange", Item("gold")).ExchangeLocked = true;
        Add(window, "Warning", Item("chest")).Mark = ItemSlotMark.Warning;
        Add(window, "Broken", Item("legs")).Mark = ItemSlotMark.Broken;
        Add(window, "Disabled", Item("feet")).Mark = ItemSlotMark.Disabled;
        Add(window, "Better", Item("cape")).BestSlot = true;
        Add(window, "Blocked", Item("cape")).Blocked = true;
        // Falls from 1 to 0 every 4 seconds and starts again: one second into a round it gives
        // 0.75.
        Add(window, "Cooling", Item("potion", 3)).Cooldown = static _ => 1 - (float)(Clock.UnscaledTime / 4 % 1);
        // These slots are added last because Step finds them from the end of the list.
        foreach (var effect in Enum.GetValues<ItemSlotEffect>())
            Add(window, $"{effect}", Item("sword"));

        var cool = Window("Cool-downs", 350, 10, 220, 130);
        foreach (var look in Enum.GetValues<CoolTimeLook>())
            for (var i = 0; i < 4; i++)
            {
                // One row for each look, 38 pixels apart by the look's number, with four icons in
                // each.
                var icon = PcLayoutBuilder.AddPicture(cool, "Icon", $@"icon\skill\vale\{((string[])["slash", "guard", "haste", "mend"])[i]}.ddj",
                    26 + i * 44, 44 + (int)look * 38, 32, 32, Scale)!;
                cools.Add(PcCoolTime.Over(icon.Rect, look)!);
            }

        var items = new[] { "sword", "bow", "staff", "shield", "potion", "arrows", "gold", "cape", "feet", "legs" };
        // Slot 3, for example, holds a shield with a stack of 21 and plus 3. Slot 0 gets a stack
        // of 0, which Item treats as unstackable. Slots 10 to 15 get null, so the grid shows empty
        // places too.
        grid = new(Canvas, "Grid", slot => slot < items.Length ? Item(items[slot], slot * 7, plus: slot % 4) : null, 4, 56);
        PcLayoutBuilder.Move(grid.Root, 350, 150, 205, 150, Scale);
        grid.SetSlots([.. Enumerable.Range(0, 16).Select(static i => (byte)i)]);
        grid.Dimmed = static slot => slot == 2;
        grid.Tapped += slot =>
        {
            // Selected is set before Refresh, so the redrawn grid has the new choice.
            grid.Selected = slot;
            grid.Refresh();
        };
        grid.Selected = 1;
        grid.Refresh();
    }

    public override void Step(int frame)
    {
        // Runs at frames 24, 114 and so on. For i = 0, 1, 2 the index is ^3, ^2, ^1, so a slot
        // added after the effect slots in Build would shift them.
        if (frame % 90 == 24)
            for (var i = 0; i < 3; i++)
                slots[^(3 - i)].Play((ItemSlotEffect)i);
        int[] lengths = [9_000, 59_000, 1_500_000, 9_000_000];
        for (var i = 0; i < cools.Count; i++)
        {
            // The 0.3 starts the cool-downs partly run: 0.7 is left at time 0, none after 52.5
            // seconds, then it jumps back to 1.
            var left = 1 - (float)((Clock.UnscaledTime / CoolSeconds + 0.3) % 1);
            // Build adds four icons for each look, so i % 4 gives each icon in a row its own
            // length.
            cools[i].Show(left, (int)(lengths[i % 4] * left));
        }
    }

    PcSlot Add(UiRect window, string name, ZyrItem? item)
    {
        // Five slots to a row, 58 pixels apart: the slot numbered 7 goes to column 2 of row 1, at
        // 142, 102. The count must be read before the slot is added below.
        var (x, y) = (26 + slots.Count % 5 * 58, 44 + slots.Count / 5 * 58);
        var slot = new PcSlot(PcLayoutBuilder.Place(window, name, x, y, 32, 32, Scale), (byte)slots.Count, @"interface\inventory\slot.ddj", Scale,
            slot => Say($"Slot {slot.Slot}"));
        // For a null item the comparison gives false, so an empty slot asks for no count.
        slot.Set(item, item?.Ref?.SlotShowsCount == true);
        // The label is 56 wide and starts 12 to the left, which centres it under the 32 pixel
        // slot.
        Text(window, name, x - 12, y + 34, 56, 12, Alignment.MiddleCenter, Dim);
        slots.Add(slot);
        return slot;
    }

    static ZyrItem Item(string icon, int stack = 0, byte rarity = 0, int plus = 0) => new()
    {
        RefItemId = 1, Stack = (ushort)stack, Plus = (byte)plus,
        Ref = new()
        {
            IconPath = $@"item\vale\{icon}.ddj",
            Type = stack > 0 ? new(0, 0, 3, 3, 1, 1) : new(0, 0, 3, 1, 6, 2),
            Item = new() { MaxStack = stack > 0 ? 1000 : 1, Rarity = rarity },
        },
    };
}
