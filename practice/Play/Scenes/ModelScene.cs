/*
 * Shows one model on a meadow, turning it while its motions play one after another for 90 frames
 * each. Build finds, dresses and frames the model and collects its motion types; Step turns it,
 * starts the next motion and changes the light from hour 12 to 23 at frame 360. The pictures are
 * timed from the start of each motion, and only the last one comes after the change of light.
 */
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Practice.Play.Scenes;

/// <summary>Turns one model of the practice world and plays its motions, by day and by night.</summary>
public sealed class ModelScene : PlayScene
{
    const int FramesEach = 90;

    ZyrModel model = null!;
    WorldLight light = null!;
    List<uint> motions = [];

    public override string Name => "model";
    public override string Shows => "a model by its name, turning through its motions; WHAT is a part of its path";
    public override IReadOnlyList<int> Pictures => [10, 50, FramesEach + 40, FramesEach * 2 + 28, FramesEach * 2 + 40, FramesEach * 3 + 40, FramesEach * 4 + 40];

    public override void Build(EngineHost host, PlayOptions options)
    {
        PracticeModels.Open();
        // An empty WHAT shows the man; a text that matches no model makes Find throw.
        var what = options.What == "" ? "man" : options.What;
        var path = PracticeModels.Find(what);
        model = ZyrModelBuilder.BuildResource(path);
        PracticeModels.Dress(model, path);
        // A type that occurs in several groups is kept once, so it gets a single turn.
        motions = [.. model.Resource.AnimationGroups.SelectMany(static group => group.Entries).Select(static entry => entry.Type).Distinct()];
        light = new();

        // Three numbers for the low corner, then three for the high one; a model without a box is
        // taken as 20 units each way.
        var box = model.Resource.BoundingBox ?? [-10, 0, -10, 10, 20, 10];
        Vector3 low = new(box[0], box[1], box[2]), high = new(box[3], box[4], box[5]);
        PracticeModels.Ground(Math.Max(120, (high - low).Length() * 4));
        var camera = new SceneObject("camera").Add<Camera>();
        var size = (high - low).Length();
        // Distance grows with the box's diagonal, so small and large models fill the view alike:
        // for the 20-unit box, 34.6 long, it is 43.3 back and 6.2 up from the middle.
        camera.Transform.Position = (low + high) / 2 + new Vector3(0, size * 0.18f, -size * 1.25f);
        camera.Transform.Rotation = Space.LookAlong((low + high) / 2 - camera.Transform.Position);
        (camera.FieldOfView, camera.Near, camera.Far) = (50, 1, 4000);
        light.Set(camera, 12);
    }

    public override void Step(int frame)
    {
        model.Transform.LocalRotation = Space.Turn(0, frame * 0.8f, 0);
        if (frame % FramesEach == 1 && motions.Count > 0)
        {
            // Motions start at frames 1, 91, 181 and so on, with index 0, 1, 2, and begin anew
            // after the last.
            var type = motions[frame / FramesEach % motions.Count];
            model.Play(type, true);
            ZyrMotionEffects.Played(model, model.Animator?.Clip, type, model.WeaponGroup);
        }
        if (frame == FramesEach * 4)
            light.Set(Cameras.Main!, 23);
    }
}
