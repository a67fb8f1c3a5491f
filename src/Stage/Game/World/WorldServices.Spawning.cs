using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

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
