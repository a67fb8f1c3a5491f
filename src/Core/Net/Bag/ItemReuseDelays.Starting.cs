using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What starts and ends delays.
public sealed partial class ItemReuseDelays
{
    public const ushort SavedDelays = 0x3077, WarpState = 0x320C;

    const int DelayBytes = 8;

    /// <summary>The server let the player use an item.</summary>
    /// <param name="type">As the answer names it; the row may be another's by now.</param>
    /// <param name="country">The player's.</param>
    /// <param name="abnormal">His abnormal states.</param>
    public void OnItemUsed(TypeId type, RefObject? row, bool healsByPercent, int country, uint abnormal, double now)
    {
        if (row?.Type != type)
            row = null;
        var ownMs = row == null ? 0 : OwnMs(row);
        if (ownMs > 0)
            StartOwn(row!, ownMs, ownMs, now);
        if (PotionCooldowns.StartedBy(type, healsByPercent, country, abnormal, out var group, out var ms, ownMs > 0))
            StartGroup(group, ms, now);
        else if (type.IsEtc)
            switch (type.T3, type.T4)
            {
                case (Hunting, 2) when row?.CodeName == AutomobCodeName:
                    StartGroup(AutomobGroup, now);
                    break;
                case (Scroll, var kind) when ownMs == 0 && ScrollGroup(kind) is not 0 and var scroll:
                    StartGroup(scroll, now);
                    break;
                case (Warp, 3):
                    StartGroup(WarpGroup, now);
                    break;
                case (Call, _):
                    StartGroup(OtherGroup, now);
                    break;
            }
    }

    public void OnSkillCast(SkillInfo? skill, double now)
    {
        Skills.OnCast(skill, now);
        if (skill is { CoolTimeKey: not 0 })
            Start(coolTimes, skill.CoolTimeKey, skill.ReuseDelayMs, skill.ReuseDelayMs, now);
    }

    /// <summary>Who takes a job suit off can't wear it again at once.</summary>
    public void OnTakenOff(TypeId type, double now)
    {
        if (JobSuitRules.FromSuit(type) != JobSuitRules.None)
            StartGroup(JobSuitGroup, now);
    }

    /// <summary>A new life begins with nothing drunk.</summary>
    public void OnDied()
    {
        for (var group = 0U; group <= LastDrinkGroup; group++)
            groups.Remove(group);
    }

    /// <summary>A teleport ends the lock of job suits.</summary>
    public void OnReset() => groups.Remove(JobSuitGroup);

    /// <returns>Whether the notice was about these delays.</returns>
    public bool OnWarpState(Packet packet, double now)
    {
        const int leastBytes = 6;
        const byte warps = 2, shortWarp = 3, longWarp = 4;

        if (packet.RemainingRead() < leastBytes || packet.ReadUInt8() != warps)
            return false;
        var state = packet.ReadUInt8();
        if (state is not (shortWarp or longWarp))
            return false;
        var seconds = packet.ReadInt32();
        var group = state == shortWarp ? WarpGroup : LongWarpGroup;
        if (seconds > 0)
            Put(groups, (uint)group, Clamp(seconds * 1000L), GroupMs(group), now);
        return true;
    }

    /// <summary>The server remembers delays from before.</summary>
    /// <returns>How many count here.</returns>
    public int OnSavedDelays(Packet packet, Func<uint, RefObject?> items, Func<uint, SkillInfo?> skills, double now)
    {
        var taken = 0;
        foreach (var (id, leftMs) in Read())
            if (items(id) is { Item: not null } row && leftMs > 0)
            {
                StartOwn(row, leftMs, Math.Max(OwnMs(row), leftMs), now);
                taken++;
            }
        foreach (var (id, leftMs) in Read())
            if (skills(id) is { } skill && leftMs > 0)
            {
                taken++;
                if (skill.CoolTimeKey == 0)
                {
                    Skills.OnSaved(skill, leftMs, now);
                    continue;
                }
                Start(coolTimes, skill.CoolTimeKey, leftMs, skill.ReuseDelayMs, now);
                Skills.StartKey(skill.CoolTimeKey, leftMs, skill.ReuseDelayMs, now);
            }
        return taken;

        List<(uint Id, int LeftMs)> Read()
        {
            List<(uint, int)> records = [];
            if (packet.RemainingRead() > 0)
                for (int count = packet.ReadUInt8(); count > 0 && packet.RemainingRead() >= DelayBytes; count--)
                    records.Add((packet.ReadUInt32(), packet.ReadInt32()));
            return records;
        }
    }

    static int Clamp(long ms) => (int)Math.Clamp(ms, 0, MaxMs);

    void StartOwn(RefObject row, int leftMs, int totalMs, double now)
    {
        var key = OwnKey(row);
        Start(key.Store == ReuseStore.CoolTime ? coolTimes : refItems, key.Value, leftMs, totalMs, now);
        if (key.Store == ReuseStore.CoolTime)
            Skills.StartKey((byte)key.Value, leftMs, totalMs, now);
    }

    void StartGroup(int group, double now) => StartGroup(group, GroupMs(group), now);

    // A lock that begins again replaces the one before, also when that is only over and not yet forgotten.
    void StartGroup(int group, int ms, double now)
    {
        if (ms > 0)
            Put(groups, (uint)group, ms, ms, now);
    }

    // Several items and skills may share a delay, which runs on unharmed.
    void Start(Dictionary<uint, Entry> book, uint key, int leftMs, int totalMs, double now)
    {
        if (!book.TryGetValue(key, out var known) || known.Left(now) == 0)
            Put(book, key, leftMs, totalMs, now);
    }

    void Put(Dictionary<uint, Entry> book, uint key, int leftMs, int totalMs, double now)
    {
        if (book.Count >= MaxEntries && !book.ContainsKey(key))
            Prune(now);
        if (book.Count < MaxEntries || book.ContainsKey(key))
            book[key] = new(Clamp(totalMs), Clamp(leftMs), now);
    }
}
