using ZyrMobile.Practice.Files;
using ZyrMobile.Practice.Lobby;
using ZyrMobile.Practice.Servers;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Play;

/// <summary>
/// The practice world while one program plays in it: a game folder, servers and a place for what the program
/// remembers. Programs that run at the same time each get their own.
/// </summary>
public sealed class PracticeRun : IDisposable
{
    /// <summary>Servers on which people play: they make their characters themselves, while journeys find some.</summary>
    public const string ForPeople = nameof(ServerSwitches.NoCharacters);

    /// <summary>Under this key the game remembers a folder that its player chose.</summary>
    const string GameFolderKey = "ZyrMobile.ClientRoot";

    readonly FileStream held;
    readonly string place;

    /// <param name="afresh">Begin with nothing remembered, so that every run is the same.</param>
    /// <param name="installed">The game finds its files; otherwise its folder is empty.</param>
    /// <param name="signed">As players start it: the game keeps its files beside what it remembers, and a publisher offers them.</param>
    /// <param name="name">Of the place, where later runs must find it again; without it any free one serves.</param>
    /// <param name="join">Gateway port of servers that run already: the game plays there, and this run's own have nothing to do.</param>
    /// <param name="phone">The guide speaks to somebody with a finger.</param>
    public PracticeRun(string switches, bool afresh, bool installed = true, bool signed = false, string? name = null, int? join = null, bool phone = false)
    {
        (held, place) = Hold(name);
        var (files, remembered) = (Path.Combine(place, "files"), Path.Combine(place, "player"));
        if (PracticeFolder.Make(files))
        {
            Console.WriteLine($"The practice world is ready in {files}");
            Emptied(Path.Combine(place, "mirror"));
        }
        if (afresh && Directory.Exists(remembered))
            Directory.Delete(remembered, recursive: true);

        Servers = new(switches);
        IsGuest = join != null;
        ClientInfoFiles.WriteRegions(new(files), Servers.Switches.Regions);
        ClientInfoFiles.WritePort(files, join ?? Servers.Gateway.Port);
        LobbyFiles.WriteMerged(files, Servers.Switches.Merged);
        TextTables.WriteFor(new(files), phone);
        DataFolder = Directory.CreateDirectory(remembered).FullName;
        if (signed)
        {
            (Files, GameFolder) = (files, DataFolder);
            Publisher = new(files, Directory.CreateDirectory(Path.Combine(place, "mirror")).FullName, Servers);
            return;
        }
        (Files, GameFolder) = (files, installed ? files : Emptied(Path.Combine(place, "installing")));
        var preferences = new Preferences(Path.Combine(remembered, Preferences.FileName));
        preferences.Set(GameFolderKey, GameFolder);
        preferences.Save();
    }

    public PracticeServers Servers { get; }

    /// <summary>The game plays on somebody else's servers.</summary>
    public bool IsGuest { get; }

    /// <summary>Only where the game starts as players do.</summary>
    public PracticePublisher? Publisher { get; }

    /// <summary>All files of the practice world.</summary>
    public string Files { get; }

    /// <summary>Where the game looks for them.</summary>
    public string GameFolder { get; }
    public string DataFolder { get; }

    /// <summary>The place remembers accounts, characters and their things from now on.</summary>
    /// <param name="goOn">Those of the last run are there again.</param>
    public void KeepAccounts(bool goOn) => Servers.Remember(Path.Combine(place, "accounts.json"), goOn);

    public void Dispose()
    {
        Publisher?.Dispose();
        Servers.Dispose();
        held.Dispose();
    }

    static string Emptied(string folder)
    {
        if (Directory.Exists(folder))
            Directory.Delete(folder, recursive: true);
        return Directory.CreateDirectory(folder).FullName;
    }

    static (FileStream Held, string Place) Hold(string? name)
    {
        for (var number = 1; ; number++)
        {
            var place = Path.Combine(AppContext.BaseDirectory, "practice", name ?? $"{number}");
            Directory.CreateDirectory(place);
            try
            {
                return (new(Path.Combine(place, "held"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None), place);
            }
            catch (IOException) when (name == null && number < 100)
            {
                // Another program plays there.
            }
            catch (IOException) when (name != null)
            {
                throw new ArgumentException($"Another program plays in the place \"{name}\" already: end it first, or choose another --place.");
            }
        }
    }
}
