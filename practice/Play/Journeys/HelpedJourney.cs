/*
 * Lets the boar king kill him, then has him call the neighbour by name in the chat and accept the
 * rebirth she offers. The order is the test: the rebirth box opens while he is still typing, the
 * Enter must still send his words, and her offer must then take the box's place.
 */
namespace ZyrMobile.Practice.Play.Journeys;

public sealed class HelpedJourney : Journey
{
    public override string Name => "helped";
    public override string Shows => "he falls, calls the neighbour, and takes the new life that she offers";
    public override string Servers => "King";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        var king = await player.Spot(Names.Objects.BoarKing, "the boar king");
        await player.Attack(king);
        await player.Until(static () => VillageSteps.Me.Dead, "he falls", 90);
        await player.Press(Key.Enter);
        // Enter opens the chat, and the letters may follow only when he is really typing, or they
        // would go elsewhere as key presses.
        await player.Until(() => player.IsTyping, "he begins to speak");
        await player.Type($"{Names.People.Neighbour}, help!");
        // The box that opens meanwhile leaves him his Enter.
        await player.See("Rebirth box");
        await player.Press(Key.Enter);
        await player.See("Will you take the hand");
        await player.Miss("Rebirth box");
        await player.Picture("offer");
        await player.Tap("Yes");
        await player.Until(static () => !VillageSteps.Me.Dead, "he lives");
        await player.Pause(1);
        await player.Picture("lives");
    }
}
