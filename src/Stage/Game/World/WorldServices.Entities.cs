using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Who is around, and places.
public sealed partial class WorldServices
{
    public delegate bool SkillObjectLookup(uint uid, out uint skillId, out Vector3 position);
    public delegate int RegionOfFunc(Vector3 scene, out Vector3 local);

    public required Func<uint, ZyrEntity?>? FindEntity { get; set; }
    public required Func<IReadOnlyList<ZyrEntity>?>? EntitiesSource { get; set; }
    public required Func<int>? EntityCountSource { get; set; }
    public required Func<ZyrEntity?>? TargetSource { get; set; }
    public required Func<uint, SpawnKind, string?, string?, IReadOnlyCollection<uint>?, IReadOnlyCollection<uint>?, IReadOnlyDictionary<uint, byte>?, ZyrEntity?>? CreateActorSource { get; set; }
    public required SkillObjectLookup? FindSkillObjectSource { get; set; }
    public required Action<uint, string>? CosRenamedSink { get; set; }
    public required Func<int, float, float, float, Vector3>? ScenePositionSource { get; set; }
    public required RegionOfFunc? RegionOfSource { get; set; }
    public required Action<float, int, int>? ShakeCameraSource { get; set; }

    /// <summary>Who has this id, me included.</summary>
    public ZyrEntity? Find(uint uid) => FindEntity?.Invoke(uid);

    /// <summary>Everybody in sight but me, as it changes.</summary>
    public IReadOnlyList<ZyrEntity> Entities => EntitiesSource?.Invoke() ?? [];
    public int EntityCount => EntityCountSource?.Invoke() ?? 0;

    /// <summary>Whom I selected; it may be me.</summary>
    public ZyrEntity? Target => TargetSource?.Invoke();

    /// <summary>Makes a figure of our own, with id 0 and outside <see cref="Entities"/>.</summary>
    /// <param name="plus">Plus levels by item id.</param>
    public ZyrEntity? CreateActor(uint refObjId, SpawnKind kind, string? name, string? tag, IReadOnlyCollection<uint>? equipment,
        IReadOnlyCollection<uint>? avatars, IReadOnlyDictionary<uint, byte>? plus) =>
        CreateActorSource?.Invoke(refObjId, kind, name, tag, equipment, avatars, plus);

    /// <summary>A skill's area on the ground.</summary>
    public bool FindSkillObject(uint uid, out uint skillId, out Vector3 position)
    {
        (skillId, position) = (0, default);
        return FindSkillObjectSource?.Invoke(uid, out skillId, out position) == true;
    }

    /// <summary>Shows a pet's new name.</summary>
    public void CosRenamed(uint uid, string name) => CosRenamedSink?.Invoke(uid, name);

    /// <summary>Turns a region's point into one of the scene; those of dungeons stay as they are.</summary>
    public Vector3 ScenePosition(int region, float x, float y, float z) => ScenePositionSource?.Invoke(region, x, y, z) ?? new(x, y, z);

    /// <summary>The reverse; in dungeons my region with the point unchanged.</summary>
    public int RegionOf(Vector3 scene, out Vector3 local)
    {
        local = scene;
        return RegionOfSource?.Invoke(scene, out local) ?? 0;
    }

    /// <summary>The player stands in a town.</summary>
    public bool InTown => this is { Player: { } me, Data.Zones: { } zones } && zones.ZoneAt(RegionOf(me.Position, out var local), local.X, local.Z) is { Town: true };

    public void ShakeCamera(float amplitude, int lengthMs, int stepMs) => ShakeCameraSource?.Invoke(amplitude, lengthMs, stepMs);
}
