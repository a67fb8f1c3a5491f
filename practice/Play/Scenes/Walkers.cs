using ZyrMobile.Data;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Practice.Play.Scenes;

/// <summary>People who walk to and fro on the roads of the practice land.</summary>
public sealed class Walkers
{
    const float Apart = 9;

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
        ZyrEntity.GroundProbe = ZyrNavigation.GroundY;
        foreach (var person in new Crowd(count).People)
        {
            var number = walkers.Count;
            var aside = new Vector2((number / ways.Length % 3 - 1) * Apart);
            walkers.Add(new(person, [.. ways[number % ways.Length].Select(point => point + aside)], number * 173 % 800));
        }
    }

    /// <summary>Sends on whoever has arrived; once a frame.</summary>
    public void Step()
    {
        foreach (var walker in walkers)
            walker.Step();
    }

    sealed class Walker
    {
        readonly ZyrEntity person;
        readonly Vector2[] way;
        int next = 1;
        bool isBack;

        /// <param name="gone">How far he is on his way already.</param>
        public Walker(ZyrModel model, Vector2[] way, float gone)
        {
            this.way = way;
            for (; next < way.Length - 1 && Vector2.Distance(way[next - 1], way[next]) is var leg && gone > leg; next++)
                gone -= leg;
            var at = way[next - 1] + Vector2.Normalize(way[next] - way[next - 1]) * gone;
            person = new SceneObject("walker").Add<ZyrEntity>();
            person.Init(0, SpawnKind.Player, null, null, null);
            person.SpawnMotion(walking: true, 0);
            person.AttachVisual(model);
            person.Teleport(new(at.X, 0, at.Y));
        }

        public void Step()
        {
            // Where no land is loaded he waits.
            person.Owner.ActiveSelf = ZyrNavigation.TerrainY(person.Position.X, person.Position.Z, out _);
            if (person.IsMoving || !person.Owner.IsActive)
                return;
            person.MoveTo(new(way[next].X, person.Position.Y, way[next].Y));
            if (next == 0 || next == way.Length - 1)
                isBack = next != 0;
            next += isBack ? -1 : 1;
        }
    }
}
