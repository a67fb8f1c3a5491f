using System.Net.NetworkInformation;

namespace ZyrMobile.Stage.Game;

/// <summary>Asks a server's computer now and then how long an answer takes. Where echoes get lost it ends for the whole run.</summary>
sealed class PingMeter : IDisposable
{
    const double Every = 2, Stale = 6;
    const int TimeoutMs = 2000, GivesUpAfter = 3;

    static int missed;

    Ping? ping;
    Task<PingReply>? answer;
    double next, answeredAt = double.NegativeInfinity;
    long answeredMs;

    /// <summary>Milliseconds; null when no answer came for a while.</summary>
    public long? Ms(double now) => now - answeredAt <= Stale ? answeredMs : null;

    /// <summary>Once a frame.</summary>
    /// <param name="address">Asked only when an echo is due.</param>
    public void Step(double now, Func<string?> address)
    {
        if (answer is { IsCompleted: true })
            Take(now);
        if (answer != null || now < next || missed >= GivesUpAfter)
            return;
        next = now + Every;
        if (address() is not { Length: > 0 } host)
            return;
        try
        {
            answer = (ping ??= new()).SendPingAsync(host, TimeoutMs);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] status box ping: {failure.Message}");
            next = double.PositiveInfinity;
        }
    }

    // One that is still on its way ends by itself.
    public void Dispose()
    {
        if (answer is { IsCompleted: false } left && ping is { } used)
            left.ContinueWith(_ => used.Dispose(), TaskScheduler.Default);
        else
            ping?.Dispose();
        (ping, answer) = (null, null);
    }

    void Take(double now)
    {
        var reply = answer!.IsCompletedSuccessfully ? answer.Result : null;
        _ = answer.Exception;
        answer = null;
        if (reply is { Status: IPStatus.Success })
            (answeredAt, answeredMs) = (now, reply.RoundtripTime);
        else if (++missed == GivesUpAfter)
            Log.Info($"[ZyrMobile] status box ping: {missed} echoes got no answer; the round trip of walks is shown instead");
    }
}
