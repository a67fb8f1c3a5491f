/*
 * Builds a still life in layers: crates, vases and balls on a terrace, a row of framed panes
 * nearer to the viewer, and bushes at both ends. The table of panes gives each its blend factors
 * and colour, and its length also sets how many columns of goods stand behind. Solid things,
 * cut-out leaves and panes are drawn in that order by their queues, so that a pane has something
 * to blend with. After Build only the vases move, turned by Step.
 */
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Practice.Play.Scenes.Drawing;

/// <summary>A row of panes before a market's goods: every way to mix colours, cut-out leaves, and what lies behind them.</summary>
public sealed class BlendScene : PlayScene
{
    // Blend factors of the new colour and of what is there, with a colour that shows what they do.
    static readonly (int Source, int Target, Vector4 Color)[] panes =
    [
        (5, 10, new(0.95f, 0.93f, 0.85f, 0.55f)), // milk glass
        (5, 1, new(0.95f, 0.55f, 0.20f, 0.75f)), // a glow
        (2, 0, new(0.45f, 0.75f, 0.95f, 1)), // tinted glass
        (0, 6, new(0.25f, 0.60f, 0.65f, 1)), // smoke that takes colours away
        (4, 1, new(0.55f, 0.35f, 0.75f, 1)), // a veil that never grows too bright
        (2, 3, new(0.70f, 0.65f, 0.50f, 1)), // both at double strength
        (4, 0, new(0.95f, 0.95f, 0.95f, 1)), // a negative
    ];

    /// <summary>
    /// The vases, in the order of their columns; AddGoods fills it.
    /// </summary>
    readonly List<Transform> turning = [];

    public override string Name => "blend";
    public override string Shows => "lit and textured things behind panes with every blending, in every queue";
    public override IReadOnlyList<int> Pictures => [30];

    public override void Build(EngineHost host, PlayOptions options)
    {
        Meadow.Make(new(0, 2.1f, -11.0f), new(0, 1.72f, 0));
        var wood = Meadow.Textured("wood", 128, static (x, y) =>
        {
            // Four planks to the texture, with a dark seam where the fraction of y * 4 is below
            // 0.04 or above 0.96: y = 0.255 gives 0.02 and lies in a seam.
            var seam = Math.Abs(y * 4 % 1 - 0.5f) > 0.46f ? 0.55f : 1;
            // A quarter of x stretches the first cloud along the plank, which makes the grain.
            var shade = (0.85f + 0.18f * Meadow.Cloud(x * 0.25f, y, 64) + 0.1f * Meadow.Cloud(x, y, 8)) * seam;
            return new(0.72f * shade, 0.52f * shade, 0.33f * shade, 1);
        });
        var stone = Meadow.Textured("stone", 128, static (x, y) =>
        {
            var row = (int)(y * 4);
            // Four rows of two stones, odd rows shifted by half a stone. Joints are equally thick
            // both ways: 0.07 of a quarter and 0.035 of a half are both 0.0175 of the texture.
            var joint = y * 4 % 1 < 0.07f || (x * 2 + row % 2 * 0.5f) % 1 < 0.035f ? 0.72f : 1;
            var shade = (0.9f + 0.1f * Meadow.Cloud(x, y, 16) + 0.08f * Meadow.Cloud(x, y, 60)) * joint;
            return new(0.80f * shade, 0.77f * shade, 0.71f * shade, 1);
        });
        // Vases and balls bring their colours in their meshes, so one material serves them all.
        var glaze = new Material("Lit");
        Meadow.Show("Terrace", new Sculpture().Box(new(0, 0.12f, 1.2f), new(19, 0.24f, 6), 0.5f).ToMesh("terrace"), stone);
        AddGoods(wood, glaze);
        AddPanes(wood);
        AddBushes();
    }

    public override void Step(int frame)
    {
        // The angle comes from the clock and not from a count of frames, so the speed is the same
        // at any frame rate; neighbours are 40 degrees apart.
        for (var i = 0; i < turning.Count; i++)
            turning[i].LocalRotation = Space.Turn(0, (float)Clock.Time * 25 + i * 40, 0);
    }

    void AddGoods(Material wood, Material glaze)
    {
        var (shadow, shade) = (Meadow.Disc(1.15f), Meadow.Shade());
        // Stands on its origin and is 1 high. Placed on the terrace's top at 0.24, it carries the
        // vase at 1.24.
        var crate = new Sculpture().Box(new(0, 0.5f, 0), Vector3.One).ToMesh("crate");
        // Radius and height of the vase's outline, from the middle of its foot up to the rim.
        Vector2[] curve = [new(0, 0), new(0.22f, 0), new(0.30f, 0.12f), new(0.42f, 0.42f), new(0.36f, 0.72f), new(0.17f, 0.92f), new(0.15f, 1.02f), new(0.21f, 1.1f)];
        // One colour for each pane. A longer table of panes needs more colours here, and the
        // balls' remainder of 7 and the i - 3 that centres the rows count on seven as well.
        Vector4[] colors =
        [
            new(0.20f, 0.42f, 0.66f, 1), new(0.82f, 0.32f, 0.24f, 1), new(0.92f, 0.88f, 0.78f, 1), new(0.90f, 0.66f, 0.22f, 1),
            new(0.25f, 0.55f, 0.42f, 1), new(0.85f, 0.45f, 0.50f, 1), new(0.36f, 0.30f, 0.58f, 1),
        ];
        for (var i = 0; i < panes.Length; i++)
        {
            // Wider apart than the panes: they are seen through them.
            var x = (i - 3) * 2.33f;
            Meadow.Show("Shade", shadow, shade, new(x, 0.24f, 1.6f));
            Meadow.Show("Crate", crate, wood, new(x, 0.24f, 1.6f), i * 7 - 20);
            if (i % 2 == 0)
                Meadow.Show("Crate", crate, wood, new(x + 1.1f, 0.24f, 2.9f), i * 11);
            var vase = Meadow.Show("Vase", new Sculpture { Color = colors[i] }.Lathe(Vector3.Zero, curve).ToMesh("vase"), glaze, new(x, 1.24f, 1.6f));
            turning.Add(vase.Transform);
            var ball = Meadow.Show("Ball", new Sculpture { Color = colors[(i + 3) % 7] }.Ball(new(0, 0.34f, 0), new(0.34f), 24).ToMesh("ball"), glaze, new(x * 0.93f - 0.3f, 0.24f, 0.55f));
            // Sizes 1, 0.85 and 0.7 in turn. The ball's centre lies one radius above its origin,
            // so a smaller one still touches the ground.
            ball.Transform.LocalScale = new(1 - i % 3 * 0.15f);
        }
    }

    void AddPanes(Material wood)
    {
        var frame = new Sculpture();
        frame.Box(new(-0.78f, 1.3f, 0), new(0.1f, 2.6f, 0.12f)).Box(new(0.78f, 1.3f, 0), new(0.1f, 2.6f, 0.12f))
            .Box(new(0, 2.55f, 0), new(1.66f, 0.12f, 0.14f)).Box(new(0, 0.55f, 0), new(1.5f, 0.1f, 0.1f));
        // The pane fills the gap between the posts: their inner edges are at 0.78 - 0.05 = 0.73 on
        // either side, which makes 1.46.
        var (frames, pane) = (frame.ToMesh("frame"), new Sculpture().Box(new(0, 1.55f, 0), new(1.46f, 1.9f, 0.02f)).ToMesh("pane"));
        for (var i = 0; i < panes.Length; i++)
        {
            var place = new Vector3((i - 3) * 1.9f, 0.24f, -0.7f);
            Meadow.Show("Frame", frames, wood, place);
            var (source, target, color) = panes[i];
            // Each pane needs a material of its own for its factors. Queue 3000 comes after the
            // leaves' 2450, so what lies behind is already drawn.
            var glass = new Material("Unlit") { Queue = 3000 };
            glass.Set("_Color", color);
            glass.Set("_SrcBlend", source);
            glass.Set("_DstBlend", target);
            // A pane leaves no depth behind, so it does not hide what is drawn later.
            glass.Set("_ZWrite", 0);
            Meadow.Show("Pane", pane, glass, place);
        }
    }

    static void AddBushes()
    {
        var leaves = Meadow.Textured("leaves", 256, static (x, y) =>
        {
            // Pointed leaves in staggered rows, each with a bright rib.
            var row = MathF.Floor(y * 7);
            // The place within one leaf: u runs from -0.5 to 0.5 across it and v from 0 to 1 along
            // it, with odd rows moved by half a leaf.
            var (u, v) = ((x * 7 + row % 2 * 0.5f) % 1 - 0.5f, y * 7 % 1);
            // Half the leaf's width: nothing at both ends and 0.42 in the middle, hence the
            // points.
            var width = 0.42f * MathF.Sin(v * MathF.PI);
            // The second condition keeps the leaves within a circle, so the card's square edge
            // does not show.
            var inside = Math.Abs(u) < width && Vector2.Distance(new(x, y), new(0.5f)) < 0.48f;
            var shade = 0.75f + 0.35f * v - 0.5f * Math.Abs(u) + (Math.Abs(u) < 0.04f ? 0.2f : 0) + 0.15f * Meadow.Cloud(x, y, 5);
            return new(0.36f * shade, 0.62f * shade, 0.22f * shade, inside ? 1 : 0);
        });
        leaves.SetKeyword("CUTOUT");
        leaves.Queue = 2450;
        leaves.Set("_Cull", 0);
        var card = Meadow.Disc(0.9f);
        // One normal for each of the card's four corners; as they are equal, the light is even
        // across it.
        card.SetNormals([Vector3.UnitY, Vector3.UnitY, Vector3.UnitY, Vector3.UnitY]);
        foreach (var side in new[] { -1, 1 })
            for (var bush = 0; bush < 3; bush++)
                for (var i = 0; i < 7; i++)
                {
                    var leaf = Meadow.Show("Leaves", card, leaves, new(side * (7.9f + bush * 0.5f), 0.75f + i % 3 * 0.12f, -1.4f + bush * 1.9f));
                    // Seven cards at 52 degrees make 364, about one full turn, so a bush looks
                    // full from every side; the tilt changes between -68 and -43.
                    leaf.Transform.LocalRotation = Space.Turn(0, i * 52 + bush * 20, 0) * Space.Turn(-68 + i % 2 * 25, 0, 0);
                }
    }
}
