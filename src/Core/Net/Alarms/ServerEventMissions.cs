using System.Globalization;
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>The missions of the whole server whose reward runs.</summary>
public sealed class ServerEventMissions
{
    public const string Picture = @"icon\item\etc\etc_japan_event_giftbox.ddj";
    public const int MaxMissions = 64;

    const byte Rewarded = 1;
    const int MsPerSecond = 1000, MsPerMinute = 60_000, Minute = 60;

    readonly Dictionary<uint, ServerEventMission> byKey = [];

    public int Count => byKey.Count;
    public IReadOnlyCollection<uint> Keys => byKey.Keys;
    public ServerEventMission? Get(uint key) => byKey.GetValueOrDefault(key);
    public void Remove(uint key) => byKey.Remove(key);
    public void Clear() => byKey.Clear();

    /// <summary>Takes up which missions run and which have ended.</summary>
    /// <param name="added">Gets those that weren't known.</param>
    /// <param name="removed">Gets the keys of those that have ended.</param>
    /// <returns>False for a notice of something else, or one that is cut short.</returns>
    public bool Apply(Packet packet, List<ServerEventMission> added, List<uint> removed)
    {
        var read = new KeepReader(packet);
        switch (read.U8())
        {
            case ServerEventProtocol.TypeAdd:
                for (var left = Math.Min(read.U32(), ServerEventProtocol.MaxEntries); left > 0 && !read.Missed; left--)
                    if (ReadOne(read) is { } mission && byKey.Count < MaxMissions && byKey.TryAdd(mission.Key, mission))
                        added.Add(mission);
                return !read.Missed;
            case ServerEventProtocol.TypeRemove:
                read.U32(); // its name
                var key = read.U32();
                if (!read.Missed && byKey.Remove(key))
                    removed.Add(key);
                return !read.Missed;
            default:
                return false;
        }
    }

    /// <summary>What a mission brings, and for how long still.</summary>
    public static string Tooltip(ServerEventMission? mission, long msLeft, Func<string, string?>? texts)
    {
        if (mission == null)
            return "";
        var name = ServerEventProtocol.NameKey(mission.Mission);
        var exp = mission.ExpPercent == 0 ? "" : string.Create(CultureInfo.InvariantCulture, $"{T("UIIT_STT_JOBEXP", "Experience")} {mission.ExpPercent}%");
        var skill = mission.SkillExpPercent == 0 ? "" : string.Create(CultureInfo.InvariantCulture, $"{T("PARAM_SEXP", "Skill Experience Point")} {mission.SkillExpPercent}%");
        var bonus = exp != "" && skill != "" ? $"{exp}\n{skill}" : exp + skill;
        var left = Math.Max(msLeft, 0);
        var time = mission is { SecondsLeft: not 0, TotalSeconds: >= Minute }
            ? string.Create(CultureInfo.InvariantCulture, $"{left / MsPerMinute}{T("PARAM_MINUTE", "Minute")} {Seconds(left % MsPerMinute)}")
            : Seconds(left);
        return $"{T(name, name)}\n\n{bonus}\n\n{T("UIIT_STT_REMAIN_TIME", "Remaining time")} {time}";

        string Seconds(long ms) => string.Create(CultureInfo.InvariantCulture, $"{ms / MsPerSecond}{T("PARAM_SECOND", "Second")}");
        string T(string key, string fallback) => texts?.Invoke(key) is { Length: > 0 } text ? text : fallback;
    }

    /// <summary>Null for one that brings nothing now.</summary>
    static ServerEventMission? ReadOne(KeepReader read)
    {
        var (mission, key) = (read.U32(), read.U32());
        if (read.U8() != Rewarded)
            return null;
        var (total, exp, skill, left) = (read.U32(), Percent(read.U32()), Percent(read.U32()), read.U32());
        return read.Missed ? null : new(mission, key, total, left, exp, skill);
    }

    // Sent as a share of the usual experience.
    static int Percent(uint bits)
    {
        var percent = MathF.Round(BitConverter.UInt32BitsToSingle(bits) * 100);
        return percent is > 0 and < int.MaxValue ? (int)percent : 0;
    }
}
