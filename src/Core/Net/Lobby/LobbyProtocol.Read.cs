/*
 * Parses the lobby's answer: an action byte, a result byte, then an error code or, for a
 * successful list, the characters. TryRead runs TryReadOnce, which passes lists to ReadList and
 * from there to a reader for each group of fields. The packet's read position is shared by them
 * all, so fields must be read in exactly this order. A reason returned by an inner reader travels
 * up unchanged or with the character's index before it, ends the reading and lands in Malformed.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Net;

// Reading the lobby's answer. Each step gives the reason why it cannot go on, or null.
public static partial class LobbyProtocol
{
    const int ItemBytes = 5;

    /// <summary>
    /// False with a reason in <see cref="LobbyActionResult.Malformed"/> when the answer makes no sense.
    /// </summary>
    /// <param name="infoStyle">
    /// Whether list records carry their two further fields. Servers don't always do what they announce: a list that does
    /// not come out even is read in the other style too.
    /// </param>
    public static bool TryRead(Packet? packet, out LobbyActionResult result, bool infoStyle)
    {
        // Bytes before the current position may have been read already, so a second attempt must
        // return here and not to the packet's beginning.
        var start = packet is null ? 0 : packet.GetBytes().Length - packet.RemainingRead();
        var read = TryReadOnce(packet, out result, infoStyle);
        // Action and Success are set before the list is read, so a malformed list also gets past
        // this test and is tried again.
        if (result is not { Success: true, Action: ActionList } || (read && result.TrailingBytes == 0))
            return read;
        packet!.SeekRead(start, SeekOrigin.Begin);
        // The other style replaces the first result only if it uses up the packet. One character
        // with the further fields, read without them, leaves 6 bytes over; the second reading
        // takes these and ends at 0. If neither comes out even, the first result stands with its
        // reason or its trailing bytes.
        if (!TryReadOnce(packet, out var other, !infoStyle) || other.TrailingBytes != 0)
            return read;
        result = other;
        return true;
    }

    /// <summary>
    /// Each attempt fills a new result, so nothing of a first reading gets into the second.
    /// </summary>
    static bool TryReadOnce(Packet? packet, out LobbyActionResult result, bool infoStyle)
    {
        result = new();
        if (packet is null || packet.RemainingRead() < 2)
        {
            result.Malformed = packet is null ? "no packet" : "shorter than action and result";
            return false;
        }
        result.Action = packet.ReadUInt8();
        result.Success = packet.ReadUInt8() == 1;
        // A refusal without these two bytes is still accepted; its ErrorCode is then not set here.
        if (!result.Success && packet.RemainingRead() >= sizeof(ushort))
            result.ErrorCode = packet.ReadUInt16();
        if (result is { Success: true, Action: ActionList })
            result.Malformed = ReadList(packet, result.Characters, infoStyle);
        if (result.Malformed is not null)
        {
            // Characters read before the bad record are dropped too, so a failed reading never
            // hands out half a list.
            result.Characters.Clear();
            return false;
        }
        result.TrailingBytes = packet.RemainingRead();
        return true;
    }

    static string? ReadList(Packet packet, List<LobbyCharacter> characters, bool infoStyle)
    {
        if (packet.RemainingRead() < 1)
            return "list without a count";
        var count = packet.ReadUInt8();
        if (count > MaxCharacters)
            return $"{count} characters (at most {MaxCharacters})";
        for (var i = 0; i < count; i++)
        {
            var character = new LobbyCharacter();
            // Null means success here, so ?? goes on to the further fields only after the record
            // itself was read.
            var reason = ReadCharacter(packet, character) ?? (infoStyle ? ReadInfoStyle(packet, character) : null);
            if (reason is not null)
                return $"character {i}: {reason}";
            characters.Add(character);
        }
        return null;
    }

    static string? ReadCharacter(Packet packet, LobbyCharacter character)
    {
        // Four bytes of id and two of the name's length.
        if (packet.RemainingRead() < 6)
            return "short";
        character.RefObjId = packet.ReadUInt32();
        if (ReadString(packet, out var name) is { } badName)
            return badName;
        if (name.Length == 0)
            return "empty name";
        character.Name = name;

        // The fixed fields up to the delete flag: 1 + 1 + 8 + 2 + 2 + 2 + 4 + 4 + 1 = 25 bytes.
        if (packet.RemainingRead() < 25)
            return "short after the name";
        character.Scale = packet.ReadUInt8();
        character.Level = packet.ReadUInt8();
        character.Exp = packet.ReadUInt64();
        character.Strength = packet.ReadUInt16();
        character.Intellect = packet.ReadUInt16();
        character.StatPoints = packet.ReadUInt16();
        character.Hp = packet.ReadUInt32();
        character.Mp = packet.ReadUInt32();
        character.IsDeleting = packet.ReadUInt8() != 0;
        if (character.IsDeleting)
        {
            if (packet.RemainingRead() < sizeof(uint))
                return "short delete time";
            character.DeleteMinutes = packet.ReadUInt32();
        }

        // Class and flag take two of these; at least one more byte follows whatever the flag says.
        if (packet.RemainingRead() < 3)
            return "short guild fields";
        character.GuildMemberClass = packet.ReadUInt8();
        if (packet.ReadUInt8() != 0)
        {
            // Unlike the character's own name, this one may be empty.
            if (ReadString(packet, out var guild) is { } badGuild)
                return badGuild;
            character.GuildRenameName = guild;
        }

        if (packet.RemainingRead() < 2)
            return "short academy/items";
        character.AcademyMemberClass = packet.ReadUInt8();
        return ReadItems(packet, character.Equipment, MaxEquipment, "equipment")
            ?? ReadItems(packet, character.Avatars, MaxAvatars, "avatars");
    }

    static string? ReadInfoStyle(Packet packet, LobbyCharacter character)
    {
        if (packet.RemainingRead() < 6)
            return "short skill points / region";
        character.HasInfoStyle = true;
        character.RemainSkillPoints = packet.ReadUInt32();
        character.RegionId = packet.ReadUInt16();
        return null;
    }

    static string? ReadString(Packet packet, out string text)
    {
        text = "";
        if (packet.RemainingRead() < sizeof(ushort))
            return "no string length";
        var length = packet.ReadUInt16();
        // The length comes from the packet, so it is checked against the limit and the bytes left
        // before any text is read.
        if (length > MaxNameBytes)
            return $"string of {length} bytes";
        if (length > packet.RemainingRead())
            return "string cut short";
        text = packet.ReadText(length);
        return null;
    }

    static string? ReadItems(Packet packet, List<LobbyItem> items, int maximum, string what)
    {
        if (packet.RemainingRead() < 1)
            return $"no {what} count";
        var count = packet.ReadUInt8();
        if (count > maximum)
            return $"{count} {what} (at most {maximum})";
        // Checked once for the whole block: 9 items need 45 bytes.
        if (packet.RemainingRead() < count * ItemBytes)
            return $"{what} cut short";
        // C# evaluates arguments from left to right, which keeps the four-byte value before the
        // single byte.
        for (var i = 0; i < count; i++)
            items.Add(new(packet.ReadUInt32(), packet.ReadUInt8()));
        return null;
    }
}
