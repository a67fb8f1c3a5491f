/*
 * Handles the things in the bag as a player does, by taps, drags and keys, and checks each step
 * against the inventory of the world's services. Slot numbers and amounts carry over from step to
 * step: a stack of potions in slot 13 is drunk from, split and joined again, and slot 20 serves as
 * the free place for coat and sword. After the bag is put in order slots are no longer known by
 * number, so Place finds things by what they are.
 */
using ZyrMobile.Data;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class BagJourney : Journey
{
    /// <summary>
    /// Names of controls in the layout, used as ends of a drag. What lies at Weapon is slot 6 of
    /// the inventory.
    /// </summary>
    const string Weapon = "GDR_EQUIP_SLOT_106", Coat = "GDR_EQUIP_SLOT_101", Boots = "GDR_EQUIP_SLOT_105";

    public override string Name => "bag";
    public override string Shows => "drinks, splits, joins, takes his sword off and on, puts things in order, drops potions and gold and picks them up";

    static Inventory Bag => WorldSteps.World!.Services.Inventory!;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Press(Key.I);
        await player.See("Main popup");
        await player.Pause(1);
        await player.Picture("bag");
        await player.AskAbout(Boots);

        await player.Tap("Slot 13");
        await player.Tap("Use");
        await player.Until(static () => Bag.Get(13)?.Stack == 19, "he drank one");

        await player.Tap("Slot 13");
        await player.See("Yarrow Potion");
        var window = (await player.See("Main popup")).ScreenArea;
        await player.Tap(new Vector2(window.Left + 12, window.Bottom + 40)); // its ground, which leaves the card before it
        // They explain themselves no more: that would lie over the card.
        player.Host.Window.Script.MoveMouse((await player.See(Boots)).ScreenArea.Center);
        // Waits half a second longer than a tip needs to open; a shorter wait would prove nothing
        // about the check below.
        await player.Pause(TooltipDelay.Resting + 0.5);
        if (ControlTip.IsOpen)
            throw new InvalidOperationException("A tip lies over the card of the chosen thing");
        await player.Picture("menu");
        await player.Tap("Split");
        await player.Pause(0.5);
        // The phone has a keypad of its own: its field is tapped and cleared first, so that the
        // amount is 5 and not something longer.
        if (EngineHost.Options.Phone)
        {
            await player.Tap("GDR_MBDC_STATIC_DIVIDE_AMOUNT_EDIT");
            await player.Tap("Key Clear");
            await player.Tap("Key 5");
            await player.Picture("keypad");
            await player.Agree();
        }
        else
            await player.Type("5");
        await player.Picture("split");
        await player.Agree();
        // Of the 19 potions 5 go to slot 15, which leaves 14 in slot 13.
        await player.Until(static () => Bag.Get(15)?.Stack == 5, "the stack is split");

        // Slot 20 must be free here, and is free again after the coat has gone back, for the
        // sword.
        await player.SeeChange("Character", () => Carry(player, Coat, "Slot 20"), "the figure has no coat on");
        await player.SeeChange("Character", () => Carry(player, "Slot 20", Coat), "and has it on again");
        await Carry(player, Weapon, "Slot 20");
        await player.Until(static () => Bag.Get(6) == null && Bag.Get(20) != null, "the sword is in the bag");
        await player.Pause(1);
        await player.Picture("unarmed");
        // Joins equal stacks, whatever its name says: the 14 and the 5 make 19 in slot 13 again.
        await player.Tap("GDR_SKILLBOARD_BTNLEVUP");
        await player.Until(static () => Bag.Get(13)?.Stack == 19 && Bag.Get(15) == null, "the stacks are joined");
        // This one closes gaps, so the sword moves up out of slot 20.
        await player.Tap("GDR_SKILLBOARD_BTNLEVUP2");
        await player.Until(static () => Bag.Get(20) == null, "the gap is closed");
        await player.See("GDR_SKILLBOARD_BTNLEVUP2");
        // The sword's new slot is not known, so the first piece of equipment in the bag is taken
        // for it; no other may lie before it.
        await Carry(player, Place(static item => item.Type.IsEquipment), Weapon);
        await player.Until(static () => Bag.Get(6) != null, "he has the sword again");

        var free = Bag.FreeBagSlotCount;
        // Lets go at a quarter of the width and three tenths of the height, 400 and 270 in a
        // window of 1600 by 900, where the ground must show beside the bag.
        await player.Drag((await player.See(Place(static item => item.Id == Names.Objects.Potion))).ScreenArea.Center, new(player.Host.Window.Width * 0.25f, player.Host.Window.Height * 0.3f));
        await player.See("drop");
        await player.Picture("drop");
        await player.Agree();
        // The whole stack goes, so exactly one more slot is free.
        await player.Until(() => Bag.FreeBagSlotCount == free + 1, "the potions lie on the ground");
        await player.Press(Key.I);
        await player.Miss("Main popup");
        await player.Press(Key.G);
        // Asks for any slot with potions, as they need not come back to the one they left.
        await player.Until(() => Bag.FreeBagSlotCount == free && Bag.BagSlots.Any(static slot => Bag.Get(slot)?.RefItemId == Names.Objects.Potion), "he picks them up");

        var gold = Bag.Gold;
        await player.Press(Key.I);
        await player.Tap("GDR_INVENTORY_BTN_MONEY");
        await player.Pause(0.5);
        await player.Type("120");
        await player.Picture("gold");
        // Gold is never dropped by a key.
        await player.Tap("Confirm");
        // Measured against the amount before the drop, which the wait after picking up has to
        // reach again.
        await player.Until(() => Bag.Gold == gold - 120, "some gold lies there, too");
        await player.Press(Key.I);
        await player.Press(Key.G);
        await player.Until(() => Bag.Gold == gold, "he has all of it again");
        await player.See("You gain 120 gold.");
        await player.Press(Key.Escape);
    }

    /// <summary>
    /// Gives the name of the first bag slot whose thing fits, passing over empty ones; First throws
    /// if there is none.
    /// </summary>
    static string Place(Func<RefObject, bool> isIt) => $"Slot {Bag.BagSlots.First(slot => Bag.Get(slot)?.Ref is { } item && isIt(item))}";

    static async Task Carry(Player player, string from, string to) =>
        await player.Drag(from, to);
}
