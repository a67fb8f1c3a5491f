/*
 * Turns packets about a cast's begin and end, and about returned damage, into SkillAction and
 * SkillReturn objects. Begin and end differ only in their heads; both go on to ReadActionData,
 * which hands hits down through ReadDamageBlock, ReadTarget and TryReadHit. ReadReturned enters
 * that chain at ReadDamageBlock. The packet's read position is the shared state, so the order of
 * the reads is the format itself, and a block that breaks off sets Truncated, after which nothing
 * more is read from it.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Net;

// Casts and their hits.
public static partial class CombatProtocol
{
    public const ushort SkillBegin = 0xB070, SkillEnd = 0xB071, Returned = 0xB0BC;

    /// <summary>
    /// Cap on hits times targets of one block. Both counts are single bytes, so their product could
    /// otherwise reach 65025.
    /// </summary>
    const int MaxHits = 512;
    const int HasHits = 1, HasPlace = 2, HasDash = 8;
    const int PointBytes = sizeof(ushort) + 3 * sizeof(int), DamageBytes = 2 * sizeof(uint);

    /// <param name="hasFitp">Whether a skill of that caster tells which way he faces.</param>
    public static SkillAction ReadSkillBegin(Packet packet, Func<uint, uint, bool>? hasFitp)
    {
        // The error word follows the success byte in either case, so it is read before the branch;
        // a refused cast has no ids read.
        var success = packet.ReadUInt8() == Success;
        var error = packet.ReadUInt16();
        if (!success)
            return new() { IsBegin = true, ErrorCode = error };
        // Initializers run in written order, so skill, caster and cast id must stay in this
        // sequence.
        var action = new SkillAction
        {
            IsBegin = true, Success = true,
            SkillId = packet.ReadUInt32(), CasterUid = packet.ReadUInt32(), CastId = packet.ReadUInt32(),
        };
        // Asked only now because the question needs the ids just read; without a callback no angle
        // is read.
        ReadActionData(packet, action, hasFitp?.Invoke(action.SkillId, action.CasterUid) == true);
        return action;
    }

    /// <summary>Who attacks whom with a skill that begins; false for other skills. Reads no more than that.</summary>
    public static bool TryReadAttack(Packet packet, out uint caster, out uint target)
    {
        // Compared with the low byte of the word that ReadSkillBegin takes as the error, so 0x3002
        // would pass as well as 0x0002.
        const byte attack = 2;
        const int bytes = 3 + 4 * sizeof(uint);

        (caster, target) = (0, 0);
        // Needs 19 bytes: 1 + 2 for the head and four ids of 4. Reading moves the packet on even
        // when the answer is false.
        if (packet.RemainingRead() < bytes || packet.ReadUInt8() != Success || (packet.ReadUInt16() & 0xFF) != attack)
            return false;
        packet.ReadUInt32();
        caster = packet.ReadUInt32();
        packet.ReadUInt32();
        target = packet.ReadUInt32();
        return true;
    }

    public static SkillAction ReadSkillEnd(Packet packet)
    {
        var result = packet.ReadUInt8();
        // A failed end carries the error before the cast id, a successful one the cast id at once.
        if (result != Success)
            return new() { Result = result, ErrorCode = packet.ReadUInt16(), CastId = packet.ReadUInt32() };
        var action = new SkillAction { Success = true, Result = result, CastId = packet.ReadUInt32() };
        // An end never takes an angle, so bytes after the flags are not mistaken for one.
        ReadActionData(packet, action, mayTurn: false);
        return action;
    }

    /// <summary>False for one of an unknown kind or cut short.</summary>
    public static bool ReadReturned(Packet? packet, out SkillReturn returned)
    {
        returned = new();
        if (packet == null || packet.RemainingRead() == 0)
            return false;
        var kind = packet.ReadUInt8();
        // Fewest bytes after the kind. For Numbers that is 4 + 1 + 4 + 1 = 10, the list itself not
        // counted. An unknown kind asks for more than a packet can hold and so fails the check
        // below.
        var least = kind switch
        {
            SkillReturn.Numbers => 10,
            SkillReturn.SkillHits => 8,
            SkillReturn.ObjectHits => 4,
            SkillReturn.OneNumber => 7,
            _ => int.MaxValue,
        };
        if (packet.RemainingRead() < least)
            return false;
        switch (kind)
        {
            case SkillReturn.Numbers:
                packet.ReadUInt32();
                returned = new() { Kind = kind, Flags = packet.ReadUInt8(), Uid = packet.ReadUInt32() };
                // Stops early when fewer than 3 bytes remain; the figures read so far are kept and
                // the result is still true.
                for (var left = packet.ReadUInt8(); left > 0 && packet.RemainingRead() >= 3; left--)
                    returned.Figures.Add(packet.ReadUInt16() | (uint)packet.ReadUInt8() << 16);
                return true;
            case SkillReturn.OneNumber:
                returned = new() { Kind = kind, Flags = packet.ReadUInt8(), Uid = packet.ReadUInt32() };
                returned.Figures.Add(packet.ReadUInt16());
                return true;
            // Only SkillHits and ObjectHits get here, since unknown kinds failed the length check.
            // Only SkillHits has a skill id; for the other it stays 0.
            default:
                var uid = packet.ReadUInt32();
                var skill = kind == SkillReturn.SkillHits ? packet.ReadUInt32() : 0;
                returned = new() { Kind = kind, Uid = uid, SkillId = skill, Hits = new() { Success = true, SkillId = skill } };
                // A block cut short still yields true; Hits.Truncated tells of it.
                ReadDamageBlock(packet, returned.Hits);
                return true;
        }
    }

    static void ReadActionData(Packet packet, SkillAction action, bool mayTurn)
    {
        // Without target and flags the action keeps its defaults and is not marked as truncated.
        if (packet.RemainingRead() < sizeof(uint) + 1)
            return;
        (action.TargetUid, action.Flags) = (packet.ReadUInt32(), packet.ReadUInt8());
        // Hits and angle exclude each other: the angle is looked for only where no hit block is
        // flagged.
        if ((action.Flags & HasHits) != 0)
            ReadDamageBlock(packet, action);
        else if (mayTurn && packet.RemainingRead() >= sizeof(float))
            (action.HasAngle, action.Angle) = (true, packet.ReadSingle());
        // After a broken block the read position is no longer at the points, which would come out
        // as nonsense.
        if (action.Truncated)
            return;
        // The dash point precedes the place point when both are flagged, as with flags 0x0A.
        if ((action.Flags & HasDash) != 0 && packet.RemainingRead() >= PointBytes)
        {
            action.HasDash = true;
            (action.DashRegion, action.DashX, action.DashY, action.DashZ) = ReadPoint(packet);
        }
        if ((action.Flags & HasPlace) != 0 && packet.RemainingRead() >= PointBytes)
        {
            action.HasPlace = true;
            (action.PlaceRegion, action.PlaceX, action.PlaceY, action.PlaceZ) = ReadPoint(packet);
        }
    }

    /// <summary>Of a block that is cut short, the targets with all their hits remain.</summary>
    static void ReadDamageBlock(Packet packet, SkillAction action)
    {
        if (packet.RemainingRead() < 2)
            return;
        int hits = packet.ReadUInt8(), targets = packet.ReadUInt8();
        // Checked before any list grows. Each target takes at least its id and one byte per hit,
        // so 2 hits on 3 targets need 3 * (2 + 4) = 18 bytes. On failure both counts stay unset.
        action.Truncated = hits * targets > MaxHits || targets * (hits + sizeof(uint)) > packet.RemainingRead();
        if (action.Truncated)
            return;
        (action.HitCount, action.TargetCount) = (hits, targets);
        // Hits lie target by target: hit h of target t is at t * hits + h.
        action.Hits.Capacity = hits * targets;
        for (var target = 0; target < targets; target++)
            if (!ReadTarget(packet, action))
            {
                action.Truncated = true;
                action.TargetCount = target;
                // Drops the hits of the unfinished target. With 3 hits each and a break after the
                // first hit of target 2, the list holds 7, and one is removed from index 6.
                action.Hits.RemoveRange(target * hits, action.Hits.Count - target * hits);
                return;
            }
    }

    static bool ReadTarget(Packet packet, SkillAction action)
    {
        if (packet.RemainingRead() < sizeof(uint))
            return false;
        var uid = packet.ReadUInt32();
        // Counts by action.HitCount, which ReadDamageBlock must have set before.
        for (var i = 0; i < action.HitCount; i++)
        {
            if (!TryReadHit(packet, uid, out var hit))
                return false;
            action.Hits.Add(hit);
        }
        return true;
    }

    static bool TryReadHit(Packet packet, uint target, out Hit hit)
    {
        const int kindBits = 0x7F;

        hit = new() { TargetUid = target };
        if (packet.RemainingRead() == 0)
            return false;
        // The top bit marks a kill, the lower seven are the kind.
        var first = packet.ReadUInt8();
        var kind = (byte)(first & kindBits);
        // Mere damage kills nobody.
        hit = hit with { Kind = kind, Killed = first > kindBits && kind != Hit.DamageOnly };
        // A kind without damage consists of that one byte.
        if (!hit.HasDamage)
            return true;
        var thrown = kind is Hit.Thrown or Hit.ThrownBack;
        // 8 bytes of damage, and 14 more for the landing point of a thrown target.
        if (packet.RemainingRead() < DamageBytes + (thrown ? PointBytes : 0))
            return false;
        var (damage, extra) = (packet.ReadUInt32(), packet.ReadUInt32());
        // The low byte holds flags, the upper 24 bits the amount: 0x00012C01 is flag 1 and 300
        // damage. The second word is read even where it is dropped, to keep the position right.
        hit = hit with { DamageFlags = (byte)damage, Damage = damage >> 8, Extra = kind == Hit.DamageOnly ? 0 : extra };
        if (thrown)
        {
            var (region, x, y, z) = ReadPoint(packet);
            hit = hit with { HasPosition = true, Region = region, X = x, Y = y, Z = z };
        }
        return true;
    }

    /// <summary>
    /// Tuple parts are read from left to right. Coordinates arrive as whole numbers and become
    /// floats.
    /// </summary>
    static (ushort Region, float X, float Y, float Z) ReadPoint(Packet packet) =>
        (packet.ReadUInt16(), packet.ReadInt32(), packet.ReadInt32(), packet.ReadInt32());
}

/// <summary>Damage that comes back to an attacker, or that a skill's object on the ground deals.</summary>
public sealed class SkillReturn
{
    public const byte Numbers = 1, SkillHits = 2, ObjectHits = 3, OneNumber = 4;

    public byte Kind { get; init; }
    public byte Flags { get; init; }
    public uint Uid { get; init; }
    public uint SkillId { get; init; }
    /// <summary>Shown over the head.</summary>
    public List<uint> Figures { get; } = [];
    /// <summary>Null for mere numbers.</summary>
    public SkillAction? Hits { get; init; }

    /// <summary>
    /// Flags are filled only for the two number kinds, so this stays false for returned hits; their
    /// deaths are in Hit.Killed.
    /// </summary>
    public bool Dies => (Flags & 0x80) != 0;
}
