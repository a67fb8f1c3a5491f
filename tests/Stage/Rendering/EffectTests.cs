/*
 * Plays effects written by the tests themselves and checks their colour, life and cost. A test
 * builds nodes, mostly from EffectStage.Plate, writes them with stage.Write, starts them with
 * ZyrEffect.Play and lets time pass with stage.Wait in steps of 0.05 seconds. What shows is read
 * from the single pixel in the middle of the picture, red for a plate and black for nothing. Live
 * effects, the night flag and the count are static in ZyrEffect, so a test that plays several
 * effects in turn has to get rid of the earlier ones first.
 */
using ZyrMobile.Effects;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.IO;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Tests.Stage.Rendering;

[Collection("engine")]
public sealed class EffectTests : IDisposable
{
    static readonly (int, int, int) Red = (255, 0, 0), Dark = (0, 0, 0);

    /// <summary>
    /// Created anew for each test and disposed after it, together with the temporary folder that
    /// holds its effects.
    /// </summary>
    readonly EffectStage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void PlatesFaceTheCameraUnlessTheyLieInTheWorld()
    {
        ZyrEffect.Play(stage.Write("facing.efp", EffectStage.Plate()), null, default, 1, true, false);
        stage.Wait(0.2f);
        foreach (var from in new Vector3[] { new(0, 0, -10), new(10, 0, 0.1f), new(0, 10, 0.1f), new(5, -5, 5) })
        {
            stage.Look(from);
            // One step must pass after the camera has moved, as the plate is turned towards it
            // while time passes, not while the picture is drawn.
            stage.Wait(0.05f);
            Assert.Equal(Red, stage.Middle());
        }
        // Otherwise the first plate, still facing the camera, would colour the middle in the next
        // check.
        ZyrEffect.DropWorld();
        ZyrEffect.Play(stage.Write("lying.efp", EffectStage.Plate(view: EffectRender.NoView)), null, default, 1, true, false);
        stage.Look(new(10, 0, 0));
        stage.Wait(0.2f);
        // Seen from the side, a plate that lies in the world shows only its edge and leaves the
        // middle dark.
        Assert.Equal(Dark, stage.Middle());
        stage.Look(new(0, 0, -10));
        stage.Wait(0.05f);
        Assert.Equal(Red, stage.Middle());
    }

    [Fact]
    public void AnEffectGoesWithWhatItHangsFromAndWhatItFollows()
    {
        var path = stage.Write("held.efp", EffectStage.Plate());
        var hand = new SceneObject("hand") { Transform = { LocalPosition = new(40, 0, 0), LocalScale = new(2) } };
        ZyrEffect.Play(path, hand, new(1, 0, 0), 1, true, false);
        stage.Wait(0.1f);
        Assert.Equal(Dark, stage.Middle());
        // The offset is scaled with the hand: -2 + 2 × 1 = 0 brings the plate to the middle.
        // Before, it was at 40 + 2 = 42, out of view.
        hand.Transform.LocalPosition = new(-2, 0, 0);
        stage.Wait(0.05f);
        Assert.Equal(Red, stage.Middle());
        hand.Destroy();

        var arrow = new SceneObject("arrow") { Transform = { LocalPosition = new(40, 0, 0) } };
        ZyrEffect.Play(path, null, default, 1, true, false)!.Follow = arrow;
        stage.Wait(0.1f);
        // Also proves that the first effect went with the hand, for it would still be red in the
        // middle.
        Assert.Equal(Dark, stage.Middle());
        arrow.Transform.LocalPosition = default;
        stage.Wait(0.05f);
        arrow.Destroy();
        stage.Wait(0.1f);
        // Unlike a parent, a followed object may vanish: the effect stays where it last was.
        Assert.Equal(Red, stage.Middle());
    }

    [Fact]
    public void AnEffectThatMayNotShowWaits()
    {
        var path = stage.Write("short.efp", EffectStage.Plate());
        var owner = new SceneObject("owner") { ActiveSelf = false };
        ZyrEffect.Night = false;
        var ended = 0;
        var waits = new[] { Play(static effect => effect.StartDelay = 2), Play(static effect => effect.NightOnly = true), Play(effect => effect.DrawOwner = owner) };
        var hidden = Play(static effect => effect.Hidden = true);
        stage.Wait(1.5f);
        // Only the hidden effect has ended: its second runs although it can't be seen, while the
        // other three haven't begun to age.
        Assert.Equal(1, ended);
        Assert.True(hidden.Gone);
        Assert.Equal(Dark, stage.Middle());

        (ZyrEffect.Night, owner.ActiveSelf) = (true, true);
        stage.Wait(0.8f);
        // At 2.3 seconds the delayed effect is 0.3 seconds old and the other two are 0.8, all
        // below their one second of life.
        Assert.All(waits, static effect => Assert.False(effect.Gone));
        Assert.Equal(Red, stage.Middle());
        stage.Wait(1.5f);
        // The two freed at 1.5 seconds end at 2.5 and the delayed one at 3, so by 3.8 all four
        // have told their end exactly once.
        Assert.Equal((4, 0), (ended, ZyrEffect.LiveCount));

        ZyrEffect Play(Action<ZyrEffect> set)
        {
            var effect = ZyrEffect.Play(path, null, default, 1, false, false)!;
            // Set after Play but before the next step, so the effect hasn't aged when its
            // conditions take hold.
            effect.Ended = () => ended++;
            set(effect);
            return effect;
        }
    }

    [Fact]
    public void EffectsFadeStopAndLeaveWithTheirWorld()
    {
        var path = stage.Write("loop.efp", EffectStage.Plate());
        ZyrEffect Play(SceneObject? parent = null) => ZyrEffect.Play(path, parent, default, 1, true, true)!;
        var fading = Play();
        fading.FadeIn(2);
        stage.Wait(1);
        // Half of the two seconds gives about half of 255, near 128.
        Assert.InRange(stage.Middle().R, 100, 155);
        fading.FadeIn(float.NaN);
        // A length that is not a number must end the fade at full opacity rather than spread into
        // it.
        Assert.Equal(1, fading.Opacity);
        fading.FadeOut(0.5f);
        stage.Wait(0.4f);
        Assert.False(fading.Gone);
        stage.Wait(0.2f);
        Assert.True(fading.Gone);

        var stopped = Play();
        stage.Wait(1.2f);
        stopped.Stop();
        stage.Wait(0.5f);
        // Stop lets what shows live out its time: a plate lasts one second, so the effect is still
        // there after 0.5 seconds and gone after 1.1.
        Assert.False(stopped.Gone);
        stage.Wait(0.6f);
        Assert.True(stopped.Gone);

        var character = new SceneObject("character");
        var (worn, cast, loose) = (Play(character), Play(character), Play());
        cast.DiesWithWorld = true;
        // The tuple is evaluated from left to right, so the count is read after the drop. The
        // loose effect goes for want of a parent and cast by its flag; worn stays with the
        // character.
        Assert.Equal((2, 1), (ZyrEffect.DropWorld(), ZyrEffect.LiveCount));
        Assert.Equal((false, true, true), (worn.Gone, cast.Gone, loose.Gone));
    }

    [Fact]
    public void WhatIsMissingIsToldOnceAndTheRestShows()
    {
        var path = stage.Write("poor.efp", EffectStage.Plate(texture: "gone.ddj"), new EffNode
        {
            Parent = 0, LifeMs = 1000, Births = new(0, 0, 1, 1),
            Render = new() { Kind = EffectRenderKind.Mesh, MeshPath = "gone.bms", Texture = EffectStage.White, Resource = EffectStage.Covers },
        });
        // The second round must add no warnings, though the same things are missing again.
        for (var i = 0; i < 2; i++)
        {
            Assert.NotNull(ZyrEffect.Play(path, null, default, 1, true, false));
            Assert.Null(ZyrEffect.Play("nowhere.efp", null, default, 1, true, false));
        }
        stage.Wait(0.1f);
        // A missing texture or mesh doesn't stop the effect: the plate still shows in its own
        // colour.
        Assert.True(stage.Middle().R > 200);
        Assert.Equal(
            ["[ZyrMobile] effect poor.efp: missing mesh gone.bms", "[ZyrMobile] missing effect nowhere.efp", "[ZyrMobile] missing effect texture gone.ddj"],
            stage.Warnings.Order());
    }

    [Theory]
    [InlineData(EffectRenderKind.LinkPipe, 10)]
    [InlineData(EffectRenderKind.LinkDPipe, 4)]
    [InlineData(EffectRenderKind.LinkObject, 4)]
    public void BandsGoThroughTheChildrenOfEachParent(EffectRenderKind kind, int places)
    {
        var parents = new EffNode { Parent = 0, LifeMs = 1000, Births = new(0, 0, 1, 2), Place = new(EffForm.Box, default, new Vec3(0, 3, 0)) };
        // Write puts a root in front as node 0, so parents is node 1 and the band hangs from it.
        var band = new EffNode
        {
            Parent = 1, LifeMs = 1000, Births = new(0, 50, 4, 1), Start = new(new Vec3(1, 0, 0), 0, 4, 4),
            Render = new() { Kind = kind, Texture = EffectStage.White, Resource = EffectStage.Covers },
        };
        var effect = ZyrEffect.Play(stage.Write("bands.efp", parents, band), null, default, 1, false, false)!;
        stage.Wait(0.5f);
        var shown = effect.Owner.Get<ShapeRenderer>()!;
        // Two bands with two vertices at each place and six indices between neighbours: 10 places
        // give 40 vertices and 108 indices, 4 places give 16 and 36.
        Assert.Equal((2 * 2 * places, 2 * 6 * (places - 1)), (shown.Vertices.Length, shown.Indices.Length));
        // Each band keeps to the height of its parent.
        Assert.All(shown.Vertices.ToArray().Chunk(shown.Vertices.Length / 2),
            static band => Assert.InRange(band.Max(static p => p.Position.Y) - band.Min(static p => p.Position.Y), 0, 2.01f));
    }

    [Fact]
    public void LightsShowWhileTheirProbesAreInSight()
    {
        // The fifth argument keeps the lamp going through the nine seconds of the three passes,
        // though its plate lives for one.
        var lamp = ZyrEffect.Play(stage.Write("lamp.efp", EffectStage.Plate()), null, default, 1, true, false)!;
        lamp.Probe = 2;
        var wall = Wall();
        wall.Transform.LocalPosition = new(0, 0, 3);
        Pass();
        Assert.Equal((1f, Red), (lamp.Opacity, stage.Middle()));
        wall.Transform.LocalPosition = new(0, 0, -3);
        Pass();
        // The wall is now between the camera at z = -10 and the lamp, so the lamp fades out
        // entirely.
        Assert.Equal(0, lamp.Opacity);
        // Unlike other effects a light is not cut by what touches it.
        wall.Transform.LocalPosition = new(0, 0, -0.5f);
        Pass();
        Assert.Equal((1f, Red), (lamp.Opacity, stage.Middle()));

        // Wait moves only the scene's clock, while the probes' answers need real time too, hence
        // the sleep in each round.
        void Pass()
        {
            for (var i = 0; i < 3; i++)
            {
                stage.Wait(1);
                Thread.Sleep(20); // The answers come when the device has them.
            }
        }

        static SceneObject Wall()
        {
            var mesh = new Mesh("wall");
            mesh.SetPositions([new(-9, -9, 0), new(-9, 9, 0), new(9, 9, 0), new(9, -9, 0)]);
            mesh.SetIndices([0, 1, 2, 0, 2, 3]);
            var material = new Material("Unlit");
            material.Set("_Color", new Vector4(0, 0, 1, 1));
            return new SceneObject("wall").Add<MeshRenderer>(wall => (wall.Mesh, wall.Material) = (mesh, material)).Owner;
        }
    }

    [Fact]
    public void ManyEffectsAllocateNothing()
    {
        var plate = EffectStage.Plate();
        (plate.Births, plate.Start) = (new(0, 50, 0, 1), new(default, 0, 1, 2));
        var path = stage.Write("many.efp", plate);
        for (var i = 0; i < 200; i++)
            ZyrEffect.Play(path, null, new(i % 20 - 10, i / 20 - 5, 5), 1, true, false);
        // Six seconds let buffers grow to their full size before the measurement starts.
        Turn(6);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Turn(2);
        // 200 effects over 40 steps make 8000 updates; a single small object of 24 bytes for each
        // effect would already take 4800 bytes.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 1000);

        void Turn(int seconds)
        {
            for (var i = 0; i < seconds * 20; i++)
            {
                // The camera moves at each step, so the plates have to be turned anew and the
                // measurement covers that work.
                stage.Look(new(MathF.Sin(i), 0, -20));
                stage.Wait(0.05f);
            }
        }
    }
}
