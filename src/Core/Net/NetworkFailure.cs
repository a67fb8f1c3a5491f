using System.Net.Sockets;

namespace ZyrMobile.Net;

/// <summary>Is it the network's fault?</summary>
public static class NetworkFailure
{
    /// <summary>The link broke, or nothing came over it; a full disk or a refusal does not count.</summary>
    public static bool IsLink(Exception? failure) =>
        failure is SocketException or ZyrConnectionException or TimeoutException
        || failure is IOException { InnerException: SocketException } and not EndOfStreamException;

    /// <summary>The same for a step that touches no disk: anything between server and game, however deep it lies.</summary>
    /// <param name="orClosed">A connection that was closed here counts, too.</param>
    public static bool IsBehind(Exception? failure, bool orClosed = false)
    {
        for (; failure is not null; failure = failure.InnerException)
        {
            if (IsLink(failure) || failure is IOException and not EndOfStreamException || orClosed && failure is ObjectDisposedException)
                return true;
        }
        return false;
    }
}
