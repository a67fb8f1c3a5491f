using ZyrMobile.Stage.Game.Lobby;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class RepairJourney : Journey
{
    const string Damaged = "Data/regioninfo.txt", Large = "Data/prim/mtrl/mob/boar.ddj";
    // A second try comes at once and gets as much again: that is not the whole large file yet.
    const int LineBreaksAfter = 20_000;

    public override string Name => "repair";
    public override string Shows => "damaged game files are found and fetched anew, from the title's button";
    public override bool IsSigned => true;

    public override void Prepare(PracticeRun practice)
    {
        practice.Publisher!.InstallOld(practice.GameFolder);
        File.WriteAllText(Path.Combine(practice.GameFolder, Damaged), "damaged");
        File.Delete(Path.Combine(practice.GameFolder, Large));
        foreach (var file in Directory.GetFiles(Path.Combine(practice.GameFolder, "Map"), "*.t", SearchOption.AllDirectories).Take(3))
            File.Delete(file);
    }

    public override async Task Go(Player player)
    {
        var (publisher, folder) = (player.Practice.Publisher!, player.Practice.GameFolder);
        var mirror = publisher.Mirror;
        // The gateway takes any version: there is no update to fetch afterwards.
        player.Practice.Servers.Update = null;
        // A repair that was cut short holds nobody back: he asks for it again.
        await player.SeeTitle();
        if (!File.Exists(Path.Combine(folder, Large)))
        {
            (mirror.CutPath, mirror.CutAfter) = ("repair/" + Large, LineBreaksAfter);
            await player.ToLogin();
            await player.Tap("Repair");
            await player.See("Check the game files and repair them?");
            await player.Picture("question");
            await AskForUpdate(player);
            await player.See("Check the game files and repair them?");
            await player.Tap("Button Repair");
            player.Say("checking");
            await player.See("No internet connection.", seconds: 60);
            await player.Picture("cut");
            player.Say("half repaired");
            mirror.CutAfter = long.MaxValue;
            await player.Tap("Try again");
        }
        await player.Until(static () => Finder.Find("Repair complete") != null || Finder.Find("CPSTitle") != null, "repaired", seconds: 60);
        await player.Picture("repaired");
        await player.SeeTitle();
        await publisher.Check(folder);
    }

    /// <summary>The gateway comes back with a newer version; the player's answer goes before it.</summary>
    static async Task AskForUpdate(Player player)
    {
        var servers = player.Practice.Servers;
        servers.Update = player.Practice.Publisher!.Updates.Update;
        servers.Gateway.DropAll();
        await player.Until(static () => Scene.Current.First<TitleScreen>()?.GatewayTask?.Invoke() is { IsFaulted: true }, "the gateway wants an update");
        await player.Frames(5);
        servers.Update = null;
    }
}
