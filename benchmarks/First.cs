using System.Diagnostics;
using System.Globalization;
using System.Text;
using ZyrMobile.Engine;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Play;
using ZyrMobile.Practice.Servers;
using ZyrMobile.Tools;

namespace ZyrMobile.Bench;

/// <summary>
/// What a new player waits for: the first start to the title, the first way into the world, and forty differently dressed
/// people who arrive there at once, with the program that ./release makes for Linux, beside the same one not compiled ahead.
/// Each start is a process of its own that remembers nothing, and nothing is drawn. The program is as players get it: <see cref="FirstHand"/> joins it from outside.
/// </summary>
static class First
{
    const string Platform = "linux-x64";
    const int Rounds = 3;

    /// <summary>How many arrive at once.</summary>
    public const int Guests = 40;

    const uint FirstGuest = 900_000;

    public static void Run()
    {
        if (!OperatingSystem.IsLinux())
        {
            Console.WriteLine("the first start: measured under Linux only");
            return;
        }
        var (ours, peer) = (Build("ahead", ahead: true), Build("plain", ahead: false));
        using var display = new OwnDisplay();
        using var practice = new PracticeRun("", afresh: true);
        // The first ones find no files in the system's memory.
        FirstTimes.Of(Start(ours, practice, display));
        FirstTimes.Of(Start(peer, practice, display));
        var (mine, theirs) = (new FirstTimes[Rounds], new FirstTimes[Rounds]);
        for (var round = 0; round < Rounds; round++)
            (mine[round], theirs[round]) = (FirstTimes.Of(Start(ours, practice, display)), FirstTimes.Of(Start(peer, practice, display)));
        Tell("first start to the title", static times => times.Title);
        Tell("first start to the title, longest frame", static times => times.TitleFrame);
        Tell("first entering of the world", static times => times.World);
        Tell("first entering of the world, longest frame", static times => times.WorldFrame);
        Tell("first seconds in the world, longest frame", static times => times.StayFrame);
        Tell($"{Guests} differently dressed people arrive, longest frame", static times => times.GuestsFrame);

        void Tell(string what, Func<FirstTimes, double> of)
        {
            var (ahead, plain) = (Median(mine, of), Median(theirs, of));
            Console.WriteLine(FormattableString.Invariant($"{what}: as released {ahead:0} ms, not compiled ahead {plain:0} ms, ratio {ahead / plain:0.00}"));
        }
    }

    static double Median(FirstTimes[] all, Func<FirstTimes, double> of) => all.Select(of).Order().ElementAt(Rounds / 2);

    /// <summary>Builds the program, unless that was done since its sources changed.</summary>
    static string Build(string name, bool ahead)
    {
        var folder = Path.GetFullPath(Path.Combine("out", "bench", name));
        var built = Path.Combine(folder, "built");
        var newest = Directory.EnumerateFiles("src", "*.*", SearchOption.AllDirectories)
            .Where(static file => !file.Contains("/obj/") && !file.Contains("/bin/")).Max(File.GetLastWriteTimeUtc);
        if (File.Exists(built) && File.GetLastWriteTimeUtc(built) > newest)
            return folder;
        if (Directory.Exists(folder))
            Directory.Delete(folder, recursive: true);
        if (!ReleaseBuild.Publish(Platform, folder, ahead))
            throw new InvalidOperationException($"The program couldn't be built into {folder}");
        File.WriteAllText(built, "");
        return folder;
    }

    /// <returns>What the program said.</returns>
    static string Start(string folder, PracticeRun practice, OwnDisplay display)
    {
        // A player's own folder, in which only the game's place is known.
        var home = Directory.CreateTempSubdirectory("kestrava-first");
        try
        {
            File.Copy(Path.Combine(practice.DataFolder, Preferences.FileName),
                Path.Combine(home.CreateSubdirectory(App.GameProgram.Name).FullName, Preferences.FileName));
            var start = new ProcessStartInfo(Path.Combine(folder, App.GameProgram.Name), ["--local"]) { RedirectStandardOutput = true, RedirectStandardError = true };
            start.Environment["XDG_DATA_HOME"] = home.FullName;
            start.Environment["DISPLAY"] = display.Name;
            start.Environment["DOTNET_STARTUP_HOOKS"] = typeof(First).Assembly.Location;
            OwnShare.DrawNothing(start.Environment);
            start.Environment[FirstHand.Began] = Stopwatch.GetTimestamp().ToString(CultureInfo.InvariantCulture);
            using var process = Process.Start(start)!;
            var complaints = process.StandardError.ReadToEndAsync();
            var said = new StringBuilder();
            while (process.StandardOutput.ReadLine() is { } line)
            {
                said.AppendLine(line);
                if (line == FirstHand.Expects)
                    foreach (var packet in SpawnRecords.Group([.. Enumerable.Range(0, Guests).Select(Guest)]))
                        practice.Servers.Say(packet.Opcode, packet.GetBytes());
            }
            process.WaitForExit();
            return said + complaints.Result;
        }
        finally
        {
            home.Delete(recursive: true);
        }
    }

    /// <summary>No two wear the same.</summary>
    static PracticeCharacter Guest(int number)
    {
        const int sets = 3, aRow = 8;
        var woman = number % 2 == 1;
        uint Piece(int of) => Names.Objects.ClothesOf(west: true, woman, number / of % sets);
        return new(FirstGuest + (uint)number, $"Guest{number}", woman ? Names.Objects.WomanWest : Names.Objects.ManWest)
        {
            Worn = new()
            {
                [PracticeServers.SlotChest] = Piece(2),
                [PracticeServers.SlotLegs] = Piece(2 * sets) + 1,
                [PracticeServers.SlotFeet] = Piece(2 * sets * sets) + 2,
                [PracticeServers.SlotWeapon] = (number % sets) switch { 0 => Names.Objects.WestSword, 1 => Names.Objects.WestStaff, _ => Names.Objects.WestBow },
            },
            Walk = new(900 + number % aRow * 15, 1000 + number / aRow * 15),
        };
    }

    /// <summary>A display that nobody sees.</summary>
    sealed class OwnDisplay : IDisposable
    {
        readonly Process server;

        public OwnDisplay()
        {
            server = Process.Start(new ProcessStartInfo("Xvfb", ["-displayfd", "1", "-screen", "0", "1280x720x24", "-nolisten", "tcp"])
            { RedirectStandardOutput = true, RedirectStandardError = true })!;
            Name = $":{server.StandardOutput.ReadLine()}";
        }

        public string Name { get; }

        public void Dispose()
        {
            server.Kill();
            server.WaitForExit();
            server.Dispose();
        }
    }
}

/// <summary>
/// Milliseconds of one start: until the title could be used, from the choice of a character to the village, and the longest
/// frames on both ways, in the first seconds there and while all guests arrive.
/// </summary>
readonly record struct FirstTimes(double Title, double TitleFrame, double World, double WorldFrame, double StayFrame, double GuestsFrame)
{
    const string Mark = "first times:";

    public static FirstTimes Of(string said)
    {
        var line = said.Split('\n').LastOrDefault(static line => line.StartsWith(Mark, StringComparison.Ordinal)) ??
            throw new InvalidOperationException($"The program didn't get into the world:\n{said}");
        var times = Array.ConvertAll(line[Mark.Length..].Split(' ', StringSplitOptions.RemoveEmptyEntries), static number => double.Parse(number, CultureInfo.InvariantCulture));
        return new(times[0], times[1], times[2], times[3], times[4], times[5]);
    }

    public override string ToString() => FormattableString.Invariant($"{Mark} {Title:0.0} {TitleFrame:0.0} {World:0.0} {WorldFrame:0.0} {StayFrame:0.0} {GuestsFrame:0.0}");
}
