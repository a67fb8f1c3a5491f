using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>People, beasts and things as the world describes them to whoever comes near.</summary>
public static class SpawnRecords
{
    const int PieceBytes = 500; // a group comes in several packets
    const byte Appears = 1, Disappears = 2;
    const byte NoFlagTeam = 255;

    /// <summary>The packets that let several things appear at once.</summary>
    public static IEnumerable<Packet> Group(params IReadOnlyList<Action<Packet>> records)
    {
        var body = new Packet(SpawnReader.GroupData);
        foreach (var write in records)
            write(body);
        return Pieces(Appears, records.Count, body);
    }

    public static IEnumerable<Packet> GroupGone(params IReadOnlyList<uint> ids)
    {
        var body = new Packet(SpawnReader.GroupData);
        foreach (var id in ids)
            body.WriteUInt32(id);
        return Pieces(Disappears, ids.Count, body);
    }

    /// <summary>Lets one thing appear.</summary>
    /// <param name="dropper">Who let it fall, 0 for nobody.</param>
    public static Packet Single(Action<Packet> write, uint dropper = 0)
    {
        const byte droppedBySomebody = 5;

        var packet = new Packet(SpawnReader.SingleSpawn);
        write(packet);
        packet.WriteUInt8(dropper == 0 ? (byte)0 : droppedBySomebody);
        if (dropper != 0)
            packet.WriteUInt32(dropper);
        return packet;
    }

    public static Packet Gone(uint id)
    {
        var packet = new Packet(SpawnReader.SingleDespawn);
        packet.WriteUInt32(id);
        return packet;
    }

    /// <summary>Another player. What he wears are clothes and weapons.</summary>
    public static Action<Packet> Player(PracticeCharacter who) => packet =>
    {
        packet.WriteUInt32(who.Body);
        packet.WriteUInt8Array([who.Scale, 0, 0, 0, 45]); // no title, cape or mark; the size of his bag
        packet.WriteUInt8(who.Worn.Count);
        foreach (var item in who.Worn.Values)
        {
            packet.WriteUInt32(item);
            packet.WriteUInt8(0); // plus
        }
        packet.WriteUInt8Array([5, 0]); // no costumes
        packet.WriteUInt8(0); // changed into nothing
        Creature(packet, who.Id, who.Walk.Place, who.Walk.Angle, Walk.WalkSpeed, Walk.RunSpeed);

        packet.WriteAscii(who.Name);
        packet.WriteUInt8Array([0, 1, 0]); // no job, no murders
        packet.WriteUInt8Array([0, 0]); // on foot
        packet.WriteUInt8Array([0, 0, 0]); // no stall
        packet.WriteAscii(""); // guild
        packet.WriteUInt32(0);
        packet.WriteAscii("");
        packet.WriteUInt8Array(new byte[3 * 4]);
        packet.WriteUInt8Array([1, 0]); // not at war
        packet.WriteUInt8Array([0, NoFlagTeam]);
    };

    /// <param name="rarity">0 for ordinary ones, 3 for a king.</param>
    public static Action<Packet> Beast(uint id, uint body, Position at, ushort angle, byte rarity = 0) => packet =>
    {
        Villager(id, body, at, angle)(packet);
        packet.WriteUInt8(rarity);
    };

    /// <summary>Somebody to talk to.</summary>
    public static Action<Packet> Villager(uint id, uint body, Position at, ushort angle) => packet =>
    {
        packet.WriteUInt32(body);
        Creature(packet, id, at, angle, 12, Walk.RunSpeed);
        packet.WriteUInt8(0); // the name and looks of his kind
    };

    public static Action<Packet> Horse(uint id, uint body, Position at, ushort angle) => Villager(id, body, at, angle);

    public static Action<Packet> Equipment(uint id, uint item, Position at, byte plus = 0, uint owner = 0) => packet =>
    {
        packet.WriteUInt32(item);
        packet.WriteUInt8(plus);
        Drop(packet, id, at, owner);
    };

    public static Action<Packet> Gold(uint id, uint amount, Position at, uint owner = 0) => packet =>
    {
        packet.WriteUInt32(Names.Objects.Gold);
        packet.WriteUInt32(amount);
        Drop(packet, id, at, owner);
    };

    /// <summary>Anything else: potions, arrows.</summary>
    public static Action<Packet> Thing(uint id, uint item, Position at, uint owner = 0) => packet =>
    {
        packet.WriteUInt32(item);
        Drop(packet, id, at, owner);
    };

    public static Action<Packet> Gate(uint id, uint gate, Position at, ushort angle) => packet =>
    {
        packet.WriteUInt32(gate);
        Head(packet, id, at, angle);
        packet.WriteUInt8Array([0, 1, 0, 1]); // open to all
        packet.WriteUInt32(0);
        packet.WriteUInt32(0);
    };

    static void Drop(Packet packet, uint id, Position at, uint owner)
    {
        Head(packet, id, at, 0);
        packet.WriteUInt8(owner != 0);
        if (owner != 0)
            packet.WriteUInt32(owner);
        packet.WriteUInt8(0); // an ordinary one
    }

    static void Creature(Packet packet, uint id, Position at, ushort angle, float walk, float run)
    {
        Head(packet, id, at, angle);
        packet.WriteUInt8Array([0, 1, 0]); // stands; would run
        packet.WriteUInt16(angle);
        packet.WriteUInt8Array([1, 0, 0, 0]); // alive; no other state
        packet.WriteSingleArray<float>([walk, run, 100]);
        packet.WriteUInt8(0); // buffs
    }

    static void Head(Packet packet, uint id, Position at, ushort angle)
    {
        packet.WriteUInt32(id);
        packet.WriteUInt16(at.Region);
        packet.WriteSingleArray<float>([at.X, at.Y, at.Z]);
        packet.WriteUInt16(angle);
    }

    static IEnumerable<Packet> Pieces(byte type, int count, Packet body)
    {
        var begin = new Packet(SpawnReader.GroupBegin);
        begin.WriteUInt8(type);
        begin.WriteUInt16(count);
        yield return begin;
        foreach (var bytes in body.GetBytes().Chunk(PieceBytes))
            yield return new(SpawnReader.GroupData, encrypted: false, massive: false, bytes);
        yield return new(SpawnReader.GroupEnd);
    }
}
