using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>The answer to a wish to select somebody.</summary>
/// <param name="Hp">Null when the server keeps it to itself, as with players.</param>
public readonly record struct TargetInfo(bool Success, ushort ErrorCode, uint UniqueId, uint? Hp);

/// <summary>Selecting and attacking, and what the server tells about somebody's life.</summary>
public static partial class CombatProtocol
{
    public const ushort SelectRequest = 0x7045, SelectAnswer = 0xB045, ActionAnswer = 0xB074, Vitals = 0x3057, Stats = 0x303D;

    /// <summary>Sent back when a teleport begins.</summary>
    public const ushort TeleportConfirm = 0x34B6;

    /// <summary>The answer to an action that the server refused.</summary>
    public const byte ActionRefused = 3;

    const byte Success = 1;
    const byte Begin = 1, Cancel = 2;
    const byte AttackAction = 1, PickupAction = 2, UseAction = 4;
    const byte NoTarget = 0, ObjectTarget = 1;
    const int HasHp = 1, HasMp = 2, HasAbnormal = 4, HasHgp = 8;

    public static Packet Select(uint uid)
    {
        var packet = new Packet(SelectRequest);
        packet.WriteUInt32(uid);
        return packet;
    }

    public static Packet Attack(uint targetUid) => Action(AttackAction, null, targetUid);
    public static Packet Pickup(uint itemUid) => Action(PickupAction, null, itemUid);

    /// <param name="targetUid">0 for none.</param>
    public static Packet UseSkill(uint skillId, uint targetUid) => Action(UseAction, skillId, targetUid);

    public static Packet CancelAction()
    {
        var packet = new Packet(ActionProtocol.ActionRequest);
        packet.WriteUInt8(Cancel);
        return packet;
    }

    public static Packet ConfirmTeleport() => new(TeleportConfirm);

    public static TargetInfo ReadSelect(Packet packet, bool targetIsPlayer)
    {
        if (packet.ReadUInt8() != Success)
            return new(false, packet.RemainingRead() >= sizeof(ushort) ? packet.ReadUInt16() : (ushort)0, 0, null);
        var uid = packet.ReadUInt32();
        var tellsHp = !targetIsPlayer && packet.RemainingRead() > 0 && (packet.ReadUInt8() & 1) != 0;
        return new(true, 0, uid, tellsHp && packet.RemainingRead() >= sizeof(uint) ? packet.ReadUInt32() : null);
    }

    /// <param name="state">0 when no action runs.</param>
    /// <returns>The result, see <see cref="ActionRefused"/>.</returns>
    public static byte ReadActionResponse(Packet packet, out byte state, out ushort error)
    {
        var result = packet.ReadUInt8();
        state = packet.RemainingRead() > 0 ? packet.ReadUInt8() : (byte)0;
        error = result == ActionRefused && packet.RemainingRead() >= sizeof(ushort) ? packet.ReadUInt16() : (ushort)0;
        return result;
    }

    public static VitalUpdate ReadVitals(Packet packet)
    {
        var (uid, change, parts) = (packet.ReadUInt32(), packet.ReadUInt16(), packet.ReadUInt8());
        uint? hp = (parts & HasHp) != 0 ? packet.ReadUInt32() : null;
        uint? mp = (parts & HasMp) != 0 ? packet.ReadUInt32() : null;
        ushort? hgp = (parts & HasHgp) != 0 ? packet.ReadUInt16() : null;
        return new(uid, change, hp, mp, hgp, (parts & HasAbnormal) != 0 ? packet.ReadUInt32() : null);
    }

    public static CharacterStats ReadStats(Packet packet) => new()
    {
        PhyAtkMin = packet.ReadUInt32(), PhyAtkMax = packet.ReadUInt32(), MagAtkMin = packet.ReadUInt32(), MagAtkMax = packet.ReadUInt32(),
        PhyDef = packet.ReadUInt16(), MagDef = packet.ReadUInt16(), HitRate = packet.ReadUInt16(), ParryRate = packet.ReadUInt16(),
        MaxHp = packet.ReadUInt32(), MaxMp = packet.ReadUInt32(), Strength = packet.ReadUInt16(), Intellect = packet.ReadUInt16(),
    };

    static Packet Action(byte action, uint? skillId, uint targetUid)
    {
        var packet = new Packet(ActionProtocol.ActionRequest);
        packet.WriteUInt8Array([Begin, action]);
        if (skillId is { } skill)
            packet.WriteUInt32(skill);
        packet.WriteUInt8(targetUid == 0 ? NoTarget : ObjectTarget);
        if (targetUid != 0)
            packet.WriteUInt32(targetUid);
        return packet;
    }
}
