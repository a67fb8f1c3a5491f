using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Formats;
using ZyrMobile.Practice.Land;

namespace ZyrMobile.Practice.Tables;

/// <summary>A place of the village's fortress.</summary>
/// <param name="Code">Also the name of its object on the map.</param>
/// <param name="Kind">As the game names kinds of places.</param>
/// <param name="Structure">What stands there at first.</param>
/// <param name="At">From the village's corner.</param>
public sealed record FortressPlace(uint Zone, string Code, string Kind, uint Structure, string StructureCode, Vector2 At);

/// <summary>What the game files know of the structures in a fortress.</summary>
public static class FortressTables
{
    /// <summary>What a guild pays to fight for one.</summary>
    public const int HeronwatchCost = 900, OtterholmCost = 400;

    const string Tower = "GUARD_TOWER";

    public static readonly FortressPlace[] Places =
    [
        new(Names.Zones.WestTower, "heronwatch_tower_w", Tower, Names.Objects.Tower, Names.Objects.TowerCode, new(843, 620)),
        new(Names.Zones.EastTower, "heronwatch_tower_e", Tower, Names.Objects.Tower, Names.Objects.TowerCode, new(1053, 620)),
        new(Names.Zones.FortGate, "heronwatch_gate", "GATE", Names.Objects.FortGate, Names.Objects.FortGateCode, new(948, 620)),
        new(Names.Zones.Barricade, "heronwatch_barricade", WorldMapFortress.Barricade, Names.Objects.Barricade, Names.Objects.BarricadeCode, new(948, 540)),
    ];

    /// <summary>Where whoever wants to see it is led to.</summary>
    public static readonly Vector2 Before = new(948, 665);

    /// <summary>Behind the gate; it belongs to the land, not to those who live there, and falls with the fortress.</summary>
    public static readonly Vector2 Beacon = new(1010, 560);

    /// <summary>Rows for the table of all zones.</summary>
    public static IEnumerable<string> Zones => Places.Select(static place => $"1\t{place.Zone}\t{place.Code}\t{place.Kind}\t0\t0\t0\t0\t0\t{place.StructureCode}\tVALE");

    public static void Write(PracticeFolder folder)
    {
        folder.WriteLatin("Data", @"navmesh\objectstring.ifo", string.Concat(Places.Select(static (place, i) =>
            EventZones.ObjectName((uint)i, Names.Regions.Village, new(place.At.X, 0, place.At.Y), 0, place.Code)).Concat(EventZones.Lines(new Vale()))));
        Table(FortressStructureData.UpgradeFile, $"1\t{Names.Objects.TowerCode}\t-\t{Names.Objects.HighTowerCode}\txxx", $"1\t{Names.Objects.HighTowerCode}\t-\txxx\txxx",
            $"1\t{Names.Objects.FortGateCode}\t-\txxx\txxx");
        Table(StructureLooksTable.File,
            [.. Looks(Names.Objects.TowerCode, Names.Models.Towers, 50), .. Looks(Names.Objects.HighTowerCode, Names.Models.HighTowers, 66), .. Looks(Names.Objects.FortGateCode, Names.Models.FortGates, 26)]);

        // What only stands there for looks.
        Table("force_addobject.txt", Scenery(Names.Models.Banner, 908, 612, ForceAddObject.TypeFlag), Scenery(Names.Models.Banner, 988, 612, ForceAddObject.TypeFlag),
            Scenery(Names.Models.HighTowers[0], Beacon.X, Beacon.Y, ForceAddObject.TypeStructure));

        void Table(string file, params string[] rows) => folder.WriteText("Media", RefObjectTable.TextDataDir + file, string.Join("\r\n", rows) + "\r\n");
    }

    static string Scenery(string model, float x, float z, byte type) =>
        $"1\t{model}\t{MapConstants.RegionX(Names.Regions.Village)}\t{MapConstants.RegionY(Names.Regions.Village)}\t{x}\t{new Vale().Height(x, z):0.0}\t{z}\t0\t{type}\t0\t{Names.Fortresses.HeronwatchCode}";

    /// <summary>Smoke rises from what was struck, later there is fire.</summary>
    static IEnumerable<string> Looks(string code, string[] models, int high)
    {
        yield return $"#TARGET\t{code}";
        for (var stage = 0; stage < models.Length; stage++)
            yield return $"#BSR\t{stage}\t{models[stage]}";
        yield return "#SOUND\t1\tsnd_damaged\t1";
        yield return "#SOUND\t2\tsnd_destroyed\t1";
        for (var stage = 2; stage <= 5; stage++)
            yield return Effect(stage, Names.Effects.Smoke, stage == 5 ? 4 : high);
        foreach (var stage in (int[])[3, 4, 5])
            yield return Effect(stage, Names.Effects.Fire, stage == 5 ? 1 : high / 2);

        static string Effect(int stage, string path, int y) => $"#EFFECT\t{stage}\t{path}\t0\t{y}\t0\t0\t1\t0";
    }
}
