/*
 * Checks the bookkeeping between the hits of a cast and the deaths they cause. CastHits numbers
 * hits across the blocks added to it, lets each be taken once, and remembers moments whose hit
 * hasn't arrived yet. Casts that share one OwedDeaths register their killing hits there, and a
 * victim's death stays pending until each of those hits is shown or its cast is dropped.
 */
namespace ZyrMobile.Tests.Core.Combat;

/// <summary>Which hits of a cast are still to be shown, and who must not die before.</summary>
public sealed class CastHitsTests
{
    const uint Wolf = 7, Boar = 8;

    readonly OwedDeaths deaths = new();
    readonly CastHits hits;

    public CastHitsTests() => hits = new(deaths);

    /// <summary>
    /// Hits are stored victim by victim, each victim having count hits of which the last one kills.
    /// </summary>
    static SkillAction Block(int count, params uint[] victims)
    {
        var block = new SkillAction { HitCount = count, TargetCount = victims.Length };
        foreach (var victim in victims)
            for (var i = 1; i <= count; i++)
                block.Hits.Add(new() { TargetUid = victim, Killed = i == count });
        return block;
    }

    [Fact]
    public void HitsAreCountedOnFromBlockToBlock()
    {
        var (first, second) = (Block(2, Wolf), Block(3, Wolf, Boar));
        // A block without victims is refused and uses up no numbers, so the next block still
        // starts at hit 0.
        Assert.False(hits.Add(Block(2)));
        Assert.True(hits.Add(first) && hits.Add(second));
        // The first block holds hits 0 and 1, the second 2 to 4. Hit 3 is therefore number 1
        // within the second, and 5 lies past the end.
        Assert.Equal((second, 1), (hits.BlockOf(3, out var inBlock), inBlock));
        Assert.Null(hits.BlockOf(5, out _));
        Assert.True(hits.Take(3));
        Assert.False(hits.Take(3) || hits.Take(5) || hits.Take(-1));
    }

    [Fact]
    public void AMomentThatPassedGetsItsHitWhenItComes()
    {
        // Owing the same moment twice counts once. Hit 1 is owed as well, but the block brings
        // only hit 0, so the second try finds nothing.
        hits.Owe(0);
        hits.Owe(0);
        hits.Owe(1);
        Assert.False(hits.TryTakeOwed(out _));
        hits.Add(Block(1, Wolf));
        Assert.True(hits.TryTakeOwed(out var hit));
        Assert.Equal(0, hit);
        Assert.False(hits.TryTakeOwed(out _));
    }

    [Fact]
    public void ADeathWaitsForEveryHitThatKills()
    {
        var other = new CastHits(deaths);
        // Wolf is killed by hit 1 of this cast and by hit 0 of the other, Boar by this cast alone.
        hits.Add(Block(2, Wolf, Boar));
        other.Add(Block(1, Wolf));
        Assert.True(deaths.PendingDeathOf(Wolf) && deaths.PendingDeathOf(Boar));

        // The arrow that brings the last hit is on its way.
        hits.Take(1);
        // Shown takes the hit and then the victim's index in the block. Hit 0 doesn't kill, and
        // taking hit 1 without showing it settles nothing.
        hits.Shown(0, 0);
        Assert.True(deaths.PendingDeathOf(Boar));
        hits.Shown(1, 1);
        // Showing the same hit again must not settle a second death.
        hits.Shown(1, 1);
        Assert.False(deaths.PendingDeathOf(Boar));
        hits.Shown(1, 0);
        Assert.True(deaths.PendingDeathOf(Wolf));
        // Dropping a cast gives up the deaths it still owes, or Wolf could never die. Its hits
        // can't be taken any more either.
        other.Drop();
        Assert.False(deaths.PendingDeathOf(Wolf) || other.Take(0));
    }
}
