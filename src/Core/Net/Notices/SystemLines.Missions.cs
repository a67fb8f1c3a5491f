using System.Globalization;
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// Missions that all players of the server fulfil together, and what they win by it.
public static partial class SystemLines
{
    /// <summary>Rewards that a character may know at most.</summary>
    public const int MostRewards = 4096;

    public const byte RewardExpUp = 1, RewardBuff = 2, RewardMonster = 3;

    // Those of a buff that can name it, and how; the first that it has counts.
    static readonly (int Code, string Key)[] buffNames =
    [
        (SkillParams.Code("gdr"), "PARAM_GOLD_DROP"), (SkillParams.Code("spi"), "PARAM_SP"),
        (SkillParams.Code("alcu"), "PARAM_ALCU"), (SkillParams.Code("luck"), "PARAM_LUCK"),
    ];

    static readonly int duration = SkillParams.Code("dura"), haste = SkillParams.Code("hste"), moreExperience = SkillParams.Code("expu");

    /// <param name="Winner">Null when nobody in particular won.</param>
    /// <param name="Kind"><see cref="RewardExpUp"/>, <see cref="RewardBuff"/> or <see cref="RewardMonster"/>.</param>
    /// <param name="Exp">Shares of the usual experience that everybody gets beside it.</param>
    /// <param name="What">The buff's skill, or the monster.</param>
    public readonly record struct MissionReward(uint EventId, string? Winner, uint RewardId, byte Kind, uint Seconds, float Exp, float SkillExp, uint What);

    /// <summary>A mission's reward; false for what else is told of missions.</summary>
    public static bool ReadMissionReward(Packet packet, out MissionReward reward)
    {
        const byte named = 2;

        reward = default;
        var read = new KeepReader(packet);
        if (read.U8() != ServerEventProtocol.TypeMission)
            return false;
        var (id, winner) = (read.U32(), read.U8() == named ? read.Text(NoticeProtocol.MaxTextBytes) : null);
        read.Skip(read.U8() switch { 1 => sizeof(uint), 3 => 2 * sizeof(uint), _ => 0 });
        var (rewardId, kind) = (read.U32(), read.U8());
        reward = kind switch
        {
            RewardExpUp => new(id, winner, rewardId, kind, read.U32(), Single(), Single(), 0),
            RewardBuff or RewardMonster => new(id, winner, rewardId, kind, 0, 0, 0, read.U32()),
            _ => new(id, winner, rewardId, kind, 0, 0, 0, 0),
        };
        return !read.Missed;

        float Single() => BitConverter.UInt32BitsToSingle(read.U32());
    }

    /// <summary>Keeps in mind which rewards have been announced, also before the player came.</summary>
    /// <returns>False for a notice about something else.</returns>
    public static bool ReadKnownRewards(Packet packet, HashSet<uint> rewards)
    {
        const byte running = 1;
        const int rest = 4 * sizeof(uint);

        var read = new KeepReader(packet);
        switch (read.U8())
        {
            case ServerEventProtocol.TypeRemove:
                read.Skip(sizeof(uint));
                var gone = read.U32();
                if (!read.Missed)
                    rewards.Remove(gone);
                return true;
            case ServerEventProtocol.TypeAdd:
                for (var left = read.U32(); left > 0 && !read.Missed; left--)
                {
                    read.Skip(sizeof(uint));
                    var (reward, state) = (read.U32(), read.U8());
                    if (state != running)
                        continue;
                    read.Skip(rest);
                    if (!read.Missed && rewards.Count < MostRewards)
                        rewards.Add(reward);
                }
                return true;
            default:
                return false;
        }
    }

    /// <param name="skillParams">The parameters of a skill; null for an unknown one.</param>
    /// <param name="isNew">More experience is announced only once.</param>
    /// <param name="sound">A file that plays with it.</param>
    public static string? MissionRewardLine(in MissionReward reward, NoticeTexts texts, Func<uint, IReadOnlyList<int>?> skillParams, bool isNew, out string? sound)
    {
        const int minute = 60, minuteMs = 60_000;

        var name = texts.T(ServerEventProtocol.NameKey(reward.EventId));
        sound = null;
        switch (reward.Kind)
        {
            case RewardExpUp when isNew:
                sound = InterfaceSounds.MissionDone;
                return texts.Fill("UIIT_MSG_SERVER_EVENT_CLEAR", name, reward.Seconds / minute,
                    Joined(Rate("UIIT_STT_JOBEXP", reward.Exp), Rate("PARAM_SEXP", reward.SkillExp)));
            case RewardMonster:
                sound = InterfaceSounds.MissionMonster;
                return texts.Fill("UIIT_MSG_SERVER_EVENT_CLEAR_RECALL", name, texts.ObjectName(reward.What));
            case RewardBuff:
                var parameters = skillParams(reward.What);
                var (minutes, bonus) = (ValueOf(parameters, duration) / minuteMs, BuffBonus(parameters, texts));
                return reward.Winner == null
                    ? texts.Fill("UIIT_MSG_SERVER_EVENT_CLEAR", name, minutes, bonus)
                    : texts.Fill("UIIT_MSG_SERVER_EVENT_WINER", reward.Winner, name, minutes, bonus);
            default:
                return null;
        }

        string Rate(string key, float rate) => rate > 0 ? $"{texts.T(key)} {(rate * 100).ToString("F0", CultureInfo.InvariantCulture)}" : "";
    }

    static string BuffBonus(IReadOnlyList<int>? parameters, NoticeTexts texts)
    {
        foreach (var (code, key) in buffNames)
            if (SkillParams.HasAny(parameters, code))
                return $"{texts.T(key)} {ValueOf(parameters, code)}";
        if (SkillParams.HasAny(parameters, moreExperience))
            return Joined(Share("UIIT_STT_JOBEXP", 1), Share("PARAM_SEXP", 2));
        return SkillParams.HasAny(parameters, haste) ? $"{texts.T("PARAM_HSTE")} {ValueOf(parameters, haste)}" : "";

        string Share(string key, int number) => ValueOf(parameters, moreExperience, number) is not 0 and var value ? $"{texts.T(key)} {value}" : "";
    }

    static string Joined(string first, string second) => $"{first} {second}".Trim();

    static int ValueOf(IReadOnlyList<int>? parameters, int code, int number = 1) => TeleportAim.ParamValue(parameters, code, number, out var value) ? value : 0;
}
