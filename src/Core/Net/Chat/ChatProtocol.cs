using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>Lines of the chat on their way to the server and back.</summary>
public static partial class ChatProtocol
{
    public const ushort SendRequest = 0x7025, SendResponse = 0xB025, Receive = 0x3026;

    /// <summary>The server wants an empty chat.</summary>
    public const ushort ClearOrder = 0xAA52;

    /// <summary>Results of sending.</summary>
    public const byte Sent = 1, Refused = 2;

    const string Nobody = "???";

    public static string FitText(string? text) => ZyrText.FitPlayerText(text, MaxTextBytes);

    /// <param name="index">From the outbox; 0 when no answer is wanted.</param>
    /// <param name="receiver">Of a whisper.</param>
    public static Packet Say(ChatType type, byte index, string? text, string? receiver = null)
    {
        var packet = new Packet(SendRequest);
        packet.WriteUInt8Array([(byte)type, index]);
        if (type == ChatType.Private)
            packet.WriteAscii(receiver ?? "");
        packet.WritePlayerText(text ?? "", MaxTextBytes);
        return packet;
    }

    public static ChatMessage Read(Packet packet)
    {
        var type = (ChatType)packet.ReadUInt8();
        var isNearby = type is ChatType.All or ChatType.AllGm or ChatType.Npc;
        var speaker = isNearby ? packet.ReadUInt32() : 0;
        var sender = isNearby || type == ChatType.Notice ? null : packet.ReadPlayerText();
        var text = packet.ReadPlayerText();
        ChatAdvanced.ReadExtras(packet, type, out var color, out var record);
        return new()
        {
            Type = type, SenderUniqueId = speaker, Text = text, PacketColor = color, Record = record,
            SenderName = type == ChatType.Global && string.IsNullOrEmpty(sender) ? Nobody : sender,
        };
    }

    /// <returns>See <see cref="Sent"/>; 0 for an empty packet.</returns>
    public static byte ReadSendResult(Packet? packet, out ChatType type, out byte index, out ushort error)
    {
        (type, index, error) = (0, 0, 0);
        if (packet == null || packet.RemainingRead() == 0)
            return 0;
        var result = packet.ReadUInt8();
        if (result == Refused)
        {
            if (packet.RemainingRead() < sizeof(ushort))
                return result;
            error = packet.ReadUInt16();
        }
        if (packet.RemainingRead() > 1)
            (type, index) = ((ChatType)packet.ReadUInt8(), packet.ReadUInt8());
        return result;
    }

    /// <summary>What I said shows when the server has taken it, so its echo doesn't.</summary>
    public static bool DropsMyOwnLine(ChatType type, string? sender, string? myName) =>
        type is not (ChatType.All or ChatType.AllGm or ChatType.Global or ChatType.Notice or ChatType.Npc)
        && !string.IsNullOrEmpty(myName) && sender == myName;

    /// <summary>Notices and what is said at a stall have inputs of their own; in that of the chat everybody would hear them.</summary>
    public static bool IsTypedInChat(ChatType type) => type is not (ChatType.Notice or ChatType.Stall);

    /// <summary>The line as it was typed, for one that has to go back into the input.</summary>
    public static string AsTyped(ChatType type, string? receiver, string? text) =>
        (type == ChatType.Private ? HudRules.WhisperPrefix(receiver) : ChatPrefix.Of(type)) + text;
}
