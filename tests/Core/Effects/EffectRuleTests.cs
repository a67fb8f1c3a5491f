/*
 * Pins down the small rules around drawn effects with exact numbers: clocks, the draw budget,
 * light glow, texture slides, weapon trails, bone columns and sounds. Each test makes its own
 * objects and feeds them a short run of calls. Most of these objects keep state between calls, so
 * the order of the steps inside a test matters and later expectations build on earlier ones.
 */
using System.Numerics;
using ZyrMobile.Effects;

namespace ZyrMobile.Tests.Core.Effects;

public sealed class EffectRuleTests
{
    [Fact]
    public void TheClockLosesNoTimeButDoesNotCatchUp()
    {
        // A tick is 50 ms and the rest is carried: 1060 gives one tick and keeps 10 ms, so 1100
        // gives the next. The jump to 99140 is worth 1960 ticks but yields 60; its rest of 40 ms
        // survives, which is why 99150 ticks again. A time that runs backwards, as 5 does, starts
        // the count afresh.
        var clock = new EffectClock();
        Assert.Equal([0, 0, 1, 0, 0, 1, 60, 0, 1, 0, 1],
            new long[] { 1000, 1049, 1060, 1060, 1099, 1100, 99_140, 99_149, 99_150, 5, 55 }.Select(clock.Frame));
        Assert.Equal(1, clock.Ticks);
    }

    [Fact]
    public void SlowFramesLeaveTheNearestEffects()
    {
        var budget = new EffectDrawBudget();
        // Feeds frames of the given length until a second is full, 25 of them at 40 ms, against a
        // target of 60 frames a second.
        void Second(double ms)
        {
            for (var passed = 0.0; passed < 1000; passed += ms)
                budget.EndFrame(ms, 1000 / 60.0);
        }

        // One slow second changes nothing, and the good one after it breaks the run. The single
        // frame of 700 ms does not lower the level by itself; the next slow second does.
        Second(40);
        Second(10);
        Second(40);
        budget.EndFrame(700, 16);
        Assert.Equal((0, int.MaxValue), (budget.Level, budget.Limit));
        Second(40);
        Assert.Equal((1, 96), (budget.Level, budget.Limit));

        // Nothing is turned away in this frame, since the cut comes from the offers of the frame
        // before. Of the distances 1 to 200 the 96th nearest is 96, so in the next frame 96 passes
        // and 96.5 does not. NaN is counted among the 201 offers but fails once there is a cut.
        for (var i = 200; i > 0; i--)
            Assert.True(budget.Offer(i));
        Assert.True(budget.Offer(float.NaN));
        budget.EndFrame(16, 16);
        Assert.Equal(201, budget.Offered);
        Assert.True(budget.Offer(96));
        Assert.False(budget.Offer(96.5f));
        Assert.False(budget.Offer(float.NaN));
        for (var i = 0; i < 11; i++)
            Second(16);
        Assert.Equal(0, budget.Level);
        for (var i = 0; i < 20; i++)
            Second(100);
        Assert.Equal(24, budget.Limit);
    }

    [Fact]
    public void LightsGlowWhileTheyAreSeen()
    {
        // Night begins at 0.75 itself and is over at 0.25; NaN is no night.
        Assert.Equal([false, true, true, true, false, false],
            new[] { 0.74f, 0.75f, 1, 3.2f, 0.25f, float.NaN }.Select(LightEffect.Night));
        // The point lies 5 units back from the second place towards the first, 9 - 5 = 4. Where
        // both places are the same there is no direction, and the place itself comes back.
        Assert.Equal(new(0, 4, 0), LightEffect.ProbePoint(5, default, new(0, 9, 0)));
        Assert.Equal(Vector3.One, LightEffect.ProbePoint(5, Vector3.One, Vector3.One));

        // Alpha moves by 1.5 a millisecond: 20 ms give 30, 10 ms take 15 away, and 999 ms stop at
        // 255. From 11 to 12 it fades in steps, but the jump from 40 to 42 drops it to 0 at once.
        var fade = new LightEffectFade(10);
        Assert.Equal((true, 30, true), (fade.Step(true, 11, 20), fade.Alpha, fade.Seen));
        Assert.Equal((true, 15, false), (fade.Step(false, 12, 10), fade.Alpha, fade.Seen));
        Assert.Equal((true, 255), (fade.Step(true, 40, 999), fade.Alpha));
        Assert.Equal((false, 0), (fade.Step(false, 42, 10), fade.Alpha));

        var clock = new LightEffectClock();
        // 500 ms are not yet enough, 501 are. The millisecond too many is kept, so 499 and 1 more
        // are enough again.
        Assert.Equal([false, true, false, true], new[] { 500, 1, 499, 1 }.Select(clock.Frame));
    }

    [Fact]
    public void TexturesSlideThroughTheirPictures()
    {
        var once = EffectSampling.TextureSlide(new(2, 2, 100, false), 9)!;
        // X is 0 or 0.5 for the column and Y for the row, so the sum gives back the picture's
        // number. At 100 ms each picture lasts two steps, and without a loop the last one stays.
        Assert.Equal([0, 0, 1, 1, 2, 2, 3, 3, 3], once.Select(row => (int)(row.X * 2 + row.Y * 4)));
        // With no time given, each step takes the next picture: step 5 of 4 pictures is picture 1.
        Assert.Equal(new(0.5f, 0, 0.5f, 0.5f), EffectSampling.TextureSlide(new(2, 2, 0, true), 6)![5]);
        Assert.Equal(4096, EffectSampling.TextureSlide(new(1, 1, 1, true), int.MaxValue)!.Length);
        Assert.Null(EffectSampling.TextureSlide(new(4097, 1, 1, true), 5));
        Assert.Null(EffectSampling.TextureSlide(null, 5));
    }

    [Fact]
    public void WeaponsLeaveARibbonThatShrinks()
    {
        var trail = new WeaponTrail();
        var ends = new Vector4[2 * WeaponTrail.Drawn];
        trail.Add(new(9, 0, 0), new(9, 1, 0), 50);
        trail.Add(new(3, 0, 0), new(3, 1, 0), 100);
        // Write puts the newest sample first, two ends for each, which is why the buffer holds
        // twice Drawn.
        Assert.Equal(2, trail.Write(ends));
        Assert.Equal([new(3, 0, 0, 0), new(3, 1, 0, 0), new(9, 0, 0, 0), new(9, 1, 0, 0)], ends[..4]);
        trail.Step(60);
        Assert.Equal(1, trail.Count);

        trail.Clear();
        for (var i = 0; i < 2000; i++)
            trail.Add(new(i, 0, 0), default, 1);
        Assert.Equal((WeaponTrail.MaxSamples, WeaponTrail.Drawn, 1999), (trail.Count, trail.Write(ends), ends[0].X));
        trail.Step(40);
        Assert.Equal(0, trail.Count);
    }

    [Theory]
    [InlineData("", "none", null, 0, null, 0)]
    [InlineData("*", "Head", null, 3, "Head", 2)]
    [InlineData("@Hand", "#Head", "Hand", 0, "Head", 6)]
    [InlineData("Hand", "*", null, 2, null, 1)]
    [InlineData("@Hand", "*Head", null, 2, null, 1)]
    [InlineData("0", "0", null, 0, null, 0)]
    public void BoneColumnsTellWhereEffectsHang(string start, string target, string? startBone, int startFlags, string? targetBone, int targetFlags)
    {
        EffectBones.ParseRow(start, target, out var bone0, out var flags0, out var bone1, out var flags1);
        Assert.Equal((startBone, startFlags, targetBone, targetFlags), (bone0, flags0, bone1, flags1));
    }

    [Fact]
    public void HitsTryTheirSoundsInOrder()
    {
        var found = new string[2];
        // Handles and Keys write into the shared array and return how many they wrote; the range
        // copies these out before the next call overwrites them.
        string[] Handles(bool onVictim, bool critical) => found[..HitSounds.Handles(onVictim, critical, found)];
        string[] Keys(string handle, bool player, bool berserk, string? type = null, string? weapon = null) =>
            found[..HitSounds.Keys(handle, player, berserk, type, "SLASH", "BITE", weapon, found)];

        Assert.Equal(["snd_ddmg"], Handles(true, true));
        Assert.Equal(["snd_dmg"], Handles(false, false));
        Assert.Equal(["snd_cridmg", "snd_dmg"], Handles(false, true));
        Assert.Equal(["PLAYER:snd_dmg:SLASH:-:-:-", "PLAYER:snd_dmg:-:NORMAL:PUNCH:-"], Keys("snd_dmg", true, false));
        Assert.Equal(["PLAYER:snd_dmg:-:VUVE:-:-"], Keys("snd_dmg", true, true));
        Assert.Equal(["PLAYER:snd_cridmg:-:-:-:-"], Keys("snd_cridmg", true, false));
        Assert.Equal(["WOLF:snd_dmg:BITE:-:-:-"], Keys("snd_dmg", false, false, "WOLF"));
        Assert.Equal([], Keys("snd_dmg", false, false));

        // NaN and -1 do not count as time, and the sound comes due only once.
        var clock = new HitSoundClock();
        Assert.Equal([false, false, false, true, false], new[] { float.NaN, -1, 0.1f, 0.01f, 1 }.Select(seconds => clock.Step(seconds)));
    }

    [Fact]
    public void DecorationsFadeAndWaitWithTheirSounds()
    {
        var fade = new FollowFade().In(1000);
        // Each call returns a new fade and leaves this one as it was, so both steps start from
        // alpha 0. In and Out take milliseconds, Step takes seconds.
        Assert.Equal((0, 127.5f, 255), (fade.Alpha, fade.Step(0.5f).Alpha, fade.Step(5).Alpha));
        Assert.Equal(255, fade.In(0).Alpha);
        Assert.Equal(fade, fade.Out(0));
        Assert.True(fade.Out(100).Step(0.1f).FadedOut);
        Assert.False(fade.FadedOut);

        var sounds = new DecoSoundQueue();
        var played = new List<string>();
        sounds.Add("late", default, 5000);
        sounds.Add("early", default, 100);
        sounds.Add("never", default, 0);
        for (var i = 0; i < 100; i++)
            sounds.Add("more", default, 9000);
        Assert.Equal(64, sounds.Count);
        sounds.Step(99, (file, _) => played.Add(file));
        Assert.Empty(played);
        // Even a step this long plays only "early", though "late" was to come at 5000.
        sounds.Step(9999, (file, _) => played.Add(file));
        Assert.Equal(["early"], played);
        // The callback empties the queue while Step is still at work on it, and Step must bear
        // that.
        sounds.Step(3000, (_, _) => sounds.Clear());
        Assert.Equal(0, sounds.Count);
    }
}
