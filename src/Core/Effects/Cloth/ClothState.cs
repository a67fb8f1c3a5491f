using System.Numerics;
using System.Runtime.InteropServices;

namespace ZyrMobile.Effects;

/// <summary>
/// One piece of cloth in motion. Each step lets vertices fly on, then draws the edges back to their length; nothing can
/// build up, however hard the wind or long the frame.
/// </summary>
public sealed class ClothState
{
    public const int StepMs = 50;
    const int LongestMs = 200;

    const float Seconds = StepMs / 1000f;
    const int Passes = 3;
    // Share of the way home that cloth takes in a step: it was cut to hang in its form.
    const float Form = 0.013f;
    // Units that worn cloth may sink towards the body.
    const float Backing = 0.05f;
    // Share of its speed across its surface that cloth loses to the air, per second.
    const float AirGrip = 4;
    // Share of the wind that takes cloth along where it blows past it: a flag streams.
    const float Friction = 0.3f;
    // How hard the air of a moving owner pushes, per unit a second of its speed.
    const float SpeedPush = 1.1f;
    // Pinned vertices that leap farther in one step were set anew: the others come along.
    const float Leap = 6;

    readonly ClothTemplate template;
    // Four numbers a vertex are read and written faster than three; the last is 0.
    readonly Vector4[] places, before, push;
    ClothAnchor anchor;
    int heldMs;
    float moved, time;

    public ClothState(ClothTemplate template)
    {
        ArgumentNullException.ThrowIfNull(template);
        this.template = template;
        Position = template.Rest.AsSpan(0, template.VertexCount * 3).ToArray();
        places = new Vector4[template.VertexCount];
        for (var i = 0; i < places.Length; i++)
            places[i] = template.RestPlaces[i].AsVector4();
        before = [.. places];
        push = new Vector4[places.Length];
        anchor = ClothAnchor.AtRest(template);
    }

    /// <summary>x, y and z of each vertex. Pinned vertices stay where they are written.</summary>
    public float[] Position { get; }

    /// <param name="wind">Direction and force; cloth with a wind of its own doesn't heed it.</param>
    /// <param name="strength">Units that the owner moved since the last call.</param>
    /// <returns>How many steps were run.</returns>
    public int Advance(int frameMs, Vector3 wind, float strength)
    {
        heldMs = (int)Math.Clamp((long)heldMs + frameMs, 0, LongestMs);
        moved += float.IsFinite(strength) ? Math.Max(0, strength) : 0;
        var steps = heldMs / StepMs;
        if (steps == 0)
            return 0;

        var parameters = template.Parameters;
        if (parameters.Wind is { } own)
            wind = own;
        if (!float.IsFinite(wind.LengthSquared()))
            wind = default;
        var speed = Math.Min(moved * 1000 / heldMs, 100);
        heldMs %= StepMs;
        moved = 0;
        for (var i = 0; i < steps; i++)
            Step(wind * parameters.WindStrength, wind * speed * SpeedPush);
        return steps;
    }

    void Step(Vector3 wind, Vector3 headwind)
    {
        time = (time + Seconds) % 3600;
        var written = MemoryMarshal.Cast<float, Vector3>(Position.AsSpan());
        var put = false;
        for (var i = 0; i < written.Length; i++)
            if (written[i].AsVector4() is var place && place != places[i])
            {
                places[i] = before[i] = place;
                put |= !template.Pinned[i];
            }
        if (anchor.Follow(template, written, Leap) && !put)
            Settle();
        Blow(wind, headwind);
        Fly();
        for (var pass = 0; pass < Passes; pass++)
            Hold();
        Bound();
        foreach (var i in template.Free)
            written[i] = places[i].AsVector3();
    }

    /// <summary>Wind pushes on a surface as far as it meets it, in gusts that run through the cloth.</summary>
    void Blow(Vector3 wind, Vector3 headwind)
    {
        Array.Clear(push);
        var gust = 0.75f + 0.3f * MathF.Sin(time * 1.3f) + 0.2f * MathF.Sin(time * 3.1f + 1);
        var steady = (wind * gust + headwind).AsVector4();
        // Ripples travel with the wind and push to both sides of it.
        var side = new Vector4(steady.Z, 0, -steady.X, 0) * 0.45f;
        var triangles = template.Triangles;
        for (var i = 0; i + 2 < triangles.Length; i += 3)
        {
            int a = triangles[i], b = triangles[i + 1], c = triangles[i + 2];
            var place = places[a];
            var normal = Vector4.Cross(places[b] - place, places[c] - place);
            var size = normal.LengthSquared();
            if (size < 1e-12f)
                continue;
            var ripple = MathF.Sin(place.Y * 0.9f + (place.X + place.Z) * 0.5f + time * 7);
            var air = steady + side * ripple - (place - before[a]) * (AirGrip / Seconds);
            var pushed = normal * (Vector4.Dot(normal, air) / size) + steady * Friction;
            push[a] += pushed;
            push[b] += pushed;
            push[c] += pushed;
        }
    }

    void Fly()
    {
        var keep = 1 - Math.Clamp(template.Parameters.Damping, 0, 1);
        var fall = new Vector4(0, -template.Parameters.Gravity * Seconds * Seconds, 0, 0);
        foreach (var i in template.Free)
        {
            var place = places[i];
            places[i] = place + (place - before[i]) * keep + fall + push[i] * (template.WindShare[i] * Seconds * Seconds);
            before[i] = place;
        }
    }

    void Hold()
    {
        var places = this.places.AsSpan();
        foreach (ref readonly var edge in template.Edges.AsSpan())
        {
            ref var a = ref places[edge.A];
            ref var b = ref places[edge.B];
            var way = b - a;
            var squared = way.LengthSquared();
            // Near its length this is the edge's stretch, without a root.
            var correction = way * ((squared - edge.SquaredLength) / (squared + edge.SquaredLength));
            a += correction * edge.PartA;
            b -= correction * edge.PartB;
        }
    }

    void Bound()
    {
        var rest = template.RestPlaces;
        var outward = MemoryMarshal.Cast<float, Vector3>(template.Outward);
        foreach (var i in template.Free)
        {
            var home = anchor.Place(rest[i]);
            var off = (places[i].AsVector3() - home) * (1 - Form);
            if (outward.Length > 0)
            {
                var normal = anchor.Turn(outward[i]);
                var sunk = Vector3.Dot(off, normal) + Backing;
                if (sunk < 0)
                    off -= normal * sunk;
            }
            var far = off.Length();
            var reach = template.Reach[i];
            if (far > reach)
                off *= reach / far;
            places[i] = (float.IsFinite(far) ? home + off : home).AsVector4();
        }
    }

    void Settle()
    {
        foreach (var i in template.Free)
            places[i] = before[i] = anchor.Place(template.RestPlaces[i]).AsVector4();
    }
}
