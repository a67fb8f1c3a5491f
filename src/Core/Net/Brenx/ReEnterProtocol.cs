using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Offers whoever lost the line during an event to come back, or says why he can't.</summary>
public static class ReEnterProtocol
{
    public const ushort Opcode = 0xAAB0, AnswerCtf = 0x74DA, AnswerBa = 0x74DB;
    public const byte EventCtf = 1, EventBa = 2;
    public const byte ReasonOffer = 0, ReasonAfk = 1, ReasonLimit = 3;

    /// <summary>What a box says: each text with its key. An offer is answered with yes or no.</summary>
    public readonly record struct Message(string TitleKey, string Title, string TextKey, string Text, bool YesNo);

    public static bool TryRead(Packet packet, out byte eventId, out byte reason)
    {
        (eventId, reason) = (0, 0);
        if (packet.RemainingRead() < 2)
            return false;
        (eventId, reason) = (packet.ReadUInt8(), packet.ReadUInt8());
        return true;
    }

    /// <summary>Null for an event or a reason that nobody knows.</summary>
    public static Message? Box(byte eventId, byte reason)
    {
        var (prefix, name) = eventId switch
        {
            EventCtf => ("BRENX_GAME_CTF_EVENT_", "Capture The Flag"),
            EventBa => ("BRENX_GAME_BA_EVENT_", "Battle Arena"),
            _ => ("", ""),
        };
        var small = name.ToLowerInvariant();
        return prefix == "" ? null : reason switch
        {
            ReasonOffer => new(prefix + "REENTER_TITLE", name + " Re-Enter", prefix + "REENTER_DESCRIPTION",
                $"You have been disconnected during {small} event, would you like to re-enter?", true),
            ReasonAfk => new(prefix + "AFK_SYSTEM_DETECT_TITLE", name, prefix + "AFK_SYSTEM_DETECT_DESCRIPTION",
                $"You have been disconnected during {small} event by the AFK system.", false),
            ReasonLimit => new(prefix + "ENTER_LIMIT_TITLE", name, prefix + "ENTER_LIMIT_DESCRIPTION",
                $"Cannot re-enter {small} event anymore as you have reached the maximum re-enter limit of 3.", false),
            _ => null,
        };
    }

    public static Packet Answer(byte eventId, bool yes)
    {
        var packet = new Packet(eventId == EventCtf ? AnswerCtf : AnswerBa);
        packet.WriteUInt8(yes ? 1 : 0);
        return packet;
    }
}
