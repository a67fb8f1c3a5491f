using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Reads what appears around the player.</summary>
public static partial class SpawnReader
{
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
