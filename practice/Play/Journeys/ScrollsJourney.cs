/*
 * Uses avatar items and two kinds of scroll out of the bag. The cape and the spirit are put on by
 * dragging; then Read starts the scroll in slot 15, which is cancelled once and carried through
 * once, and Open takes the one in slot 16 through its choices. The order matters: he must have
 * returned home before he can go back to where he was, and a place must be saved before it can be
 * chosen.
 */
using ZyrMobile.Net;
using ZyrMobile.Practice.Land;
using ZyrMobile.Stage.Game.Brenx.Reverse;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class ScrollsJourney : Journey
{
    public override string Name => "scrolls";
    public override string Shows => "a scroll of return that is broken off and one that isn't, the one that leads back, to a place on the map and one that was saved, and a cape and a spirit for the avatar";
    public override string Servers => "Scrolls";

    static Inventory Bag => WorldSteps.World!.Services.Inventory!;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Press(Key.I);
        await player.Pause(1);
        await player.Drag("Slot 17", "GDR_EQUIP_SLOT_101");
        await player.Until(static () => Bag.Avatar(1) != null, "his avatar wears the cape");
        await player.Pause(1);
        await player.Picture("cape");

        // A spirit lends what it can do, as long as the server says.
        const byte place = 4, over = 3;
        await player.Drag("Slot 21", "Character");
        await player.Until(static () => Bag.Avatar(place) != null, "a spirit lives with him");
        await player.Tap("GDR_AVATAR_SKILL_SLOT_01");
        await player.Picture("spirit");
        // The centre is kept, so that the single tap and the double tap hit the same point without
        // another search.
        var lent = (await player.See("GDR_AVATAR_SKILL_SLOT_01")).ScreenArea.Center;
        await player.Tap(lent);
        await player.Pause(0.5);
        await player.TapTwice(lent);
        await player.Until(static () => ZyrSkillObjectFeature.Current!.LiveCount > 0, "its fire burns at his feet");
        // The bytes are 3, then place 4, in that order. Sending them ends the spirit's time at
        // once, so the journey needn't wait for it to run out.
        player.Practice.Servers.Say(InventoryProtocol.SpiritTime, (byte[])[over, place]);
        await player.Miss("GDR_AVATAR_SKILL_SLOT_01");
        await player.Picture("spirit is tired");
        await player.Tap("GDR_EQUIP_EQUIP");

        await Read(player, "Slot 15");
        await player.Picture("reading");
        await player.Tap("GDR_DELAY_CANCEL");
        // The delay also vanishes when a scroll is read to its end; only the message looked for
        // next tells that it was cancelled.
        await player.Miss("GDR_DELAY_CANCEL", 3);
        await player.See("cancelled");

        // Taken before Read, so the time reported includes its taps and its wait for the delay to
        // show.
        var began = Clock.Real;
        await Read(player, "Slot 15");
        // Whoever does something else meanwhile still gets home.
        WorldSteps.World!.Services.WalkTo(VillageSteps.Me.Position + new Vector3(10, 0, 0));
        await player.Arrive("he is home");
        player.Say($"after {Clock.Real - began:0} s");
        await player.Pause(1);

        await Open(player, "To where I came from", "where-to");
        await player.See("GDR_DELAY_CANCEL");
        await player.Arrive("he is where he was");
        await player.Picture("back");

        await Open(player, "map");
        var point = await player.See("Return point");
        await player.Tap(point.ScreenArea.Center);
        await player.See("The bridge");
        await player.Picture("map");
        await player.Tap("The bridge");
        await player.Arrive("he is at the bridge");
        // Arriving alone doesn't tell where he is; being within 200 of the bridge does.
        await player.Until(static () => Vector3.Distance(VillageSteps.Me.Position, Vale.BridgeAt) < 200, "which is true");

        await Open(player, "To a saved place");
        await player.Tap("Save this place");
        // Keeps the two taps apart, so that they aren't taken for one double tap.
        await player.Pause(UiInput.TapPause);
        await player.Tap("Free");
        // A region of 0 counts as an empty spot, so a single other value shows that the place was
        // stored.
        await player.Until(static () => ZyrReverseExtraFeature.Current!.Spots.Regions.Any(static region => region != 0), "the place is saved");
        await Open(player, "To a saved place");
        await player.Tap("Go to a saved place");
        // The map has the same name; the place is in the row above the first empty one.
        var empty = (await player.See("Free")).ScreenArea;
        await player.Picture("saved");
        // RowStep over ButtonHeight is the distance of two rows measured in buttons, and the
        // height on the screen scales it. With a step of 30, a button height of 20 and a button
        // that shows 40 high, the tap lands 40 * 30 / 20 = 60 above the empty row's centre, as y
        // grows upwards.
        await player.Tap(empty.Center + new Vector2(0, empty.Height * SavedPlaceBox.RowStep / SavedPlaceBox.ButtonHeight));
        await player.See("GDR_DELAY_CANCEL");
    }

    /// <summary>Reads the scroll that leads back, and chooses a way.</summary>
    static async Task Open(Player player, string way, string? picture = null)
    {
        await player.Tap("Slot 16");
        await player.Tap("Use");
        // The picture has to come between seeing the choice and tapping it, while the choices
        // still show.
        await player.See(way);
        if (picture != null)
            await player.Picture(picture);
        await player.Tap(way);
    }

    /// <summary>
    /// Returns while the scroll's delay is still running, so that the caller can cancel it or wait
    /// for the arrival.
    /// </summary>
    static async Task Read(Player player, string place)
    {
        await player.Tap(place);
        await player.Tap("Use");
        await player.See("GDR_DELAY_CANCEL");
    }
}
