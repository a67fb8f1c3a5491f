using System.Diagnostics.CodeAnalysis;

namespace ZyrMobile.Data;

/// <summary>A moment for each of a few things, so that nothing grows while the bot runs: when it is full, the earliest one gives way.</summary>
/// <remarks>All of the bot's rules get the time from outside, in seconds of a clock that only goes on.</remarks>
public sealed class MacroTimes<T>(int most) where T : notnull
{
    readonly Dictionary<T, float> times = new(most);

    public bool TryGet(T key, out float time) => times.TryGetValue(key, out time);

    public void Set(T key, float time)
    {
        if (times.Count >= most && !times.ContainsKey(key) && TryFindEarliest(out var earliest))
            times.Remove(earliest);
        times[key] = time;
    }

    /// <summary>Whether its moment is still to come; one that has passed is forgotten.</summary>
    public bool Ahead(T key, float now)
    {
        if (!times.TryGetValue(key, out var time))
            return false;
        if (now >= time)
            times.Remove(key);
        return now < time;
    }

    public void Remove(T key) => times.Remove(key);
    public void Clear() => times.Clear();

    bool TryFindEarliest([MaybeNullWhen(false)] out T found)
    {
        found = default;
        var earliest = float.PositiveInfinity;
        foreach (var (key, time) in times)
            if (time <= earliest)
                (found, earliest) = (key, time);
        return times.Count > 0;
    }
}
