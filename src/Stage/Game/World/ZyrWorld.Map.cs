/*
 * Tracks which region the player stands in and marks the entities around him on the minimap.
 * UpdateMinimap turns his position into a region and a local point, renews the cached names when
 * the region changes, and has FindMapMarks refill the shared list before the map reads it. SignOf
 * decides by kind, rarity and party whether an entity gets a mark.
 */
using System.Globalization;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Where I am, and who is around me on the map.
public sealed partial class ZyrWorld
{
    readonly List<(Vector3 Place, MapSign Sign)> mapMarks = [];
    int placeRegion = ZyrRegionBuilder.NoRegion;

    /// <summary>The region's title, and what else the place is called when it has none.</summary>
    string placeTitle = "", placeName = "";

    void UpdateMinimap()
    {
        if (!player.Lives())
            return;
        var region = land.PlaceOf(player.Position, out var local);
        if (region != placeRegion)
        {
            placeRegion = region;
            placeTitle = GameText(region.ToString(CultureInfo.InvariantCulture)) ?? "";
            // A region without a title takes the name of the zone at the point where he entered
            // it, and keeps it until the region changes.
            placeName = placeTitle.Length > 0 ? placeTitle : data.Zones.ZoneAt(region, local.X, local.Z)?.Name ?? "";
        }
        ZyrCrashReports.SetPlace(region, local.X, local.Y, local.Z, placeName);
        if (hud?.Minimap is not { } map)
            return;
        FindMapMarks();
        map.Update(region, placeTitle, mapMarks, local, -player.Transform.Forward, player.Position);
    }

    void FindMapMarks()
    {
        mapMarks.Clear();
        for (var i = 0; i < entities.All.Count; i++)
            if (entities.All[i] is var entity && entity.Lives() && !entity.Dead && SignOf(entity) is { } sign && ZyrCharacterSightFeature.Present(entity))
                mapMarks.Add((entity.Position, sign));
    }

    MapSign? SignOf(ZyrEntity entity) =>
        MapSigns.Of(entity.Kind, entity.Rarity, inMyParty: entity.Kind == SpawnKind.Player && sides.InMyParty(entity.Name));
}
