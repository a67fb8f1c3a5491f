using System.Numerics;

namespace ZyrMobile.Effects;

/// <summary>
/// How the pinned vertices have moved and turned as a whole: where the others belong when a body leans or sits down.
/// </summary>
struct ClothAnchor
{
    const int Passes = 4;

    Quaternion turn;
    Vector3 from, to;

    public static ClothAnchor AtRest(ClothTemplate template)
    {
        var middle = Middle(template.Held, template.RestPlaces);
        return new() { turn = Quaternion.Identity, from = middle, to = middle };
    }

    public readonly Vector3 Turn(Vector3 direction) => Vector3.Transform(direction, turn);

    public readonly Vector3 Place(Vector3 rest) => to + Vector3.Transform(rest - from, turn);

    /// <returns>Whether the pinned vertices leapt farther than that.</returns>
    public bool Follow(ClothTemplate template, ReadOnlySpan<Vector3> places, float leap)
    {
        if (template.Held.Length == 0)
            return false;
        var last = to;
        to = Middle(template.Held, places);
        if (!float.IsFinite(to.LengthSquared()))
        {
            to = last;
            return false;
        }

        // The turn that brings the places at rest closest to the present ones, found from the last one on.
        Vector3 x = default, y = default, z = default;
        var rest = template.RestPlaces;
        foreach (var i in template.Held)
        {
            Vector3 was = rest[i] - from, now = places[i] - to;
            x += now * was.X;
            y += now * was.Y;
            z += now * was.Z;
        }
        for (var pass = 0; pass < Passes; pass++)
        {
            Vector3 rx = Vector3.Transform(Vector3.UnitX, turn), ry = Vector3.Transform(Vector3.UnitY, turn), rz = Vector3.Transform(Vector3.UnitZ, turn);
            var axis = Vector3.Cross(rx, x) + Vector3.Cross(ry, y) + Vector3.Cross(rz, z);
            axis /= MathF.Abs(Vector3.Dot(rx, x) + Vector3.Dot(ry, y) + Vector3.Dot(rz, z)) + 1e-9f;
            var angle = axis.Length();
            if (!(angle > 1e-5f))
                break;
            turn = Quaternion.Normalize(Quaternion.CreateFromAxisAngle(axis / angle, angle) * turn);
        }
        return Vector3.DistanceSquared(last, to) > leap * leap;
    }

    static Vector3 Middle(int[] vertices, ReadOnlySpan<Vector3> places)
    {
        var sum = Vector3.Zero;
        foreach (var i in vertices)
            sum += places[i];
        return vertices.Length == 0 ? sum : sum / vertices.Length;
    }
}
