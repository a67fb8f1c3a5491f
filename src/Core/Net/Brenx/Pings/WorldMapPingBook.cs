namespace ZyrMobile.Net;

/// <summary>The pings that show, the oldest first, and when the player may ping again. Times are seconds.</summary>
public sealed class WorldMapPingBook
{
    readonly List<Kept> pings = new(WorldMapPingProtocol.MaxPings);

    /// <summary>When the server passed on my last ones.</summary>
    double? partyAt, guildAt;

    public IReadOnlyList<Kept> Pings => pings;

    /// <returns>False for a ping of an unknown kind.</returns>
    public bool Add(in WorldMapPing ping, string? myName, double now)
    {
        if (ping.Type is not (WorldMapPingProtocol.TypeParty or WorldMapPingProtocol.TypeGuild))
            return false;
        var isMine = !string.IsNullOrEmpty(myName) && myName == ping.Name;
        if (pings.Count == WorldMapPingProtocol.MaxPings)
            pings.RemoveAt(0);
        pings.Add(new(ping, isMine, now));
        if (isMine && ping.Type == WorldMapPingProtocol.TypeParty)
            partyAt = now;
        else if (isMine)
            guildAt = now;
        return true;
    }

    /// <summary>Drops what has shown long enough.</summary>
    public void Prune(double now, int timeoutMs)
    {
        var limit = Math.Max(timeoutMs, 0) / 1000.0;
        for (var i = pings.Count - 1; i >= 0; i--)
            if (now - pings[i].Made > limit)
                pings.RemoveAt(i);
    }

    /// <summary>Whole seconds until the player may ping again.</summary>
    public int WaitSeconds(byte type, double now, int cooldownMs)
    {
        var last = type switch { WorldMapPingProtocol.TypeParty => partyAt, WorldMapPingProtocol.TypeGuild => guildAt, _ => null };
        if (last is not { } at || Math.Max(0, now - at) * 1000 is var elapsed && elapsed >= cooldownMs)
            return 0;
        return (int)((cooldownMs - elapsed) / 1000) + 1;
    }

    public void Clear()
    {
        pings.Clear();
        (partyAt, guildAt) = (null, null);
    }

    public readonly record struct Kept(WorldMapPing Ping, bool Mine, double Made);
}
