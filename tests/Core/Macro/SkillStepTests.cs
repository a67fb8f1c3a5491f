/*
 * Checks which step the macro takes next with buffs, revives and attacks, and how it recognises
 * requests that led to nothing. MacroBuffSteps.Next and MacroAttackPicker.Next look at a skill
 * block and at Body, a small world whose buffs, Mp and selection the tests change between calls.
 * They change nothing there themselves, so a test sets the result of a step by hand. The other
 * helpers keep times between calls and need them in order.
 */
namespace ZyrMobile.Tests.Core.Macro;

public sealed class SkillStepTests
{
    const uint Me = 100, Friend = 200;

    /// <summary>
    /// Haste has no target and costs 50 Mp, while shield must have its target selected first. Slash
    /// fits the weapon in Body, and shot needs another one.
    /// </summary>
    static readonly SkillInfo haste = new() { Id = 1, Activity = 1, ConsumeMp = 50 }, shield = new() { Id = 2, Activity = 1, TargetColumns = 1 },
        revive = new() { Id = 3, TargetColumns = 1 | MacroSkills.SelectDeadBody }, bless = new() { Id = 4, Activity = 1, TargetColumns = 1 | MacroSkills.GroupParty },
        slash = new() { Id = 5, TargetColumns = 3, CastWeapon1 = 2 }, shot = new() { Id = 6, TargetColumns = 3, CastWeapon1 = 6 },
        punch = new() { Id = 7, CodeName = MacroSkills.AutoAttackCode }, imbue = new() { Id = 8, CodeName = "SKILL_GIGONGTA_01", Activity = 1 };

    readonly Body world = new([haste, shield, revive, bless, slash, shot, punch, imbue]);

    /// <summary>
    /// The skills go into the block in the order given, which is the order they are tried in.
    /// </summary>
    static MacroSkillBlock Block(params SkillInfo[] skills)
    {
        var block = new MacroSkillBlock();
        foreach (var skill in skills)
            block.AddToFirstFree(skill.Id, out _);
        return block;
    }

    static MacroPartyBuffs Party(params SkillInfo[] skills)
    {
        var party = new MacroPartyBuffs();
        party.Add("Sorrel");
        party.Entries[0].Skills.AddRange(skills.Select(static skill => skill.Id));
        return party;
    }

    [Fact]
    public void ThePlayerIsStrengthenedFirst()
    {
        var (buffs, party) = (Block(haste, shield), Party(bless));
        world.Mp = 10;
        // Haste comes first but costs 50 with 10 left, so it is passed over and noMp is set.
        // Shield is next and asks for the player to be selected before it is cast.
        Assert.Equal(new(MacroBuffStepKind.Select, shield, Me, false), MacroBuffSteps.Next(buffs, party, world, out var noMp));
        Assert.True(noMp);
        world.Selected = Me;
        Assert.Equal(new(MacroBuffStepKind.Cast, shield, Me, false), MacroBuffSteps.Next(buffs, party, world, out _));
        world.Mp = 100;
        // A skill without a target is cast at 0 and needs no selection.
        Assert.Equal(new(MacroBuffStepKind.Cast, haste, 0, false), MacroBuffSteps.Next(buffs, party, world, out _));
        Assert.Equal(haste, MacroBuffSteps.StrongBuff(buffs, world));

        world.Buffs[Me] = [haste, shield];
        // The friend's turn comes only when the player has both buffs. The last value marks a step
        // for the party.
        Assert.Equal(new(MacroBuffStepKind.Select, bless, Friend, true), MacroBuffSteps.Next(buffs, party, world, out noMp));
        Assert.False(noMp);
        world.Buffs[Friend] = [bless];
        Assert.Equal(default, MacroBuffSteps.Next(buffs, party, world, out _));
        world.Buffs.Clear();
        Assert.Equal(MacroBuffStepKind.SwitchWeapon, MacroBuffSteps.Next(Block(shot), null, world, out _).Kind);
    }

    [Fact]
    public void TheDeadAreOnlyRevived()
    {
        var party = Party(bless, revive);
        Assert.Equal(0u, MacroBuffSteps.Revive(party, world, null, out _));
        world.FriendDead = true;
        // Bless comes first in the list and is missing too, but a dead friend gets the revive.
        Assert.Equal(new(MacroBuffStepKind.Select, revive, Friend, true), MacroBuffSteps.Next(null, party, world, out _));

        var interrupt = new MacroReviveInterrupt();
        Assert.Equal(Friend, interrupt.Due(party, world, 0, out var skill));
        Assert.Equal(revive, skill);
        interrupt.Interrupted(Friend, 55, 0);
        // After an interruption the same friend is not due again for 10 seconds, so a failed
        // revive does not break off fight after fight.
        Assert.Equal(0u, interrupt.Due(party, world, 9.9f, out _));
        Assert.Equal(Friend, interrupt.Due(party, world, 10, out _));
        Assert.Equal(55u, interrupt.Resume(30, static _ => true));
        // The old target is given back once. It is also forgotten when more than 30 seconds have
        // passed, as the last lines show.
        Assert.Equal(0u, interrupt.Resume(30, static _ => true));
        interrupt.Interrupted(Friend, 55, 0);
        Assert.Equal(0u, interrupt.Resume(30.5f, static _ => true));
    }

    [Fact]
    public void AttacksFollowTheirOrder()
    {
        // The imbue goes before the attacks, even from a later place, until it is on the player.
        Assert.Equal(imbue, Next(Block(slash, imbue)));
        world.Buffs[Me] = [imbue];
        Assert.Equal(slash, Next(Block(slash, imbue)));
        Assert.Equal(punch, Next(Block(punch, slash)));
        Assert.Equal(punch, Next(Block(slash, punch), skipped: slash.Id));
        // The weapon does not fit the first skill, so the picker asks for a switch instead of
        // going on to slash, which would fit.
        Assert.Null(Next(Block(shot, slash), switchFor: shot));

        SkillInfo? Next(MacroSkillBlock block, uint skipped = 0, SkillInfo? switchFor = null)
        {
            var next = MacroAttackPicker.Next(block, world, id => id == skipped, out var other, out _);
            // The skill to switch weapons for is checked in each call, so the calls that give none
            // prove that no switch is asked for.
            Assert.Equal(switchFor, other);
            return next;
        }
    }

    [Fact]
    public void WhoCannotBeSelectedIsLeftOut()
    {
        var cap = new MacroPartySelectCap();
        Assert.False(cap.GiveUp(Friend, 0));
        Assert.False(cap.GiveUp(Friend, 2.9f));
        // The first call starts the clock. After 3 seconds the friend is given up and skipped for
        // 30 more.
        Assert.True(cap.GiveUp(Friend, 3));
        Assert.True(cap.Skipped(Friend, 32.9f));
        Assert.False(cap.Skipped(Friend, 33));
    }

    [Fact]
    public void RefusalsAreToldApart()
    {
        // An answer counts for a request at 10 if it comes within 2 seconds, and not if it came
        // before.
        Assert.True(MacroRefusal.Stat(10, 12, 2));
        Assert.False(MacroRefusal.Stat(10, 9.9f, 2));
        Assert.True(MacroRefusal.Silent(10, 10, startAt: 5, endAt: 10.5f, now: 11.5f, 2));
        // Half a second after the end is too soon to judge, and one second is enough. In the next
        // line something started after the request, so it was not silent.
        Assert.False(MacroRefusal.Silent(10, 10, startAt: 5, endAt: 10.5f, now: 11, 2));
        Assert.False(MacroRefusal.Silent(10, 10, startAt: 10.1f, endAt: 10.5f, now: 12, 2));

        var wrong = new MacroWrongTarget();
        Assert.False(wrong.SkillRefused(7, 100, 0));
        Assert.False(wrong.SkillRefused(7, 100, 5));
        // The same target refused twice proves nothing, but a second target points to the skill.
        // The count then starts again, so target 300 alone is not enough.
        Assert.True(wrong.SkillRefused(7, 200, 9));
        Assert.False(wrong.SkillRefused(7, 300, 10));

        var unlanded = new MacroUnlandedBuff();
        unlanded.Sent(5);
        unlanded.Ended(10);
        unlanded.Ended(11);
        Assert.False(unlanded.Refused(pending: true, 11.4f));
        Assert.True(unlanded.Refused(pending: true, 11.5f));
        // The refusal is reported once, even if the buff is still pending.
        Assert.False(unlanded.Refused(pending: true, 20));

        var dog = new MacroBuffWatchdog();
        dog.Observe(5, false, 0);
        dog.Observe(5, false, 2);
        // Seeing the same state again at 2 does not restart the wait, so 3 seconds from the first
        // look are full. The true at 3 does restart it.
        Assert.True(dog.Stalled(3));
        dog.Observe(5, true, 3);
        Assert.False(dog.Stalled(5.9f));
    }

    sealed class Body(IEnumerable<SkillInfo> skills) : IMacroBuffWorld
    {
        /// <summary>
        /// In this initializer skills means the constructor parameter. In the methods below it
        /// means this field.
        /// </summary>
        readonly Dictionary<uint, SkillInfo> skills = skills.ToDictionary(static skill => skill.Id);

        public Dictionary<uint, List<SkillInfo>> Buffs { get; } = [];
        public bool FriendDead { get; set; }
        public uint MyUid => Me;
        public uint Mp { get; set; } = 100;
        /// <summary>
        /// The last number is 2, which slash asks for in CastWeapon1 and shot does not.
        /// </summary>
        public TypeId? Weapon => new(0, 0, 3, 1, 6, 2);
        public TypeId? Shield => null;
        public uint Selected { get; set; }
        public bool InParty => true;
        public SkillInfo? Skill(uint id) => skills.GetValueOrDefault(id);
        public bool Owned(uint id) => true;
        public bool Cooling(SkillInfo? skill) => false;
        public IReadOnlyList<SkillInfo> BuffsOn(uint uid) => Buffs.GetValueOrDefault(uid) ?? [];

        /// <summary>
        /// Whatever name is asked for, the answer is Friend, so the name in Party does not matter
        /// here.
        /// </summary>
        public uint PartyMemberInView(string name, out bool dead)
        {
            dead = FriendDead;
            return Friend;
        }
    }
}
