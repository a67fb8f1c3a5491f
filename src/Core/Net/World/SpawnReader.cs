using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Reads what appears around the player.</summary>
public static partial class SpawnReader
{
    public const ushort SingleSpawn = 0x3015, SingleDespawn = 0x3016;

    /// <summary>Many at once come in pieces between a begin and an end.</summary>
    public const ushort GroupBegin = 0x3017, GroupEnd = 0x3018, GroupData = 0x3019;

    /// <param name="own">The player's own buffs carry the time left.</param>
    public static void ReadBuffs(Packet packet, GameData data, List<Buff> buffs, bool own)
    {
        for (int left = packet.ReadUInt8(); left > 0; left--)
        {
            var id = packet.ReadUInt32();
            var skill = data.Skills?.Get(id) ?? throw new FormatException($"Unknown buff skill {id}");
            var isActive = skill.Activity != 0;
            buffs.Add(new(id,
                Token: isActive ? packet.ReadUInt32() : 0,
                Duration: isActive && own ? packet.ReadUInt32() : 0,
                IsCreator: skill.HasAtfe && packet.ReadUInt8() == 1));
        }
    }
}
