using System.Globalization;

namespace ZyrMobile.Stage.Game;

/// <summary>Writes one line for each step of the start, with what it took, so that a slow start names its cause.</summary>
public static class ZyrBootClock
{
    static double last = -1;
    static bool hadFrame;

    public static void BeforeScene() => Step("before the first scene");

    public static void Step(string step)
    {
        var now = Clock.Real;
        var change = last < 0 ? "" : string.Create(CultureInfo.InvariantCulture, $" (+{now - last:0.00})");
        last = now;
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"[ZyrMobile] boot: {step} at {now:0.00} s{change}"));
        ZyrCrashReports.SetStep(step);
    }

    /// <summary>Called every frame; only the first one counts.</summary>
    public static void Frame()
    {
        if (hadFrame)
            return;
        hadFrame = true;
        ZyrCrashReports.SetPhase("start");
        Step("first frame");
    }
}
