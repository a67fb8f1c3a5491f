using System.Diagnostics;
using ZyrMobile.Practice.Play;

namespace ZyrMobile.Tests.Journeys;

/// <summary>Plays every journey as ./play does: each in a program of its own, off screen.</summary>
public sealed class JourneyTests
{
    static readonly TimeSpan Longest = TimeSpan.FromMinutes(5);

    public static TheoryData<string> Names => [.. Named<Journey>.All.Select(static journey => journey.Name)];

    [Theory]
    [MemberData(nameof(Names))]
    public async Task Arrives(string journey)
    {
        var shots = Path.Combine(AppContext.BaseDirectory, "shots", journey);
        using var program = Process.Start(new ProcessStartInfo("dotnet",
            [typeof(Journey).Assembly.Location, "--journey", journey, "--headless", "--shots", shots])
        {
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
        }
        Assert.True(program.HasExited && program.ExitCode == 0, $"{await said}\n{await failed}\nPictures are in {shots}");
    }
}
