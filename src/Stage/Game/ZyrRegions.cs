using ZyrMobile.Client;
using ZyrMobile.Stage.Game.Lobby;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// The region that the player logs in through, where the service has several, and how quickly each one answers. For the
/// main thread; measuring runs beside it.
/// </summary>
public static class ZyrRegions
{
    public const string Key = "ZyrMobile.Region";

    public const double ProbeEvery = RegionProbe.Every;

    static ClientInfo? measured;
    static int?[] pings = [];
    static Task probe = Task.CompletedTask;
    static double probedAt = double.NegativeInfinity;

    /// <summary>The name of the chosen region, empty before the first choice.</summary>
    public static string Saved => Preferences.Current.Get(Key, "");

    public static bool Probing => !probe.IsCompleted;

    /// <summary>There is a choice to make.</summary>
    public static bool Shown(ClientInfo? info) => info?.Divisions.Count > 1;

    public static void Save(string? name)
    {
        Preferences.Current.Set(Key, name ?? "");
        Preferences.Current.Save();
    }

    /// <summary>-1 where there is no choice or none was made.</summary>
    public static int SavedIndex(ClientInfo? info) => Shown(info) ? ServerRegions.IndexOf(info!.Divisions, Saved) : -1;

    /// <summary>Milliseconds a region, without a value for one that did not answer; null before this client information was measured.</summary>
    public static int?[]? Pings(ClientInfo? info) => info != null && info == measured && info.Divisions.Count == pings.Length ? pings : null;

    /// <summary>Measures all regions where the last measurement is older than <see cref="ProbeEvery"/>.</summary>
    public static Task Probe(ClientInfo? info)
    {
        if (!Shown(info))
            return Task.CompletedTask;
        if (Probing || info == measured && Clock.Real - probedAt < ProbeEvery)
            return probe;
        probedAt = Clock.Real;
        return probe = Measure(info!);
    }

    /// <summary>The next <see cref="Probe"/> measures whatever came before.</summary>
    public static void ProbeAgain() => probedAt = double.NegativeInfinity;

    /// <summary>The region to log in through: the chosen one, else the quickest; -1 where there is no choice.</summary>
    public static async Task<int> ChooseAsync(ClientInfo? info)
    {
        if (!Shown(info))
            return -1;
        var measuring = Probe(info);
        if (SavedIndex(info) < 0)
            await measuring;
        // The player may have chosen meanwhile.
        if (SavedIndex(info) is >= 0 and var saved)
            return saved;
        var index = ServerRegions.Pick(info!.Divisions, null, Pings(info));
        var name = info.Divisions[index].Name;
        Save(name);
        Log.Info($"[ZyrMobile] region: first pick {name} by the lowest ping, a relay one by more than {ServerRegions.RelayMargin} ms ({Describe(info, Pings(info))})");
        return index;
    }

    /// <summary>The region of an index, or the only one there is.</summary>
    public static Division? Target(ClientInfo? info, int region) => info?.Divisions switch
    {
        { } divisions when region >= 0 && region < divisions.Count => divisions[region],
        [var only] => only,
        _ => null,
    };

    /// <summary>Whether a region takes connections now; null where that can't be told.</summary>
    public static async Task<bool?> Answers(ClientInfo? info, int region)
    {
        if (Target(info, region) is not { } target)
            return null;
        try
        {
            return await Task.Run(() => RegionProbe.ProbeAsync(target, info!.GatewayPort, RegionProbe.DefaultTimeout, default, info.PingPort)) != null;
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] region: the check of {target.Name} failed: {failure.Message}");
            return null;
        }
    }

    public static string Describe(ClientInfo? info, IReadOnlyList<int?>? pings) => string.Join(", ",
        (info?.Divisions ?? []).Select((region, i) => $"{region.Name} {(i < pings?.Count ? ServerRegions.PingText(pings[i]) : "?")}"));

    /// <summary>Under this key the lobby remembers the server last chosen in a region.</summary>
    public static string RecentServerKey(string region) => $"{TitleScreen.RecentServerKey}.{region}";

    static async Task Measure(ClientInfo info)
    {
        try
        {
            var regions = info.Divisions.ToArray();
            var answers = await Task.Run(() => RegionProbe.ProbeAllAsync(regions, info.GatewayPort, RegionProbe.DefaultTimeout, default, info.PingPort));
            (measured, pings) = (info, answers);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] region: the probe failed: {failure.Message}");
        }
    }
}
