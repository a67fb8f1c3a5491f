/*
 * Installs the game from a practice mirror that is slowed, cut off and mended again, and checks
 * the installed folder at the end. It also copes with a folder where an earlier run left
 * downloaded or even finished files: the question about downloading is tried only if it shows.
 * Progress is measured on the disk, by the sizes of the files in the download folder, and not by
 * what the screen says.
 */
using ZyrMobile.IO;
using ZyrMobile.Stage.Game.Updater;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class FirstInstallJourney : Journey
{
    public override string Name => "first-install";
    public override string Shows => "a new player downloads the game, over a line that breaks once";
    public override bool IsSigned => true;

    const string Question = "Game files need to be downloaded";

    public override async Task Go(Player player)
    {
        var (publisher, folder) = (player.Practice.Publisher!, player.Practice.GameFolder);
        var mirror = publisher.Mirror;
        mirror.Pause = TimeSpan.FromMilliseconds(6);
        var zips = Path.Combine(folder, GameInstaller.DownloadDir);
        var before = Downloaded();
        player.SayWhen(() => GameInstaller.IsPending(folder), "unpacking");

        // A run that was killed after its download has nothing left to ask.
        await player.Until(static () => Shows(Question, "Installing game files", "CPSTitle"), "the game has started");
        if (Shows(Question))
        {
            var whole = GameManifest.Parse(File.ReadAllText(publisher.ManifestPath)).Zips.Sum(static zip => zip.Size);
            // The two sides must differ. With nothing downloaded the question has to name the full
            // size; with a part already there it has to name another one.
            if (before > 0 == Shows($"{Question}: {ZyrUpdaterView.Size(whole)}"))
                throw new InvalidOperationException("the question does not tell what is left to download");
            await player.Picture("question");
            await player.Tap("Download");
            // Counted from what was there before, a quarter of the full size has to arrive, so a
            // continued download must make progress as well.
            await player.Until(() => Downloaded() > before + whole / 4, "half downloaded");
            await player.Picture("downloading");
            // The pause set above keeps the download running long enough to be cut here.
            // Afterwards the cut and the pause are both lifted, and the rest comes at full speed.
            mirror.CutAfter = 0;
            await player.See("No internet connection.");
            await player.Picture("cut");
            (mirror.CutAfter, mirror.Pause) = (long.MaxValue, default);
        }
        await player.Until(static () => Shows("Install complete", "CPSTitle"), "installed", seconds: 60);
        await player.Picture("installed");
        await player.SeeTitle();
        await publisher.Check(folder);

        // The folder may not exist yet, which counts as nothing downloaded.
        long Downloaded() => Directory.Exists(zips) ? Directory.GetFiles(zips).Sum(static file => new FileInfo(file).Length) : 0;

        static bool Shows(params ReadOnlySpan<string> any)
        {
            foreach (var one in any)
                if (Finder.Find(one) != null)
                    return true;
            return false;
        }
    }
}
