using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Messages about buffs: those that begin and end. Further parts have their texts, and how the player ends them.</summary>
public static partial class BuffProtocol
{
    public const ushort Added = 0xB0BD, Traced = 0xB0BE, Removed = 0xB072, RemainTime = 0x3206;

    static readonly int[] TracedExtras = [SkillParams.Code("RPBU"), SkillParams.Code("STDU")];

    /// <exception cref="FormatException">The game files don't know the skill, which decides what follows.</exception>
    public static BuffAdded ReadAdded(Packet packet, GameData data)
    {
        var (target, id, token) = (packet.ReadUInt32(), packet.ReadUInt32(), packet.ReadUInt32());
        var skill = data.Skills?.Get(id) ?? throw new FormatException($"Unknown buff skill {id}");
        var creator = skill.HasAtfe && packet.ReadUInt8() == 1;
        var extraMs = skill.HasGetvExtra ? packet.ReadUInt32() : 0;
        return new(target, id, token, creator, skill.HasHitm ? packet.ReadUInt32() : 0, extraMs);
    }

    /// <summary>Null for one that is cut short or of an unknown skill.</summary>
    public static BuffTraced? ReadTraced(Packet packet, GameData? data)
    {
        const int leastBytes = 14, longestName = 1024;

        if (packet.RemainingRead() < leastBytes)
            return null;
        var (id, token, target) = (packet.ReadUInt32(), packet.ReadUInt32(), packet.ReadUInt32());
        if (!packet.TryReadText(longestName, out var name) || data?.Skills?.Get(id) is not { } skill)
            return null;
        if (!SkillParams.HasAny(skill.Params, TracedExtras))
            return new(id, token, target, name, 0);
        return packet.RemainingRead() < sizeof(uint) ? null : new(id, token, target, name, packet.ReadUInt32());
    }

    /// <summary>The tokens of the buffs that ended.</summary>
    public static uint[] ReadRemoved(Packet packet) => packet.ReadUInt32Array(packet.ReadUInt8());

    public static bool TryReadRemainTime(Packet packet, out uint token, out uint msLeft)
    {
        (token, msLeft) = (0, 0);
        // Those kinds are no buffs.
        if (packet.RemainingRead() < 1 + 2 * sizeof(uint) || packet.ReadUInt8() is 3 or 8 or 9)
            return false;
        (token, msLeft) = (packet.ReadUInt32(), packet.ReadUInt32());
        return true;
    }
}

/// <summary>Somebody got a buff.</summary>
/// <param name="Token">Tells this buff from others of its skill.</param>
/// <param name="ExtraMs">Added to the skill's duration.</param>
public readonly record struct BuffAdded(uint TargetUid, uint SkillId, uint Token, bool IsCreator, uint CasterUid, uint ExtraMs);

/// <summary>A linked buff of the player began, which follows somebody.</summary>
public sealed record BuffTraced(uint SkillId, uint Token, uint TargetUid, string TargetName, uint ExtraMs);
