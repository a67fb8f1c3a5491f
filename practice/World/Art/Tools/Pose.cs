using System.Numerics;

namespace ZyrMobile.Practice.Art;

/// <summary>
/// A figure's posture. Turns are given in the model's axes, as if the figure stood at rest: a nod is always a turn
/// around x, wherever the neck points.
/// </summary>
public sealed class Pose(Rig rig)
{
    readonly Quaternion[] turns = [.. Enumerable.Repeat(Quaternion.Identity, rig.Count)];

    public Rig Rig { get; } = rig;
    /// <summary>Moves the whole figure.</summary>
    public Vector3 Shift { get; set; }

    /// <summary>Turns a bone beyond what it was turned before.</summary>
    /// <param name="pitch">Degrees around x: positive leans the top towards the figure's front (−z).</param>
    /// <param name="yaw">Degrees around y: positive turns to the figure's left.</param>
    /// <param name="roll">Degrees around z: positive leans the top to the figure's right.</param>
    public Pose Turn(string bone, float pitch = 0, float yaw = 0, float roll = 0)
    {
        const float degree = MathF.PI / 180;
        ref var turn = ref turns[Rig[bone]];
        turn = turn
            * Quaternion.CreateFromAxisAngle(Vector3.UnitY, -yaw * degree)
            * Quaternion.CreateFromAxisAngle(Vector3.UnitX, -pitch * degree)
            * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, roll * degree);
        return this;
    }

    /// <summary>How far the bone is turned from rest, all told.</summary>
    public Quaternion Turned(int bone) =>
        Rig[bone].Parent < 0 ? turns[bone] : Turned(Rig[bone].Parent) * turns[bone];

    public Vector3 Place(string bone) => Place(Rig[bone]);

    public Vector3 Place(int bone)
    {
        var joint = Rig[bone];
        return joint.Parent < 0
            ? joint.Place + Shift
            : Place(joint.Parent) + Vector3.Transform(joint.Place - Rig[joint.Parent].Place, Turned(joint.Parent));
    }

    /// <summary>Where a point of the figure at rest goes with a bone.</summary>
    public Vector3 Follow(int bone, Vector3 place) =>
        Place(bone) + Vector3.Transform(place - Rig[bone].Place, Turned(bone));

    /// <summary>Points a bone's end where it is wanted, whatever its parents do.</summary>
    public Pose Face(string bone, float pitch = 0, float yaw = 0, float roll = 0)
    {
        var i = Rig[bone];
        turns[i] = Quaternion.Identity;
        Turn(bone, pitch, yaw, roll);
        if (Rig[i].Parent >= 0)
            turns[i] = Quaternion.Inverse(Turned(Rig[i].Parent)) * turns[i];
        return this;
    }

    /// <summary>Turns a bone around a line of the figure at rest.</summary>
    public Pose Bend(string bone, Vector3 axis, float degrees)
    {
        turns[Rig[bone]] *= Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), degrees * MathF.PI / 180);
        return this;
    }

    /// <summary>Turns a bone so that two lines of the figure at rest point where they are wanted, the first exactly.</summary>
    public Pose Point(string bone, Vector3 restWay, Vector3 restAside, Vector3 way, Vector3 aside)
    {
        Aim(Rig[bone], restWay, way, restAside, aside);
        return this;
    }

    /// <summary>Bends a limb of two bones so that its end comes to a place, as far as it reaches.</summary>
    /// <param name="elbow">Where the joint in the middle points to.</param>
    public Pose Reach(string upper, string lower, string end, Vector3 target, Vector3 elbow)
    {
        int a = Rig[upper], b = Rig[lower], c = Rig[end];
        Vector3 from = Place(a), restUpper = Rig[b].Place - Rig[a].Place, restLower = Rig[c].Place - Rig[b].Place;
        float first = restUpper.Length(), second = restLower.Length();
        var way = target - from;
        var distance = Math.Clamp(way.Length(), Math.Abs(first - second) + 0.01f, (first + second) * 0.999f);
        way = way.LengthSquared() < 1e-6f ? -Vector3.UnitY : Vector3.Normalize(way);
        var bent = elbow - way * Vector3.Dot(elbow, way);
        bent = bent.LengthSquared() < 1e-6f ? Vector3.UnitX : Vector3.Normalize(bent);
        var along = (first * first - second * second + distance * distance) / (2 * distance);
        var aside = MathF.Sqrt(Math.Max(0, first * first - along * along));
        Vector3 middle = from + way * along + bent * aside, reached = from + way * distance;

        // At rest the limb is nearly straight; its bend then tells where the joint looks.
        var restWay = Rig[c].Place - Rig[a].Place;
        var restOut = restUpper - restWay * (Vector3.Dot(restUpper, restWay) / restWay.LengthSquared());
        if (restOut.LengthSquared() < 1e-6f)
            restOut = elbow;
        // Both bones turn within one plane, however far they bend.
        Vector3 restPlane = Vector3.Cross(restWay, restOut), plane = Vector3.Cross(way, bent);
        Aim(a, restUpper, middle - from, restPlane, plane);
        Aim(b, restLower, reached - middle, restPlane, plane);
        return this;
    }

    void Aim(int bone, Vector3 restWay, Vector3 way, Vector3 restOut, Vector3 aside)
    {
        var turn = Basis(way, aside) * Quaternion.Inverse(Basis(restWay, restOut));
        turns[bone] = Rig[bone].Parent < 0 ? turn : Quaternion.Inverse(Turned(Rig[bone].Parent)) * turn;
    }

    static Quaternion Basis(Vector3 way, Vector3 aside)
    {
        var x = Vector3.Normalize(way);
        var y = Vector3.Normalize(aside - x * Vector3.Dot(aside, x));
        var z = Vector3.Cross(x, y);
        return Quaternion.CreateFromRotationMatrix(new(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1));
    }

    /// <summary>A posture between two others.</summary>
    public static Pose Between(Pose a, Pose b, float t)
    {
        var mixed = new Pose(a.Rig) { Shift = Vector3.Lerp(a.Shift, b.Shift, t) };
        for (var i = 0; i < a.turns.Length; i++)
            mixed.turns[i] = Quaternion.Slerp(a.turns[i], b.turns[i], t);
        return mixed;
    }
}
