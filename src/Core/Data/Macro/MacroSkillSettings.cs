using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>Skills that the bot uses with one weapon, in places that the player fills.</summary>
public sealed class MacroSkillBlock
{
    public enum AddResult : byte { Added, Listed, Full, None }

    const string WeaponKey = "weapon_Id", ShieldKey = "shield_id", SkillsKey = "skills", PlaceKey = "id", SkillKey = "skill";

    /// <summary>The row of the weapon that the skills need; 0 for none, as is <see cref="ShieldId"/>.</summary>
    public uint WeaponId { get; set; }
    public uint ShieldId { get; set; }

    /// <summary>By the keys of their places, in their order.</summary>
    public SortedList<int, uint> Skills { get; } = [];

    public int FirstFreeSlot
    {
        get
        {
            foreach (var slot in MacroSkills.UseSlots)
                if (!Skills.ContainsKey(slot))
                    return slot;
            return -1;
        }
    }

    public void Clear()
    {
        (WeaponId, ShieldId) = (0, 0);
        Skills.Clear();
    }

    public bool Contains(uint skillId) => Skills.ContainsValue(skillId);

    public AddResult AddToFirstFree(uint skillId, out int slot)
    {
        slot = -1;
        if (skillId == 0)
            return AddResult.None;
        if (Contains(skillId))
            return AddResult.Listed;
        slot = FirstFreeSlot;
        if (slot < 0)
            return AddResult.Full;
        Skills.Add(slot, skillId);
        return AddResult.Added;
    }

    public JsonValue ToJson()
    {
        var skills = JsonValue.NewArray();
        foreach (var (slot, skill) in Skills)
            skills.Add(JsonValue.NewObject().Add(PlaceKey, slot).Add(SkillKey, JsonValue.Of(skill)));
        return JsonValue.NewObject().Add(WeaponKey, Id(WeaponId)).Add(ShieldKey, Id(ShieldId)).Add(SkillsKey, skills);

        static int Id(uint id) => (int)Math.Min(id, int.MaxValue);
    }

    /// <summary>Takes a saved block; nothing else stays.</summary>
    public void Load(JsonValue? saved)
    {
        Clear();
        if (saved is not { IsObject: true })
            return;
        (WeaponId, ShieldId) = (Id(WeaponKey), Id(ShieldKey));
        foreach (var entry in saved[SkillsKey]?.Items ?? [])
            if (entry.Int(PlaceKey, 0) is var slot && MacroSkills.IsUseSlot(slot) && entry.Int(SkillKey, 0) is > 0 and var skill)
                Skills[slot] = (uint)skill;

        uint Id(string key) => (uint)Math.Max(0, saved.Int(key, 0));
    }
}

/// <summary>The skills with which the bot fights and strengthens the player.</summary>
public sealed class MacroSkillSettings
{
    const string AttackKey = "attack_skills", BuffKey = "buff_skills";

    public MacroSkillBlock Attack { get; } = new();
    public MacroSkillBlock Buff { get; } = new();

    public MacroSkillBlock Block(bool attack) => attack ? Attack : Buff;

    public void Load(string? json)
    {
        var saved = JsonValue.Parse(json);
        Attack.Load(saved?[AttackKey]);
        Buff.Load(saved?[BuffKey]);
    }

    public string ToJson() => JsonValue.NewObject().Add(AttackKey, Attack.ToJson()).Add(BuffKey, Buff.ToJson()).ToString();
}
