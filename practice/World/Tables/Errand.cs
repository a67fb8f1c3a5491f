namespace ZyrMobile.Practice.Tables;

/// <summary>
/// What somebody in the village wants done: so many beasts driven off, or a walk to a neighbour. Its texts stand under its
/// code name among the speeches.
/// </summary>
/// <param name="Giver">Who asks for it.</param>
/// <param name="Asks">Pages on which he does.</param>
/// <param name="Goal">The beast, or whom to visit.</param>
/// <param name="Count">How many beasts; 0 for a visit.</param>
/// <param name="Ends">With whom it ends.</param>
/// <param name="Seconds">Time for it, 0 for all the time in the world.</param>
public sealed record Errand(uint Id, string Code, uint Giver, int Asks, uint Goal, int Count, uint Ends, int Seconds = 0)
{
    public static readonly Errand[] All =
    [
        new(1, "QNO_VALE_SMITH_1", Names.Objects.Smith, 2, Names.Objects.Wolf, 3, Names.Objects.Smith)
        {
            Gold = 200, Experience = 250, Picks = 2,
            // Of use to people of both countries.
            Items = [("ITEM_ETC_BRIDLE_01", 1), ("ITEM_ETC_HP_POTION_01", 10), ("ITEM_ETC_MP_POTION_01", 10), ("ITEM_ETC_SCROLL_HASTE_01", 5)],
        },
        new(2, "QNO_VALE_INN_1", Names.Objects.Innkeeper, 2, Names.Objects.Smith, 0, Names.Objects.Innkeeper) { Gold = 60, Experience = 120 },
        new(3, "QNO_VALE_INN_2", Names.Objects.Innkeeper, 2, Names.Objects.Smith, 0, Names.Objects.Smith, Seconds: 180) { Gold = 40, Experience = 80 },
        new(4, "QNO_VALE_SMITH_2", Names.Objects.Smith, 2, Names.Objects.Innkeeper, 0, Names.Objects.Smith) { Level = 6, Gold = 90, Experience = 200 },
        new(5, "QNO_VALE_INN_3", Names.Objects.Innkeeper, 2, Names.Objects.Boar, 3, Names.Objects.Innkeeper) { Level = 4, After = 1, Gold = 150, Experience = 600 },
        // There is always something left to do.
        new(6, "QNO_VALE_WARDEN_1", Names.Objects.Warden, 2, Names.Objects.Boar, 3, Names.Objects.Warden) { Level = 4, After = 5, Repeats = true, Gold = 120, Experience = 400 },
        new(7, "QNO_VALE_WARDEN_2", Names.Objects.Warden, 2, Names.Objects.Robber, 1, Names.Objects.Warden) { Level = 6, Gold = 300, Experience = 1_500 },
        new(8, "QNO_VALE_WARDEN_3", Names.Objects.Warden, 2, Names.Objects.BoarKing, 1, Names.Objects.Warden) { Level = 7, After = 7, Gold = 1_000, Experience = 4_000 },
        // Those who have come far find something worth their while, too.
        new(9, "QNO_VALE_INN_4", Names.Objects.Innkeeper, 2, Names.Objects.DeepBoar, 5, Names.Objects.Innkeeper) { Level = 60, Gold = 15_000, Experience = 100_000 },
        new(10, "QNO_VALE_SMITH_3", Names.Objects.Smith, 2, Names.Objects.Digger, 1, Names.Objects.Smith) { Level = 65, Gold = 40_000, Experience = 200_000 },
        new(11, "QNO_VALE_WARDEN_4", Names.Objects.Warden, 2, Names.Objects.DeepBoar, 5, Names.Objects.Warden) { Level = 60, After = 9, Repeats = true, Gold = 8_000, Experience = 60_000 },
    ];

    /// <summary>He asks nobody below it.</summary>
    public int Level { get; init; } = 1;
    /// <summary>The errand that has to be done before; 0 for none.</summary>
    public uint After { get; init; }

    /// <summary>Whoever has done it may do it again.</summary>
    public bool Repeats { get; init; }
    public uint Gold { get; init; }
    public uint Experience { get; init; }

    /// <summary>How many of the items one may take.</summary>
    public int Picks { get; init; }
    public (string Item, uint Count)[] Items { get; init; } = [];

    /// <summary>The code name of somebody who gives errands.</summary>
    public static string CodeOf(uint giver) => giver switch
    {
        Names.Objects.Smith => Names.Objects.SmithCode,
        Names.Objects.Warden => Names.Objects.WardenCode,
        _ => Names.Objects.InnkeeperCode,
    };

    public string Name => "SN_" + Code;

    /// <summary>Text key of the first thing to do, and of the way back.</summary>
    public string Task => "CON_" + Code;
    public string WayBack => Task + "_BACK";

    /// <summary>Key of something that is said about it.</summary>
    public string Says(string what) => $"{Name}_{what}";
}
