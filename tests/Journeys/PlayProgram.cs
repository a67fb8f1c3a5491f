using System.Diagnostics;
using ZyrMobile.Practice.Play;

namespace ZyrMobile.Tests.Journeys;

/// <summary>Plays a journey as ./play does: in a program of its own, off screen.</summary>
static class PlayProgram
{
    // The visit presses two thousand controls.
    static readonly TimeSpan Longest = TimeSpan.FromMinutes(30);

    // Each takes about half a gigabyte and a core; one is left for the other tests.
    static readonly SemaphoreSlim free = new(Math.Max(1, Environment.ProcessorCount - 1));

    /// <summary>Waits for a test's turn: tests run side by side.</summary>
    public static async Task InTurn(Func<Task> test)
    {
        await free.WaitAsync();
        try
        {
            await test();
        }
        finally
        {
            free.Release();
        }
    }

    /// <param name="name">Of the folder for the pictures.</param>
    /// <returns>The program's exit code, and what to tell when that is wrong.</returns>
    public static async Task<(int Code, string Said)> Play(string journey, string name, params string[] options)
    {
        var shots = Path.Combine(AppContext.BaseDirectory, "shots", name);
        using var program = Process.Start(new ProcessStartInfo("dotnet",
            [typeof(Journey).Assembly.Location, "--journey", journey, "--headless", "--size", "640x360", "--scale", "0.65", "--shots", shots, .. options])
        {
            // One thread to draw with, and code that is ready soon rather than fast later.
            Environment = { ["LP_NUM_THREADS"] = "1", ["DOTNET_TieredPGO"] = "0" },
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        })!;
        var (said, failed) = (program.StandardOutput.ReadToEndAsync(), program.StandardError.ReadToEndAsync());
        using var patience = new CancellationTokenSource(Longest);
        try
        {
            await program.WaitForExitAsync(patience.Token);
        }
        catch (OperationCanceledException)
        {
            program.Kill(entireProcessTree: true);
            await program.WaitForExitAsync(CancellationToken.None);
        }
        return (program.ExitCode, $"{await said}\n{await failed}\nPictures are in {shots}");
    }
}
