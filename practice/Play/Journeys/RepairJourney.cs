namespace ZyrMobile.Practice.Play.Journeys;

public sealed class RepairJourney : Journey
{
    const string Damaged = "Data/regioninfo.txt";

    public override string Name => "repair";
    public override string Shows => "damaged game files are found and fetched anew, from the title's button";
    public override bool IsSigned => true;

    public override void Prepare(PracticeRun practice)
    {
        PracticePublisher.InstallOld(practice.Files, practice.GameFolder);
        practice.Servers.Update = null;
        File.WriteAllText(Path.Combine(practice.GameFolder, Damaged), "damaged");
        foreach (var file in Directory.GetFiles(Path.Combine(practice.GameFolder, "Map"), "*.t", SearchOption.AllDirectories).Take(3))
            File.Delete(file);
    }

    public override async Task Go(Player player)
    {
        player.Practice.Servers.Update = null;
        player.Practice.Publisher!.Mirror.Pause = TimeSpan.FromMilliseconds(5);
        await player.See("CPSTitle", seconds: 60);
        await player.Tap("Repair", seconds: 60);
        await player.See("Check the game files and repair them?");
        await player.Picture("question");
        await player.Tap("Button Repair");
        await player.See("Repair complete", seconds: 60);
        await player.Picture("repaired");
        await player.See("CPSTitle", seconds: 60);
        await player.Until(() => new FileInfo(Path.Combine(player.Practice.GameFolder, Damaged)).Length > 100, "the damaged file is whole");
    }
}
