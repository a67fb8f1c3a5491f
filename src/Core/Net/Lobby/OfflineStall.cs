/*
 * Handles a stall that keeps selling without its owner, from the button press to the later login.
 * Check decides from local facts whether to ask the player; after Request is sent, TryReadAnswer
 * yields a result byte that AnswerText puts into words. At login, IsLoginDialog recognises the
 * message about the running stall, MeasureLoginBox lays out its dialog and EndRequest asks for the
 * stall to end. The class keeps no state, so the caller measures the time since the dialog and
 * passes it to HidesLoginMessage.
 */
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>A stall that goes on selling after its owner logged out, and the login that finds it still open.</summary>
public static class OfflineStall
{
    public const string SettingName = "STALL_OFFLINE_ENABLE";
    public const ushort RequestOpcode = 0x7464, AnswerOpcode = 0xAABE, LoginDialogOpcode = 0xAAC1, EndRequestOpcode = 0x123A;
    /// <summary>
    /// The 16-bit number that leads an answer's body; TryReadAnswer turns down other values.
    /// </summary>
    public const ushort AnswerKindStart = 0;
    /// <summary>
    /// ResultCannot has no text of its own: it shares the general failure text with unknown values.
    /// </summary>
    public const byte ResultOk = 0, ResultNotOpen = 1, ResultAccountLocked = 2, ResultCannot = 3, ResultIpLimit = 4, ResultNoItems = 5;

    /// <summary>A refused login this soon after the dialog message is not told: the dialog shows instead.</summary>
    public const int LoginMessageMs = 5000;
    public const string BoxTitleKey = "UIIT_STT_CONFIRM_BOX";
    /// <summary>
    /// The button's left edge lies 84 left of the operating button, its width plus one gap.
    /// </summary>
    public const float ButtonWidth = 80, ButtonGap = 4;
    public const string ButtonPicture = "interface\\ifcommon\\com_mid_button.ddj";

    public const string ButtonKey = "STALL_OFFLINE_BUTTON", ButtonText = "Go Offline";
    public const string QuestionKey = "STALL_OFFLINE_CONFIRM";
    public const string QuestionText = "Go offline now? Your stall stays open and keeps selling while you're logged out.";
    public const string LoginCaptionKey = "BRENX_UI_STALL_OFFLINE_LOGIN_CAPTION_TEXT", LoginCaptionText = "Offline Stall";
    public const string LoginMessageKey = "BRENX_UI_STALL_OFFLINE_LOGIN_MESSAGE_TEXT";
    public const string LoginMessageText = "An offline stall is running on this account. Disconnect it to log in?";
    public const string LoginDisconnectKey = "BRENX_UI_STALL_OFFLINE_LOGIN_DISCONNECT_TEXT", LoginDisconnectText = "Disconnect";
    public const string LoginCancelKey = "BRENX_UI_STALL_OFFLINE_LOGIN_CANCEL_TEXT", LoginCancelText = "Cancel";
    public const string LoginWaitKey = "BRENX_UI_STALL_OFFLINE_LOGIN_WAIT_TEXT";
    /// <summary>
    /// LoginEndingText fills the place with 5, from LoginMessageMs.
    /// </summary>
    public const string LoginWaitText = "Disconnecting your offline stall... please wait. (%d)";

    /// <summary>What the window's button does.</summary>
    public enum Press
    {
        None,
        NotOpen,
        NoItems,
        Ask,
    }

    /// <summary>The looked-up text, or the English one where the lookup fails, gives nothing or echoes the key.</summary>
    public static string Resolve(Func<string, string?>? lookup, string key, string english) =>
        ClientIdentification.Resolve(lookup, key, english);

    /// <summary>
    /// Missing settings count as switched off.
    /// </summary>
    public static bool Enabled(ClientSettings? settings) => settings?.IsOn(SettingName) ?? false;

    /// <summary>
    /// This request and the next consist of their opcode alone.
    /// </summary>
    public static Packet Request() => new(RequestOpcode);
    public static Packet EndRequest() => new(EndRequestOpcode);

    public static bool TryReadAnswer(Packet? packet, out byte result)
    {
        result = 0;
        // Opcode and size are tested before anything is read. At least three bytes are needed: the
        // 16-bit kind and the result.
        if (packet is not { Opcode: AnswerOpcode } || packet.RemainingRead() <= sizeof(ushort) || packet.ReadUInt16() != AnswerKindStart)
            return false;
        result = packet.ReadUInt8();
        return true;
    }

    public static string AnswerKey(byte result) => Answer(result).Key;
    public static string AnswerText(byte result) => Answer(result).English;
    public static string AnswerText(byte result, Func<string, string?>? lookup) => Resolve(lookup, AnswerKey(result), AnswerText(result));

    /// <summary>
    /// Reads a byte when opcode and size fit, so a second call on the same packet would look at the
    /// byte after it.
    /// </summary>
    public static bool IsLoginDialog(Packet? packet) =>
        packet is { Opcode: LoginDialogOpcode } && packet.RemainingRead() >= 1 && packet.ReadUInt8() == 0;

    /// <summary>Whether a refused login says nothing more: the dialog has just told of the open stall.</summary>
    public static bool HidesLoginMessage(double msSinceDialog) => msSinceDialog is >= 0 and < LoginMessageMs;

    /// <summary>The waiting line; its seconds are a fixed number.</summary>
    public static string LoginEndingText(string? format)
    {
        // A null or empty format falls back to the English line, which then ends in (5).
        return GameTextFormat.Fill(string.IsNullOrEmpty(format) ? LoginWaitText : format, [LoginMessageMs / 1000], keepMissing: true);
    }

    /// <summary>
    /// The first obstacle wins: another player's stall gives None whatever it holds, a closed one
    /// gives NotOpen even with goods, and an open one without goods gives NoItems.
    /// </summary>
    public static Press Check(bool mine, bool selling, int goods) =>
        !mine ? Press.None : !selling ? Press.NotOpen : goods <= 0 ? Press.NoItems : Press.Ask;

    /// <summary>Left of the button that opens and closes the stall.</summary>
    public static float ButtonX(float operatingX) => operatingX - ButtonWidth - ButtonGap;

    /// <summary>The title's width, cut where the button would cover it.</summary>
    public static float TitleWidth(float titleX, float titleWidth, float buttonX)
    {
        // The title ends one gap before the button. With titleX 10, width 200 and buttonX 150, end
        // is 146 and the width becomes 136. With buttonX 300 the title is clear of the button and
        // keeps 200. It also keeps its width when end is not right of titleX.
        var end = buttonX - ButtonGap;
        return end > titleX && end < titleX + titleWidth ? end - titleX : titleWidth;
    }

    /// <summary>
    /// A null message is measured as one empty line.
    /// </summary>
    public static LoginBox MeasureLoginBox(string? message) => new(message ?? "");

    static (string Key, string English) Answer(byte result) => result switch
    {
        ResultOk => ("STALL_OFFLINE_SUCCESS", "Offline stall activated. Your shop keeps selling after you log out."),
        ResultNotOpen => ("STALL_OFFLINE_NOT_OPENED_ERROR", "Open your stall before going offline."),
        ResultAccountLocked => (AccountLockProtocol.RestrictionKey, AccountLockProtocol.RestrictionText),
        ResultIpLimit => ("BRENX_UI_STALL_OFFLINE_IP_LIMIT_ERROR_TEXT", "You have reached the offline stall limit for your IP address."),
        ResultNoItems => ("BRENX_UI_STALL_OFFLINE_NO_ITEMS_ERROR_TEXT",
            "Your stall has no items for sale. Put at least one item in it, then go offline."),
        _ => ("STALL_OFFLINE_START_ERROR", "Couldn't start offline stall. Please try again."),
    };

    /// <summary>The measures of the login's dialog, in desktop pixels, from its message.</summary>
    public sealed class LoginBox
    {
        /// <summary>
        /// ButtonWidth hides the outer constant of that name within this class: 76 here, 80 for the
        /// stall window's button.
        /// </summary>
        public const int MaxLines = 8, LineHeight = 18, ButtonWidth = 76, ButtonHeight = 24, MinTextWidth = 250;

        const int MinTextHeight = 102, CharacterWidth = 6, TextMargin = 10, RowsMargin = 60;

        /// <summary>
        /// Two lines, the longer of 50 characters, give rows of 36, a tile of 310 by 102 and a
        /// TextY of 68. The width is an estimate of 6 pixels per character, not a measurement of
        /// the font.
        /// </summary>
        internal LoginBox(string message)
        {
            // Split returns at least one element, so the Max below has a line to look at even for
            // an empty message. Lines after the eighth are dropped.
            Lines = [.. message.Split('\n').Take(MaxLines)];
            var rows = LineHeight * Lines.Count;
            TileWidth = Math.Max(MinTextWidth, CharacterWidth * Lines.Max(line => line.Length) + TextMargin);
            TileHeight = Math.Max(MinTextHeight, rows + RowsMargin);
            // Needs TileHeight, so it comes after it. One line starts at 77, two at 68; from three
            // lines on the tile grows with the text and the start stays at 65.
            TextY = (TileHeight - rows - 30) / 2 + 50;
        }

        public IReadOnlyList<string> Lines { get; }
        public int TileX => 22;
        public int TileY => 50;
        public int TileWidth { get; }
        public int TileHeight { get; }
        /// <summary>
        /// The smallest dialog is 299 by 183, around a tile of 250 by 102.
        /// </summary>
        public int Width => TileWidth + 49;
        public int Height => TileHeight + 81;
        public int InnerX => 17;
        public int InnerY => 45;
        public int InnerWidth => TileWidth + 15;
        public int InnerHeight => TileHeight + 16;
        public int TextX => 32;
        public int TextY { get; }
        /// <summary>
        /// Together with TextX this leaves 10 pixels free at either side of the tile.
        /// </summary>
        public int TextWidth => TileWidth - 20;
        /// <summary>
        /// Both buttons keep 10 pixels from the middle. At width 299 this one spans 63 to 139 and
        /// the other begins at 159.
        /// </summary>
        public int YesX => Width / 2 - 86;
        public int NoX => Width / 2 + 10;
        public int ButtonY => TileHeight + 27;
    }
}
