namespace ZyrMobile.Practice.Play.Journeys;

public sealed class ConsoleJourney : Journey
{
    public override string Name => "console";
    public override string Shows => "a game master makes a wolf, has a word completed, comes back to a place that he has named, and repeats a line";
    public override string Servers => "GameMaster";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await Open(player);
        await player.See("C:>");
        await player.Pause(0.5);

        // The list finds the wolf's code name.
        await player.Type("/zoe wol");
        await player.Press(Key.F2);
        await player.See("CIFPopupListCtrl");
        await player.Picture("list");
        await player.Tap(Names.Objects.WolfCode);
        await player.Miss("CIFPopupListCtrl");
        await player.Pause(0.2);
        await player.Type(" 2");
        await player.Press(Key.Enter);
        await player.Until(static () => Wolves() == 2, "two wolves are there");
        await player.Picture("wolves");

        await Run(player, "/addwp here");
        await player.See("New WP : here");
        await Run(player, "~Mind the wolves!");
        await player.See("Mind the wolves!");
        await Run(player, "/posto 168 97 960 0 1330");
        await Arrive(player, static () => Wolves() == 0);
        await player.Picture("away");
        await Run(player, "/wp here");
        await Arrive(player, static () => Wolves() == 2);

        // The wolves are five lines up.
        for (var i = 0; i < 5; i++)
            await player.Press(Key.Up);
        await player.Press(Key.Enter);
        await player.Until(static () => Wolves() == 4, "two more have come");
        await player.Picture("more");
        await player.Press(Key.Escape);
        await player.Miss("C:>");
    }

    static int Wolves() => VillageSteps.Everybody().Count(static one => one.RefObjId == Names.Objects.Wolf && !one.Dead && VillageSteps.Away(one) < 60);

    static async Task Open(Player player)
    {
        player.Host.Window.Script.Key(Key.Shift, down: true, KeyModifiers.Shift);
        await player.Type("~");
        player.Host.Window.Script.Key(Key.Shift, down: false);
        await player.See("C:>");
        await player.Until(() => player.IsTyping, "one can type");
    }

    static async Task Run(Player player, string line)
    {
        await player.Type(line);
        await player.Press(Key.Enter);
        await player.Pause(0.3);
    }

    static async Task Arrive(Player player, Func<bool> isThere)
    {
        await player.Until(() => ZyrLoadingScreen.Current == null && WorldSteps.World is { IsReady: true } && isThere(), "he has gone there");
        await player.Until(() => player.IsTyping, "one can still type");
    }
}
