/*
 * Checks whom the macro fights and when it lets go. MacroHuntTargets picks from a list of
 * candidates and gives 0 when nobody fits. MacroTargetWatch, MacroWalkBack and MacroAttackers each
 * keep their own memory between calls, so the calls in their tests form one story with rising
 * times, and changing one step shifts the limits of the later ones.
 */
namespace ZyrMobile.Tests.Core.Macro;

public sealed class HuntTargetTests
{
    const float Range = 500;

    static MacroHuntCandidate Monster(uint uid, float distance, byte rarity = 0, byte mark = 0, bool attacks = false) =>
        new(uid, rarity, mark, distance, distance, false, true, attacks);

    [Fact]
    public void ThePlayersPriorityDecidesWhomToFight()
    {
        // A champion, a plain one, a unique far away, and two that attack.
        List<MacroHuntCandidate> monsters =
            [Monster(5, 100, 1), Monster(4, 50), Monster(3, 447.2f, 3), Monster(2, 200, 1, attacks: true), Monster(1, 300, attacks: true), Monster(9, 10) with { Dead = true }, Monster(8, 447.3f, 3)];

        uint Pick(bool strong = false, bool weak = false, bool attackers = false, uint exclude = 0, Func<uint, bool>? clear = null) =>
            MacroHuntTargets.Pick(monsters, Range, strong, weak, attackers, exclude, clear);

        // Monster 9 is nearer at 10 but dead, so 4 at 50 is taken.
        Assert.Equal(4u, Pick());
        Assert.Equal(3u, Pick(strong: true));
        Assert.Equal(4u, Pick(weak: true));
        // Attacker 2 is nearer, yet 1 is taken because its rarity is lower.
        Assert.Equal(1u, Pick(attackers: true));
        Assert.Equal(5u, Pick(exclude: 4));
        Assert.Equal(2u, Pick(clear: uid => uid < 4));
        Assert.Equal(0u, Pick(clear: static _ => false));
        // At the same distance the lower uid wins, whatever the order in the list.
        Assert.Equal(4u, MacroHuntTargets.Pick([Monster(6, 50), Monster(4, 50)], Range, false, 0, null));
        Assert.Equal(1u, MacroHuntTargets.WeakerAttacker(monsters, monsters.Find(static m => m.Uid == 3), Range));
        // Monster 4 is plain already, so no attacker is weaker and the answer is 0.
        Assert.Equal(0u, MacroHuntTargets.WeakerAttacker(monsters, monsters.Find(static m => m.Uid == 4), Range));
    }

    [Fact]
    public void AFightWithoutProgressIsLeft()
    {
        var watch = new MacroTargetWatch();
        bool Stuck(float now, uint hp = 100, float x = 0, int casts = 0, bool held = false) => watch.Stuck(7, 10, x, 0, hp, casts, running: true, held, now);

        Assert.False(Stuck(0));
        // He heals himself, which is no progress; a blow is.
        Assert.False(Stuck(2, hp: 120));
        // 110 is above the first value but below the 120 seen last, so it counts as a blow and the
        // 3 seconds start again.
        Assert.False(Stuck(2.5f, hp: 110));
        Assert.False(Stuck(5.4f, hp: 130));
        // Being held starts the wait again as well.
        Assert.False(Stuck(5.45f, held: true));
        Assert.False(Stuck(6));
        Assert.False(Stuck(8, casts: 1));
        Assert.False(Stuck(10.9f, casts: 1, x: 0.4f));
        // The cast at 8 was the last progress, and 3 seconds later the fight is given up. The step
        // of 0.4 did not count. The target is then skipped for 30 seconds, until 41.
        Assert.True(Stuck(11, casts: 1, x: 0.4f));
        Assert.True(watch.Skipped(7, 40.9f));
        Assert.False(watch.Skipped(7, 41));
    }

    [Fact]
    public void AWalkBackThatGetsNowherePauses()
    {
        var walk = new MacroWalkBack();
        Assert.False(walk.Stuck(0, 80));
        Assert.False(walk.Stuck(2, 79));
        // Being 0.05 nearer is too little to count, so the wait still runs from 2 and ends at 5.
        Assert.False(walk.Stuck(4.9f, 78.95f));
        Assert.True(walk.Stuck(5, 79));
        // The pause lasts 10 seconds from 5 on, even when the distance has dropped to 10.
        Assert.True(walk.Stuck(14.9f, 10));
        Assert.False(walk.Stuck(15, 79));
    }

    [Fact]
    public void OnlyTheLatestAttackersAreRemembered()
    {
        var attackers = new MacroAttackers();
        for (var uid = 1u; uid <= 65; uid++)
            attackers.Note(uid, uid / 100f);
        // 64 attackers are remembered, so the 65th pushes out the oldest.
        Assert.False(attackers.Recent(1, 1));
        Assert.True(attackers.Recent(2, 1));
        Assert.True(attackers.Recent(65, 5.65f));
        Assert.False(attackers.Recent(65, 5.7f));
        // Attacker 65 was noted at 0.65. It stays recent for 5 seconds, and a time before the note
        // does not count.
        Assert.False(attackers.Recent(65, 0.5f));
    }
}
