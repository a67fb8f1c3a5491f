using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>
/// How long the player's skills still cool down. Skills and items of one key cool down together. Times of the clock are in
/// seconds, and the clock must run on through pauses, as the server's does.
/// </summary>
public sealed class SkillCoolTimes
{
    /// <summary>An entry is still found that long after its end.</summary>
    public const int LingerMs = 500;
    public const int MaxEntries = 256;

    const int LongestMs = 86_400_000;
    const ushort Cast = 0x3000, CastToo = 0x3002;

    readonly List<Entry> entries = [];

    /// <param name="SkillId">0 for what shares a key only.</param>
    readonly record struct Entry(uint SkillId, byte Key, int TotalMs, int LeftAtMs, double At)
    {
        double ElapsedMs(double now) => (now - At) * 1000;

        public bool IsPresent(double now) => ElapsedMs(now) < LeftAtMs + LingerMs;

        public int Left(double now) => ElapsedMs(now) is > 0 and var elapsed ? (int)Math.Max(0, LeftAtMs - elapsed) : LeftAtMs;
    }

    public int Count => entries.Count;

    public void OnCast(SkillInfo? skill, double now) => OnSaved(skill, skill?.ReuseDelayMs ?? 0, now);

    /// <summary>The server remembers it from before.</summary>
    public void OnSaved(SkillInfo? skill, int leftMs, double now)
    {
        if (skill != null)
            Add(skill.Id, 0, leftMs, skill.ReuseDelayMs, now);
    }

    public void StartKey(byte key, int leftMs, int totalMs, double now)
    {
        if (key != 0)
            Add(0, key, leftMs, totalMs, now);
    }

    /// <summary>Of several that hold a skill back, the one that lasts longest; a skill goes before a mere key.</summary>
    public bool Find(SkillInfo? skill, Func<uint, SkillInfo?>? lookup, double now, out int leftMs, out int totalMs)
    {
        (leftMs, totalMs) = (0, 0);
        if (skill == null)
            return false;
        var found = false;
        foreach (var entry in entries)
            if (entry.SkillId != 0 && (entry.SkillId == skill.Id
                || skill is { CoolTimeKey: not 0, Id: not 0 } && lookup?.Invoke(entry.SkillId)?.CoolTimeKey == skill.CoolTimeKey))
                Take(entry, ref leftMs, ref totalMs);
        if (leftMs == 0 && skill.CoolTimeKey != 0)
            foreach (var entry in entries)
                if (entry.SkillId == 0 && entry.Key == skill.CoolTimeKey)
                    Take(entry, ref leftMs, ref totalMs);
        return found;

        void Take(in Entry entry, ref int left, ref int total)
        {
            if (!entry.IsPresent(now) || found && entry.Left(now) <= left)
                return;
            found = true;
            (left, total) = (entry.Left(now), entry.TotalMs);
        }
    }

    /// <summary>The part of a cool-down that is left.</summary>
    public float Fraction(SkillInfo? skill, Func<uint, SkillInfo?>? lookup, double now) =>
        Find(skill, lookup, now, out var left, out var total) && total > 0 ? Math.Min(1, left / (float)total) : 0;

    public void Prune(double now)
    {
        for (var i = entries.Count - 1; i >= 0; i--)
            if (!entries[i].IsPresent(now))
                entries.RemoveAt(i);
    }

    public void Clear() => entries.Clear();

    /// <summary>Whether a cast that begins is the player's own, and of a kind that cools down.</summary>
    public static bool ReadMyCast(Packet? packet, uint myUid, out uint skillId)
    {
        const int leastBytes = 11;

        skillId = 0;
        if (packet == null || packet.RemainingRead() < leastBytes || packet.ReadUInt8() != 1 || packet.ReadUInt16() is not (Cast or CastToo))
            return false;
        var skill = packet.ReadUInt32();
        if (packet.ReadUInt32() != myUid || myUid == 0)
            return false;
        skillId = skill;
        return true;
    }

    void Add(uint skillId, byte key, int leftMs, int totalMs, double now)
    {
        Prune(now);
        var entry = new Entry(skillId, key, Math.Clamp(totalMs, 0, LongestMs), Math.Clamp(leftMs, 0, LongestMs), now);
        for (var i = 0; i < entries.Count; i++)
            if (entries[i].SkillId == skillId && entries[i].Key == key)
            {
                entries[i] = entry;
                return;
            }
        if (entries.Count < MaxEntries)
            entries.Add(entry);
    }
}

/// <summary>When the skills of a bar can be used again, as far as the bar itself saw them used. Times are seconds of one clock.</summary>
public sealed class SkillReadyTimes
{
    /// <summary>The shortest pause between two uses.</summary>
    public const int LeastMs = 500;

    const int PrunedAt = 256;

    readonly Dictionary<uint, double> readyAt = [];
    readonly List<uint> expired = [];

    public static double SecondsOf(SkillInfo skill) => Math.Max(skill.ReuseDelayMs, LeastMs) / 1000d;

    public void Start(SkillInfo skill, double now)
    {
        if (readyAt.Count >= PrunedAt)
            Prune(now);
        readyAt[skill.Id] = now + SecondsOf(skill);
    }

    /// <summary>Seconds until a skill is ready; 0 or less when it is.</summary>
    public double Left(SkillInfo skill, double now) => readyAt.TryGetValue(skill.Id, out var ready) ? ready - now : 0;

    /// <summary>Forgets what is ready again.</summary>
    public void Prune(double now)
    {
        foreach (var (id, ready) in readyAt)
            if (ready <= now)
                expired.Add(id);
        foreach (var id in expired)
            readyAt.Remove(id);
        expired.Clear();
    }
}
