/*
 * Measures how long the program takes from its opening to a title screen whose gateway task has
 * succeeded, and compares that with the two things it has to wait for. ToTitle runs the program
 * itself, frame by frame, and Bare only loads the data and connects. Both use one practice run,
 * which outlives all rounds, and they take turns, so that a slow spell of the machine hits both.
 */
using System.Diagnostics;
using ZyrMobile.App;
using ZyrMobile.Client;
using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.IO;
using ZyrMobile.Net;
using ZyrMobile.Practice.Play;
using ZyrMobile.Stage.Game.Lobby;

namespace ZyrMobile.Bench;

/// <summary>
/// From opening the window to the title with a session behind it, beside what can't be shorter: loading the game data and
/// connecting to the gateway at the same time, with no screen at all.
/// </summary>
static class Start
{
    const int Rounds = 7;

    public static void Run()
    {
        using var practice = new PracticeRun("", afresh: true);
        var (ours, peer) = (new double[Rounds], new double[Rounds]);
        for (var round = 0; round < Rounds; round++)
            (ours[round], peer[round]) = (ToTitle(practice), Bare(practice));
        Array.Sort(ours);
        Array.Sort(peer);
        // The middle of seven sorted times, index 3, so that one slow round doesn't move the
        // result.
        var (mine, least) = (ours[Rounds / 2], peer[Rounds / 2]);
        Console.WriteLine(FormattableString.Invariant(
            $"from the start to the title: ours {mine:0} ms, game data and gateway alone {least:0} ms, ratio {mine / least:0.00}"));
    }

    static double ToTitle(PracticeRun practice)
    {
        var output = Console.Out;
        Console.SetOut(TextWriter.Null);
        var clock = Stopwatch.StartNew();
        using var host = GameProgram.Open(new(GameProgram.Name, 320, 180, Headless: true, Local: true, DataFolder: practice.DataFolder));
        // No title yet, no task yet and a task still under way all count as not there, and another
        // frame runs.
        while (Scene.Current.First<TitleScreen>()?.GatewayTask?.Invoke()?.IsCompletedSuccessfully != true)
        {
            host.Frame();
        }
        Console.SetOut(output);
        return clock.Elapsed.TotalMilliseconds;
    }

    static double Bare(PracticeRun practice)
    {
        var clock = Stopwatch.StartNew();
        using var files = GameFileSystem.Open(practice.Files);
        using var login = new ZyrLogin(ClientInfo.Load(files));
        // Both start together, so the slower of the two sets the time; a failure of either is
        // thrown here.
        Task.WaitAll(Task.Run(() => GameData.Load(files)), Task.Run(login.ConnectGatewayAsync));
        return clock.Elapsed.TotalMilliseconds;
    }
}
