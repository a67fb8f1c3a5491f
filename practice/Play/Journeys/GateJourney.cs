/*
 * Travels by gates and checks the price, the place to rise and the way home. He is refused a road
 * he can't pay, takes a cheaper one, makes the far hill his place to rise, dies and comes back
 * there. Then he returns to the village, opens a door with a key, and goes into the deep and out
 * again. Each change of place is waited for with Arrive before anything in the new one is used.
 */
namespace ZyrMobile.Practice.Play.Journeys;

public sealed class GateJourney : Journey
{
    public override string Name => "gate";
    public override string Shows => "talks to the gate: a way that costs too much, one to the far hill, where he dies and rises, and one back; then a key opens a door into the deep";
    public override string Servers => "Scrolls";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        // Taken before the refused road as well, so the exact check on the far hill also shows
        // that the refusal cost nothing.
        var gold = WorldSteps.World!.Services.Inventory!.Gold;
        await player.TalkTo(Names.Objects.Gate);
        await player.Picture("gate");
        await player.Tap("Where does the road lead?");
        await player.Picture("ways");
        await player.Tap("The Deep, for");
        await player.See("You don't have enough gold for that.");
        await player.Picture("refused");

        await player.Tap("Far Hill");
        await player.Arrive("the far hill shows");
        // The inventory is asked for through the world again after the journey, not through one
        // kept from before it.
        await player.Until(() => WorldSteps.World!.Services.Inventory!.Gold == gold - Names.Gates.HillFee, "the fee is paid");

        await player.TalkTo(Names.Objects.HillGate);
        await player.Tap("Remember this place.");
        await player.See("Do you agree?");
        await player.Press(Engine.Key.Enter);
        await player.See("From now on you rise here");
        // He is struck down only after the gate has confirmed the new place, otherwise there would
        // be no second way to rise to offer.
        player.Practice.Servers.StrikeDown();
        await player.See("Rise in a safe place");
        await player.Picture("two-ways-to-rise");
        await player.Tap("Rise in a safe place");
        await player.Arrive("the far hill shows again");
        // The place can show before he is alive, and the next talk needs him on his feet.
        await player.Until(static () => !VillageSteps.Me.Dead, "he lives");

        await player.TakeRoad(Names.Objects.HillGate, "1. Hollowbrook");

        await player.Use(Names.Objects.DeepKey);
        await player.Picture("key");
        await player.Press(Engine.Key.Enter);
        await player.Press(Engine.Key.I);
        // Until it opens the nearest door is the hatch at the village's edge, which leads into the cellar.
        await player.Until(static () => VillageSteps.Nearest(Names.Objects.DeepDoor, within: 100) != null, "the key opens a door beside him");
        await player.TalkTo(Names.Objects.DeepDoor);
        await player.Picture("door");
        await player.Tap("1. The Deep");
        await player.Arrive("the deep shows");
        // Finding somebody who lives there shows that it is filled, and not only drawn.
        await player.Spot(Names.Objects.Digger, "the Digger");
        await player.Picture("deep");
        await player.TalkTo(Names.Objects.WayOut);
        await player.Picture("way-out");
        await player.Tap("Take me home to the village.");
        await player.Arrive("he is back above the ground");
        // That the deep is closed to him shows as an entry on the board of his buffs, so one entry
        // is enough to wait for.
        await player.Until(static () => WorldSteps.World!.Services.Buffs!.Board!.Count > 0, "the deep is closed for a while");
        await player.Pause(1);
        await player.Picture("closed");
    }
}
