namespace ZyrMobile.Tests.Stage.UI;

/// <summary>A screen of 1280 x 720 without a display, for one test: a unit is a pixel.</summary>
sealed class KitStage : IDisposable
{
    const float Step = 1f / 60;

    /// <param name="size">How many times as large the screen is.</param>
    /// <param name="data">Where the program keeps what it remembers.</param>
    public KitStage(bool phone = false, Dictionary<string, byte[]>? pictures = null, int size = 1, string? data = null)
    {
        Host = new(new("kit", 1280 * size, 720 * size, Headless: true, Phone: phone, DataFolder: data));
        ZyrUiTextures.ReadFrom(path => pictures?.GetValueOrDefault(path));
        ZyrNumPad.ResetKeys();
        // A war that another test's server told of would go on here.
        WorldModels.ForgetServer();
        Canvas = (UiRect)ZyrUi.CreateCanvas("Canvas").Transform;
        Host.Frame(Step);
    }

    public EngineHost Host { get; }
    public UiRect Canvas { get; }

    public UiRect Place(string name, float x, float y, float w, float h, UiRect? parent = null, float scale = 1) =>
        PcLayoutBuilder.Place(parent ?? Canvas, name, x, y, w, h, scale);

    public void Frames(int count = 1)
    {
        for (var i = 0; i < count; i++)
            Host.Frame(Step);
    }

    public void Wait(float seconds) => Frames((int)MathF.Ceiling(seconds / Step));

    /// <summary>Lets time pass in large steps.</summary>
    public void Skip(int seconds)
    {
        for (var i = 0; i < seconds; i++)
            Host.Frame(1);
    }

    /// <summary>A screen point by its distance from the top left.</summary>
    public static Vector2 At(float x, float y) => new(x, 720 - y);

    public void Down(float x, float y) => Button(x, y, down: true);
    public void Up(float x, float y) => Button(x, y, down: false);

    public void Move(float x, float y)
    {
        Host.Window.Script.MoveMouse(At(x, y));
        Frames();
    }

    public void Tap(float x, float y)
    {
        Down(x, y);
        Up(x, y);
    }

    public void Press(Key key)
    {
        Host.Window.Script.Press(key);
        Frames();
    }

    public void Type(string text)
    {
        Host.Window.Script.Type(text);
        Frames();
    }

    /// <summary>What the screen shows, rows from the top.</summary>
    public RgbaImage Look()
    {
        var file = Path.GetTempFileName();
        void Save() => Host.Window.SavePicture(file);
        Host.Rendered += Save;
        Frames();
        Host.Rendered -= Save;
        var png = File.ReadAllBytes(file);
        File.Delete(file);
        return Ddj.Decode(Ddj.Wrap(png));
    }

    /// <summary>A picture file whose pixels give their own place: red across, green down.</summary>
    public static byte[] Picture(int width, int height) => Picture(width, height, static (x, y) => (byte)x, static (x, y) => (byte)y);

    /// <summary>A part of a picture 40 pixels high, of which no two neighbours are equal.</summary>
    public static byte[] Noise(int left, int width) => Picture(width, 40, (x, y) => (byte)((left + x) * 97 + y * 31), static (_, y) => (byte)(y * 71));

    /// <summary>A white picture that is fully transparent outside of an inner part.</summary>
    /// <param name="inner">Left, top, right and bottom end, in pixels from the top left.</param>
    public static byte[] Picture(int width, int height, (int Left, int Top, int Right, int Bottom) inner) =>
        Picture(width, height, static (_, _) => 255, static (_, _) => 255,
            (x, y) => x >= inner.Left && x < inner.Right && y >= inner.Top && y < inner.Bottom ? (byte)255 : (byte)0);

    static byte[] Picture(int width, int height, Func<int, int, byte> red, Func<int, int, byte> green, Func<int, int, byte>? alpha = null)
    {
        var dds = new byte[128 + width * height * 4];
        "DDS "u8.CopyTo(dds);
        foreach (var (at, value) in ((int, uint)[])
            [(4, 124), (8, 0x100F), (12, (uint)height), (16, (uint)width), (20, (uint)width * 4), (76, 32), (80, 0x41), (88, 32),
             (92, 0xFF0000), (96, 0xFF00), (100, 0xFF), (104, 0xFF000000), (108, 0x1000)])
            BitConverter.TryWriteBytes(dds.AsSpan(at), value);
        for (var i = 0; i < width * height; i++)
            (dds[128 + i * 4 + 2], dds[128 + i * 4 + 1], dds[128 + i * 4 + 3]) =
                (red(i % width, i / width), green(i % width, i / width), alpha?.Invoke(i % width, i / width) ?? 255);
        return Ddj.Wrap(dds);
    }

    public void Dispose()
    {
        SoftKeyboard.Measure = static () => 0;
        Host.Dispose();
        EngineHost.Options = new("");
    }

    void Button(float x, float y, bool down)
    {
        Host.Window.Script.MouseButton(At(x, y), down);
        Frames();
    }
}
