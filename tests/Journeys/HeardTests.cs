using System.Diagnostics;
using System.Runtime.InteropServices;
using ZyrMobile.Practice.Play;

namespace ZyrMobile.Tests.Journeys;

/// <summary>The program with a window and loudspeakers, as players have them: the one draws to nowhere, the others write a file.</summary>
public sealed class HeardTests
{
    const float Quiet = 0.01f;
    static readonly TimeSpan Longest = TimeSpan.FromMinutes(10);

    [Fact]
    public Task TheTitlesMusicReachesTheLoudspeakers() => PlayProgram.InTurn(async () =>
    {
        if (!OperatingSystem.IsLinux())
            return; // A window can't be drawn to nowhere there.
        var heard = Path.Combine(AppContext.BaseDirectory, "heard.raw");
        File.Delete(heard);
        using var program = Process.Start(new ProcessStartInfo("dotnet", [typeof(Journey).Assembly.Location, "--size", "640x360", "--place", "heard"])
        {
            Environment = { ["SDL_VIDEO_DRIVER"] = "offscreen", ["SDL_AUDIO_DRIVER"] = "disk", ["SDL_AUDIO_DISK_OUTPUT_FILE"] = heard, ["LP_NUM_THREADS"] = "1" },
        })!;
        try
        {
            var began = Stopwatch.StartNew();
            while (!File.Exists(heard) || !IsLoud(await File.ReadAllBytesAsync(heard)))
            {
                Assert.False(program.HasExited, "The program has ended");
                Assert.True(began.Elapsed < Longest, "Nothing is heard");
                await Task.Delay(500);
            }
        }
        finally
        {
            program.Kill(entireProcessTree: true);
            await program.WaitForExitAsync();
        }
    });

    static bool IsLoud(byte[] samples) => MemoryMarshal.Cast<byte, float>(samples).ContainsAnyExceptInRange(-Quiet, Quiet);
}
