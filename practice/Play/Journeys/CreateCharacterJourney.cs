namespace ZyrMobile.Practice.Play.Journeys;

public sealed class CreateCharacterJourney : Journey
{
    const string NewName = "Juniper";

    public override string Name => "create-character";
    public override string Shows => "a new character: race, looks, clothes, a name that is refused and one that isn't; it then stands among the others, and enters the village";

    public override async Task Go(Player player)
    {
        await player.ToCharacters();
        await player.Picture("characters");
        await player.ToRaces();
        await player.TapIdol(Names.Models.LobbyArcher);
        await player.See("GDR_TEXT_CHINA");
        await player.Picture("races");
        await player.Tap("GDR_STA_CHINA");

        await player.See("CPSCharacterCreateChina");
        await player.Miss("Loading", CharacterSteps.SceneSeconds);
        for (var spear = 0; spear < 3; spear++)
            await player.More("GDR_SLI_WEAPON");
        await player.More("GDR_SLI_PROTECTOR");
        await player.See("Felt clothes");
        await player.Fill("GDR_EDIT_NAME", NewName);
        await player.Tap("GDR_BTN_CHECK");
        await player.See("That name is free.");
        await player.Pause(1);
        await player.Picture("from-the-east");
        await player.Tap("GDR_BTN_BACK");
        await player.SeeCharacters();

        await player.ToRaces();
        await player.TapIdol(Names.Models.LobbyKnight);
        await player.Tap("GDR_STA_EUROPE");
        await player.See("CPSCharacterCreateEurope");
        await player.Picture("loading");
        await player.Miss("Loading", CharacterSteps.SceneSeconds);
        await player.Pause(1);
        await player.Picture("new-face");
        await player.Tap("GDR_BTN_OK");
        await player.See("Choose a weapon, then clothes.");
        await player.Tap("GDR_BTN_FEMALE");
        await player.More("GDR_SLI_WEAPON");
        await player.More("GDR_SLI_PROTECTOR");
        await player.More("GDR_SLI_HEIGHT");
        await player.Pause(1.2);
        await player.Picture("dressed");
        await player.Tap("GDR_BTN_ZOOM");
        await player.Pause(1.2);

        await Call("Ro wan");
        await player.Tap("GDR_BTN_CHECK");
        await player.See("only letters from A to Z");
        await player.Picture("name-refused");
        await Call(Names.Account.Man);
        await player.Tap("GDR_BTN_CHECK");
        await player.See("That name is taken.");
        await player.Picture("name-taken");
        await Call(NewName);
        await player.Tap("GDR_BTN_OK");
        await player.See("GDR_BTN_WCREATE");
        await player.Picture("sure");
        await player.Tap("GDR_BTN_WCANCEL");
        await player.Miss("GDR_BTN_WCREATE");
        await player.Tap("GDR_BTN_OK");
        await player.Tap("GDR_BTN_WCREATE");

        await player.See("CPSCharacterSelect", CharacterSteps.SceneSeconds);
        await player.SeeCharacters();
        await player.Picture("among-the-others");
        await player.TapCharacter(NewName);
        await player.Picture("chosen");

        await player.Tap("GDR_BTN_START");
        await player.SeeVillage();
        await player.Picture("in-the-village");

        async Task Call(string name)
        {
            await player.Tap("GDR_EDIT_NAME");
            await player.Press(Key.A, KeyModifiers.Shortcut);
            await player.Type(name);
        }
    }
}
