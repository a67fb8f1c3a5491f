using System.Numerics;
using System.Text;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Tests.Engine;

[Collection("engine")]
public sealed class HostTests : IDisposable
{
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("host");

    public void Dispose() => folder.Delete(recursive: true);

    [Fact]
    public void StepsRunInOrderAndSurviveFailures()
    {
        using var host = new EngineHost(new("steps", 32, 32, Headless: true));
        var heard = new List<string>();
        EngineHost.Load([() => heard.Add("before"), () => throw new InvalidOperationException("on purpose")],
            () => heard.Add("scene"), [() => heard.Add("after")]);
        Assert.Equal(["before", "scene", "after"], heard);

        heard.Clear();
        new SceneObject("probe").Add<Probe>(probe => probe.Heard = heard);
        host.Interacting += () => heard.Add("interact");
        host.LayingOut += () => throw new InvalidOperationException("on purpose");
        host.LayingOut += () => heard.Add("layout");
        host.DrawingInterface += () => heard.Add("draw");
        host.Rendered += () => heard.Add("rendered");
        MainThread.Run(() => heard.Add("await"));
        host.DrawEvery = 2;
        host.Frame();
        host.Frame();
        string[] still = ["update", "late"], drawn = ["update", "late", "layout", "draw", "rendered"];
        Assert.Equal(["interact", "await", .. Clock.Frame % 2 == 1 ? drawn : still, "interact", .. Clock.Frame % 2 == 0 ? drawn : still], heard);
    }

    [Theory]
    [InlineData(60)]
    [InlineData(240)]
    [InlineData(360)]
    public void NoMillisecondIsLostBetweenFrames(int framesPerSecond)
    {
        using var host = new EngineHost(new("milliseconds", 32, 32, Headless: true));
        var passed = 0;
        for (var i = 0; i < 2 * framesPerSecond; i++)
        {
            host.Frame(1f / framesPerSecond);
            passed += Clock.DeltaMs;
        }
        Assert.InRange(passed, 1999, 2001);
    }

    [Fact]
    public void FramesGoOnWhileTheWindowIsHeld()
    {
        if (OperatingSystem.IsMacOS())
            return; // They don't there.
        using var host = new EngineHost(new("held", 32, 32, Headless: true));
        var played = new List<(int Frame, bool Walks)>();
        host.LayingOut += () => played.Add((Clock.Frame, Input.Held(Key.Up)));
        host.Window.Script.Key(Key.Up, down: true);
        host.Frame();
        host.Window.Script.HoldWindow();
        host.Window.Script.HoldWindow();
        host.Frame();
        var first = Clock.Frame - 3;
        Assert.Equal([(first, true), (first + 1, false), (first + 2, false), (first + 3, false)], played);

        // Whoever sets the time himself gets the frames that he asks for.
        host.Window.Script.HoldWindow();
        host.Frame(0.1f);
        Assert.Equal(5, played.Count);
    }

    [Fact]
    public void AMouseIsAFingerWherePlayedLikeOnAPhone()
    {
        using var host = new EngineHost(new("phone", 100, 100, Headless: true, Phone: true));
        host.Frame();
        host.Window.Script.MouseButton(new(10, 20), down: true);
        host.Frame();
        host.Window.Script.MoveMouse(new(15, 20));
        host.Frame();
        var touch = Assert.Single(Input.Touches.ToArray());
        Assert.Equal((TouchPhase.Moved, new Vector2(15, 20), new Vector2(5, 0)), (touch.Phase, touch.Position, touch.Delta));
        Assert.False(Input.ButtonHeld(Input.LeftButton));
        host.Window.Script.MouseButton(new(15, 20), down: false);
        host.Frame();
        host.Frame();
        Assert.Empty(Input.Touches.ToArray());
    }

    [Fact]
    public void TheThreadIsItselfAgainAfterTheLastFrame()
    {
        var before = SynchronizationContext.Current;
        using (var host = new EngineHost(new("end", 32, 32, Headless: true)))
            host.Frame();
        Assert.Same(before, SynchronizationContext.Current);
    }

    [Fact]
    public void FramesKeepTheWantedRate()
    {
        using var host = new EngineHost(new("pace", 32, 32, Headless: true)) { TargetFrameRate = 100 };
        host.Frame();
        var start = Clock.Real;
        for (var i = 0; i < 20; i++)
            host.Frame();
        // A busy machine may be late, never early.
        Assert.True(Clock.Real - start > 0.18);
    }

    [Fact]
    public void CursorsClipboardAndPicturesWorkWithoutADisplay()
    {
        using var host = new EngineHost(new("window", 40, 30, Headless: true));
        host.Window.Clipboard = "copied";
        Assert.Equal("copied", host.Window.Clipboard);
        using var cursor = new MouseCursor(new byte[32 * 32 * 4], 32, 32, 3, 4);
        host.Window.Cursor = cursor;
        host.Window.Cursor = null;
        Assert.Throws<ArgumentException>(() => new MouseCursor(new byte[10], 32, 32, 0, 0));

        var path = Path.Combine(folder.FullName, "sub", "picture.png");
        host.Rendered += () => host.Window.SavePicture(path);
        host.Frame();
        Assert.Equal([0x89, (byte)'P', (byte)'N', (byte)'G'], File.ReadAllBytes(path)[..4]);
    }

    [Fact]
    public void SteadyFramesAllocateNothing()
    {
        using var host = new EngineHost(new("steady", 32, 32, Headless: true));
        new SceneObject("camera").Add<Camera>();
        new SceneObject("still").Add<Still>();
        Assert.Equal(0, Allocations.InSteadyRounds(Frames));

        void Frames(int count)
        {
            for (var i = 0; i < count; i++)
            {
                host.Window.Script.MoveMouse(new(i % 30, 5));
                host.Window.Script.Press(Key.Left);
                host.Frame(1f / 60);
            }
        }
    }

    [Fact]
    public void ResourcesAreFoundByName()
    {
        Assert.Equal("hello", Encoding.UTF8.GetString(Resources.Read("Greetings/hello")!).Trim());
        Assert.Equal(Resources.Find("Greetings/hello"), Resources.Find("greetings/HELLO.txt"));
        Assert.Equal(["Greetings/hello.txt"], Resources.Below("Greetings"));
        Assert.Null(Resources.Read("Greetings/goodbye"));
        Assert.Null(Resources.Find("../Engine.Tests.dll"));
    }

    [Theory]
    [InlineData("file:///etc/passwd")]
    [InlineData("javascript:alert(1)")]
    [InlineData("www.example.com")]
    [InlineData("mailto:a@example.com")]
    [InlineData("")]
    public void OnlyWebPagesOpen(string address) => Assert.False(Device.OpenLink(address));

    sealed class Still : Component
    {
        protected override void Update() { }
    }

    sealed class Probe : Component
    {
        public List<string> Heard = [];

        protected override void Update() => Heard.Add("update");
        protected override void LateUpdate() => Heard.Add("late");
    }
}
