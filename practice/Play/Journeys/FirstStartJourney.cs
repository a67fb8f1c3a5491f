/*
 * Starts the program without game files and copies them in while it waits, first one archive and
 * then the other two. After the first, "Check again" must report what it found and stay; after the
 * last it must lead to the title.
 */
namespace ZyrMobile.Practice.Play.Journeys;

public sealed class FirstStartJourney : Journey
{
    public override string Name => "first-start";
    public override string Shows => "without game files the program says what to do, and goes on with them";
    public override bool IsInstalled => false;

    public override async Task Go(Player player)
    {
        await player.See("Game files needed");
        await player.See(player.Practice.GameFolder);
        await player.Picture("files-needed");

        // Half of the files is not enough.
        await Copy("Media");
        await player.Tap("Check again");
        await player.See("Media: found");
        await player.Picture("half-copied");
        await Copy("Data");
        await Copy("Map");
        await player.Tap("Check again");
        await player.See("CPSTitle");
        await player.Frames(5);
        await player.Picture("title");

        // Cutting off the length of the source path leaves the part below it: "/a/b" is put behind
        // the target. The source folder itself comes first with an empty rest, so the target
        // exists before files go into it. File.Copy refuses to overwrite, so an archive can be
        // copied only once.
        Task Copy(string archive) => Task.Run(() =>
        {
            var from = Path.Combine(player.Practice.Files, archive);
            var to = Path.Combine(player.Practice.GameFolder, archive);
            foreach (var folder in Directory.EnumerateDirectories(from, "*", SearchOption.AllDirectories).Prepend(from))
                Directory.CreateDirectory(to + folder[from.Length..]);
            foreach (var file in Directory.EnumerateFiles(from, "*", SearchOption.AllDirectories))
                File.Copy(file, to + file[from.Length..]);
        });
    }
}
