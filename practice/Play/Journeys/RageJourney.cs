/*
 * Puts on a cape, starts the rage from the face button and follows it to its end, with a wolf
 * attacked in between. The cape must be worn before the rage, as the pictures show both together.
 * The rage lasts the 10 seconds set in Servers, so whatever is put between its start and the blow
 * takes time from the fight.
 */
namespace ZyrMobile.Practice.Play.Journeys;

public sealed class RageJourney : Journey
{
    public override string Name => "rage";
    public override string Shows => "full of anger: he rages, grows and glows in his cape, strikes harder, and is himself again";
    public override string Servers => "Rage, RageSeconds=10, Wolves=2, Scrolls";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        var me = VillageSteps.Me;
        await player.Press(Key.I);
        await player.Pause(1);
        await player.Drag("Slot 17", "GDR_EQUIP_SLOT_101");
        await player.Until(static () => WorldSteps.World!.Services.Inventory!.Avatar(1) != null, "he wears a cape");
        await player.Press(Key.Escape);
        await player.Picture("angry");
        await player.Tap("Berserk face button");
        await player.Until(() => ZyrBerserkFeature.InBerserk(me), "he rages");
        await player.Picture("begins");
        await player.Pause(1);
        await player.Picture("rages");

        var wolf = await player.Spot(Names.Objects.Wolf, "a wolf");
        await player.Attack(wolf);
        await player.LookFromTheSide(wolf);
        await player.Picture("strikes");

        // Waits for the same character's rage to end by itself; nothing here stops it.
        await player.Until(() => !ZyrBerserkFeature.InBerserk(me), "the rage is over");
        await player.Pause(1.5);
        await player.Picture("over");
    }
}
