/*
 * Two hundred dancers stand in widening rings round the origin and dance in place. Build makes the
 * meadow, six shared body meshes, one villager per place and one matrix per ground shade. Step
 * then feeds each villager its beat from the clock and draws all the shades with one call. Build
 * has to run first, since Step uses the list, the disc and the material that it fills.
 */
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Practice.Play.Scenes.Drawing;

/// <summary>Two hundred dancers on a meadow, each with a pose of its own.</summary>
public sealed class CrowdScene : PlayScene
{
    const int Dancers = 200;
    const float BeatsASecond = 1.6f;

    /// <summary>
    /// Behind is a shift in beats, added to the running beat. The dance repeats after two beats, so
    /// neighbours one beat apart sway in opposite directions.
    /// </summary>
    readonly List<(Villager Who, float Behind)> all = [];
    readonly Matrix4x4[] shades = new Matrix4x4[Dancers];
    Mesh disc = null!;
    Material shade = null!;

    public override string Name => "crowd-engine";
    public override string Shows => "two hundred skinned figures dancing in rings";
    public override IReadOnlyList<int> Pictures => [40, 70];

    public override void Build(EngineHost host, PlayOptions options)
    {
        Meadow.Make(new(0, 3.9f, -16.5f), new(0, 1.5f, 0));
        Vector4[] dresses =
        [
            new(0.78f, 0.22f, 0.18f, 1), new(0.16f, 0.38f, 0.62f, 1), new(0.92f, 0.66f, 0.20f, 1),
            new(0.22f, 0.52f, 0.38f, 1), new(0.52f, 0.28f, 0.55f, 1), new(0.88f, 0.48f, 0.42f, 1),
        ];
        Mesh[] bodies = [.. dresses.Select(static (dress, i) => Villager.Body(dress, i % 2 == 0))];
        var material = new Material("Lit");
        (disc, shade) = (Meadow.Disc(0.55f), Meadow.Shade());
        for (var (ring, placed) = (0, 0); placed < Dancers; ring++)
        {
            // Rings hold 8, 16, 24 and so on. Six full rings make 168, so the seventh would take
            // 56 but gets the 32 that are left, and shades is filled exactly.
            var many = Math.Min(8 + ring * 8, Dancers - placed);
            var radius = 1.9f + ring * 1.75f;
            for (var i = 0; i < many; i++, placed++)
            {
                var angle = (i + ring * 0.5f) * MathF.Tau / many;
                var place = new Vector3(MathF.Sin(angle) * radius, 0, MathF.Cos(angle) * radius);
                // Rings look inward and outward by turns.
                all.Add((new(bodies[(i + ring) % bodies.Length], material, place, angle * 180 / MathF.PI + (ring % 2 == 0 ? 180 : 0)), i % 2 + ring * 0.25f));
                // The dancers' roots never move, so the matrices are worked out once here.
                shades[placed] = Matrix4x4.CreateTranslation(place);
            }
        }
    }

    public override void Step(int frame)
    {
        foreach (var (who, behind) in all)
            who.Dance((float)Clock.Time * BeatsASecond + behind);
        Draw.Copies(disc, 0, shade, shades);
    }
}
