using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Tests.Stage.Rendering;

[Collection("engine")]
public sealed class MotionEffectTests : IDisposable
{
    readonly ModelStage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void EffectsBeginAtTheirTimeAndGoWithTheMotion()
    {
        var man = ZyrActors.BuildShared(Names.Models.Man);
        var run = man.FindClip(Names.Motions.Run, null)!;
        var set = new BsrParticleSet { List = BsrParticleSet.MotionList, AnimType = (int)Names.Motions.Run, Group = "default" };
        set.Mods.Add([new() { Flag = 1, Path = Names.Effects.Dust, Unk0 = 120 }]);
        // One particle without its bone keeps its whole group away.
        set.Mods.Add([new() { Flag = 1, Path = Names.Effects.Dust }, new() { Path = Names.Effects.Dust, Bone = "wing" }]);

        BsrParticleSet[] sets = [set];
        man.Animator!.Play(run, true);
        ZyrMotionEffects.Played(man.Animator, sets, man.Skeleton!.Bones, man.Owner, null, run, Names.Motions.Run, "bow");
        var effects = man.Owner.Get<ZyrMotionEffects>()!;
        void Expect(int running, float after)
        {
            stage.Frames(1, after);
            Assert.Equal($"1 motion sets, {(man.Animator!.Clip == run ? 1 : 0)} motions followed, {running} effects running", effects.DebugState);
        }

        Expect(0, 0.1f);
        Expect(1, 0.05f);
        ZyrMotionEffects.WeaponHidden(man.Animator, true);
        Assert.True(man.Owner.GetBelow<ZyrEffect>()!.Hidden);
        man.Play(Names.Motions.Stand, true);
        Expect(0, 0.05f);

        // With the next run the same dust rises again.
        var dust = man.Owner.GetBelow<ZyrEffect>()!;
        man.Animator.Play(run, true);
        ZyrMotionEffects.Played(man.Animator, sets, man.Skeleton!.Bones, man.Owner, null, run, Names.Motions.Run, "bow");
        ZyrMotionEffects.WeaponHidden(man.Animator, false);
        Expect(0, 0.1f);
        Expect(1, 0.05f);
        stage.Frames(4);
        Assert.Same(dust, man.Owner.GetBelow<ZyrEffect>());
        Assert.True(dust.Owner.Get<ShapeRenderer>() is { Hidden: false, Vertices.Length: > 0 });
        Assert.Empty(stage.Warnings);
    }
}
