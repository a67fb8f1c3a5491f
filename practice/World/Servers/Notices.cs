using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>What the server tells about somebody.</summary>
public static class Notices
{
    const byte MotionState = 1;

    public static Packet Of(ushort opcode, Inhabitant who, params ReadOnlySpan<byte> rest)
    {
        var packet = new Packet(opcode);
        packet.WriteUInt32(who.Id);
        packet.WriteUInt8Array(rest);
        return packet;
    }

    /// <summary>What he has in gold, for himself.</summary>
    public static Packet Gold(PracticeCharacter who)
    {
        const byte goldKind = 1;

        var packet = new Packet(StateProtocol.Points);
        packet.WriteUInt8(goldKind);
        packet.WriteUInt64(who.Belongings.Gold);
        packet.WriteUInt8(0); // without a line about it
        return packet;
    }

    /// <summary>What he has in skill points, for himself.</summary>
    public static Packet SkillPoints(PracticeCharacter who)
    {
        const byte skillKind = 2;

        var packet = new Packet(StateProtocol.Points);
        packet.WriteUInt8(skillKind);
        packet.WriteUInt32(who.SkillPoints);
        packet.WriteUInt8(0); // without a line about it
        return packet;
    }

    public static Packet Motion(Inhabitant who, byte motion) => Of(PkRules.State, who, MotionState, motion);

    /// <summary>Where he is now, whatever he does.</summary>
    public static Packet IsAt(Inhabitant who)
    {
        var place = who.Walk.Place;
        var packet = new Packet(MovementNav.PlacedOpcode);
        packet.WriteUInt16(place.Region);
        packet.WriteSingleArray<float>([place.X, place.Y, place.Z]);
        packet.WriteUInt16(who.Walk.Angle);
        packet.WriteUInt32(who.Id);
        return packet;
    }

    /// <summary>He sets out for a point.</summary>
    public static Packet WalksTo(Inhabitant who, Position point)
    {
        var packet = Of(MovementProtocol.MoveUpdate, who, 1);
        WriteGoal(packet, point);
        packet.WriteUInt8(0);
        return packet;
    }

    /// <summary>Where somebody walks to; dungeons count in wider numbers.</summary>
    internal static void WriteGoal(Packet packet, Position point)
    {
        packet.WriteUInt16(point.Region);
        if (point.IsDungeon)
            packet.WriteInt32Array<int>([(int)point.X, (int)point.Y, (int)point.Z]);
        else
            packet.WriteInt16Array<short>([(short)point.X, (short)point.Y, (short)point.Z]);
    }

    /// <summary>He walks on until he stops, from where he is.</summary>
    public static Packet WalksOn(Inhabitant who)
    {
        var place = who.Walk.Place;
        var packet = Of(MovementProtocol.MoveUpdate, who, 0, 1);
        packet.WriteUInt16(who.Walk.Angle);
        packet.WriteUInt8(1);
        packet.WriteUInt16(place.Region);
        Write(place.X);
        packet.WriteSingle(place.Y);
        Write(place.Z);
        return packet;

        void Write(float value)
        {
            if (place.IsDungeon)
                packet.WriteInt32((int)(value * 10));
            else
                packet.WriteUInt16((int)(value * 10));
        }
    }

    /// <summary>How fast he walks and runs from now on; while he rides, this is about his horse.</summary>
    public static Packet Pace(Inhabitant who)
    {
        var packet = Of(MovementProtocol.SpeedUpdate, who);
        packet.WriteSingleArray<float>([who.Walk.WalkSpeed, who.Walk.RunSpeed]);
        return packet;
    }

    public static Packet Stops(Inhabitant who)
    {
        var place = who.Walk.Place;
        var packet = Of(MovementProtocol.StopUpdate, who);
        packet.WriteUInt16(place.Region);
        packet.WriteSingleArray<float>([place.X, place.Y, place.Z]);
        packet.WriteUInt16(who.Walk.Angle);
        return packet;
    }

    /// <summary>He bends down to something and looks at it.</summary>
    public static Packet PicksUp(Inhabitant who, Drop thing)
    {
        who.Walk.LookAt(thing.Walk.Place);
        return Of(MotionRules.PickUp, who, (byte)(who.Walk.Angle >> 8));
    }

    /// <summary>He says something to all around.</summary>
    public static Packet Says(Inhabitant who, string text)
    {
        var packet = new Packet(ChatProtocol.Receive);
        packet.WriteUInt8((byte)ChatType.All);
        packet.WriteUInt32(who.Id);
        packet.WritePlayerText(text, ChatProtocol.MaxTextBytes);
        return packet;
    }

    /// <summary>Nobody in particular says it to everybody.</summary>
    public static Packet Announces(string text)
    {
        var packet = new Packet(ChatProtocol.Receive);
        packet.WriteUInt8((byte)ChatType.Notice);
        packet.WritePlayerText(text, ChatProtocol.MaxTextBytes);
        return packet;
    }

    public static Packet Whispers(PracticeCharacter who, string text) => ByName(ChatType.Private, who, text);

    /// <summary>Everybody on the server hears it.</summary>
    public static Packet Calls(PracticeCharacter who, string text) => ByName(ChatType.Global, who, text);

    public static Packet ByName(ChatType type, PracticeCharacter who, string text)
    {
        var packet = new Packet(ChatProtocol.Receive);
        packet.WriteUInt8((byte)type);
        packet.WritePlayerText(who.Name, ChatProtocol.MaxTextBytes);
        packet.WritePlayerText(text, ChatProtocol.MaxTextBytes);
        return packet;
    }

    /// <summary>What somebody has left of his health.</summary>
    /// <param name="byBlow">He was struck; only then can it kill him.</param>
    public static Packet Health(Inhabitant who, bool byBlow = false)
    {
        const byte health = 1;

        var packet = Of(CombatProtocol.Vitals, who);
        packet.WriteUInt16(byBlow ? 2 : 1);
        packet.WriteUInt8(health);
        packet.WriteUInt32(who switch { PracticeCharacter person => person.Health, Creature creature => creature.Health, TameWolf wolf => wolf.Health, _ => 0u });
        return packet;
    }

    /// <summary>The bad states that he is in, a bit for each.</summary>
    public static Packet States(Inhabitant who, uint bits)
    {
        const byte states = 4;

        var packet = Of(CombatProtocol.Vitals, who, 1, 0, states);
        packet.WriteUInt32(bits);
        return packet;
    }

    /// <summary>Points for his rage, for himself.</summary>
    public static Packet Anger(PracticeCharacter who, uint source)
    {
        var packet = new Packet(StateProtocol.Points);
        packet.WriteUInt8Array([StateProtocol.PointsVuve, who.Anger]);
        packet.WriteUInt32(source);
        return packet;
    }

    public static Packet Mana(PracticeCharacter who)
    {
        const byte mana = 2;

        var packet = Of(CombatProtocol.Vitals, who, 1, 0, mana);
        packet.WriteUInt32(who.Mana);
        return packet;
    }

    /// <summary>He dies, or lives again.</summary>
    public static Packet Life(Inhabitant who, bool dead) => Of(PkRules.State, who, 0, dead ? (byte)2 : (byte)1);
}
