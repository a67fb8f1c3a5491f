namespace ZyrMobile.Tests.Stage.Hud;

/// <summary>The HUD over nothing, with the pictures and layouts of the practice world, for one test.</summary>
sealed class HudStage : IDisposable
{
    const float Step = 1f / 60;

    static readonly string folder = Path.Combine(AppContext.BaseDirectory, "practice", "files");

    public HudStage(int width = 1280, int height = 720, bool phone = false)
    {
        Host = new(new("hud", width, height, Headless: true, Phone: phone, DataFolder: Path.Combine(AppContext.BaseDirectory, "practice", "player")));
        PracticeFolder.Make(folder);
        ClientFiles.Root = folder;
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        Canvas = (UiRect)ZyrUi.CreateCanvas("Canvas").Transform;
        Hud = ZyrHud.Build(Canvas, new(line =>
        {
            Heard.Add(line);
            return true;
        }, () => Heard.Add("bag"), () => Heard.Add("settings"), None, None, None, None, None, None, None));
        Frames();
    }

    public EngineHost Host { get; }
    public UiRect Canvas { get; }
    public ZyrHud Hud { get; }

    /// <summary>What the HUD asked of the world.</summary>
    public List<string> Heard { get; } = [];

    public void Frames(int count = 1)
    {
        for (var i = 0; i < count; i++)
            Host.Frame(Step);
    }

    /// <summary>Moves the pressed mouse along a way and lets go at its end.</summary>
    public void Drag(params System.Numerics.Vector2[] way)
    {
        Host.Window.Script.MouseButton(way[0], true);
        Frames();
        foreach (var at in way.AsSpan(1))
        {
            Host.Window.Script.MoveMouse(at);
            Frames();
        }
        Host.Window.Script.MouseButton(way[^1], false);
        Frames();
    }

    public void Tap(UiRect control) => Drag(control.ScreenArea.Center);

    public void Dispose()
    {
        Host.Dispose();
        EngineHost.Options = new("");
        ClientFiles.Reload();
    }

    static void None() { }
}
