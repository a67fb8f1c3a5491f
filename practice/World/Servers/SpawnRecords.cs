using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>People, beasts and things as the world describes them to whoever comes near.</summary>
public static class SpawnRecords
{
    const int PieceBytes = 500; // a group comes in several packets
    const byte KeepsStall = 4;
    const byte Appears = 1, Disappears = 2;

    /// <summary>The packets that let several things appear at once.</summary>
    public static IEnumerable<Packet> Group(params IReadOnlyList<Inhabitant> inhabitants)
    {
        var body = new Packet(SpawnReader.GroupData);
        foreach (var one in inhabitants)
            Write(body, one);
        return Pieces(Appears, inhabitants.Count, body);
    }

    public static IEnumerable<Packet> GroupGone(params IReadOnlyList<uint> ids)
    {
        var body = new Packet(SpawnReader.GroupData);
        foreach (var id in ids)
            body.WriteUInt32(id);
        return Pieces(Disappears, ids.Count, body);
    }

    /// <summary>Lets one thing appear.</summary>
    public static Packet Single(Inhabitant one)
    {
        // What a beast leaves shows once it has fallen, what somebody drops at once.
        const byte leftByFallen = 5, dropped = 6;

        var packet = new Packet(SpawnReader.SingleSpawn);
        Write(packet, one);
        var dropper = (one as Drop)?.Dropper ?? 0;
        packet.WriteUInt8(dropper == 0 ? (byte)0 : one is Drop { FromHand: true } ? dropped : leftByFallen);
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

    static void Write(Packet packet, Inhabitant one)
    {
        const byte noJob = 4;

        packet.WriteUInt32(one.Body);
        switch (one)
        {
            case PracticeCharacter person:
                WritePerson(packet, person);
                break;
            case Fortification work:
                packet.WriteUInt32Array<uint>([work.Health, work.Zone]);
                packet.WriteUInt16(work.State);
                WriteMoving(packet, work);
                packet.WriteUInt8(0); // the name and looks of its kind
                break;
            case Sentry sentry:
                WriteMoving(packet, sentry);
                packet.WriteUInt8(0);
                packet.WriteUInt32(sentry.GuildId);
                packet.WriteAscii(sentry.Guild);
                break;
            case Creature creature:
                WriteMoving(packet, creature);
                packet.WriteUInt8(0); // the name and looks of its kind
                if (creature.Rarity is { } rarity)
                    packet.WriteUInt8(rarity);
                break;
            case Companion pet:
                WriteMoving(packet, pet);
                packet.WriteUInt8(0); // the name and looks of its kind
                if (pet is Mount)
                    break;
                if (pet is Pet { Name: var name })
                    packet.WriteAscii(name);
                packet.WriteAscii(pet.Owner.Name);
                packet.WriteUInt8(noJob);
                if (pet is not Piglet)
                    packet.WriteUInt8(0); // and fights nobody
                if (pet is Guardsman)
                    packet.WriteUInt32(0);
                packet.WriteUInt32(pet.Owner.Id);
                break;
            case Drop drop:
                if (drop.Goods.Type.IsEquipment)
                    packet.WriteUInt8(drop.Goods.Plus);
                else if (SpecialtyTrade.IsTradeGood(drop.Goods.Type))
                    packet.WriteAscii(""); // nobody's in particular
                else if (drop.Body == Names.Objects.Gold)
                    packet.WriteUInt32(drop.Goods.Count);
                WritePlace(packet, drop);
                packet.WriteUInt8Array([0, 0]); // for everybody; an ordinary one
                break;
            case Trap trap:
                packet.WriteUInt16(0);
                packet.WriteUInt32(trap.Skill);
                WritePlace(packet, one);
                break;
            case Gate:
                WritePlace(packet, one);
                packet.WriteUInt8Array([0, EventObjectWall.StateOpen, 0, 1]); // to all
                packet.WriteUInt32Array<uint>([0, 0]);
                break;
            case DeepDoor door:
                const byte forOne = 6, forParty = 7;
                WritePlace(packet, one);
                packet.WriteUInt8Array([0, EventObjectWall.StateOpen, door.Owner == null ? (byte)0 : (byte)1, door.Owner != null && door.Party == 0 ? forOne : forParty]);
                if (door.Owner != null && door.Party == 0)
                    packet.WriteAscii(door.Owner.Name);
                else
                    packet.WriteUInt32(door.Party);
                packet.WriteUInt32(door.Owner == null ? 0 : Names.Objects.DeepKey);
                break;
            case ZoneGate gate:
                WritePlace(packet, one);
                packet.WriteUInt8Array([0, gate.IsOpen ? EventObjectWall.StateOpen : EventObjectWall.StateClosed, 0, 1]);
                packet.WriteUInt32Array<uint>([0, 0, gate.Zone.Id]);
                packet.WriteUInt8(0);
                break;
        }
    }

    // What he wears are clothes and weapons.
    static void WritePerson(Packet packet, PracticeCharacter who)
    {
        packet.WriteUInt8Array([who.Scale, 0, who.Cape, who.Marks, Belongings.Size]); // no title
        CharacterRecords.WriteWorn(packet, who);
        packet.WriteUInt8Array([5, 0]); // no costumes
        packet.WriteUInt8(0); // changed into nothing
        WriteMoving(packet, who);

        packet.WriteAscii(who.Name);
        packet.WriteUInt8Array([0, 1, 0]); // no job, no murders
        packet.WriteUInt8Array([who.Rides == null ? (byte)0 : (byte)1, 0]);
        if (who.Rides is { } mount)
            packet.WriteUInt32(mount.Id);
        packet.WriteUInt8Array([0, who.StallTitle == null ? (byte)0 : KeepsStall, 0]);
        packet.WriteAscii(who.Guild?.Name ?? "");
        packet.WriteUInt32(who.Guild?.Id ?? 0);
        packet.WriteAscii("");
        packet.WriteUInt8Array(new byte[3 * 4]);
        packet.WriteUInt8Array([who.IsAtWar ? (byte)0 : (byte)1, 0]);
        if (who.StallTitle != null)
        {
            packet.WriteAscii(who.StallTitle);
            packet.WriteUInt32(who.StallLook);
        }
        packet.WriteUInt8Array([0, who.Team]);
    }

    static void WriteMoving(Packet packet, Inhabitant one)
    {
        const byte stands = 0, walks = 2, runs = 3, sits = 4;

        var walk = one.Walk;
        WritePlace(packet, one);
        if (walk.Goal is { } goal)
        {
            packet.WriteUInt8Array([1, walk.Runs ? (byte)1 : (byte)0]);
            Notices.WriteGoal(packet, goal);
        }
        else
        {
            packet.WriteUInt8Array([0, walk.Runs ? (byte)1 : (byte)0, 0]);
            packet.WriteUInt16(walk.Angle);
        }
        var motion = one.Sits ? sits : !walk.Moves ? stands : walk.Runs ? runs : walks;
        packet.WriteUInt8Array([one is Creature { IsDead: true } and not Fortification or PracticeCharacter { IsDead: true } or TameWolf { IsDead: true } ? (byte)2 : (byte)1, 0, motion,
            one is PracticeCharacter { Rages: true } ? (byte)1 : (byte)0]);
        packet.WriteSingleArray<float>([walk.WalkSpeed, walk.RunSpeed, 100]);
        if (one is PracticeCharacter person)
            CharacterRecords.WriteBlessings(packet, person, own: false);
        else
            packet.WriteUInt8(0);
    }

    static void WritePlace(Packet packet, Inhabitant one)
    {
        var place = one.Walk.Place;
        packet.WriteUInt32(one.Id);
        packet.WriteUInt16(place.Region);
        packet.WriteSingleArray<float>([place.X, place.Y, place.Z]);
        packet.WriteUInt16(one.Walk.Angle);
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
