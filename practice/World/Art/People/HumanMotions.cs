using System.Numerics;
using static ZyrMobile.Practice.Names.Motions;

namespace ZyrMobile.Practice.Art;

/// <summary>How people move. Every motion is worked out from the person's own measures, so that feet stay on the ground.</summary>
public sealed class HumanMotions(Rig rig, HumanBuild build)
{
    const float Turn = MathF.Tau;
    /// <summary>Units a second, as the world moves walkers and runners.</summary>
    const float WalkSpeed = 16, RunSpeed = 50;

    readonly HumanPoses body = new(rig, build.Height, build.Woman);
    readonly float sway = build.Woman ? 1.5f : 1;

    /// <summary>What they carry at ease. Long things would stick through their clothes in a hanging hand, or point at whoever looks.</summary>
    Weapon carried;

    public IEnumerable<Motion> All() => [.. Basics(), .. Fighting(), .. Lying(), .. Emotions(), .. Riding()];

    /// <summary>What people do who stay in their place.</summary>
    public IEnumerable<Motion> Standing() =>
        Basics().Concat(Emotions()).Where(motion => motion.Type is Stand or Walk or Idle0 or Idle1 or Idle2 or Click or Emotion);

    /// <summary>What people do who walk, fight with their fists, and fall.</summary>
    public IEnumerable<Motion> Unarmed() => Basics().Concat(Fighting()).Concat(Lying()).Where(static motion => motion.Group == "default");

    /// <summary>What people do who never leave the saddle: they fight in it, too.</summary>
    public IEnumerable<Motion> Mounted()
    {
        var blow = Motion.Through((0, Astride(0, 0)), (0.3f, Lash(new(3.2f, 9, -0.6f))), (0.5f, Lash(new(1.8f, 4.6f, 5.4f))), (1, Astride(0, 0)));
        return [.. Riding().Select(static motion => motion with { Group = "default" }), new(Attack1, "ride_blow", 800, false, blow) { Events = [(0.5f, Motion.Hit, 0)] },
            new(Die, "ride_die", 1400, false, Motion.Through((0, Astride(0, 0)), (0.75f, Thrown()), (1, Thrown()))),
            new(Dead, "ride_dead", 2000, true, _ => Thrown()), .. Lying().Where(static motion => motion.Type is not (Die or Dead))];

        Pose Lash(Vector3 hand)
        {
            var pose = Astride(0, 0);
            body.Hand(pose, "R", hand, elbow: new(1, -0.3f, -0.4f));
            return pose;
        }

        // Beside the horse, which falls to its right.
        Pose Thrown()
        {
            var pose = Flat();
            pose.Shift += new Vector3(-9, -3.5f, 0);
            return pose;
        }
    }

    static float Sin(float part) => MathF.Sin(part * Turn);
    static float Cos(float part) => MathF.Cos(part * Turn);

    /// <summary>At ease, breathing, the weight on one leg.</summary>
    Pose Ease(float t, float breath = 1)
    {
        var rise = Sin(t) * breath;
        var pose = body.New(0.16f - rise * 0.02f, 0, 0.16f * sway);
        pose.Turn("Bip01 Pelvis", 0, -4, -2.2f * sway);
        body.Trunk(pose, -1.5f + rise * 1.4f, 3, 1.6f * sway, 0.9f);
        body.Foot(pose, "L", 0.25f, aside: 0.15f, outward: 16);
        body.Foot(pose, "R", -0.1f, aside: 0.05f, outward: 8);
        foreach (var side in Rig.Sides)
            body.Arm(pose, side, 4 + rise * 1.2f, (build.Woman ? 9 : 13) + rise, 16, 14);
        return carried switch
        {
            Weapon.Staff => body.Hand(pose, "R", new(3.3f, 10.4f + rise * 0.05f, 1.9f), new(0.08f, 1, 0.06f), new(0.8f, -0.7f, -0.5f)),
            Weapon.Bow => body.Hand(pose, "L", new(-3.4f, 10.4f + rise * 0.05f, 3.6f), new(0.34f, 1, -0.06f), new(-0.8f, -0.7f, -0.5f)),
            _ => pose,
        };
    }

    Pose Step(float t, float speed, int duration, float grounded, bool run)
    {
        var stride = speed * duration / 1000 * grounded / build.Height;
        // The trunk dips when both legs are apart and rises over the standing one.
        var bounce = run ? -0.28f * Cos(2 * t + 0.12f) : 0.16f * Cos(2 * t);
        var pose = body.New((run ? 0.75f : 0.42f) + bounce, 0, Sin(t - 0.05f) * (run ? 0.06f : 0.16f) * sway);
        pose.Turn("Bip01", run ? 9 : 2);
        pose.Turn("Bip01 Pelvis", 0, Cos(t) * (run ? -9 : -7), Sin(t) * -3 * sway);
        body.Trunk(pose, run ? 5 : 1, Cos(t) * (run ? 15 : 9), Sin(t) * 1.5f * sway, 0.9f);
        foreach (var (side, phase) in new[] { ("L", t), ("R", t + 0.5f) })
        {
            var at = phase - MathF.Floor(phase);
            if (at < grounded)
            {
                var part = at / grounded;
                var heel = run
                    ? 48 * Brush.Smooth(0.45f, 1, part)
                    : -16 * Brush.Smooth(0.16f, 0, part) + 38 * Brush.Smooth(0.62f, 1, part);
                body.Foot(pose, side, stride * (0.5f - part), 0, heel, outward: 5);
            }
            else
            {
                var part = (at - grounded) / (1 - grounded);
                var ahead = stride * (-0.5f + Brush.Smooth(-0.12f, 1.02f, part));
                var lift = run ? 2.5f * MathF.Sin(MathF.Pow(part, 0.72f) * MathF.PI) : 0.62f * MathF.Sin(part * MathF.PI);
                var heel = Brush.Mix(run ? 62 : 42, run ? -4 : -16, Brush.Smooth(run ? 0.3f : 0.1f, 1, part));
                body.Foot(pose, side, ahead, lift, heel, outward: 5);
            }
            // Arms swing against the legs.
            var back = Cos(phase);
            body.Arm(pose, side, run ? -46 * back - 4 : 3 - 25 * back, run ? 16 : 11, run ? 82 - 12 * back : 20 - 9 * back, run ? 30 : 12);
        }
        return pose;
    }

    IEnumerable<Motion> Basics()
    {
        yield return new(Stand, "stand", 3600, true, t => Ease(t));
        yield return new(Walk, "walk", 900, true, t => Step(t, WalkSpeed, 900, 0.6f, false))
        {
            Events = [(0, Motion.Step, 0), (0.5f, Motion.Step, 1)],
        };
        yield return new(Run, "run", 560, true, t => Step(t, RunSpeed, 560, 0.3f, true))
        {
            Events = [(0, Motion.Step, 0), (0.5f, Motion.Step, 1)],
        };

        // Looking around.
        yield return new(Idle0, "look", 4000, false, t =>
        {
            var pose = Ease(t * 2);
            var look = Sin(t) * Brush.Smooth(0, 0.12f, t) * Brush.Smooth(1, 0.88f, t);
            return pose.Turn(Names.Bones.Head, 4 * look * look, 42 * look).Turn("Bip01 Spine1", 0, 12 * look);
        });
        // A stretch with both arms over the head.
        yield return new(Idle1, "stretch", 3600, false, t =>
        {
            var up = Brush.Smooth(0.05f, 0.35f, t) * Brush.Smooth(0.95f, 0.7f, t);
            var stretched = body.New(-0.05f);
            body.Trunk(stretched, -13, 0, 0, -0.4f);
            body.Feet(stretched, 0.3f);
            body.Hand(stretched, "L", new(-1.2f, 20.2f, -0.2f), elbow: new(-1, 0.4f, -0.2f));
            body.Hand(stretched, "R", new(1.2f, 20.2f, -0.2f), elbow: new(1, 0.4f, -0.2f));
            return Pose.Between(Ease(t * 2), stretched, up);
        });
        // A hand at the chin, thinking.
        yield return new(Idle2, "think", 4400, false, t =>
        {
            var deep = Brush.Smooth(0.04f, 0.2f, t) * Brush.Smooth(0.97f, 0.82f, t);
            var pose = Ease(t * 2);
            body.Hand(pose, "R", new(0.1f, 14.5f, 1.5f), elbow: new(0.6f, -1, 0.5f));
            body.Hand(pose, "L", new(1.0f, 12.2f, 1.55f), elbow: new(-0.9f, -0.8f, 0.2f));
            pose.Turn(Names.Bones.Head, 7 + 2 * Sin(t * 3), 8 * Sin(t), 5);
            return Pose.Between(Ease(t * 2), pose, deep);
        });
        yield return new(Click, "greet", 1800, false, t => Bow(t, 24));

        yield return new(SitDown, "sit_down", 1100, false, Motion.Through((0, Ease(0)), (0.45f, Crouch(4.2f)), (1, Seated(0))));
        yield return new(Sit, "sit", 3600, true, Seated);
        yield return new(StandUp, "stand_up", 1000, false, Motion.Through((0, Seated(0)), (0.5f, Crouch(4)), (1, Ease(0))));
        yield return new(Stall, "stall", 3600, true, Seated);
        yield return new(Pick, "pick", 1100, false, Motion.Through((0, Ease(0)), (0.42f, Picking()), (0.55f, Picking()), (1, Ease(0))))
        {
            Events = [(0.5f, Motion.Step, 0)],
        };
        yield return new(Help, "help", 1600, true, t =>
        {
            var pose = body.New(0.3f);
            body.Feet(pose, 0.5f);
            body.Trunk(pose, -6, 8 * Sin(t), 5 * Sin(t));
            body.Hand(pose, "L", new(-2.4f + Sin(2 * t), 19.4f, 0.4f), elbow: new(-1, 0.2f, -0.1f));
            return body.Hand(pose, "R", new(2.4f + Sin(2 * t), 19.4f, 0.4f), elbow: new(1, 0.2f, -0.1f));
        });
        yield return new(Stun, "stun", 1800, true, t =>
        {
            var pose = body.New(0.7f, 0.2f * Cos(t), 0.5f * Sin(t));
            body.Feet(pose, 0.5f);
            body.Trunk(pose, 16 + 5 * Cos(t), 0, 9 * Sin(t), -0.5f);
            return body.ArmsDown(pose, 16, 12);
        });
        yield return new(CastSelf, "cast_self", 1400, false, Motion.Through((0, Ease(0)), (0.3f, Gather()), (0.55f, Gather()), (0.7f, Raise()), (1, Ease(0))))
        {
            Events = [(0.68f, Motion.Hit, 0)],
        };
        yield return new(CastOther, "cast_other", 1400, false, Motion.Through((0, Ease(0)), (0.35f, Gather()), (0.5f, Gather()), (0.62f, Push()), (0.75f, Push()), (1, Ease(0))))
        {
            Events = [(0.6f, Motion.Hit, 0)],
        };
        yield return new(CastReady, "cast_ready", 600, false, Motion.Through((0, Ease(0)), (1, Gather())));
        yield return new(CastWait, "cast_wait", 1600, true, t => Gather(0.25f * Sin(t)));
    }

    Pose Bow(float t, float deep)
    {
        var bow = Brush.Smooth(0, 0.38f, t) * Brush.Smooth(1, 0.58f, t);
        var pose = Ease(t);
        body.Trunk(pose, deep * bow, 0, 0, 0.15f);
        var hand = body.Hand(Ease(t), "R", new(-0.5f, 12.9f, 1.35f), elbow: new(1, -0.7f, 0.2f));
        body.Trunk(hand, deep * bow, 0, 0, 0.15f);
        return Pose.Between(pose, hand, bow);
    }

    Pose Crouch(float lower)
    {
        var pose = body.New(lower, -0.8f);
        body.Feet(pose, 0.35f, 0.5f, -0.3f);
        body.Trunk(pose, 34);
        return body.ArmsDown(pose, 42, 30);
    }

    /// <summary>On the ground, legs crossed, hands on the knees.</summary>
    Pose Seated(float t)
    {
        var breath = Sin(t);
        var pose = body.New(8.3f, -0.6f);
        pose.Turn("Bip01 Pelvis", -8);
        body.Trunk(pose, 7 - breath, 0, 0, 0.8f);
        foreach (var (side, x) in new[] { ("L", -1f), ("R", 1f) })
        {
            var ankle = new Vector3(-x * 0.55f, side == "L" ? 0.75f : 1.15f, 2.6f);
            pose.Reach($"Bip01 {side} Thigh", $"Bip01 {side} Calf", $"Bip01 {side} Foot",
                new Vector3(-ankle.X, ankle.Y, -ankle.Z) * build.Height, new(-x, 0.35f, -0.45f));
            pose.Face($"Bip01 {side} Foot", 0, x * -70, x * 50);
            body.Hand(pose, side, new(x * 2.7f, 2.6f + breath * 0.03f, 2.3f), elbow: new(x, -0.2f, -0.6f));
        }
        return pose;
    }

    Pose Picking()
    {
        var pose = body.New(3.9f, -0.5f);
        body.Foot(pose, "L", 1.6f, outward: 8);
        body.Foot(pose, "R", -1.6f, 0, 52, outward: 8);
        body.Trunk(pose, 58, -14, 0, 0.35f);
        body.Arm(pose, "L", 20, 18, 40, 20);
        return body.Hand(pose, "R", new(0.9f, 1.2f, 3.4f));
    }

    Pose Gather(float swell = 0)
    {
        var pose = body.New(0.45f);
        body.Feet(pose, 0.5f, 0.6f, -0.6f);
        body.Trunk(pose, 6);
        body.Hand(pose, "L", new(-0.95f - swell, 12.6f, 2.6f), elbow: new(-1, -0.5f, 0));
        return body.Hand(pose, "R", new(0.95f + swell, 12.6f, 2.6f), elbow: new(1, -0.5f, 0));
    }

    Pose Raise()
    {
        var pose = body.New(0.1f);
        body.Feet(pose, 0.5f, 0.6f, -0.6f);
        body.Trunk(pose, -10);
        body.Hand(pose, "L", new(-3, 18.6f, 1), elbow: new(-1, -0.2f, -0.3f));
        return body.Hand(pose, "R", new(3, 18.6f, 1), elbow: new(1, -0.2f, -0.3f));
    }

    Pose Push()
    {
        var pose = body.New(0.7f, 0.7f);
        body.Feet(pose, 0.5f, 1.8f, -1);
        body.Trunk(pose, 12);
        body.Hand(pose, "L", new(-0.8f, 13.6f, 5.4f), elbow: new(-1, -0.6f, 0));
        return body.Hand(pose, "R", new(0.8f, 13.6f, 5.4f), elbow: new(1, -0.6f, 0));
    }

    /// <summary>On guard: knees bent, one foot forward.</summary>
    Pose Guard(float t, Weapon weapon)
    {
        var breath = Sin(t);
        var pose = body.New(0.95f + breath * 0.06f, 0.1f);
        pose.Turn("Bip01 Pelvis", 0, -16);
        body.Trunk(pose, 9 + breath, -8, 0, 0.85f);
        body.Foot(pose, "L", 1.7f, aside: 0.45f, outward: 2);
        body.Foot(pose, "R", -1.5f, 0, 6, aside: 0.45f, outward: 28);
        return weapon switch
        {
            Weapon.Sword => Both(pose, new(1.5f, 11.3f + breath * 0.1f, 2.9f), new(-0.35f, 0.85f, 0.7f), new(-1.6f, 12.0f, 2.3f)),
            Weapon.Staff => Both(pose, new(1.1f, 11.1f + breath * 0.1f, 2.2f), new(-0.42f, 1, 0.25f), new(-0.2f, 13.4f, 2.7f)),
            Weapon.Bow => Archer(pose, 0, breath),
            _ => Both(pose, new(1.0f, 13.0f + breath * 0.12f, 2.5f), null, new(-1.0f, 13.3f, 3.2f)),
        };
    }

    Pose Both(Pose pose, Vector3 right, Vector3? weapon, Vector3 left)
    {
        body.Hand(pose, "R", right, weapon, new(0.9f, -0.9f, -0.3f));
        return body.Hand(pose, "L", left, null, new(-0.9f, -0.8f, 0));
    }

    /// <summary>A bow in the left hand.</summary>
    /// <param name="drawn">How far the string is drawn, 0 to 1.</param>
    Pose Archer(Pose pose, float drawn, float breath = 0)
    {
        var aim = Brush.Smooth(0, 0.35f, drawn);
        var left = Vector3.Lerp(new(-1.9f, 10.6f + breath * 0.1f, 3), new(-0.7f, 14.2f, 5.2f), aim);
        body.Hand(pose, "L", left, Vector3.Lerp(new(0.45f, 0.8f, 0.45f), new(0.04f, 1, 0), aim), new(-1, -0.7f, 0));
        var hold = Vector3.Lerp(new(1.2f, 11.4f, 2.3f), new(-0.35f, 14.1f, 4.5f), aim);
        return body.Hand(pose, "R", Vector3.Lerp(hold, new(1.1f, 14.5f, 0.5f), Brush.Smooth(0.35f, 1, drawn)), null, new(1, 0.15f, -0.3f));
    }

    Pose Strike(Weapon weapon, Vector3 hand, Vector3 way, float turn, float bow, float ahead, float lower = 0.9f, Vector3? other = null)
    {
        var pose = body.New(lower, ahead * 0.6f);
        pose.Turn("Bip01 Pelvis", 0, turn * 0.4f);
        body.Trunk(pose, bow, turn * 0.6f, 0, 0.8f);
        body.Foot(pose, "L", 1.1f + ahead, aside: 0.4f, outward: 2);
        body.Foot(pose, "R", -1.5f, 0, 10 + ahead * 10, aside: 0.4f, outward: 25);
        body.Hand(pose, "R", hand, way, new(1, -0.5f, -0.4f));
        return weapon == Weapon.Staff
            // The other hand goes along the shaft.
            ? body.Hand(pose, "L", hand + Vector3.Normalize(way) * 2.4f + new Vector3(-0.3f, 0, -0.1f), null, new(-1, -0.6f, 0))
            : body.Hand(pose, "L", other ?? new(-2.6f, 11.6f, 0.6f), null, new(-0.8f, -0.7f, -0.4f));
    }

    IEnumerable<Motion> Fighting()
    {
        foreach (var (weapon, groups) in new[]
        {
            (Weapon.Sword, new[] { "sword", "onehand_sword" }), (Weapon.Staff, ["spear", "onehand_staff", "twohand_staff"]), (Weapon.Bow, ["bow"]),
        })
            foreach (var group in groups)
                foreach (var motion in new HumanMotions(rig, build) { carried = weapon }.Basics().Where(static motion => motion.Type is Stand or Idle0))
                {
                    var its = motion with { Name = $"{weapon.ToString().ToLowerInvariant()}_{motion.Name}", Group = group };
                    yield return its;
                    // Nobody lifts a weapon to his chin to think.
                    if (its.Type == Idle0)
                        yield return its with { Type = Idle2 };
                }
        foreach (var (weapon, groups) in new[]
        {
            (Weapon.None, new[] { "default" }), (Weapon.Sword, ["sword", "onehand_sword"]),
            (Weapon.Staff, ["spear", "onehand_staff", "twohand_staff"]), (Weapon.Bow, ["bow"]),
        })
            foreach (var group in groups)
                foreach (var motion in Fighting(weapon))
                    yield return motion with { Group = group };

        yield return new(Hurt1, "hurt", 480, false, Motion.Through((0, Ease(0)), (0.25f, Flinch(1)), (1, Ease(0))));
        yield return new(Hurt2, "hurt2", 480, false, Motion.Through((0, Ease(0)), (0.25f, Flinch(-1)), (1, Ease(0))));
        yield return new(Defend, "defend", 700, false, t =>
        {
            var pose = Guard(0, Weapon.None);
            body.Trunk(pose, 10);
            return Pose.Between(Guard(0, Weapon.None), body.Hand(pose, "L", new(-0.4f, 15, 3), null, new(-1, -0.4f, 0)), Sin(t / 2));
        });
    }

    Pose Flinch(float side)
    {
        var pose = body.New(0.5f, -0.7f);
        body.Feet(pose, 0.3f, 0.2f, -0.9f);
        body.Trunk(pose, -14, 22 * side, -8 * side, -0.5f);
        body.Arm(pose, "L", 26, 34, 62, 20);
        return body.Arm(pose, "R", 26, 34, 62, 20);
    }

    IEnumerable<Motion> Fighting(Weapon weapon)
    {
        var name = weapon.ToString().ToLowerInvariant();
        var guard = Guard(0, weapon);
        Motion Blow(uint type, string what, int duration, float hit, params (float, Pose)[] stops) =>
            new(type, $"{name}_{what}", duration, false, Motion.Through([(0, guard), .. stops, (1, guard)])) { Events = [(hit, Motion.Hit, 0)] };

        yield return new(Ready, name + "_ready", 1600, true, t => Guard(t, weapon));
        if (weapon == Weapon.Bow)
        {
            Motion Loose(uint type, string what, int duration) => new(type, name + what, duration, false, t =>
            {
                var drawn = t < 0.62f ? Brush.Smooth(0.08f, 0.5f, t) : Brush.Smooth(1, 0.7f, t) * 0.35f;
                var pose = body.New(0.55f);
                pose.Turn("Bip01 Pelvis", 0, -22);
                body.Trunk(pose, 0, -24, 0, 1.1f);
                body.Foot(pose, "L", 1.5f, aside: 0.4f, outward: 2);
                body.Foot(pose, "R", -1.4f, aside: 0.4f, outward: 35);
                Archer(pose, drawn);
                return Pose.Between(guard, pose, Brush.Smooth(0, 0.15f, t) * Brush.Smooth(1, 0.8f, t));
            }) { Events = [(0.62f, Motion.Hit, 0)] };

            yield return Loose(Attack1, "_shot", 1100);
            yield return Loose(Attack2, "_shot", 1100);
            yield return Loose(Shot, "_shot", 1100);
            yield break;
        }
        if (weapon == Weapon.None)
        {
            yield return Blow(Attack1, "jab", 700, 0.42f,
                (0.22f, Strike(weapon, new(1.6f, 12.6f, 0.6f), new(0, 0, 1), -26, 6, 0)),
                (0.42f, Strike(weapon, new(0.2f, 14.1f, 5.6f), new(0, 0, 1), 30, 12, 1.2f, other: new(-1.2f, 13.6f, 1.6f))));
            yield return Blow(Attack2, "kick", 900, 0.45f, (0.25f, Kick(0.3f)), (0.45f, Kick(1)), (0.6f, Kick(0.5f)));
            yield break;
        }

        // From the shoulder down across the body; back up; a thrust; and from over the head.
        yield return Blow(Attack1, "cut", 850, 0.45f,
            (0.28f, Strike(weapon, new(2.3f, 16.4f, -0.2f), new(0.35f, 1, -0.5f), -34, -4, 0, 0.7f)),
            (0.42f, Strike(weapon, new(0.9f, 13.2f, 4.6f), new(-0.3f, 0.15f, 1), 10, 14, 1)),
            (0.55f, Strike(weapon, new(-1.9f, 9.6f, 3.1f), new(-1, -0.55f, 0.4f), 36, 20, 1.3f)));
        yield return Blow(Attack2, "sweep", 850, 0.45f,
            (0.28f, Strike(weapon, new(-1.8f, 11.4f, 2.4f), new(-1, 0.1f, -0.2f), 42, 8, 0.2f)),
            (0.43f, Strike(weapon, new(0.4f, 12.6f, 4.9f), new(0.05f, 0.05f, 1), 4, 12, 1.1f)),
            (0.57f, Strike(weapon, new(3.9f, 13.4f, 2), new(1, 0.25f, 0.1f), -36, 4, 1.2f)));
        yield return Blow(Attack3, "thrust", 750, 0.45f,
            (0.28f, Strike(weapon, new(2.1f, 11.8f, -0.4f), new(0, 0.12f, 1), -38, 4, -0.2f)),
            (0.45f, Strike(weapon, new(0.5f, 13.3f, 5.6f), new(-0.05f, 0.03f, 1), 32, 16, 1.9f, 1.4f)));
        yield return Blow(Attack4, "smash", 1100, 0.5f,
            (0.34f, Strike(weapon, new(0.8f, 18.6f, -0.3f), new(-0.1f, 0.7f, -0.8f), -12, -14, 0, 0.2f, new(-0.6f, 18, 0.2f))),
            (0.5f, Strike(weapon, new(0.3f, 11.6f, 4.6f), new(-0.05f, -0.25f, 1), 8, 34, 1.8f, 2, new(-0.6f, 11.2f, 4))),
            (0.64f, Strike(weapon, new(0.3f, 10.6f, 4.3f), new(-0.05f, -0.45f, 1), 8, 38, 1.8f, 2.1f, new(-0.6f, 10.4f, 3.8f))));
        if (weapon == Weapon.Staff)
            yield return Blow(Shot, "bolt", 1100, 0.5f,
                (0.34f, Strike(weapon, new(1.5f, 14.8f, 0.4f), new(0.1f, 1, 0), -24, -6, 0, 0.6f)),
                (0.5f, Strike(weapon, new(0.6f, 13.4f, 4.6f), new(-0.05f, 0.35f, 1), 22, 10, 1.2f)));
    }

    Pose Kick(float far)
    {
        var pose = body.New(0.2f, 0.3f);
        pose.Turn("Bip01 Pelvis", -12 * far, 18);
        body.Foot(pose, "L", 0.6f, outward: 14);
        pose.Reach("Bip01 R Thigh", "Bip01 R Calf", "Bip01 R Foot",
            new Vector3(-0.5f, Brush.Mix(5, 10, far), -Brush.Mix(2.6f, 8, far)) * build.Height, new(0, 0.6f, -1));
        pose.Face("Bip01 R Foot", -35 * far);
        body.Trunk(pose, -14 * far, -12);
        body.Arm(pose, "L", 40, 40, 80, 20);
        return body.Arm(pose, "R", -20, 40, 60, 20);
    }

    /// <summary>On the back.</summary>
    Pose Flat(float breath = 0, float open = 1)
    {
        var pose = body.New(8.75f, 0);
        pose.Turn("Bip01", -90);
        body.Trunk(pose, -2 + breath * 1.5f, 0, 0, 0);
        pose.Turn(Names.Bones.Head, -4, 24 * open);
        body.Arm(pose, "L", -6, 48 * open + 12, 20);
        body.Arm(pose, "R", -6, 62 * open + 10, 42);
        pose.Turn("Bip01 L Thigh", 1, 0, 10 * open).Turn("Bip01 L Calf", 4);
        return pose.Turn("Bip01 R Thigh", -34, 0, -14 * open).Turn("Bip01 R Calf", 62);
    }

    Pose Knees()
    {
        var pose = body.New(4.3f, 0.2f);
        foreach (var (side, x) in new[] { ("L", 1f), ("R", -1f) })
        {
            pose.Reach($"Bip01 {side} Thigh", $"Bip01 {side} Calf", $"Bip01 {side} Foot",
                new Vector3(x * 1.3f, 0.7f, 3.4f) * build.Height, new(x * 0.15f, -0.4f, -1));
            pose.Face($"Bip01 {side} Foot", 75);
        }
        body.Trunk(pose, 26, 0, 0, -0.3f);
        return body.ArmsDown(pose, 22, 24);
    }

    Pose Topple()
    {
        var pose = body.New(4.6f, -1.2f);
        pose.Turn("Bip01", -48);
        body.Foot(pose, "L", 2.4f, 0.1f, -10, 0.3f);
        body.Foot(pose, "R", 1.2f, 0, 0, 0.3f);
        body.Trunk(pose, 14, 0, 0, -0.3f);
        body.Arm(pose, "L", 48, 50, 30);
        return body.Arm(pose, "R", 36, 58, 30);
    }

    IEnumerable<Motion> Lying()
    {
        yield return new(Die, "die", 1500, false, Motion.Through((0, Ease(0)), (0.14f, Flinch(1)), (0.42f, Knees()), (0.78f, Flat()), (1, Flat())));
        yield return new(Dead, "dead", 2000, true, _ => Flat());
        yield return new(Fall, "fall", 700, false, Motion.Through((0, Ease(0)), (0.4f, Topple()), (0.85f, Flat()), (1, Flat())));
        yield return new(Down, "down", 2400, true, t => Flat(Sin(t)));
        yield return new(DownHurt, "down_hurt", 450, false, t => Pose.Between(Flat(), body.Trunk(Flat(0, 0.4f), 20), Sin(t / 2)));
        yield return new(DownUp, "down_up", 1300, false, Motion.Through((0, Flat()), (0.4f, Seated(0)), (0.7f, Crouch(4)), (1, Ease(0))));
        yield return new(DownDie, "down_die", 900, false, t => Pose.Between(Flat(), body.Trunk(Flat(0, 0.6f), 14, 10), Sin(t * 1.5f) * (1 - t)));
        yield return new(Revive, "revive", 2200, false, Motion.Through((0, Flat()), (0.3f, Seated(0)), (0.55f, Crouch(4)), (0.78f, Raise()), (1, Ease(0))));
    }

    IEnumerable<Motion> Emotions()
    {
        Motion Make(uint number, string name, int duration, Func<float, Pose> shown) => new(Emotion + number, name, duration, false, t =>
            Pose.Between(Ease(t), shown(t), Brush.Smooth(0, 0.14f, t) * Brush.Smooth(1, 0.86f, t)));

        yield return Make(0, "wave", 2200, t =>
        {
            var pose = Ease(t);
            body.Trunk(pose, -3, 0, 4);
            return body.Hand(pose, "R", new(3.1f + 0.75f * Sin(t * 4), 17.9f, 1), elbow: new(1, -0.5f, 0.1f));
        });
        yield return Make(1, "bow", 2200, t => Bow(t, 42));
        yield return Make(2, "laugh", 2200, t =>
        {
            var shake = MathF.Abs(Sin(t * 5));
            var pose = Ease(t, 0);
            body.Trunk(pose, -9 + 6 * shake, 0, 0, -0.9f);
            body.Hand(pose, "L", new(-0.7f, 11.4f, 1.5f + 0.1f * shake), elbow: new(-1, -0.3f, 0));
            return body.Hand(pose, "R", new(0.7f, 11.1f, 1.5f + 0.1f * shake), elbow: new(1, -0.3f, 0));
        });
        yield return Make(3, "cheer", 2000, t =>
        {
            var jump = Math.Max(0, Sin(t * 3));
            var pose = body.New(0.35f - jump * 1.9f);
            body.Foot(pose, "L", 0, jump * 1.5f, jump * 35, 0.3f);
            body.Foot(pose, "R", 0, jump * 1.5f, jump * 35, 0.3f);
            body.Trunk(pose, -8);
            body.Hand(pose, "L", new(-2.3f, 18.2f + jump * 2.6f, 0.6f), elbow: new(-1, -0.2f, 0));
            return body.Hand(pose, "R", new(2.3f, 18.2f + jump * 2.6f, 0.6f), elbow: new(1, -0.2f, 0));
        });
        yield return Make(4, "yes", 1400, t => Ease(t).Turn(Names.Bones.Head, 17 * MathF.Abs(Sin(t * 1.5f))));
        yield return Make(5, "no", 1600, t => Ease(t).Turn(Names.Bones.Head, 3, 27 * Sin(t * 2.5f)));
        yield return Make(6, "clap", 2000, t =>
        {
            var apart = MathF.Abs(Sin(t * 5)) * 1.2f;
            var pose = body.Hand(Ease(t), "L", new(-0.3f - apart, 13.2f, 2.8f), elbow: new(-1, -0.7f, 0));
            return body.Hand(pose, "R", new(0.3f + apart, 13.2f, 2.8f), elbow: new(1, -0.7f, 0));
        });
        yield return Make(7, "point", 1800, t =>
        {
            var pose = Ease(t);
            body.Trunk(pose, 3, 12);
            return body.Hand(pose, "R", new(0.8f, 14.3f, 5.8f), elbow: new(1, -0.6f, 0));
        });
        yield return Make(8, "sad", 2600, t =>
        {
            var pose = Ease(t);
            body.Trunk(pose, 15 + 2 * Sin(t * 4), 0, 0, -0.8f);
            return body.Hand(pose, "R", new(0.25f, 15.9f, 1.9f), elbow: new(1, -0.8f, 0.2f));
        });
        yield return Make(9, "dance", 3200, t =>
        {
            var beat = t * 4;
            var pose = body.New(0.5f + 0.25f * Cos(beat * 2), 0, 0.55f * Sin(beat));
            pose.Turn("Bip01 Pelvis", 0, 14 * Sin(beat), 6 * Sin(beat));
            body.Foot(pose, "L", 0.2f, 0.5f * Math.Max(0, Sin(beat)), 20 * Math.Max(0, Sin(beat)), 0.3f);
            body.Foot(pose, "R", 0.2f, 0.5f * Math.Max(0, -Sin(beat)), 20 * Math.Max(0, -Sin(beat)), 0.3f);
            body.Trunk(pose, 0, -18 * Sin(beat), -8 * Sin(beat));
            body.Hand(pose, "L", new(-2.6f, 14.6f + 1.6f * Sin(beat), 1.8f), elbow: new(-1, -0.6f, 0));
            return body.Hand(pose, "R", new(2.6f, 14.6f - 1.6f * Sin(beat), 1.8f), elbow: new(1, -0.6f, 0));
        });
    }

    /// <summary>Astride: the seat is where the feet of a standing person would be.</summary>
    Pose Astride(float t, float gait)
    {
        var rise = gait * MathF.Abs(Sin(t));
        var pose = body.New(9.0f - rise * 0.7f, 0.2f * gait);
        body.Trunk(pose, 4 + gait * 9 - rise * 3, 0, 0, 0.9f);
        foreach (var (side, x) in new[] { ("L", 1f), ("R", -1f) })
        {
            pose.Reach($"Bip01 {side} Thigh", $"Bip01 {side} Calf", $"Bip01 {side} Foot",
                new Vector3(x * 2.85f, -5.4f, -0.9f) * build.Height, new(x * 0.55f, 0.2f, -1));
            pose.Face($"Bip01 {side} Foot", -8, x * 6);
            body.Hand(pose, side, new(-x * 0.55f, 3.1f + rise * 0.3f, 3), elbow: new(-x, -0.8f, -0.2f));
        }
        return pose;
    }

    IEnumerable<Motion> Riding()
    {
        yield return new(Stand, "ride", 3000, true, t => Astride(t, 0)) { Group = "cart" };
        yield return new(Walk, "ride_walk", 1000, true, t => Astride(t, 0.3f)) { Group = "cart" };
        yield return new(Run, "ride_run", 560, true, t => Astride(t, 1)) { Group = "cart" };
    }

    enum Weapon
    {
        None,
        Sword,
        Staff,
        Bow,
    }
}
