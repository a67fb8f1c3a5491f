using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Takes levels back out of skills and masteries, for a potion each.</summary>
public static class SkillEditProtocol
{
    public const ushort WithdrawSkillRequest = 0x7202, WithdrawMasteryRequest = 0x7203, WithdrawSkillResponse = 0xB202, WithdrawMasteryResponse = 0xB203;

    /// <param name="Ignored">Neither done nor refused.</param>
    /// <param name="Level">Of a mastery.</param>
    public readonly record struct Answer(bool Success, bool Ignored, ushort Error, uint Id, byte Level);

    /// <summary>Counts the levels that the player wants to give back.</summary>
    public sealed class RemovalBox(byte current, int limit, int potions)
    {
        public byte Current { get; } = current;

        /// <summary>The most that can be taken: one for each potion.</summary>
        public byte Max { get; } = (byte)Math.Min(current, Math.Max(0, Math.Min(limit, potions)));
        public byte Taken { get; private set; }
        public byte Target => (byte)(Current - Taken);
        public bool CanTakeMore => Taken < Max;
        public bool CanGiveBack => Taken > 0;
        public bool CanSend => Taken > 0;

        public bool TakeOneMore()
        {
            if (!CanTakeMore)
                return false;
            Taken++;
            return true;
        }

        public bool GiveOneBack()
        {
            if (!CanGiveBack)
                return false;
            Taken--;
            return true;
        }
    }

    /// <param name="skillId">The learned level's.</param>
    public static Packet WithdrawSkill(uint potionRef, uint skillId, byte targetLevel) => Request(WithdrawSkillRequest, potionRef, skillId, targetLevel);
    public static Packet WithdrawMastery(uint potionRef, uint masteryId, byte targetLevel) => Request(WithdrawMasteryRequest, potionRef, masteryId, targetLevel);

    /// <summary>Throws when it is cut short.</summary>
    public static Answer ReadSkillAnswer(Packet packet) => Read(packet, hasLevel: false);
    public static Answer ReadMasteryAnswer(Packet packet) => Read(packet, hasLevel: true);

    /// <summary>Puts the level that is left in place of the learned one; one that is gone is answered by itself.</summary>
    /// <param name="chainOf">The chain of a skill, 0 for none.</param>
    public static bool ApplySkill(List<uint> learned, uint answerId, Func<uint, uint> chainOf)
    {
        var chain = chainOf(answerId);
        var at = chain == 0 ? -1 : learned.FindIndex(id => chainOf(id) == chain);
        if (at < 0)
            return false;
        var isGone = learned[at] == answerId;
        learned.RemoveAt(at);
        if (!isGone)
            learned.Add(answerId);
        return true;
    }

    public static bool ApplyMastery(Dictionary<uint, byte> masteries, uint masteryId, byte level)
    {
        if (!masteries.ContainsKey(masteryId))
            return false;
        masteries[masteryId] = level;
        return true;
    }

    static Packet Request(ushort opcode, uint potionRef, uint id, byte targetLevel)
    {
        var packet = new Packet(opcode);
        packet.WriteUInt32(potionRef);
        packet.WriteUInt32(id);
        packet.WriteUInt8(targetLevel);
        return packet;
    }

    static Answer Read(Packet packet, bool hasLevel)
    {
        ArgumentNullException.ThrowIfNull(packet);
        if (packet.RemainingRead() == 0)
            throw new EndOfStreamException("skill withdrawal answer: empty");
        var result = packet.ReadUInt8();
        if (result is not (1 or 2))
            return new(false, true, 0, 0, 0);
        var least = result == 2 ? sizeof(ushort) : hasLevel ? sizeof(uint) + 1 : sizeof(uint);
        if (packet.RemainingRead() < least)
            throw new EndOfStreamException($"skill withdrawal {(result == 2 ? "refusal" : "answer")}: {packet.RemainingRead()} bytes");
        return result == 2 ? new(false, false, packet.ReadUInt16(), 0, 0) : new(true, false, 0, packet.ReadUInt32(), hasLevel ? packet.ReadUInt8() : (byte)0);
    }
}
