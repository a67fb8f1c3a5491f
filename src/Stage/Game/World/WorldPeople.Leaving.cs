using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Leaving sight. How somebody fades out stands in ZyrEntity.FadeOut.
public sealed partial class WorldPeople
{
    public void Despawn(uint uid)
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.Despawn);
        ZyrNavigation.EventZones.EventObjectDespawned(uid);
        hiddenGates.Remove(uid);
        if (skillObjects.Remove(uid))
            ZyrSkillObjectFeature.Current?.Despawned(uid, atOnce: Clearing);
        if (entities.Remove(uid) is not { } entity)
            return;
        ZyrOptimizeCloth.Forget(entity);
        Leaving?.Invoke(entity);
        using (ZyrFrameProbe.Section(ZyrFrameProbe.Part.DespawnHandlers))
            services.RaiseDespawned(uid);
        using (ZyrFrameProbe.Section(ZyrFrameProbe.Part.DespawnBuffs))
            services.Buffs?.RemoveOwner(uid);
        Left?.Invoke(entity);
        if (entity.Gone)
            return;
        using var fade = ZyrFrameProbe.Section(ZyrFrameProbe.Part.DespawnFade);
        if (Clearing || GoesAtOnce(entity))
            entity.Owner.Destroy();
        else if (entity.Owner.Get<ZyrDropItem>() is { } drop)
            drop.Disappear();
        else
            entity.Disappear();
    }

    /// <summary>Everybody goes at once.</summary>
    public void Clear()
    {
        Clearing = true;
        // Who goes may take others along.
        for (var i = entities.All.Count - 1; i >= 0; i = Math.Min(i, entities.All.Count) - 1)
            DespawnSafely(entities.All[i].UniqueId);
        Clearing = false;
        skillObjects.Clear();
        hiddenGates.Clear();
    }

    /// <summary>Whoever was hidden doesn't fade away before all eyes.</summary>
    bool GoesAtOnce(ZyrEntity entity) => DeathRules.DespawnsAtOnce(entity.Kind == SpawnKind.Player, ZyrBerserkFeature.BodyState(entity)) ||
        entity.Kind == SpawnKind.Monster && DeathRules.IsMissionMonster(data.GetObject(entity.RefObjId)?.CodeName);
}
