using System.Globalization;
using System.Text;

namespace ZyrMobile.Stage.Game;

// How many there are, for those who measure.
public sealed partial class WorldPeople
{
    /// <summary>Who stands within so many units is in my crowd.</summary>
    const float CrowdNear = 100;

    static readonly string[] KindNames = [.. Enum.GetNames<SpawnKind>().Select(static name => name.ToLowerInvariant())];

    /// <summary>What is around, for the frame probe.</summary>
    public string CrowdLine()
    {
        Span<int> kinds = stackalloc int[KindNames.Length];
        var (near, nearPlayers, dead, inactive) = (0, 0, 0, 0);
        foreach (var entity in All)
        {
            if (!entity.Lives())
                continue;
            kinds[(int)entity.Kind]++;
            dead += entity.Dead ? 1 : 0;
            inactive += entity.Owner.IsActive ? 0 : 1;
            if (!my.Figure.Lives() || Vector3.DistanceSquared(entity.Position, my.Figure.Position) > CrowdNear * CrowdNear)
                continue;
            near++;
            nearPlayers += entity.Kind == SpawnKind.Player ? 1 : 0;
        }
        var text = new StringBuilder($"entities {All.Count}:");
        for (var kind = 0; kind < kinds.Length; kind++)
            if (kinds[kind] > 0)
                text.Append(CultureInfo.InvariantCulture, $" {KindNames[kind]} {kinds[kind]}");
        return text.Append(CultureInfo.InvariantCulture, $"; within {CrowdNear} of me {near} (players {nearPlayers}); dead {dead}, inactive {inactive}; ")
            .Append(CultureInfo.InvariantCulture, $"regions loaded {land.Regions.LoadedCount}; ").Append(waits.Take()).ToString();
    }
}
