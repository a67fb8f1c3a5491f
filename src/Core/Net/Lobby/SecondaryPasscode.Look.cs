using KestravaSecurityApi;

namespace ZyrMobile.Net;

// What the passcode window looks like, and what its buttons and answers mean. Measures are in layout units.
public static partial class SecondaryPasscode
{
    /// <summary>Colours, 0xAARRGGBB, of hints, successes and failures.</summary>
    public const uint AlertArgb = 0xFFFFC864, OkArgb = 0xFF00FF00, ErrorArgb = 0xFFFF671D;
    public const int WindowWidth = 462, WindowHeight = 270;
    public const int ButtonWidth = 106, ButtonHeight = 24, ButtonX = 8, ResetX = 120;
    public const int AlertLineHeight = 14, AlertWidth = 218;
    public const int KeySize = 44;

    /// <summary>Values of the two keys that are no digits.</summary>
    public const int KeyBack = -1, KeyClear = -2;

    const int OneFieldY = 60, TwoFieldsY = 106, CheckHeight = 24, ButtonRowHeight = 32;

    static readonly int[] KeyColumns = [8, 62, 116], KeyRows = [8, 59, 110, 161];
    static readonly int[] KeyValues = [7, 8, 9, 4, 5, 6, 1, 2, 3, KeyBack, 0, KeyClear];

    public readonly record struct Rows(int CheckY, int ButtonY, int AlertY);

    /// <param name="Picture">Path of a game file.</param>
    public readonly record struct Key(int Value, int X, int Y, string Picture);

    /// <summary>What an answer means for the window.</summary>
    /// <param name="NextMode">-1 to stay.</param>
    public readonly record struct Outcome(
        Line Message, uint Argb, int A = 0, int B = 0, int NextMode = -1, bool Close = false, bool LoginAgain = false, bool WipeOld = false);

    public static bool TwoFields(int mode) => mode is ModeCreate or ModeChangeNew;
    public static bool HasCheck(int mode) => mode is ModeUnlock or ModeChangeNew;
    public static bool CheckStartsOn(int mode) => mode == ModeChangeNew;
    public static bool ShowsReset(int mode, bool resetEnabled) => mode != ModeCreate && resetEnabled;

    public static Rows Layout(int mode)
    {
        var check = TwoFields(mode) ? TwoFieldsY : OneFieldY;
        var button = HasCheck(mode) ? check + CheckHeight : check;
        return new(check, button, button + ButtonRowHeight);
    }

    public static Key[] Keys() => [.. KeyValues.Select((value, i) => new Key(value, KeyColumns[i % 3], KeyRows[i / 3],
        $"interface\\2secret\\sec_num_{value switch { KeyBack => "x", KeyClear => "c", _ => $"0{value}" }}.ddj"))];

    public static SubmitResult Submit(int mode, Entry? entry)
    {
        if (entry is null || !IsValidCode(entry.First, entry.FirstLength))
            return SubmitResult.Invalid;
        if (TwoFields(mode) && !entry.FieldsMatch)
            return SubmitResult.Mismatch;
        if (mode == ModeChangeNew)
            return IsValidCode(entry.Old, entry.OldLength) ? SubmitResult.Send : SubmitResult.BackToOld;
        if (mode != ModeChangeOld)
            return SubmitResult.Send;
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

    /// <summary>Left and above the middle, but on the screen.</summary>
    public static void Place(float screenWidth, float screenHeight, out float x, out float y)
    {
        x = MathF.Max(0, MathF.Floor((screenWidth - WindowWidth) * 0.5f) - 200);
        y = MathF.Max(0, MathF.Floor((screenHeight - WindowHeight) * 0.5f) - 120);
    }
}
