using ZyrMobile.Tests.Stage.UI;
using Probe = ZyrMobile.Stage.ZyrFrameProbe;

namespace ZyrMobile.Tests.Stage.Game;

[Collection("engine")]
public sealed class FrameProbeTests
{
    [Fact]
    public void AStepWithinAnotherTakesItsTimeFromIt()
    {
        using var stage = new KitStage();
        BuildOne(); // off: nothing is counted
        Assert.StartsWith("built 0 ", Probe.DebugModelBuilds(reset: true), StringComparison.Ordinal);
        Probe.On = true;
        try
        {
            BuildOne();
        }
        finally
        {
            Probe.On = false;
        }
        Assert.Matches(@"^built 1 \(.* meshes \(first use\) ([2-9]\d|\d{3,})\.\d .* (renderers|other) \d\.\d ", Probe.DebugModelBuilds(reset: true));

        static void BuildOne()
        {
            using var model = Probe.ModelBuild(queued: false);
            using var renderers = Probe.BuildPart(Probe.Build.Renderers);
            using var meshes = Probe.BuildPart(Probe.Build.Meshes);
            Thread.Sleep(20);
        }
    }

    [Fact]
    public void FiveSecondsOfFramesMakeASummary()
    {
        using var stage = new KitStage();
        var window = new ProbeWindow(ProbeNames.Parts, ProbeNames.Builds);
        var frame = new ProbeFrame(ProbeNames.Parts.Length);
        frame.Add((int)Probe.Part.Spawn, 30, 0);
        frame.Add((int)Probe.Part.Packets, 40, 0x3015);
        frame.AddItem(this, 7);
        window.AddEffect(@"effect\campfire.efp", 1, new() { Drawn = true, Vertices = 8 });
        window.Add(frame, 90, 20);
        frame.Clear();
        window.Add(frame, 10, 10);

        var lines = window.Summarise();
        Assert.StartsWith("1/7 #1 frames: 2 in 0.1 s = 20.0 fps; avg 50.0 ms, worst 90 ms; over 33 ms 1, over 50 ms 1, over 100 ms 0;", lines[0], StringComparison.Ordinal);
        Assert.EndsWith(": packets 20.00 (0.5, 40); spawn 15.00 (0.5, 30);", lines[1], StringComparison.Ordinal);
        Assert.EndsWith("; packets 40 ms (1); spawn 30 ms (1); slowest packet 0x3015 40 ms; slowest feature FrameProbeTests 7 ms", lines[5], StringComparison.Ordinal);
        Assert.Contains("campfire.efp 0.50 (0.5 / 0.5 / 0, ", lines[6], StringComparison.Ordinal);
    }
}
