/*
 * Checks a server configuration's text and gives back one message per line that can't be used, or
 * an empty list. Problems first splits the text into numbered lines and gathers the region names,
 * because a line may refer to a region further down. The local functions then judge one line at a
 * time with those names at hand. The small checks share one convention: null means the value will
 * do, a text says what is wrong with it.
 */
using System.Globalization;
using ZyrMobile.Client;
using ZyrMobile.IO;
using ZyrMobile.Net;

namespace ZyrMobile.Release;

/// <summary>
/// Finds what can't be right among the lines of a server configuration before they are signed. A game passes over what it
/// doesn't understand: a slip of the pen would lock its player out without a word.
/// </summary>
public static class ServerConfigLines
{
    /// <param name="build">The newest program that players can get.</param>
    /// <returns>A text for each such line, with its number.</returns>
    public static IReadOnlyList<string> Problems(string text, int build)
    {
        var problems = new List<string>();
        var given = new Dictionary<string, int>();
        // Numbers are given before comments and blank lines drop out, so they match what an editor
        // shows. In a line without "=" IndexOf gives -1, so Key and Value both hold the whole
        // line.
        var lines = text.Split('\n', StringSplitOptions.TrimEntries)
            .Select(static (line, index) => (Number: index + 1, Text: line, Key: line.Split('=')[0].TrimEnd(), Value: line[(line.IndexOf('=') + 1)..].TrimStart()))
            .Where(static line => line.Text is [not '#', ..]).ToList();
        // Doubles stay in this list, since Region finds a repeated name by counting it here.
        var regions = lines.Where(static line => line.Key == "region").Select(static line => line.Value.Split('|')[0].Trim()).ToList();
        foreach (var (number, line, key, value) in lines)
        {
            // A faulty line counts too: after a bad "port" line a second one is still reported.
            var times = given[key] = given.GetValueOrDefault(key) + 1;
            if (Problem(line, key, value, times) is { } problem)
                problems.Add($"line {number}, \"{line}\": {problem}");
        }
        return problems;

        string? Problem(string line, string key, string value, int times)
        {
            if (!line.Contains('='))
                return "not KEY=VALUE";
            if (!line.All(char.IsAscii))
                return "only letters of ASCII can be signed; write a host as its domain's registry does (xn--…)";
            // Each case gives the value's problem and how many lines may have the key. In
            // "appversion" the right side of ?? runs only once Number has found nothing wrong, so
            // int.Parse gets digits within range.
            var (problem, most) = key switch
            {
                "serial" => (Number(value, 0, int.MaxValue - 1), 1),
                "expires" => (Number(value, 0, DateTimeOffset.MaxValue.ToUnixTimeSeconds()) == null ? null : "no Unix time, which counts seconds", 1),
                "locale" => (Number(value, 0, byte.MaxValue), 1),
                "port" or "pingport" => (Number(value, 1, ushort.MaxValue), 1),
                "gateway" => (Host(value), SignedServerConfig.MaxGateways),
                "region" => (Region(value), ServerRegions.MaxRegions),
                "relay" => (regions.Contains(value, StringComparer.OrdinalIgnoreCase) ? null : "no region has that name", ServerRegions.MaxRegions),
                "download" => (DownloadMirrors.Normalize(value) != null ? null : "no https link", DownloadMirrors.MaxMirrors),
                "appversion" => (Number(value, 1, AppVersion.MaxCode) ??
                    (int.Parse(value, CultureInfo.InvariantCulture) > build ? $"{ReleaseSettings.FileName} has build {build}: nobody could get a program that may log in" : null), 1),
                "iosversion" => (Number(value, 1, AppVersion.MaxCode), 1),
                "apk" => (SignedServerConfig.NormalizeApkLink(value) != null ? null : "no https link to an .apk", SignedServerConfig.MaxApkLinks),
                "ios" => (SignedServerConfig.NormalizeHttpsLink(value) != null ? null : "no https link", SignedServerConfig.MaxApkLinks),
                _ => ("no game knows this key", int.MaxValue),
            };
            // The value's own problem goes first. With a most of 1, the first line passes and the
            // second is reported.
            return problem ?? (times > most ? $"more than {most} of this key" : null);
        }

        string? Region(string value)
        {
            if (!ServerRegions.TryParse(value, out var region, out var why))
                return why;
            // A region finds its own name once in the list, so only a count above 1 is a double,
            // and then each of the lines that share the name is reported.
            return regions.Count(name => name.Equals(region!.Name, StringComparison.OrdinalIgnoreCase)) > 1 ? "two regions have that name"
                : region!.Gateways.Select(Host).FirstOrDefault(static problem => problem != null);
        }
    }

    /// <summary>
    /// NumberStyles.None takes digits alone: "+5", "1,000" and an empty value fail, as does a
    /// number too large for a long.
    /// </summary>
    static string? Number(string value, long least, long most) =>
        long.TryParse(value, NumberStyles.None, CultureInfo.InvariantCulture, out var number) && number >= least && number <= most ? null : $"no number from {least} to {most}";

    /// <summary>
    /// Names and literal IP addresses both pass; an empty value doesn't.
    /// </summary>
    static string? Host(string value) =>
        Uri.CheckHostName(value) == UriHostNameType.Unknown ? "no host, such as login.example.org" : null;
}
