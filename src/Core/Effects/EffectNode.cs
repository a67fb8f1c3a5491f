using System.Numerics;
using ZyrMobile.IO;

namespace ZyrMobile.Effects;

/// <summary>One sort of element, with its times in steps and its courses worked out for each step of a life.</summary>
public sealed class EffectNode
{
    // Longer lives share entries: changes are that slow then.
    const int MaxLooks = 256;
    const float Degree = MathF.PI / 180;

    internal readonly EffectNode[] Children;
    internal readonly EffBirths Births;
    internal readonly bool MovesWithParent, EndsWithParent;
    internal readonly float LifeSpread, SizeSpread, ShadeSpread;
    internal readonly EffPlace? Place;
    internal readonly EffStart? Start;

    /// <summary>Change of speed and share of it that stays, in one step.</summary>
    internal readonly Vector3 Pull;
    internal readonly float Keep = 1;
    /// <summary>Sine and cosine of one step's turn around the birthplace.</summary>
    internal readonly float CircleSin, CircleCos = 1;
    /// <summary>Way to and fro in one step, and angle of the sway in one step.</summary>
    internal readonly Vector3 Sway;
    internal readonly float SwayAngle;
    internal readonly bool Moves;

    /// <summary>Radians.</summary>
    internal readonly Vector3 TurnStart, TurnStartSpread, TurnStep, TurnStepSpread;
    internal readonly bool Turns;

    /// <summary>Size and colour along a life; a single entry when they stay.</summary>
    internal readonly EffectLook[] Looks;
    /// <summary>The first entry with a colour of its own.</summary>
    internal readonly int FirstColored;

    internal EffectNode(EffNode node, int index, EffectNode[] children)
    {
        Index = index;
        Name = node.Name;
        Render = node.Render;
        Children = children;
        LifeTicks = (int)Math.Clamp((node.LifeMs + (long)EffectClock.TickMs / 2) / EffectClock.TickMs, 1, int.MaxValue / EffectClock.TickMs);
        LifeSpread = Math.Clamp(node.LifeSpread, 0, 1);
        Births = node.Births;
        MovesWithParent = node.MovesWithParent || node.Parent < 0;
        EndsWithParent = node.EndsWithParent;
        Place = node.Place;
        Start = node.Start;

        const float step = EffectClock.TickMs / 1000f;
        if (node.Drift is { } drift)
        {
            Pull = (Vector3)drift.Pull * step;
            Keep = MathF.Pow(1 - Math.Clamp(drift.Loss, 0, 1), step);
            (CircleSin, CircleCos) = MathF.SinCos(drift.Circling * MathF.Tau * step);
            Sway = (Vector3)drift.Sway * step;
            SwayAngle = drift.SwayRate * MathF.Tau * step;
        }
        Moves = node.Start != null || node.Drift != null;

        if (node.Turn is { } turn)
        {
            (TurnStart, TurnStartSpread) = ((Vector3)turn.Start * Degree, (Vector3)turn.StartSpread * Degree);
            (TurnStep, TurnStepSpread) = ((Vector3)turn.Rate * Degree * step, (Vector3)turn.RateSpread * Degree * step);
            Turns = true;
        }

        SizeSpread = Math.Clamp(node.Size?.Spread ?? 0, 0, 1);
        ShadeSpread = Math.Clamp(node.Color?.Spread ?? 0, 0, 1);
        (Looks, FirstColored) = MakeLooks(node.Size?.Keys ?? [], node.Color?.Keys ?? []);
    }

    public int Index { get; }
    public string? Name { get; }
    public int LifeTicks { get; }
    /// <summary>Null for a node that draws nothing.</summary>
    public EffectRender? Render { get; }

    /// <summary>How many elements a parent bears in the step in which it reaches an age.</summary>
    internal long BirthsAt(int age) =>
        (BirthsBefore((long)age * EffectClock.TickMs) - BirthsBefore((age - 1L) * EffectClock.TickMs)) * Births.Count;

    long BirthsBefore(long ms)
    {
        if (ms <= Births.FirstMs)
            return 0;
        if (Births.EveryMs == 0)
            return 1;
        var due = (ms - Births.FirstMs - 1) / Births.EveryMs + 1;
        return Births.Times == 0 ? due : Math.Min(due, Births.Times);
    }

    (EffectLook[] Looks, int FirstColored) MakeLooks(EffKey<Vec3>[] sizes, EffKey<uint>[] colors)
    {
        var count = sizes.Length <= 1 && (colors.Length == 0 || colors is [{ At: 0 }]) ? 1 : Math.Min(LifeTicks, MaxLooks);
        var looks = new EffectLook[count];
        var first = colors.Length == 0 ? count : 0;
        for (var i = 0; i < count; i++)
        {
            var moment = count == 1 ? 0 : i / (count - 1f);
            looks[i] = new(Size(sizes, moment), Color(colors, moment));
            if (colors.Length > 0 && moment < colors[0].At)
                first = i + 1;
        }
        return (looks, first);
    }

    static Vector3 Size(EffKey<Vec3>[] keys, float moment)
    {
        if (keys.Length == 0)
            return Vector3.One;
        var (from, to, part) = Between(keys, moment);
        return Vector3.Lerp(from, to, part);
    }

    static uint Color(EffKey<uint>[] keys, float moment)
    {
        if (keys.Length == 0 || moment < keys[0].At)
            return uint.MaxValue;
        var (from, to, part) = Between(keys, moment);
        var color = 0u;
        for (var shift = 0; shift < 32; shift += 8)
        {
            float a = from >> shift & 255, b = to >> shift & 255;
            color |= (uint)(a + (b - a) * part + 0.5f) << shift;
        }
        return color;
    }

    static (T From, T To, float Part) Between<T>(EffKey<T>[] keys, float moment)
    {
        var next = 0;
        while (next < keys.Length && keys[next].At <= moment)
            next++;
        if (next == 0)
            return (keys[0].Value, keys[0].Value, 0);
        if (next == keys.Length)
            return (keys[^1].Value, keys[^1].Value, 0);
        var (from, to) = (keys[next - 1], keys[next]);
        return (from.Value, to.Value, (moment - from.At) / (to.At - from.At));
    }
}

/// <param name="Color">0xAARRGGBB.</param>
readonly record struct EffectLook(Vector3 Size, uint Color);
