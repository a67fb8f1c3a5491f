/*
 * A dancer performs on a round stage between two easels whose canvases show live views of the same
 * scene. Build sets up the meadow, stage, dancer and shades, then two cameras that draw into
 * targets of their own, and last the paintings that use those targets as textures. Step moves the
 * dancer and sends one of the cameras round; the other stays where Build put it.
 */
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Practice.Play.Scenes.Drawing;

/// <summary>A dancer on a stage, shown on two canvases by cameras of their own.</summary>
public sealed class PictureInPictureScene : PlayScene
{
    const int PaintingLayer = 5;

    Villager dancer = null!;
    Transform round = null!;
    Camera close = null!;

    public override string Name => "picture-in-picture";
    public override string Shows => "cameras that draw into pictures of the same scene";
    public override IReadOnlyList<int> Pictures => [48];

    public override void Build(EngineHost host, PlayOptions options)
    {
        Meadow.Make(new(0, 1.9f, -6.0f), new(0, 1.4f, 0));
        var stone = Meadow.Textured("planks", 128, static (x, y) =>
        {
            // Five planks across the picture: where the fraction of y * 5 is under 0.05, the
            // colour is darkened to 0.6 as a joint.
            var shade = (0.9f + 0.12f * Meadow.Cloud(x * 0.2f, y, 70)) * (y * 5 % 1 < 0.05f ? 0.6f : 1);
            return new(0.70f * shade, 0.54f * shade, 0.38f * shade, 1);
        });
        Meadow.Show("Stage", new Sculpture().Lathe(Vector3.Zero, [new(1.5f, 0), new(1.5f, 0.22f), new(1.42f, 0.25f), new(0, 0.25f)], 48).ToMesh("stage"), stone);
        // The body is modelled looking along +Z, so half a turn makes it face the main camera at z
        // = −6. Its height of 0.25 is the top of the stage.
        dancer = new(Villager.Body(new(0.80f, 0.24f, 0.20f, 1), hat: false), new("Lit"), new(0, 0.25f, 0), 180);

        var shade = Meadow.Shade();
        Meadow.Show("Shade", Meadow.Disc(0.6f), shade, new(0, 0.25f, 0));
        foreach (var side in new[] { -1, 1 })
            Meadow.Show("Shade", Meadow.Disc(1.3f), shade, new(side * 2.35f, 0, 0.9f));
        Meadow.Show("Shade", Meadow.Disc(2.1f), shade, new(0.15f, 0, 0.15f));

        close = AddCamera("Close", 36);
        var above = AddCamera("Above", 40);
        // Looks from above at the point (0, 1.4, 0), about the height of the dancer's chest.
        above.Transform.SetLocal(new(0, 4.6f, -0.6f), Space.LookAlong(new(0, -3.2f, 0.6f)), Vector3.One);
        round = close.Transform;
        // The cameras come before their paintings, because a painting takes the colour texture of
        // its camera's target.
        AddPainting(close, new(-2.35f, 0, 0.7f), -24, stone);
        AddPainting(above, new(2.35f, 0, 0.7f), 24, stone);
    }

    public override void Step(int frame)
    {
        var time = (float)Clock.Time;
        dancer.Dance(time * 1.4f);
        // A circle of radius 2 round the dancer, once in 2π / 0.4, or about 15.7 seconds. It runs
        // on clock time, so the path doesn't depend on the frame rate.
        var eye = new Vector3(MathF.Sin(time * 0.4f - 2.6f) * 2, 2.05f, MathF.Cos(time * 0.4f - 2.6f) * 2);
        round.SetLocal(eye, Space.LookAlong(new Vector3(0, 1.75f, 0) - eye), Vector3.One);
    }

    static Camera AddCamera(string name, float fieldOfView)
    {
        var camera = new SceneObject(name).Add<Camera>();
        (camera.FieldOfView, camera.Near, camera.Order) = (fieldOfView, 0.1f, -1);
        // The target is 3 to 4, close to the canvas of 1.56 by 2.1, so the picture is hardly
        // stretched.
        camera.Target = new(name, 480, 640);
        // A picture doesn't show itself.
        camera.LayerMask = ~(1u << PaintingLayer);
        return camera;
    }

    static void AddPainting(Camera camera, Vector3 place, float yaw, Material wood)
    {
        var easel = new Sculpture();
        // Posts and bars frame the canvas: the bars' inner edges at 0.51 and 2.61 meet it exactly,
        // and it reaches 0.01 into each post. A repeat of 0.5 gives one tile of wood to 2 units.
        // The last tube is the leg that leans back.
        easel.Box(new(-0.82f, 1.55f, 0), new(0.1f, 2.24f, 0.1f), 0.5f).Box(new(0.82f, 1.55f, 0), new(0.1f, 2.24f, 0.1f), 0.5f)
            .Box(new(0, 2.66f, 0), new(1.74f, 0.1f, 0.1f), 0.5f).Box(new(0, 0.46f, 0), new(1.74f, 0.1f, 0.1f), 0.5f)
            .Tube(new(-0.6f, 0.5f, 0.05f), new(-0.7f, 0, 0), 0.04f, 0.04f).Tube(new(0.6f, 0.5f, 0.05f), new(0.7f, 0, 0), 0.04f, 0.04f)
            .Tube(new(0, 2, 0.06f), new(0, 0, 0.9f), 0.04f, 0.04f);
        Meadow.Show("Easel", easel.ToMesh("easel"), wood, place, yaw).Owner.Layer = PaintingLayer;

        var canvas = new Mesh("canvas");
        // Wound to be seen from −Z, the side on which the main camera stands.
        canvas.SetPositions([new(-0.78f, 0.51f, 0), new(-0.78f, 2.61f, 0), new(0.78f, 2.61f, 0), new(0.78f, 0.51f, 0)]);
        canvas.SetUvs(0, [0, 0, 0, 1, 1, 1, 1, 0]);
        canvas.SetIndices([0, 1, 2, 0, 2, 3]);
        var shown = new Material("Unlit");
        shown.Set("_BaseMap", camera.Target!.Color);
        Meadow.Show("Canvas", canvas, shown, place, yaw).Owner.Layer = PaintingLayer;
    }
}
