/*
 * Plays two fights against the pair of wolves that the server switch asks for. The first wolf is
 * attacked through the player's own steps, with pictures of blow, bite and fall, and its loot is
 * taken before the second is sought. The second is beaten with number keys alone.
 */
using ZyrMobile.Data;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class FightJourney : Journey
{
    public override string Name => "fight";
    public override string Shows => "two wolves on the square, one by mouse and one by keys: blows, numbers, their death, and what they leave";

    public override string Servers => "Wolves=2";

    static ZyrEntity? Target => Scene.Current.First<ZyrWorld>()!.Services.Target;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        var wolf = await player.Spot(Names.Objects.Wolf, "a wolf");
        await player.Choose(wolf);
        await player.Picture("chosen");
        await player.Attack(wolf);
        await player.LookFromTheSide(wolf);
        await player.Until(() => ZyrFloatingText.ShownCount > 0, "the blow counts");
        await player.Picture("blow");
        await player.Until(() => VillageSteps.MyHealth is var (now, most) && now < most, "the wolf bites back");
        await player.Picture("bite");
        await player.Beat(wolf);
        await player.Picture("falls");
        await player.Pause(1.5);
        await player.Picture("fallen");

        // The count is taken before the key is pressed, so that the wait below has something to
        // compare with.
        var lies = Things();
        await player.Press(Key.G);
        await player.Until(() => Things() < lies, "he picks up what it left");
        await player.Picture("loot");

        wolf = await player.Spot(Names.Objects.Wolf, "the other one");
        await player.Choose(wolf);
        // At most 40 presses, 0.7 seconds apart, give him about 28 seconds; the wait after the
        // loop covers a blow that is still to land.
        for (var i = 0; i < 40 && !wolf.Dead; i++)
        {
            await player.Press(i % 2 == 0 ? Key.D1 : Key.D3);
            await player.Pause(0.7);
            if (i == 1)
                await player.Picture("by-keys");
        }
        await player.Until(() => wolf.Dead, "the other wolf falls, too");
    }

    static int Things() => VillageSteps.Everybody().Count(static one => one.Kind == SpawnKind.Item);
}
