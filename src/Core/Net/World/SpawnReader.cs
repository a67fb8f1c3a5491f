using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>
/// Reads what appears around the player. Records have no length: the object's row in the game files decides which
/// fields follow, so nothing can be read past an object that the files don't know.
/// </summary>
public static partial class SpawnReader
{
    public const ushort SingleSpawn = 0x3015, SingleDespawn = 0x3016;

    /// <summary>Many at once come in pieces between a begin and an end.</summary>
    public const ushort GroupBegin = 0x3017, GroupEnd = 0x3018, GroupData = 0x3019;

    /// <summary>A gate or wall opens or closes.</summary>
    public const ushort RuntimeStateChange = 0x351E;
    public const byte RuntimeStateEventObject = 16;

    const uint SkillObjectId = 0xFFFFFFFF, UnsupportedId = 0xFFFFFFFE;
    const byte Appears = 1, Disappears = 2;
    const int RuntimeStateBytes = 6;

    /// <param name="single">The record stands alone; then it also tells where a drop comes from.</param>
    /// <exception cref="FormatException">The game files don't know the object, or something it wears or is under.</exception>
    /// <exception cref="EndOfStreamException">The packet ends within the record.</exception>
    public static SpawnedObject Read(Packet packet, GameData data, bool single)
    {
        var spawn = new SpawnedObject { Single = single, RefObjId = packet.ReadUInt32() };
        if (spawn.RefObjId == SkillObjectId)
            ReadSkillObject(packet, spawn);
        else if (spawn.RefObjId == UnsupportedId)
            throw new FormatException($"unsupported spawn record 0x{UnsupportedId:X8}");
        else
            ReadObject(packet, data, spawn);
        if (single)
            ReadDropSource(packet, spawn);
        return spawn;
    }

    /// <summary>Reads a group that <see cref="SpawnGroupCollector"/> joined. What came before a bad record stays in the lists.</summary>
    public static void ReadGroup(byte[] body, GameData data, List<SpawnedObject> spawned, List<uint> despawned)
    {
        var packet = new Packet(GroupData, encrypted: false, massive: false, body);
        packet.Lock();
        var type = packet.ReadUInt8();
        var count = packet.ReadUInt16();
        for (var i = 1; i <= count; i++)
            try
            {
                if (type == Appears)
                    spawned.Add(Read(packet, data, single: false));
                else if (type == Disappears)
                    despawned.Add(packet.ReadUInt32());
            }
            catch (Exception failure) when (failure is FormatException or EndOfStreamException)
            {
                throw new FormatException($"group entry {i}/{count}: {failure.Message}", failure);
            }
        if (packet.RemainingRead() > 0)
            throw new FormatException($"group spawn left {packet.RemainingRead()} bytes unread");
    }

    public static bool ReadRuntimeState(Packet? packet, out uint uid, out byte type, out byte state)
    {
        (uid, type, state) = (0, 0, 0);
        if (packet == null || packet.RemainingRead() < RuntimeStateBytes)
            return false;
        (uid, type, state) = (packet.ReadUInt32(), packet.ReadUInt8(), packet.ReadUInt8());
        return true;
    }

    static void ReadObject(Packet packet, GameData data, SpawnedObject spawn)
    {
        var row = spawn.Ref = data.GetObject(spawn.RefObjId) ?? throw new FormatException($"Unknown RefObjID {spawn.RefObjId}");
        spawn.Kind = KindOf(row.Type) ?? throw new FormatException(
            $"RefObjID {spawn.RefObjId} ({row.CodeName}) has unsupported type {row.Type}");
        switch (spawn.Kind)
        {
            case SpawnKind.Player: ReadPlayer(packet, data, spawn); break;
            case SpawnKind.Monster: ReadMonster(packet, data, spawn, row.Type); break;
            case SpawnKind.Npc: ReadTalker(packet, data, spawn); break;
            case SpawnKind.Cos: ReadCos(packet, data, spawn, row.Type.T4); break;
            case SpawnKind.Guard: ReadGuard(packet, data, spawn); break;
            case SpawnKind.Structure: ReadStructure(packet, data, spawn, row.Type); break;
            case SpawnKind.Item: ReadItem(packet, spawn, row.Type); break;
            case SpawnKind.Portal: ReadRuntime(packet, spawn); break;
            case SpawnKind.EventObject: ReadEventObject(packet, spawn); break;
        }
    }

    static SpawnKind? KindOf(TypeId type) => type switch
    {
        { Bionic: true, T1: 1, T2: 1 } => SpawnKind.Player,
        { Bionic: true, T1: 1, T2: 2, T3: 1 } => SpawnKind.Monster,
        { Bionic: true, T1: 1, T2: 2, T3: 2 } => SpawnKind.Npc,
        { Bionic: true, T1: 1, T2: 2, T3: 3 } => SpawnKind.Cos,
        { Bionic: true, T1: 1, T2: 2, T3: 4 } => SpawnKind.Guard,
        { Bionic: true, T1: 1, T2: 2, T3: 5 } => SpawnKind.Structure,
        { Bionic: false, T1: 3 } => SpawnKind.Item,
        { Bionic: false, T1: 4, T2: 1 } => SpawnKind.Portal,
        { Bionic: false, T1: 4, T2: 2 } => SpawnKind.EventObject,
        _ => null,
    };

    static void ReadDropSource(Packet packet, SpawnedObject spawn)
    {
        var source = spawn.Source = packet.ReadUInt8();
        if (spawn.Kind != SpawnKind.Item || !DropVisuals.SourceHasDropper(source))
            return;
        spawn.DropperUid = DropVisuals.DropperOf(source, packet.ReadUInt32());
    }

    static void ReadPlace(Packet packet, SpawnedObject spawn)
    {
        spawn.UniqueId = packet.ReadUInt32();
        spawn.Position = new(packet.ReadUInt16(), packet.ReadSingle(), packet.ReadSingle(), packet.ReadSingle());
        spawn.Angle = packet.ReadUInt16();
    }
}
