/*
 * Checks how combat packets become casts, hits and returned damage, and how a hit is then drawn as
 * a number. Begin puts the fixed Head in front of the bytes each case adds, so a case spells out
 * only the flags, counts and hits. The readers keep the whole parts of a cut packet where they can
 * and mark it as truncated. The last tests feed finished Hit values to the rules for mode, motion
 * and colour, and check the requests of the dead.
 */
using ZyrMobile.Tests.Core.Net;

namespace ZyrMobile.Tests.Core.Combat;

/// <summary>Casts and hits as the server tells them, and the numbers that show them.</summary>
public sealed class CastTests
{
    static readonly byte[] Point = [1, 0, 2, 0, 0, 0, 3, 0, 0, 0, 0xFC, 0xFF, 0xFF, 0xFF]; // region 1 at 2, 3, −4
    static readonly byte[] Head = [1, 0, 0x30, 9, 0, 0, 0, 7, 0, 0, 0, 5, 0, 0, 0, 8, 0, 0, 0]; // skill 9 of 7, cast 5 on 8

    static SkillAction Begin(params byte[] rest) => CombatProtocol.ReadSkillBegin(Received.Of(0xB070, [.. Head, .. rest]), (_, _) => true);

    [Fact]
    public void ACastTellsItsHitsAndWhereItsCasterGoes()
    {
        // After the flags come two hits for each of two targets. Numbers are stored lowest byte
        // first, and the high bit of a hit's first byte marks a kill.
        var cast = Begin([1 | 2 | 8, 2, 2,
            8, 0, 0, 0, 0x80, 2, 50, 0, 0, 6, 0, 0, 0, 3, // a critical hit of 50 that kills; one that only counts
            9, 0, 0, 0, 0x87, 1, 60, 0, 0, 1, 0, 1, 0, 4, 1, 70, 0, 0, 0, 0, 0, 0, .. Point, // mere damage; a throw
            .. Point, .. Point]);
        Assert.Equal((true, 9u, 7u, 5u, 8u, false), (cast.Success, cast.SkillId, cast.CasterUid, cast.CastId, cast.TargetUid, cast.Truncated));
        Assert.True(cast.TryGet(0, 0, out var first));
        Assert.Equal(new Hit { TargetUid = 8, Killed = true, DamageFlags = 2, Damage = 50, Extra = 6 }, first);
        // TryGet takes the hit first and then the target, while Hits runs target by target: hit 1
        // of target 1 is at 1 × 2 + 1 = 3.
        Assert.True(cast.TryGet(0, 1, out var second));
        // 0x87 has the high bit too, yet with kind 7 the hit isn't told as a kill.
        Assert.Equal(new Hit { TargetUid = 9, Kind = 7, DamageFlags = 1, Damage = 60 }, second);
        Assert.Equal(new Hit { TargetUid = 9, Kind = 4, DamageFlags = 1, Damage = 70, HasPosition = true, Region = 1, X = 2, Y = 3, Z = -4 }, cast.Hits[3]);
        Assert.False(cast.TryGet(2, 0, out _) || cast.TryGet(0, 2, out _));
        Assert.Equal((true, -4f, true, 3f), (cast.HasDash, cast.DashZ, cast.HasPlace, cast.PlaceY));

        // The four bytes after the flags are the float 0x3F800000, which is 1. With one byte fewer
        // there is simply no angle.
        var turned = Begin(0, 0, 0, 0x80, 0x3F);
        Assert.Equal((true, 1f), (turned.HasAngle, turned.Angle));
        Assert.False(Begin(0, 0, 0, 0x80).HasAngle);
        // A first byte of 2 means refusal, and the error 6, 0x30 reads as 0x3006.
        var refused = CombatProtocol.ReadSkillBegin(Received.Of(0xB070, 2, 6, 0x30), null);
        Assert.Equal((false, 0x3006), (refused.Success, refused.ErrorCode));
        var end = CombatProtocol.ReadSkillEnd(Received.Of(0xB071, 2, 0, 0, 5, 0, 0, 0));
        Assert.Equal((2, 5u), (end.Result, end.CastId));
    }

    [Fact]
    public void HitsThatAreCutShortLeaveWholeTargets()
    {
        byte[] target = [8, 0, 0, 0, 3, 3];
        // The third target breaks off inside its second hit, so it is dropped whole, along with
        // its finished first hit. Two targets of two hits remain, and no place is read after the
        // break.
        var cut = Begin([1 | 2, 2, 3, .. target, .. target, 8, 0, 0, 0, 3, 0, 1]);
        Assert.Equal((true, 2, 4, false), (cut.Truncated, cut.TargetCount, cut.Hits.Count, cut.HasPlace));
        // 27 × 19 is 513 hits. Such a block is refused outright and keeps none, unlike the cut one
        // above.
        var tooMany = Begin([1, 27, 19, .. new byte[2000]]); // 513
        Assert.Equal((true, 0), (tooMany.Truncated, tooMany.Hits.Count));
        Assert.True(Begin(1, 255, 2, 0).Truncated);
    }

    [Fact]
    public void ReturnedDamageComesAsNumbersOrHits()
    {
        // Null stands for a packet that the reader refused, so the cases can tell refusal from an
        // empty result.
        static SkillReturn? Read(params byte[] bytes) => CombatProtocol.ReadReturned(Received.Of(0xB0BC, bytes), out var read) ? read : null;

        // The 0x80 says that he dies. Figures take three bytes each: 1, 0, 1 is 0x10001 and 2, 0,
        // 0 is 2. The single 9 left over is too short for another and is dropped.
        var numbers = Read(1, 0, 0, 0, 0, 0x80, 7, 0, 0, 0, 5, 1, 0, 1, 2, 0, 0, 9);
        Assert.Equal((7u, true), (numbers!.Uid, numbers.Dies));
        Assert.Equal([0x10001u, 2u], numbers.Figures);
        var hits = Read(2, 7, 0, 0, 0, 9, 0, 0, 0, 1, 1, 8, 0, 0, 0, 2);
        Assert.Equal((9u, 1), (hits!.SkillId, hits.Hits!.Hits.Count));
        // Form 4 has two-byte figures: 44 + 256 = 300. If one is cut, the whole packet is refused,
        // as is the unknown form 5.
        Assert.Equal([300u], Read(4, 0, 7, 0, 0, 0, 44, 1)!.Figures);
        Assert.Null(Read(4, 0, 7, 0, 0, 0, 44));
        Assert.Null(Read(5, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0));
    }

    [Fact]
    public void NumbersTellWhatAHitWas()
    {
        // 0x12 holds both 0x10 and 2. Without an Extra it shows as resisted; an Extra makes it
        // critical.
        Assert.Equal(HitNumber.Resist, HitNumber.Mode(new() { DamageFlags = 0x12 }));
        Assert.Equal(HitNumber.Critical, HitNumber.Mode(new() { DamageFlags = 0x12, Extra = 5 }));
        // A block shows its word but no digits, even if it carries damage.
        Assert.Equal((HitNumber.Blocking, true, false), (HitNumber.Mode(new() { Kind = 2 }), HitNumber.IsShown(new() { Kind = 2 }), HitNumber.HasDigits(new() { Kind = 2, Damage = 1 })));
        Assert.False(HitNumber.HasDigits(new()) || HitNumber.IsShown(new()));

        // With down false the offset is negative, and -37.5 after 0.75 fits a pace of 50. By 3.1
        // the number is over and Frame returns false.
        Assert.True(HitNumberMotion.Frame(0.75f, HitNumber.Plain, 1600, 1200, dllStyle: false, down: false, out var alpha, out var scale, out _, out var offset));
        Assert.Equal((127, 1f, -37.5f), (alpha, scale, offset));
        Assert.False(HitNumberMotion.Frame(3.1f, HitNumber.Plain, 1600, 1200, false, false, out _, out _, out _, out _));

        var config = new ServerClientConfig { EnableIgnoreCriticalColor = true, MonsterIgnoreColor = 1, MonsterCriticalColor = 2, PlayerCriticalColor = 3 };
        // With true as third argument an ignoring hit keeps the given colour 9, yet is still
        // reported through the out value. With false the monster colours 1 and 2 apply.
        Assert.Equal((9u, true), (DllHitColors.Recolor(config, new() { DamageFlags = 0x21 }, true, 9, out var ignore), ignore));
        Assert.Equal((1u, 2u), (DllHitColors.Recolor(config, new() { DamageFlags = 0x21 }, false, 9, out _), DllHitColors.Recolor(config, new() { DamageFlags = 2 }, false, 9, out _)));
    }

    [Fact]
    public void TheDeadAskToRise()
    {
        Assert.Equal([1], CombatProtocol.ReturnToTown().Bytes());
        // A wrong choice throws here, before a request is built.
        Assert.Throws<ArgumentOutOfRangeException>(() => CombatProtocol.ResurrectRequest(3));
        // An empty packet fails and still sets the mode to NoRebirthMode, so the caller never
        // holds a chance value.
        Assert.False(CombatProtocol.ReadRebirthMode(Received.Of(0x3011), out var mode));
        Assert.Equal(CombatProtocol.NoRebirthMode, mode);
    }
}
