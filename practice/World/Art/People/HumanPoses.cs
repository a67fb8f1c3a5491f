using System.Numerics;

namespace ZyrMobile.Practice.Art;

/// <summary>Postures of people in words that a mover would use: angles in degrees, lengths in units of a man's size.</summary>
public sealed class HumanPoses(Rig rig, float scale, bool woman)
{
    static readonly Vector3 Front = -Vector3.UnitZ;

    public Pose New(float lower = 0, float ahead = 0, float aside = 0) =>
        new(rig) { Shift = new Vector3(-aside, -lower, -ahead) * scale };

    /// <param name="swing">Forward; negative to the back.</param>
    /// <param name="spread">Away from the body.</param>
    /// <param name="bend">Of the elbow.</param>
    /// <param name="inward">Turns the forearm before the body.</param>
    public Pose Arm(Pose pose, string side, float swing, float spread, float bend, float inward = 0)
    {
        const float restSpread = 39;
        var x = side == "L" ? 1 : -1;
        pose.Turn($"Bip01 {side} UpperArm", -swing, x * inward * 0.5f, x * (spread - restSpread));
        var way = Vector3.Normalize(rig[rig[$"Bip01 {side} Hand"]].Place - rig[rig[$"Bip01 {side} Forearm"]].Place);
        return pose.Bend($"Bip01 {side} Forearm", Vector3.Cross(way, Front + new Vector3(-x * inward / 60, 0, 0)), bend);
    }

    /// <summary>Both arms hanging at ease.</summary>
    public Pose ArmsDown(Pose pose, float swing = 0, float bend = 14)
    {
        foreach (var side in Rig.Sides)
            Arm(pose, side, swing, woman ? 9 : 12, bend, 12);
        return pose;
    }

    /// <summary>Puts a foot on the ground or holds it above.</summary>
    /// <param name="heel">Lifts the heel over the toes; negative lifts the toes over the heel.</param>
    public Pose Foot(Pose pose, string side, float ahead = 0, float lift = 0, float heel = 0, float aside = 0, float outward = 8)
    {
        var x = side == "L" ? 1 : -1;
        Vector3 ankle = rig[rig[$"Bip01 {side} Foot"]].Place, toe = rig[rig[$"Bip01 {side} Toe0"]].Place;
        var pivot = heel >= 0 ? toe with { Y = 0.1f * scale } : new(ankle.X, 0.1f * scale, ankle.Z + 0.6f * scale);
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitX, -heel * MathF.PI / 180);
        var target = pivot + Vector3.Transform(ankle - pivot, turn) + new Vector3(x * aside, lift, -ahead) * scale;
        pose.Reach($"Bip01 {side} Thigh", $"Bip01 {side} Calf", $"Bip01 {side} Foot", target, Front + new Vector3(x * outward / 60, 0, 0));
        pose.Face($"Bip01 {side} Foot", heel, x * outward);
        return heel > 0 ? pose.Turn($"Bip01 {side} Toe0", -heel) : pose;
    }

    public Pose Feet(Pose pose, float apart = 0, float left = 0, float right = 0)
    {
        Foot(pose, "L", left, aside: apart);
        return Foot(pose, "R", right, aside: apart);
    }

    /// <summary>Bends and turns the upper body; the head keeps looking ahead as far as it can.</summary>
    public Pose Trunk(Pose pose, float bow = 0, float turn = 0, float lean = 0, float head = 0.7f)
    {
        pose.Turn(Names.Bones.Spine, bow * 0.2f, turn * 0.2f, lean * 0.2f);
        pose.Turn("Bip01 Spine", bow * 0.4f, turn * 0.35f, lean * 0.4f);
        pose.Turn("Bip01 Spine1", bow * 0.4f, turn * 0.45f, lean * 0.4f);
        pose.Turn("Bip01 Neck", -bow * head * 0.45f, -turn * head * 0.4f, -lean * head * 0.4f);
        return pose.Turn(Names.Bones.Head, -bow * head * 0.55f, -turn * head * 0.6f, -lean * head * 0.6f);
    }

    /// <summary>Brings a fist to a place before the chest.</summary>
    /// <param name="place">Right (as the figure sees it), up from the ground, ahead.</param>
    /// <param name="weapon">Where the held thing points, in the same terms; null leaves the hand to the forearm.</param>
    public Pose Hand(Pose pose, string side, Vector3 place, Vector3? weapon = null, Vector3? elbow = null)
    {
        var x = side == "L" ? 1 : -1;
        var target = World(place) * scale;
        pose.Reach($"Bip01 {side} UpperArm", $"Bip01 {side} Forearm", $"Bip01 {side} Hand", target,
            elbow == null ? new(x * 0.7f, -0.8f, 0.35f) : World(elbow.Value));
        if (weapon == null)
            return pose;
        Vector3 elbowPlace = pose.Place($"Bip01 {side} Forearm"), wrist = pose.Place($"Bip01 {side} Hand");
        var restForearm = rig[rig[$"Bip01 {side} Hand"]].Place - rig[rig[$"Bip01 {side} Forearm"]].Place;
        return pose.Point($"Bip01 {side} Hand", Front, restForearm, World(weapon.Value), wrist - elbowPlace);
    }

    static Vector3 World(Vector3 seen) => new(-seen.X, seen.Y, -seen.Z);
}
