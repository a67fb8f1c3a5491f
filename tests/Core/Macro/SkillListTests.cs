/*
 * Checks the skill lists of the macro: their saved form, which skills belong in which list, and
 * what happens when skills are lost or get a new level. MacroSkillSettings holds the attack and
 * buff blocks and MacroPartyBuffs the skills for each party member. MacroSkillPruner and
 * MacroSkillUpgrade change both kinds in place. They find the levels of one skill through the
 * shared GroupId, looking up ids with Skill.
 */
namespace ZyrMobile.Tests.Core.Macro;

public sealed class SkillListTests
{
    /// <summary>
    /// Skills 1 and 2 share group 10 and act as two levels of one skill. 3 is alone in its group,
    /// and 4 is the plain attack.
    /// </summary>
    static readonly Dictionary<uint, SkillInfo> skills = new[]
    {
        new SkillInfo { Id = 1, GroupId = 10 }, new SkillInfo { Id = 2, GroupId = 10 }, new SkillInfo { Id = 3, GroupId = 30 },
        new SkillInfo { Id = 4, CodeName = MacroSkills.AutoAttackCode },
    }.ToDictionary(static skill => skill.Id);

    static SkillInfo? Skill(uint id) => skills.GetValueOrDefault(id);

    [Fact]
    public void SavedListsComeBackAsTheyWere()
    {
        var settings = new MacroSkillSettings();
        for (var id = 1u; id <= 9; id++)
            settings.Attack.AddToFirstFree(id, out _);
        settings.Buff.WeaponId = 77;
        // Counting from 9001 the ninth key would be 9009. It is 9010 because 9008 is not used, and
        // a saved 9008 is dropped below as well.
        Assert.Equal(9010, settings.Attack.Skills.GetKeyAtIndex(8));
        Assert.Equal(MacroSkillBlock.AddResult.Listed, settings.Attack.AddToFirstFree(9, out _));

        var loaded = new MacroSkillSettings();
        loaded.Load(settings.ToJson());
        Assert.Equal(settings.ToJson(), loaded.ToJson());
        Assert.Equal(77u, loaded.Buff.WeaponId);
        // Besides key 9008, an entry with skill 0 and one without an id are dropped. The nine
        // skills from before are gone, because loading replaces the list.
        loaded.Load("""{"attack_skills":{"weapon_id":5,"shield_id":6,"skills":[{"id":9008,"skill":5},{"id":9001,"skill":0},{"id":9027,"skill":8},{"skill":9}]}}""");
        // The attack block takes the shield but leaves its weapon at 0, while the buff block above
        // kept its 77.
        Assert.Equal((0u, 6u), (loaded.Attack.WeaponId, loaded.Attack.ShieldId));
        Assert.Equal([KeyValuePair.Create(9027, 8u)], loaded.Attack.Skills);
        Assert.Empty(loaded.Buff.Skills);
    }

    [Fact]
    public void PartyMembersComeBackAsTheyWere()
    {
        var party = new MacroPartyBuffs();
        Assert.Equal(MacroPartyBuffs.AddResult.Added, party.Add("Sorrel"));
        Assert.Equal(MacroPartyBuffs.AddResult.Listed, party.Add("Sorrel"));
        for (var id = 1u; id <= MacroSkills.MaxPartySkills; id++)
            Assert.True(MacroPartyBuffs.Toggle(party.Entries[0], id));
        // The list is full, so 99 is refused. Skill 5 is listed, so toggling it succeeds by taking
        // it out.
        Assert.False(MacroPartyBuffs.Toggle(party.Entries[0], 99));
        Assert.True(MacroPartyBuffs.Toggle(party.Entries[0], 5));
        var loaded = new MacroPartyBuffs();
        loaded.Load(party.ToJson());
        Assert.Equal(party.ToJson(), loaded.ToJson());

        // Entry 0 has a number for a name and is dropped. The name of 70 letters is cut to 64, and
        // its skills lose the double 3 and the -1. Of the two equal names the first stays, so
        // AutoInvite is false. A count of 25 with fewer entries does no harm.
        loaded.Load($$$"""{"count":25,"0":{"Name":7},"1":{"Name":"{{{new string('n', 70)}}}","skills":[3,3,-1]},"2":{"Name":"Sorrel"},"3":{"Name":"Sorrel","AutoInvite":1}}""");
        Assert.Equal([64, 6], loaded.Entries.Select(static entry => entry.Name.Length));
        Assert.Equal([3u], loaded.Entries[0].Skills);
        Assert.Equal((5001, false), (loaded.Entries[1].UniqueId, loaded.Entries[1].AutoInvite));
    }

    [Fact]
    public void EachSkillGoesIntoTheListsItIsFor()
    {
        SkillInfo attack = new() { TargetColumns = 1 | 2 | 128, Activity = 1 }, self = new() { Activity = 1 }, party = new() { Activity = 1, TargetColumns = 1 | MacroSkills.GroupParty },
            revive = new() { Activity = 1, TargetColumns = 1 | 2 | MacroSkills.SelectDeadBody }, imbue = new() { CodeName = "SKILL_GIGONGTA_01", Activity = 1 }, passive = new(),
            teleport = new() { Activity = 1, Params = [MacroSkills.Tele] };
        SkillInfo[] all = [attack, self, party, revive, imbue, passive, teleport];

        // The imbue has no target but is an attack by its code name. The revive has the same
        // columns 1 and 2 as the attack, yet selecting a dead body makes it a buff.
        Assert.Equal([attack, imbue], all.Where(MacroSkills.AttackListed));
        Assert.Equal([self, party, revive], all.Where(MacroSkills.BuffListed));
        Assert.Equal([party, revive], all.Where(MacroSkills.PartyListed));
    }

    [Fact]
    public void ASkillNeedsItsWeapon()
    {
        TypeId sword = new(0, 0, 3, 1, 6, 2), bow = new(0, 0, 3, 1, 6, 6), shield = new(0, 0, 3, 1, 4, 1);
        var blade = new SkillInfo { CastWeapon1 = 2, CastWeapon2 = 255 };
        var behindShield = new SkillInfo { Params = [SkillParams.Code("reqi"), 4, 1] };

        Assert.True(MacroSkills.WeaponFits(new(), null, null));
        Assert.True(MacroSkills.WeaponFits(blade, sword, null));
        // The fourth number of the weapon's type is compared: 2 is wanted, and the bow has 6.
        Assert.False(MacroSkills.WeaponFits(blade, bow, shield));
        // The two numbers after "reqi" match the last two of the shield's type, 4 and 1.
        Assert.True(MacroSkills.WeaponFits(behindShield, sword, shield));
        Assert.False(MacroSkills.WeaponFits(behindShield, sword, null));
    }

    [Fact]
    public void BuffsOfOneGroupTakeEachOthersPlace()
    {
        SkillInfo Buff(uint id, int overlap, ushort columns = 0) => new() { Id = id, ActionOverlap = overlap, TargetColumns = columns };

        Assert.True(MacroSkills.IsOn(Buff(1, 0), [Buff(1, 0)]));
        // Each byte is a group and its position does not matter: 0x0705 holds 7 and 5, and
        // 0x050000 holds 5.
        Assert.True(MacroSkills.IsOn(Buff(1, 0x0705), [Buff(2, 0x050000)]));
        // Group 29 does not count as shared for a skill without a target, but it does below for
        // one with a target.
        Assert.False(MacroSkills.IsOn(Buff(1, 29), [Buff(2, 29)]));
        // A skill with a target has to have the very same groups.
        Assert.False(MacroSkills.IsOn(Buff(1, 0x0705, 1), [Buff(2, 5)]));
        Assert.True(MacroSkills.IsOn(Buff(1, 29, 1), [Buff(2, 29)]));
    }

    [Fact]
    public void LostSkillsLeaveTheListsAfterAWhile()
    {
        var (settings, party, owned, pruner) = (new MacroSkillSettings(), new MacroPartyBuffs(), new MacroSkillOwnership(Skill), new MacroSkillPruner());
        foreach (var id in (uint[])[1, 3, 4])
            settings.Attack.AddToFirstFree(id, out _);
        party.Add("Sorrel");
        party.Entries[0].Skills.AddRange([1, 2]);
        // Nothing is known yet about what the character owns, so nothing may be removed.
        pruner.Step(0, settings, party, owned, out var changed, out _);
        Assert.False(changed);

        // The character has the next level of the first skill and lacks the second one.
        owned.Set([2], null);
        var time = 0f;
        // The time goes up once more after the step that removes skill 3, so 3.5 means it left at
        // 3. The loop ends only through that removal.
        for (; settings.Attack.Contains(3); time += 0.5f)
            pruner.Step(time, settings, party, owned, out _, out _);
        Assert.Equal(3.5f, time);
        // Skill 1 became 2 in its place. The plain attack stays although it is not among the owned
        // skills.
        Assert.Equal([2u, 4], settings.Attack.Skills.Values);
        // Replacing 1 by 2 would list 2 twice, so one of them goes.
        Assert.Equal([2u], party.Entries[0].Skills);
    }

    [Fact]
    public void ANewLevelTakesThePlaceOfTheOldOne()
    {
        var (settings, party) = (new MacroSkillSettings(), new MacroPartyBuffs());
        settings.Buff.AddToFirstFree(1, out _);
        party.Add("Sorrel");
        party.Entries[0].Skills.AddRange([1, 2, 3]);

        Assert.True(MacroSkillUpgrade.Apply(settings, Skill(2), Skill));
        Assert.True(MacroSkillUpgrade.Apply(party, Skill(2), Skill));
        // Skill 4 belongs to no group and has no older level to replace.
        Assert.False(MacroSkillUpgrade.Apply(party, Skill(4), Skill));
        Assert.Equal([2u], settings.Buff.Skills.Values);
        Assert.Equal([2u, 3], party.Entries[0].Skills);
    }
}
