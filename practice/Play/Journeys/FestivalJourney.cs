using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class FestivalJourney : Journey
{
    // Windows that a key opens.
    static readonly Key[] windows = [Key.I, Key.C, Key.S, Key.A, Key.Q, Key.M, Key.P, Key.E, Key.Escape];

    // Half a screen, and the widest.
    static readonly (int Width, int Height)[] extremes = [(960, 1040), (3440, 1440)];

    public override string Name => "festival";
    public override string Shows => "market day with a contest, a pet, a party, a quest and all the server's icons: at every size of the window all can be read and pressed";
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
        var sight = new Sight(player, what =>
        {
            wrong.Add(what);
            player.Say($"WRONG: {what}");
        });
        foreach (var size in Sight.Sizes)
        {
            player.Host.Window.Resize(size.Width, size.Height);
            await player.Picture($"{size.Width}x{size.Height}");
        }
        await sight.Look(Sight.Sizes);
        // His own figures fold out where party and pet stand.
        await player.Tap("GDR_PMI_BTN_CINFO");
        await sight.Look(Sight.Sizes);
        await player.Picture("figures");
        await player.Tap("GDR_PMI_BTN_CINFO");
        foreach (var key in windows)
        {
            await player.Press(key);
            await player.Pause(0.5);
            await sight.Look(extremes);
            await player.Press(Key.Escape);
            await player.Pause(0.3);
        }
        if (wrong.Count > 0)
            throw new InvalidOperationException($"{wrong.Count} things can't be read or pressed");
    }
}
