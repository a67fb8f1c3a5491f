/*
 * Keeps one array of falling drops and flakes and one of water rings, and steps both for an owner
 * that reads them back as spans. Set stores the weather that is wanted; Tick then works in a fixed
 * order: clock, flashes, intensity, new drops, falling, rings. Ramp moves Current towards the
 * wanted intensity, New turns Current into a number of drops, and Fall turns a raindrop that
 * reaches its floor into a ring. Drops and thunder draw from one seeded random source, so a change
 * in the order of draws changes what comes after.
 */
using System.Numerics;
using ZyrMobile.Formats;

namespace ZyrMobile.Effects;

/// <summary>
/// Rain, snow, the rings that rain leaves on water, and lightning, around a camera. It draws nothing: its owner shows each
/// drop at all <see cref="Copies"/>.
/// </summary>
public sealed partial class WeatherDrops(uint seed)
{
    public const int MaxDrops = 3200, MaxRipples = 1024;
    public const int RippleLifeMs = 1200;
    /// <summary>Rings lie this much above the water.</summary>
    public const float RippleLift = 0.5f;
    /// <summary>The floor of what falls on no water.</summary>
    public const float NoFloor = -1e38f;
    public const float RainHeight = 10, RainWidth = 0.6f, SnowSize = 1;
    public const byte TypeClear = 1, TypeRain = 2, TypeSnow = 3;
    public const byte KindRain = 0, KindSnow = 1, KindSnow2 = 2;

    /// <summary>
    /// LongestStep is in seconds: after a long pause no more than three seconds of weather are made
    /// up at once.
    /// </summary>
    const float LongestStep = 3, RampRate = 0.2f;
    /// <summary>
    /// Rates are drops per second for each point of Current: at 20 that is 40 raindrops or 10
    /// flakes a second. A reach is half the side of the square around the camera.
    /// </summary>
    const float RainRate = 2, SnowRate = 0.5f, RainReach = 60, SnowReach = 100;
    // Rain is as fast as if it had fallen for ten seconds already.
    const float HalfGravity = 4.9f, FallenMs = 10000, FallenBefore = 490;
    const float SnowSpeed = 12, Snow2Speed = 10;
    const float GoneBelow = 500, Drift = 2;

    /// <summary>Offsets in x and z.</summary>
    public static readonly Vector2[] Copies =
        [new(0, 0), new(50, 0), new(0, 50), new(50, 50), new(-50, 50), new(-50, -50), new(50, -50), new(0, -50), new(-50, 0)];
    public static readonly Vector3[] RainTriangle = [new(0, RainHeight, 0), new(RainWidth / 2, 0, 0), new(-RainWidth / 2, 0, 0)];
    public static readonly Vector2[] RainUv = [new(0.5f, 0), new(0.7f, 1), new(0.3f, 1)];
    public static readonly Vector2[] SnowUv = [new(0.5f, 0), new(0, 1), new(1, 1)];
    /// <summary>In x and z.</summary>
    public static readonly Vector2[] RippleCorners = [new(-1, 1), new(1, 1), new(1, -1), new(-1, -1)];
    public static readonly Vector2[] RippleUv = [new(0, 0), new(1, 0), new(1, 1), new(0, 1)];
    /// <summary>
    /// Indexes RippleCorners and RippleUv alike: two triangles that share the diagonal from corner
    /// 0 to corner 2.
    /// </summary>
    public static readonly int[] RippleFan = [0, 1, 2, 0, 2, 3];

    readonly Drop[] drops = new Drop[MaxDrops];
    readonly Ripple[] ripples = new Ripple[MaxRipples];
    MsvcRand random = new(seed);
    int rampStart, rampEnd;
    /// <summary>
    /// A ramp of 1 is finished, so nothing moves until another target comes. The carry is the
    /// fraction of a drop still owed.
    /// </summary>
    float ramp = 1, carry;
    double exactMs;

    public byte Type { get; private set; } = TypeClear;
    /// <summary>As the server sends it, 0 to 255.</summary>
    public int Intensity { get; private set; }
    /// <summary>The intensity that has been reached.</summary>
    public int Current { get; private set; }
    /// <summary>
    /// A view of the live array, not a copy: the next Tick moves, replaces and reorders what it
    /// shows.
    /// </summary>
    public ReadOnlySpan<Drop> Drops => drops.AsSpan(0, Count);
    public int Count { get; private set; }
    public ReadOnlySpan<Ripple> Ripples => ripples.AsSpan(0, RippleCount);
    public int RippleCount { get; private set; }
    public long NowMs { get; private set; }

    /// <summary>
    /// Current follows only in Tick, and drops already in the air go on falling as the kind they
    /// were made.
    /// </summary>
    public void Set(byte type, int intensity) => (Type, Intensity) = (type is TypeRain or TypeSnow ? type : TypeClear, intensity);

    public void Clear() => (Count, RippleCount) = (0, 0);

    /// <param name="floor">The water's height at x and z, or <see cref="NoFloor"/>.</param>
    /// <param name="forced">It rains a little, whatever the weather.</param>
    /// <param name="inView">Flakes out of view don't drift.</param>
    public void Tick(float seconds, Vector3 camera, Func<float, float, float>? floor, bool forced, Func<Vector3, bool>? inView)
    {
        seconds = Math.Clamp(seconds, 0, LongestStep);
        // The exact time keeps fractions of a millisecond. At sixty frames a second ms is 16 or
        // 17, so NowMs doesn't fall behind as it would if each step were cut to 16.
        exactMs += seconds * 1000;
        var ms = (int)((long)exactMs - NowMs);
        NowMs += ms;
        StepFlashes(seconds);
        // Must come before New, which reads Current.
        Ramp(forced ? FixedSky.ForcedIntensity : Intensity, seconds);

        if (Type == TypeRain)
            MaybeThunder(seconds);
        if (Type == TypeRain || forced)
            for (var left = New(seconds * RainRate); left > 0; left--)
                AddRain(camera, floor);
        if (Type == TypeSnow)
            for (var left = New(seconds * SnowRate); left > 0; left--)
                AddSnow(camera);

        // Runs backwards because a drop that is gone is overwritten by the last one, which has
        // then had its step already. Forwards, the moved drop would be skipped.
        for (var i = Count - 1; i >= 0; i--)
        {
            ref var drop = ref drops[i];
            drop.AgeMs += ms;
            drop.Frames++;
            if (drop.Kind == KindRain ? !Fall(ref drop, camera) : !Sink(ref drop, camera, seconds, inView))
                drop = drops[--Count];
        }
        // Rings made in the loop above age in the same tick.
        for (var i = RippleCount - 1; i >= 0; i--)
            if ((ripples[i].AgeMs += ms) > RippleLifeMs)
                ripples[i] = ripples[--RippleCount];
    }

    public static void RippleLook(int ageMs, out float scale, out byte alpha)
    {
        // A ring grows by its own size every 300 ms. At 600 ms the scale is 2 and alpha 129; at
        // 1200 ms, the end of its life, they are 4 and 3, so it vanishes unseen.
        scale = Math.Max(ageMs, 0) / 300f;
        alpha = (byte)Math.Clamp(255 - (int)(scale * 63), 0, 255);
    }

    // Weather comes and goes within five seconds.
    void Ramp(int target, float seconds)
    {
        // A new target in mid-course starts from where Current stands, so the intensity doesn't
        // jump. From 0 to 50, two seconds give a ramp of 0.4 and a Current of 20.
        if (target != rampEnd)
            (rampStart, rampEnd, ramp) = (Current, target, 0);
        if (ramp >= 1)
            return;
        ramp += seconds * RampRate;
        Current = ramp < 1 ? (int)(rampStart + ramp * (rampEnd - rampStart)) : rampEnd;
    }

    int New(float share)
    {
        // Rain at a Current of 100 and sixty frames a second owes 3.33 drops a frame: 3, 3, then
        // 4. Without the carry, light weather would round down to nothing.
        carry += share * Current;
        var whole = (int)MathF.Floor(carry);
        carry -= whole;
        return whole;
    }

    void AddRain(Vector3 camera, Func<float, float, float>? floor)
    {
        var y = (random.Next() % 1000 + 500) / 10f + camera.Y;
        var x = Around(camera.X, RainReach);
        var z = Around(camera.Z, RainReach);
        // At age zero Fall subtracts 4.9 × 10² = 490, which FallenBefore makes up for, so the drop
        // begins at y. The floor is asked once, since rain falls straight down.
        Add(new() { Position = new(x, y, z), Top = y + FallenBefore, Floor = floor?.Invoke(x, z) ?? NoFloor, Kind = KindRain });
    }

    void AddSnow(Vector3 camera)
    {
        // Three flakes in four are KindSnow.
        var kind = (random.Next() & 3) != 0 ? KindSnow : KindSnow2;
        var y = (random.Next() % 1000 + 500) / 10f + camera.Y;
        var x = Around(camera.X, SnowReach);
        Add(new() { Position = new(x, y, Around(camera.Z, SnowReach)), Top = y, Floor = NoFloor, Kind = kind });
    }

    /// <summary>
    /// Works in tenths: a reach of 60 gives −60 to 59.9 around the middle.
    /// </summary>
    float Around(float middle, float reach) => (random.Next() % (int)(reach * 20) - reach * 10) / 10 + middle;

    void Add(in Drop drop)
    {
        // A drop that finds no room is left out, though its random numbers are drawn by then.
        if (Count < MaxDrops)
            drops[Count++] = drop;
    }

    bool Fall(ref Drop drop, Vector3 camera)
    {
        // The height comes from the age, not from step to step, so the frame rate doesn't change
        // the fall. At an age of one second, 4.9 × 11² = 592.9 puts the drop 102.9 below its
        // start.
        var time = (drop.AgeMs + FallenMs) / 1000;
        drop.Position.Y = drop.Top - HalfGravity * time * time;
        if (drop.Position.Y < camera.Y - GoneBelow)
            return false;
        if (drop.Position.Y >= drop.Floor)
            return true;
        // With no room for a ring the drop still goes.
        if (RippleCount < MaxRipples)
            ripples[RippleCount++] = new() { Position = drop.Position with { Y = drop.Floor + RippleLift } };
        return false;
    }

    bool Sink(ref Drop drop, Vector3 camera, float seconds, Func<Vector3, bool>? inView)
    {
        drop.Position.Y -= seconds * (drop.Kind == KindSnow ? SnowSpeed : Snow2Speed);
        if (drop.Position.Y < camera.Y - GoneBelow)
            return false;
        // True in four frames of every eight. A flake left behind by the camera comes back on the
        // other side, 200 further on; this precedes the view test, so that flakes out of view
        // follow too.
        if ((drop.Frames & 4) != 0)
            (drop.Position.X, drop.Position.Z) = (Wrap(drop.Position.X, camera.X), Wrap(drop.Position.Z, camera.Z));
        if (inView != null && !inView(drop.Position))
            return true;
        drop.Position.X += seconds * (drop.DriftsX ? Drift : -Drift);
        drop.Position.Z += seconds * (drop.DriftsZ ? Drift : -Drift);
        // In 16 frames of every 32 each direction may flip by the toss of a coin; in the others
        // the flake keeps its course.
        if ((drop.Frames & 16) != 0)
        {
            drop.DriftsX ^= (random.Next() & 1) != 0;
            drop.DriftsZ ^= (random.Next() & 1) != 0;
        }
        return true;
    }

    static float Wrap(float at, float middle) =>
        at - middle > SnowReach ? at - 2 * SnowReach : at - middle < -SnowReach ? at + 2 * SnowReach : at;

    /// <summary>A drop or a flake.</summary>
    public struct Drop
    {
        public Vector3 Position;
        /// <summary>Where a fall from rest would have begun.</summary>
        public float Top;
        public float Floor;
        public int AgeMs, Frames;
        public byte Kind;
        /// <summary>Toward +x and +z, else the other way.</summary>
        public bool DriftsX, DriftsZ;
    }

    public struct Ripple
    {
        public Vector3 Position;
        public int AgeMs;
    }
}
