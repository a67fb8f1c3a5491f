using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Game.Lobby;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Tests.Stage.Rendering;

namespace ZyrMobile.Tests.Stage.World;

[Collection("engine")]
public sealed class LobbyModelTests
{
    [Fact]
    public void AModelFadesToNothingAndBack()
    {
        using var stage = new ModelStage();
        var model = ZyrModelBuilder.BuildResource(Names.Models.Man);
        var (fade, blend) = (new LobbyModelAlpha(model), new LobbyBlendByte());
        var full = Apply();
        Assert.True(full.Sum(static color => color.Length()) > 0);

        fade.Apply(0);
        Assert.All(stage.Look(), static color => Assert.Equal(Vector3.Zero, color));
        blend.Set(255, 0.5f);
        blend.Advance(-1);
        blend.Advance(0.25f);
        Assert.Equal(127, blend.Value);
        Assert.InRange(Apply().Sum(static color => color.Length()) / full.Sum(static color => color.Length()), 0.3f, 0.7f);
        blend.Set(255, float.NaN);
        Assert.Equal(full, Apply());

        Vector3[] Apply()
        {
            fade.Apply(blend.Value == 0 ? byte.MaxValue : blend.Value);
            return stage.Look();
        }
    }

    [Fact]
    public void ThePreviewHasItsOwnCameraAndLight()
    {
        using var stage = new ModelStage();
        var sun = new SceneObject("Sun").Add<Light>();
        var canvas = ZyrUi.CreateCanvas("UI");
        var view = LobbyModelView.Create((Engine.Interface.UiRect)canvas.Transform, sun);
        view.SetModel(ZyrModelBuilder.BuildResource(Names.Models.Man));
        stage.Frames(2);
        var picture = view.Owner.Get<Engine.Interface.Picture>()!;
        Assert.Equal((64, 64), (picture.Texture!.Width, picture.Texture.Height));
        // Wide screens draw the picture out, but nobody gets stouter.
        var place = (Engine.Interface.UiRect)view.Transform;
        place.Hang(new(0, 1), default, new Vector2(4000, 1000) / canvas.Scale);
        stage.Frames(1);
        Assert.Equal((2160, 1000), (picture.Texture.Width, picture.Texture.Height));
        List<Camera> cameras = [];
        Scene.Current.Collect(cameras);
        var shape = cameras.Find(camera => camera.Target?.Color == picture.Texture)!.Projection;
        Assert.Equal(4, shape.M22 / shape.M11, 0.01f);
        Assert.True(sun.IsEnabled);
        // Nobody else sees it.
        Assert.All(stage.Look(), static color => Assert.Equal(Vector3.Zero, color));

        view.Zoom(true, 1.1f, female: true);
        stage.Frames(10, 0.05f);
        Assert.Equal(0.5f, view.ZoomT, 3);
        stage.Frames(20, 0.05f);
        Assert.True(Vector3.Distance(new(2, 15.4f, 0), view.CurrentTarget) < 0.01f);
        Assert.Equal(11, view.CurrentAngle.Y, 3);
    }

    [Fact]
    public void PicturesOfModelsDontSeeEachOther()
    {
        using var stage = new ModelStage();
        using var shown = new ModelPicture("shown", null);
        using var empty = new ModelPicture("empty", null);
        shown.SetModel(ZyrModelBuilder.BuildResource(Names.Models.Man));
        Assert.True(shown.Fit(32, 32) && empty.Fit(32, 32));
        foreach (var picture in (ModelPicture[])[shown, empty])
        {
            picture.Look(new(0, 10, -40), new(0, 10, 0));
            picture.Draw();
        }
        Assert.Contains(shown.Camera.Target!.Read(), static value => value != 0);
        Assert.DoesNotContain(empty.Camera.Target!.Read(), static value => value != 0);
    }
}
