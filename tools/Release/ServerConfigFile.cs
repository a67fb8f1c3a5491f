using System.Globalization;
using System.Net;
using ZyrMobile.Crypto;
using ZyrMobile.Net;
using ZyrMobile.Release;

namespace ZyrMobile.Tools;

/// <summary>The signed file that tells players' games where the servers are.</summary>
static class ServerConfigFile
{
    const string KeyFile = "publisher.key", Signed = "serverconfig.zyrcfg";

    static readonly TimeSpan Soon = TimeSpan.FromDays(30), LongestAnswer = TimeSpan.FromSeconds(15);

    public static int MakeKeys()
    {
        Ed25519.GenerateKeyPair(out var seed, out var key);
        // A lost or replaced key locks out every player whose game knows only the old one.
        var ownerOnly = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            ownerOnly.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using (var file = new StreamWriter(KeyFile, ownerOnly))
            file.WriteLine(Convert.ToBase64String(seed));
        Console.WriteLine($"{KeyFile} signs the server configuration: keep it secret, and a copy in a safe place.");
        Console.WriteLine($"For {ReleaseSettings.FileName}:\n\nkeys = {Convert.ToBase64String(key)}");
        return 0;
    }

    /// <summary>
    /// Raises the serial in the file of lines above all that players may have, and writes the signed file beside it once a
    /// player's game would take it.
    /// </summary>
    public static int Sign(string path)
    {
        if (!File.Exists(KeyFile))
            throw new InvalidDataException($"{KeyFile} is missing: ./release keys makes it");
        var seed = Convert.FromBase64String(File.ReadAllText(KeyFile).Trim());
        var settings = ReleaseSettings.Parse(File.ReadAllText(ReleaseSettings.FileName));
        var keys = settings.Keys.Select(Convert.FromBase64String).ToArray();
        if (keys.Length == 0)
            throw new InvalidDataException($"{ReleaseSettings.FileName} has no keys yet: a game could not check this file");
        var written = File.ReadAllText(path);
        var problems = ServerConfigLines.Problems(written, settings.Build);
        if (problems.Count > 0)
            throw new InvalidDataException($"{path}: nothing is signed.\n  {string.Join("\n  ", problems)}");

        var target = Path.Combine(Path.GetDirectoryName(Path.GetFullPath(path))!, Signed);
        var lines = SignedServerConfig.BumpSerial(written, out var serial, LastSerial(target, settings.Configs, keys))
            ?? throw new InvalidDataException($"{path}: the line \"serial=0\" is missing");
        var text = SignedServerConfig.Sign(lines, seed);
        var now = DateTimeOffset.UtcNow;
        var read = SignedServerConfig.VerifyAndParse(text, keys, now.ToUnixTimeSeconds(), serial);
        if (!read.Ok)
            throw new InvalidDataException($"{path}: a game would refuse this: {read.Message}");
        var expires = lines.Split('\n').Select(static line => line.Trim()).Last(static line => line.StartsWith("expires", StringComparison.Ordinal)).Split('=')[1];
        var end = DateTimeOffset.FromUnixTimeSeconds(long.Parse(expires, CultureInfo.InvariantCulture));
        if (end - now < Soon)
            Console.WriteLine($"Attention: nobody can play with it after {end:yyyy-MM-dd HH:mm} UTC");

        File.WriteAllText(path, lines);
        File.WriteAllText(target, text);
        Console.WriteLine($"{target}: serial {serial}, good until {end:yyyy-MM-dd}");
        return 0;
    }

    /// <summary>
    /// The highest serial of the file that was signed last and of those that players are offered. A game refuses each that is
    /// lower than one it took, and the list of lines may be a new one or from a backup.
    /// </summary>
    static int LastSerial(string signed, IEnumerable<(string Name, string Url)> links, byte[][] keys)
    {
        var last = File.Exists(signed) ? Serial(signed, File.ReadAllText(signed)) : 0;
        using var web = new HttpClient { Timeout = LongestAnswer };
        web.DefaultRequestHeaders.CacheControl = new() { NoCache = true };
        foreach (var (_, link) in links)
            try
            {
                last = Math.Max(last, Serial(link, web.GetStringAsync(link).GetAwaiter().GetResult()));
            }
            catch (HttpRequestException nothing) when (nothing.StatusCode == HttpStatusCode.NotFound)
            {
                // The first is still to come.
            }
            catch (Exception failure) when (failure is HttpRequestException or OperationCanceledException or InvalidOperationException)
            {
                Console.WriteLine($"Attention: {link} can't be read ({failure.GetBaseException().Message}). If players have a file from there, the new serial must not be lower than its.");
            }
        return last;

        int Serial(string place, string text)
        {
            // Also one that is over counts.
            var read = SignedServerConfig.VerifyAndParse(text, keys, nowUnix: 0, lastAcceptedSerial: 0);
            if (!read.Ok)
                Console.WriteLine($"Attention: {place} doesn't count, since no game takes it: {read.Message}");
            return read.Serial;
        }
    }
}
