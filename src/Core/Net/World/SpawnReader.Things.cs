/*
 * Reads the records of drops, gates, event objects and skill traces into the given SpawnedObject.
 * ReadPlace supplies id, position and angle to each, and an event object is a gate's record with a
 * zone id and one byte added.
 */
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// Drops, gates, event objects and the traces of skills.
static partial class SpawnReader
{
    const byte OwnedByName = 6;

    static void ReadSkillObject(Packet packet, SpawnedObject spawn)
    {
        spawn.Kind = SpawnKind.SkillObject;
        packet.ReadUInt16();
        // Replaces the marker id that led here with the skill's own.
        spawn.RefObjId = packet.ReadUInt32();
        ReadPlace(packet, spawn);
    }

    static void ReadItem(Packet packet, SpawnedObject spawn, TypeId type)
    {
        // At most one of these fields precedes the place; other items go straight to it.
        if (type.IsEquipment)
            spawn.Plus = packet.ReadUInt8();
        else if (type is { IsEtc: true, T3: 8 or 9 })
            spawn.Name = packet.ReadName();
        else if (type is { IsEtc: true, T3: 5, T4: not 1 })
            spawn.Amount = packet.ReadUInt32();
        ReadPlace(packet, spawn);
        // The account id follows only a non-zero byte; otherwise OwnerJid stays 0.
        if (packet.ReadUInt8() != 0)
            spawn.OwnerJid = packet.ReadUInt32();
        spawn.Rarity = packet.ReadUInt8();
    }

    static void ReadEventObject(Packet packet, SpawnedObject spawn)
    {
        ReadRuntime(packet, spawn);
        spawn.EventZoneId = packet.ReadUInt32();
        packet.ReadUInt8();
    }

    static void ReadRuntime(Packet packet, SpawnedObject spawn)
    {
        ReadPlace(packet, spawn);
        packet.ReadUInt8();
        spawn.RuntimeState = packet.ReadUInt8();
        spawn.RuntimeRestricted = packet.ReadUInt8();
        spawn.RuntimeKind = packet.ReadUInt8();
        // The kind decides whether a name or a 4-byte number follows.
        if (spawn.RuntimeKind == OwnedByName)
            spawn.RuntimeOwnerName = packet.ReadName();
        else
            spawn.RuntimeOwnerParty = packet.ReadUInt32();
        spawn.RuntimeItemId = packet.ReadUInt32();
    }
}
