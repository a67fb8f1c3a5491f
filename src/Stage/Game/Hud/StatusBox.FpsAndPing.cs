using System.Globalization;
using System.Net.NetworkInformation;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// Frame rate and answer time.
public sealed partial class StatusBox
{
    // Milliseconds of the answer time, as in the list of servers.
    const int GoodPingBelow = ServerRegions.GoodBelow, FairPingBelow = ServerRegions.FairUpTo;

    readonly PingMeter echo = new();
    Func<string?>? address;
    Func<double>? moveRtt;
    double countedSince;
    int frames, fpsShown = Unknown, pingShown = Unknown, serverMs = Unknown;
    bool isServerPing;

    /// <param name="address">Whom to ask for the answer time.</param>
    /// <param name="moveRtt">Seconds until the server answered the player; −1 while it isn't known.</param>
    public void Bind(Func<string?> address, Func<double> moveRtt) => (this.address, this.moveRtt) = (address, moveRtt);

    /// <summary>Shows the answer time that the server measures, rather than an own one.</summary>
    public void UseServerPing(bool on)
    {
        if (on == isServerPing)
            return;
        (isServerPing, serverMs, pingShown, fpsShown) = (on, Unknown, 0, 0);
        Show(ping, ref pingShown, Unknown, "ms", White);
        Show(fps, ref fpsShown, Unknown, "FPS", White);
    }

    public void ServerPing(int ms)
    {
        if (isServerPing)
            serverMs = Math.Max(0, ms);
    }

    void RefreshFps(double now)
    {
        var passed = now - countedSince;
        // The server's display counts whole seconds.
        if (isServerPing && passed < 1 || frames == 0)
            return;
        var rate = passed > 0 ? (int)Math.Round(frames / passed) : 0;
        (frames, countedSince) = (0, now);
        Show(fps, ref fpsShown, rate, "FPS", isServerPing ? GameStatusRules.FpsColor(rate) : White);
    }

    void RefreshPing(double now)
    {
        if (isServerPing)
        {
            Show(ping, ref pingShown, serverMs, "ms", serverMs == Unknown ? White : GameStatusRules.PingColor(serverMs));
            return;
        }
        var walked = moveRtt?.Invoke() ?? Unknown;
        var ms = (int)(echo.Ms(now) ?? (walked > 0 ? (long)Math.Round(walked * 1000) : Unknown));
        Show(ping, ref pingShown, ms, "ms", ms switch { Unknown => White, < GoodPingBelow => Good, < FairPingBelow => Fair, _ => Bad });
    }

    static void Show(PcText label, ref int shown, int value, string word, uint argb)
    {
        label.Color = HudKit.Argb(argb);
        if (value == shown)
            return;
        shown = value;
        label.Text = value == Unknown ? "-- " + word : string.Create(CultureInfo.InvariantCulture, $"{value} {word}");
    }
}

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
        if (address() is { Length: > 0 } host)
            Ask(host);
    }

    // By itself: what a worker is handed would else be made anew in each frame.
    void Ask(string host)
    {
        // Where only root may send echoes, each one starts a program, which takes its time.
        var meter = ping ??= new();
        answer = Task.Run(() => meter.SendPingAsync(host, TimeoutMs));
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
        var failure = answer.Exception?.InnerException;
        answer = null;
        if (failure is not (null or PingException))
        {
            // It couldn't even be sent.
            Log.Warning($"[ZyrMobile] status box ping: {failure.Message}");
            next = double.PositiveInfinity;
        }
        else if (reply is { Status: IPStatus.Success })
            (answeredAt, answeredMs) = (now, reply.RoundtripTime);
        else if (++missed == GivesUpAfter)
            Log.Info($"[ZyrMobile] status box ping: {missed} echoes got no answer; ICMP stops, the moves' round trip is shown instead");
    }
}
