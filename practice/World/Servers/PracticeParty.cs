using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>Some who go together. Whoever changes it tells them.</summary>
sealed class PracticeParty(uint number, PracticeCharacter leader, byte settings)
{
    const PartyFields Everything = (PartyFields)0x7F;

    readonly Dictionary<PracticeCharacter, (byte Vitals, Position Place)> told = [];

    public uint Number => number;
    public PracticeCharacter Leader { get; set; } = leader;
    public byte Settings => settings;
    public List<PracticeCharacter> Members { get; } = [leader];
    public bool IsFull => Members.Count >= Party.MemberLimit(settings);

    /// <summary>The whole party, as a new member hears of it.</summary>
    public Packet Describe()
    {
        const byte whole = 3;

        var packet = new Packet(PartyProtocol.Info);
        packet.WriteUInt8(whole);
        packet.WriteUInt32(number);
        packet.WriteUInt32(Leader.Id);
        packet.WriteUInt8(settings);
        packet.WriteUInt8(Members.Count);
        foreach (var member in Members)
            Write(packet, member, Everything);
        return packet;
    }

    public static Packet Joins(PracticeCharacter who)
    {
        var packet = Change(PartyChange.Joined);
        Write(packet, who, Everything);
        return packet;
    }

    public static Packet Leaves(PracticeCharacter who, PartyLeave reason)
    {
        var packet = Change(PartyChange.Left);
        packet.WriteUInt32(who.Id);
        packet.WriteUInt8((byte)reason);
        return packet;
    }

    public static Packet Leads(PracticeCharacter who)
    {
        var packet = Change(PartyChange.NewLeader);
        packet.WriteUInt32(who.Id);
        return packet;
    }

    public static Packet Parts()
    {
        var packet = Change(PartyChange.Dismissed);
        packet.WriteUInt16(0);
        return packet;
    }

    public static Packet Shares(PracticeCharacter who, Goods goods)
    {
        var packet = new Packet(PartyProtocol.Distributed);
        packet.WriteUInt32(who.Id);
        packet.WriteUInt32(goods.Item);
        if (goods.Item == Names.Objects.Gold)
            packet.WriteUInt64((ulong)goods.Count);
        else if (goods.Type.IsEtc)
            packet.WriteUInt16(goods.Count);
        else
            packet.WriteUInt8(goods.Count);
        return packet;
    }

    /// <summary>What became of the members since it was told last.</summary>
    public IEnumerable<Packet> News()
    {
        const float step = 20;

        foreach (var who in Members)
        {
            var (vitals, place) = (VitalsOf(who, alive: true), who.Walk.Place);
            if (!told.TryGetValue(who, out var known))
                known = (vitals, place);
            var fields = (known.Vitals != vitals ? PartyFields.Vitals : PartyFields.None) | (Walk.Distance(known.Place, place) > step ? PartyFields.Position : PartyFields.None);
            told[who] = fields == PartyFields.None ? known : (vitals, place);
            if (fields == PartyFields.None)
                continue;
            var packet = Change(PartyChange.Changed);
            packet.WriteUInt32(who.Id);
            Write(packet, who, fields, alive: true);
            yield return packet;
        }
    }

    internal static void Write(Packet packet, PracticeCharacter who, PartyFields fields, bool alive = false)
    {
        packet.WriteUInt8((byte)fields);
        if (fields.HasFlag(PartyFields.Id))
            packet.WriteUInt32(who.Id);
        if (fields.HasFlag(PartyFields.Name))
        {
            packet.WriteAscii(who.Name);
            packet.WriteUInt32(who.Body);
        }
        if (fields.HasFlag(PartyFields.Level))
            packet.WriteUInt8(who.Level);
        if (fields.HasFlag(PartyFields.Vitals))
            packet.WriteUInt8(VitalsOf(who, alive));
        if (fields.HasFlag(PartyFields.Position))
        {
            var place = who.Walk.Place;
            packet.WriteUInt16(place.Region);
            if (place.IsDungeon)
                packet.WriteInt32Array<int>([(int)place.X, (int)place.Y, (int)place.Z]);
            else
                packet.WriteInt16Array<short>([(short)place.X, (short)place.Y, (short)place.Z]);
            packet.WriteUInt32(MyCharacter.MainWorld);
        }
        if (fields.HasFlag(PartyFields.Guild))
            packet.WriteAscii(who.Guild?.Name ?? "");
        if (fields.HasFlag(PartyFields.Masteries))
            packet.WriteUInt32Array<uint>([Names.Masteries.Blades, 0]);
    }

    /// <param name="alive">In a change, a half of 0 is death, and the living have one more.</param>
    static byte VitalsOf(PracticeCharacter who, bool alive)
    {
        var most = alive ? 9u : 10u;
        var health = who.IsDead ? 0 : (who.Health * most + who.MostHealth - 1) / who.MostHealth + (alive ? 1u : 0);
        return (byte)(health | who.Mana * 10 / who.MostMana << 4);
    }

    static Packet Change(PartyChange kind)
    {
        var packet = new Packet(PartyProtocol.Update);
        packet.WriteUInt8((byte)kind);
        return packet;
    }
}
