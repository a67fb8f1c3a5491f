/*
 * Builds the player's requests to select, attack, pick up, cast, cancel and rise, and decodes what
 * the server answers or tells about HP, stats and states. Builders return a finished packet for
 * the caller to send; attack and pickup share Action, which appends the target. Readers consume
 * the packet from its current position in a fixed order and keep nothing between calls. Some fill
 * in defaults for missing tails, while ReadVitals, ReadStats and ReadState expect a complete
 * packet.
 */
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
    public const ushort Resurrection = 0x3053, RebirthMode = 0x3011, LevelUp = 0x3054, DamageNumber = 0x3058, ItemUseEffect = 0x305C;

    /// <summary>Where the dead rise.</summary>
    public const byte RiseInTown = 1, RiseHere = 2;

    /// <summary>The server told no mode.</summary>
    public const byte NoRebirthMode = 255;

    /// <summary>The answer to an action that the server refused.</summary>
    public const byte ActionRefused = 3;

    const byte Success = 1;
    /// <summary>
    /// Bits of the parts byte in ReadVitals; each one set means that its field follows.
    /// </summary>
    const int HasHp = 1, HasMp = 2, HasAbnormal = 4, HasHgp = 8;

    public static Packet Select(uint uid)
    {
        var packet = new Packet(SelectRequest);
        packet.WriteUInt32(uid);
        return packet;
    }

    public static Packet Attack(uint targetUid) => Action(ActionProtocol.ActionKind.Attack, targetUid);
    public static Packet Pickup(uint itemUid) => Action(ActionProtocol.ActionKind.PickUp, itemUid);

    /// <param name="targetUid">0 for none.</param>
    public static Packet UseSkill(uint skillId, uint targetUid) => SkillUseRules.Request(skillId, targetUid != 0, targetUid);

    public static Packet CancelAction() => ActionProtocol.CancelAction();

    public static Packet ConfirmTeleport() => new(TeleportConfirm);

    public static TargetInfo ReadSelect(Packet packet, bool targetIsPlayer)
    {
        // A refusal may come without its error word, which then counts as 0.
        if (packet.ReadUInt8() != Success)
            return new(false, packet.RemainingRead() >= sizeof(ushort) ? packet.ReadUInt16() : (ushort)0, 0, null);
        var uid = packet.ReadUInt32();
        // For a player the flag byte is not even read. For others its lowest bit says whether HP
        // follows.
        var tellsHp = !targetIsPlayer && packet.RemainingRead() > 0 && (packet.ReadUInt8() & 1) != 0;
        // HP flagged but cut off gives null, as if the server had kept it back, and the selection
        // still succeeds.
        return new(true, 0, uid, tellsHp && packet.RemainingRead() >= sizeof(uint) ? packet.ReadUInt32() : null);
    }

    /// <param name="state">0 when no action runs.</param>
    /// <returns>The result, see <see cref="ActionRefused"/>.</returns>
    public static byte ReadActionResponse(Packet packet, out byte state, out ushort error)
    {
        var result = packet.ReadUInt8();
        state = packet.RemainingRead() > 0 ? packet.ReadUInt8() : (byte)0;
        // The error word is read only after a refusal; other results leave it 0 even if more bytes
        // follow.
        error = result == ActionRefused && packet.RemainingRead() >= sizeof(ushort) ? packet.ReadUInt16() : (ushort)0;
        return result;
    }

    public static VitalUpdate ReadVitals(Packet packet)
    {
        // These 7 bytes are in front of the optional fields, and their presence is not checked
        // here.
        var (uid, change, parts) = (packet.ReadUInt32(), packet.ReadUInt16(), packet.ReadUInt8());
        uint? hp = (parts & HasHp) != 0 ? packet.ReadUInt32() : null;
        uint? mp = (parts & HasMp) != 0 ? packet.ReadUInt32() : null;
        // Hunger is read before the abnormal states although its bit is the higher one. With parts
        // 0x0C the 2 bytes of hunger come first, then the 4 of the states; with 0x05 HP is
        // followed directly by the states.
        ushort? hgp = (parts & HasHgp) != 0 ? packet.ReadUInt16() : null;
        return new(uid, change, hp, mp, hgp, (parts & HasAbnormal) != 0 ? packet.ReadUInt32() : null);
    }

    /// <summary>
    /// The initializers run as written, so their order is that of the 36 bytes in the packet;
    /// sorting them otherwise would mix up the values.
    /// </summary>
    public static CharacterStats ReadStats(Packet packet) => new()
    {
        PhyAtkMin = packet.ReadUInt32(), PhyAtkMax = packet.ReadUInt32(), MagAtkMin = packet.ReadUInt32(), MagAtkMax = packet.ReadUInt32(),
        PhyDef = packet.ReadUInt16(), MagDef = packet.ReadUInt16(), HitRate = packet.ReadUInt16(), ParryRate = packet.ReadUInt16(),
        MaxHp = packet.ReadUInt32(), MaxMp = packet.ReadUInt32(), Strength = packet.ReadUInt16(), Intellect = packet.ReadUInt16(),
    };

    static Packet Action(ActionProtocol.ActionKind kind, uint targetUid)
    {
        var packet = ActionProtocol.Start(kind);
        // The byte before the id says whether one follows, so target 0 ends the packet here and no
        // zero id is written.
        packet.WriteUInt8(targetUid == 0 ? ActionProtocol.NoTarget : ActionProtocol.TargetObject);
        if (targetUid != 0)
            packet.WriteUInt32(targetUid);
        return packet;
    }

    public static Packet ResurrectRequest(byte mode)
    {
        // Checked before the packet is made, so that a button's WaitForHelp (0) cannot go out as a
        // request; callers must sort it out beforehand.
        if (mode is not (RiseInTown or RiseHere))
            throw new ArgumentOutOfRangeException(nameof(mode), "0x3053 takes 1 or 2");
        var packet = new Packet(Resurrection);
        packet.WriteUInt8(mode);
        return packet;
    }

    public static Packet ReturnToTown() => ResurrectRequest(RiseInTown);

    /// <summary>
    /// Arguments are evaluated from left to right: id, type, value.
    /// </summary>
    public static StateUpdate ReadState(Packet packet) => new(packet.ReadUInt32(), packet.ReadUInt8(), packet.ReadUInt8());

    public static bool ReadRebirthMode(Packet packet, out byte mode)
    {
        var told = packet.RemainingRead() > 0;
        // NoRebirthMode stands in for an empty packet, so the mode can be used even when the
        // answer is false.
        mode = told ? packet.ReadUInt8() : NoRebirthMode;
        return told;
    }

    public static bool ReadLevelUp(Packet packet, out uint uid)
    {
        // Id 0 comes with false when fewer than 4 bytes remain.
        var told = packet.RemainingRead() >= sizeof(uint);
        uid = told ? packet.ReadUInt32() : 0;
        return told;
    }

    public static bool ReadDamageNumber(Packet packet, out uint uid, out uint damage) => ReadPair(packet, out uid, out damage);

    public static bool ReadItemUseEffect(Packet packet, out uint uid, out uint refItemId) => ReadPair(packet, out uid, out refItemId);

    /// <summary>
    /// Checks for all 8 bytes at once, so a half pair never moves the read position.
    /// </summary>
    static bool ReadPair(Packet packet, out uint first, out uint second)
    {
        var told = packet.RemainingRead() >= 2 * sizeof(uint);
        (first, second) = told ? (packet.ReadUInt32(), packet.ReadUInt32()) : (0, 0);
        return told;
    }
}

/// <summary>Somebody's state of one type changed: life, walk, body and others.</summary>
public readonly record struct StateUpdate(uint UniqueId, byte Type, byte Value)
{
    /// <summary>
    /// Not the opposite of IsDeath: a state of another type, or of type 0 with a value such as 0 or
    /// 3, is neither.
    /// </summary>
    public bool IsAlive => this is { Type: 0, Value: 1 };
    public bool IsDeath => this is { Type: 0, Value: 2 };
}

/// <summary>New HP, MP, a pet's hunger or abnormal states; null for what was not sent.</summary>
public readonly record struct VitalUpdate(uint UniqueId, ushort ChangeType, uint? Hp, uint? Mp, ushort? Hgp, uint? Abnormal);
