using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class FestivalJourney : Journey
{
    // Half a laptop, half a screen, a usual window, and the widest.
    static readonly (int Width, int Height)[] sizes = [(960, 540), (960, 1040), (1280, 720), (3440, 1440)];

    public override string Name => "festival";
    public override string Shows => "market day with a contest, a pet, a party, a quest and all the server's icons: all can be read and pressed";
    public override string Servers => "Pack, Pets, Scrolls, MarketDay=1, News=0";

    static WorldServices World => WorldSteps.World!.Services;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.See("News from Hollowbrook");
        await player.Press(Key.Escape);
        await player.TakeErrand();
        await player.Press(Key.Q);
        await player.Tap("#8");
        await player.Pause(0.5);
        await player.Press(Key.Q);
        await player.Call(Names.Objects.Collar, Names.Objects.TameWolf);
        foreach (var name in (string[])[Names.People.Neighbour, .. Names.People.Talkers])
        {
            var companion = VillageSteps.Everybody().Find(one => one.DisplayName == name)!;
            World.Select(companion.UniqueId);
            World.Send(World.InParty ? PartyProtocol.Invite(companion.UniqueId) : PartyProtocol.Create(companion.UniqueId, 4));
            await player.Until(() => World.IsPartyMember(name), $"{name} comes along");
        }
        player.Practice.Servers.Say(ChatProtocol.Receive, (byte)ChatType.Private, EventMessage.Sender, $"{EventMessage.EventTimer}|3600");

        List<string> wrong = [];
        var sight = new Sight(what =>
        {
            wrong.Add(what);
            player.Say($"WRONG: {what}");
        });
        foreach (var size in sizes)
        {
            player.Host.Window.Resize(size.Width, size.Height);
            await player.Picture($"{size.Width}x{size.Height}");
        }
        player.Host.Window.Resize(1280, 720);
        await player.Pause(0.3);
        sight.Look();
        await player.Tap("GDR_PMI_BTN_CINFO");
        await player.Picture("figures");
        await player.Tap("GDR_PMI_BTN_CINFO");
        if (wrong.Count > 0)
            throw new InvalidOperationException($"{wrong.Count} things can't be read or pressed");
    }
}
