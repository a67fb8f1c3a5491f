using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Learning skills and raising masteries.</summary>
public static class SkillLearnProtocol
{
    public const ushort LearnSkillRequest = 0x70A1, RaiseMasteryRequest = 0x70A2, LearnSkillResponse = 0xB0A1, RaiseMasteryResponse = 0xB0A2;

    /// <summary>Levels that a request asks for.</summary>
    public const byte MasteryStep = 1;

    const byte Done = 1, Refused = 2;

    /// <param name="Id">The skill or mastery.</param>
    /// <param name="Level">The mastery's new one.</param>
    /// <param name="Error">0 for a refusal that gave no reason.</param>
    public readonly record struct LearnResult(bool Success, uint Id, byte Level, ushort Error);

    /// <param name="skillId">The next level's, not that of the chain.</param>
    public static Packet LearnSkill(uint skillId)
    {
        var packet = new Packet(LearnSkillRequest);
        packet.WriteUInt32(skillId);
        return packet;
    }

    public static Packet RaiseMastery(uint mastery)
    {
        var packet = new Packet(RaiseMasteryRequest);
        packet.WriteUInt32(mastery);
        packet.WriteUInt8(MasteryStep);
        return packet;
    }

    public static LearnResult ReadSkillLearned(Packet packet) => Read(packet, hasLevel: false);
    public static LearnResult ReadMasteryRaised(Packet packet) => Read(packet, hasLevel: true);

    /// <summary>Text of a refusal; null or empty for one that isn't told.</summary>
    public static string? SkillErrorKey(ushort code) => code switch
    {
        0x3403 => "UIIT_STT_SKILL_LEARN_STR_INSUFFICIENCY",
        0x3404 => "UIIT_STT_SKILL_LEARN_INT_INSUFFICIENCY",
        0x340A => "UIIT_STT_SKILL_POINT_INSUFFICIENCY",
        _ => null,
    };

    public static string? MasteryErrorKey(ushort code) => code switch
    {
        0x3802 => "UIIT_STT_SKILL_POINT_INSUFFICIENCY_MASTERY",
        0x3804 => "UIIT_STT_SKILL_LEARN_MASTERY_LIMIT",
        0x3805 => "",
        _ => null,
    };

    /// <summary>Quick places with the level below a skill's; to be asked before <see cref="ApplyLearned"/>.</summary>
    public static IReadOnlyList<int> SlotsOfLevelBelow(MyCharacter? me, SkillTree? tree, uint skillId)
    {
        if (me == null || tree?.Get(skillId) is not { } skill || tree.Level(skill.GroupId, skill.Level - 1) is not { } below)
            return [];
        return [.. me.Hotkeys.Where(key => key.Type == HotkeyProtocol.KindSkill && key.Data == below.Id && WeaponSetLayout.RoleOf(key.Slot) == WeaponSetLayout.Role.Skill)
            .Select(static key => (int)key.Slot).Distinct()];
    }

    /// <summary>Puts a skill in place of its lower levels; false when nothing is new.</summary>
    public static bool ApplyLearned(MyCharacter? me, SkillTree? tree, uint skillId)
    {
        if (me == null || skillId == 0 || me.Skills.Contains(skillId))
            return false;
        if (tree?.Get(skillId) is { } skill)
            me.Skills.RemoveAll(id => tree.Get(id) is { } known && known.GroupId == skill.GroupId && known.Level < skill.Level);
        if (me.Skills.Count >= SkillTree.MaxLearned)
            return false;
        me.Skills.Add(skillId);
        return true;
    }

    public static void ApplyMastery(MyCharacter? me, uint mastery, byte level)
    {
        if (me != null && mastery != 0 && (me.Masteries.Count < SkillTree.MaxMasteries || me.Masteries.ContainsKey(mastery)))
            me.Masteries[mastery] = level;
    }

    static LearnResult Read(Packet packet, bool hasLevel) => packet.ReadUInt8() switch
    {
        Done => new(true, packet.ReadUInt32(), hasLevel ? packet.ReadUInt8() : (byte)0, 0),
        Refused when packet.RemainingRead() >= sizeof(ushort) => new(false, 0, 0, packet.ReadUInt16()),
        _ => default,
    };
}
