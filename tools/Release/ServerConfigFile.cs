using System.Globalization;
using ZyrMobile.Crypto;
using ZyrMobile.Net;
using ZyrMobile.Release;

namespace ZyrMobile.Tools;

/// <summary>The signed file that tells players' games where the servers are.</summary>
static class ServerConfigFile
{
    const string KeyFile = "publisher.key", Signed = "serverconfig.zyrcfg";

    static readonly TimeSpan Soon = TimeSpan.FromDays(30);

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

    /// <summary>Raises the serial in the file of lines, and writes the signed file beside it once a player's game would take it.</summary>
    public static int Sign(string path)
    {
        if (!File.Exists(KeyFile))
            throw new InvalidDataException($"{KeyFile} is missing: ./release keys makes it");
        var seed = Convert.FromBase64String(File.ReadAllText(KeyFile).Trim());
        var lines = SignedServerConfig.BumpSerial(File.ReadAllText(path), out var serial) ?? throw new InvalidDataException($"{path}: the line \"serial=0\" is missing");
        var text = SignedServerConfig.Sign(lines, seed);
        var keys = ReleaseSettings.Parse(File.ReadAllText(ReleaseSettings.FileName)).Keys.Select(Convert.FromBase64String).ToArray();
        if (keys.Length == 0)
            throw new InvalidDataException($"{ReleaseSettings.FileName} has no keys yet: a game could not check this file");
        var now = DateTimeOffset.UtcNow;
        var read = SignedServerConfig.VerifyAndParse(text, keys, now.ToUnixTimeSeconds(), serial);
        if (!read.Ok)
            throw new InvalidDataException($"{path}: a game would refuse this: {read.Message}");
        foreach (var line in read.RejectedRegions.Concat(read.RejectedDownloads).Concat(read.RejectedAppUpdate))
            Console.WriteLine($"Games pass over: {line}");
        var expires = lines.Split('\n').Select(static line => line.Trim()).Last(static line => line.StartsWith("expires", StringComparison.Ordinal)).Split('=')[1];
        var end = DateTimeOffset.FromUnixTimeSeconds(long.Parse(expires, CultureInfo.InvariantCulture));
        if (end - now < Soon)
            Console.WriteLine($"Attention: nobody can play with it after {end:yyyy-MM-dd HH:mm} UTC");

        var target = Path.Combine(Path.GetDirectoryName(Path.GetFullPath(path))!, Signed);
        File.WriteAllText(path, lines);
        File.WriteAllText(target, text);
        Console.WriteLine($"{target}: serial {serial}, good until {end:yyyy-MM-dd}");
        return 0;
    }
}
