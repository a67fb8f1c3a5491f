/*
 * Previews what dropping a carried item on a weapon set would do, and tells which hand of which
 * set lies under a point. Hover asks DropFor for a verdict and either lights the set's own square
 * or opens a plate with one box for each hand. KeyAt and SetAt read the open plate before the
 * squares, so plateSet decides how a point is understood. HoverEnd has to follow the last Hover,
 * or the lights and the plate remain. The Quickslots part carries out the drop on the stored sets.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// Shows what a carried item would do. Where both hands matter, a plate with a box for each opens over the set.
public sealed partial class WeaponSetBar
{
    /// <summary>Numbers of the first set's places for drops.</summary>
    public const int KeyMain = 200, KeySecond = 210;

    /// <summary>
    /// BoxCenter is half the distance between the boxes' centres, (80 + 8) / 2 = 44, so they sit at
    /// −44 and 44.
    /// </summary>
    const float Box = 80, BoxGap = 8, BoxPad = 8, BoxIcon = 64, BoxCenter = (Box + BoxGap) / 2, DimTarget = 0.55f;

    static readonly Vector4 acceptColor = new(96 / 255f, 236 / 255f, 120 / 255f, 1), targetColor = new(1, 214 / 255f, 110 / 255f, 1);

    readonly SpritePicture plate;
    readonly BoxView left, right;

    /// <summary>The set that the plate is open for, or −1, and for which drop.</summary>
    int plateSet = -1;
    /// <summary>
    /// Has a meaning only while plateSet is not −1.
    /// </summary>
    SetDrop plateDrop;
    int hoverSet = -1;

    /// <summary>200 and the set under a point, 210 and the set for its second hand, or −1.</summary>
    public int KeyAt(Vector2 screen)
    {
        // An open plate lies over the squares and hides them from this search. For set 1 its boxes
        // give 201 and 211, and the ground between them gives −1.
        if (plateSet >= 0 && Covers(plate.Rect, screen))
            return Covers(right.Rect, screen) ? KeySecond + plateSet : Covers(left.Rect, screen) ? KeyMain + plateSet : -1;
        var set = Array.FindIndex(slots, slot => Covers(slot.Rect, screen));
        return set < 0 ? -1 : KeyMain + set;
    }

    /// <summary>Shows what a drop there would do.</summary>
    /// <returns>Whether it would be refused.</returns>
    public bool Hover(Vector2 screen, byte kind, uint data)
    {
        var set = SetAt(screen);
        // Moving to another set, or off all of them, clears the previous preview first.
        if (set != hoverSet)
            EndLook();
        hoverSet = set;
        if (set < 0)
            return false;
        var drop = Handlers.Ask(() => DropFor!(set, kind, data), SetDrop.None, "to judge a weapon");
        switch (drop)
        {
            case SetDrop.Main:
                Light(slots[set].Glow, true, acceptColor);
                break;
            case SetDrop.SecondRefused:
                Light(slots[set].Glow, true, PressFlash.RefusedColor);
                Light(slots[set].Refuse, true);
                break;
            case SetDrop.MainWithSecond or SetDrop.MainRefused or SetDrop.Second:
                OpenPlate(set, drop);
                // This runs on each call, not just on opening, so the second box brightens from
                // 0.55 to full as the finger enters it.
                if (drop == SetDrop.Second)
                    Light(right.Glow, true, targetColor with { W = Covers(right.Rect, screen) ? 1 : DimTarget });
                break;
        }
        return drop is SetDrop.MainRefused or SetDrop.SecondRefused;
    }

    public void HoverEnd()
    {
        EndLook();
        hoverSet = -1;
    }

    /// <summary>
    /// The larger range has to be tested first: 212 is set 2 by its second hand, 201 is set 1. On
    /// the plate's ground KeyAt gives −1, yet the set still counts, so crossing the gap doesn't
    /// close the plate.
    /// </summary>
    int SetAt(Vector2 screen) => KeyAt(screen) switch
    {
        >= KeySecond and var key => key - KeySecond,
        >= KeyMain and var key => key - KeyMain,
        _ => plateSet >= 0 && Covers(plate.Rect, screen) ? plateSet : -1,
    };

    void EndLook()
    {
        foreach (var slot in slots)
            Light(slot.Refuse, false);
        // Hover may have recoloured or lit the glows; this gives them back to the selected set
        // alone.
        SetSelected(selected);
        plate.Owner.ActiveSelf = false;
        plateSet = -1;
    }

    void OpenPlate(int set, SetDrop drop)
    {
        // Spares asking for the icons again on each move while the preview is unchanged.
        if (plateSet == set && plateDrop == drop)
            return;
        (plateSet, plateDrop) = (set, drop);
        var (main, second) = Handlers.Ask(() => IconsOf!(set), default, "to give a set's icons");
        SetIcon(left.Icon, main);
        Light(left.Fist, main == null);
        SetIcon(right.Icon, second);
        // Hover lights this one itself, after the plate is open, if only the second hand would
        // change.
        Light(right.Glow, false);
        Light(left.Refuse, drop == SetDrop.MainRefused);
        // Unlit when the weapon stays as it is, red when it is refused, green otherwise.
        Light(left.Glow, drop != SetDrop.Second, drop == SetDrop.MainRefused ? PressFlash.RefusedColor : acceptColor);
        // Reads plateSet, so it must follow the assignment above.
        PlacePlate();
        plate.Owner.ActiveSelf = true;
        plate.Owner.Index = int.MaxValue;
    }

    // The weapon's box covers the set's square.
    void PlacePlate() => plate.Rect.AnchoredPosition = (CenterOf(plateSet) + squareOffset + new Vector2(BoxCenter, 0)) * unit;

    void ResizePlate()
    {
        // Glow and fist grow with the box, 80 / 58 or about 1.38 times their size on the bar. The
        // plate measures 2 × 88 + 8 = 184 by 96 units.
        const float larger = Box / Square;
        plate.Rect.SizeDelta = new Vector2(2 * (Box + BoxPad) + BoxGap, Box + 2 * BoxPad) * unit;
        foreach (var (box, x) in ((BoxView, float)[])[(left, -BoxCenter), (right, BoxCenter)])
        {
            (box.Rect.AnchoredPosition, box.Rect.SizeDelta) = (new Vector2(x, 0) * unit, new(Box * unit));
            Place(box.Glow, default, new(GlowSize * larger));
            Place(box.Frame, default, new(Box));
            Place(box.Icon, default, new(BoxIcon));
            Place(box.Fist, default, new(FistSize * larger));
            Place(box.Refuse, default, new(Box));
        }
        // A change of scale while the plate is open must also move it.
        if (plateSet >= 0)
            PlacePlate();
    }

    (SpritePicture, BoxView, BoxView) MakePlate()
    {
        var ground = Sign(Root, "Boxes", "weapon_set_plate", plateGround);
        // Anchored to the lower right corner like the sets, because PlacePlate uses their centres.
        ground.Rect.AnchorMin = ground.Rect.AnchorMax = new(1, 0);
        // Sign switches touches off, so the plate has to switch them on again.
        ground.TakesTouches = true;
        ground.Owner.ActiveSelf = false;
        return (ground, MakeBox("Weapon"), MakeBox("Second"));

        BoxView MakeBox(string name)
        {
            var rect = ZyrUi.Centered(ZyrUi.Rect(ground.Rect, name), 0, 0);
            var box = new BoxView(rect, Sign(rect, "Glow", "weapon_set_glow"), Sign(rect, "Frame", "weapon_set_frame", frameGround), Icon(rect),
                Sign(rect, "Fist", "weapon_set_fist"), Sign(rect, "Refuse", "weapon_set_refuse"));
            Light(box.Glow, false);
            Light(box.Fist, false);
            Light(box.Refuse, false);
            return box;
        }
    }

    sealed record BoxView(UiRect Rect, SpritePicture Glow, SpritePicture Frame, Picture Icon, SpritePicture Fist, SpritePicture Refuse);
}

public sealed partial class Quickslots
{
    /// <summary>
    /// The pattern assigns place before the drop uses it; an item without a Ref changes nothing.
    /// </summary>
    bool DropOnSet(int set, bool second, byte kind, uint dropped) =>
        CarriedItem(kind, dropped, out var place) is { Ref: not null } item && SaveIf(sets.Drop(set, second, place, item, data.GetObject));

    /// <summary>What an icon carries that was taken from the bag or from a hand.</summary>
    ZyrItem? CarriedItem(byte kind, uint carried, out byte place)
    {
        // Bag entries count from 0 and are shifted to the slots behind the equipment; equipment
        // entries are slot numbers already, and only the two hands count.
        var slot = kind switch
        {
            HotkeyProtocol.KindInventory when carried <= InventoryProtocol.LastBagIndex => (int)carried + InventoryProtocol.FirstBagSlot,
            HotkeyProtocol.KindEquipment when carried is WeaponSetRules.WeaponSlot or WeaponSetRules.SecondSlot => (int)carried,
            _ => -1,
        };
        if (kind == HotkeyProtocol.KindInventory && !bag.IsBagSlot(slot))
            slot = -1;
        // A byte can't hold −1, so place is 0 on failure and means something only if an item is
        // returned.
        place = (byte)Math.Max(0, slot);
        return slot < 0 ? null : bag.Get(slot);
    }
}
