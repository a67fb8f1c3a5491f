namespace ZyrMobile.Practice.Play.Journeys;

public sealed class DeleteAndRestoreJourney : Journey
{
    public override string Name => "delete-and-restore";
    public override string Shows => "a character is deleted, sits down to wait for it, is restored after all and enters the world";

    public override async Task Go(Player player)
    {
        await player.ToCharacters();
        await player.TapCharacter(Names.Account.Woman);
        await player.Picture("chosen");
        await player.Tap("GDR_BTN_DELETE");
        await player.See("seven days");
        await player.Picture("sure");
        await player.Tap("GDR_BTN_WACCEPT");
        await player.See("GDR_BTN_RECOVERY");
        await player.SeeChosen(Names.Account.Woman);
        await player.Pause(2);
        await player.Picture("waits");

        await player.Tap("GDR_BTN_OVERVIEW");
        await player.SeeCharacters();
        await player.Picture("sits-among-the-others");
        await player.TapCharacter(Names.Account.Woman);
        await player.Tap("GDR_BTN_RECOVERY");
        await player.Tap("GDR_BTN_WACCEPT");
        await player.See("GDR_BTN_DELETE");
        await player.SeeChosen(Names.Account.Woman);
        await player.Picture("restored");
        await player.Tap("GDR_BTN_START");
        await player.Miss("CPSCharacterSelect", CharacterSteps.SceneSeconds);
    }
}
