using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Things that hide the player from his own camera, or fill a part of the screen right before it, are seen through: trees, boulders, fences, a
/// dungeon's barrels, and the booths of those who sell. The camera passes them instead of stopping between them and him.
/// </summary>
sealed class SeeThroughThings
{
    const int MostFound = 64;

    /// <summary>What is met so near the player stands beside him or behind him.</summary>
    const float Beside = 6;

    /// <summary>The camera looks at his head, over a boulder that hides the rest of him.</summary>
    const float KneesBelowHead = 13;

    /// <summary>How far before the eye, and half as far to its sides, a thing fills the screen.</summary>
    const float BeforeTheEye = 12;

    /// <summary>How visible they stay, and how much of them fades in a second.</summary>
    const float Least = 0.25f, Speed = 3;

    readonly RayHit[] hits = new RayHit[MostFound];
    readonly Collider[] near = new Collider[MostFound];
    readonly List<ZyrModel> inTheWay = [], faded = [];

    /// <param name="who">The player, who knows that he sits in his own booth.</param>
    public void Look(Vector3 eye, Vector3 player, ZyrEntity? who)
    {
        inTheWay.Clear();
        FindBetween(eye, player, who);
        FindBetween(eye, player - new Vector3(0, KneesBelowHead, 0), who);
        FindBefore(eye, player - eye, who);
        for (var i = faded.Count - 1; i >= 0; i--)
        {
            var now = ZyrModelAlpha.Of(faded[i]);
            var next = Math.Clamp(now + (inTheWay.Contains(faded[i]) ? -Speed : Speed) * Clock.Delta, Least, 1);
            if (next != now)
                ZyrModelAlpha.Set(faded[i], next);
            if (next == 1)
                faded.RemoveAt(i);
        }
    }

    public void ShowAgain()
    {
        foreach (var thing in faded)
            ZyrModelAlpha.Set(thing, 1);
        faded.Clear();
    }

    void FindBetween(Vector3 eye, Vector3 player, ZyrEntity? who)
    {
        var length = Vector3.Distance(eye, player);
        if (!(length > Beside))
            return;
        var found = hits.AsSpan(0, Physics.CastAll(new(eye, (player - eye) / length), length - Beside, 1u << SeenThrough.Layer, hits, backFaces: true));
        foreach (ref readonly var hit in found)
            Hide(hit.Collider, who);
        found.Clear();
    }

    void FindBefore(Vector3 eye, Vector3 way, ZyrEntity? who)
    {
        var reach = Math.Min(BeforeTheEye, way.Length() - Beside) / 2;
        if (!(reach > 0))
            return;
        var found = near.AsSpan(0, Physics.Overlap(new(eye + Space.Direction(way) * reach, new(reach)), 1u << SeenThrough.Layer, near));
        foreach (var collider in found)
            Hide(collider, who);
        found.Clear();
    }

    void Hide(Collider collider, ZyrEntity? who)
    {
        if (collider.Owner.GetAbove<ZyrModel>() is not { } thing || thing.Owner == who?.Booth || inTheWay.Contains(thing))
            return;
        inTheWay.Add(thing);
        if (!faded.Contains(thing))
            faded.Add(thing);
    }
}
