using System.Globalization;

namespace ZyrMobile.Net;

/// <summary>What the gateway tells about a blocked account.</summary>
public static partial class LoginBlock
{
    public const int EndBytes = 16;

    const string NoEnd = " ";

    /// <summary>What the player is told.</summary>
    public static string Message(LoginResult result, Func<string, string?>? text)
    {
        var stopped = Say("UIO_MSG_ERROR_ACCOUNT_STOP", "This account has been blocked.");
        switch ((BlockKind)result.BlockKind)
        {
            case BlockKind.WithReason:
                Split(result.BlockReason, out var reason, out _);
                return stopped + "\n" + Say("UIO_MSG_ERROR_ACCOUNT_STOP_BLOCK", "Blocking reason:") + reason
                    + "\n" + Say("UIO_MSG_ERROR_ACCOUNT_BLOCK_TIME", "Completion time:") + EndText(result.BlockEnd);
            case BlockKind.Inspection:
                return Say("UIO_MSG_ERROR_ACCOUNT_CONNECT_IMPOSSIBILE", "Cannot connect to the server because the server is now in inspection.");
            case BlockKind.NoDetails:
                return Say("UIO_MSG_ERROR_THERE_IS_NO_ACCOUNT_INFO", "ID is found, but the needed details are not found.");
            case BlockKind.FreeAccount:
                return Say("UIO_MSG_ERROR_GRATIS_USER_BLOCKED", "This account is blocked.");
            default:
                return stopped;
        }

        string Say(string key, string english) => LobbyText.Lookup(text, key, english);
    }

    public static string EndText(ushort[]? end, CultureInfo? culture = null)
    {
        if (TimeOf(end) is not { } time)
            return NoEnd;
        // Where the program knows no country's habits, month and day must not be taken for each other.
        if (culture is null && CultureInfo.CurrentCulture.Equals(CultureInfo.InvariantCulture))
            return time.ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture);
        var format = (culture ?? CultureInfo.CurrentCulture).DateTimeFormat;
        return $"{time.ToString(format.ShortDatePattern, format)} {time.ToString(format.LongTimePattern, format)}";
    }

    internal static DateTime? TimeOf(ushort[]? parts)
    {
        if (parts is not { Length: >= 6 })
            return null;
        try
        {
            return new DateTime(parts[0], parts[1], parts[2], parts[3], parts[4], parts[5]);
        }
        catch (ArgumentOutOfRangeException)
        {
            return null;
        }
    }
}

/// <summary>What comes with <see cref="LoginRefusal.Blocked"/>.</summary>
public enum BlockKind : byte { WithReason = 1, Inspection, NoDetails, FreeAccount }
