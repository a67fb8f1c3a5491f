using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Formats;
using ZyrMobile.Practice.Land;

namespace ZyrMobile.Practice.Tables;

/// <summary>A place of the village's fortress.</summary>
/// <param name="Code">Also the name of its object on the map.</param>
/// <param name="Kind">As the game names kinds of places.</param>
/// <param name="Structure">What stands there at first.</param>
/// <param name="At">From the village's corner, as everything on the land.</param>
public sealed record FortressPlace(uint Zone, string Code, string Kind, uint Structure, string StructureCode, Vector2 At);

/// <summary>What the game files know of the structures in a fortress.</summary>
public static class FortressTables
{
    /// <summary>What a guild pays to fight for one.</summary>
    public const int HeronwatchCost = 900, OtterholmCost = 400;

    const string Tower = "GUARD_TOWER";

    public static readonly FortressPlace[] Places =
    [
        new(Names.Zones.WestTower, "heronwatch_tower_w", Tower, Names.Objects.Tower, Names.Objects.TowerCode, At(-105, 0)),
        new(Names.Zones.EastTower, "heronwatch_tower_e", Tower, Names.Objects.Tower, Names.Objects.TowerCode, At(105, 0)),
        new(Names.Zones.FortGate, "heronwatch_gate", "GATE", Names.Objects.FortGate, Names.Objects.FortGateCode, At(0, 0)),
        new(Names.Zones.Barricade, "heronwatch_barricade", WorldMapFortress.Barricade, Names.Objects.Barricade, Names.Objects.BarricadeCode, At(0, 80)),
    ];

    /// <summary>Before the gate, where attackers gather.</summary>
    public static readonly Vector2 Before = At(0, -110);

    /// <summary>Behind the gate; it belongs to the land, not to those who live there, and falls with the fortress.</summary>
    public static readonly Vector2 Beacon = At(62, 60);

    /// <summary>Rows for the table of all zones.</summary>
    public static IEnumerable<string> Zones => Places.Select(static place => $"1\t{place.Zone}\t{place.Code}\t{place.Kind}\t0\t0\t0\t0\t0\t{place.StructureCode}\tVALE");

    public static void Write(PracticeFolder folder)
    {
        folder.WriteLatin("Data", @"navmesh\objectstring.ifo", string.Concat(Places.Select(static (place, i) =>
            EventZones.ObjectName((uint)i, Names.Regions.Heronwatch, Inside(place.At), 0, place.Code)).Concat(EventZones.Lines(new Vale()))));
        Table(FortressStructureData.UpgradeFile, $"1\t{Names.Objects.TowerCode}\t-\t{Names.Objects.HighTowerCode}\txxx", $"1\t{Names.Objects.HighTowerCode}\t-\txxx\txxx",
            $"1\t{Names.Objects.FortGateCode}\t-\txxx\txxx");
        Table(StructureLooksTable.File,
            [.. Looks(Names.Objects.TowerCode, Names.Models.Towers, 50), .. Looks(Names.Objects.HighTowerCode, Names.Models.HighTowers, 66), .. Looks(Names.Objects.FortGateCode, Names.Models.FortGates, 26)]);

        // What only stands there for looks.
        Table("force_addobject.txt", Scenery(Names.Models.Banner, At(-40, 8), ForceAddObject.TypeFlag), Scenery(Names.Models.Banner, At(40, 8), ForceAddObject.TypeFlag),
            Scenery(Names.Models.HighTowers[0], Beacon, ForceAddObject.TypeStructure));

        void Table(string file, params string[] rows) => folder.WriteText("Media", RefObjectTable.TextDataDir + file, string.Join("\r\n", rows) + "\r\n");
    }

    /// <summary>A place beside the gate, or behind it.</summary>
    static Vector2 At(float aside, float behind) => Vale.Heronwatch + new Vector2(aside, behind);

    static Vector3 Inside(Vector2 at)
    {
        var land = new Vale();
        var inside = at - land.CornerOf(Names.Regions.Heronwatch);
        return new(inside.X, land.Height(at.X, at.Y), inside.Y);
    }

    static string Scenery(string model, Vector2 at, byte type)
    {
        var inside = Inside(at);
        return $"1\t{model}\t{MapConstants.RegionX(Names.Regions.Heronwatch)}\t{MapConstants.RegionY(Names.Regions.Heronwatch)}\t{inside.X}\t{inside.Y:0.0}\t{inside.Z}\t0\t{type}\t0\t{Names.Fortresses.HeronwatchCode}";
    }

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
