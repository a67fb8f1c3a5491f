/*
 * Leads a tame wolf through a fight, care, death and waking, then a horse over the bridge and
 * back, and last a hired man. Go holds the order, with CareFor and MountInAHurry as parts of it:
 * the first leaves the horse called but not mounted, and the second needs it so. The keys for pets
 * act on the pet that is chosen at the time, so the choice is set before them where two are out.
 * RideTo repeats the order to walk until he has arrived.
 */
using ZyrMobile.Net;
using ZyrMobile.Practice.Land;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class RideJourney : Journey
{
    public override string Name => "ride";
    public override string Shows => "looks at a tame wolf, lets it fight, heals, feeds and wakes it, then calls a horse, rides it over the bridge and sends it away";
    public override string Servers => "Pets, Wolves=1";

    /// <summary>
    /// The state the collar shows once the wolf is awake and can be called again.
    /// </summary>
    const byte Rests = 3;
    const string WolfName = "Greymuzzle";

    static WorldServices World => WorldSteps.World!.Services;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        // Where he stood at the beginning; both rides back lead here.
        var square = VillageSteps.Me.Position;
        await player.Call(Names.Objects.Collar, Names.Objects.TameWolf);
        await player.Press(Key.Insert);
        await player.See("GDR_COS_INFO_NAME_BTN");
        await player.Picture("wolf");
        await player.Press(Key.Insert);
        await player.Use(Names.Objects.Broth);
        await player.See("Your wolf isn't hurt. You keep the broth.");
        await player.Picture("unhurt");
        await player.Press(Key.I);
        await player.NameWolf(WolfName);
        var (wolf, prey) = (VillageSteps.Nearest(Names.Objects.TameWolf)!, await player.Spot(Names.Objects.Wolf, "a hill wolf"));
        // Read before the attack, so that whatever the fight teaches shows as a difference.
        var before = Learned;
        World.Select(prey.UniqueId);
        await player.Until(() => World.Target == prey, "a hill wolf is chosen");
        await player.Press(Key.End);
        await player.Until(() => prey.Hp < prey.MaxHp, "the tame one falls upon it");
        await player.LookFromTheSide(wolf);
        await player.Picture("fight");
        await player.Until(() => prey.Gone || prey.Dead, "and wins", 60);
        await player.Until(() => Learned != before, "it learns from that");
        var learned = Learned;
        await CareFor(player, wolf);
        // The name and the unchanged experience together show that this is the old wolf and not a
        // new one.
        await player.Until(() => VillageSteps.IsWolfCalled(WolfName) && Learned == learned, "it is the same wolf that wakes");
        // The old entity went away with the body. Waiting for that one to go would be over at
        // once.
        wolf = VillageSteps.Nearest(Names.Objects.TameWolf)!;
        // CareFor has left the horse chosen, and the key would send that home.
        World.Models.Pets.Select(wolf.UniqueId);
        await player.Press(Key.PageUp);
        await player.Until(() => wolf.Gone || wolf.Disappearing, "it goes home");

        await MountInAHurry(player);
        await player.Picture("mounted");
        // The key for picking up must be refused while he rides.
        await player.Press(Key.G);
        await player.See("You can't act right now.");
        await RideTo(player, square, "he rides back to the square");
        // The three goals lie on one line along Z, 170 before the bridge, on it and 140 behind it,
        // so the way leads across.
        await RideTo(player, Vale.BridgeAt - new Vector3(0, 0, 170), "he rides to the bridge");
        await RideTo(player, Vale.BridgeAt, "and onto it");
        await player.Picture("bridge");
        await RideTo(player, Vale.BridgeAt + new Vector3(0, 0, 140), "and over it");
        // Kept to see later that he mounts the same horse again and that it goes home.
        var horse = VillageSteps.Me.RidingOn!;
        await player.Until(() => !horse.IsMoving, "the horse stands");
        // Beside the bridge are the walls of the gully.
        Scene.Current.First<ZyrCameraRig>()?.TurnToward(horse.Position + new Vector3(0, 0, 100));
        // Up rides where the camera looks, so the camera needs this time to turn.
        await player.Pause(0.7);
        var begin = horse.Position;
        // The key stays down until it is let go below, once the horse has gone more than 40.
        player.Host.Window.Script.Key(Key.Up, true);
        await player.Until(() => Vector3.Distance(begin, horse.Position) > 40, "it obeys the keys");
        player.Host.Window.Script.Key(Key.Up, false);
        await player.Until(() => !horse.IsMoving, "also when they are let go");
        await player.Pause(0.5);
        await player.Tap("Pet Ride");
        await player.Until(static () => VillageSteps.Me.RidingOn == null, "he dismounts");
        await player.Pause(1);
        await player.Picture("on-foot");
        await player.Press(Key.Home);
        await player.Until(() => VillageSteps.Me.RidingOn == horse, "and mounts again");
        World.AutoPathTo(Names.Regions.Village, square.X, square.Z);
        // He must be under way before the next key, as the refusal to dismount is given to a
        // moving horse.
        await player.Until(() => horse.IsMoving, "it carries him back", 60);
        await player.Press(Key.Home);
        await player.See("Stop before you dismount.");
        await player.Picture("running");
        // Both have to hold: the path is done, and the horse has come to a stand.
        await player.Until(() => !World.AutoPathBusy && !horse.IsMoving, "he rides to the square", 60);
        await player.Tap("Pet Ride");
        await player.Until(static () => VillageSteps.Me.RidingOn == null, "he dismounts there");
        await player.Press(Key.PageUp);
        await player.Until(() => horse.Gone || horse.Disappearing, "and the horse goes home");

        await player.Call(Names.Objects.Contract, Names.Objects.Guardsman);
        var guardsman = VillageSteps.Nearest(Names.Objects.Guardsman)!;
        await player.LookFromTheSide(guardsman);
        await player.Picture("guardsman");
        await player.Press(Key.PageUp);
        await player.Until(() => guardsman.Gone || guardsman.Disappearing, "so does a hired man");
    }

    /// <summary>
    /// Level and experience are compared together: from level 2 to 3 with 0 points both times still
    /// counts as learning. It is null while no such pet is out.
    /// </summary>
    static (byte Level, long Exp)? Learned => WorldSteps.World!.Services.Models.Pets.First(CosKind.AttackPet) is { } wolf ? (wolf.Level, wolf.Exp) : null;

    /// <summary>Mounts while he still bends down for something.</summary>
    static async Task MountInAHurry(Player player)
    {
        var bag = World.Inventory!;
        await player.Press(Key.I);
        await player.Pause(0.5);
        var potions = bag.FindInBag(Names.Objects.Potion);
        // Lets go at a quarter of the width and three tenths of the height, outside the bag: in a
        // window of 1000 by 500 at 250, 150.
        await player.Drag((await player.See($"Slot {potions}")).ScreenArea.Center, new(player.Host.Window.Width * 0.25f, player.Host.Window.Height * 0.3f));
        await player.See("drop");
        await player.Agree();
        await player.Until(() => bag.Get(potions) == null, "potions lie on the ground");
        await player.Press(Key.I);
        // Until the bag is closed, the key picks up nothing.
        for (var tries = 0; tries < 5 && !VillageSteps.Me.Picking; tries++)
        {
            // Pressed again only if he hasn't bent down within two seconds, at most five times.
            await player.Press(Key.G);
            await player.Pause(2, unless: static () => VillageSteps.Me.Picking);
        }
        await player.Until(static () => VillageSteps.Me.Picking, "he bends down for them");
        // Must come while he still bends down, so nothing may be put between this and the wait
        // above.
        await player.Press(Key.Home);
        await player.Until(static () => VillageSteps.Me.RidingOn is { RefObjId: Names.Objects.Horse }, "and sits on his horse already");
        await player.Pause(0.7);
    }

    /// <summary>Heals and feeds it; then it falls and is woken.</summary>
    static async Task CareFor(Player player, ZyrEntity wolf)
    {
        var pet = WorldSteps.World!.Feature<ZyrCosFeature>()!.Find(wolf.UniqueId)!;
        // What the wolf has before it is cared for; broth and meat must each raise one of the two.
        var (health, hunger) = (pet.Hp, pet.Hgp);
        // Calling the horse makes it the chosen pet, and the broth has to find the wolf all the
        // same.
        await player.Call(Names.Objects.Bridle, Names.Objects.Horse);
        await player.Use(Names.Objects.Broth);
        await player.Until(() => pet.Hp > health, "broth heals it, though he has chosen the horse");
        await player.Press(Key.I);
        await player.Use(Names.Objects.Meat);
        await player.Until(() => pet.Hgp > hunger, "meat feeds it");
        await player.Press(Key.I);
        player.Practice.Servers.StrikeDownPets();
        await player.Until(() => wolf.Dead, "it falls");
        await player.Picture("fallen");
        // The herb is used once the body is gone, when the wolf is left just in its collar.
        await player.Until(() => wolf.Gone || wolf.Disappearing, "its body is gone");
        await player.Use(Names.Objects.Herb);
        await player.Picture("herb");
        // The herb wants to know for whom it is, and the collar in the bag is the answer.
        await player.Tap($"Slot {World.Inventory!.FindInBag(Names.Objects.Collar)}");
        await player.See("Do you want to use it?");
        await player.Press(Key.Enter);
        await player.Until(static () => World.Inventory!.Get(World.Inventory.FindInBag(Names.Objects.Collar)) is { CosState: Rests }, "it wakes");
        await player.Picture("woken");
        await player.Press(Key.I);
        await player.Call(Names.Objects.Collar, Names.Objects.TameWolf);
        // The wolf was called last, so the horse must be chosen before the key can mount it.
        World.Models.Pets.Select(World.Models.Pets.First(CosKind.Horse)!.UniqueId);
        await player.Press(Key.Home);
        await player.Until(static () => VillageSteps.Me.RidingOn is { RefObjId: Names.Objects.Horse }, "he mounts the horse");
        // Dismounts again, because he has to bend down for potions on foot afterwards.
        await player.Press(Key.Home);
        await player.Until(static () => VillageSteps.Me.RidingOn == null, "and dismounts");
    }

    /// <summary>
    /// He must be riding already. After at most 20 tries of up to a second each, the last wait
    /// decides whether he has arrived.
    /// </summary>
    static async Task RideTo(Player player, Vector3 goal, string what)
    {
        // Right after something else a horse doesn't set out yet.
        for (var tries = 0; tries < 20 && !IsThere(); tries++)
        {
            // A horse under way is left alone; a new order is given when it stands. The goal takes
            // his own height, so that only the way across the ground counts.
            if (!VillageSteps.Me.RidingOn!.IsMoving)
                World.WalkTo(goal with { Y = VillageSteps.Me.Position.Y });
            await player.Pause(1, unless: IsThere);
        }
        await player.Until(IsThere, what);

        // Height is left out: 10 and 20 away across the ground is about 22.4 and near enough, 15
        // and 20 is exactly 25 and is not.
        bool IsThere() => (VillageSteps.Me.Position - goal) is var way && new Vector2(way.X, way.Z).Length() < 25;
    }
}
