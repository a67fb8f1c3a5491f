using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>A guard or structure of a fortress that stands in sight.</summary>
public sealed class FortressTarget
{
    public SpawnKind Kind { get; init; }
    public TypeId Type { get; init; }

    /// <summary>Whose it is; 0 for nobody's.</summary>
    public uint GuildId { get; init; }
    public string? GuildName { get; init; }

    /// <summary>The place of the fortress on which it stands.</summary>
    public uint Zone { get; init; }

    /// <summary>Bits of <see cref="FortressAttackRules"/>.</summary>
    public ushort State { get; internal set; }
    public bool Headquarters => Kind == SpawnKind.Structure && FortressAttackRules.IsHeadquarters(Type);
}

/// <summary>The guards and structures in sight, by their ids in the world.</summary>
public sealed class FortressTargetBook
{
    public const int MaxTargets = 4096;
    public const byte KindStructureState = FortressBook.StructureChanged;

    readonly Dictionary<uint, FortressTarget> targets = [];

    public int Count => targets.Count;

    public FortressTarget? Get(uint uid) => targets.GetValueOrDefault(uid);
    public void Forget(uint uid) => targets.Remove(uid);
    public void Clear() => targets.Clear();

    /// <summary>0 for guards and whatever isn't known.</summary>
    public ushort StateOf(uint uid) => Get(uid) is { Kind: SpawnKind.Structure, State: var state } ? state : (ushort)0;

    /// <summary>Takes somebody who appeared; who had his id before is forgotten.</summary>
    public void Record(SpawnedObject? spawned)
    {
        if (spawned is not { Kind: SpawnKind.Guard or SpawnKind.Structure })
            Forget(spawned?.UniqueId ?? 0);
        else if (targets.Count < MaxTargets || targets.ContainsKey(spawned.UniqueId))
            targets[spawned.UniqueId] = new()
            {
                Kind = spawned.Kind, Type = spawned.Ref?.Type ?? default, GuildId = spawned.GuildId,
                GuildName = string.IsNullOrEmpty(spawned.GuildName) ? null : spawned.GuildName, Zone = spawned.StructureZone, State = spawned.StructureState,
            };
    }

    /// <summary>Takes what became of a structure in sight; false for any other notice.</summary>
    public bool ReadStructureState(Packet? packet, out uint uid, out ushort state, out ushort before)
    {
        (uid, state, before) = (0, 0, 0);
        var read = new KeepReader(packet);
        if (read.U8() != KindStructureState)
            return false;
        read.Skip(sizeof(uint));
        var told = read.U32();
        read.Skip(sizeof(uint));
        var now = read.U16();
        if (read.Missed)
            return false;
        (uid, state) = (told, now);
        if (Get(uid) is not { Kind: SpawnKind.Structure } structure)
            return false;
        (before, structure.State) = (structure.State, state);
        return true;
    }
}
