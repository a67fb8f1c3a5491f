/*
 * Defines the messages of the secondary passcode, the test for a valid code and the settings
 * behind the window. The builders for the gateway and the agent server share WithCode, which
 * returns null for an invalid code before a packet exists. TryRead turns an incoming packet into a
 * Message that either opens the window in a mode or answers a request. Codes travel as character
 * buffers with a separate length, and WriteCode puts them into the packet digit by digit without
 * making a string.
 */
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>
/// The second code of six digits that can protect an account: its messages and the rules of its window.
/// Digits are kept in buffers that are wiped, never in texts.
/// </summary>
public static partial class SecondaryPasscode
{
    public const ushort Opcode = 0xAABD, GatewayRequestOpcode = 0x123D, AgentRequestOpcode = 0x74E8;
    public const byte TypeWindow = 0, TypeAnswer = 1;
    /// <summary>
    /// These are also the values a window message carries. TryRead accepts everything up to
    /// ModeChangeNew, so that one must remain the highest.
    /// </summary>
    public const byte ModeCreate = 0, ModeUnlock = 1, ModeChangeOld = 2, ModeChangeNew = 3;
    public const byte ActionCreate = 0, ActionUnlock = 1, ActionChange = 2, ActionAsk = 3;
    public const byte CodeCreated = 1, CodeUnlocked = 2, CodeChanged = 3;
    /// <summary>
    /// The numbers overlap with the success codes, so Ok has to be looked at first: code 2 means
    /// unlocked when Ok is 1 and a wrong passcode otherwise.
    /// </summary>
    public const byte ErrorInvalid = 1, ErrorWrong = 2, ErrorChange = 3;
    public const int CodeLength = 6;

    /// <summary>A refused login this soon after the window message is not told: the window shows instead.</summary>
    public const int HideLoginMessageMs = 3000;

    public const string EnableSetting = "SECONDARY_PASSCODE_ENABLE";
    public const string ResetSetting = "SECONDARY_PASSCODE_ENABLE_RESET_BUTTON";
    public const string ResetLinkSetting = "SECONDARY_PASSCODE_RESET_BUTTON_LINK";
    public const int MaxLink = 512;

    /// <summary>Opens the window, or answers a request.</summary>
    /// <param name="A">This and the next are numbers for the text of a failure.</param>
    public readonly record struct Message(byte Type, byte Mode, byte Ok, byte Code, byte A, byte B)
    {
        public bool IsWindow => Type == TypeWindow;
        public bool IsAnswer => Type == TypeAnswer;
    }

    public static bool Enabled(ClientSettings? settings) => BrenxSwitches.IsOne(settings, EnableSetting);
    public static bool ResetEnabled(ClientSettings? settings) => BrenxSwitches.IsOne(settings, ResetSetting);

    public static string? ResetLink(ClientSettings? settings) =>
        ResetEnabled(settings) ? SafeLink(settings!.GetString(ResetLinkSetting, "")) : null;

    /// <summary>The link itself when it is a plain web link, else null.</summary>
    public static string? SafeLink(string? link)
    {
        if (link is not { Length: <= MaxLink })
            return null;
        var host = link.StartsWith("https://", StringComparison.Ordinal) ? link.AsSpan(8)
            : link.StartsWith("http://", StringComparison.Ordinal) ? link.AsSpan(7)
            : [];
        return host is [not '/', ..] && link.All(c => c is > ' ' and < '\x7F' and not ('"' or '\\')) ? link : null;
    }

    /// <summary>
    /// The length must be exactly 6, while the buffer may be larger. Both are tested before the
    /// slice, which would throw on a short buffer.
    /// </summary>
    public static bool IsValidCode(char[]? code, int length) =>
        length == CodeLength && code is { Length: >= CodeLength }
        && code.AsSpan(0, CodeLength).IndexOfAnyExceptInRange('0', '9') < 0;

    /// <summary>
    /// Takes a code that IsValidCode has passed and does not check it again. It writes eight bytes:
    /// a 16-bit length and one ASCII byte per digit, so '7' goes out as 55.
    /// </summary>
    public static void WriteCode(Packet packet, char[] code)
    {
        packet.WriteUInt16(CodeLength);
        foreach (var digit in code.AsSpan(0, CodeLength))
            packet.WriteUInt8((byte)digit);
    }

    public static Packet? GatewayCreate(char[]? code, int length) => WithCode(GatewayRequestOpcode, ActionCreate, code, length);

    public static Packet? GatewayUnlock(char[]? code, int length, bool remember)
    {
        var packet = WithCode(GatewayRequestOpcode, ActionUnlock, code, length);
        // The flag follows the code; for an invalid code there is no packet and null is returned.
        packet?.WriteUInt8(remember ? 1 : 0);
        return packet;
    }

    public static Packet AgentAsk()
    {
        var packet = new Packet(AgentRequestOpcode);
        packet.WriteUInt8(ActionAsk);
        return packet;
    }

    public static Packet? AgentCreate(char[]? code, int length) => WithCode(AgentRequestOpcode, ActionCreate, code, length);

    public static Packet? AgentChange(char[]? oldCode, int oldLength, char[]? newCode, int newLength, bool forget)
    {
        // Checked up front because WriteCode below would take the new code unchecked. The body is
        // the action, the old code, the new code and the flag, 18 bytes in all.
        if (!IsValidCode(newCode, newLength))
            return null;
        var packet = WithCode(AgentRequestOpcode, ActionChange, oldCode, oldLength);
        if (packet is null)
            return null;
        WriteCode(packet, newCode!);
        packet.WriteUInt8(forget ? 1 : 0);
        return packet;
    }

    /// <summary>
    /// On false the message is default, and its IsWindow is true because TypeWindow is 0. Test the
    /// return value before the message.
    /// </summary>
    public static bool TryRead(Packet? packet, out Message message)
    {
        message = default;
        if (packet is not { Opcode: Opcode } || packet.RemainingRead() < 2)
            return false;
        switch (packet.ReadUInt8())
        {
            // An answer needs four bytes after its type; a shorter one falls through to false.
            case TypeAnswer when packet.RemainingRead() >= 4:
                message = new(TypeAnswer, 0, packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt8());
                return true;
            // The guard itself reads the mode, and does so only for a window message. A mode above
            // 3 gives false.
            case TypeWindow when packet.ReadUInt8() is <= ModeChangeNew and var mode:
                message = new(TypeWindow, mode, 0, 0, 0, 0);
                return true;
            default:
                return false;
        }
    }

    static Packet? WithCode(ushort opcode, byte action, char[]? code, int length)
    {
        if (!IsValidCode(code, length))
            return null;
        var packet = new Packet(opcode);
        packet.WriteUInt8(action);
        WriteCode(packet, code!);
        return packet;
    }
}
