namespace ZyrMobile.Net;

/// <summary>How long the skills of one pet still last. All times are seconds of one clock, which runs on while nobody sees the pet.</summary>
public sealed class PetSkillTimes
{
    public const int MaxEntries = 64;

    readonly SortedList<uint, (int Seconds, double Since)> all = [];

    public int Count => all.Count;

    /// <param name="ms">Time left; below 0 a known one stays as it is.</param>
    public void Set(uint skill, int ms, double now)
    {
        if (all.ContainsKey(skill) ? ms >= 0 : all.Count < MaxEntries)
            all[skill] = (Math.Max(0, ms) / 1000, now);
    }

    /// <summary>0 for a skill that isn't timed.</summary>
    public int SecondsOf(uint skill, double now) => all.TryGetValue(skill, out var time) ? Left(time, now) : 0;

    /// <summary>The time of the skill with the lowest number.</summary>
    public bool TryFirst(double now, out int seconds)
    {
        seconds = all.Count > 0 ? Left(all.GetValueAtIndex(0), now) : 0;
        return all.Count > 0;
    }

    public bool RemoveFirst()
    {
        if (all.Count == 0)
            return false;
        all.RemoveAt(0);
        return true;
    }

    static int Left((int Seconds, double Since) time, double now) => (int)Math.Max(0, time.Seconds - Math.Floor(now - time.Since));
}
