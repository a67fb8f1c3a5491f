namespace ZyrMobile.Stage.Game.Macro;

public sealed partial class ZyrMacroFeature
{
    /// <summary>What the rules for skills see of the world.</summary>
    sealed class BuffWorld(ZyrMacroFeature bot) : IMacroBuffWorld
    {
        const int MostBuffs = 64;

        readonly List<SkillInfo> buffs = new(MostBuffs);

        WorldServices World => bot.World;

        public uint MyUid => World.Me?.UniqueId ?? 0;
        public uint Mp => World.Mp;
        public TypeId? Weapon => bot.TypeIn(WeaponSetRules.WeaponSlot);
        public TypeId? Shield => bot.TypeIn(WeaponSetRules.SecondSlot) is { IsEquipment: true } type ? type : null;
        public uint Selected => World.Target?.UniqueId ?? 0;
        public bool InParty => World.InParty;
        public SkillInfo? Skill(uint id) => bot.skillOf(id);
        public bool Owned(uint id) => bot.Owned.Has(id);
        public bool Cooling(SkillInfo? skill) => skill == null || bot.isSkipped(skill.Id) || !World.SkillReady(skill);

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
                    if (bot.selectCap.Skipped(member.UniqueId, bot.Now))
                        return 0;
                    dead = member.Dead;
                    return member.UniqueId;
                }
            return 0;
        }
    }
}
