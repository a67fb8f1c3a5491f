/*
 * Carries the gateway's version refusal as a login failure. The exception's own message is made
 * without a text lookup; callers that have one can pass it to Describe with Result.
 */
namespace ZyrMobile.Net;

/// <summary>The gateway refused the version of the game files.</summary>
public sealed class ZyrPatchException : ZyrLoginException
{
    public ZyrPatchException(PatchResult result, uint clientVersion) : base(Describe(result, clientVersion, null))
    {
        Result = result;
        ErrorCode = result.ErrorCode;
    }

    public PatchResult Result { get; }

    public static string Describe(PatchResult result, uint clientVersion, Func<string, string?>? text) =>
        LoginErrors.Version(result, clientVersion, text);
}
