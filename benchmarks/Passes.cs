/*
 * Compares frames of one lake scene with the display passes on and off. The first process times
 * whole frames, then has OwnShare start this benchmark again on a driver that draws nothing; there
 * Run finds IsMeasured set, checks that the driver really doesn't draw, and times only the
 * program's own work.
 */
using System.Diagnostics;
using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Practice.Play.Scenes;
using ZyrMobile.Stage.Game.Options;

namespace ZyrMobile.Bench;

/// <summary>One view with all display passes beside the same without any.</summary>
static class Passes
{
    const int Width = 1280, Height = 720, People = 40, Warm = 8, Frames = 24, Rounds = 6, RoundsOfOwnShare = 100;

    public static void Run()
    {
        if (OwnShare.IsMeasured)
        {
            if (OwnShare.IsPossible())
                Compare("own work");
            return;
        }
        Compare($"whole frames of {Width} x {Height} on this computer's driver");
        OwnShare.Measure("passes");
    }

    static void Compare(string what)
    {
        using var host = new EngineHost(new("passes", Width, Height, Headless: true, DataFolder: Path.Combine(AppContext.BaseDirectory, "practice", "scenes")));
        PracticeModels.Open();
        var shore = new LakeShore(People);
        host.DrawEvery = int.MaxValue;
        // The land has to be settled for 200 frames in a row: a single unsettled one sets the
        // count back to 200. Drawing is all but turned off meanwhile.
        for (var left = 200; left > 0; left = shore.Land.IsSettled ? left - 1 : 200)
        {
            shore.Step();
            host.Frame(1 / 60f);
            Thread.Sleep(1);
        }
        host.DrawEvery = 1;
        var pixel = new byte[4];
        // Reading a pixel back makes the processor wait for the graphics card, so that the drawing
        // falls within the frame's time.
        host.Rendered += () => GpuTarget.Read(0, 0, 1, 1, pixel); // Until all is drawn.

        List<double> with = [], without = [];
        if (OwnShare.IsMeasured)
            Measure.Warm(() =>
            {
                Time(on: false, without);
                Time(on: true, with);
            });
        // The warming has filled both lists with slow early times, which must not reach the
        // result.
        without.Clear();
        with.Clear();
        // In turns, so that a busy machine slows both.
        for (var round = 0; round < (OwnShare.IsMeasured ? RoundsOfOwnShare : Rounds); round++)
        {
            Time(on: false, without);
            Time(on: true, with);
        }
        var (mine, plain) = (Undisturbed(with), Undisturbed(without));
        Console.WriteLine(FormattableString.Invariant($"all display passes, {what}: on {mine:0.00} ms, off {plain:0.00} ms, ratio {mine / plain:0.00}"));

        void Time(bool on, List<double> times)
        {
            LakeShore.SwitchAll(on);
            ZyrOptions.Shadow = on ? OptionSet.ShadowDetail : OptionSet.ShadowNone;
            // The first 8 frames after a switch run from -8 to -1 and aren't noted, since changing
            // the passes and shadows may cost time of its own.
            for (var i = -Warm; i < Frames; i++)
            {
                var start = Stopwatch.GetTimestamp();
                shore.Step();
                host.Frame(1 / 60f);
                if (i >= 0)
                    times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            }
        }
    }

    // What else this computer does only makes frames longer.
    static double Undisturbed(List<double> times)
    {
        // Takes the time that a tenth of the frames stay below: of 6 rounds with 24 frames, the
        // fifteenth shortest of 144.
        times.Sort();
        return times[times.Count / 10];
    }
}
