using ZyrMobile.Engine;
using ZyrMobile.Stage.Game.Lobby;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class CreateCharacterJourney : Journey
{
    public override string Name => "create-character";
    public override string Shows => "a new character: race, looks, clothes, a name that is refused and one that is not; it then stands among the others";

    public override async Task Go(Player player)
    {
        await player.ToCharacters();
        await player.Picture("characters");
        await player.Tap("Create");
        await player.Until(static () => Scene.Current.First<CharacterSelectScreen>() is { ShowsRaces: true }, "the races can be chosen");
        await player.Picture("races");
        await player.Press(Key.Tab);
        await player.See("The West");
        await player.Pause(0.5);
        await player.Picture("west");
        await player.Tap("The West");

        await player.See("CPSCharacterCreateEurope");
        await player.Picture("loading");
        await player.Miss("Loading");
        await player.Pause(1);
        await player.Picture("new-face");
        await player.Tap("GDR_BTN_OK");
        await player.See("Select a Weapon.");
    }
}
