using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Tests.Stage.Rendering;

[Collection("engine")]
public sealed class TrailTests : IDisposable
{
    readonly EffectStage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void ABladeLeavesARibbonThatShrinksAfterIt()
    {
        var model = new SceneObject("model").Add<ZyrModel>();
        var blade = new SceneObject("blade", model.Owner);
        (model.TrailStart[0], model.TrailEnd[0]) = (blade, new SceneObject("point", blade) { Transform = { LocalPosition = new(0, 4, 0) } });
        var set = new SkillAniSet { TrailTexture = EffectStage.White, TrailLifeMs = 200, TrailA = 255, TrailG = 255 };

        ZyrWeaponTrail.Begin(model, new(), true, true);
        Assert.False(model.Owner.Has<ZyrWeaponTrail>(out _));
        ZyrWeaponTrail.Begin(model, set, false, true);
        Swing(6);
        var ribbon = model.Owner.Find("weapon trail")!.Get<PointsRenderer>()!;
        Assert.Equal((0, 255, 0), stage.Middle());
        Assert.True(ribbon.Material!.Shader.IsSupported);
        var widest = ribbon.WorldBounds.Extents.X;
        ZyrWeaponTrail.End(model);
        Swing(2);
        Assert.True(ribbon.IsEnabled);
        Assert.InRange(ribbon.WorldBounds.Extents.X, 0.1f, widest - 0.1f);
        Swing(4);
        Assert.Equal((false, false), (ribbon.IsEnabled, model.Owner.Get<ZyrWeaponTrail>()!.IsEnabled));

        ZyrWeaponTrail.Begin(model, set, true, true);
        Swing(3);
        Assert.True(ribbon.IsEnabled);
        ZyrWeaponTrail.Cut(model);
        Assert.False(ribbon.IsEnabled);

        void Swing(int steps)
        {
            for (var i = 0; i < steps; i++)
            {
                blade.Transform.LocalPosition = new(blade.Transform.LocalPosition.X > 2 ? -3 : blade.Transform.LocalPosition.X + 1.5f, -2, 0);
                stage.Wait(0.05f);
            }
        }
    }

    [Fact]
    public void AfterimagesEndByThemselvesOrMakeRoom()
    {
        var heard = new List<string>();
        void Hear(string file, Vector3 at) => heard.Add(file);
        AudioHooks.SoundWanted += Hear;
        var row = new SkillEffectRow { Effect = stage.Write("ghost.efp", EffectStage.Plate()), SoundBegin = "dash", SoundEnd = "gone" };
        ZyrAfterimage.Leave(row, default, Quaternion.Identity);
        ZyrAfterimage.Leave(row, new(float.NaN, 0, 0), Quaternion.Identity);
        ZyrAfterimage.Leave(new() { SoundBegin = "step" }, default, Quaternion.Identity);
        Assert.Equal(1, ZyrAfterimage.LiveCount);
        stage.Wait(1.2f);
        Assert.Equal((0, "dash step gone"), (ZyrAfterimage.LiveCount, string.Join(' ', heard)));

        heard.Clear();
        for (var i = 0; i < 70; i++)
            ZyrAfterimage.Leave(row, default, Quaternion.Identity);
        Assert.Equal(64, ZyrAfterimage.LiveCount);
        ZyrAfterimage.Clear();
        stage.Wait(0.1f);
        Assert.Equal((0, 0), (ZyrAfterimage.LiveCount, ZyrEffect.LiveCount));
        Assert.DoesNotContain("gone", heard);
        AudioHooks.SoundWanted -= Hear;
    }
}
