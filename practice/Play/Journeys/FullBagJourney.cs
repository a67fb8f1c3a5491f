/*
 * Keeps the bag full and tries what would need room in it. Splitting and picking up must be
 * refused, while exchanging weapons must still work, by dragging as well as by the keys for the
 * two sets. In between, the shield leaves one place free and a split potion takes it, so that the
 * sets are changed with a full bag again. FreeBagSlotCount is what tells these states apart.
 */
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class FullBagJourney : Journey
{
    public override string Name => "fullbag";
    public override string Shows => "a full bag: what lies on the ground stays there, and weapons only change places";
    public override string Servers => "FullBags, Weapons, Pack";

    /// <summary>
    /// Slots 6 and 7 of it are what he holds in his hands; on the screen they are the controls that
    /// end in 106 and 107.
    /// </summary>
    static Inventory Bag => WorldSteps.World!.Services.Inventory!;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Press(Key.I);
        await player.Pause(1);
        await player.Tap("Slot 13");
        await player.Tap("Split");
        await player.Pause(0.5);
        await player.Press(Key.Enter);
        await player.See("full");
        await player.Picture("undivided");
        // The same words once more, but from the server.
        await player.Press(Key.G);
        await player.See("Game");
        await player.Picture("stays");
        await player.Drag("GDR_EQUIP_SLOT_106", $"Slot {VillageSteps.PlaceOf(Names.Objects.Bow)}");
        await player.Pause(1);
        await player.Picture("exchanged");
        // After the exchange something must be in his hand, and the number of free places must
        // still be zero, since one thing came for one.
        if (Bag.Get(6) == null || Bag.FreeBagSlotCount != 0)
            throw new InvalidOperationException("Something found room in a full bag");
        await player.PutInto(Names.Objects.Sword, "GDR_EQUIP_SLOT_106");
        await player.Until(static () => Bag.Get(6)!.RefItemId == Names.Objects.Sword, "he holds the sword again");

        // His shield leaves one place free, which a potion takes.
        await player.PutInto(Names.Objects.Shield, "GDR_EQUIP_SLOT_107");
        // Nothing was in the second hand, so the shield goes there without an exchange and its
        // place in the bag becomes free.
        await player.Until(static () => Bag.FreeBagSlotCount == 1, "he holds the shield");
        await player.Tap("Slot 13");
        await player.Tap("Split");
        await player.Pause(0.5);
        await player.Press(Key.Enter);
        await player.Until(static () => Bag.FreeBagSlotCount == 0, "the bag is full again");
        await PutIntoFirstSet(player, "GDR_EQUIP_SLOT_107");
        await player.Press(Key.F2);
        // Two things come out and two go in while no place is free, so both hands have to change
        // for this to pass.
        await player.Until(static () => Bag.Get(6)?.RefItemId == Names.Objects.Bow && Bag.Get(7)?.RefItemId == Names.Objects.Arrows, "bow and arrows come for sword and shield");
        await player.Picture("bow");
        await player.Press(Key.F1);
        await player.Until(static () => Bag.Get(6)?.RefItemId == Names.Objects.Sword && Bag.Get(7)?.RefItemId == Names.Objects.Shield, "and go again");
        await player.Picture("sword");
    }

    /// <summary>A box for the second hand opens over the set while something for it is carried there.</summary>
    static async Task PutIntoFirstSet(Player player, string place)
    {
        // Done by hand because the target doesn't exist when the drag begins. The button goes down
        // on the shield, the pointer moves over the set, and only then can the box be found.
        var script = player.Host.Window.Script;
        script.MouseButton((await player.See(place)).ScreenArea.Center, down: true);
        await player.Frames(2);
        script.MoveMouse((await player.See("Set1")).ScreenArea.Center);
        var box = (await player.See("Second")).ScreenArea.Center;
        script.MoveMouse(box);
        // Frames between moving and letting go give the window time to notice what the pointer is
        // over.
        await player.Frames(2);
        script.MouseButton(box, down: false);
        await player.Frames(2);
    }
}
