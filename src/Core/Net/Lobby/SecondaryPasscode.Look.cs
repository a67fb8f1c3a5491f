using KestravaSecurityApi;

namespace ZyrMobile.Net;

// What the passcode window looks like and says, and what its buttons and answers mean. Measures are in layout units.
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

    public const string CaptionKey = "BRENX_UI_SECONDARY_PASSCODE_CAPTION_TEXT", CaptionText = "Secondary Passcode";
    public const string MainButtonKey = "BRENX_UI_SECONDARY_PASSCODE_MAIN_BUTTON_TEXT", MainButtonText = "Passcode";
    public const string ResetKey = "BRENX_UI_SECONDARY_PASSCODE_RESET_BUTTON_TEXT", ResetText = "Reset";
    public const string RememberKey = "BRENX_UI_SECONDARY_PASSCODE_CHECKBOX_REMEMBER_TEXT";
    public const string RememberText = "Don't request passcode on this PC.";
    public const string ForgetKey = "BRENX_UI_SECONDARY_PASSCODE_CHECKBOX_FORGET_TEXT", ForgetText = "Forget all remembered PC(s).";
    public const string InvalidKey = "BRENX_SECONDARY_PASSCODE_CREATE_INVALID_PASSCODE_TEXT";
    public const string InvalidText = "You have entered invalid passcode.";
    public const string MismatchKey = "BRENX_SECONDARY_PASSCODE_CREATE_ERROR_02_TEXT", MismatchText = "Passcode doesn't match.";
    public const string WrongKey = "BRENX_SECONDARY_PASSCODE_INVALID_PASSCODE_TEXT";
    public const string WrongText = "You have entered a wrong passcode.";
    public const string ChangeErrorKey = "BRENX_SECONDARY_PASSCODE_MODIFY_ERROR_TEXT";
    public const string ChangeErrorText = "Either old passcode is wrong or new passcode doesn't match or fit the requirements.";
    public const string CreatedKey = "BRENX_SECONDARY_PASSCODE_CREATE_SUCCESS_TEXT", CreatedText = "Passcode created successfully.";
    public const string UnlockedKey = "BRENX_SECONDARY_PASSCODE_UNLOCK_SUCCESS_TEXT", UnlockedText = "Account unlocked successfully.";
    public const string ChangedKey = "BRENX_SECONDARY_PASSCODE_MODIFY_SUCCESS_TEXT", ChangedText = "Passcode changed successfully.";
    public const string PinText = "Pin Code", ConfirmPinText = "Confirm Pin Code";

    const string UiKey = "BRENX_UI_SECONDARY_PASSCODE_";
    const int OneFieldY = 60, TwoFieldsY = 106, CheckHeight = 24, ButtonRowHeight = 32;

    static readonly int[] KeyColumns = [8, 62, 116], KeyRows = [8, 59, 110, 161];
    static readonly int[] KeyValues = [7, 8, 9, 4, 5, 6, 1, 2, 3, KeyBack, 0, KeyClear];

    /// <summary>A text by its key, with the English one where the game has none.</summary>
    public readonly record struct Line(string? Key, string? English)
    {
        public bool IsEmpty => Key is null;
    }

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

    public static Line Label1(int mode) => new(UiKey + mode switch
    {
        ModeCreate => "CREATE_INPUT1_TEXT",
        ModeUnlock => "UNLOCK_INPUT1_TEXT",
        ModeChangeOld => "MODIFY_INPUT1_TEXT",
        _ => "MODIFY_NEW_INPUT1_TEXT",
    }, PinText);

    public static Line Label2(int mode) =>
        new(UiKey + (mode == ModeCreate ? "CREATE_INPUT2_TEXT" : "MODIFY_NEW_INPUT2_TEXT"), ConfirmPinText);

    public static Line SubmitButton(int mode) => mode switch
    {
        ModeCreate => new(UiKey + "CREATE_BUTTON_TEXT", "Create"),
        ModeUnlock => new(UiKey + "UNLOCK_BUTTON_TEXT", "Unlock"),
        _ => new(UiKey + "MODIFY_BUTTON_TEXT", "Modify"),
    };

    public static Line[] Alert(int mode) => mode switch
    {
        ModeCreate =>
        [
            new(UiKey + "CREATE_ALERT_01_TEXT", "*You have to create a secondary passcode for further protection of your account."),
            new(UiKey + "CREATE_ALERT_02_TEXT", "*The passcode must be between 6 digits."),
        ],
        ModeUnlock => [new(UiKey + "UNLOCK_ALERT_01_TEXT", "*Enter your secondary passcode to be able to continue. (Input 6 digits.)")],
        ModeChangeOld => [new(UiKey + "MODIFY_ALERT_01_TEXT", "*Enter your old secondary passcode to be able to modify your passcode. (Input 6 digits.)")],
        _ => [new(UiKey + "MODIFY_ALERT_02_TEXT", "*Enter your new secondary passcode to be able to modify your passcode. (Input 6 digits.)")],
    };

    public static Line CheckText(int mode) => mode switch
    {
        ModeUnlock => new(RememberKey, RememberText),
        ModeChangeNew => new(ForgetKey, ForgetText),
        _ => default,
    };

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
