/*
 * Decides whether a wish to use a skill becomes a request, a message or nothing, and builds the
 * request packets. Decide looks at the player's own state first, then hands the target to
 * CheckTarget, which asks PkRules about players and pets, and last picks the uid to send. The
 * outcome is a SkillDecision; Request writes the packet for a cast with or without a target
 * object, PointRequest the one for a place, and both begin with Start. Nothing is kept between
 * calls: state comes in as arguments, and the code tables are only read.
 */
using System.Numerics;
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Whether and how the player's skill becomes a request.</summary>
public static partial class SkillUseRules
{
    /// <summary>Bits of <see cref="SkillInfo.TargetColumns"/>.</summary>
    public const ushort TargetRequired = 1, TypeCreature = 2, TypeLand = 4, TypeBuilding = 8, AnyGroup = 0xFF0;

    const byte EventMonsterFlags = 7;
    const byte PassiveActivity = 0, PatientActivity = 2;
    const int HarmlessKind = 4;

    /// <summary>
    /// Converted once by SkillParams.Code, so that a skill's numeric parameters can be compared
    /// without handling strings at each use.
    /// </summary>
    static readonly int[]
        OffensiveCodes = Codes("att", "pdmg", "ck", "hitm", "terd", "thrd", "fz", "fb", "es", "bu", "ps", "zb", "tnt2", "lfst", "se", "rt", "sl", "fe",
            "my", "bl", "dn", "st", "ds", "ca", "cssr", "csit", "cspd", "csmd", "cshp", "csmp", "tb"),
        NotOffensiveCodes = Codes("abnb"),
        TeleportCodes = Codes("tele", "tel2");

    /// <param name="c">Null when nothing is known about fights between players.</param>
    /// <param name="target">Of a player or pet.</param>
    /// <param name="selectedUid">0 for nothing.</param>
    /// <param name="forced">The player wants to attack the innocent.</param>
    public static SkillDecision Decide(
        SkillInfo? skill, in SkillUser me, PkContext? c, SkillTargetKind kind, PkCharacter? target, uint selectedUid, bool forced)
    {
        if (skill == null)
            return SkillDecision.Silent;
        if (PkRules.UntouchableRefuses(me.BodyState))
            return SkillDecision.Message(UntouchableCode);
        // The order of these checks picks the answer when several apply: a rider whose skill cools
        // down reads about the cool-down, and a skill that isn't his stays silent even while he
        // rides.
        if (me.CoolingDown)
            return SkillDecision.Message(CoolingDownCode);
        if (me.NotMine)
            return SkillDecision.Silent;
        if (me.Riding)
            return SkillDecision.Message(RidingCode);
        if (skill.Activity == PassiveActivity)
            return SkillDecision.Silent;
        // Send means only that nothing speaks against the target. That decision is dropped, and
        // the real one is formed below.
        if (CheckTarget(skill, me, c, kind, target, forced, IsOffensive(skill)) is { Verdict: not SkillVerdict.Send } objection)
            return objection;
        var columns = skill.TargetColumns;
        // Of the four low bits, exactly 1 and 2 must be set: columns 3 with nothing selected gives
        // the message, while 7, which allows land too, goes on.
        if (selectedUid == 0 && (columns & (TargetRequired | TypeCreature | TypeLand | TypeBuilding)) == (TargetRequired | TypeCreature))
            return SkillDecision.Message(NoTargetCode);
        // Only this activity waits for a running action; other skills go out in spite of it.
        if (me.ActionBusy && skill.Activity == PatientActivity)
            return SkillDecision.Silent;
        // Columns 0x011 aim at the selection, 0x001 at the player himself, because no group bit is
        // set.
        var uid = (columns & AnyGroup) != 0 ? selectedUid : me.MyUid;
        // Send drops the uid when no target is required, but Teleport keeps it.
        return IsTeleport(skill) ? SkillDecision.Teleport(uid) : SkillDecision.Send((columns & TargetRequired) != 0, uid);
    }

    /// <summary>What speaks against a target; a request without one when nothing does.</summary>
    public static SkillDecision CheckTarget(
        SkillInfo? skill, in SkillUser me, PkContext? c, SkillTargetKind kind, PkCharacter? target, bool forced, bool offensive)
    {
        var fine = SkillDecision.Send(false, 0);
        // Without a context there is nothing to judge by, so the target passes.
        if (skill == null || c == null)
            return fine;
        if (kind == SkillTargetKind.EventMonster)
            return !offensive || PkRules.EventMonsterAttackable(EventMonsterFlags) ? fine : SkillDecision.Silent;
        if (kind is not (SkillTargetKind.Player or SkillTargetKind.Cos))
            return fine;
        // A player or pet about whom nothing is known is refused without a word.
        if (target == null)
            return SkillDecision.Silent;
        if (kind == SkillTargetKind.Player)
        {
            // IsWrongFriend compares only the highest of the low eight flag bits: 6 and 4 both
            // yield 4 and count as one side.
            if (!offensive)
                return IsWrongFriend(skill, me, c, target) ? SkillDecision.Message(WrongTargetCode) : fine;
            // The party is looked at second, so its message appears only for a member whom
            // PlayerCanAttack lets through.
            return !PkRules.PlayerCanAttack(c, target, forced) ? SkillDecision.Silent
                : target.InMyParty ? SkillDecision.Message(PartyMemberCode)
                : fine;
        }
        if (!offensive)
            return fine;
        // A forced attack on a pet skips CosCanAttack; only an owner in the party stops it.
        if (forced)
            return target.Owner is { InMyParty: true } ? SkillDecision.Message(PartyMemberCosCode) : fine;
        return PkRules.CosCanAttack(c, target, forced) ? fine : SkillDecision.Silent;
    }

    /// <summary>
    /// One offensive code isn't enough: a first parameter of 4 or any code of NotOffensiveCodes
    /// overrules it.
    /// </summary>
    public static bool IsOffensive(SkillInfo? s) =>
        s != null && (s.TargetColumns & TargetRequired) != 0 &&
        s.Params is not [HarmlessKind, ..] && !SkillParams.HasAny(s.Params, NotOffensiveCodes) && SkillParams.HasAny(s.Params, OffensiveCodes);

    public static bool IsTeleport(SkillInfo? s) => SkillParams.HasAny(s?.Params, TeleportCodes);

    /// <summary>Of the low eight.</summary>
    public static int HighestBit(int flags) => (flags & 0xFF) is not 0 and var low ? 1 << BitOperations.Log2((uint)low) : 0;

    /// <summary>
    /// The uid follows only the TargetObject form, so the form byte and the length of the packet
    /// must change together.
    /// </summary>
    public static Packet Request(uint skillId, bool withTarget, uint target)
    {
        var packet = Start(skillId, withTarget ? ActionProtocol.TargetObject : ActionProtocol.NoTarget);
        if (withTarget)
            packet.WriteUInt32(target);
        return packet;
    }

    public static Packet PointRequest(uint skillId, ushort region, float x, float y, float z)
    {
        var packet = Start(skillId, ActionProtocol.TargetPoint);
        packet.WriteUInt16(region);
        // Fractions are cut towards zero, 12.9 to 12 and -12.9 to -12. NaN fails the range test
        // and goes out as int.MinValue.
        packet.WriteInt32Array<int>([Truncate(x), Truncate(y), Truncate(z)]);
        return packet;
    }

    /// <summary>The least number for what doesn't fit.</summary>
    static int Truncate(float value) => value is >= int.MinValue and < -(float)int.MinValue ? (int)value : int.MinValue;

    static Packet Start(uint skillId, byte targetForm)
    {
        var packet = ActionProtocol.Start(ActionProtocol.ActionKind.Skill);
        packet.WriteUInt32(skillId);
        packet.WriteUInt8(targetForm);
        return packet;
    }

    /// <summary>Help goes only to whoever stands on my side.</summary>
    static bool IsWrongFriend(SkillInfo skill, in SkillUser me, PkContext c, PkCharacter target) =>
        (skill.TargetColumns & (TargetRequired | TypeLand)) == TargetRequired && !me.IsGm && !target.InMyParty
        && (HighestBit(PkRules.Flags(c, c.Me)) != HighestBit(PkRules.Flags(c, target))
            || target != c.Me && PkRules.PlayerCanAttack(c, target, forced: false));

    static int[] Codes(params string[] letters) => Array.ConvertAll(letters, SkillParams.Code);
}

/// <summary>What becomes of a wish to use a skill; a teleport still needs a place.</summary>
public enum SkillVerdict : byte { Silent, Message, Send, Teleport }

/// <param name="Code">Of the server's list of messages.</param>
public readonly record struct SkillDecision(SkillVerdict Verdict, ushort Code, bool WithTarget, uint Target)
{
    /// <summary>
    /// Relies on Silent being the enum's zero value; another first member would change what default
    /// means.
    /// </summary>
    public static SkillDecision Silent => default;

    public static SkillDecision Message(ushort code) => new(SkillVerdict.Message, code, false, 0);
    /// <summary>
    /// A target of 0 keeps all sends without a target equal, as records compare every field.
    /// </summary>
    public static SkillDecision Send(bool withTarget, uint target) => new(SkillVerdict.Send, 0, withTarget, withTarget ? target : 0);
    public static SkillDecision Teleport(uint target) => new(SkillVerdict.Teleport, 0, false, target);

    public override string ToString() => Verdict switch
    {
        SkillVerdict.Message => $"{Verdict} 0x{Code:X4}",
        SkillVerdict.Send => WithTarget ? $"{Verdict} → {Target}" : $"{Verdict} (no target)",
        _ => Verdict.ToString(),
    };
}

/// <summary>The player at the moment when he uses a skill.</summary>
/// <param name="NotMine">He neither learned it nor has an item that grants it.</param>
/// <param name="ActionBusy">Another action runs.</param>
public readonly record struct SkillUser(uint MyUid, byte BodyState, bool CoolingDown, bool NotMine, bool Riding, bool IsGm, bool ActionBusy);

/// <summary>What the player selected; he may be a player of his own.</summary>
public enum SkillTargetKind : byte { None, Player, Cos, Other, EventMonster }
