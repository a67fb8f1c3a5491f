/*
 * Holds the rules that lead the passcode window from one mode to the next. Submit judges the typed
 * Entry, Request builds the packet once Submit says Send, and Answer turns the server's reply into
 * an Outcome for the caller to apply. A change takes two modes: ModeChangeOld only stores the old
 * code and has no request, and ModeChangeNew sends both codes together.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Net;

// Which fields, check box and buttons the passcode window has in each mode, how they begin, and what they and the answers lead to.
public static partial class SecondaryPasscode
{
    /// <summary>What an answer means for the window.</summary>
    /// <param name="NextMode">-1 to stay.</param>
    public readonly record struct Outcome(
        Line Message, uint Argb, int A = 0, int B = 0, int NextMode = -1, bool Close = false, bool LoginAgain = false, bool WipeOld = false);

    public static bool TwoFields(int mode) => mode is ModeCreate or ModeChangeNew;
    public static bool HasCheck(int mode) => mode is ModeUnlock or ModeChangeNew;
    public static bool CheckStartsOn(int mode) => mode == ModeChangeNew;
    public static bool ShowsReset(int mode, bool resetEnabled) => mode != ModeCreate && resetEnabled;

    public static SubmitResult Submit(int mode, Entry? entry)
    {
        if (entry is null || !IsValidCode(entry.First, entry.FirstLength))
            return SubmitResult.Invalid;
        // First is already known to be complete, so a match means that Second has six digits too.
        if (TwoFields(mode) && !entry.FieldsMatch)
            return SubmitResult.Mismatch;
        // The old code was typed in an earlier step and may have been wiped since, so it is
        // checked again before sending.
        if (mode == ModeChangeNew)
            return IsValidCode(entry.Old, entry.OldLength) ? SubmitResult.Send : SubmitResult.BackToOld;
        if (mode != ModeChangeOld)
            return SubmitResult.Send;
        // Reached in ModeChangeOld alone; the server sees this code only with the new one.
        entry.KeepOld();
        return SubmitResult.NextStep;
    }

    /// <param name="atLogin">The window answers the gateway, not the agent server.</param>
    public static Packet? Request(int mode, Entry? entry, bool check, bool atLogin) => entry is null ? null : (mode, atLogin) switch
    {
        (ModeCreate, true) => GatewayCreate(entry.First, entry.FirstLength),
        (ModeCreate, false) => AgentCreate(entry.First, entry.FirstLength),
        (ModeUnlock, true) => GatewayUnlock(entry.First, entry.FirstLength, check),
        (ModeChangeNew, false) => AgentChange(entry.Old, entry.OldLength, entry.First, entry.FirstLength, check),
        _ => null,
    };

    /// <summary>
    /// The order of the arms matters: the general success arm must follow the specific ones, and
    /// the failure arms, which do not test Ok, must follow it. A failure names the present mode as
    /// NextMode rather than -1, except ErrorChange, which goes back to the old code. A code created
    /// at login leads on to unlocking; elsewhere the window closes.
    /// </summary>
    public static Outcome Answer(Message answer, int mode, bool atLogin) => answer switch
    {
        { IsAnswer: false } => new(default, 0),
        { Ok: 1, Code: CodeCreated } => new(new(CreatedKey, CreatedText), OkArgb, NextMode: atLogin ? ModeUnlock : -1, Close: !atLogin),
        { Ok: 1, Code: CodeUnlocked } => new(new(UnlockedKey, UnlockedText), OkArgb, Close: true, LoginAgain: atLogin),
        { Ok: 1, Code: CodeChanged } => new(new(ChangedKey, ChangedText), OkArgb, Close: true, WipeOld: true),
        { Ok: 1 } => new(default, OkArgb),
        { Code: ErrorChange } => new(new(ChangeErrorKey, ChangeErrorText), ErrorArgb, NextMode: ModeChangeOld, WipeOld: true),
        { Code: ErrorWrong } => new(new(WrongKey, WrongText), ErrorArgb, answer.A, answer.B, mode),
        { Code: ErrorInvalid } => new(new(InvalidKey, InvalidText), ErrorArgb, NextMode: mode),
        _ => new(default, ErrorArgb, NextMode: mode),
    };
}
