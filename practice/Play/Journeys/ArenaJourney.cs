/*
 * Takes a guild fight from the herald to the pay, and then two wars of the flags, one fought to
 * its end and one left by a scroll. The three parts run in a row, and each ends in the village,
 * where the next one begins. Both wars start through JoinWar, which returns while the pen is still
 * shut. Steps wait for texts, for the arena state in the services, or for what the figures around
 * him wear and do.
 */
namespace ZyrMobile.Practice.Play.Journeys;

public sealed class ArenaJourney : Journey
{
    public override string Name => "arena";
    public override string Shows => "is put down for a fight, sees how it goes in the ring, and comes home with his pay; then fetches the flag of another team out of its pen, and leaves the next war by a scroll";
    public override string Servers => "Guild, Veterans, Scrolls";

    /// <summary>
    /// They are tapped by these names in the list of members, in this order.
    /// </summary>
    static readonly string[] mates = [Names.People.Neighbour, Names.People.Strollers[0], Names.People.Strollers[1]];

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.TalkTo(Names.Objects.Herald);
        await player.Tap("Fight of guilds");
        await player.Tap("I want to fight.");
        await player.See("Go to the ring (0 of 16)");
        foreach (var (i, mate) in mates.Index())
        {
            await player.Tap(mate);
            await player.Tap("#10");
            // Index counts from 0, so the first mate makes it 1 of 16 and the third 3 of 16.
            // Waiting for the number keeps the next tap from coming before the server's answer
            // shows.
            await player.See($"Go to the ring ({i + 1} of 16)");
        }
        await player.Picture("members");
        await player.Tap("Confirm");
        await player.Tap("For points");
        await player.See("You fight for the herons");
        await player.Picture("rules");
        await player.Tap("Confirm");
        await player.See("Fight of guilds. For points. Do you want to take part?");
        await player.Press(Key.Enter);
        await player.See("Your name is on the list");

        await player.Arrive("the ring shows");
        // Being on the map is not enough; the score is looked for only when the fight runs, too.
        await player.Until(static () => WorldSteps.World!.Services.OnArenaMap && ZyrArenaFeature.Running, "the fight is on");
        await player.See("Arena score");
        await player.Pause(2);
        await player.Picture("fight");
        await player.Tap("Arena fold");
        await player.Picture("folded");
        // The second tap unfolds the score again after the picture.
        await player.Tap("Arena fold");
        await player.See("The fight is over", seconds: 40);
        await player.Picture("over");
        await player.Press(Key.Escape);
        await player.Miss("The fight is over");
        await player.Arrive("the village shows", 20);
        // Both signs of the fight must be gone before the pay is looked for.
        await player.Until(static () => !WorldSteps.World!.Services.OnArenaMap && !ZyrArenaFeature.Running, "it is over");
        await player.Until(static () => WorldSteps.World!.Services.Inventory!.Slots.Values.Any(static item => item.RefItemId == Names.Objects.RingCoin), "he was paid");
        await player.Picture("home");
        await FetchFlag(player);
        await LeaveEarly(player);
    }

    /// <summary>
    /// Goes through a whole war: uniforms, the shut pen, the key, a death and the way back, and the
    /// flag. The order matters, as the wall can be tried only before the key is found.
    /// </summary>
    static async Task FetchFlag(Player player)
    {
        // He came home behind the gate, which stands between them.
        WorldSteps.World!.Services.AutoPathTo(Names.Regions.Village, 910, 1105);
        await player.Until(static () => !WorldSteps.World!.Services.AutoPathBusy, "he goes round the gate", 40);
        await JoinWar(player);
        // Fighter finds only figures that have a model, so what they wear can be checked from here
        // on.
        await player.Until(static () => Fighter(0) != null && Fighter(1) != null, "both sides are there");
        var foe = Fighter(1)!;
        // Entry 1 is the uniform of his own side and entry 2 that of the other.
        await player.Until(() => VillageSteps.Me.Wears(Names.Models.Uniforms[1].Man) && foe.Wears(Names.Models.Uniforms[2].Man), "each side wears its uniform");
        Scene.Current.First<ZyrCameraRig>()?.TurnToward(foe.Position);
        await player.Pause(1);
        await player.Picture("teams");

        // Nobody gets into the pen before one has its key.
        var pen = VillageSteps.Everybody().Find(static one => one.RefObjId == Names.Objects.PenGate)!;
        // The goal lies 50 units behind the gate along Z, so the straight way to it leads through
        // the wall.
        var flag = pen.Position + new Vector3(0, 0, 50);
        WorldSteps.World!.Services.WalkTo(flag);
        await player.Pause(4);
        await player.Picture("wall");
        // After four seconds of walking he must still stand before the gate: with the gate at Z
        // 100 the goal is at 150, and any place beyond 100 means that the wall did not hold him.
        if (VillageSteps.Me.Position.Z > pen.Position.Z)
            throw new InvalidOperationException("He walks through the wall");
        await player.See("Avocet has the key to the flag.", 20);
        // The message alone does not do; the gate itself has to show that it is open.
        await player.Until(() => pen.WallHidden, "the wall opens");

        await player.Attack(foe);
        // He is meant to lose here, since the way back from the camp can be seen only after a
        // death.
        await player.Until(static () => VillageSteps.Me.Dead, "the foe is stronger", 40);
        await player.Tap("Rise in the camp");
        await player.See("until you are back in your camp");
        await player.Picture("fallen");
        await player.Until(static () => !VillageSteps.Me.Dead, "he is back in the camp", 20);
        // The same goal as before, now with the wall open. Walking there is all he does to win.
        WorldSteps.World!.Services.WalkTo(flag);
        await player.See("Your side has won the war of the flags!", 20);
        await player.Picture("flag");
        await player.Arrive("the village shows", 20);
    }

    /// <summary>
    /// Signs up at the juggler and waits until he stands in the ring.
    /// </summary>
    static async Task JoinWar(Player player)
    {
        await player.TalkTo(Names.Objects.Juggler);
        await player.Tap("I want to fetch flags.");
        await player.See("You will fight in the war of the flags.");
        await player.Picture("down for the war");
        await player.Arrive("the ring shows", 20);
        await player.See("Wait until the pen opens, then fetch the flag.");
    }

    static async Task LeaveEarly(Player player)
    {
        await JoinWar(player);
        await player.Press(Key.I);
        await player.Tap($"Slot {VillageSteps.PlaceOf(Names.Objects.ReturnScroll)}");
        await player.Tap("Use");
        await player.Arrive("the village shows", 20);
        // A figure without a model wears nothing yet and would pass for changed, so the model is
        // asked for first.
        await player.Until(static () => VillageSteps.Me is { Model: not null } me && !me.Wears(Names.Models.Uniforms[1].Man), "he wears his own clothes again");
        await player.Pause(3);
        await player.Picture("left");
        // Finder looks at what can be seen now. The three seconds before give a late message of
        // the war time to appear.
        if (Finder.Find("The war of the flags has begun") != null)
            throw new InvalidOperationException("The war goes on without him");
    }

    static ZyrEntity? Fighter(int number) => Somebody(Names.People.Fighters[number]);
    /// <summary>
    /// Null while nobody of that name is near or his model is not there yet, so callers wait for it
    /// before they use it.
    /// </summary>
    static ZyrEntity? Somebody(string name) => VillageSteps.Everybody().Find(one => one.DisplayName == name && one.Model != null);
}
