using System.Runtime.CompilerServices;

namespace ZyrMobile.Stage.World;

/// <summary>The bodies that players of each race may have, for those who are dressed up as players.</summary>
static class PlayerBodies
{
    const string File = "usableresobjiddata.txt";

    static readonly ConditionalWeakTable<GameData, List<uint>[]> Races = [];

    /// <param name="race">0 Chinese, 1 European; null for others.</param>
    public static IReadOnlyList<uint>? Of(GameData data, int race) =>
        race is ModelChange.RaceChina or ModelChange.RaceEurope ? Races.GetValue(data, Read)[race] : null;

    static List<uint>[] Read(GameData data)
    {
        List<uint> usable = [];
        try
        {
            usable = LobbyCreateCatalog.ParseUsableIds(RefObjectTable.TextLines(ClientFiles.ReadMedia(RefObjectTable.TextDataDir + File)));
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] {File}: {failure.Message}");
        }
        return [ModelChange.RaceModels(usable, data.GetObject, ModelChange.RaceChina), ModelChange.RaceModels(usable, data.GetObject, ModelChange.RaceEurope)];
    }
}
