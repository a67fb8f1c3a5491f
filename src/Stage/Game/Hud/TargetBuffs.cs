/*
 * Lays out two groups of icons in one row object that is made when the first icon is needed. Set
 * hands the infos to the slots and Place gives the position; both end in LayOut, so they can come
 * in either order. Height is worked out there, and the owner reads it to put its buttons below the
 * icons.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Somebody's buffs below his window, and his curses below them. Sizes are layout units.</summary>
/// <param name="step">From one icon to the next.</param>
sealed class TargetBuffs(UiRect window, HudKit kit, int perRow, int step = HudRules.ViewerStep, int size = HudRules.ViewerIcon)
{
    /// <summary>
    /// Only grows: slots beyond count are hidden and used again later.
    /// </summary>
    readonly List<Slot> slots = [];
    UiRect? row;
    int count, upperCount;
    float top;
    bool isWanted = true;

    /// <summary>How much room the icons take; 0 while none shows.</summary>
    public int Height { get; private set; }

    public void Set(IReadOnlyList<BuffViewerSlotInfo> upper, IReadOnlyList<BuffViewerSlotInfo> lower)
    {
        // The limit holds for each group by itself, so up to twice as many icons can show.
        var most = HudRules.ViewerCapacity(0, perRow);
        upperCount = Math.Min(upper.Count, most);
        count = upperCount + Math.Min(lower.Count, most);
        while (slots.Count < count)
            slots.Add(new(row ??= kit.Window(window, "Buffs", new(0, 1), new(0, 1), 0, 0, perRow * step, size, blocksTouches: false), size, kit.Scale));
        // Upper buffs come first: with 3 upper and 2 lower ones, slot 3 gets lower[0] and slots
        // from 5 on get null, which hides them.
        for (var i = 0; i < slots.Count; i++)
            slots[i].Set(i < count ? i < upperCount ? upper[i] : lower[i - upperCount] : null);
        LayOut();
    }

    /// <param name="top">Below the window's top.</param>
    /// <param name="wanted">Some targets have no buffs to show.</param>
    public void Place(float top, bool wanted)
    {
        isWanted = wanted;
        this.top = top;
        LayOut();
    }

    void LayOut()
    {
        // Reset before the early returns, so that hidden icons take no room.
        Height = 0;
        if (row == null)
            return;
        row.Owner.ActiveSelf = isWanted && count > 0;
        if (!row.Owner.ActiveSelf)
            return;
        kit.Move(row, 0, top);
        for (var i = 0; i < count; i++)
        {
            var isLower = i >= upperCount;
            var (x, y) = HudRules.ViewerCell(isLower ? i - upperCount : i, isLower, upperCount, perRow, step);
            kit.Move(slots[i].Rect, x, y);
            // The lowest icon's bottom edge counts: one at y 20 with size 16 gives 36.
            Height = Math.Max(Height, y + size);
        }
    }

    sealed class Slot
    {
        readonly Picture icon;
        readonly SceneObject? overlay;
        string? tip;

        public Slot(UiRect row, int size, float scale)
        {
            Rect = PcLayoutBuilder.Place(row, "Buff", 0, 0, size, size, scale);
            icon = Rect.Owner.Add<Picture>();
            overlay = BuffSlotLook.Overlay(Rect);
            // The function reads the field when it is called, so one registration serves whatever
            // info the slot holds later.
            ControlTip.On(Rect, () => tip, scale, blockClick: true);
            ControlTip.Tap(Rect, () => tip, scale);
        }

        public UiRect Rect { get; }

        public void Set(BuffViewerSlotInfo? info)
        {
            tip = info?.Tip;
            Rect.Owner.ActiveSelf = info != null;
            if (info is { } shown)
                BuffSlotLook.Show(icon, overlay, shown);
            // An icon without a tip has nothing to show on a touch and so takes none.
            icon.TakesTouches = !string.IsNullOrEmpty(tip);
            ControlTip.Refresh(Rect, tip);
        }
    }
}
