/*
 * Checks animation clips from their bytes to the final pose. Ban reads a clip, AniMixer advances
 * loops and one-shots and tells which clips ended and which keys were passed, and AniPose mixes
 * the running motions into bone positions. Most tests drive a mixer by hand with Update steps in
 * milliseconds, so each step depends on the time left by the ones before. The last test covers the
 * choice and timing of particles that go with a motion.
 */
using System.Numerics;
using static ZyrMobile.Tests.Core.Formats.Bytes;

namespace ZyrMobile.Tests.Core.Formats;

public sealed class AnimationTests
{
    /// <summary>
    /// Builds a clip with one bone, Hip, that doesn't turn and moves along X, with one rotation of
    /// four floats and one translation of three for each key.
    /// </summary>
    static BanAnimation Clip(uint duration, params (uint Time, float X)[] keys)
    {
        var clip = new BanAnimation
        {
            DurationMs = duration,
            PcLoads = true,
            KeyframeTimes = [.. keys.Select(key => key.Time)],
        };
        clip.Bones.Add(new()
        {
            BoneName = "Hip",
            KeyframeCount = keys.Length,
            Rotations = [.. keys.SelectMany(_ => new float[] { 0, 0, 0, 1 })],
            Translations = [.. keys.SelectMany(key => new[] { key.X, 0, 0 })],
        });
        return clip;
    }

    [Fact]
    public void ClipsAreReadFromTheirBytes()
    {
        // The type of each argument decides its bytes, so the uint suffixes matter. After the name
        // come duration, frame rate, loop flag and the key times, then each bone with its
        // rotations before its translations.
        byte[] File(string version) => Of(version, Text("walk"), 800u, 30u, 1u, 2, 0u, 800u,
            1, Text("Hip"), 2, new float[] { 0, 0, 0, 1, 1, 0, 0, 0 }, new float[] { 1, 2, 3, 4, 5, 6 });
        // Two extra bytes follow the clip, and the length passed in must keep the reader from
        // them.
        var clip = Ban.Parse([.. File("QVDVBAN 0102"), 1, 2], File("QVDVBAN 0102").Length);
        Assert.Equal(("walk", 800u, 30u, true, true), (clip.Name, clip.DurationMs, clip.Fps, clip.IsCyclic, clip.PcLoads));
        Assert.Equal([0u, 800u], clip.KeyframeTimes);
        Assert.Equal(("Hip", 2, 1f, 6f),
            (clip.Bones[0].BoneName, clip.Bones[0].KeyframeCount, clip.Bones[0].Rotations[4], clip.Bones[0].Translations[5]));
        Assert.False(Ban.Parse(File("QVDVBAN 0101")).PcLoads);
        Assert.Throws<NotSupportedException>(() => Ban.Parse(File("QVDVBAN 0103")));
    }

    [Fact]
    public void TimesFindTheirKeyframes()
    {
        // Out of order, one time twice: the first of a time counts.
        var clip = Clip(1000, (500, 0), (100, 0), (500, 0), (1000, 0));
        (bool, int, int, float) At(uint time) => (clip.Locate(time, out var k0, out var k1, out var f), k0, k1, f);
        Assert.Equal((true, 1, 1, 0f), At(50));
        Assert.Equal((true, 1, 0, 0.25f), At(200));
        Assert.Equal((true, 0, 3, 0f), At(500));
        Assert.Equal((false, 0, 0, 0f), At(1000));

        // Fractions are cut off, and negative or NaN times give 0. Past the end a one-shot stays
        // at 999, the last millisecond, while a loop wraps 1200 to 200.
        Assert.Equal([0u, 0u, 250u, 999u, 200u], new[]
        {
            clip.SampleTime(-5, true), clip.SampleTime(float.NaN, false), clip.SampleTime(250.9f, false),
            clip.SampleTime(1200, false), clip.SampleTime(1200, true),
        });
        Assert.Equal(0u, new BanAnimation().SampleTime(10, true));
    }

    [Fact]
    public void OneShotsBlendInPlayEndOnceAndBlendOut()
    {
        var mixer = new AniMixer();
        var clip = Clip(1000);
        var ended = new List<BanAnimation>();
        // Blends in over 100 ms and out over 200 ms, at double speed.
        var motion = mixer.PlayOnce(clip, 100, 200, 2)!;
        mixer.Update(50, ended);
        // The clip's own time stands still while it blends in.
        Assert.Equal((AniMotion.BlendingIn, 0.5f, 0f), (motion.State, motion.Weight, motion.TimeMs));
        // The first 50 ms finish the blend and the other 100 run at speed 2, giving 200.
        mixer.Update(150, ended);
        Assert.Equal((AniMotion.Playing, 1f, 200f), (motion.State, motion.Weight, motion.TimeMs));
        // 400 ms at speed 2 reach the end at 1000. The clip is reported as ended here, when the
        // blend out begins, and not again when the motion is removed.
        mixer.Update(400, ended);
        Assert.Equal((AniMotion.BlendingOut, 999f, true), (motion.State, motion.SampleMs, motion.Finished));
        Assert.Same(clip, Assert.Single(ended));
        mixer.Update(150, ended);
        // 150 of the 200 ms of blend out have passed, leaving a quarter.
        Assert.Equal(0.25f, motion.Weight, 3);
        mixer.Update(50, ended);
        Assert.Equal((0, 1), (mixer.Count, ended.Count));
    }

    [Fact]
    public void AloneAClipHoldsItsLastFrame()
    {
        var mixer = new AniMixer();
        var ended = new List<BanAnimation>();
        mixer.PlayLoop(Clip(500), 1, 0, 1);
        // PlayAlone clears the loop before it. The clip stays at its end without blending out and
        // isn't reported as ended.
        mixer.PlayAlone(Clip(1000), false, 900);
        mixer.Update(5000, ended);
        Assert.Equal((1, 1000f, true), (mixer.Count, mixer.Newest!.TimeMs, mixer.Newest.Finished));
        Assert.Empty(ended);
        mixer.PlayAlone(null, true, 0);
        Assert.Null(mixer.Newest);
    }

    [Fact]
    public void StoppedMotionsFadeEvenWhenTheyStandStill()
    {
        var mixer = new AniMixer();
        var (once, loop) = (Clip(1000), Clip(1000));
        var ended = new List<BanAnimation>();
        // At speed 0 this one-shot could not reach its end, so the fade has to run on real time.
        mixer.PlayOnce(once, 0, 0, 0);
        mixer.PlayLoop(loop, 1, 0, 1);
        mixer.Update(100);
        Assert.True(mixer.Stop(once, 200) && mixer.Stop(loop, 200));
        Assert.False(mixer.Stop(Clip(1), 200));
        mixer.Update(100, ended);
        Assert.Equal((0.5f, 0.5f), (mixer.OneShots[0].Weight, mixer.Loops[0].Weight));
        mixer.Update(100, ended);
        Assert.Equal(0, mixer.Count);
        // The stopped loop is reported once it has faded; the stopped one-shot is not.
        Assert.Same(loop, Assert.Single(ended));
    }

    [Fact]
    public void LoopsKeepStepWithEachOther()
    {
        var mixer = new AniMixer();
        var (walk, run) = (Clip(1000), Clip(500));
        mixer.PlayAlone(walk, true, 1250);
        Assert.Equal(250, mixer.Newest!.SampleMs);
        // The new loop takes over the running one's share of its round: 250 of 1000 becomes 125 of
        // 500.
        mixer.PlayLoop(run, 1, 0, 1);
        Assert.Equal(125, mixer.Find(run)!.SampleMs);
        // Half and half: a round of 750 ms, of which 150 are a fifth.
        mixer.Update(150);
        Assert.Equal(450, mixer.Find(walk)!.SampleMs, 2);
        Assert.Equal(225, mixer.Find(run)!.SampleMs, 2);
        // A stopped loop leaves the common round, so in the next 100 ms both clips advance by 100
        // at their own pace.
        mixer.Stop(walk, 1000);
        mixer.Update(100);
        Assert.Equal(550, mixer.Find(walk)!.SampleMs, 2);
        Assert.Equal(325, mixer.Find(run)!.SampleMs, 2);
    }

    [Fact]
    public void KeysAreToldOnceAlsoAcrossTheEndOfALoop()
    {
        var mixer = new AniMixer();
        var clip = Clip(1000);
        List<BsrAnimationEvent> keys = [new(0, 2, 0, 0), new(500, 2, 0, 1), new(1000, 1, 0, 0)];
        var hits = new List<AniKeyHit>();
        // Advances the mixer by one step and returns the times of the keys passed. The list is
        // cleared first, so only this step's hits show.
        string Told(float step)
        {
            hits.Clear();
            mixer.Update(step, null, of => of == clip ? keys : null, hits);
            return string.Join(' ', hits.Select(hit => hit.TimeMs));
        }

        mixer.PlayAlone(clip, true, 400);
        // A step includes its start but not its end: 400 to 500 tells nothing and the next step
        // tells 500. The key at 1000, the clip's length, isn't told; the loop goes on with 0.
        Assert.Equal(["", "500", "", "0"], new[] { Told(100), Told(100), Told(400), Told(1) });
        // Another loop beside it changes the length of the round, never the keys.
        mixer.PlayLoop(Clip(777), 0.3f, 100, 1);
        var steps = Enumerable.Range(0, 1000).SelectMany(_ => Told(7).Split(' ', StringSplitOptions.RemoveEmptyEntries)).ToArray();
        // The steps add up to 7000 ms and a round lasts at most 1000, so at least seven rounds
        // with two keys each must show.
        Assert.InRange(steps.Length, 14, 17);
        Assert.Equal(steps.Select((_, i) => i % 2 == 0 ? "500" : "0"), steps);

        mixer.PlayAlone(clip, false, 0);
        Assert.Equal(["0", "500", ""], new[] { Told(500), Told(1000), Told(1000) });
        // The lookup in Told reads this variable at each call, so the new list takes effect at
        // once. Of its 100 keys, one update reports at most 64.
        keys = [.. Enumerable.Repeat(new BsrAnimationEvent(10, 1, 0, 0), 100)];
        mixer.PlayAlone(clip, false, 0);
        Told(20);
        Assert.Equal(64, hits.Count);
    }

    [Fact]
    public void OldMotionsMakeRoom()
    {
        var mixer = new AniMixer();
        var clips = Enumerable.Range(0, 9).Select(_ => Clip(1000)).ToArray();
        foreach (var clip in clips[..8])
            mixer.PlayOnce(clip, 0, 0, float.PositiveInfinity);
        // Playing clip 0 again makes it newer than clip 1, so clip 1 gives way when the ninth clip
        // comes. The speed of 1000 is capped at 100.
        mixer.PlayOnce(clips[0], 0, 0, 1000);
        mixer.PlayOnce(clips[8], 0, 0, 1);
        Assert.Equal((8, null, 100f), (mixer.Count, mixer.Find(clips[1]), mixer.Find(clips[0])!.Speed));
        Assert.Same(clips[8], mixer.Newest!.Clip);
    }

    [Fact]
    public void OneShotsCoverLoops()
    {
        var pose = new AniPose(["Hip", "Toe"]);
        var mixer = new AniMixer();
        var (low, high, shot) = (Clip(100, (0, 0), (100, 0)), Clip(100, (0, 10), (100, 10)), Clip(1000, (0, 100), (900, 100)));
        // Gives the X of Hip, or NaN if no motion places it. Toe appears in no clip and must stay
        // unplaced.
        float Mixed()
        {
            pose.Mix(mixer);
            Assert.False(pose.Posed(1));
            return pose.Posed(0) ? pose.Position(0).X : float.NaN;
        }

        mixer.PlayLoop(high, 0.5f, 0, 1);
        // A single loop at weight 0.5 still gives its full position, because the weights are
        // divided by their sum.
        Assert.Equal(10, Mixed());
        mixer.PlayLoop(low, 0.5f, 0, 1);
        mixer.Update(0);
        Assert.Equal(5, Mixed(), 4);
        var over = mixer.PlayOnce(shot, 100, 0, 1)!;
        mixer.Update(25);
        // After 25 of 100 ms the one-shot covers a quarter, and the loops' average of 5 keeps the
        // rest: 28.75.
        Assert.Equal(0.25f * 100 + 0.75f * 5, Mixed(), 3);
        mixer.Update(100);
        Assert.Equal(100, Mixed());
        // Past its last keyframe the one-shot lets go.
        mixer.Update(880);
        Assert.Equal((AniMotion.Playing, 5f), (over.State, Mixed()));
        // With the loops cleared, nothing is left beneath the one-shot to place the bone.
        mixer.PlayAlone(shot, false, 950);
        Assert.Equal(float.NaN, Mixed());

        // Turns without any direction place nothing.
        Array.Clear(low.Bones[0].Rotations);
        mixer.PlayAlone(low, true, 0);
        Assert.Equal(float.NaN, Mixed());
    }

    [Fact]
    public void TurnsRunEvenlyOverTheShorterArc()
    {
        var random = new Random(3);
        Quaternion Any() => Quaternion.CreateFromYawPitchRoll(
            random.NextSingle() * 6, random.NextSingle() * 6, random.NextSingle() * 6);
        for (var i = 0; i < 500; i++)
        {
            Quaternion from = Any(), to = Any();
            var t = random.NextSingle();
            // A quaternion and its negative are the same turn, so the size of the dot product is
            // compared and must be about 1. The fixed seed keeps the 500 cases the same on each
            // run.
            var apart = Math.Abs(Quaternion.Dot(AniPose.Slerp(from, to, t), Quaternion.Slerp(from, to, t)));
            Assert.InRange(apart, 0.99999f, 1.00001f);
        }
    }

    [Fact]
    public void MotionsFindTheirParticles()
    {
        BsrParticleSet Set(uint list, int type, string group) => new() { List = list, AnimType = type, Group = group };
        BsrParticleSet[] sets = [Set(1, 7, "sword"), Set(2, 7, "default"), Set(2, 7, "sword"), Set(2, 7, "sword")];
        // The set from list 1 is passed over though its group and type match, and the first of two
        // equal sets is taken. Group names are case-sensitive; one that isn't found falls back to
        // "default".
        Assert.Same(sets[2], ObjectParticles.MotionSet(sets, "sword", 7));
        Assert.Same(sets[1], ObjectParticles.MotionSet(sets, "Sword", 7));
        Assert.Null(ObjectParticles.MotionSet(sets, "sword", -1));

        // Splits a step of a loop into at most two spans. From 900 to 50 in a loop of 1000 it runs
        // across the end, so it becomes 900 to 1000 and 0 to 50.
        Assert.Equal(((100u, 300u), (0u, 0u)), ObjectParticles.LoopSteps(100, 300, 1000));
        Assert.Equal(((900u, 1000u), (0u, 50u)), ObjectParticles.LoopSteps(900, 50, 1000));
        Assert.Equal(default, ObjectParticles.LoopSteps(900, 900, 1000));
        // Times are held below the length, so 1000 gives 999. A length of 0 sets no limit.
        Assert.Equal([0u, 999u, 12u], new[]
        {
            ObjectParticles.StepTime(float.NaN, 1000), ObjectParticles.StepTime(1000, 1000), ObjectParticles.StepTime(12.9f, 0),
        });
        // The span includes its start and leaves out its end. With 5 as the last argument a start
        // at 5 passes, but 7 doesn't, although it lies between 6 and 8.
        Assert.True(ObjectParticles.StartsIn(5, 5, 6, 5));
        Assert.False(ObjectParticles.StartsIn(6, 5, 6, 5));
        Assert.False(ObjectParticles.StartsIn(7, 6, 8, 5));

        var parts = new BsrResource[] { new() { Type = 1, BoundingBox = [0, 0, 0, 1, 1, 1] }, new(), new() { BoundingBox = [-1, 0, 0, 1, 5, 1] } };
        // The part of type 1 and the one without a box are passed over. The first part left gives
        // its box unchanged; boxes aren't joined, as the next check shows.
        Assert.Equal([-1, 0, 0, 1, 5, 1], ObjectParticles.CompoundBox(parts)!);
        parts[0].Type = 0;
        Assert.Equal([0, 0, 0, 1, 1, 1], ObjectParticles.CompoundBox(parts)!);
        Assert.Null(ObjectParticles.CompoundBox([new()]));
    }
}
