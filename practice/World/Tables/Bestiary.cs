using System.Numerics;

namespace ZyrMobile.Practice.Tables;

/// <summary>A kind of beast: how it looks, how well it fights, and what one learns from it.</summary>
/// <param name="Run">Units a second, as <paramref name="Walk"/>.</param>
/// <param name="Blow">The least and the most that it takes.</param>
/// <param name="Teaches">Experience for whoever slays it.</param>
/// <param name="Size">Percent of its model.</param>
public sealed record Bestiary(uint Body, string Code, string Model, int Walk, int Run, int Height, int Radius, int Level, uint Health, (int Least, int Most) Blow, uint Teaches, int Size = 100)
{
    /// <summary>From the weakest on. Whoever comes to the next place finds something that is worth his level.</summary>
    public static readonly Bestiary[] All =
    [
        new(Names.Objects.Wolf, Names.Objects.WolfCode, Names.Models.Wolf, 12, 55, 10, 6, 2, 80, (6, 12), 180),
        new(Names.Objects.Boar, Names.Objects.BoarCode, Names.Models.Boar, 10, 45, 10, 7, 4, 170, (10, 17), 420),
        new(Names.Objects.Robber, Names.Objects.RobberCode, Names.Models.Robber, 20, 70, 18, 8, 6, 600, (16, 26), 700),
        new(Names.Objects.BoarKing, Names.Objects.BoarKingCode, Names.Models.Boar, 10, 45, 16, 11, 8, 2400, (24, 40), 9000, Size: 170),
        new(Names.Objects.StoutWolf, Names.Objects.StoutWolfCode, Names.Models.Wolf, 10, 45, 13, 8, 12, 300, (11, 18), 1_000, Size: 125),
        new(Names.Objects.ShoreWolf, Names.Objects.ShoreWolfCode, Names.Models.Wolf, 12, 60, 10, 6, 30, 850, (18, 28), 6_000),
        new(Names.Objects.PaleWolf, Names.Objects.PaleWolfCode, Names.Models.Wolf, 12, 60, 11, 7, 45, 1250, (26, 40), 13_000, Size: 110),
        new(Names.Objects.DeepBoar, Names.Objects.DeepBoarCode, Names.Models.Boar, 10, 50, 12, 8, 60, 2100, (32, 50), 24_000, Size: 120),
        new(Names.Objects.Digger, Names.Objects.DiggerCode, Names.Models.Digger, 10, 45, 24, 16, 70, 2100, (32, 50), 160_000, Size: 250),
    ];

    /// <summary>Where those live that errands are about, on the open land.</summary>
    public static readonly (uint Body, Vector2 At)[] Homes =
    [
        (Names.Objects.Wolf, new(700, 1500)), (Names.Objects.Wolf, new(790, 1485)), (Names.Objects.Wolf, new(620, 1485)), (Names.Objects.Wolf, new(4700, 900)),
        (Names.Objects.Boar, new(1310, 1470)), (Names.Objects.Boar, new(1360, 1480)), (Names.Objects.Robber, new(5080, 1100)),
        // His music is heard as far as he is known, so he lives far from the square.
        (Names.Objects.BoarKing, new(4900, 1500)),
    ];

    /// <summary>Whoever isn't in the book fights as a wolf does.</summary>
    public static Bestiary Of(uint body) => Array.Find(All, beast => beast.Body == body) ?? All[0];
}
