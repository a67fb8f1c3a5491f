/*
 * Renames a character whose name exists twice after two servers were merged. It first tries a name
 * that is taken, to see the refusal, and then a free one in the same form. Finding the character
 * under the new name ends the journey.
 */
namespace ZyrMobile.Practice.Play.Journeys;

public sealed class MergedServerJourney : Journey
{
    const string NewName = "Hazel";

    public override string Name => "merged-server";
    public override string Shows => "two servers became one: a character whose name is there twice gets a new one";
    public override string Servers => "Merged";

    public override async Task Go(Player player)
    {
        await player.ToCharacters();
        await player.See("Two servers became one");
        await player.Picture("notice");
        await player.Tap("GDR_BTN_SUACCEPT");
        await player.Miss("Two servers became one");
        await player.Picture("names-to-change");

        await player.TapCharacter(Names.Account.Man + "@2");
        await player.See("GDR_BTN_CNACCEPT");
        // The name of the other character of this account, chosen because it must be refused.
        await player.Fill("GDR_EDIT_AFTERNAME", Names.Account.Woman);
        await player.Tap("GDR_BTN_CNCHECK");
        await player.See("That name is taken.");
        await player.Picture("name-taken");
        await player.Tap("GDR_BTN_NDOK");
        await player.Tap("GDR_EDIT_AFTERNAME");
        // Selects the refused name, so that typing replaces it instead of adding to it.
        await player.Press(Key.A, KeyModifiers.Shortcut);
        await player.Type(NewName);
        await player.Tap("GDR_BTN_CNACCEPT");
        await player.Miss("GDR_BTN_CNACCEPT");
        await player.SeeCharacters();
        await player.TapCharacter(NewName);
        await player.Picture("renamed");
    }
}
