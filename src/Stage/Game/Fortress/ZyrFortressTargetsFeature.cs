using KestravaSecurityApi;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Knows the guards and structures of fortresses in sight: who may attack them, which gates are open, and how damaged they look.</summary>
public sealed class ZyrFortressTargetsFeature : WorldFeature
{
    StructureLooksPlayer? looks;

    public static ZyrFortressTargetsFeature? Current { get; private set; }

    public FortressTargetBook Book { get; } = new();

    /// <summary>Null for anybody else.</summary>
    public static FortressTarget? Find(uint uid) => Current?.Book.Get(uid);

    /// <summary>Ruins and open gates let a tap through.</summary>
    public static bool Clickable(uint uid) => FortressAttackRules.Clickable(Current?.Book.StateOf(uid) ?? 0);

    /// <param name="relation">Of a guild to the player's.</param>
    public static bool Attackable(uint uid, bool warHere, bool iDefend, Func<uint, int> relation) => Find(uid) is { } target && (target.Kind == SpawnKind.Guard
        ? FortressAttackRules.GuardAttackable(warHere, relation(target.GuildId))
        : FortressAttackRules.StructureAttackable(warHere, iDefend, target.Headquarters, relation(target.GuildId)));

    /// <summary>A structure or guard appeared.</summary>
    public void Spawned(ZyrEntity entity, SpawnedObject record)
    {
        Book.Record(record);
        // Whose it is matters more than what the player wants to read about others.
        if (Book.Get(record.UniqueId) is { GuildName: not null })
            entity.Plate?.GuildByOption = false;
        if (record.Kind != SpawnKind.Structure)
            return;
        entity.SetIdleMotion(StructureMotions.SpawnLoop(record.StructureState));
        looks?.Spawned(entity);
    }

    public override void Tick(float deltaTime) => looks?.Tick();

    protected override void Attached()
    {
        Current = this;
        looks = new(World, Book.StateOf);
        Observe(FortressBook.Opcode, OnNotice);
        Keep(World.OnSpawn(SpawnStep.Plate, (entity, record) =>
        {
            if (record.Kind is SpawnKind.Guard or SpawnKind.Structure)
                Spawned(entity, record);
        }));
        Listen(() => World.Despawned += Forget, () => World.Despawned -= Forget);
        Listen(() => World.TeleportStarted += Clear, () => World.TeleportStarted -= Clear);
    }

    protected override void Detached()
    {
        Clear();
        looks?.Dispose();
        looks = null;
        Current = null;
    }

    void OnNotice(Packet packet)
    {
        if (!Book.ReadStructureState(packet, out var uid, out var state, out var before))
            return;
        if (World.Find(uid) is { Kind: SpawnKind.Structure } structure && StructureMotions.Change(before, state, out var once, out var loop))
        {
            structure.SetIdleMotion(loop);
            structure.PlayLinked(once, 0, StructureMotions.BlendOutMs, ZyrModel.DefaultGroup, 1);
        }
        looks?.StateChanged(uid);
    }

    void Forget(uint uid)
    {
        Book.Forget(uid);
        looks?.Forget(uid);
    }

    void Clear()
    {
        Book.Clear();
        looks?.Clear();
    }
}
