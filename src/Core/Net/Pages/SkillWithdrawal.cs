using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What of the learned skills and masteries can be given back, what comes back for it, and what it costs.</summary>
public static class SkillWithdrawal
{
    /// <summary>By a potion, or by somebody who also wants gold.</summary>
    public const byte Type = 3, NpcType = 2;

    /// <summary>What he is asked for, and the server's word that he begins.</summary>
    public const byte NpcMode = NpcProtocol.ActionSkillWithdraw;
    public const ushort NpcOpen = 0x3204;
    public const string NpcPotion = "ITEM_QSP_ALL_POTION_1_01";

    const double GoldShare = 0.8, GoldFactor = 80;

    public enum SlotState : byte { Withdrawable = 5, Kept = 6, NotLearned = 7 }

    /// <param name="learned">The rows of all learned skills.</param>
    public static SlotState StateOf(TreeSkill? skill, IReadOnlyList<TreeSkill> learned) =>
        skill == null ? SlotState.NotLearned : SkillLimit(skill, learned) > 0 ? SlotState.Withdrawable : SlotState.Kept;

    /// <summary>How many levels can be taken before another skill lacks its ground.</summary>
    public static int SkillLimit(TreeSkill? skill, IReadOnlyList<TreeSkill> learned)
    {
        if (skill == null)
            return 0;
        var needed = 0;
        foreach (var other in learned)
            for (var i = 0; i < other.RequiredChains.Count; i++)
                if (other.RequiredChains[i] == skill.GroupId)
                    needed = Math.Max(needed, other.RequiredLevels[i]);
        return Math.Max(0, skill.Level - needed);
    }

    public static int MasteryLimit(uint mastery, int level, IReadOnlyList<TreeSkill> learned)
    {
        var needed = 0;
        foreach (var skill in learned)
            if (skill.Mastery == mastery)
                needed = Math.Max(needed, skill.MasteryLevel);
        return Math.Max(0, level - needed);
    }

    public static bool MasteryButtonShown(uint mastery, int level, IReadOnlyList<TreeSkill> learned) => level >= 1 && MasteryLimit(mastery, level, learned) > 0;

    public static uint SkillPointsBack(SkillTree tree, TreeSkill skill, int taken) =>
        Levels(tree, skill, taken).Aggregate(0u, static (sum, level) => sum + level.Sp);

    /// <param name="costOf">What it took to raise the mastery from a level.</param>
    public static uint MasteryPointsBack(int level, int taken, Func<int, uint?> costOf)
    {
        var points = 0u;
        for (var left = level - 1; left >= 1 && left >= level - taken; left--)
            points += costOf(left) ?? 0;
        return points;
    }

    /// <summary>An NPC keeps a fifth.</summary>
    public static uint NpcPointsShown(uint points) => points - (uint)(points * 20UL / 100);

    /// <param name="levelGold">What the character's level has in the table.</param>
    public static int GoldStep(int level, int levelGold) => (int)Math.Floor((level / 10.0 + 1) * (levelGold / GoldShare * GoldFactor) + 0.5);

    public static long SkillGoldCost(SkillTree tree, TreeSkill skill, int taken, int levelGold) => Levels(tree, skill, taken).Sum(level =>
        level.Mastery != 0 ? GoldStep(level.MasteryLevel, levelGold) : level.Mastery2 != 0 ? (long)GoldStep(level.MasteryLevel2, levelGold) : 0);

    public static long MasteryGoldCost(int level, int taken, int levelGold)
    {
        var gold = 0L;
        for (var i = 0; i < taken; i++)
            gold += GoldStep(level - 1 - i, levelGold);
        return gold;
    }

    public static int PotionCount(Inventory? inventory, uint refId) =>
        inventory == null || refId == 0 ? 0 : inventory.BagSlots.Sum(slot => inventory.Get(slot) is { } item && item.RefItemId == refId ? item.Stack : 0);

    /// <summary>The quick places that held the skill follow to the level that is left, or are emptied.</summary>
    public static List<QuickSlot> QuickSlotsAfter(IEnumerable<Hotkey> hotkeys, SkillTree tree, uint answerId)
    {
        var changes = new List<QuickSlot>();
        var left = tree.Get(answerId);
        foreach (var key in answerId == 0 ? [] : hotkeys)
            if (key.Type == HotkeyProtocol.KindSkill && WeaponSetLayout.RoleOf(key.Slot) == WeaponSetLayout.Role.Skill)
            {
                if (key.Data == answerId)
                    changes.Add(new(key.Slot, HotkeyProtocol.KindEmpty, 0));
                else if (left != null && tree.Get(key.Data)?.GroupId == left.GroupId)
                    changes.Add(new(key.Slot, HotkeyProtocol.KindSkill, answerId));
            }
        return changes;
    }

    public static string? ErrorKey(ushort code) => code switch
    {
        0x7801 => "UIIT_MSG_WITHDRAW_SKILL_FAIL_NOT_LEARN",
        0x7802 => "UIIT_MSG_WITHDRAW_SKILL_FAIL_INVALID_LEVEL",
        0x7803 => "UIIT_MSG_WITHDRAW_SKILL_FAIL_UNKNOWN",
        0x7804 => "UIIT_MSG_WITHDRAW_SKILL_FAIL_NOT_ENOUGH_GOLD",
        0x7805 => "UIIT_MSG_WITHDRAW_SKILL_FAIL_NOT_ENOUGH_POTION",
        0x7806 => "UIIT_MSG_WITHDRAW_SKILL_FAIL_DEPENDANCY_LIMIT",
        _ => null,
    };

    /// <summary>The levels that go, from the top.</summary>
    static IEnumerable<TreeSkill> Levels(SkillTree tree, TreeSkill skill, int taken)
    {
        for (var i = 0; i < taken && i < skill.Level; i++)
            if (tree.Level(skill.GroupId, skill.Level - i) is { } level)
                yield return level;
    }
}
