/*
 * Starts a practice run, prints how to join it and blocks on an event until SIGINT or SIGTERM sets
 * it; the using declarations then unwind in reverse, signal handlers first and the run last.
 */
using System.Runtime.InteropServices;

namespace ZyrMobile.Practice.Play;

/// <summary>Runs the practice servers without a game, until somebody ends them.</summary>
public static class ServeRun
{
    public static int Serve(PlayOptions options)
    {
        using var practice = new PracticeRun($"{PracticeRun.ForPeople},{options.Servers}", afresh: false, name: options.Place);
        practice.KeepAccounts(goOn: options.Again || options.Place != null);
        using var ended = new ManualResetEventSlim();
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
        using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
        Console.WriteLine($"The village is open. Come with ./play --join {practice.Servers.Gateway.Port}, each with a name of your own, or with any build on the game folder {practice.GameFolder}");
        ended.Wait();
        return 0;

        void End(PosixSignalContext signal)
        {
            // Cancelling the default handling keeps the process alive, so that Wait returns and
            // the disposals still run.
            signal.Cancel = true;
            ended.Set();
        }
    }
}
