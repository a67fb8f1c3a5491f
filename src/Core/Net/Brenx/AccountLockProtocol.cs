using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>
/// A second password, with which a player locks his account against trading, stalls and moves of items. It is only ever
/// tested and written into its request, never kept here.
/// </summary>
public static class AccountLockProtocol
{
    public const ushort StateOpcode = 0xAA0B, RequestOpcode = 0x74CC;
    public const byte StateFull = 0, StateLocked = 1, StateForce = 2;
    public const byte ActionCreate = 0, ActionUnlock = 1, ActionLock = 2, ActionChange = 3;

    /// <summary>Why the server opens the window: a password has to be made, or typed.</summary>
    public const byte ReasonCreate = 0, ReasonVerify = 1;

    public const byte DefaultMin = 6, DefaultMax = 12, MaxPassword = 23;

    /// <summary>Least seconds between two requests.</summary>
    public const double RequestGapSeconds = 1;

    public const string NumericErrorKey = "BRENX_MSG_ACCOUNT_LOCK_PIN_CODE_NUMERIC_ERROR", NumericErrorText = "Password must contain numbers only.";
    public const string LengthErrorKey = "BRENX_MSG_ACCOUNT_LOCK_PIN_CODE_LENGTH_ERROR", LengthErrorText = "Pin code should be between 6 and 12 digits.";
    public const string NoMatchKey = "BRENX_MSG_ACCOUNT_LOCK_PIN_CODE_NO_MATCH", NoMatchText = "Pin code doesn't match.";
    public const string RestrictionKey = "ACCOUNT_LOCK_RESTRICTION_MESSAGE", RestrictionText = "Cannot use this function while your account is locked.";

    const int FullBytes = 5;

    /// <summary>What a packet told.</summary>
    public enum Change { None, Full, Locked, Forced }

    /// <summary>What the window asks for.</summary>
    public enum Mode : byte { Create, Unlock, Idle, ChangeCurrent, ChangeNew }

    /// <param name="Known">The server has told all of it.</param>
    /// <param name="Created">There is a password.</param>
    /// <param name="Numeric">It has only digits.</param>
    /// <param name="Min">Least characters.</param>
    /// <param name="Forced">The server has opened the window and waits for the player.</param>
    public record struct State(bool Known, bool Created, bool Locked, bool Numeric, byte Min, byte Max, bool Forced, byte Reason)
    {
        public static readonly State Default = new() { Min = DefaultMin, Max = DefaultMax };
    }

    /// <param name="wasForced">The window that the server had opened may close now.</param>
    public static Change Read(Packet? packet, ref State state, out bool wasForced)
    {
        wasForced = false;
        if (packet == null || packet.RemainingRead() < 1)
            return Change.None;
        switch (packet.ReadUInt8())
        {
            case StateFull when packet.RemainingRead() >= FullBytes:
                wasForced = state.Forced;
                state = state with { Known = true, Created = ReadFlag(packet), Locked = ReadFlag(packet), Numeric = ReadFlag(packet), Min = packet.ReadUInt8(), Max = packet.ReadUInt8(), Forced = false };
                if (state.Max is 0 or > MaxPassword)
                    state.Max = MaxPassword;
                state.Min = Math.Min(state.Min, state.Max);
                return Change.Full;
            case StateLocked when packet.RemainingRead() >= 1:
                wasForced = state.Forced;
                (state.Locked, state.Forced) = (ReadFlag(packet), false);
                return Change.Locked;
            case StateForce when packet.RemainingRead() >= 1:
                (state.Reason, state.Forced) = (packet.ReadUInt8(), true);
                return Change.Forced;
            default:
                return Change.None;
        }
    }

    /// <param name="changeStep">1 while the player types his password in order to change it, 2 while he types the new one.</param>
    public static Mode ModeFor(State state, int changeStep) =>
        !state.Created ? Mode.Create : state.Locked ? Mode.Unlock : changeStep == 1 ? Mode.ChangeCurrent : changeStep == 2 ? Mode.ChangeNew : Mode.Idle;

    public static bool IsValidPassword(string? text, State state)
    {
        if (string.IsNullOrEmpty(text) || text.Length < state.Min || text.Length > Math.Min(state.Max, MaxPassword))
            return false;
        foreach (var letter in text)
            if (!char.IsAsciiDigit(letter) && (state.Numeric || !char.IsAsciiLetter(letter)))
                return false;
        return true;
    }

    /// <summary>Why a password doesn't do.</summary>
    public static string PasswordErrorKey(State state, out string fallback)
    {
        (var key, fallback) = state.Numeric ? (NumericErrorKey, NumericErrorText) : (LengthErrorKey, LengthErrorText);
        return key;
    }

    /// <summary>Makes a password or unlocks with it; null for one that can't be right.</summary>
    /// <param name="action"><see cref="ActionCreate"/> or <see cref="ActionUnlock"/>.</param>
    public static Packet? Password(byte action, string? password, State state)
    {
        if (action > ActionUnlock || !IsValidPassword(password, state))
            return null;
        var packet = Request(action);
        WritePassword(packet, password!);
        return packet;
    }

    public static Packet Lock() => Request(ActionLock);

    /// <summary>Null when one of both can't be right.</summary>
    public static Packet? ChangePassword(string? current, string? changed, State state)
    {
        if (!IsValidPassword(current, state) || !IsValidPassword(changed, state))
            return null;
        var packet = Request(ActionChange);
        WritePassword(packet, current!);
        WritePassword(packet, changed!);
        return packet;
    }

    /// <summary>A byte for each character: there are only digits and plain letters.</summary>
    public static void WritePassword(Packet packet, string text)
    {
        packet.WriteUInt16(text.Length);
        foreach (var letter in text)
            packet.WriteUInt8((byte)letter);
    }

    static Packet Request(byte action)
    {
        var packet = new Packet(RequestOpcode);
        packet.WriteUInt8(action);
        return packet;
    }

    static bool ReadFlag(Packet packet) => packet.ReadUInt8() != 0;
}
