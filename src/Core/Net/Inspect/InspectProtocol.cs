using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What another player wears.</summary>
/// <param name="Slots">In the order of the answer; of two for one place, the later one counts.</param>
public sealed record InspectAnswer(string Name, int ItemPoints, List<InspectSlot> Slots);

/// <param name="Slot">0 to 12 is equipment, 13 to 17 avatar.</param>
public readonly record struct InspectSlot(byte Slot, ZyrItem Item);

/// <summary>Asks what another player wears, and reads the answer.</summary>
public static partial class InspectProtocol
{
    /// <summary>The request shares its number with that of free fights; its first byte tells them apart.</summary>
    public const ushort Ask = ActionProtocol.PvpModeRequest, Answer = 0x5038;
    public const byte AskSig = 255, AskType = 0, AnswerType = 0;
    public const int EquipSlots = 13, AvatarBase = 13, AvatarSlots = 5, TotalSlots = 18;

    /// <summary>A place, and a number that nobody needs.</summary>
    public const int SlotHead = 5;

    public static Packet Request(string? targetName)
    {
        var packet = new Packet(Ask);
        packet.WriteUInt8(AskSig);
        packet.WriteUInt8(AskType);
        packet.WriteAscii(targetName ?? "");
        return packet;
    }

    /// <summary>Null for a refusal and for what ends too early. A damaged item ends the list.</summary>
    public static InspectAnswer? Read(Packet? packet, GameData? data)
    {
        if (packet == null || packet.RemainingRead() < 1 || packet.ReadUInt8() != AnswerType ||
            !packet.TryReadText(ushort.MaxValue, out var name) || packet.RemainingRead() < sizeof(int))
            return null;
        var answer = new InspectAnswer(name, packet.ReadInt32(), []);
        while (data != null && packet.RemainingRead() >= SlotHead)
        {
            var slot = packet.ReadUInt8();
            packet.ReadUInt32();
            try
            {
                answer.Slots.Add(new(slot, ItemReader.Read(packet, data)));
            }
            catch (Exception failure) when (failure is FormatException or EndOfStreamException or IndexOutOfRangeException or ArgumentException)
            {
                break;
            }
        }
        return answer;
    }
}
