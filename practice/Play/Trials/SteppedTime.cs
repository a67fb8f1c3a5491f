using System.Diagnostics;
using ZyrMobile.Practice.Servers;

namespace ZyrMobile.Practice.Play;

/// <summary>
/// Game and servers live in equal steps, as fast as the machine can. After each frame both sides wait until all packets
/// have arrived, so that a run does the same each time.
/// </summary>
sealed class SteppedTime
{
    const float UsualStep = 1f / 20;

    // Drawing costs most without a graphics card; whoever opens a window draws it.
    const int DrawEvery = 600;

    static readonly TimeSpan Longest = TimeSpan.FromMilliseconds(200);

    readonly EngineHost host;
    readonly PracticeServers servers;
    (ServerClient Client, long Ahead)? line;

    public SteppedTime(EngineHost host, PracticeServers servers)
    {
        (this.host, this.servers) = (host, servers);
        (host.TargetFrameRate, host.DrawEvery) = (0, DrawEvery);
        Clock.FollowFrames();
        ServerTime.BeginSteps();
    }

    /// <summary>Seconds that a frame stands for.</summary>
    public float Step { get; set; } = UsualStep;

    public void Frame()
    {
        host.Frame(Step);
        Settle();
        ServerTime.Step(Step);
        Settle();
    }

    // The game counts packets of the handshake that the server doesn't.
    void Settle()
    {
        if (WorldSteps.World is not { IsReady: true, Line: { IsConnected: true } game } || servers.Agent.Clients is not [.., var client])
        {
            line = null;
            // A frame without a line takes as long as it stands for: what brings it back are connections and workers, which live in real time.
            Thread.Sleep(TimeSpan.FromSeconds(Step));
            return;
        }
        var began = Stopwatch.GetTimestamp();
        while (game.HasUnsent || line is { } known && known.Client == client && game.Trace.Total - client.Exchanged != known.Ahead)
        {
            if (Stopwatch.GetElapsedTime(began) > Longest)
            {
                line = null;
                break;
            }
            Thread.Yield();
        }
        if (line?.Client == client)
            return;
        Thread.Sleep(Longest);
        line = (client, game.Trace.Total - client.Exchanged);
    }
}
