using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Everybody and everything around the player, as the server tells it.</summary>
public sealed partial class WorldPeople
{
    readonly GameData data;
    readonly WorldServices services;
    readonly WorldLine line;
    readonly WorldLand land;
    readonly Myself my;
    readonly WorldModels models;
    readonly EntityTable entities = new();
    readonly Dictionary<uint, (uint SkillId, Position Place)> skillObjects = [];
    readonly Dictionary<uint, SpawnedObject> hiddenGates = [];
    readonly SpawnGroupCollector group = new();

    public WorldPeople(GameData data, WorldServices services, WorldLine line, WorldLand land, Myself my, WorldModels models)
    {
        (this.data, this.services, this.line, this.land, this.my, this.models) = (data, services, line, land, my, models);
        services.OnSpawn(SpawnStep.Outfit, static (entity, _) => ZyrOptimizeCloth.Spawned(entity));
        services.OnSpawn(SpawnStep.Plate, Describe);
        services.OnSpawn(SpawnStep.Place, Place);
        services.OnSpawn(SpawnStep.Buffs, AddBuffs);
        services.OnSpawn(SpawnStep.Told, Tell);
        services.OnSpawn(SpawnStep.Arrival, ShowArrival);
        line.On(SpawnReader.SingleSpawn, packet => Spawn(SpawnReader.Read(packet, data, single: true)));
        line.On(SpawnReader.SingleDespawn, packet => Despawn(packet.ReadUInt32()));
        foreach (var part in (ReadOnlySpan<ushort>)[SpawnReader.GroupBegin, SpawnReader.GroupData, SpawnReader.GroupEnd])
            line.On(part, OnGroup);
        line.On(SpawnReader.RuntimeStateChange, OnGateState);
        HandleHealth();
        line.On(InventoryProtocol.EquipAdded, packet => OnEquipChange(InventoryProtocol.ReadEquipChange(packet, true)));
        line.On(InventoryProtocol.EquipRemoved, packet => OnEquipChange(InventoryProtocol.ReadEquipChange(packet, false)));
        line.Observe(BerserkRules.VuveLevelUpdate, OnRageLevel);
        line.Observe(PartyProtocol.Info, _ => ShowGatesOfParty());
    }

    /// <summary>Everybody but me, as it changes.</summary>
    public IReadOnlyList<ZyrEntity> All => entities.All;

    /// <summary>A teleport empties the world: nobody fades out.</summary>
    public bool Clearing { get; private set; }

    /// <summary>Somebody is found no more; his buffs are still there.</summary>
    public event Action<ZyrEntity>? Leaving;

    /// <summary>All others have let go of him; his figure may fade for a moment.</summary>
    public event Action<ZyrEntity>? Left;

    /// <summary>Who has this id, me included.</summary>
    public ZyrEntity? Find(uint uid) => uid != 0 && uid == my.UniqueId ? my.Figure : entities.Find(uid);

    /// <summary>A player in sight by his name, me too.</summary>
    public ZyrEntity? PlayerNamed(string? name)
    {
        if (string.IsNullOrEmpty(name))
            return null;
        if (my.Figure is { Gone: false } me && me.Name == name)
            return me;
        for (var i = 0; i < entities.All.Count; i++)
            if (entities.All[i] is { Gone: false, Kind: SpawnKind.Player } other && other.Name == name)
                return other;
        return null;
    }

    /// <summary>A skill's area on the ground.</summary>
    public bool FindSkillObject(uint uid, out uint skillId, out Vector3 position)
    {
        var found = skillObjects.TryGetValue(uid, out var known);
        (skillId, position) = found ? (known.SkillId, land.ToScene(known.Place)) : (0, default);
        return found;
    }

    /// <summary>What was read before a bad record still counts, and a failure costs one only.</summary>
    void OnGroup(Packet packet)
    {
        if (group.Feed(packet) is not { } body)
            return;
        List<SpawnedObject> spawned = [];
        List<uint> gone = [];
        try
        {
            using (ZyrFrameProbe.Section(ZyrFrameProbe.Part.SpawnRead))
                SpawnReader.ReadGroup(body, data, spawned, gone);
        }
        finally
        {
            foreach (var record in spawned)
                SpawnSafely(record);
            foreach (var uid in gone)
                DespawnSafely(uid);
        }
    }

    void SpawnSafely(SpawnedObject record)
    {
        try
        {
            Spawn(record);
        }
        catch (Exception failure)
        {
            line.Warn($"spawn of #{record.UniqueId} (ref {record.RefObjId}): {failure.Message}");
        }
    }

    void DespawnSafely(uint uid)
    {
        try
        {
            Despawn(uid);
        }
        catch (Exception failure)
        {
            line.Warn($"despawn of #{uid}: {failure.Message}");
        }
    }

    static TypeId TypeOf(SpawnedObject record) => record.Ref?.Type ?? default;

    /// <summary>What the server told, where it is one.</summary>
    public static float SpeedOr(float told, float usual) => told > 0 && MovementProtocol.IsSpeed(told) ? told : usual;
}
