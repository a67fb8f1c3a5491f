using System.Globalization;
using ZyrMobile.Client;

namespace ZyrMobile.Net;

/// <summary>
/// Rules of the regions a player can log in through. A latency list has one entry a region, in milliseconds;
/// an entry without a value stands for a region that did not answer.
/// </summary>
public static partial class ServerRegions
{
    public const int MaxRegions = 8, MaxNameLength = 24, MaxGateways = 4, MaxHostLength = 253;

    /// <summary>Name of the region of a service that has no others.</summary>
    public const string OnlyRegion = "Kestrava";

    /// <summary>In place of a time, for a region that did not answer.</summary>
    public const string ClosedText = "Closed";

    /// <summary>Milliseconds by which a relay must beat a direct region to be picked first.</summary>
    public const int RelayMargin = 15;

    /// <summary>Reads "name|gateway,gateway|port"; the port may be left out.</summary>
    public static bool TryParse(string? text, out Division? region, out string? why)
    {
        region = null;
        why = Parse(text, out var parsed);
        if (why is not null)
            return false;
        region = parsed;
        return true;
    }

    public static bool ValidName(string? name) =>
        !string.IsNullOrEmpty(name) && name.Length <= MaxNameLength && name.Trim().Length == name.Length
        && name.All(c => char.IsLetterOrDigit(c) || c is '-' or ' ');

    public static bool ValidHost(string? host) =>
        !string.IsNullOrEmpty(host) && host.Length <= MaxHostLength
        && host.All(c => char.IsAsciiLetterOrDigit(c) || c is '-' or '.' or ':');

    public static ushort PortOf(Division? region, ushort defaultPort) =>
        region is { Port: not 0 } ? region.Port : defaultPort;

    /// <summary>Where to connect for a server that the gateway named.</summary>
    public static string? RouteHost(bool relay, string? gatewayHost, string? serverHost) =>
        relay && !string.IsNullOrWhiteSpace(gatewayHost) ? gatewayHost : serverHost;

    public static int Lowest(IReadOnlyList<int?>? latencies) => Lowest(latencies, _ => true);

    public static bool Choosable(IReadOnlyList<int?>? latencies, int index) =>
        latencies is null || index < 0 || index >= latencies.Count || latencies[index] is not null;

    public static int IndexOf(IReadOnlyList<Division?>? regions, string? name)
    {
        if (regions is null || string.IsNullOrEmpty(name))
            return -1;
        for (var i = 0; i < regions.Count; i++)
        {
            if (string.Equals(regions[i]?.Name, name, StringComparison.OrdinalIgnoreCase))
                return i;
        }
        return -1;
    }

    /// <summary>The saved region, else the quickest, else the first; -1 without regions.</summary>
    public static int Pick(IReadOnlyList<Division?>? regions, string? saved, IReadOnlyList<int?>? latencies)
    {
        if (regions is null || regions.Count == 0)
            return -1;
        var index = IndexOf(regions, saved);
        if (index < 0)
            index = FirstPick(regions, latencies);
        return index >= 0 && index < regions.Count ? index : 0;
    }

    public static int FirstPick(IReadOnlyList<Division?>? regions, IReadOnlyList<int?>? latencies)
    {
        bool IsRelay(int i) => regions is not null && i < regions.Count && regions[i] is { Relay: true };

        var direct = Lowest(latencies, i => !IsRelay(i));
        var relay = Lowest(latencies, IsRelay);
        if (relay < 0 || direct < 0)
            return Math.Max(relay, direct);
        return (long)latencies![relay]!.Value + RelayMargin < latencies[direct]!.Value ? relay : direct;
    }

    static int Lowest(IReadOnlyList<int?>? latencies, Func<int, bool> counts)
    {
        var best = -1;
        for (var i = 0; i < (latencies?.Count ?? 0); i++)
        {
            if (latencies![i] is { } ms && counts(i) && (best < 0 || ms < latencies[best]))
                best = i;
        }
        return best;
    }

    static string? Parse(string? text, out Division region)
    {
        region = new();
        if (string.IsNullOrEmpty(text))
            return "empty";
        var fields = text.Split('|');
        if (fields.Length is not (2 or 3))
            return "not name|gateways|port";
        region.Name = fields[0].Trim();
        if (!ValidName(region.Name))
            return "bad name";
        foreach (var host in fields[1].Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            if (!ValidHost(host))
                return "bad gateway " + host;
            if (region.Gateways.Count == MaxGateways)
                return $"more than {MaxGateways} gateways";
            if (!region.Gateways.Contains(host))
                region.Gateways.Add(host);
        }
        if (region.Gateways.Count == 0)
            return "no gateway";
        var port = fields.Length == 3 ? fields[2].Trim() : "";
        if (port.Length == 0)
            return null;
        if (!ushort.TryParse(port, NumberStyles.None, CultureInfo.InvariantCulture, out var number) || number == 0)
            return "bad port";
        region.Port = number;
        return null;
    }
}
