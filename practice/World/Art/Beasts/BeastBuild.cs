using System.Numerics;

namespace ZyrMobile.Practice.Art;

/// <summary>
/// The measures of a four-legged animal that looks along −z. Cross-sections run from the rump to the chest, from the
/// shoulders to the head and from the skull to the nose; their reaches are up and down.
/// </summary>
public sealed record BeastBuild
{
    public required Ring[] Trunk { get; init; }
    public required Ring[] Neck { get; init; }
    public required Ring[] Head { get; init; }
    public required Ring[] Jaw { get; init; }
    public required Ring[] Tail { get; init; }
    /// <summary>Shoulder or hip, elbow or knee, wrist or hock, and foot of the left side.</summary>
    public required Vector3[] Foreleg { get; init; }
    public required Vector3[] Hindleg { get; init; }
    /// <summary>Thickness at those four places.</summary>
    public required float[] ForelegSize { get; init; }
    public required float[] HindlegSize { get; init; }
    /// <summary>How fast it turns its legs over when it runs; small animals are quicker.</summary>
    public int RunMs { get; init; } = 480;
    public int WalkMs { get; init; } = 1000;
    /// <summary>Feet are set down together by diagonal pairs rather than in leaps.</summary>
    public bool Trots { get; init; }

    /// <summary>How high the ground lies on which it stands.</summary>
    public float Ground { get; init; }

    /// <summary>How far it lifts its head to call, in degrees.</summary>
    public float Howl { get; init; } = 20;

    public static Ring Across(float y, float z, float width, float up, float down, float square = 2.1f) =>
        new(new(0, y, z), width, up, down, square);

    /// <summary>The same animal, larger or smaller.</summary>
    public BeastBuild Times(float size)
    {
        Ring[] Scaled(Ring[] rings) => [.. rings.Select(ring =>
            new Ring(ring.Centre * size, ring.Width * size, ring.Front * size, ring.BackReach * size, ring.Square))];
        return this with
        {
            Trunk = Scaled(Trunk), Neck = Scaled(Neck), Head = Scaled(Head), Jaw = Scaled(Jaw), Tail = Scaled(Tail),
            Foreleg = [.. Foreleg.Select(place => place * size)], Hindleg = [.. Hindleg.Select(place => place * size)],
            ForelegSize = [.. ForelegSize.Select(each => each * size)], HindlegSize = [.. HindlegSize.Select(each => each * size)],
        };
    }

    /// <summary>The same beast on higher or lower ground.</summary>
    public BeastBuild Lifted(float by)
    {
        var up = new Vector3(0, by, 0);
        Ring[] Moved(Ring[] rings) => [.. rings.Select(ring => ring with { Centre = ring.Centre + up })];
        return this with
        {
            Ground = Ground + by,
            Trunk = Moved(Trunk), Neck = Moved(Neck), Head = Moved(Head), Jaw = Moved(Jaw), Tail = Moved(Tail),
            Foreleg = [.. Foreleg.Select(place => place + up)], Hindleg = [.. Hindleg.Select(place => place + up)],
        };
    }

    public Rig Rig()
    {
        var rig = new Rig();
        Vector3 hips = Vector3.Lerp(Trunk[2].Centre, Trunk[3].Centre, 0.4f), middle = Trunk[Trunk.Length / 2].Centre, chest = Trunk[^3].Centre;
        rig.Add("Bip01", null, middle, Vector3.UnitY);
        rig.Add("Bip01 Pelvis", "Bip01", hips);
        rig.Add(Names.Bones.Spine, "Bip01", middle + (chest - middle) * 0.15f);
        rig.Add("Bip01 Spine1", Names.Bones.Spine, Vector3.Lerp(middle, chest, 0.65f));
        rig.Add("Bip01 Neck", "Bip01 Spine1", Neck[1].Centre);
        rig.Add("Bip01 Neck1", "Bip01 Neck", Neck[Neck.Length / 2 + 1].Centre);
        rig.Add(Names.Bones.Head, "Bip01 Neck1", Head[1].Centre);
        rig.Add("Jaw", Names.Bones.Head, Jaw[0].Centre);
        rig.Add("Tail", "Bip01 Pelvis", Tail[0].Centre);
        rig.Add("Tail1", "Tail", Tail[Tail.Length / 2].Centre);
        foreach (var (side, x) in new[] { ("L", 1f), ("R", -1f) })
        {
            void Leg(string[] names, string parent, Vector3[] places)
            {
                for (var i = 0; i < 4; i++)
                    rig.Add($"Bip01 {side} {names[i]}", i == 0 ? parent : $"Bip01 {side} {names[i - 1]}",
                        places[i] with { X = places[i].X * x }, i == 0 ? places[1] - places[0] : null);
            }
            Leg(["UpperArm", "Forearm", "Hand", "Finger0"], "Bip01 Spine1", Foreleg);
            Leg(["Thigh", "Calf", "Foot", "Toe0"], "Bip01 Pelvis", Hindleg);
        }
        return rig;
    }
}
