using ZyrMobile.IO;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class FirstInstallJourney : Journey
{
    public override string Name => "first-install";
    public override string Shows => "a new player downloads the game, over a line that breaks once";
    public override bool IsSigned => true;

    public override async Task Go(Player player)
    {
        var mirror = player.Practice.Publisher!.Mirror;
        mirror.Pause = TimeSpan.FromMilliseconds(6);
        // A run that was killed near its end has nothing left to download.
        await player.Until(static () => Finder.Find("Download") != null || Finder.Find("CPSTitle") != null, "the question or the title");
        if (Finder.Find("Download") != null)
        {
            await player.Picture("question");
            await player.Tap("Download");
            if (Finder.Find("Map.zip") == null && await Reaches(player, "Downloading game files"))
            {
                await player.Pause(1);
                await player.Picture("downloading");
                player.Say("half downloaded");
                mirror.CutAfter = 0;
                if (await Reaches(player, "No internet connection."))
                    await player.Picture("cut");
                mirror.CutAfter = long.MaxValue;
                mirror.Pause = default;
            }
            if (await Reaches(player, "Installing game files"))
                player.Say("unpacking");
        }
        await player.See("CPSTitle", seconds: 60);
        await player.Until(() => !GameInstaller.IsPending(player.Practice.GameFolder), "the game is whole");
        await player.Pause(1);
        await player.Picture("title");
    }

    /// <summary>Waits for a text, or for what comes behind it on a fast machine.</summary>
    static async Task<bool> Reaches(Player player, string text)
    {
        await player.Until(() => Finder.Find(text) != null || Finder.Find("Install complete") != null || Finder.Find("CPSTitle") != null, text, seconds: 60);
        return Finder.Find(text) != null;
    }
}
