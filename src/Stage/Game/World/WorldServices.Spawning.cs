using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>What happens when somebody comes into sight, in this order. Each step may ask what those before it have noted.</summary>
public enum SpawnStep
{
    /// <summary>He has a figure, and is found by his id: whose side he is on is noted.</summary>
    Sides,

    /// <summary>Clothes that depend on the side.</summary>
    Outfit,

    /// <summary>What his plate says.</summary>
    Plate,

    /// <summary>The colour of his name, which depends on all of that.</summary>
    Colour,

    /// <summary>Speeds, place, whether he lives, and his walk.</summary>
    Place,

    /// <summary>Buffs and rage, which nobody who hears of him may miss.</summary>
    Buffs,

    /// <summary>What he rides.</summary>
    Ride,

    /// <summary>Everybody hears of him by <see cref="WorldServices.Spawned"/>.</summary>
    Told,

    /// <summary>Effects of his coming.</summary>
    Arrival,
}

// Who has a say when somebody comes into sight.
public sealed partial class WorldServices
{
    readonly List<(SpawnStep Step, Action<ZyrEntity, SpawnedObject> Run)> spawning = [];

    /// <summary>Takes part when somebody comes into sight. Handlers of one step run in the order in which they came.</summary>
    public IDisposable OnSpawn(SpawnStep step, Action<ZyrEntity, SpawnedObject> handler)
    {
        var part = (step, handler);
        var after = spawning.FindIndex(other => other.Step > step);
        spawning.Insert(after < 0 ? spawning.Count : after, part);
        return new Registration(() => spawning.Remove(part));
    }

    /// <summary>Runs all steps. A failure costs what failed, not him: who isn't seen can't be fought. Only without a place he can't be there.</summary>
    public void Spawn(ZyrEntity entity, SpawnedObject record)
    {
        for (var i = 0; i < spawning.Count; i++)
            try
            {
                spawning[i].Run(entity, record);
            }
            catch (Exception failure) when (spawning[i].Step != SpawnStep.Place)
            {
                Log.Error($"[ZyrMobile] {spawning[i].Step} of #{record.UniqueId} (ref {record.RefObjId}), who came into sight", failure);
            }
    }
}
