using System.Diagnostics;
using System.Globalization;

namespace ZyrMobile.Practice.Play.Journeys;

/// <summary>
/// Two programs go it at the same time. One that has the servers to itself starts the other one; those that join a
/// village by hand wait for each other.
/// </summary>
public sealed class TogetherJourney : Journey
{
    const string Jerkin = "GDR_EQUIP_SLOT_101", Free = "Slot 20";
    const float AFewSteps = 15;
    const int MostTurns = 30;

    public override string Name => "together";
    public override string Shows => "two programs in one village see each other come, walk, change clothes and go";
    public override bool TakesItsTime => true;

    public override async Task Go(Player player)
    {
        await player.ToLogin();
        await player.LogIn(user: player.Practice.IsGuest ? $"guest{Environment.ProcessId}" : Names.Account.User);
        await player.SeeCharacters();
        using var guest = player.Practice.IsGuest ? null : Invite(player.Practice.Servers.Gateway.Port);
        try
        {
            await player.EnterVillage();
            await Meet(player);
            if (guest != null)
                await player.Until(() => guest.HasExited, "his program has ended");
            if (guest is { ExitCode: not 0 })
                throw new InvalidOperationException("The other one lost his way");
        }
        finally
        {
            if (guest is { HasExited: false })
                guest.Kill();
        }
    }

    static async Task Meet(Player player)
    {
        var me = VillageSteps.Me;
        ZyrEntity? other = null;
        await player.Until(() => (other = Other(me)) != null, "the other one comes", WorldSteps.EntrySeconds);
        var (begin, worn) = (other!.Position, other.Equipment.Count);
        await Look(player, other, "comes");

        // To and fro, until both have seen it.
        var seen = false;
        for (var turn = 0; turn < 2 || !seen; turn++)
        {
            if (turn == MostTurns)
                throw new TimeoutException("The other one doesn't walk");
            var way = turn % 2 == 0 ? Key.Left : Key.Right;
            player.Host.Window.Script.Key(way, down: true);
            for (var end = Clock.UnscaledTime + 1; Clock.UnscaledTime < end; seen |= Vector3.Distance(begin, other.Position) > AFewSteps)
                await player.Frames(1);
            player.Host.Window.Script.Key(way, down: false);
        }
        player.Say("the other one walks");
        await Look(player, other, "walks");

        await player.Press(Key.I);
        await player.See("Main popup");
        await player.Pause(1);
        await player.Drag(Jerkin, Free);
        await player.Until(static () => WorldSteps.World!.Services.Inventory!.Get(20) != null, "he has taken his jerkin off");
        await player.Press(Key.I);
        await player.Until(() => other.Equipment.Count < worn, "so has the other one");
        await player.Pause(1);
        await player.Picture("changed");
        if (me.DisplayName == Names.Account.Man)
            await player.Until(() => other.Gone || other.Disappearing, "the other one goes");
    }

    static async Task Look(Player player, ZyrEntity at, string picture)
    {
        Scene.Current.First<ZyrCameraRig>()?.TurnToward(at.Position);
        await player.Pause(1);
        await player.Picture(picture);
    }

    static ZyrEntity? Other(ZyrEntity me) => VillageSteps.Everybody().Find(one =>
        one != me && one.Model.Lives() && one.DisplayName?.StartsWith(Names.Account.Man, StringComparison.Ordinal) == true);

    static Process Invite(int port) => Process.Start("dotnet",
        [typeof(Journey).Assembly.Location, "--journey", "together", "--join", port.ToString(CultureInfo.InvariantCulture), "--headless", "--size", "640x360", "--scale", "0.65"]);
}
