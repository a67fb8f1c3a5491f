using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Macro;

/// <summary>The scrolls that are used again when their effect ends. The player drops them here from his bag.</summary>
sealed class MacroAutoScrollTab
{
    static readonly MacroListPlace listPlace = new(21, 50, MacroAutoScroll.SlotWidth, MacroAutoScroll.RowPitch, MacroAutoScroll.Shown / MacroAutoScroll.Columns, 633, 67, 140)
    {
        Columns = MacroAutoScroll.Columns, ColumnWidth = MacroAutoScroll.ColumnWidth,
    };

    readonly IMacroScrollHost host;
    readonly (UiRect Root, PcSlot Slot, PcText Name)[] places;

    public MacroAutoScrollTab(MacroUi page, IMacroScrollHost host, MacroItemTip tip, Func<ZyrItem, float>? cooldown)
    {
        this.host = host;
        List = page.List("Scrolls", listPlace);
        places = [.. Enumerable.Range(0, MacroAutoScroll.SlotCount).Select(i =>
        {
            var ui = page.In(List.Area).Part($"Scroll {MacroAutoScroll.FirstSlotId + i}", 0, 0, MacroAutoScroll.SlotWidth, MacroAutoScroll.SlotHeight);
            ui.Picture("Back", MacroUi.Plank, 0, 0, MacroAutoScroll.SlotWidth, MacroAutoScroll.SlotHeight);
            var slot = ui.Slot("Slot", 18, 14, tip.Tap);
            slot.Cooldown = cooldown;
            IconDragHandle.OnSlot(slot, static () => true, tip.Hide, screen =>
            {
                if (slot.Rect.Contains(screen))
                    return;
                host.Clear(i);
                Stale?.Invoke();
            });
            var name = ui.Label(MacroAutoScroll.NoName, 68, 26, 200, 21, align: Alignment.UpperLeft);
            name.Wrap = true;
            return (ui.Root, slot, name);
        })];
        List.Set(places.Select(static place => place.Root));
    }

    public event Action? Stale;

    public MacroScrollList List { get; }

    /// <summary>Scrolls come and go by other ways than this page.</summary>
    public long Revision
    {
        get
        {
            long sum = 0;
            foreach (var id in host.Scrolls.Slots)
                sum = sum * 31 + id;
            return sum;
        }
    }

    public void Redraw()
    {
        for (var i = 0; i < places.Length; i++)
        {
            var id = host.Scrolls.Slots[i];
            var stack = id == 0 ? null : host.FirstStack(id);
            if (id != 0 && stack == null)
                host.Clear(i);
            places[i].Slot.Set(stack, showCount: true);
            places[i].Name.Text = (stack?.Ref is { } row ? host.NameOf(row) : null) ?? MacroAutoScroll.NoName;
        }
    }

    public void Drop(ZyrItem item, Vector2 screen)
    {
        var at = Array.FindIndex(places, place => place.Slot.Rect is { Owner.IsActive: true } slot && slot.Contains(screen));
        if (at >= 0 && item.Ref != null && host.Put(at, item))
            Stale?.Invoke();
    }
}
