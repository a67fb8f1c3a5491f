using ZyrMobile.IO;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class UpdateJourney : Journey
{
    public override string Name => "update";
    public override string Shows => "last month's game is brought up to date, over a line that breaks once";
    public override bool IsSigned => true;

    public override void Prepare(PracticeRun practice)
    {
        practice.Publisher!.InstallOld(practice.GameFolder);
        practice.Publisher!.Updates.CutAfterFiles = 1;
    }

    public override async Task Go(Player player)
    {
        var (updates, folder) = (player.Practice.Publisher!.Updates, player.Practice.GameFolder);
        updates.Pause = TimeSpan.FromMilliseconds(20);
        var done = Path.Combine(folder, GamePatcher.StateDir, GamePatcher.DoneFile);
        var before = File.Exists(done) ? File.ReadAllLines(done).Length : 0;
        if (updates.CutAfterFiles == 1)
        {
            await player.See("No internet connection.", seconds: 60);
            await player.Picture("cut");
            player.Say("one file updated");
            updates.CutAfterFiles = int.MaxValue;
            await player.Tap("Try again");
        }
        var large = Path.Combine(folder, GamePatcher.StateDir, "1.part");
        await player.Until(() => new FileInfo(large) is { Exists: true, Length: > 1 << 20 } || Finder.Find("CPSTitle") != null, "half updated", seconds: 60);
        await player.Picture("updating");
        await player.Until(static () => Finder.Find("Update complete") != null || Finder.Find("CPSTitle") != null, "updated", seconds: 60);
        await player.Picture("updated");
        if (updates.Served > 0 && before + updates.Served != updates.Update.Files.Count)
            throw new InvalidOperationException($"{before} files were in place, but {updates.Served} were downloaded");
        await player.SeeTitle();
        await player.Practice.Publisher.Check(folder);
    }
}
