using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// What hides the player from his own camera is seen through: the booths of those who sell, whose awnings would fill the screen of whoever is led
/// past behind them, and the boulders and barrels of a dungeon.
/// </summary>
sealed class SeeThroughThings
{
    const int MostFound = 256;

    /// <summary>No booth reaches farther from its seller.</summary>
    const float Reach = 20;

    /// <summary>What begins so near the player stands beside him or behind him.</summary>
    const float Beside = 6;

    /// <summary>The camera looks at his head, over a boulder that hides all else of him.</summary>
    const float HipsBelowHead = 10;

    /// <summary>How visible they stay, and how much of them fades in a second.</summary>
    const float Least = 0.25f, Speed = 3;

    readonly Collider[] found = new Collider[MostFound];
    readonly List<Renderer> parts = [];
    readonly List<ZyrModel> between = [], faded = [];

    /// <param name="who">The player, who knows that he sits in his own.</param>
    public void Look(Vector3 eye, Vector3 player, ZyrEntity? who)
    {
        FindBetween(eye, player, who);
        for (var i = faded.Count - 1; i >= 0; i--)
        {
            var now = ZyrModelAlpha.Of(faded[i]);
            var next = Math.Clamp(now + (between.Contains(faded[i]) ? -Speed : Speed) * Clock.Delta, Least, 1);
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
        between.Clear();
        FindBetween(eye, player, Reach, ZyrEntity.PickLayer, static seller => seller.Get<ZyrEntity>()?.Booth, who?.Owner);
        FindBetween(eye, player - new Vector3(0, HipsBelowHead, 0), 0, ZyrDungeon.ThingLayer, static box => box.Parent);
    }

    /// <param name="reach">How far a thing may reach beyond the box by which it is found.</param>
    /// <param name="thingOf">Leads from that box to the thing.</param>
    void FindBetween(Vector3 eye, Vector3 player, float reach, int layer, Func<SceneObject, SceneObject?> thingOf, SceneObject? self = null)
    {
        var way = player - eye;
        var length = way.Length();
        if (!(length > Beside))
            return;
        var ray = new Ray(eye, way / length);
        var near = found.AsSpan(0, Physics.Overlap(new(eye + way / 2, Vector3.Abs(way) / 2 + new Vector3(reach)), 1u << layer, found));
        foreach (var collider in near)
        {
            if (collider.Owner == self || thingOf(collider.Owner) is not { Gone: false } thing || thing.Get<ZyrModel>() is not { } model || !Meets(thing, ray, length - Beside))
                continue;
            between.Add(model);
            if (!faded.Contains(model))
                faded.Add(model);
        }
        near.Clear();
    }

    bool Meets(SceneObject thing, in Ray ray, float length)
    {
        parts.Clear();
        thing.CollectBelow(parts);
        foreach (var part in parts)
            if (part.WorldBounds.Distance(ray) < length)
                return true;
        return false;
    }
}
