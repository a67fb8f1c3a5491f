/*
 * Takes things from the bag through refining, making, dismantling and socketing, and then has a
 * cape blessed by the warden. Each part puts its things in, starts the work and polls the bag
 * until the result is there, so success is read from the inventory and not from what a window
 * says. The counts it waits for are totals of the whole bag, which ties them to what the bag holds
 * at the start and to the order of the parts.
 */
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class WorkshopJourney : Journey
{
    public override string Name => "workshop";
    public override string Shows => "refines ore, makes a stone of it, dismantles a sword, sets a gem into another one and takes it out, and has a cape blessed";
    public override string Servers => "Alchemy";

    static Inventory Bag => WorldSteps.World!.Services.Inventory!;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Press(Key.Y);
        await player.Tap("Refine");
        await player.PutIn(Names.Objects.Ore);
        await player.Picture("ore");
        await player.Tap(WorkshopSteps.Action);
        // Twelve is the total in the bag, not what this one refining adds.
        await player.Until(static () => Has(Names.Objects.Cinder, 12), "there are cinders");

        await player.Tap("Make");
        // Cinders go in here, so this part follows the one that waits for them.
        await player.PutIn(Names.Objects.Tablet, Names.Objects.Cinder, Names.Objects.Dew);
        await player.Picture("tablet");
        await player.Tap(WorkshopSteps.Action);
        // Six with the new one, so five must be there before.
        await player.Until(static () => Has(Names.Objects.OxStone, 6), "there is one more stone");
        await player.Picture("made");

        await player.Tap("Dismantle");
        await player.PutIn(Names.Objects.FineSword);
        await player.Tap(WorkshopSteps.Action);
        await player.See("Dismantle it");
        await player.Picture("sure");
        await player.Tap("Dismantle it");
        // The first part worked on the same kind of ore, so a change there can change this total
        // of 2.
        await player.Until(static () => Has(Names.Objects.Ore, 2), "ore is left of the sword");

        await player.Tap("Sockets");
        await player.PutInto(Names.Objects.Sword, "Make a hole");
        await player.Tap("Make a hole");
        await player.Pause(0.3);
        await player.Tap("#84");
        // The slot is looked up once and read in all the socket checks below, which hold only
        // while the sword stays in it.
        var sword = VillageSteps.PlaceOf(Names.Objects.Sword);
        // A hole counts even while it is empty: TryGetSocket then succeeds with the value 0. With
        // a gem in it, the value is the gem's item id.
        await player.Until(() => Bag.Get(sword)!.TryGetSocket(1, out _), "there is a hole");
        await player.PutInto(Names.Objects.Gem, "#84");
        await player.See("into this hole?");
        await player.Pause(0.5);
        await player.Press(Key.Enter);
        await player.Picture("gem");
        await player.Until(() => Bag.Get(sword)!.TryGetSocket(1, out var gem) && gem.Value == Names.Objects.Gem, "the gem is in it");
        await player.Picture("set");
        await player.Tap("Take a gem out");
        await player.Pause(0.3);
        await player.Tap("#84");
        await player.See("Take Stone Wall Gem out?");
        await player.Pause(0.5);
        await player.Press(Key.Enter);
        // The hole must outlast the gem: the socket still has to be found, now with 0 in it.
        await player.Until(() => Bag.Get(sword)!.TryGetSocket(1, out var hole) && hole.Value == 0, "it is out again");
        await player.Press(Key.Escape);
        await player.Miss("Sockets");
        await player.Press(Key.I);

        await player.TalkTo(Names.Objects.Warden);
        await player.Tap("Can you put a blessing");
        await player.See("Give me an outfit");
        await player.Pause(0.5);
        await player.PutInto(Names.Objects.Cape, "Give me an outfit");
        await player.Tap("Health +6");
        await player.Picture("blessing");
        await player.Tap("Confirm");
        var cape = VillageSteps.PlaceOf(Names.Objects.Cape);
        // Exactly one entry is asked for, so the cape has to come here without any.
        await player.Until(() => Bag.Get(cape)!.MagParams.Count == 1, "the cape is blessed");
        await player.Picture("blessed");
        await player.Press(Key.Escape);
        await player.Miss("Give me an outfit");
    }

    /// <summary>
    /// Adds up the stacks of one item over all bag slots, an empty slot counting 0: stacks of 5 and
    /// 7 make 12. The total must match exactly, so with 13 a wait for 12 goes on until it times
    /// out.
    /// </summary>
    static bool Has(uint item, int count) => Bag.BagSlots.Sum(slot => Bag.Get(slot) is { } held && held.RefItemId == item ? held.Stack : 0) == count;
}
