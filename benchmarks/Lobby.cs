/*
 * Plays the program from login to character selection without a window and reports how long its
 * frames took. Run drives the frames itself, as LogIn only advances while the host is given
 * frames; it then goes on timing until the characters stand and two seconds more.
 */
using System.Diagnostics;
using ZyrMobile.App;
using ZyrMobile.Engine;
using ZyrMobile.Practice.Play;
using ZyrMobile.Stage.Game.Lobby;

namespace ZyrMobile.Bench;

/// <summary>The frames from the login until the player's characters stand before him: none should be felt.</summary>
static class Lobby
{
    const int Side = 64; // pixels: so small that drawing hardly counts
    const double Goal = 50, SecondsAfter = 2;

    public static void Run()
    {
        using var practice = new PracticeRun("", afresh: true);
        var output = Console.Out;
        // What the program prints is dropped while it runs. The old output has to be back before
        // the result is written, or that would vanish too.
        Console.SetOut(TextWriter.Null);
        using var host = GameProgram.Open(new(GameProgram.Name, Side, Side, Headless: true, Local: true, DataFolder: practice.DataFolder));
        host.TargetFrameRate = 60;
        var login = LogIn(new(host, shots: null, practice));
        while (!login.IsCompleted)
            host.Frame();
        // The task is already complete; this raises the error of a failed login instead of timing
        // frames after it.
        login.GetAwaiter().GetResult();

        List<double> frames = [];
        // The end is unknown until the screen shows its characters; only then is it set, once, to
        // two seconds later.
        for (var end = double.MaxValue; Clock.Real < end;)
        {
            var before = Stopwatch.GetTimestamp();
            host.Frame();
            frames.Add(Stopwatch.GetElapsedTime(before).TotalMilliseconds);
            if (end == double.MaxValue && Scene.Current.First<CharacterSelectScreen>() is { CharactersStand: true, ShowsOverview: true })
                end = Clock.Real + SecondsAfter;
        }
        Console.SetOut(output);
        frames.Sort();
        Console.WriteLine(FormattableString.Invariant(
            $"from the login to the characters, {Side} x {Side} pixels: {frames.Count} frames, median {frames[frames.Count / 2]:0.0} ms, longest {frames[^1]:0.0} ms, {frames.Count(static ms => ms > Goal)} over {Goal} ms"));
    }

    static async Task LogIn(Player player)
    {
        await player.ToLogin();
        await player.LogIn();
    }
}
