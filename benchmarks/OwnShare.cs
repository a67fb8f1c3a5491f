using System.Numerics;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Bench;

/// <summary>
/// Does a measurement on a driver that draws nothing, in a process of its own. What is left is the program's own share,
/// which players with a graphics card have to wait for.
/// </summary>
static class OwnShare
{
    const string DrawsNothing = "GALLIUM_NOOP", WithThread = "GALLIUM_THREAD";

    /// <summary>This process is the one that measures it.</summary>
    public static bool IsMeasured { get; } = Environment.GetEnvironmentVariable(DrawsNothing) == "true";

    /// <param name="bench">Called again there, with <see cref="IsMeasured"/>.</param>
    public static void Measure(string bench)
    {
        // With a thread of its own this driver writes past its memory.
        if (!OwnProcess.Run(bench, (DrawsNothing, "true"), (WithThread, "false")))
            throw new InvalidOperationException($"{bench} failed on the driver that draws nothing");
    }

    /// <summary>The same for a program that is to be started.</summary>
    public static void DrawNothing(IDictionary<string, string?> environment) => (environment[DrawsNothing], environment[WithThread]) = ("true", "false");

    /// <summary>False, with a word about it, where the driver draws nevertheless.</summary>
    public static bool IsPossible()
    {
        using var host = new EngineHost(new("own share", EngineScenes.Side, EngineScenes.Side, Headless: true));
        var pixel = new byte[4];
        GpuState.Clear(Vector4.One, null);
        GpuTarget.Read(0, 0, 1, 1, pixel);
        if (pixel[0] == 0)
            return true;
        Console.WriteLine($"the program's own share: can't be told apart on {Gpu.Device}");
        return false;
    }
}
