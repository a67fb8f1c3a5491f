using System.Numerics;
using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Net;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Who comes and goes.
public sealed partial class ZyrWorld
{
    /// <summary>Me, or what I ride.</summary>
    ZyrEntity? ControlledObject => null;

    void Spawn(SpawnedObject record)
    {
    }

    /// <summary>A failure costs this one only.</summary>
    void SpawnSafely(SpawnedObject record)
    {
    }

    void Despawn(uint uid)
    {
    }

    /// <param name="now">Builds the model at once instead of waiting for its files.</param>
    /// <param name="prepare">Called before the model is built.</param>
    ZyrEntity CreateEntity(uint uid, SpawnKind kind, string? name, string? tag, uint refObjId, IReadOnlyCollection<uint>? equipment,
        IReadOnlyCollection<uint>? avatars, bool now, Action<ZyrEntity>? prepare)
    {
        var entity = new SceneObject(name ?? $"{kind}").Add<ZyrEntity>();
        prepare?.Invoke(entity);
        return entity;
    }

    void BuildVisual(ZyrEntity entity, SpawnKind kind, out ZyrModel? model, out SceneObject? fallback)
    {
        (model, fallback) = (null, null);
    }

    void EventWallState(ZyrEntity? entity, byte state)
    {
    }

    Vector4 GuardNameColor(ZyrEntity entity) => Vector4.One;

    void CosRenamed(uint uid, string name)
    {
    }

    bool FindSkillObject(uint uid, out uint skillId, out Vector3 position)
    {
        (skillId, position) = (0, default);
        return false;
    }

    Vector3 DestinationToWorld(Movement movement) => default;

    void OnPlaced(Packet packet)
    {
    }
}
