using System.Numerics;
using ZyrMobile.Engine;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Practice.Play.Scenes;

/// <summary>People who walk to and fro on the roads of the practice land.</summary>
public sealed class Walkers
{
    const float Speed = 16, Apart = 9;

    // Over the square to the bridge and beyond, and to the gardens in the west.
    static readonly Vector2[][] ways =
    [
        [new(950, 420), new(960, 1000), new(960, 1500), new(960, 1900)],
        [new(960, 1960), new(962, 1500), new(975, 1050), new(1150, 1100), new(1560, 1075)],
        [new(420, 1110), new(700, 1080), new(930, 1010), new(940, 620)],
    ];

    readonly List<Walker> walkers = [];

    public Walkers(int count)
    {
        foreach (var person in new Crowd(count).People)
        {
            var number = walkers.Count;
            var way = ways[number % ways.Length];
            person.Play(Names.Motions.Walk, loop: true, number * 137 % 900);
            walkers.Add(new(person, way, number * 173 % 800, (number / ways.Length % 3 - 1) * Apart));
        }
    }

    /// <summary>Moves them on; ground that isn't loaded yet lets them wait.</summary>
    public void Step(float seconds)
    {
        foreach (var walker in walkers)
            walker.Step(seconds);
    }

    sealed class Walker(ZyrModel person, Vector2[] way, float gone, float aside)
    {
        ZyrNavObject? surface;
        float y;

        public void Step(float seconds)
        {
            gone += seconds * Speed;
            var (at, along) = Place();
            var place = new Vector3(at.X, y, at.Y);
            var isThere = ZyrNavigation.TryWalkY(place, y, ref surface, out y);
            person.Owner.ActiveSelf = isThere;
            // People face away from their forward axis.
            person.Transform.SetLocal(place with { Y = y }, Space.LookAlong(-new Vector3(along.X, 0, along.Y)), person.Transform.LocalScale);
        }

        (Vector2 At, Vector2 Along) Place()
        {
            var length = 0f;
            for (var i = 1; i < way.Length; i++)
                length += Vector2.Distance(way[i - 1], way[i]);
            var left = gone % (2 * length);
            var isBack = left > length;
            if (isBack)
                left = 2 * length - left;
            for (var i = 1; i < way.Length; i++)
            {
                var leg = way[i] - way[i - 1];
                if (left > leg.Length() && i < way.Length - 1)
                {
                    left -= leg.Length();
                    continue;
                }
                var along = Vector2.Normalize(leg);
                return (way[i - 1] + along * left + new Vector2(along.Y, -along.X) * aside, isBack ? -along : along);
            }
            return (way[0], Vector2.UnitY);
        }
    }
}
