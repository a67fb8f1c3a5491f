/*
 * Builds the packets that rename a character or guild on a merged server, and reads the server's
 * answers and pushes. A reply goes through TryReadRenameAnswer into a RenameAnswer, which
 * RefusalText turns into words. For unasked packets, IsPush looks just at opcode, size and first
 * byte, and TryReadRelist or TryReadNotice then does the real parsing. The readers move the
 * packet's read position, so a packet must be handed over at its start and read once. No state is
 * kept between calls.
 */
using KestravaSecurityApi;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>Merged servers, where names that clash must change, and what the server pushes into the lobby.</summary>
public static partial class LobbyUnity
{
    /// <summary>
    /// RenameRequest serves renames and the guild name check alike; the action byte that leads the
    /// body tells them apart.
    /// </summary>
    public const ushort RenameRequest = 0x7450, RenameResponse = 0xB450, BillingNotice = 0x6902;

    /// <summary>A push on the lobby's answer that asks for the list anew.</summary>
    public const byte ActionRelist = 6;
    public const byte RenameCharacter = 1, RenameGuild = 2, CheckGuildName = 3;
    public const ushort NameTakenCode = 1040;
    /// <summary>
    /// IsPush refuses longer bodies; one of exactly 4096 bytes still passes.
    /// </summary>
    public const int MaxPushBytes = 4096;

    const int RelistTextLimit = 65;

    /// <summary>
    /// Writes the action, the present name and the new name, in that order. CheckGuildName is
    /// refused here because its packet carries one name, see CheckGuild.
    /// </summary>
    public static Packet Rename(byte action, string characterName, string? newName)
    {
        if (action is not (RenameCharacter or RenameGuild))
            throw new ArgumentOutOfRangeException(nameof(action));
        // Cleaned before the check, so the name that is measured is the one that is sent. A null
        // becomes an empty name, which the minimum of 0 lets through.
        var name = Sanitize(newName);
        RequireName(characterName, 1);
        RequireName(name, 0);
        var packet = new Packet(RenameRequest);
        packet.WriteUInt8(action);
        packet.WriteAscii(characterName);
        packet.WriteAscii(name);
        return packet;
    }

    /// <summary>
    /// An empty guild name passes, while null throws.
    /// </summary>
    public static Packet CheckGuild(string guildName)
    {
        RequireName(guildName, 0);
        var packet = new Packet(RenameRequest);
        packet.WriteUInt8(CheckGuildName);
        packet.WriteAscii(guildName);
        return packet;
    }

    /// <summary>
    /// The minimum counts characters but the maximum counts bytes in the players' code page, so a
    /// name that looks short enough by its Length can still be refused.
    /// </summary>
    public static void RequireName(string? name, int minimum)
    {
        if (name is null || name.Length < minimum || ByteCount(name) > LobbyProtocol.MaxNameBytes)
            throw new ArgumentException("Invalid name", nameof(name));
    }

    /// <summary>
    /// Each quote or semicolon becomes one space, so the length in characters stays the same: a'b;c
    /// turns into a b c.
    /// </summary>
    public static string Sanitize(string? name) => (name ?? "").Replace('"', ' ').Replace('\'', ' ').Replace(';', ' ');

    /// <summary>
    /// On false, Malformed holds the reason and the answer keeps what was read until then.
    /// </summary>
    public static bool TryReadRenameAnswer(Packet? packet, out RenameAnswer answer)
    {
        answer = new();
        if (packet is null || packet.RemainingRead() < 2)
        {
            answer.Malformed = "shorter than its action and result";
            return false;
        }
        answer.Action = packet.ReadUInt8();
        answer.Result = packet.ReadUInt8();
        // A success or an unknown action is complete without a code. ErrorCode then stays 0, for
        // which RefusalText has no words.
        if (answer.Success || answer.Action is not (RenameCharacter or RenameGuild or CheckGuildName))
            return true;
        if (packet.RemainingRead() < sizeof(ushort))
        {
            answer.Malformed = "a refusal without its code";
            return false;
        }
        answer.ErrorCode = packet.ReadUInt16();
        return true;
    }

    /// <summary>
    /// The return value says whether the packet was readable, success whether the server agreed.
    /// Test the return value first: success can be true although the text after it failed to read.
    /// </summary>
    public static bool TryReadRelist(Packet? packet, out bool success, out ushort code)
    {
        (success, code) = (false, 0);
        if (packet is null || packet.RemainingRead() < 2 || packet.ReadUInt8() != ActionRelist)
            return false;
        success = packet.ReadUInt8() == 1;
        if (success)
            return packet.TryReadText(RelistTextLimit - 1, out _);
        if (packet.RemainingRead() < sizeof(ushort))
            return false;
        code = packet.ReadUInt16();
        return true;
    }

    public static bool TryReadNotice(Packet? packet, out BillingNoticeInfo notice)
    {
        // Six bytes are the two single bytes and the 32-bit value, read in the order of the
        // record's parameters.
        var isWhole = packet is not null && packet.RemainingRead() >= 6;
        notice = isWhole ? new(packet!.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt32()) : default;
        return isWhole;
    }

    /// <summary>Whether the server sent the packet unasked, for the lobby to act on.</summary>
    public static bool IsPush(ushort opcode, byte[]? body) => body is { Length: <= MaxPushBytes } && opcode switch
    {
        BillingNotice => true,
        AgentProtocol.CharacterActionResponse => body is [ActionRelist, ..],
        _ => false,
    };

    /// <summary>Null when there is nothing to say.</summary>
    public static string? RefusalText(RenameAnswer? answer, Func<string, string?>? text)
    {
        if (answer is null || answer.Success || answer.Action is not (RenameCharacter or RenameGuild))
            return null;
        var guild = answer.Action == RenameGuild;
        // Codes 2 to 5 share one general text that shows the result byte, not the code: result 2
        // ends in (S2). Code 1040 has no arm and gives null.
        return answer.ErrorCode switch
        {
            >= 2 and <= 5 => $"{Text(text, "UIIT_MSG_PARTYERR_UNKNOWN_ERROR")}(S{answer.Result})",
            6 => Text(text, guild ? "UIIT_MSG_GUILDERR_SAME_GUILDNAME_EXIST" : "UIO_MSG_ERROR_ID"),
            7 or 8 => Text(text, guild ? "UIIT_MSG_GUILD_NOT_CREATE" : "UIO_SMERR_NOT_ALLOWED_CHARNAME"),
            _ => null,
        };
    }

    /// <param name="toLocal">Turns Unix seconds into the player's time; the system's own way when missing.</param>
    public static string NoticeText(BillingNoticeInfo notice, Func<string, string?>? text, Func<uint, DateTime>? toLocal = null)
    {
        if (notice.Kind >= 3)
            return "";
        switch (notice.Sort)
        {
            // Value is Unix seconds here. The largest uint still falls in the year 2106, so the
            // conversion stays within DateTime's range.
            case 1 or 2:
                var at = toLocal?.Invoke(notice.Value) ?? DateTimeOffset.FromUnixTimeSeconds(notice.Value).LocalDateTime;
                // Numbers and their unit words fill the places in pairs, so both lists must keep
                // the same order.
                var date = LobbyText.Format("%d%s %d%s %d%s %d%s %d%s %d%s",
                    at.Year, Text(text, "PARAM_YEAR"), at.Month, Text(text, "PARAM_MONTH"), at.Day, Text(text, "PARAM_DAY"),
                    at.Hour, Text(text, "PARAM_HOUR"), at.Minute, Text(text, "PARAM_MINUTE"), at.Second, Text(text, "PARAM_SECOND"));
                return LobbyText.Format(Text(text, "UIBT_BILLINGINFO_EXPIRATION_DATE"), date);
            case 3 or 4:
                return LobbyText.Format(Text(text, "UIBT_BILLINGINFO_REMAINED_POINT"), notice.Value);
            case 5:
                return LobbyText.Format("TIME_LIMITED_FREEUSER : %d", notice.Value);
            case 6:
                return LobbyText.Format("LEVEL_LIMITED_FREEUSER : %d", notice.Value);
            default:
                return "";
        }
    }

    static string Text(Func<string, string?>? text, string key) => LobbyText.Clean(text?.Invoke(key));

    /// <summary>
    /// Shared by RequireName and CheckNewName, so that both measure a name alike.
    /// </summary>
    static int ByteCount(string name) => ZyrText.CodePage(ZyrText.PlayerTextCodePage).GetByteCount(name);
}

/// <summary>The server's word on a forced rename.</summary>
public sealed class RenameAnswer
{
    public byte Action { get; set; }
    public byte Result { get; set; }
    public bool Success => Result == 1;
    public ushort ErrorCode { get; set; }

    /// <summary>Why the answer was unreadable.</summary>
    public string? Malformed { get; set; }
}

/// <summary>What the account has left.</summary>
public readonly record struct BillingNoticeInfo(byte Kind, byte Sort, uint Value);
