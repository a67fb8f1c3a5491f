/*
 * Follows a fortress through a whole war and what comes after it: the application and its price,
 * the fight for the gate, then the steward's talk about points and taxes, and the works of the
 * forge. The order matters, since the later talks are tried only once his guild owns the fortress.
 * Results are checked in the client's own state, in the fortress book and the inventory, as well
 * as by words on the screen. The ways to the fortress and its sentry are shared with SiegeJourney.
 */
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class FortressJourney : Journey
{
    public override string Name => "fortress";
    public override string Shows => "applies for a war, sees his guild take a fortress, sets its taxes and has its forge work";

    /// <summary>
    /// Read anew at each use; it throws if there is no fortress feature or it has no book yet.
    /// </summary>
    static FortressBook Book => ZyrFortressFeature.Current!.Fortresses!;

    public override string Servers => "Guild, War=5";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Until(static () => Book.OwnerOf(Names.Fortresses.Heronwatch) == Names.People.HostileGuild, "others hold the fortress");
        await SiegeJourney.ToFortress(player);
        await player.TalkTo(Names.Objects.Steward);
        await player.Tap("We want to fight for a fortress.");
        await player.See("Otterholm");
        await player.Picture("application");
        await player.Tap("Apply");
        await player.See("Will you fight for Heronwatch?");
        // Read before Enter agrees to the price, because the wait below expects exactly 900 less.
        var gold = WorldSteps.World!.Services.Inventory!.Gold;
        await player.Press(Key.Enter);
        await player.Until(() => WorldSteps.World!.Services.Inventory!.Gold == gold - 900, "his guild has paid for it");
        await player.Until(static () => Book.IsWarRunning(Names.Fortresses.Heronwatch), "the war begins");
        await player.Press(Key.Escape);
        await player.Tap("GDR_PMI_FORTRESS_INFO");
        await player.See("It can be entered in");
        await player.Picture("war");
        // His guild waits for him, and strikes what he strikes.
        await SiegeJourney.BeatSentry(player);
        await player.Attack(await SiegeJourney.GoTo(player, Names.Objects.FortGate));
        // The fight goes on until the book names his guild as owner, not until the gate is seen to
        // fall.
        await player.FightUntil(static () => Book.OwnerOf(Names.Fortresses.Heronwatch) == ZyrWorld.MyGuild!.Name, "his guild breaks the gate");
        // A change of owner doesn't end the war by itself, so its end is waited for separately,
        // with up to 60 seconds.
        await player.Until(static () => !Book.IsWarRunning(Names.Fortresses.Heronwatch), "it is won", 60);

        await player.TalkTo(Names.Objects.Steward);
        await player.Picture("steward");
        await player.Tap("Who holds the fortress?");
        await player.See("We keep the gate");
        await player.Pause(0.5);
        await player.Tap("#1215");
        await player.Press(Key.Home);
        await player.Type("Come in! ");
        await player.Picture("introduction");
        await player.Tap("#1228");
        await player.Tap("What were our points spent on?");
        await player.See("the guild grew");
        await player.Picture("points");
        await player.Tap("Confirm");
        await player.Tap("Taxes of the fortress");
        await player.See("GDR_TAX_MANAGEMENT_TAXCHANGE_SLOT_MODIFY_BTN");
        await player.Pause(0.5);
        // One step of the slider has to lead to the 6% that both texts below name; another
        // starting rate would need other texts here.
        await player.Tap("GDR_SLIDER_CTRL_BTN_NEXT");
        await player.Picture("taxes");
        await player.Tap("GDR_TAX_MANAGEMENT_TAXCHANGE_SLOT_MODIFY_BTN");
        await player.See("From now on: 6%");
        await player.Picture("new-rate");
        await player.Press(Key.Enter);
        await player.See("The shops around Heronwatch now take 6% of every sale.");
        await player.Press(Key.Escape);

        await player.TalkTo(Names.Objects.Armourer);
        await player.Tap("Works of the forge");
        await player.See("Goose-feather Arrow");
        await player.Pause(0.5);
        await player.Tap("GDR_FORTRESS_MAKEITEM_SLOT_BTN_MAKE");
        await player.See("How many of these");
        await player.Type("2");
        await player.Tap("GDR_MB_MAKEITEM_WND_SLOT_BTN_CONFIRM");
        await player.Pause(1.5);
        await player.Picture("forge");
        await player.Tap("GDR_FORTRESS_MAKEITEM_SLOT_BTN_COMPLETE", seconds: 10);
        // The stack must be the 2 that was typed above, so a forge that made a single arrow would
        // not pass.
        await player.Until(static () => WorldSteps.World!.Services.Inventory!.Slots.Values.Any(static item => item is { RefItemId: Names.Objects.Arrows, Stack: 2 }), "the arrows are in the bag");
        await player.Picture("made");
        // A window that closes by itself keeps clicks from what was below it for a moment.
        var (make, sword) = ((Vector2?)null, (Vector2?)null);
        // Both points are looked up again at each try, and the last ones found are kept for the
        // tap. The sword is looked for only once the button has been found.
        await player.Until(() => (make = At("GDR_FORTRESS_MAKEITEM_SLOT_BTN_MAKE")) != null && (sword = At("Heron Sword")) != null, "the list takes clicks");
        // The same button name serves more than one line of the list. Its column is taken from the
        // button that was found and its height from the sword's name, which together give the
        // button in the sword's line.
        await player.Tap(new Vector2(make!.Value.X, sword!.Value.Y));
        await player.See("How many of these");
        await player.Type("1");
        await player.Tap("GDR_MB_MAKEITEM_WND_SLOT_BTN_CONFIRM");
        await player.Tap("GDR_FORTRESS_MAKEITEM_SLOT_BTN_COMPLETE", seconds: 10);
        // The item alone is not enough: a sword with no durability would be a broken one.
        await player.Until(static () => WorldSteps.World!.Services.Inventory!.Slots.Values.Any(static item => item is { RefItemId: Names.Objects.FineSword, Durability: > 0 }), "a whole sword is in the bag");
        await player.Press(Key.Escape);
        await player.Press(Key.A);
        await player.Tap("Action 1015");
        await player.Arrive("he is there");
        // The same action a second time must be refused, for he has only just used it.
        await player.Tap("Action 1015");
        await player.See("You came back from there not long ago.");
        await player.Picture("not again");
    }

    /// <summary>
    /// Null stands for something that is not found, which lets a wait try again instead of failing.
    /// </summary>
    static Vector2? At(string what) => Finder.Find(what) is { } found ? Finder.TapPoint(found) : null;
}
