/*
 * Sets two hundred people before a fixed camera and changes nothing but the light: hour 10 at
 * first, 19 from frame 40 and 23 from frame 80. Each picture comes 20 frames after its light was
 * set.
 */
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Practice.Play.Scenes;

/// <summary>Two hundred dressed and armed people.</summary>
public sealed class CrowdScene : PlayScene
{
    readonly WorldLight light = new();

    public override string Name => "crowd";
    public override string Shows => "200 dressed people with weapons, from morning to night";
    public override IReadOnlyList<int> Pictures => [20, 60, 100];

    public override void Build(EngineHost host, PlayOptions options)
    {
        // Comes before the crowd, which loads the game's data as it is made.
        PracticeModels.Open();
        PracticeModels.Ground(900);
        _ = new Crowd(200);
        var camera = new SceneObject("camera").Add<Camera>();
        camera.Transform.LocalPosition = new(0, 34, -46);
        camera.Transform.LocalRotation = Space.Turn(16, 0, 0);
        (camera.FieldOfView, camera.Near, camera.Far) = (50, 1, 3000);
        light.Set(camera, 10);
    }

    public override void Step(int frame)
    {
        if (frame is 40 or 80)
            light.Set(Cameras.Main!, frame == 40 ? 19 : 23);
    }
}
