using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>How long the player stays berserk, which stones and effects prolong.</summary>
public static class BerserkTime
{
    public const ushort ItemEffect = 0x325F, ItemEffectEnd = 0x3261;

    /// <summary>The effect whose value is more seconds.</summary>
    public const uint VuveTimeCode = 0x706874;

    const int EquipmentSlots = 13, SocketSlots = 3, StoneSecondsParam = 2, Seconds = 60, Steps = 5;
    const int EffectBytes = 20, EffectEndBytes = 12;

    static readonly string[] Stones =
        ["SKILL_ITEM_ETC_SOCKET_STONE_VUVE_E_03", "SKILL_ITEM_ETC_SOCKET_STONE_VUVE_E_02", "SKILL_ITEM_ETC_SOCKET_STONE_VUVE_E_01"];

    /// <summary>How the panel shows a new number of points.</summary>
    public enum Change { None, Fly, Show }

    /// <param name="time">The effect counts only above 0.</param>
    public static bool ReadEffect(Packet? packet, out uint item, out uint code, out uint value, out int time)
    {
        (item, code, value, time) = (0, 0, 0, 0);
        if (packet == null || packet.RemainingRead() < EffectBytes)
            return false;
        packet.ReadUInt32();
        (item, code, value, time) = (packet.ReadUInt32(), packet.ReadUInt32(), packet.ReadUInt32(), packet.ReadInt32());
        return true;
    }

    public static bool ReadEffectEnd(Packet? packet, out uint item, out uint code)
    {
        (item, code) = (0, 0);
        if (packet == null || packet.RemainingRead() < EffectEndBytes)
            return false;
        packet.ReadUInt32();
        (item, code) = (packet.ReadUInt32(), packet.ReadUInt32());
        return true;
    }

    /// <summary>The time until the bar loses its next point.</summary>
    public static long StepMs(uint bonusSeconds, uint stoneSeconds) => (long)((Seconds + (float)bonusSeconds + stoneSeconds) * 1000 / Steps);

    /// <summary>The seconds that stones in worn items add.</summary>
    public static uint StoneSeconds(IReadOnlyDictionary<byte, ZyrItem>? equipment, Func<uint, SkillInfo?>? skillOf)
    {
        if (equipment == null || skillOf == null)
            return 0;
        var seconds = 0u;
        for (byte slot = 0; slot < EquipmentSlots; slot++)
        {
            if (!equipment.TryGetValue(slot, out var item) || item.IsEmpty)
                continue;
            for (var socket = 0; socket < SocketSlots; socket++)
                if (item.TryGetSocket(socket, out var stone) && stone.Value is not (0 or uint.MaxValue) &&
                    skillOf(stone.Id & 0xFFFF) is { Params.Length: > StoneSecondsParam } skill && IsStone(skill.CodeName))
                    seconds += (uint)skill.Params[StoneSecondsParam];
        }
        return seconds;
    }

    public static bool IsStone(string? codeName) => Stones.Contains(codeName);

    /// <param name="sourceIsCharacter">The points come from somebody, so that orbs can fly.</param>
    public static Change Classify(byte value, VuveCounter counter, bool sourceIsCharacter)
    {
        if (value > counter.Target)
            return sourceIsCharacter ? Change.Fly : Change.Show;
        // A full bar that is spent on going berserk burns down instead.
        var spent = value == 0 && counter is { Target: StateProtocol.MaxVuve, Shown: StateProtocol.MaxVuve };
        return spent ? Change.None : Change.Show;
    }
}
