/*
 * A figure with eleven bones, its mesh and its dance, all worked out in code. Body shapes a mesh
 * in the rest pose and ties each piece to bones by their number; the constructor joins such a mesh
 * to a rig of its own. Dance then turns the bones for a given beat. Pose lives in the rig and not
 * in the mesh, so many villagers can share one body.
 */
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Practice.Play.Scenes.Drawing;

/// <summary>A small dancer made in code, with a skeleton of its own.</summary>
sealed class Villager
{
    /// <summary>
    /// The values are used as indexes into Skeleton and Plan and are written into the mesh as bone
    /// numbers, so their order must match the table below.
    /// </summary>
    enum Bone { Hips, Chest, Head, LeftArm, LeftHand, RightArm, RightHand, LeftLeg, LeftFoot, RightLeg, RightFoot }

    /// <summary>
    /// Joints in the space of the whole body, in the rest pose, with left at negative x. Each
    /// parent stands before its children.
    /// </summary>
    static readonly (Bone Above, Vector3 Place)[] Skeleton =
    [
        (Bone.Hips, new(0, 0.9f, 0)), (Bone.Hips, new(0, 1.15f, 0)), (Bone.Chest, new(0, 1.5f, 0)),
        (Bone.Chest, new(-0.2f, 1.42f, 0)), (Bone.LeftArm, new(-0.48f, 1.3f, 0)),
        (Bone.Chest, new(0.2f, 1.42f, 0)), (Bone.RightArm, new(0.48f, 1.3f, 0)),
        (Bone.Hips, new(-0.1f, 0.85f, 0)), (Bone.LeftLeg, new(-0.11f, 0.45f, 0)),
        (Bone.Hips, new(0.1f, 0.85f, 0)), (Bone.RightLeg, new(0.11f, 0.45f, 0)),
    ];

    /// <summary>
    /// Turns places in the body into offsets from the parent: the left hand gets (−0.48, 1.3) −
    /// (−0.2, 1.42) = (−0.28, −0.12). The first bone gets parent −1, whatever its table entry says.
    /// Static fields are set in the order of the text, so this has to stay below Skeleton.
    /// </summary>
    static readonly RigPlan Plan = new([.. Skeleton.Select(static (bone, i) =>
        i == 0 ? new RigBone(-1, bone.Place, Quaternion.Identity) : new RigBone((int)bone.Above, bone.Place - Skeleton[(int)bone.Above].Place, Quaternion.Identity))]);

    readonly Rig rig;

    public Villager(Mesh body, Material material, Vector3 place, float yaw)
    {
        Root = new("Villager");
        Root.Transform.SetLocal(place, Space.Turn(0, yaw, 0), Vector3.One);
        // The rig comes before the renderer, which is handed it.
        rig = Root.Add<Rig>(static rig => rig.Plan = Plan);
        Root.Add<SkinnedRenderer>(r => (r.Mesh, r.Material, r.Rig, r.LocalBounds) = (body, material, rig, new(new(0, 1.1f, 0), new(1.2f))));
    }

    public SceneObject Root { get; }

    /// <param name="dress">Colour of what it wears.</param>
    /// <param name="hat">Wears a pointed straw hat; long hair without one.</param>
    public static Mesh Body(Vector4 dress, bool hat)
    {
        Vector4 skin = new(0.93f, 0.72f, 0.55f, 1), hair = new(0.16f, 0.11f, 0.10f, 1), cloth = new(0.93f, 0.89f, 0.80f, 1), straw = new(0.87f, 0.72f, 0.40f, 1);
        var dark = dress * new Vector4(0.6f, 0.6f, 0.6f, 1);
        var body = new Sculpture();
        // A tube on one bone, or blended towards a second one so that the joint bends softly.
        // Trunk pieces are flattened to 0.7 of their depth.
        void Piece(Bone bone, Vector4 color, Vector3 from, Vector3 to, float thick, float thin, Bone? next = null) =>
            Use(bone, color).Tube(from, to, thick, thin, (int?)next, flat: bone is Bone.Hips or Bone.Chest ? 0.7f : 1);
        // Bone and colour stay set on the sculpture until the next call, so shapes chained after
        // it share them.
        Sculpture Use(Bone bone, Vector4 color)
        {
            (body.Bone, body.Color) = ((int)bone, color);
            return body;
        }

        Piece(Bone.Hips, dress, new(0, 0.92f, 0), new(0, 1.2f, 0), 0.15f, 0.16f, Bone.Chest);
        Piece(Bone.Chest, dress, new(0, 1.2f, 0), new(0, 1.38f, 0), 0.17f, 0.15f);
        // The curve first runs outward and down, which gives the hem an underside, and then climbs
        // to the waist.
        Use(Bone.Hips, dark).Lathe(Vector3.Zero, [new(0.22f, 0.64f), new(0.30f, 0.6f), new(0.28f, 0.68f), new(0.2f, 0.9f), new(0.17f, 1.02f)], 14);
        Use(Bone.Hips, cloth).Lathe(Vector3.Zero, [new(0.175f, 0.98f), new(0.19f, 1.0f), new(0.19f, 1.06f), new(0.17f, 1.08f)], 14);
        Piece(Bone.Chest, skin, new(0, 1.45f, 0), new(0, 1.52f, 0), 0.055f, 0.05f, Bone.Head);
        Use(Bone.Head, skin).Ball(new(0, 1.66f, 0.01f), new(0.115f, 0.135f, 0.12f));
        Use(Bone.Head, hair).Ball(new(0, 1.69f, -0.025f), new(0.13f, 0.135f, 0.125f));
        Use(Bone.Head, hair).Ball(new(-0.045f, 1.67f, 0.122f), new(0.014f, 0.02f, 0.008f), 8).Ball(new(0.045f, 1.67f, 0.122f), new(0.014f, 0.02f, 0.008f), 8);
        if (hat)
            Use(Bone.Head, straw).Lathe(new(0, 1.72f, 0), [new(0.24f, -0.02f), new(0.34f, -0.02f), new(0.15f, 0.11f), new(0.0f, 0.24f)], 18);
        else
            Piece(Bone.Head, hair, new(0, 1.66f, -0.11f), new(0, 1.32f, -0.15f), 0.075f, 0.03f, Bone.Chest);
        // Both halves come from the same numbers, with side mirroring x.
        foreach (var (side, arm, hand, leg, foot) in new[]
        {
            (-1, Bone.LeftArm, Bone.LeftHand, Bone.LeftLeg, Bone.LeftFoot), (1, Bone.RightArm, Bone.RightHand, Bone.RightLeg, Bone.RightFoot),
        })
        {
            Piece(arm, dress, new(side * 0.17f, 1.4f, 0), new(side * 0.46f, 1.31f, 0), 0.07f, 0.065f, hand);
            Piece(hand, cloth, new(side * 0.47f, 1.3f, 0), new(side * 0.64f, 1.23f, 0), 0.055f, 0.085f);
            Use(hand, skin).Ball(new(side * 0.74f, 1.19f, 0), new(0.055f, 0.045f, 0.05f), 8);
            Piece(leg, cloth, new(side * 0.1f, 0.84f, 0), new(side * 0.11f, 0.47f, 0), 0.09f, 0.07f, foot);
            Piece(foot, cloth, new(side * 0.11f, 0.45f, 0), new(side * 0.11f, 0.15f, 0), 0.07f, 0.05f);
            Piece(foot, dark, new(side * 0.11f, 0.06f, -0.02f), new(side * 0.12f, 0.05f, 0.11f), 0.065f, 0.05f);
        }
        return body.ToMesh("villager");
    }

    /// <param name="beat">Steps of the dance; each figure may be a little behind another.</param>
    public void Dance(float beat)
    {
        // Sway and swing repeat after 2 beats, a quarter of a turn apart. Hop peaks twice in that
        // time, at beats 0.5 and 1.5, once for each leg.
        var (sway, swing) = (MathF.Sin(beat * MathF.PI), MathF.Cos(beat * MathF.PI));
        var hop = Math.Abs(MathF.Sin(beat * MathF.PI));
        // The hips are set directly because they move as well as turn: from 0.04 below their rest
        // height to 0.05 above it.
        rig.Set(0, Skeleton[0].Place + new Vector3(sway * 0.05f, hop * 0.09f - 0.04f, 0), Space.Turn(0, sway * 16, -sway * 4));
        // The chest turns against the hips, and the head partly back again.
        Turn(Bone.Chest, 4, -sway * 22, sway * 8);
        Turn(Bone.Head, -4, sway * 14, -sway * 8);
        Turn(Bone.LeftArm, 0, 22 * swing, -38 - 30 * sway);
        Turn(Bone.LeftHand, 0, 30, -35 - 20 * swing);
        Turn(Bone.RightArm, 0, 22 * swing, 38 - 30 * sway);
        Turn(Bone.RightHand, 0, -30, 35 - 20 * swing);
        // Only the positive part of the sway lifts the left leg and only the negative part the
        // right. At beat 0.5 the left thigh is at −62 degrees and its lower leg at 78, while the
        // right leg is straight; at 1.5 they change places.
        Turn(Bone.LeftLeg, -Math.Max(0, sway) * 62, 0, -3);
        Turn(Bone.LeftFoot, Math.Max(0, sway) * 78, 0, 0);
        Turn(Bone.RightLeg, -Math.Max(0, -sway) * 62, 0, 3);
        Turn(Bone.RightFoot, Math.Max(0, -sway) * 78, 0, 0);
        // Called once, after the last bone of the pose is set.
        rig.Posed();
    }

    /// <summary>
    /// Keeps the bone's planned offset from its parent and changes the rotation alone, so limbs
    /// don't grow or shrink.
    /// </summary>
    void Turn(Bone bone, float x, float y, float z) => rig.Set((int)bone, Plan.Bones[(int)bone].Position, Space.Turn(x, y, z));
}
