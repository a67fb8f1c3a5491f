/*
 * Works out the motions of a four-legged animal as poses for t, the part of the motion that has
 * passed. All hands the motions out; behind it, helpers start a pose with New, turn the trunk, set
 * the feet, then bend head and tail. Feet are aimed at places taken from the rig at rest, so the
 * trunk can sink or shift above them while the legs bend. Shifts and foot offsets are parts of the
 * animal's height and turns are degrees, so the same numbers serve a boar and a horse. Ahead is
 * negative Z.
 */
using System.Numerics;
using static ZyrMobile.Practice.Names.Motions;

namespace ZyrMobile.Practice.Art;

/// <summary>How four-legged animals move.</summary>
public sealed class BeastMotions(Rig rig, BeastBuild build)
{
    /// <summary>
    /// Units a second. Gait sizes its strides by these, so an animal moved along at another speed
    /// slides on its feet.
    /// </summary>
    const float WalkSpeed = 16, RunSpeed = 50;

    /// <summary>
    /// From the ground to the top joint of the foreleg; New and Foot multiply by it.
    /// </summary>
    readonly float height = build.Foreleg[0].Y - build.Ground;

    /// <summary>
    /// Counts in whole turns: Sin(0.25) is 1, and Sin(t / 2) rises from 0 to 1 and falls back to 0
    /// as t goes from 0 to 1.
    /// </summary>
    static float Sin(float part) => MathF.Sin(part * MathF.Tau);
    static float Cos(float part) => MathF.Cos(part * MathF.Tau);

    Pose New(float lower = 0, float ahead = 0) => new(rig) { Shift = new(0, -lower * height, -ahead * height) };

    /// <summary>Sets a foot down or holds it above the ground; lengths are parts of the leg's.</summary>
    /// <param name="tilt">Leans the lowest bone forward.</param>
    Pose Foot(Pose pose, string side, bool fore, float ahead = 0, float lift = 0, float tilt = 0, float aside = 0)
    {
        var (upper, lower, end, tip) = fore ? ("UpperArm", "Forearm", "Hand", "Finger0") : ("Thigh", "Calf", "Foot", "Toe0");
        Vector3 ankle = rig[rig[$"Bip01 {side} {end}"]].Place, foot = rig[rig[$"Bip01 {side} {tip}"]].Place;
        // Swings the ankle about the tip of the foot, so the tip stays where it is while the heel
        // comes up and forward.
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitX, -tilt * MathF.PI / 180);
        var target = foot + Vector3.Transform(ankle - foot, turn)
            + new Vector3((side == "L" ? 1 : -1) * aside, lift, -ahead) * height;
        // Knees bend forward, elbows back.
        pose.Reach($"Bip01 {side} {upper}", $"Bip01 {side} {lower}", $"Bip01 {side} {end}", target, fore ? Vector3.UnitZ : -Vector3.UnitZ);
        return pose.Face($"Bip01 {side} {end}", tilt);
    }

    Pose Feet(Pose pose, float apart = 0)
    {
        foreach (var side in Rig.Sides)
        {
            // The returned pose is dropped, here and in other callers: they count on the pose they
            // passed in being changed in place.
            Foot(pose, side, true, aside: apart);
            Foot(pose, side, false, aside: apart);
        }
        return pose;
    }

    /// <param name="nod">Degrees, down when positive.</param>
    Pose Head(Pose pose, float nod = 0, float turn = 0, float tilt = 0, float open = 0) => pose
        .Turn("Bip01 Neck", nod * 0.4f, turn * 0.35f).Turn("Bip01 Neck1", nod * 0.3f, turn * 0.3f)
        .Turn(Names.Bones.Head, nod * 0.3f, turn * 0.35f, tilt).Turn("Jaw", open);

    static Pose Tail(Pose pose, float lift, float wag) => pose.Turn("Tail", lift, wag).Turn("Tail1", lift * 0.6f, wag * 0.8f);

    Pose Ease(float t)
    {
        var pose = New(0.012f - 0.006f * Sin(t));
        pose.Turn("Bip01 Spine1", -0.8f * Sin(t));
        Feet(pose);
        // Squaring the half turn keeps the turn to one side and brings it to rest at both ends, so
        // the loop closes without a jerk.
        Head(pose, 3 * Sin(t), 5 * Sin(t * 0.5f) * Sin(t * 0.5f));
        return Tail(pose, 0, 7 * Sin(t));
    }

    Pose Gait(float t, float speed, int duration, float grounded, bool run)
    {
        // The way the ground passes under one standing foot. A walk of 760 ms at 16 covers 12.16
        // units a round; with 0.64 of it grounded that is about 7.8 units, then divided by height
        // because Foot multiplies by it.
        var stride = speed * duration / 1000 * grounded / height;
        var leap = run && !build.Trots;
        // In a leap the back bends and stretches.
        var flex = leap ? Cos(t) : 0;
        // A leap rises and sinks once a round, a walk or trot twice, once for each half of the
        // round.
        var pose = New((run ? 0.04f : 0.05f) - (leap ? 0.07f * Sin(t - 0.1f) : 0.012f * Cos(t * 2)));
        pose.Turn("Bip01", leap ? -5 * Sin(t + 0.12f) : 0.8f * Cos(t * 2));
        // Hips and chest turn against each other, which bends the back instead of swinging the
        // whole trunk.
        pose.Turn("Bip01 Pelvis", -9 * flex, run ? 0 : 4 * Cos(t)).Turn("Bip01 Spine1", 7 * flex, run ? 0 : -3 * Cos(t));
        // Phase is when a foot lands. A trot lands feet crosswise in pairs, at 0 and 0.5; a walk
        // lands them one by one, a quarter apart; a leap lands the hind feet, then the fore. The
        // step events in All repeat these numbers, so change both together.
        foreach (var (side, fore, phase) in new[]
        {
            ("L", false, leap ? 0.02f : 0), ("R", false, leap ? 0.14f : 0.5f),
            ("L", true, leap ? 0.52f : run ? 0.5f : 0.25f), ("R", true, leap ? 0.64f : run ? 0 : 0.75f),
        })
        {
            // The part of this foot's own round since it landed. At t 0.1 with phase 0.14 it is
            // 0.96, so the foot is still in the air.
            var at = t + 1 - phase;
            at -= MathF.Floor(at);
            if (at < grounded)
            {
                // On the ground the foot goes back evenly from half a stride ahead to half a
                // stride behind, as fast as the animal goes forward, while it rolls from heel to
                // toe.
                var part = at / grounded;
                Foot(pose, side, fore, stride * (0.5f - part), 0, Brush.Mix(fore ? -9 : -12, fore ? 24 : 26, part));
            }
            else
            {
                // In the air the power of 0.8 puts the highest point early, at part 0.42.
                var part = (at - grounded) / (1 - grounded);
                // Hind feet lifted higher would push the thighs up through the back.
                var lift = (!run ? 0.15f : fore ? 0.34f : 0.12f) * MathF.Sin(MathF.Pow(part, 0.8f) * MathF.PI);
                // Begins and ends at the tilts of the standing foot, 24 and -9 in front, 26 and
                // -12 behind, so the foot doesn't snap on landing or leaving. Change them together
                // with those above.
                var tilt = fore ? 24 - 33 * part + 62 * MathF.Sin(part * MathF.PI) * (1 - part) : 26 - 38 * part + 26 * MathF.Sin(part * MathF.PI) * (1 - part);
                Foot(pose, side, fore, stride * (-0.5f + Brush.Smooth(-0.1f, 1, part)), lift, tilt);
            }
        }
        Head(pose, run ? -4 + 6 * Sin(t) : 3 * Cos(t * 2));
        return Tail(pose, run ? 16 + 8 * Sin(t) : 0, run ? 0 : 9 * Sin(t));
    }

    /// <summary>On its side.</summary>
    Pose Fallen(float breath = 0)
    {
        var lowest = build.Trunk.Max(ring => ring.Width);
        // New multiplies by height again, so the division cancels out: the root comes down to 0.92
        // of the widest ring's half width. For a ring of 2 that is 1.84.
        var pose = New((rig[0].Place.Y - lowest * 0.92f) / height);
        pose.Turn("Bip01", 0, 0, 88);
        pose.Turn("Bip01 Spine1", breath);
        // One side bends half as much as the other, so the legs don't lie in one line. They are
        // turned by angles, not set by Foot, as they carry no weight.
        foreach (var (side, bend) in new[] { ("L", 1f), ("R", 0.5f) })
        {
            pose.Turn($"Bip01 {side} UpperArm", -16 * bend, 0, side == "L" ? 10 : 0).Turn($"Bip01 {side} Hand", 22 * bend);
            pose.Turn($"Bip01 {side} Thigh", 14 * bend, 0, side == "L" ? 10 : 0).Turn($"Bip01 {side} Foot", 14 * bend);
        }
        Head(pose, 12, 0, 0, 14);
        return Tail(pose, -10, 0);
    }

    /// <summary>
    /// The feet keep their places, a little apart, while the trunk goes down and back, so the legs
    /// must fold.
    /// </summary>
    Pose Crouch(float lower, float back, float nod, float open = 0)
    {
        var pose = New(lower, -back);
        pose.Turn("Bip01", 5);
        Feet(pose, 0.05f);
        return Tail(Head(pose, nod, 0, 0, open), 20, 0);
    }

    /// <summary>
    /// Rise is degrees the front goes up, and it lifts the forefeet too: 24 gives 0.43 of the
    /// height with the paws bent 38 degrees, 4 gives only 0.07 with 6 degrees.
    /// </summary>
    Pose Lunge(float ahead, float rise, float nod, float turn, float open)
    {
        var pose = New(0.04f, ahead);
        pose.Turn("Bip01", -rise);
        foreach (var side in Rig.Sides)
        {
            Foot(pose, side, false, -0.06f, 0, 14);
            Foot(pose, side, true, ahead + 0.1f, rise * 0.018f, rise > 8 ? 38 : 6);
        }
        return Tail(Head(pose, nod, turn, 0, open), 26, 0);
    }

    static (float, uint, uint)[] Steps(params ReadOnlySpan<float> times)
    {
        var events = new (float, uint, uint)[times.Length];
        for (var i = 0; i < events.Length; i++)
            events[i] = (times[i], Motion.Step, 0);
        return events;
    }

    /// <param name="bite">It snaps; otherwise it tosses its head from below.</param>
    public IEnumerable<Motion> All(bool bite)
    {
        // Motions flagged true end in the pose they begin with. Keep whole turns of t in them, or
        // they jump at the seam.
        yield return new(Stand, "stand", 3200, true, Ease);
        yield return new(Walk, "walk", build.WalkMs, true, t => Gait(t, WalkSpeed, build.WalkMs, 0.64f, false)) { Events = Steps(0, 0.25f, 0.5f, 0.75f) };
        yield return new(Run, "run", build.RunMs, true, t => Gait(t, RunSpeed, build.RunMs, build.Trots ? 0.4f : 0.28f, true))
        {
            Events = build.Trots ? Steps(0, 0.5f) : Steps(0.02f, 0.14f, 0.52f, 0.64f),
        };
        yield return new(Ready, "ready", 1400, true, t => Crouch(0.1f + 0.012f * Sin(t), 0.04f, 10 + 3 * Sin(t), 6 + 4 * Sin(t)));

        yield return new(Idle0, "sniff", 3600, false, t =>
        {
            // Comes in over the first quarter and is gone again at the end, so the motion starts
            // and ends in the standing pose.
            var down = Brush.Smooth(0, 0.25f, t) * Brush.Smooth(1, 0.78f, t);
            return Head(Ease(t), 46 * down + 3 * down * Sin(t * 9), 14 * down * Sin(t * 2));
        });
        yield return new(Idle1, "look", 3600, false, t =>
        {
            var look = Brush.Smooth(0, 0.15f, t) * Brush.Smooth(1, 0.85f, t);
            return Tail(Head(Ease(t), -12 * look, 46 * look * Sin(t)), 0, 22 * look * Sin(t * 4));
        });
        yield return new(Idle2, "call", 3000, false, t =>
        {
            var up = Brush.Smooth(0.08f, 0.3f, t) * Brush.Smooth(0.95f, 0.75f, t);
            var pose = Ease(0);
            return Head(pose, -build.Howl * up, 0, 0, (14 + 4 * Sin(t * 5)) * up);
        });

        // The same pose as Ready has at t 0. Blow puts it before and after the given stops, so a
        // fight goes from one to the other without a jump.
        var ready = Crouch(0.1f, 0.04f, 10, 6);
        Motion Blow(uint type, string name, int duration, params (float, Pose)[] stops) =>
            new(type, name, duration, false, Motion.Through([(0, ready), .. stops, (1, ready)])) { Events = [(0.45f, Motion.Hit, 0)] };
        // The hit comes at 0.45, between the wide open jaw at 0.42 and the shut one at 0.5.
        yield return bite
            ? Blow(Attack1, "bite", 800, (0.25f, Crouch(0.2f, 0.18f, 4, 22)), (0.42f, Lunge(0.32f, 4, -6, 0, 34)), (0.5f, Lunge(0.34f, 2, 6, 12, 0)))
            : Blow(Attack1, "gore", 850, (0.28f, Crouch(0.2f, 0.16f, 34)), (0.45f, Lunge(0.3f, 2, 8, 10, 6)), (0.56f, Lunge(0.32f, 8, -34, -16, 12)));
        yield return Blow(Attack2, "leap", 950, (0.28f, Crouch(0.26f, 0.16f, 14)), (0.45f, Lunge(0.42f, 24, 16, 0, 30)), (0.58f, Lunge(0.4f, 6, 16, 0, 8)));

        yield return new(Hurt1, "hurt", 450, false, Motion.Through((0, Ease(0)), (0.3f, Head(Crouch(0.08f, 0.12f, -16, 20), 0, 26)), (1, Ease(0))));
        yield return new(Stun, "stun", 1800, true, t => Head(Crouch(0.14f, 0, 28), 6 * Cos(t), 16 * Sin(t), 12 * Sin(t)));
        // Ends lying still in Fallen, the pose that Dead holds and that Down, DownHurt, DownUp and
        // DownDie start from.
        yield return new(Die, "die", 1400, false, Motion.Through((0, Ease(0)), (0.2f, Crouch(0.1f, 0.1f, -20, 26)), (0.45f, Crouch(0.36f, 0, 26)), (0.8f, Fallen()), (1, Fallen())));
        yield return new(Dead, "dead", 2000, true, _ => Fallen());
        yield return new(Fall, "fall", 700, false, Motion.Through((0, Ease(0)), (0.35f, Crouch(0.3f, 0.1f, 0, 16)), (0.9f, Fallen()), (1, Fallen())));
        yield return new(Down, "down", 1800, true, t => Fallen(2 * Sin(t)));
        yield return new(DownHurt, "down_hurt", 400, false, t => Head(Fallen(), -14 * Sin(t / 2), 0, 0, 8 * Sin(t / 2)));
        yield return new(DownUp, "down_up", 1100, false, Motion.Through((0, Fallen()), (0.55f, Crouch(0.36f, 0, 10)), (1, Ease(0))));
        yield return new(DownDie, "down_die", 800, false, t => Head(Fallen(), -12 * Sin(t / 2)));
    }
}
