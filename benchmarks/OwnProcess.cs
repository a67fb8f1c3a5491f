using System.Diagnostics;

namespace ZyrMobile.Bench;

/// <summary>A measurement in a process of its own, which prints to the same place.</summary>
static class OwnProcess
{
    /// <returns>False when it failed or died.</returns>
    public static bool Run(string bench, params ReadOnlySpan<(string Name, string Value)> environment)
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!, [bench]);
        foreach (var (name, value) in environment)
            start.Environment[name] = value;
        using var process = Process.Start(start)!;
        process.WaitForExit();
        return process.ExitCode == 0;
    }
}
