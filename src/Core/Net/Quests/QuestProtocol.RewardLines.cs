using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What a reward gives, in the order in which its window tells it.
public static partial class QuestProtocol
{
    static readonly (string Key, string Fallback, Func<QuestReward, uint> Of)[] values =
    [
        ("UIIT_STT_QUESTREWARD_EXP", "EXP", static reward => reward.Exp),
        ("UIIT_STT_QUESTREWARD_GOLD", "Gold", static reward => reward.Gold),
        ("UIIT_STT_QUESTREWARD_SPEXP", "SP EXP", static reward => reward.SkillExp),
        ("UIIT_STT_QUESTREWARD_SP", "SP", static reward => reward.SkillPoints),
        ("UIIT_STT_QUESTREWARD_AP", "AP", static reward => reward.Ap),
    ];

    /// <summary>What a reward gives beside items, without what it doesn't give.</summary>
    public static List<(string Key, string Fallback, uint Value)> RewardValueLines(QuestReward? reward) => reward is not { HasReward: true, HasGoldBlock: true } ? []
        : [.. from each in values let value = each.Of(reward) where value != 0 select (each.Key, each.Fallback, value)];
}
