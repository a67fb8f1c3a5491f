namespace ZyrMobile.Practice.Play.Journeys;

public sealed class TitlesJourney : Journey
{
    public override string Name => "titles";
    public override string Shows => "puts a title on, achieves something by it, buys another one, and joins a party by its number";
    public override string Servers => "Pack";

    static string? Worn => VillageSteps.Me.Plate?.Title;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.CloseNews();

        await player.Tap("Menu");
        await player.Tap("Title Manager");
        await player.Tap("Lamplighter");
        await player.Tap("Update");
        await player.Until(static () => Worn == "Lamplighter", "the title stands over him");
        await player.See("Achievement Complete");
        await player.Picture("title");

        await player.Tap("Tab Buy");
        await player.Fill("Edit", "Brook Friend");
        await player.Tap("Cells");
        await player.Tap("Test");
        await player.Until(static () => Worn == "Brook Friend", "he tries a title on");
        await player.Picture("buy");
        await player.Tap("Purchase");
        await player.See("You are about to buy a custom title, do you want to proceed?");
        await player.Picture("question");
        await player.Tap("Yes");
        await player.Tap("Tab Titles");
        await player.See("Brook Friend");
        await player.Press(Key.Escape);
        await player.LookFromTheSide(VillageSteps.Everybody().First(static one => one.Plate?.Name?.EndsWith(Names.People.Neighbour, StringComparison.Ordinal) == true));
        await player.Picture("names");

        await player.Tap("Menu");
        await player.Tap("Achievements");
        await player.Tap("<Well Known>");
        await player.Picture("titles earned");
        await player.Tap("Use Title");
        await player.Until(static () => VillageSteps.Me.Plate?.Name?.StartsWith("<Well Known>", StringComparison.Ordinal) == true, "the earned title stands before his name");
        await player.Tap("Tab Achievement");
        await player.Tap("Wolf Watch");
        await player.Picture("achievements");
        await player.Tap("Filter 1");
        await player.Miss("Wolf Watch");
        await player.Picture("kind");
        await player.Press(Key.Escape);

        await player.Tap("Alarm 59004");
        await player.See("Quick Party Join");
        await player.Picture("party");
        await player.Tap("Join Party");
        await player.See("Invalid form number entered!");
        // The neighbour's own, who takes people in.
        await player.Fill("Edit", "1");
        await player.Press(Key.Enter);
        await player.Until(static () => WorldSteps.World!.Services.IsPartyMember(Names.People.Neighbour), "he joined the neighbour's party");
    }
}
