namespace ZyrMobile.Stage.Game.Macro;

/// <summary>What the rules for skills see of the world. Skills and people that are left alone for a while don't count.</summary>
sealed class BuffWorld : BotPart, IMacroBuffWorld
{
    const int MostBuffs = 64, MostSkipped = 64;

    readonly BotSkillLists lists;
    readonly BotBag bag;
    readonly MacroTimes<uint> skipped = new(MostSkipped);
    readonly List<SkillInfo> buffs = new(MostBuffs);

    public BuffWorld(BotContext bot, BotSkillLists lists, BotBag bag) : base(bot) =>
        (this.lists, this.bag, IsSkipped) = (lists, bag, id => skipped.Ahead(id, Now));

    public Func<uint, bool> IsSkipped { get; }

    /// <summary>Who could not be selected.</summary>
    public MacroPartySelectCap Unselectable { get; } = new();

    public uint MyUid => World.Me?.UniqueId ?? 0;
    public uint Mp => World.Mp;
    public TypeId? Weapon => bag.TypeIn(WeaponSetRules.WeaponSlot);
    public TypeId? Shield => bag.TypeIn(WeaponSetRules.SecondSlot) is { IsEquipment: true } type ? type : null;
    public bool LacksAmmo => bag.LacksAmmo;
    public uint Selected => World.Target?.UniqueId ?? 0;
    public bool InParty => World.InParty;

    public void Skip(uint skill, float seconds) => skipped.Set(skill, Now + seconds);

    public SkillInfo? Skill(uint id) => lists.Find(id);
    public bool Owned(uint id) => lists.Owned.Has(id);
    public bool Cooling(SkillInfo? skill) => skill == null || IsSkipped(skill.Id) || !World.SkillReady(skill);
    public bool WeaponFits(SkillInfo skill) => MacroSkills.WeaponFits(skill, Weapon, Shield);

    /// <summary>It could be cast, and the player lacks it.</summary>
    public bool IsPending(uint id) => lists.Find(id) is { } skill && World.SkillReady(skill) && !MacroSkills.IsOn(skill, BuffsOn(MyUid));

    public IReadOnlyList<SkillInfo> BuffsOn(uint uid)
    {
        buffs.Clear();
        World.Buffs?.MacroBuffsOf(uid, buffs, MostBuffs);
        return buffs;
    }

    public uint PartyMemberInView(string name, out bool dead)
    {
        dead = false;
        if (!World.IsPartyMember(name))
            return 0;
        var everybody = World.Entities;
        for (var i = 0; i < everybody.Count; i++)
            if (everybody[i] is { Gone: false, Kind: SpawnKind.Player } member && member.Name == name)
            {
                if (Unselectable.Skipped(member.UniqueId, Now))
                    return 0;
                dead = member.Dead;
                return member.UniqueId;
            }
        return 0;
    }

    public override void LogOut() => skipped.Clear();
}
