using System.Globalization;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Shows on the small map where the player is, and who is around him.</summary>
public sealed class WorldMinimap(GameData data, WorldLand land, WorldPeople people, PvpSides sides, Myself my, ZyrMinimap? map)
{
    readonly List<(Vector3 Place, MapSign Sign)> marks = [];
    int region = ZyrRegionBuilder.NoRegion;

    /// <summary>The region's title, and what else the place is called when it has none.</summary>
    string title = "", name = "";

    /// <summary>Once a frame.</summary>
    public void Tick()
    {
        if (my.Figure is not { Gone: false } me)
            return;
        var here = land.PlaceOf(me.Position, out var local);
        if (here != region)
        {
            region = here;
            title = data.Names?.Get(region.ToString(CultureInfo.InvariantCulture)) ?? "";
            name = title.Length > 0 ? title : data.Zones.ZoneAt(region, local.X, local.Z)?.Name ?? "";
        }
        ZyrCrashReports.SetPlace(region, local.X, local.Y, local.Z, name);
        if (map == null)
            return;
        marks.Clear();
        for (var i = 0; i < people.All.Count; i++)
            if (people.All[i] is { Gone: false, Dead: false } entity && SignOf(entity) is { } sign && ZyrCharacterSightFeature.Present(entity))
                marks.Add((entity.Position, sign));
        map.Update(region, title, marks, local, -me.Transform.Forward, me.Position);
    }

    MapSign? SignOf(ZyrEntity entity) =>
        MapSigns.Of(entity.Kind, entity.Rarity, inMyParty: entity.Kind == SpawnKind.Player && sides.InMyParty(entity.Name));
}
