namespace ZyrMobile.Net;

/// <summary>Through which the page of the auto party reaches the bot.</summary>
public interface IMacroAutoPartySource
{
    /// <summary>Changed in place.</summary>
    MacroAutoPartySettings Settings { get; }

    /// <summary>Others have taken their place.</summary>
    event Action? Reloaded;
    IEnumerable<string> PlayersInView();
    void Line(string text);

    /// <summary>0 when the server gives none.</summary>
    int ServerMaxLevel { get; }
    IReadOnlyList<string> DefaultTitles { get; }
}
