/*
 * Pairs the text keys of the passcode window with English fallbacks and picks the pair for a mode.
 * The methods return Line values and look nothing up, so the caller resolves the key and uses the
 * English text where the game has none. Modes are not checked: an unknown one gets the texts for
 * changing a passcode, but no check box text.
 */
namespace ZyrMobile.Net;

// What the passcode window says.
public static partial class SecondaryPasscode
{
    public const string CaptionKey = "BRENX_UI_SECONDARY_PASSCODE_CAPTION_TEXT", CaptionText = "Secondary Passcode";
    public const string MainButtonKey = "BRENX_UI_SECONDARY_PASSCODE_MAIN_BUTTON_TEXT", MainButtonText = "Passcode";
    public const string ResetKey = "BRENX_UI_SECONDARY_PASSCODE_RESET_BUTTON_TEXT", ResetText = "Reset";
    public const string RememberKey = "BRENX_UI_SECONDARY_PASSCODE_CHECKBOX_REMEMBER_TEXT";
    public const string RememberText = "Don't request passcode on this PC.";
    public const string ForgetKey = "BRENX_UI_SECONDARY_PASSCODE_CHECKBOX_FORGET_TEXT", ForgetText = "Forget all remembered PC(s).";
    /// <summary>
    /// Answer uses this for ErrorInvalid in whichever mode the window is, not only when creating.
    /// </summary>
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
    /// <summary>
    /// The labels share these fallbacks across the modes; just their keys differ.
    /// </summary>
    public const string PinText = "Pin Code", ConfirmPinText = "Confirm Pin Code";

    /// <summary>
    /// Keys built from this prefix do not occur whole in the code, so search for their endings,
    /// such as UNLOCK_BUTTON_TEXT. The constants above spell the prefix out and do not follow a
    /// change here.
    /// </summary>
    const string UiKey = "BRENX_UI_SECONDARY_PASSCODE_";

    /// <summary>A text by its key, with the English one where the game has none.</summary>
    public readonly record struct Line(string? Key, string? English)
    {
        /// <summary>
        /// True for a default Line, which CheckText and Answer return when there is nothing to say.
        /// Test it before looking up the key.
        /// </summary>
        public bool IsEmpty => Key is null;
    }

    /// <summary>
    /// The switch binds tighter than the plus, so it picks just the ending that follows the prefix.
    /// </summary>
    public static Line Label1(int mode) => new(UiKey + mode switch
    {
        ModeCreate => "CREATE_INPUT1_TEXT",
        ModeUnlock => "UNLOCK_INPUT1_TEXT",
        ModeChangeOld => "MODIFY_INPUT1_TEXT",
        _ => "MODIFY_NEW_INPUT1_TEXT",
    }, PinText);

    /// <summary>
    /// Meant for the modes where TwoFields holds; the other modes would get the key for a new code.
    /// </summary>
    public static Line Label2(int mode) =>
        new(UiKey + (mode == ModeCreate ? "CREATE_INPUT2_TEXT" : "MODIFY_NEW_INPUT2_TEXT"), ConfirmPinText);

    /// <summary>
    /// Both steps of a change share the last button.
    /// </summary>
    public static Line SubmitButton(int mode) => mode switch
    {
        ModeCreate => new(UiKey + "CREATE_BUTTON_TEXT", "Create"),
        ModeUnlock => new(UiKey + "UNLOCK_BUTTON_TEXT", "Unlock"),
        _ => new(UiKey + "MODIFY_BUTTON_TEXT", "Modify"),
    };

    /// <summary>
    /// One Line per row: two rows for creating, one otherwise. The English texts take their number
    /// from CodeLength, while a text from the game has to state it itself.
    /// </summary>
    public static Line[] Alert(int mode) => mode switch
    {
        ModeCreate =>
        [
            new(UiKey + "CREATE_ALERT_01_TEXT", "*You have to create a secondary passcode for further protection of your account."),
            new(UiKey + "CREATE_ALERT_02_TEXT", $"*The passcode must be between {CodeLength} digits."),
        ],
        ModeUnlock => [new(UiKey + "UNLOCK_ALERT_01_TEXT", $"*Enter your secondary passcode to be able to continue. (Input {CodeLength} digits.)")],
        ModeChangeOld => [new(UiKey + "MODIFY_ALERT_01_TEXT", $"*Enter your old secondary passcode to be able to modify your passcode. (Input {CodeLength} digits.)")],
        _ => [new(UiKey + "MODIFY_ALERT_02_TEXT", $"*Enter your new secondary passcode to be able to modify your passcode. (Input {CodeLength} digits.)")],
    };

    /// <summary>
    /// Has to agree with HasCheck: a mode with a check box but no arm here would get an empty Line.
    /// </summary>
    public static Line CheckText(int mode) => mode switch
    {
        ModeUnlock => new(RememberKey, RememberText),
        ModeChangeNew => new(ForgetKey, ForgetText),
        _ => default,
    };
}
