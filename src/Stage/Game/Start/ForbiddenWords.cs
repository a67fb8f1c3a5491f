using ZyrMobile.IO;

namespace ZyrMobile.Stage.Game;

/// <summary>The game's table of forbidden words, from which names, guilds and the chat each make a filter.</summary>
static class ForbiddenWords
{
    const string TableFile = "abusefilter.txt", OptionFile = "type.txt";

    /// <param name="parse">Gets the table's lines and where the words of the files' language begin.</param>
    /// <param name="otherwise">For files that can't be read.</param>
    public static T Read<T>(GameFileSystem? files, Func<IReadOnlyList<string?>?, int, T> parse, Func<T> otherwise)
    {
        try
        {
            var options = LobbyClientOptions.Parse(LobbyClientOptions.Decode(files?.Read("Media", OptionFile)));
            // As many lines as the filters take, which is more than those of other tables.
            var lines = TextRows.Lines(files?.Read("Media", RefObjectTable.TextDataDir + TableFile)).Take(AbuseWordList.MaxLines);
            return parse([.. lines], LobbyNameFilter.LanguageBlock(options.GetValueOrDefault("Language")));
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] {TableFile}: {failure.Message}");
            return otherwise();
        }
    }
}
