using ZyrMobile.Client;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class UpdateJourney : Journey
{
    public override string Name => "update";
    public override string Shows => "last month's game is brought up to date, over a line that breaks once";
    public override bool IsSigned => true;

    public override void Prepare(PracticeRun practice)
    {
        PracticePublisher.InstallOld(practice.Files, practice.GameFolder);
        practice.Publisher!.Updates.CutAfterFiles = 1;
    }

    public override async Task Go(Player player)
    {
        if (player.Practice.Publisher!.Updates.CutAfterFiles == 1)
        {
            await player.See("No internet connection.", seconds: 60);
            await player.Picture("cut");
            player.Practice.Publisher.Updates.CutAfterFiles = int.MaxValue;
        }
        await player.See("Update complete", seconds: 60);
        await player.Picture("updated");
        await player.See("CPSTitle", seconds: 60);
        await player.Until(() => Version() == PracticePublisher.NewVersion, "the files have the new version");
        await player.Pause(1);
        await player.Picture("title");

        uint Version() => ClientInfo.ParseVersion(File.ReadAllBytes(Path.Combine(player.Practice.GameFolder, "Media", "sv.t")));
    }
}
