using System.Numerics;
using ZyrMobile.Formats;

namespace ZyrMobile.Net;

/// <summary>
/// An orb's flight: it waits a moment, leaves upwards and away from its target, is pulled back ever harder, and lands within
/// a few seconds. Lengths are units of whatever space the caller flies it in.
/// </summary>
public struct VuveOrbMotion
{
    public enum Phase { Idle, Waiting, Leaving, Homing }

    // After its delay an orb flies straight on, and at last it has arrived.
    const int StraightAfterMs = 2200, LandsAfterMs = 3500;
    const float Pull = 78.4f, HomingPull = 5 * Pull, Degree = 0.017453292f;
    // Cosines between the ways to the target and of the orb from which it homes, and from which it goes straight.
    const float HomesAt = 0.5f, StraightAt = 0.93f;

    public Vector3 Velocity;
    public Vector3 Position;

    /// <summary>May be moved between steps.</summary>
    public Vector3 Target;
    public Phase State;
    public uint ElapsedMs;
    public uint DelayMs;

    /// <summary>How strongly this orb is pulled, 0.9 to 1.3.</summary>
    public float Speed;

    public static VuveOrbMotion Launch(Vector3 from, Vector3 to, ref MsvcRand random)
    {
        var (sin, cos) = MathF.SinCos((random.Next() % 120 - 60) * Degree);
        var away = from - to;
        var ground = Unit(new(away.X * cos + away.Z * sin, 0, away.Z * cos - away.X * sin));
        var way = Unit(ground with { Y = random.Next() % 400 / 1000f + 0.1f });
        return new()
        {
            Velocity = way * (random.Next() % 25 + 50),
            DelayMs = (uint)(random.Next() % 800),
            Speed = random.Next() % 400 / 1000f + 0.9f,
            Position = from, Target = to, State = Phase.Waiting,
        };
    }

    /// <returns>False once the orb has stopped.</returns>
    public bool Step(uint frameMs)
    {
        if (State == Phase.Idle)
            return false;
        if (frameMs == 0)
            return true;
        ElapsedMs += frameMs;
        var toTarget = Target - Position;
        var distance = toTarget.Length();
        if (distance == 0)
        {
            State = Phase.Idle;
            return false;
        }
        var way = toTarget / distance;
        var straight = ElapsedMs > DelayMs + StraightAfterMs;
        if (straight)
            (Velocity, State) = (way * Velocity.Length(), Phase.Homing);
        if (ElapsedMs > DelayMs + LandsAfterMs)
        {
            Land();
            return true;
        }
        var seconds = frameMs / 1000f;
        switch (State)
        {
            case Phase.Waiting when ElapsedMs >= DelayMs:
                State = Phase.Leaving;
                break;
            case Phase.Leaving:
                if (Vector3.Dot(way, Unit(Velocity)) > Speed * HomesAt)
                    State = Phase.Homing;
                Velocity += way * (Speed * Pull * seconds);
                Position += Velocity * seconds;
                break;
            case Phase.Homing:
                Home(way, distance, straight, seconds);
                break;
        }
        return true;
    }

    void Home(Vector3 way, float distance, bool straight, float seconds)
    {
        Velocity += way * (Speed * HomingPull * seconds);
        var speed = Velocity.Length();
        var heading = Unit(way + Unit(Velocity));
        if (straight || Vector3.Dot(way, heading) > StraightAt)
        {
            if (speed * seconds >= distance)
            {
                Land();
                return;
            }
            if (!straight)
                heading = way;
        }
        Velocity = heading * speed;
        Position += Velocity * seconds;
    }

    void Land() => (Position, State) = (Target, Phase.Idle);

    static Vector3 Unit(Vector3 vector) => vector == Vector3.Zero ? vector : Vector3.Normalize(vector);
}
