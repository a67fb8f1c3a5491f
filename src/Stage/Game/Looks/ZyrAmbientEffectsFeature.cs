/*
 * Answers each spawn in two steps: ZyrAppear gets the entity first, whatever its kind, then an
 * effect set is looked up by the object's code and started on it. The records for that lookup are
 * kept between spawns.
 */
using ZyrMobile.Effects;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Fades in who appears, and lets the effects begin that creatures and things have by themselves.</summary>
public sealed class ZyrAmbientEffectsFeature : WorldFeature
{
    CharacterInfoRecords? records;
    GameData? recordsOf;

    public static ZyrAmbientEffectsFeature? Current { get; private set; }

    /// <summary>How many such effects it has begun.</summary>
    public int Started { get; private set; }

    protected override void Attached()
    {
        Listen(() => World.Spawned += OnSpawned, () => World.Spawned -= OnSpawned);
        Current = this;
    }

    protected override void Detached()
    {
        Current = null;
    }

    void OnSpawned(ZyrEntity entity)
    {
        ZyrAppear.Spawned(entity);
        if (!entity.Lives() || entity.Kind is SpawnKind.Item or SpawnKind.Portal || World.Data is not { } data || data.GetObject(entity.RefObjId) is not { } row)
            return;
        // The records belong to one GameData, and another instance forces a rebuild. recordsOf
        // starts as null, so the first spawn that gets here builds them, which is why records!
        // holds below.
        if (recordsOf != data)
            (records, recordsOf) = (CharacterInfoRecords.Build(data), data);
        var code = records!.Find(row.Id, records.OriginId(row))?.Code;
        // A missing code, set name or row list, or a null from Start, leaves Started as it was.
        if (AmbientEffects.SetName(code) is { } set && data.Effects.Rows.TryGetValue(set, out var rows)
            && ZyrSystemDeco.Start(data, entity, rows, AmbientEffects.Creator, AmbientEffects.StartList, AmbientEffects.EndAtOnce, null) != null)
            Started++;
    }
}
