/*
 * Works on one sword through the workshop window and follows it by its bag slot, which is looked
 * up once at the start. Each step puts things in, presses the action button and waits until the
 * inventory shows the result, so the numbers build on each other: plus 3, then 2, then one option,
 * then sharp. A second, fine sword is broken on the way. FromCube then goes on with the first
 * sword, and relies on the plus of 2 and on the elixirs that are left.
 */
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class AlchemyJourney : Journey
{
    public override string Name => "alchemy";
    public override string Shows => "thinks better of it, makes a sword better and then worse, gives it an option, breaks another one after a warning, and takes elixirs out of a cube";
    public override string Servers => "Alchemy";

    static Inventory Bag => WorldSteps.World!.Services.Inventory!;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Press(Key.Y);
        await player.See("Put in the equipment");
        await player.Picture("window");

        // Taken before the sword goes into the window; all later checks of plus and options read
        // this slot, so the sword must stay in it.
        var sword = VillageSteps.PlaceOf(Names.Objects.Sword);
        await player.PutIn(Names.Objects.Sword, Names.Objects.Elixir);
        await player.Tap(WorkshopSteps.Action);
        // A second press right away counts as one.
        await player.Pause(0.5);
        // Pressing again while the work runs calls it off. Everything is put in anew afterwards.
        await player.Tap(WorkshopSteps.Action);
        await player.See("You stop in time");

        await player.PutIn(Names.Objects.Sword, Names.Objects.Elixir, Names.Objects.LuckyPowder);
        await player.Tap(WorkshopSteps.Action);
        await player.Picture("working");
        await player.Until(() => Bag.Get(sword)!.Plus == 3, "the sword is better");
        await player.Picture("better");

        // Only the elixir is put in, so the sword has to be still in the window from the last
        // work. The powder is left out on purpose: plus falls from 3 to 2.
        await player.PutIn(Names.Objects.Elixir);
        await player.Tap(WorkshopSteps.Action);
        await player.Until(() => Bag.Get(sword)!.Plus == 2, "without powder it gets worse");
        await player.Picture("worse");

        await player.PutIn(Names.Objects.OxStone);
        await player.Tap(WorkshopSteps.Action);
        // The sword must come without options, or this would hold before the stone has worked.
        await player.Until(() => Bag.Get(sword)!.MagParams.Count == 1, "it gives strength");

        // A second whetstone has nothing left to sharpen, and stays in the bag.
        await player.PutIn(Names.Objects.Whetstone);
        await player.Tap(WorkshopSteps.Action);
        var whetstones = VillageSteps.PlaceOf(Names.Objects.Whetstone);
        // One whetstone is used up, which leaves 4. The wait after the refusal expects the same 4,
        // and comes after the message so that the answer is already there.
        await player.Until(() => Bag.Get(whetstones)!.Stack == 4, "the sword is sharp");
        await player.PutIn(Names.Objects.Whetstone);
        await player.Tap(WorkshopSteps.Action);
        await player.See("No further stone of this kind helps");
        await player.Until(() => Bag.Get(whetstones)!.Stack == 4, "the whetstone is still there");

        // So fine a sword may break, and the player is warned.
        var free = Bag.FreeBagSlotCount;
        await player.PutIn(Names.Objects.FineSword, Names.Objects.Elixir);
        await player.Tap(WorkshopSteps.Action);
        await player.See("Without lucky powder");
        await player.Picture("warned");
        await player.Press(Key.Enter);
        // The broken sword leaves its slot, which makes one more free. The elixirs must not run
        // out with this one, or a second slot would be freed.
        await player.Until(() => Bag.FreeBagSlotCount == free + 1, "it broke");
        await player.Picture("broken");
        await FromCube(player, sword);
        await player.Press(Key.Escape);
        await player.Miss("Put in the equipment");
    }

    /// <summary>A cube holds elixirs: all others go in, one comes out, and another one is worked with. A high one works only once.</summary>
    static async Task FromCube(Player player, byte sword)
    {
        var cube = VillageSteps.PlaceOf(Names.Objects.ElixirCube);
        await player.Press(Key.Escape);
        // The workshop has to be closed before the cube is tapped in the bag.
        await player.Miss("Put in the equipment");
        await player.Tap($"Slot {cube}");
        await player.Picture("cube");
        await player.Tap("Use");
        await player.Pause(0.5);
        await player.Press(Key.Enter);
        // Opened, the cube starts with 3 elixirs.
        await player.Until(() => Bag.Get(cube)!.Amount == 3, "it is open");
        var elixirs = VillageSteps.PlaceOf(Names.Objects.Elixir);
        await player.Drag($"Slot {elixirs}", $"Slot {cube}");
        // The 17 elixirs left in the bag join the 3 in the cube, which makes 20, and their slot
        // becomes empty.
        await player.Until(() => Bag.Get(cube)!.Amount == 20 && Bag.Get(elixirs) == null, "it holds all elixirs");
        await player.Tap($"Slot {cube}");
        await player.Picture("full");
        await player.Tap("Split");
        await player.Picture("take one");
        // Enter agrees to the amount that the window offers, and the next wait holds only if that
        // was one: 20 becomes 19, and a stack of a single elixir lies in the bag.
        await player.Press(Key.Enter);
        await player.Until(() => Bag.Get(cube)!.Amount == 19 && Bag.BagSlots.Any(static slot => Bag.Get(slot) is { RefItemId: Names.Objects.Elixir, Stack: 1 }), "one is out again");
        await player.Press(Key.I);

        await player.Press(Key.Y);
        await player.PutIn(Names.Objects.Sword, Names.Objects.ElixirCube, Names.Objects.LuckyPowder);
        await player.Picture("from the cube");
        await player.Tap(WorkshopSteps.Action);
        // Both must change: plus goes from 2 back to 3, and the cube pays for it with one elixir,
        // 19 to 18.
        await player.Until(() => Bag.Get(sword)!.Plus == 3 && Bag.Get(cube)!.Amount == 18, "the cube makes it better, too");
        await player.PutIn(Names.Objects.Sword, Names.Objects.HighElixir);
        await player.Tap(WorkshopSteps.Action);
        await player.Picture("high elixir");
        // Its button is called like the tab; it stands left of the other one.
        var no = (await player.See("Cancel")).ScreenArea;
        // Goes one width of the found Cancel to the left at the same height: if it is 100 wide
        // with its middle at 500, the tap lands at 400.
        await player.Tap(no.Center - new Vector2(no.Width, 0));
        // Watches DisplayPlus, where the waits above watch Plus; the latter was 3 before this
        // elixir.
        await player.Until(() => Bag.Get(sword)!.DisplayPlus == 5, "so does a high elixir");
        await player.Picture("high");
        await player.PutIn(Names.Objects.Sword, Names.Objects.HighElixir);
        // The refusal comes on putting it in; the action button is not pressed again.
        await player.See("has had its advanced elixir");
    }
}
